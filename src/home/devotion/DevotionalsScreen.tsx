import { useEffect, useRef, useState } from 'react';
import { type NativeScrollEvent, type NativeSyntheticEvent, ScrollView, Text, View } from 'react-native';
import { quietly } from '#/core/async';
import { AUTHORS } from '#/core/church';
import { useDay } from '#/core/clock';
import { dayKey, parseDay } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Press, useUi } from '#/core/kit';
import { useWide } from '#/core/layout';
import { englishDate, englishShortDate } from '#/core/months';
import { type ScreenProps, useArrival, useSent, useWayBack } from '#/core/navigation';
import { ScriptureText } from '#/core/ScriptureText';
import { size, themed, useTheme } from '#/core/theme';
import { Browse } from '#/home/devotion/Browse';
import { CalendarSheet } from '#/home/devotion/CalendarSheet';
import { type Calendar, type DevotionDay, isToday, todayIndex, weekOf } from '#/home/devotion/calendar';
import { useDevotions } from '#/home/devotion/devotions';
import { Section } from '#/home/devotion/Section';
import { StepsMap } from '#/home/devotion/StepsMap';
import { sharedText } from '#/home/devotion/share';
import { type SectionKey, STEPS } from '#/home/devotion/steps';
import { markDevotionRead } from '#/home/devotion/streak';
import { measureAgain } from '#/platform/measure';
import { shareText } from '#/platform/share';

const READ_AFTER = 12_000;
/** How far below the page's top a part counts as reached. */
const LINE = 140;

/** The devotion tab: one day's devotion, and the way to all earlier ones. */
export function DevotionalsScreen({ target }: Pick<ScreenProps<'devotion'>, 'target'>) {
  const calendar = useDevotions();
  return calendar && <Devotions calendar={calendar} target={target} />;
}

function Devotions({ calendar, target }: { calendar: Calendar } & Pick<ScreenProps<'devotion'>, 'target'>) {
  const { days } = calendar;
  const today = useDay();
  const latest = todayIndex(days, parseDay(today));
  // Kept as a date, not as a place in the list: in January the list of days begins anew.
  const [picked, setPicked] = useState(today);
  const [view, setView] = useState<'day' | 'calendar' | 'list'>('day');
  const before = useWayBack(() => ({ picked }));
  useEffect(() => {
    if (before) setPicked(before.picked);
  }, [before]);
  useArrival(target, ({ date }) => {
    if (date && !days.some((day) => day.date === date)) return;
    // Without a date they come for today's.
    setPicked(date ?? dayKey());
    setView('day');
  });

  const current = Math.min(todayIndex(days, parseDay(picked)), latest);
  const day = days[current]!;
  useEffect(() => {
    if (!isToday(day)) return;
    const timer = setTimeout(() => {
      // Midnight may have passed while the member was reading.
      if (isToday(day)) quietly(markDevotionRead);
    }, READ_AFTER);
    return () => clearTimeout(timer);
  }, [day.date]);

  const pick = (index: number) => {
    setPicked(days[index]!.date);
    setView('day');
  };
  const choice = { current, latest, onPick: pick, onClose: () => setView('day') };
  if (view === 'list') return <Browse calendar={calendar} {...choice} />;
  return (
    <>
      <Devotion
        key={day.date}
        calendar={calendar}
        day={day}
        late={current === latest && !isToday(day)}
        onCalendar={() => setView('calendar')}
      />
      {view === 'calendar' && <CalendarSheet days={days} {...choice} onList={() => setView('list')} />}
    </>
  );
}

interface DevotionProps {
  calendar: Calendar;
  day: DevotionDay;
  /** Nothing was written for today's date. */
  late: boolean;
  onCalendar(): void;
}

function Devotion({ calendar, day, late, onCalendar }: DevotionProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { rail } = useWide();
  const [step, setStep] = useState(0);
  const page = useRef<ScrollView>(null);
  useSent(() => page.current?.scrollTo({ y: 0, animated: false }));
  const sections = useRef<View>(null);
  const block = useRef(0);
  const tops = useRef<Partial<Record<SectionKey, number>>>({});

  const follow = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const line = nativeEvent.contentOffset.y + LINE;
    const reached = STEPS.findLastIndex(({ key }) => block.current + (tops.current[key] ?? 1e9) <= line);
    setStep(Math.max(0, reached));
  };
  const jump = (to: number) => {
    setStep(to);
    const top = tops.current[STEPS[to]!.key];
    if (top !== undefined)
      page.current?.scrollTo({ y: Math.max(0, block.current + top - 12), animated: true });
  };
  const section = (at: number) => ({
    n: at + 1,
    title: STEPS[at]!.title,
    onLayout: (event: { nativeEvent: { layout: { y: number } } }) => {
      tops.current[STEPS[at]!.key] = event.nativeEvent.layout.y;
    },
  });

  const week = weekOf(calendar, day);
  const today = isToday(day) ? 'Today\u00a0· ' : '';
  return (
    <ScrollView
      ref={page}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={64}
      onScroll={follow}
      onContentSizeChange={() => measureAgain(sections.current)}
      contentContainerStyle={[ui.page, rail && ui.pageWide]}
    >
      <View style={styles.top}>
        <Press aria-label="Open the calendar" onPress={onCalendar} style={styles.date} held={ui.pressed}>
          <Icon name="calendar-outline" size={18} color={colors.primary} />
          <Text numberOfLines={1} style={styles.dateText}>
            {today}
            {englishShortDate(day.date)}
          </Text>
          <Icon name="chevron-down" size={16} color={colors.mute} />
        </Press>
        {late && (
          <Text style={ui.mute}>There is no devotion for today’s date yet. This is the most recent one.</Text>
        )}
      </View>
      <View
        ref={sections}
        onLayout={({ nativeEvent }) => {
          block.current = nativeEvent.layout.y;
        }}
        style={styles.block}
      >
        <View style={styles.heading}>
          <Text style={ui.mute}>
            {today}
            {englishDate(day.date)}
          </Text>
          <Text role="heading" style={styles.title}>
            {day.title}
          </Text>
          <Text style={ui.mute}>
            Day {day.day}
            {week && `\u00a0· Week ${week.n}: ${week.title}`}
          </Text>
          <Text style={ui.mute}>Reruzu Zezez Uvovuvuvud by {AUTHORS}</Text>
        </View>
        <StepsMap on={step} day={day} onPick={jump} />
        <Section {...section(0)}>
          <View style={styles.verse}>
            <ScriptureText style={[styles.text, styles.italic]}>{day.scripture}</ScriptureText>
          </View>
        </Section>
        <Section {...section(1)}>
          {day.body.map((paragraph, at) => (
            <ScriptureText key={at} style={styles.text}>
              {paragraph}
            </ScriptureText>
          ))}
        </Section>
        <Section {...section(2)} boxed>
          <ScriptureText style={[styles.text, styles.strong]}>{day.confession}</ScriptureText>
        </Section>
        <Section {...section(3)}>
          <ScriptureText style={styles.text}>{day.study}</ScriptureText>
          <Text style={ui.mute}>Tap a scripture to open it in the Bible.</Text>
        </Section>
        <Section {...section(4)}>
          <ScriptureText style={[styles.text, styles.italic]}>{day.prayer}</ScriptureText>
        </Section>
        <Section {...section(5)}>
          <ScriptureText style={styles.text}>{day.action}</ScriptureText>
        </Section>
        <Button
          title="Share this devotion"
          icon="share-social-outline"
          outline
          onPress={() => void shareText(sharedText(day))}
          style={styles.share}
        />
      </View>
    </ScrollView>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  top: { gap: 12, width: '100%', maxWidth: 760, alignSelf: 'center' },
  date: {
    flexDirection: 'row',
    alignSelf: 'flex-start',
    alignItems: 'center',
    gap: 8,
    minHeight: 44,
    maxWidth: '100%',
    paddingHorizontal: 16,
    borderRadius: 22,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  dateText: { flexShrink: 1, color: colors.ink, fontSize: size.body, fontWeight: '700' },
  block: { gap: 16, width: '100%', maxWidth: 760, alignSelf: 'center' },
  heading: { gap: 4 },
  title: { color: colors.ink, fontSize: 27, lineHeight: 34, fontWeight: '800' },
  verse: {
    padding: 18,
    borderWidth: 1,
    borderColor: colors.line,
    borderTopLeftRadius: 26,
    borderBottomRightRadius: 26,
    borderTopRightRadius: 8,
    borderBottomLeftRadius: 8,
    backgroundColor: colors.card,
  },
  text: { color: colors.ink, fontSize: size.strong, lineHeight: 26 },
  italic: { fontStyle: 'italic' },
  strong: { fontWeight: '600' },
  share: { alignSelf: 'center', marginTop: 8 },
}));

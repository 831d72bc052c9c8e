import { type ReactNode, useMemo } from 'react';
import { ScrollView, Text, type TextInputProps, View } from 'react-native';
import { addEvent } from '#/chat/events/data';
import { dayChoices, eventProblem, startOf, TIMES, timeText } from '#/chat/events/when';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { useDay } from '#/core/clock';
import { Failure } from '#/core/Failure';
import { parseDay } from '#/core/format';
import { Form } from '#/core/Held';
import { Icon } from '#/core/Icon';
import { Button, Input, Press, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { FullSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';

interface Props {
  onClose(): void;
  onDone(): void;
}

const TIME_CHOICES = TIMES.map((key) => ({ key, label: timeText(key) }));

function Days({ today, value, onPick }: { today: string; value: string; onPick(day: string): void }) {
  const styles = useStyles();
  const days = useMemo(() => dayChoices(parseDay(today)), [today]);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroll}
      contentContainerStyle={styles.scrolled}
    >
      <View role="radiogroup" aria-label="Day" style={styles.days}>
        {days.map(({ key, label, day, month }) => {
          const on = key === value;
          const colour = on && styles.chosenText;
          return (
            <Press
              key={key}
              role="radio"
              aria-checked={on}
              aria-label={`${label} ${day} ${month}`}
              onPress={() => onPick(key)}
              style={[styles.day, on && styles.chosen]}
            >
              <Text style={[styles.small, colour]}>{label}</Text>
              <Text style={[styles.number, colour]}>{day}</Text>
              <Text style={[styles.small, colour]}>{month}</Text>
            </Press>
          );
        })}
      </View>
    </ScrollView>
  );
}

interface Draft {
  title: string;
  place: string;
  details: string;
  /** Today, until another is chosen. */
  day?: string;
  minutes: number | null;
}
const EMPTY: Draft = { title: '', place: '', details: '', minutes: null };

/** Announces something that the member plans. */
export function NewEvent({ onClose, onDone }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const [draft, setDraft, sending] = useEntered('event', EMPTY);
  const today = useDay();
  const { day = today, minutes, ...words } = draft;
  const close = useClosing(onClose);
  const post = useAction(async () => {
    const missing = eventProblem(words.title, day, minutes);
    if (missing) throw new Spoken(missing);
    await sending(() => addEvent({ ...words, starts: startOf(day, minutes!) }));
    close();
    onDone();
  });
  const typed = (key: keyof typeof words) => ({
    value: words[key],
    maxLength: LENGTHS.person_events[key],
    onChangeText: (text: string) => setDraft((before) => ({ ...before, [key]: text })),
  });
  const field = (label: string, props: TextInputProps, sign?: ReactNode) => (
    <View style={styles.field}>
      {sign}
      <Input
        aria-label={label}
        {...props}
        style={[styles.grow, props.multiline && styles.tall, sign ? styles.besideSign : null]}
      />
    </View>
  );

  return (
    <FullSheet title="New event" onClose={onClose}>
      <Form>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={ui.page}>
          {field('Name of the event', {
            ...typed('title'),
            placeholder: 'What’s happening? e.g. Birthday thanksgiving',
          })}
          <Text style={styles.label}>DAY</Text>
          <Days
            today={today}
            value={day}
            onPick={(picked) => setDraft((before) => ({ ...before, day: picked }))}
          />
          <Text style={styles.label}>TIME</Text>
          <Chips
            row
            label="Time"
            items={TIME_CHOICES}
            value={minutes}
            onPick={(picked) => setDraft((before) => ({ ...before, minutes: picked }))}
          />
          {field(
            'Place',
            { ...typed('place'), placeholder: 'Where? (optional)' },
            <Icon name="location-outline" size={19} color={colors.accent} style={styles.sign} />,
          )}
          {field('Details', {
            ...typed('details'),
            multiline: true,
            placeholder: 'Anything people should know (optional)',
          })}
          <Text style={ui.mute}>
            Only the people who follow you, and the people you’ve talked to in your Inbox, will see this and
            get a notification.
          </Text>
        </ScrollView>
        <View style={styles.foot}>
          <Failure text={post.error} />
          <Button
            look="gold"
            title={post.busy ? 'Posting…' : 'Post event'}
            icon="paper-plane"
            busy={post.busy}
            onPress={() => void post.go()}
            style={styles.button}
          />
        </View>
      </Form>
    </FullSheet>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  field: { justifyContent: 'center' },
  grow: { width: '100%' },
  tall: { minHeight: 110, textAlignVertical: 'top' },
  sign: { position: 'absolute', left: 15, zIndex: 1 },
  besideSign: { paddingLeft: 44 },
  label: { marginTop: 6, color: colors.mute, fontSize: 12, lineHeight: 16, fontWeight: '800' },
  scroll: { flexGrow: 0, marginHorizontal: -18, marginVertical: -8 },
  scrolled: { paddingHorizontal: 18, paddingVertical: 8 },
  days: { flexDirection: 'row', gap: 9 },
  day: {
    width: 62,
    minHeight: 76,
    paddingVertical: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  chosen: { backgroundColor: colors.gold },
  chosenText: { color: colors.onGold },
  small: { color: colors.mute, fontSize: 11.5, lineHeight: 16, fontWeight: '700' },
  number: { color: colors.ink, fontSize: 20, lineHeight: 25, fontWeight: '800' },
  foot: {
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 18,
    paddingVertical: 12,
    borderTopWidth: 1,
    borderColor: colors.line,
  },
  button: { alignSelf: 'center', width: '100%', maxWidth: 520 },
}));

import { LinearGradient } from 'expo-linear-gradient';
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useFace } from '#/core/fonts';
import { parseDay } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Around, Press } from '#/core/kit';
import { MONTHS } from '#/core/months';
import { ease } from '#/core/motion';
import { type GoTo, useIsActive } from '#/core/navigation';
import { ScriptureText } from '#/core/ScriptureText';
import { GOLD, size, themed, useTheme } from '#/core/theme';
import { type DevotionDay, verseOf } from '#/home/devotion/calendar';
import { useStreak } from '#/home/devotion/streak';
import { FitText } from '#/platform/FitText';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

interface Props {
  dev: DevotionDay;
  /** Whether it is today's, and not only the latest. */
  today: boolean;
  goTo: GoTo;
  /** Takes the height that its place gives, with larger type. */
  fill?: boolean;
}

/** One line holds the series' name and the date: the larger one is, the smaller the other would have to be. */
const LARGEST = 1.1;

const cornerDate = (key: string): string => {
  const date = parseDay(key);
  return `${date.getDate()} ${MONTHS[date.getMonth()]!.slice(0, 3).toUpperCase()} ${date.getFullYear()}`;
};

/** The day's devotion on the home tab. */
export const DevotionCard = memo(function DevotionCard({ dev, today, goTo, fill }: Props) {
  const styles = useStyles();
  const bold = useFace('bold');
  const italic = useFace('italic');
  const { verse, reference } = verseOf(dev);
  const open = () => goTo('devotion');
  return (
    <Around onPress={open} style={[styles.card, fill && styles.fill]} held={styles.held}>
      <LinearGradient
        colors={['#22042A', '#3A0A3E', '#4A0F50']}
        start={[0, 0]}
        end={[1, 1]}
        style={styles.ground}
      />
      <Sun />
      <View style={styles.rule} />
      <View style={styles.head}>
        <FitText least={0.75} maxFontSizeMultiplier={LARGEST} style={styles.kicker}>
          RERUZU ZEZEZ UVOVUVUVUD{today ? '' : ' · LATEST'}
        </FitText>
        <Text maxFontSizeMultiplier={LARGEST} style={styles.date}>
          {cornerDate(dev.date)}
        </Text>
      </View>
      <Text role="heading" style={[styles.title, fill && styles.large, bold]}>
        {dev.title}
      </Text>
      <View style={styles.quote}>
        <Text aria-hidden style={[styles.mark, bold]}>
          “
        </Text>
        <View style={styles.words}>
          <Text style={[styles.verse, fill && styles.wide, italic]}>{verse}</Text>
          {reference !== '' && (
            <ScriptureText style={styles.reference} linkStyle={styles.link}>
              {reference}
            </ScriptureText>
          )}
        </View>
      </View>
      {fill && <View style={styles.space} />}
      <View style={styles.line} />
      <View style={styles.foot}>
        <Invitation />
        <Press
          aria-label={`Open today's devotional: ${dev.title}`}
          onPress={open}
          style={styles.arrow}
          held={styles.held}
        >
          <Icon name="arrow-forward" size={20} color="#1B0320" />
        </Press>
      </View>
    </Around>
  );
});

/** What the member has read stands on the phone, and comes a little after the text. */
function Invitation() {
  const styles = useStyles();
  const { colors } = useTheme();
  const { streak, readToday } = useStreak();
  const ink = readToday ? '#1B0320' : colors.gold;
  return (
    <View style={styles.invitation}>
      <Text style={styles.read}>{readToday ? 'Read it again' : 'Read today’s devotional'}</Text>
      <View style={[styles.pill, readToday && styles.done]}>
        <Icon name={streak ? 'flame' : 'flame-outline'} size={14} color={ink} />
        <Text style={[styles.pillText, { color: ink }]}>
          {streak ? `${streak}-day streak${readToday ? ' · done today' : ''}` : 'Start your streak today'}
        </Text>
      </View>
    </View>
  );
}

const TURN = [
  { to: 1, ms: 90_000 },
  { to: 0, ms: 0 },
];
const BREATH = [
  { to: 1, ms: 3500, ease: ease.sineInOut },
  { to: 0, ms: 3500, ease: ease.sineInOut },
];

/** A faint sun that turns and breathes in the corner while the tab is in front. */
function Sun() {
  const styles = useStyles();
  const active = useIsActive();
  return (
    <Moving
      steps={BREATH}
      repeat
      on={active}
      opacity={ramp(0.06, 0.12)}
      scale={ramp(1, 1.04)}
      style={styles.sun}
    >
      <Moving steps={TURN} repeat on={active} turn={ramp(0, 360)}>
        <Icon name="sunny-outline" size={210} color={GOLD} />
      </Moving>
    </Moving>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  card: {
    overflow: 'hidden',
    gap: 12,
    padding: 20,
    borderRadius: 24,
    backgroundColor: '#3A0A3E',
    ...soft.up(4),
  },
  fill: { flex: 1, gap: 16, padding: 26 },
  held: { opacity: 0.92 },
  ground: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  sun: { position: 'absolute', top: -70, right: -64, pointerEvents: 'none' },
  rule: {
    position: 'absolute',
    top: 0,
    left: 22,
    width: 54,
    height: 4,
    borderRadius: 2,
    backgroundColor: colors.gold,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 2 },
  kicker: {
    flex: 1,
    color: colors.gold,
    fontSize: size.tiny,
    lineHeight: 15,
    fontWeight: '800',
    letterSpacing: 1.2,
  },
  date: { color: '#DCC6E0', fontSize: size.tiny, lineHeight: 15, fontWeight: '700' },
  title: { color: '#FFFFFF', fontSize: 24, lineHeight: 31 },
  large: { fontSize: 30, lineHeight: 38 },
  quote: { flexDirection: 'row', gap: 10 },
  mark: { color: colors.gold, fontSize: 44, lineHeight: 48 },
  words: { flex: 1, gap: 6, paddingTop: 4 },
  verse: { color: '#F3E6F5', fontSize: 14.5, lineHeight: 22 },
  wide: { fontSize: 17, lineHeight: 26 },
  reference: { color: colors.gold, fontSize: size.small, lineHeight: 18, fontWeight: '800' },
  link: { color: colors.gold, textDecorationLine: 'none' },
  space: { flex: 1 },
  line: { height: 1, backgroundColor: 'rgba(255,255,255,0.16)' },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  invitation: { flex: 1, alignItems: 'flex-start', gap: 7 },
  read: { color: '#FFFFFF', fontSize: size.body, lineHeight: 20, fontWeight: '700' },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 999,
    borderWidth: 1,
    borderColor: colors.gold,
  },
  done: { backgroundColor: colors.gold },
  pillText: { fontSize: size.small, lineHeight: 17, fontWeight: '700' },
  arrow: {
    width: 42,
    height: 42,
    borderRadius: 21,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
}));

/*
 * Draws the words about the next gathering over its clip: a shade that fades out to the right,
 * then badge, title, day, time and place, one below the other. The facts come ready made in
 * `info`; an empty time or area leaves its words out. Each line passes through one helper that
 * gives it its own delay and the shared `run`, so they arrive in turn. Touches go through the card
 * to the picture under it.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { memo, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useFace } from '#/core/fonts';
import { Icon, type IconName } from '#/core/Icon';
import { useIsActive } from '#/core/navigation';
import { size, themed, useTheme } from '#/core/theme';
import type { GatheringInfo } from '#/home/banner/deck';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

/** A spring of friction 7 and tension 60, at rest after 700 ms. */
function spring(part: number): number {
  // The curve overshoots: a third of the way in, at about 0.23 s, it stands near 1.08, so a line
  // slides some 2 px too far and comes back. At part 1 it is within 0.001 of 1, so the end shows
  // no jump.
  const time = 0.7 * part;
  return 1 - Math.exp(-11 * time) * (Math.cos(13.47 * time) + (11 / 13.47) * Math.sin(13.47 * time));
}
/** Each line comes in a little after the one above it. */
const LINES = [0, 1, 2, 3, 4].map((at) => [
  { to: 0, ms: 0 },
  { to: 1, ms: 700, wait: 260 * at, ease: spring },
]);
const SEEN = ramp(0, 1);
const FROM_LEFT = ramp(-28, 0);
/** The picture doesn't grow with the phone's letters. */
const LARGEST = 1.1;

/** The next gathering, over the left of its clip; `run` brings the words in anew. */
export const GatheringCard = memo(function GatheringCard({
  info,
  run,
}: {
  info: GatheringInfo;
  run: number;
}) {
  const styles = useStyles();
  const bold = useFace('bold');
  const line = (at: number, children: ReactNode) => (
    <Moving steps={LINES[at]!} run={run} opacity={SEEN} x={FROM_LEFT}>
      {children}
    </Moving>
  );
  return (
    <View style={styles.card}>
      <LinearGradient
        colors={['rgba(27,3,32,0.92)', 'rgba(27,3,32,0.6)', 'rgba(27,3,32,0)']}
        start={[0, 0]}
        end={[1, 0]}
        style={styles.shade}
      />
      {line(0, <Badge info={info} />)}
      {line(
        1,
        <Text numberOfLines={2} maxFontSizeMultiplier={LARGEST} style={[styles.title, bold]}>
          {info.title}
        </Text>,
      )}
      {line(2, <Fact icon="calendar">{info.day}</Fact>)}
      {info.time ? line(3, <Fact icon="time">{info.time}</Fact>) : null}
      {line(
        4,
        <Fact icon="location" lines={2}>
          {info.place}
          {info.area ? <Text style={styles.area}>{`\n${info.area}`}</Text> : null}
        </Fact>,
      )}
    </View>
  );
});

/**
 * One round takes 1200 ms. The dot's ramp runs from 1 to 0.25, so it dims on the way to 1 and is
 * bright again at 0, ready for the next round.
 */
const PULSE = [
  { to: 1, ms: 600 },
  { to: 0, ms: 600 },
];

/**
 * The state doubles as the name of a style, so a new state needs an entry of that name in
 * `useStyles`. White letters serve for live and ended; on the gold of upcoming they turn dark.
 */
function Badge({ info }: { info: GatheringInfo }) {
  const styles = useStyles();
  const active = useIsActive();
  return (
    <View style={[styles.badge, styles[info.state]]}>
      {info.state === 'live' && (
        <Moving steps={PULSE} repeat on={active} opacity={ramp(1, 0.25)} style={styles.dot} />
      )}
      <Text
        maxFontSizeMultiplier={LARGEST}
        style={[styles.badgeText, info.state === 'upcoming' && styles.dark]}
      >
        {info.badge}
      </Text>
    </View>
  );
}

/**
 * The text is cut after `lines` lines. The place asks for two because its area follows in the same
 * text after a line break; a place that fills both lines itself leaves the area no room.
 */
function Fact({ icon, lines = 1, children }: { icon: IconName; lines?: number; children: ReactNode }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.fact}>
      <Icon name={icon} size={13} color={colors.gold} />
      <Text numberOfLines={lines} maxFontSizeMultiplier={LARGEST} style={styles.factText}>
        {children}
      </Text>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 0,
    width: '64%',
    justifyContent: 'center',
    gap: 5,
    paddingLeft: 14,
    paddingRight: 8,
    pointerEvents: 'none',
  },
  shade: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 5,
    borderRadius: 99,
    paddingVertical: 3,
    paddingHorizontal: 9,
  },
  live: { backgroundColor: colors.live },
  ended: { backgroundColor: 'rgba(255,255,255,0.22)' },
  upcoming: { backgroundColor: colors.gold },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: '#FFFFFF' },
  badgeText: { color: '#FFFFFF', fontSize: 10, fontWeight: '800', letterSpacing: 0.8 },
  dark: { color: colors.onGold },
  title: { color: '#FFFFFF', fontSize: size.title, lineHeight: 22 },
  fact: { flexDirection: 'row', gap: 6 },
  factText: { flexShrink: 1, color: '#FFFFFF', fontSize: size.small, lineHeight: 16, fontWeight: '600' },
  area: { color: '#F3E3C0', fontSize: size.tiny, fontWeight: '400' },
}));

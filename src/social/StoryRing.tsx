import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const LIVE = ['#E53935', '#FF4E8A', '#E53935'] as const;
const SEEN = ['#7d6d84', '#7d6d84'] as const;
const NEW = ['#FFC46B', '#F7941D', '#E2600A', '#F7941D', '#FFD27A'] as const;

// A list of messages shows dozens of rings: none of them may cost script time.
const ROUND = [
  { to: 1, ms: 2800 },
  { to: 0, ms: 0 },
];
const TURN = ramp(0, 360);

interface Props {
  /** The width of the avatar inside. */
  size?: number;
  seen?: boolean;
  live?: boolean;
  /** What shows between avatar and ring. */
  gap?: string;
  children?: ReactNode;
}

const round = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });

/** The ring around the avatar of a member who has a story or is live. */
export function StoryRing({ size = 64, seen = false, live = false, gap = '#0B0410', children }: Props) {
  return (
    <View style={[round(size + 8), styles.centre]}>
      <Moving steps={ROUND} repeat on={!seen} turn={TURN} style={StyleSheet.absoluteFill}>
        <LinearGradient
          colors={live ? LIVE : seen ? SEEN : NEW}
          start={[0, 0]}
          end={[1, 1]}
          style={round(size + 8)}
        />
      </Moving>
      <View style={[round(size + 5), styles.gap, { backgroundColor: gap }]} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  centre: { alignItems: 'center', justifyContent: 'center' },
  // Moved, not placed: a place of half a point is rounded, and the ring would be thicker on one side.
  gap: { position: 'absolute', top: 0, left: 0, transform: [{ translateX: 1.5 }, { translateY: 1.5 }] },
});

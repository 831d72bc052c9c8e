import { LinearGradient } from 'expo-linear-gradient';
import { useRef } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { ROSE } from '#/community/clip/look';
import type { Time } from '#/community/clip/Player';
import { mmss } from '#/core/format';
import { Press } from '#/core/kit';
import type { Store } from '#/core/store';
import { GOLD } from '#/core/theme';

interface Props {
  time: Store<Time>;
  paused: boolean;
  onSeek(seconds: number): void;
  onRate(): void;
}

const xOf = (event: object): number => {
  const { locationX, offsetX } = event as { locationX?: number; offsetX?: number };
  return offsetX ?? locationX ?? 0;
};

/** How far a clip has come. It alone is drawn again while the clip plays. */
export function Progress({ time, paused, onSeek, onRate }: Props) {
  const width = useRef(1);
  const { t, d } = time.use();
  const share = d > 0 ? Math.min(1, t / d) : 0;
  return (
    <Press
      aria-label="Seek. Hold to change speed"
      aria-valuetext={mmss(t)}
      onLayout={(event) => {
        width.current = event.nativeEvent.layout.width || 1;
      }}
      onPress={({ nativeEvent }) => d > 0 && onSeek((xOf(nativeEvent) / width.current) * d)}
      onLongPress={onRate}
      style={styles.touch}
    >
      <View style={[styles.track, paused && styles.thick]}>
        <View style={[styles.share, { transform: [{ translateX: `${100 * (share - 1)}%` }] }]}>
          <LinearGradient colors={[GOLD, ROSE]} start={[0, 0]} end={[1, 0]} style={StyleSheet.absoluteFill} />
        </View>
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  // Taller than what shows: 16 above the strip and 4 below it.
  touch: {
    position: 'absolute',
    right: 0,
    bottom: 30,
    left: 0,
    height: 32,
    justifyContent: 'flex-end',
    paddingBottom: 4,
  },
  track: { height: 2, overflow: 'hidden', backgroundColor: 'rgba(255,255,255,0.28)', pointerEvents: 'none' },
  thick: { height: 4 },
  share: { ...StyleSheet.absoluteFill, willChange: 'transform' } as ViewStyle,
});

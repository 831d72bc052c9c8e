/*
 * Draws four small bars that bounce while the banner is heard and lie flat otherwise; `on` picks
 * the colour, and bars move only when `playing` holds too.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { ease } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

/** Moves while there is sound. */
export const SoundBars = memo(({ on, playing }: { on: boolean; playing: boolean }) => (
  <View style={styles.bars}>
    {[0, 1, 2, 3].map((bar) => (
      <Bar key={bar} at={bar} on={on} moves={on && playing} />
    ))}
  </View>
));

const SCALE = ramp(0, 1);

function Bar({ at, on, moves }: { at: number; on: boolean; moves: boolean }) {
  const look = [styles.bar, { backgroundColor: on ? GOLD : 'rgba(255,255,255,0.45)' }];
  if (!moves) return <View style={[look, styles.still]} />;
  // The rounds last 560, 680, 800 and 920 ms, and odd bars sink to 0.45 instead of 0.25, so the
  // bars drift apart and don't move as one.
  const steps = [
    { to: 1, ms: 260 + 70 * at, ease: ease.quadInOut },
    { to: 0.25 + 0.2 * (at % 2), ms: 300 + 50 * at, ease: ease.quadInOut },
  ];
  return <Moving steps={steps} repeat scaleY={SCALE} style={look} />;
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', gap: 2.5 },
  bar: { width: 3, height: 16, borderRadius: 1.5 },
  still: { transform: [{ scaleY: 0.18 }] },
});

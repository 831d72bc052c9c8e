import { Animated, StyleSheet, View } from 'react-native';
import { ease, useLoop } from '#/core/motion';
import { GOLD } from '#/core/theme';

/** Moves while there is sound. */
export const SoundBars = ({ on, playing }: { on: boolean; playing: boolean }) => (
  <View style={styles.bars}>
    {[0, 1, 2, 3].map((bar) => (
      <Bar key={bar} at={bar} on={on} moves={on && playing} />
    ))}
  </View>
);

function Bar({ at, on, moves }: { at: number; on: boolean; moves: boolean }) {
  const low = 0.25 + 0.2 * (at % 2);
  const height = useLoop(
    [
      { to: 1, ms: 260 + 70 * at, ease: ease.quadInOut },
      { to: low, ms: 300 + 50 * at, ease: ease.quadInOut },
    ],
    moves,
    0.18,
  );
  return (
    <Animated.View
      style={[
        styles.bar,
        { backgroundColor: on ? GOLD : 'rgba(255,255,255,0.45)', transform: [{ scaleY: height }] },
      ]}
    />
  );
}

const styles = StyleSheet.create({
  bars: { flexDirection: 'row', gap: 2.5 },
  bar: { width: 3, height: 16, borderRadius: 1.5 },
});

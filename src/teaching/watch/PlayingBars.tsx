import { StyleSheet, View } from 'react-native';
import { ease } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const WAYS = [380, 470, 560].map((ms) => [
  { to: 1, ms, ease: ease.quadInOut },
  { to: 0, ms, ease: ease.quadInOut },
]);

/** Three bars that dance while something plays. */
export const PlayingBars = ({ size = 14, color = GOLD }: { size?: number; color?: string }) => (
  <View aria-hidden style={styles.bars}>
    {WAYS.map((steps, at) => (
      <Moving
        key={at}
        steps={steps}
        repeat
        y={ramp(0.7 * size, 0)}
        style={{ width: 3, height: size, backgroundColor: color }}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({ bars: { flexDirection: 'row', gap: 2, overflow: 'hidden' } });

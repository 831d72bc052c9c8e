import { StyleSheet, View } from 'react-native';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { type Ramp, ramp } from '#/platform/moving.types';

const ROUND = [
  { to: 1, ms: 2200 },
  { to: 0, ms: 0 },
];

/** Two rings that widen and fade behind a button. */
export function Ripples({ color = GOLD, radius = 28 }: { color?: string; radius?: number }) {
  return (
    <View aria-hidden style={styles.place}>
      {[0, 0.5].map((ahead) => {
        const follow = (from: number, to: number): Ramp => {
          const half = from + (to - from) * ahead;
          return ahead === 0
            ? ramp(from, to)
            : [
                [0, half],
                [1 - ahead, to],
                [1 - ahead + 0.0001, from],
                [1, half],
              ];
        };
        return (
          <Moving
            key={ahead}
            steps={ROUND}
            repeat
            opacity={follow(0.7, 0)}
            scaleX={follow(1, 4.2)}
            scaleY={follow(1, 1.9)}
            style={{
              position: 'absolute',
              width: 2 * radius,
              height: 2 * radius,
              borderRadius: radius,
              borderWidth: 2,
              borderColor: color,
            }}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    ...(StyleSheet.absoluteFill as object),
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});

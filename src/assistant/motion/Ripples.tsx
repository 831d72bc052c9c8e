import { Animated, StyleSheet, View } from 'react-native';
import { useLoop } from '#/core/motion';
import { GOLD } from '#/core/theme';

/** Two rings that widen and fade behind a button. */
export function Ripples({ color = GOLD, radius = 28 }: { color?: string; radius?: number }) {
  const clock = useLoop([{ to: 1, ms: 2200 }]);
  return (
    <View aria-hidden pointerEvents="none" style={styles.place}>
      {[0, 0.5].map((ahead) => {
        const follow = (from: number, to: number) => {
          const half = from + (to - from) * ahead;
          return ahead === 0
            ? clock.interpolate({ inputRange: [0, 1], outputRange: [from, to] })
            : clock.interpolate({
                inputRange: [0, 1 - ahead, 1 - ahead + 0.0001, 1],
                outputRange: [half, to, from, half],
              });
        };
        return (
          <Animated.View
            key={ahead}
            style={{
              position: 'absolute',
              width: 2 * radius,
              height: 2 * radius,
              borderRadius: radius,
              borderWidth: 2,
              borderColor: color,
              opacity: follow(0.7, 0),
              transform: [{ scaleX: follow(1, 4.2) }, { scaleY: follow(1, 1.9) }],
            }}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  place: { ...(StyleSheet.absoluteFill as object), alignItems: 'center', justifyContent: 'center' },
});

import { StyleSheet, View } from 'react-native';
import { useWide } from '#/core/layout';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const SPARKS = Array.from({ length: 16 }, (_, at) => at);

/** Warm dots that rise and fade behind the cover page. */
export function Sparks() {
  const { width, height } = useWide();
  return (
    <View aria-hidden style={styles.sky}>
      {SPARKS.map((at) => {
        const size = 2 + (at % 3);
        return (
          <Moving
            key={at}
            repeat
            steps={[
              { to: 1, ms: 3000 + 700 * (at % 5), wait: 260 * at },
              { to: 0, ms: 0 },
            ]}
            y={ramp(0, -60)}
            opacity={[
              [0, 0],
              [0.2, 0.9],
              [0.8, 0.6],
              [1, 0],
            ]}
            style={[
              styles.spark,
              {
                left: (97 * at) % width,
                top: 80 + ((173 * at) % (0.55 * height)),
                width: size,
                height: size,
                borderRadius: size / 2,
              },
            ]}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  sky: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  spark: { position: 'absolute', backgroundColor: '#FFC766' },
});

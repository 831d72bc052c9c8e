import { StyleSheet, View } from 'react-native';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import type { Ramp } from '#/platform/moving.types';

const POINTS = [
  [0.08, 0.18],
  [0.27, 0.08],
  [0.46, 0.22],
  [0.68, 0.1],
  [0.9, 0.2],
  [0.14, 0.48],
  [0.36, 0.42],
  [0.82, 0.46],
  [0.06, 0.8],
  [0.3, 0.72],
  [0.55, 0.88],
  [0.76, 0.74],
  [0.95, 0.9],
] as const;
const LINES = '0-1 1-2 2-3 3-4 0-5 5-6 6-2 4-7 5-8 8-9 9-6 9-10 10-11 11-7 11-12 7-12'
  .split(' ')
  .map((pair) => pair.split('-').map(Number) as [number, number]);

const ROUND = [
  { to: 1, ms: 9000 },
  { to: 0, ms: 0 },
];
const thereAndBack = (from: number, to: number): Ramp => [
  [0, from],
  [0.5, to],
  [1, from],
];

/** Points and lines that drift behind the start card. */
export function Network({ width, height }: { width: number; height: number }) {
  if (width <= 0) return null;
  const at = (point: number) => [POINTS[point]![0] * width, POINTS[point]![1] * height] as const;
  return (
    <Moving
      aria-hidden
      steps={ROUND}
      repeat
      y={thereAndBack(0, -8)}
      style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}
    >
      {LINES.map(([from, to]) => {
        const [x1, y1] = at(from);
        const [x2, y2] = at(to);
        const long = Math.hypot(x2 - x1, y2 - y1);
        return (
          <View
            key={`${from}-${to}`}
            style={[
              styles.line,
              {
                width: long,
                left: (x1 + x2 - long) / 2,
                top: (y1 + y2) / 2,
                transform: [{ rotate: `${Math.atan2(y2 - y1, x2 - x1)}rad` }],
              },
            ]}
          />
        );
      })}
      {POINTS.map(([x, y], point) => (
        <Moving
          key={`${x} ${y}`}
          steps={ROUND}
          repeat
          opacity={point % 2 === 0 ? thereAndBack(1, 0.3) : thereAndBack(0.3, 1)}
          style={[
            styles.point,
            {
              left: x * width - 3,
              top: y * height - 3,
              backgroundColor: point % 3 === 0 ? '#FF9CC2' : '#FFE0A3',
            },
          ]}
        />
      ))}
    </Moving>
  );
}

const styles = StyleSheet.create({
  line: { position: 'absolute', height: 1, backgroundColor: GOLD, opacity: 0.18 },
  point: { position: 'absolute', width: 6, height: 6, borderRadius: 3 },
});

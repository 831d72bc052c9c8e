import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, useWindowDimensions } from 'react-native';
import { ease } from '#/core/motion';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

export interface Heart {
  id: number;
  e: string;
  x: number;
}

const LASTS = 2600;
const RISE = [{ to: 1, ms: LASTS, ease: ease.quadOut }];

/** A sign that somebody who watches has sent, on its way up. */
export function Floater({ heart, onDone }: { heart: Heart; onDone(id: number): void }) {
  const { height } = useWindowDimensions();
  const [drift] = useState(() => Math.random() * 60 - 30);
  const done = useRef(onDone);
  done.current = onDone;
  useEffect(() => {
    const timer = setTimeout(() => done.current(heart.id), LASTS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <Moving
      aria-hidden
      steps={RISE}
      y={ramp(0, -0.45 * height)}
      x={[
        [0, 0],
        [0.5, drift],
        [1, -drift / 2],
      ]}
      opacity={[
        [0, 1],
        [0.7, 1],
        [1, 0],
      ]}
      scale={[
        [0, 0.4],
        [0.15, 1.2],
        [1, 0.9],
      ]}
      style={[styles.place, { left: heart.x }]}
    >
      <Text allowFontScaling={false} style={styles.sign}>
        {heart.e}
      </Text>
    </Moving>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', bottom: 96, pointerEvents: 'none' },
  sign: { fontSize: 32, lineHeight: 42 },
});

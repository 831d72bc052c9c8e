import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { ease } from '#/core/motion';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const EMOJI = ['❤️', '🙌', '🙏', '✨', '🔥', '❤️', '👑'];
const SHORTEST = 850;
const STEP = 50;

const GROW = [
  [0, 0.3],
  [0.18, 1.25],
  [1, 1],
] as const;
const FADE = [
  [0, 1],
  [0.65, 1],
  [1, 0],
] as const;

interface Props {
  x: number;
  y: number;
  onDone(): void;
}

/** What flies up where a clip was tapped twice. */
export function Burst({ x, y, onDone }: Props) {
  const done = useRef(onDone);
  done.current = onDone;
  const [ways] = useState(() =>
    EMOJI.map((_, at) =>
      at === 0
        ? { drift: 0, rise: 40, tilt: -12 }
        : {
            drift: (Math.random() - 0.5) * 180,
            rise: 90 + Math.random() * 160,
            tilt: (Math.random() - 0.5) * 70,
          },
    ),
  );
  useEffect(() => {
    const timer = setTimeout(() => done.current(), SHORTEST + STEP * (EMOJI.length - 1));
    return () => clearTimeout(timer);
  }, []);
  return (
    <View aria-hidden style={[styles.box, { left: x - 60, top: y - 60 }]}>
      {ways.map(({ drift, rise, tilt }, at) => (
        <Moving
          key={at}
          steps={[{ to: 1, ms: SHORTEST + STEP * at, ease: ease.cubicOut }]}
          x={ramp(0, drift)}
          y={ramp(0, -rise)}
          turn={ramp(tilt, tilt)}
          scale={GROW}
          opacity={FADE}
          style={styles.place}
        >
          <Text allowFontScaling={false} style={at ? styles.small : styles.large}>
            {EMOJI[at]}
          </Text>
        </Moving>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { position: 'absolute', width: 120, height: 120, pointerEvents: 'none' },
  place: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  large: { fontSize: 96, lineHeight: 118 },
  small: { fontSize: 30, lineHeight: 38 },
});

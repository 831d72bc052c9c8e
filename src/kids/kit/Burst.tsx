import { StyleSheet, Text, View } from 'react-native';
import { ease } from '#/core/motion';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const CONFETTI = ['⭐', '🎉', '✨', '💛', '🌟', '🎊', '💖', '⭐', '✨', '🎈', '🌟', '💜', '⭐', '🎉'];
const STEPS = [{ to: 1, ms: 1800, ease: ease.quadOut }];

interface Props {
  /** The area to cover. */
  w: number;
  h: number;
}

/** Confetti that flies out once; a new key plays it again. */
export function Burst({ w, h }: Props) {
  return (
    <View aria-hidden style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}>
      {CONFETTI.map((emoji, i) => {
        const angle = (i / CONFETTI.length) * 2 * Math.PI + 0.3;
        const reach = (0.3 + (i % 4) * 0.08) * Math.min(w, h);
        return (
          <Moving
            key={i}
            steps={STEPS}
            opacity={[
              [0, 1],
              [0.7, 1],
              [1, 0],
            ]}
            x={ramp(0, Math.cos(angle) * reach * 1.6)}
            y={[
              [0, 0],
              [0.5, Math.sin(angle) * reach - 0.12 * h],
              [1, Math.sin(angle) * reach + 0.25 * h],
            ]}
            turn={ramp(0, i % 2 ? 240 : -240)}
            style={{ position: 'absolute', left: w / 2 - 18, top: 0.4 * h }}
          >
            <Text allowFontScaling={false} style={{ fontSize: 30 + (i % 3) * 8, color: '#000' }}>
              {emoji}
            </Text>
          </Moving>
        );
      })}
    </View>
  );
}

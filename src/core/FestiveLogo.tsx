import type { ReactNode } from 'react';
import { Image, StyleSheet, View, type ViewStyle } from 'react-native';
import { useIntroOver } from '#/core/intro';
import { ease } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { Moving } from '#/platform/Moving';
import type { Step } from '#/platform/moving.types';
import bell from '../../assets/festive/bell.png';
import hat from '../../assets/festive/hat.png';
import heart from '../../assets/festive/heart.png';
import ring from '../../assets/festive/ring.png';

/** From 1 December to 6 January. */
export function isFestive(date = new Date()): boolean {
  const month = date.getMonth();
  return month === 11 || (month === 0 && date.getDate() <= 6);
}

const SWAY: Step[] = [
  { to: 1, ms: 2200, ease: ease.sineInOut },
  { to: -1, ms: 2530, ease: ease.sineInOut },
  { to: 0, ms: 1320, ease: ease.sineInOut },
];
const swing = (to: number, ms: number, wait = 0): Step => ({ to, ms, wait, ease: ease.quadInOut });
const RING_BELL: Step[] = [
  swing(16, 140, 1800),
  swing(-14, 210),
  swing(11, 190),
  swing(-8, 170),
  swing(5, 150),
  swing(-2.5, 130),
  swing(0, 120),
  swing(10, 140, 900),
  swing(-8, 180),
  swing(4, 150),
  swing(0, 120),
  { to: 0, ms: 2600 },
];

interface Props {
  size?: number;
  /** The place's ordinary emblem, for the rest of the year. */
  fallback?: ReactNode;
  heartColor?: string;
}

/** The church's emblem in a winter hat, during the season. */
export function FestiveLogo({ size = 50, fallback = null, heartColor }: Props) {
  return isFestive() ? <Dressed size={size} heartColor={heartColor} /> : fallback;
}

function Dressed({ size, heartColor }: { size: number; heartColor?: string }) {
  const active = useIsActive();
  const on = useIntroOver() && active;
  const side = (size * 0.97) / 0.71;
  const box: ViewStyle = {
    position: 'absolute',
    width: side,
    height: side,
    left: size / 2 - 0.475 * side,
    top: size / 2 - 0.596 * side,
  };
  // Phones read no fractions in what the parts turn round.
  return (
    <View
      role="img"
      aria-label="Halvo Orvane Fellowship logo"
      style={{ width: size, height: size, pointerEvents: 'none' }}
    >
      <View style={box}>
        <Image source={ring} style={styles.layer} />
        <Moving
          steps={SWAY}
          repeat
          on={on}
          after={450}
          x={[
            [-1, -0.02 * size],
            [1, 0.025 * size],
          ]}
          turn={[
            [-1, -3.5],
            [1, 3.5],
          ]}
          style={[styles.layer, { transformOrigin: '46% 87%' }]}
        >
          <Image source={heart} tintColor={heartColor} style={styles.layer} />
        </Moving>
        <Moving
          steps={SWAY}
          repeat
          on={on}
          turn={[
            [-1, -2.2],
            [1, 2.8],
          ]}
          style={[styles.layer, { transformOrigin: '50% 26%' }]}
        >
          <Image source={hat} style={styles.layer} />
          <Moving
            steps={RING_BELL}
            repeat
            on={on}
            turn={[
              [-20, -20],
              [20, 20],
            ]}
            style={[styles.layer, { transformOrigin: '76% 32%' }]}
          >
            <Image source={bell} style={styles.layer} />
          </Moving>
        </Moving>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', top: 0, left: 0, width: '100%', height: '100%' },
});

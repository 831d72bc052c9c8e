import { useEffect, useRef } from 'react';
import { Animated, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { ease, NATIVE } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { themed } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

/** Rises and falls back, a little faster. */
const flicker = (ms: number, wait = 0) => [
  { to: 1, ms, wait, ease: ease.sineInOut },
  { to: 0, ms: 0.8 * ms, ease: ease.sineInOut },
];
const FLAME = flicker(420);
const HEART = flicker(560, 120);
const GLOW = flicker(900);

interface Props {
  size?: number;
  /** It has just been lit: it pops in. */
  burst?: boolean;
}

/** The small flame beside a verse that is on fire. */
export function FireBadge({ size = 18, burst = false }: Props) {
  const styles = useStyles();
  const pop = useRef(new Animated.Value(burst ? 0 : 1)).current;
  const active = useIsActive();
  useEffect(() => {
    if (!burst) return;
    const spring = Animated.spring(pop, { toValue: 1, friction: 4, tension: 120, useNativeDriver: NATIVE });
    spring.start();
    return () => spring.stop();
  }, []);
  const side = 1.5 * size;
  return (
    <Animated.View style={[styles.badge, { width: side, height: side, transform: [{ scale: pop }] }]}>
      <Moving
        steps={GLOW}
        repeat
        on={active}
        opacity={ramp(0.14, 0.34)}
        scale={ramp(0.8, 1.1)}
        style={[styles.glow, { borderRadius: side / 2, boxShadow: `0px 0px ${0.2 * side}px #FF8A3C` }]}
      />
      <Moving steps={FLAME} repeat on={active} scaleX={ramp(1.04, 0.94)} scaleY={ramp(0.92, 1.12)}>
        <Icon name="flame" size={size} color="#FF5A1F" />
      </Moving>
      <View style={[styles.heart, { top: 0.36 * side }]}>
        <Moving steps={HEART} repeat on={active} opacity={ramp(0.75, 1)} scale={ramp(0.85, 1.08)}>
          <Icon name="flame" size={0.55 * size} color="#FFC93C" />
        </Moving>
      </View>
    </Animated.View>
  );
}

const useStyles = themed(() => ({
  badge: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  glow: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, backgroundColor: '#FF8A3C' },
  heart: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
}));

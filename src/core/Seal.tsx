import { LinearGradient } from 'expo-linear-gradient';
import { useState } from 'react';
import { Image, View } from 'react-native';
import { ease } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import seal from '../../assets/verified.png';

/** A band of light that crosses the seal now and then. */
function Gleam({ width }: { width: number }) {
  const active = useIsActive();
  const [steps] = useState(() => [
    { to: 1, ms: 1100, wait: 2600 + Math.random() * 1400, ease: ease.sineInOut },
    { to: 0, ms: 1 },
  ]);
  const inset = width * 0.1;
  return (
    <View
      style={{
        position: 'absolute',
        top: inset,
        right: inset,
        bottom: inset,
        left: inset,
        borderRadius: width * 0.4,
        overflow: 'hidden',
        pointerEvents: 'none',
      }}
    >
      <Moving
        steps={steps}
        repeat
        on={active}
        x={ramp(-0.6 * width, 1.1 * width)}
        turn={ramp(25, 25)}
        style={{
          position: 'absolute',
          // The band starts and ends outside the seal, measured from the seal's own left edge.
          left: -inset,
          top: width * -0.3,
          width: width * 0.32,
          height: width * 1.4,
        }}
      >
        <LinearGradient
          colors={['rgba(255,255,255,0)', 'rgba(255,255,255,0.75)', 'rgba(255,255,255,0)']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={{ flex: 1 }}
        />
      </Moving>
    </View>
  );
}

/** The seal of an account that the church has confirmed. */
export function Seal({ size = 16 }: { size?: number }) {
  const width = size * 0.86;
  return (
    <View role="img" aria-label="Verified" style={{ width, height: width }}>
      <Image source={seal} style={{ width, height: width }} />
      <Gleam width={width} />
    </View>
  );
}

import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef } from 'react';
import { Animated, Image, View } from 'react-native';
import { ease, NATIVE } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import seal from '../../assets/verified.png';

/** A band of light that crosses the seal now and then. */
function Gleam({ width }: { width: number }) {
  const active = useIsActive();
  const place = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    if (!active) return;
    let on = true;
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      timer = setTimeout(sweep, 2600 + Math.random() * 1400);
    };
    const sweep = () => {
      place.setValue(0);
      Animated.timing(place, {
        toValue: 1,
        duration: 1100,
        easing: ease.sineInOut,
        useNativeDriver: NATIVE,
      }).start(() => on && wait());
    };
    wait();
    return () => {
      on = false;
      clearTimeout(timer);
      place.stopAnimation();
    };
  }, [active]);
  const inset = width * 0.1;
  const x = place.interpolate({ inputRange: [0, 1], outputRange: [-0.6 * width, 1.1 * width] });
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
      <Animated.View
        style={{
          position: 'absolute',
          // The band starts and ends outside the seal, measured from the seal's own left edge.
          left: -inset,
          top: width * -0.3,
          width: width * 0.32,
          height: width * 1.4,
          transform: [{ translateX: x }, { rotate: '25deg' }],
        }}
      >
        <LinearGradient
          colors={['rgba(255,255,255,0)', 'rgba(255,255,255,0.75)', 'rgba(255,255,255,0)']}
          start={{ x: 0, y: 0 }}
          end={{ x: 1, y: 0 }}
          style={{ flex: 1 }}
        />
      </Animated.View>
    </View>
  );
}

/** The seal of an account that the church has confirmed. */
export function Badge({ size = 16 }: { size?: number }) {
  const width = size * 0.86;
  return (
    <View role="img" aria-label="Verified" style={{ width, height: width }}>
      <Image source={seal} style={{ width, height: width }} />
      <Gleam width={width} />
    </View>
  );
}

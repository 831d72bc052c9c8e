import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { ease, NATIVE } from '#/core/motion';

/** Veyla herself: a sphere that turns and breathes, faster while she works. */
export function RozuOrb({ size = 120, busy = false }: { size?: number; busy?: boolean }) {
  const turn = useRef(new Animated.Value(0)).current;
  const pulse = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    turn.setValue(0);
    const beat = (toValue: number) =>
      Animated.timing(pulse, {
        toValue,
        duration: busy ? 500 : 1800,
        easing: ease.sineInOut,
        useNativeDriver: NATIVE,
      });
    const loops = [
      Animated.loop(
        Animated.timing(turn, {
          toValue: 1,
          duration: busy ? 2200 : 9000,
          easing: ease.linear,
          useNativeDriver: NATIVE,
        }),
      ),
      Animated.loop(Animated.sequence([beat(1), beat(0)])),
    ];
    for (const loop of loops) loop.start();
    return () => {
      for (const loop of loops) loop.stop();
    };
  }, [busy]);
  const scale = pulse.interpolate({ inputRange: [0, 1], outputRange: [0.94, 1.06] });
  const rotate = (to: string) => turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', to] });
  const disc = (share: number) => ({
    width: size * share,
    height: size * share,
    borderRadius: (size * share) / 2,
  });
  return (
    <View aria-hidden style={[styles.orb, { width: size, height: size }]}>
      <Animated.View style={[styles.layer, disc(1), styles.glow, { transform: [{ scale }] }]}>
        <LinearGradient
          colors={['rgba(249,178,51,0)', '#F9B233', 'rgba(249,178,51,0)']}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
      <Animated.View style={[styles.layer, disc(0.86), { transform: [{ rotate: rotate('360deg') }] }]}>
        <LinearGradient
          colors={['#F9B233', '#D0368A', '#6B2FB3', '#F28C0F']}
          start={[0, 0]}
          end={[1, 1]}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
      <Animated.View style={[styles.layer, disc(0.72), { transform: [{ rotate: rotate('-360deg') }] }]}>
        <LinearGradient
          colors={['#2A0631', '#5B1260', '#F2A02A']}
          start={[0, 0]}
          end={[1, 1]}
          style={StyleSheet.absoluteFill}
        />
      </Animated.View>
      <Animated.View style={[styles.layer, disc(0.5), styles.core, { transform: [{ scale }] }]}>
        <LinearGradient colors={['#FFF2CF', '#F9A52B']} style={StyleSheet.absoluteFill} />
        <Icon name="sparkles" size={size * 0.2} color="#3A0A3E" />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  orb: { alignItems: 'center', justifyContent: 'center' },
  layer: { position: 'absolute', overflow: 'hidden' },
  glow: { opacity: 0.35 },
  core: { alignItems: 'center', justifyContent: 'center' },
});

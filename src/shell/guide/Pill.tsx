import { useEffect, useRef } from 'react';
import { Animated, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '#/core/Icon';
import { NATIVE } from '#/core/motion';
import { GOLD } from '#/core/theme';

/** Shows whether something is on; it can't be switched here. */
export function Pill({ on, label }: { on: boolean; label: string }) {
  const side = useRef(new Animated.Value(on ? 1 : 0)).current;
  useEffect(() => {
    const run = Animated.spring(side, {
      toValue: on ? 1 : 0,
      friction: 7,
      tension: 90,
      useNativeDriver: NATIVE,
    });
    run.start();
    return () => run.stop();
  }, [on]);
  const slide = side.interpolate({ inputRange: [0, 1], outputRange: [0, 22] });
  return (
    <View role="img" aria-label={`${label}: ${on ? 'on' : 'off'}`} style={styles.track}>
      <Animated.View style={[styles.gold, { opacity: side }]} />
      <Animated.View style={[styles.knob, { transform: [{ translateX: slide }] }]}>
        {on && <Icon name="checkmark" size={15} color="#2A0A2E" />}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    width: 50,
    height: 28,
    padding: 3,
    borderRadius: 14,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.18)',
  },
  gold: { ...(StyleSheet.absoluteFill as ViewStyle), backgroundColor: GOLD },
  knob: {
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
});

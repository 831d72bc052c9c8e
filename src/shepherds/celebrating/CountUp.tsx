import { useEffect, useState } from 'react';
import { Animated, type StyleProp, Text, type TextStyle } from 'react-native';
import { ease } from '#/core/motion';
import { fmt, num } from '#/shepherds/format';

/** A count that runs up to its value. */
export function CountUp({ value, style }: { value: unknown; style?: StyleProp<TextStyle> }) {
  const count = num(value);
  const [shown, setShown] = useState(0);
  useEffect(() => {
    const progress = new Animated.Value(0);
    progress.addListener((at) => setShown(Math.round(at.value * count)));
    // It rewrites text, which no native driver can.
    const run = Animated.timing(progress, {
      toValue: 1,
      duration: 1400,
      easing: ease.cubicOut,
      useNativeDriver: false,
    });
    run.start();
    return () => {
      run.stop();
      progress.removeAllListeners();
    };
  }, [count]);
  return (
    <Text aria-label={fmt(count)} style={style}>
      {fmt(shown)}
    </Text>
  );
}

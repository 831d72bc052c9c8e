import { type ReactNode, useEffect, useRef } from 'react';
import { Animated, type StyleProp, type ViewStyle } from 'react-native';
import { ease, NATIVE } from '#/core/motion';

interface Props {
  delay?: number;
  /** How far below its place it begins. */
  from?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Rises to its place while it fades in, once. */
export function Enter({ delay = 0, from = 18, style, children }: Props) {
  const shown = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    const entrance = Animated.timing(shown, {
      toValue: 1,
      duration: 420,
      delay,
      easing: ease.cubicOut,
      useNativeDriver: NATIVE,
    });
    entrance.start();
    return () => entrance.stop();
  }, []);
  const translateY = shown.interpolate({ inputRange: [0, 1], outputRange: [from, 0] });
  return (
    <Animated.View style={[style, { opacity: shown, transform: [{ translateY }] }]}>{children}</Animated.View>
  );
}

import { useRef } from 'react';
import { Animated } from 'react-native';
import { Press } from '#/core/kit';
import { ease, NATIVE } from '#/core/motion';
import { Art } from '#/kids/kit/Art';
import { buzz, sfx } from '#/kids/kit/sounds';
import { Moving } from '#/platform/Moving';

const BOB = [
  { to: 1, ms: 2400 },
  { to: 0, ms: 0 },
];

/** Dadezo the star: bobs, and spins when it is tapped. */
export function Mascot({ onPress }: { onPress(): void }) {
  const spin = useRef(new Animated.Value(0)).current;
  const tap = () => {
    sfx('pop');
    buzz();
    spin.setValue(0);
    Animated.timing(spin, {
      toValue: 1,
      duration: 700,
      easing: ease.cubicOut,
      useNativeDriver: NATIVE,
    }).start();
    onPress();
  };
  const turn = spin.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return (
    <Moving
      steps={BOB}
      repeat
      y={[
        [0, 0],
        [0.5, -10],
        [1, 0],
      ]}
    >
      <Press aria-label="Dadezo the star. Tap to hear hello" onPress={tap}>
        <Animated.View style={{ transform: [{ rotate: turn }] }}>
          <Art name="star" size={118} />
        </Animated.View>
      </Press>
    </Moving>
  );
}

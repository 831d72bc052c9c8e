import { memo, useRef } from 'react';
import { Animated, StyleSheet, Text } from 'react-native';
import { Press } from '#/core/kit';
import { NATIVE } from '#/core/motion';
import { Art } from '#/kids/kit/Art';
import { buzz, sfx } from '#/kids/kit/sounds';
import { boxOf, labelOf, motionOn, type SpriteSpec } from '#/kids/kit/sprites';
import { Moving } from '#/platform/Moving';

interface Props {
  spec: SpriteSpec;
  /** Width of the scene. */
  w: number;
  h: number;
  /** Other things lie over it: no key stops there. */
  covered?: boolean;
}

/** A figure that moves by itself and answers a tap. */
export const Sprite = memo(({ spec, w, h, covered }: Props) => {
  const [what, , , , name, delay = 0] = spec;
  const box = boxOf(spec, w, h);
  const motion = motionOn(name, w, h);
  const pop = usePop();

  const figure = (
    <Press
      quick
      aria-label={labelOf(what)}
      tabIndex={covered ? -1 : 0}
      hitSlop={4}
      onPress={pop.play}
      style={styles.fill}
    >
      <Animated.View style={[styles.figure, pop.look]}>
        {what[0] === '@' ? (
          <Art name={what.slice(1)} size={box.width} />
        ) : (
          <Text
            allowFontScaling={false}
            style={[styles.emoji, { fontSize: 0.78 * box.width, lineHeight: 1.08 * box.width }]}
          >
            {what}
          </Text>
        )}
      </Animated.View>
    </Press>
  );
  if (!motion) return <Animated.View style={[styles.place, box]}>{figure}</Animated.View>;
  const { ms, ...ways } = motion;
  return (
    <Moving
      steps={[
        { to: 1, ms },
        { to: 0, ms: 0 },
      ]}
      repeat
      after={delay}
      {...ways}
      style={[styles.place, box]}
    >
      {figure}
    </Moving>
  );
});

/** Grows and tilts for a moment, whatever else moves. */
function usePop() {
  const value = useRef(new Animated.Value(0)).current;
  const play = () => {
    sfx('pop');
    buzz();
    value.setValue(0);
    Animated.sequence([
      Animated.timing(value, { toValue: 1, duration: 140, useNativeDriver: NATIVE }),
      Animated.spring(value, { toValue: 0, friction: 3, tension: 120, useNativeDriver: NATIVE }),
    ]).start();
  };
  const look = {
    transform: [
      { scale: value.interpolate({ inputRange: [0, 1], outputRange: [1, 1.4] }) },
      { rotate: value.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '14deg'] }) },
    ],
  };
  return { play, look };
}

const styles = StyleSheet.create({
  place: { position: 'absolute' },
  fill: { flex: 1 },
  figure: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  emoji: { color: '#000', textAlign: 'center' },
});

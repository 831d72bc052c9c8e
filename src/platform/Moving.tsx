import { useEffect, useMemo, useRef } from 'react';
import { Animated } from 'react-native';
import { type MovingProps, type Ramp, shareAt } from '#/platform/moving.types';

/** A view that moves by itself, without the script thread: it keeps its pace while that starts the app. */
export function Moving({
  steps,
  run,
  repeat = false,
  on = true,
  after = 0,
  opacity,
  x,
  y,
  turn,
  scale,
  scaleX,
  scaleY,
  style,
  ...rest
}: MovingProps) {
  const value = useRef(new Animated.Value(0)).current;
  useEffect(() => {
    if (!on) return;
    const round = Animated.sequence(
      steps.map((step) =>
        Animated.timing(value, {
          toValue: step.to,
          // The pause is part of the curve, because a delay would be timed by the script thread.
          duration: (step.wait ?? 0) + step.ms,
          easing: (part) => shareAt(step, part),
          useNativeDriver: true,
        }),
      ),
    );
    const track = repeat ? Animated.loop(round, { resetBeforeIteration: false }) : round;
    const timer = after ? setTimeout(() => track.start(), after) : track.start();
    return () => {
      clearTimeout(timer ?? undefined);
      track.stop();
    };
  }, [on, run]);

  // Who draws it makes its ramps anew. While they say the same, the phone keeps what it has for them.
  const moved = useMemo(() => {
    const by = (ramp: Ramp, unit = '') =>
      value.interpolate({
        inputRange: ramp.map(([at]) => at),
        outputRange: unit ? ramp.map(([, gives]) => `${gives}${unit}`) : ramp.map(([, gives]) => gives),
      });
    return {
      ...(opacity && { opacity: by(opacity) }),
      transform: [
        ...(x ? [{ translateX: by(x) }] : []),
        ...(y ? [{ translateY: by(y) }] : []),
        ...(turn ? [{ rotate: by(turn, 'deg') }] : []),
        ...(scale ? [{ scale: by(scale) }] : []),
        ...(scaleX ? [{ scaleX: by(scaleX) }] : []),
        ...(scaleY ? [{ scaleY: by(scaleY) }] : []),
      ],
    };
  }, [JSON.stringify([opacity, x, y, turn, scale, scaleX, scaleY])]);
  return <Animated.View {...rest} style={[style, moved]} />;
}

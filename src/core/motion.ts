import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, Platform } from 'react-native';
import '#/platform/lists';

/** The browser has no native driver and warns about being asked for one. */
export const NATIVE = Platform.OS !== 'web';

const back = Easing.back(1.6);

function spring(part: number): number {
  const time = 0.6 * part;
  return 1 - Math.exp(-12.5 * time) * (Math.cos(13.51 * time) + (12.5 / 13.51) * Math.sin(13.51 * time));
}

/** The app's curves by name. */
export const ease = {
  linear: Easing.linear,
  quadIn: Easing.in(Easing.quad),
  quadOut: Easing.out(Easing.quad),
  quadInOut: Easing.inOut(Easing.quad),
  cubicIn: Easing.in(Easing.cubic),
  cubicOut: Easing.out(Easing.cubic),
  cubicInOut: Easing.inOut(Easing.cubic),
  sineIn: Easing.in(Easing.sin),
  sineOut: Easing.out(Easing.sin),
  sineInOut: Easing.inOut(Easing.sin),
  backIn: Easing.in(back),
  backOut: Easing.out(back),
  backInOut: Easing.inOut(back),
  /** Goes a little too far and swings back: a spring of friction 8 and tension 70, at rest after 600 ms. */
  spring,
};

interface Step {
  to: number;
  ms: number;
  ease?: (value: number) => number;
  wait?: number;
}

const run = (value: Animated.Value, { to, ms, ease: easing = ease.linear, wait = 0 }: Step) =>
  Animated.timing(value, { toValue: to, duration: ms, easing, delay: wait, useNativeDriver: NATIVE });

/** A value that runs through `steps` again and again while `on`, and stands still at `from` otherwise. */
export function useLoop(steps: Step[], on = true, from = 0): Animated.Value {
  const value = useRef(new Animated.Value(from)).current;
  useEffect(() => {
    if (!on) return;
    value.setValue(from);
    const loop = Animated.loop(Animated.sequence(steps.map((step) => run(value, step))));
    loop.start();
    return () => {
      loop.stop();
      value.setValue(from);
    };
  }, [on]);
  return value;
}

/**
 * Counts the pictures up to `most`, for what is drawn part by part: each can be seen, and everything else moves on, before
 * the next one. React's own way to defer begins anew with all that changes meanwhile, and while the app starts much does.
 */
export function usePictures(most: number): number {
  const [seen, setSeen] = useState(0);
  useEffect(() => {
    if (seen >= most) return;
    const next = requestAnimationFrame(() => setSeen(seen + 1));
    return () => cancelAnimationFrame(next);
  }, [seen, most]);
  return seen;
}

/** A value that runs to `to` whenever that changes. */
export function useTrack(to: number, ms: number, easing = ease.cubicOut, from = to): Animated.Value {
  const value = useRef(new Animated.Value(from)).current;
  const there = useRef(from);
  useEffect(() => {
    // Standing still needs no frames.
    if (there.current === to) return;
    there.current = to;
    const track = run(value, { to, ms, ease: easing });
    track.start();
    return () => track.stop();
  }, [to]);
  return value;
}

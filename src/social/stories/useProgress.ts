import { useEffect, useMemo, useRef } from 'react';
import { Animated, Easing } from 'react-native';
import { NATIVE } from '#/core/motion';
import { timeLeft } from '#/social/stories/play';

/**
 * The share of a story that has been shown. It runs by itself for `duration` milliseconds while `running`, and calls
 * `onEnd`; without a duration whoever shows the story moves it.
 */
export function useProgress(story: string, duration: number | null, running: boolean, onEnd: () => void) {
  // Each its own: an animation ends with the last view that it moves, and the bar of the story before goes from its layer
  // only after this one has begun.
  const progress = useMemo(() => new Animated.Value(0), [story]);
  const newest = useRef(onEnd);
  newest.current = onEnd;
  const shown = useRef(0);

  // Before the effect below, which goes on from here.
  useEffect(() => {
    shown.current = 0;
  }, [story]);
  useEffect(() => {
    if (!running || duration === null) return;
    const run = Animated.timing(progress, {
      toValue: 1,
      duration: timeLeft(duration, shown.current),
      easing: Easing.linear,
      useNativeDriver: NATIVE,
    });
    const began = Date.now();
    const before = shown.current;
    run.start(({ finished }) => finished && newest.current());
    return () => {
      run.stop();
      shown.current = Math.min(1, before + (Date.now() - began) / duration);
    };
  }, [story, duration, running]);
  return progress;
}

import { useEffect, useRef } from 'react';
import { Animated, Easing } from 'react-native';
import { NATIVE } from '#/core/motion';
import { timeLeft } from '#/social/stories/play';

/**
 * The share of a story that has been shown. It runs by itself for `duration` milliseconds while `running`, and calls
 * `onEnd`; without a duration whoever shows the story moves it.
 */
export function useProgress(story: string, duration: number | null, running: boolean, onEnd: () => void) {
  const progress = useRef(new Animated.Value(0)).current;
  const newest = useRef(onEnd);
  newest.current = onEnd;
  const shown = useRef(0);

  // Before the effect below, which goes on from here.
  useEffect(() => {
    shown.current = 0;
    progress.setValue(0);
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

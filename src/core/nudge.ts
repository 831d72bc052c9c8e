import { useEffect, useRef } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollView } from 'react-native';

const NUDGES = 4;

/** For a row that scrolls sideways: while nobody touches it, it shows now and then that there is more to its right. */
export function useNudge(on: boolean) {
  const row = useRef<ScrollView>(null);
  const place = useRef<{ x: number }>(undefined);
  const stop = useRef(() => {});
  useEffect(() => {
    if (!on) return;
    let wait: ReturnType<typeof setTimeout>;
    const nudge = (done: number) => {
      row.current?.scrollTo({ x: 130 });
      wait = setTimeout(() => {
        row.current?.scrollTo({ x: 0 });
        if (done + 1 < NUDGES) wait = setTimeout(nudge, 5100, done + 1);
      }, 900);
    };
    wait = setTimeout(nudge, 1500, 0);
    stop.current = () => {
      stop.current = () => {};
      clearTimeout(wait);
      if (!place.current) return;
      // What the finger has met on the way stays under it. A browser slides on for one more picture.
      const { x } = place.current;
      const stay = () => row.current?.scrollTo({ x, animated: false });
      stay();
      requestAnimationFrame(stay);
    };
    return () => clearTimeout(wait);
  }, [on]);
  return {
    ref: row,
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      // In a browser its `x` is always the present one.
      place.current = nativeEvent.contentOffset;
    },
    scrollEventThrottle: 16,
    onTouchStart: () => stop.current(),
    onPointerDown: () => stop.current(),
  };
}

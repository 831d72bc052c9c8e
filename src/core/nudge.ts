import { useEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';

const NUDGES = 4;

/** For a row that scrolls sideways: while nobody touches it, it shows now and then that there is more to its right. */
export function useNudge(on: boolean) {
  const row = useRef<ScrollView>(null);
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
    stop.current = () => clearTimeout(wait);
    return stop.current;
  }, [on]);
  return { ref: row, onTouchStart: () => stop.current(), onPointerDown: () => stop.current() };
}

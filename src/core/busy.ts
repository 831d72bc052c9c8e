import { useEffect } from 'react';

const held = new Set<symbol>();
let lastPlaying = 0;

/** Counts the member as occupied (a call, a meeting, the feed) while `on` and mounted. */
export function useBusy(tag: string, on = true): void {
  useEffect(() => {
    if (!on) return;
    const entry = Symbol(tag);
    held.add(entry);
    return () => void held.delete(entry);
  }, [tag, on]);
}

/** Players call it when they start and every few seconds while they play. */
export const playing = (): number => {
  lastPlaying = Date.now();
  return lastPlaying;
};

export const isBusy = (): boolean => held.size > 0 || Date.now() - lastPlaying < 15_000;

import { useEffect, useState, useSyncExternalStore } from 'react';
import { dayKey } from '#/core/format';
import { onForeground } from '#/platform/appState';

const OFTEN = 30_000;

/** Timers stand still while the app is away: whoever comes back must not find the evening before. */
function onTime(look: () => void, interval = OFTEN): () => void {
  const timer = setInterval(look, interval);
  const off = onForeground(look);
  return () => {
    clearInterval(timer);
    off();
  };
}

/** The current time, renewed while the screen is mounted. */
export function useNow(interval?: number): Date {
  const [now, setNow] = useState(() => new Date());
  useEffect(() => onTime(() => setNow(new Date()), interval), [interval]);
  return now;
}

/**
 * Today's key. Phones keep an app for days: what shows the day is drawn again when a new one has begun. It also belongs
 * into the key of rows that mean "today".
 */
export const useDay = (): string => useSyncExternalStore(onTime, () => dayKey());

/** Today without the weekday: "Dec 25 2026". */
export const today = (): string => new Date().toDateString().slice(4);

import { useEffect, useState, useSyncExternalStore } from 'react';
import { dayKey } from '#/core/format';
import { onForeground } from '#/platform/appState';

const OFTEN = 30_000;

/** The current time, renewed while the screen is mounted. */
export function useNow(interval = OFTEN): Date {
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const timer = setInterval(() => setNow(new Date()), interval);
    return () => clearInterval(timer);
  }, [interval]);
  return now;
}

function onTime(look: () => void): () => void {
  const timer = setInterval(look, OFTEN);
  const off = onForeground(look);
  return () => {
    clearInterval(timer);
    off();
  };
}

/**
 * Today's key. Phones keep an app for days: what shows the day is drawn again when a new one has begun. It also belongs
 * into the key of rows that mean "today".
 */
export const useDay = (): string => useSyncExternalStore(onTime, () => dayKey());

/** Today without the weekday: "Dec 25 2026". */
export const today = (): string => new Date().toDateString().slice(4);

import { useEffect, useState } from 'react';

/** The current time, renewed while the screen is mounted. */
export function useNow(interval = 30_000): Date {
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const timer = setInterval(() => setNow(new Date()), interval);
    return () => clearInterval(timer);
  }, [interval]);
  return now;
}

/** Today without the weekday: "Dec 25 2026". */
export const today = (): string => new Date().toDateString().slice(4);

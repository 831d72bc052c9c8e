import { Refused } from './answers.ts';

/**
 * Refuses an address or member that asks more than `most` times within `seconds`. Counted in the memory of one
 * running function: it stops a loop, not somebody determined.
 */
export function limit(most: number, seconds: number): (who: string, now?: number) => void {
  const asked = new Map<string, number>();
  let since = 0;
  return (who, now = Date.now()) => {
    if (now - since >= seconds * 1000) {
      asked.clear();
      since = now;
    }
    const times = (asked.get(who) ?? 0) + 1;
    asked.set(who, times);
    if (times > most) throw new Refused('Too many requests. Wait a few minutes.', 429);
  };
}

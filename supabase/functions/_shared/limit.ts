import { Refused } from './answers.ts';

/**
 * Refuses an address that asks more than `most` times within `seconds`. Counted in the memory of one running
 * function: it stops a loop, not somebody determined.
 */
export function limit(most: number, seconds: number): (address: string, now?: number) => void {
  const asked = new Map<string, number>();
  let since = 0;
  return (address, now = Date.now()) => {
    if (now - since >= seconds * 1000) {
      asked.clear();
      since = now;
    }
    const times = (asked.get(address) ?? 0) + 1;
    asked.set(address, times);
    if (times > most) throw new Refused('Too many requests from this network. Wait a few minutes.', 429);
  };
}

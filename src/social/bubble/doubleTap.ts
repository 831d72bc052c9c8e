const PAIR_MS = 280;

/** Two quick taps make a pair; a third begins the next. `last` is the time of the tap before, 0 for none. */
export const tapped = (last: number, now: number): { last: number; twice: boolean } =>
  now - last < PAIR_MS ? { last: 0, twice: true } : { last: now, twice: false };

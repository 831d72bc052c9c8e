import { createStore } from '#/core/store';

/** What the phone remembers of the guide. */
export interface Kept {
  done?: boolean;
  snoozed?: boolean;
  /** The guide doesn't come back before this time. */
  snooze?: number;
}

const SNOOZE = 259_200_000;

/**
 * Most makers switch pop-ups off until the member allows them in the phone's settings. A browser has no
 * such settings: its maker is null.
 */
export const needsPopUps = (maker: string | null): boolean =>
  maker !== null && !maker.toLowerCase().includes('google');

interface Start {
  granted: boolean;
  needed: boolean;
  kept: Kept;
  now: number;
}

/** Whether the guide has something to say at the start, and whether pop-ups count as seen to. */
export function startOf({ granted, needed, kept, now }: Start): { show: boolean; popUps: boolean } {
  if (!granted) return { show: true, popUps: !needed || kept.done === true };
  const rests = kept.done === true || (kept.snooze ?? 0) > now;
  return { show: needed && !rests, popUps: !needed };
}

/** The second time "not now" means "never mind". */
export const putOff = (kept: Kept, now: number): Kept =>
  kept.snoozed ? { done: true } : { snoozed: true, snooze: now + SNOOZE };

/** The guide decides whether to show, or shows: the welcome waits. */
export const blocking = createStore(true);
export const useNotifySetupBlocking = (): boolean => blocking.use();

/** Counts how often the member asked for the guide. */
export const asked = createStore(0);
export const openNotifySetup = (): void => asked.set((times) => times + 1);

export interface ResumeSpot {
  /** Whole seconds of media time. */
  t: number;
  d: number;
  at: number;
}
export type Spots = Record<string, ResumeSpot>;

const SHORTEST = 90;
const START = 10;
const BEGINNING = 3;
const END = 25;
const STEP = 3;
const MOST = 150;

/**
 * What a player's report makes of the place remembered before: another place, null to forget it, or undefined when
 * nothing changes.
 */
export function spotAfter(
  before: ResumeSpot | null | undefined,
  t: number,
  d: number,
  now: number,
): ResumeSpot | null | undefined {
  if (!(d >= SHORTEST)) return undefined;
  const atEnd = t > d - END;
  if (atEnd || t < START) return before !== null && (atEnd || t < BEGINNING) ? null : undefined;
  if (before && Math.abs(before.t - t) < STEP) return undefined;
  return { t: Math.floor(t), d: Math.floor(d), at: now };
}

/** The stored places with the changes of this run, the oldest dropped. */
export function withChanges(stored: Spots, changes: Iterable<[string, ResumeSpot | null]>): Spots {
  const all = new Map<string, ResumeSpot | null>([...Object.entries(stored), ...changes]);
  const left = [...all].filter((entry): entry is [string, ResumeSpot] => entry[1] !== null);
  return Object.fromEntries(left.sort(([, a], [, b]) => b.at - a.at).slice(0, MOST));
}

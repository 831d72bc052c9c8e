import type { Day } from '#/church/leaders/data';
import { HOME_TIME } from '#/core/church';

const SHOWN = 8;

/** The day it is at the church, wherever the phone is. */
export const churchDay = (now: Date): string =>
  new Date(now.getTime() + HOME_TIME.hours * 3_600_000).toISOString().slice(0, 10);

/** The latest days as bars, oldest first. */
export function barsOf(days: Day[]): (Day & { height: number })[] {
  const shown = days.slice(0, SHOWN).reverse();
  const most = Math.max(1, ...shown.map(({ people }) => people));
  return shown.map((day) => ({ ...day, height: 8 + (110 * day.people) / most }));
}

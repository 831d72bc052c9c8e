import type { Day } from '#/church/leaders/data';

const SHOWN = 8;

/** The latest days as bars, oldest first. */
export function barsOf(days: Day[]): (Day & { height: number })[] {
  const shown = days.slice(0, SHOWN).reverse();
  const most = Math.max(1, ...shown.map(({ people }) => people));
  return shown.map((day) => ({ ...day, height: 8 + (110 * day.people) / most }));
}

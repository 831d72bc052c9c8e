import { backendNow } from '#/core/backendNow';

const MINUTE = 60_000;
const UNITS = [
  ['year', 525_600],
  ['month', 43_200],
  ['week', 10_080],
  ['day', 1440],
  ['hour', 60],
  ['minute', 1],
] as const;

/** "3 weeks ago", at least a minute; empty for what is no time. */
export function ago(instant: string | Date | number, now: Date | number = backendNow()): string {
  const then = instant === '' ? Number.NaN : new Date(instant).getTime();
  if (Number.isNaN(then)) return '';
  const minutes = Math.max(1, Math.floor((Number(now) - then) / MINUTE));
  const [unit, size] = UNITS.find(([, each]) => minutes >= each)!;
  const count = Math.floor(minutes / size);
  return `${count} ${unit}${count > 1 ? 's' : ''} ago`;
}

/** Never rounded up: below ten one decimal, from ten on none. */
const cut = (count: number, size: number) =>
  count >= 10 * size ? Math.floor(count / size) : Math.floor((count * 10) / size) / 10;

/** "1.2K views"; empty for an unknown count. */
export function viewsText(count: number | null | undefined): string {
  if (count == null || Number.isNaN(count)) return '';
  const figure =
    count >= 1e6 ? `${cut(count, 1e6)}M` : count >= 1000 ? `${cut(count, 1000)}K` : String(count);
  return `${figure} view${count === 1 ? '' : 's'}`;
}

import { two } from '#/core/format';
/** A day of the year as two fields: the month from 1 (0 for none), and the digits of the day. */
export interface Birthday {
  month: number;
  day: string;
}

const LENGTHS = [31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31];
export function birthdayOf(stored: string | null | undefined): Birthday {
  const [month = 0, day = 0] = (stored ?? '').split('-').map(Number);
  return month && day ? { month, day: String(day) } : { month: 0, day: '' };
}

/** "03-07", null for none; undefined when there is no such day. */
export function birthdayText({ month, day }: Birthday): string | null | undefined {
  if (!month && !day) return null;
  const value = Number(day);
  if (!month || !value || value > LENGTHS[month - 1]!) return undefined;
  return `${two(month)}-${two(value)}`;
}

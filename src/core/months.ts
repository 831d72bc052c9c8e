import { backendNow } from '#/core/backendNow';
import { addDays, clock, dayKey, parseDay, type When } from '#/core/format';

/** English whatever the phone speaks, for what is always written in one way. */
export const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
];
export const DAYS_OF_WEEK = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

/** The letters over a month, from Sunday. */
export const WEEKDAYS = DAYS_OF_WEEK.map((name) => name[0]!);

/** "Thursday 1 January" */
export function englishDay(key: string): string {
  const date = parseDay(key);
  return `${DAYS_OF_WEEK[date.getDay()]} ${date.getDate()} ${MONTHS[date.getMonth()]}`;
}

/** "Thursday, 1 January 2026" */
export function englishDate(key: string): string {
  const date = parseDay(key);
  return `${DAYS_OF_WEEK[date.getDay()]}, ${date.getDate()} ${MONTHS[date.getMonth()]} ${date.getFullYear()}`;
}

const dayAndMonth = (date: Date): string => `${date.getDate()} ${MONTHS[date.getMonth()]!.slice(0, 3)}`;

/** "Thu, 1 Jan", with the year when it isn't this one. */
export function englishShortDate(key: string, now = new Date()): string {
  const date = parseDay(key);
  const year = date.getFullYear() === now.getFullYear() ? '' : ` ${date.getFullYear()}`;
  return `${DAYS_OF_WEEK[date.getDay()]!.slice(0, 3)}, ${dayAndMonth(date)}${year}`;
}

/** "1 Jan, 09:05" */
export const englishTime = (when: When): string =>
  `${dayAndMonth(new Date(when))}, ${clock(when).padStart(5, '0')}`;

/** The day of a key, or the one on which a moment falls here. */
const dateOf = (when: When): Date =>
  typeof when === 'string' && when.length === 10 ? parseDay(when) : new Date(when);

const PARTS = {
  weekday: { weekday: 'short' },
  'long weekday': { weekday: 'long' },
  year: { year: 'numeric' },
  time: { hour: 'numeric', minute: '2-digit' },
} satisfies Record<string, Intl.DateTimeFormatOptions>;

/** "1 Jan", "Jan 1" or "1. Jan.", as the phone's own language has it; with the parts that are asked for. */
export const phoneDate = (when: When, ...parts: (keyof typeof PARTS)[]): string =>
  dateOf(when).toLocaleString(
    undefined,
    Object.assign({ day: 'numeric', month: 'short' }, ...parts.map((part) => PARTS[part])),
  );

/** "Thu", in the phone's own language. */
export const phoneWeekday = (when: When): string =>
  dateOf(when).toLocaleDateString(undefined, { weekday: 'short' });

/** "January 2026", in the phone's own language. */
export const phoneMonth = (when: When): string =>
  dateOf(when).toLocaleDateString(undefined, { month: 'long', year: 'numeric' });

/** How long ago, in a few letters. Each unit is rounded from the one before. */
export function ago(time: When, now = backendNow()): string {
  const seconds = Math.round((now - new Date(time).getTime()) / 1000);
  if (seconds < 60) return 'now';
  const minutes = Math.round(seconds / 60);
  if (minutes < 60) return `${minutes}m`;
  const hours = Math.round(minutes / 60);
  if (hours < 24) return `${hours}h`;
  const days = Math.round(hours / 24);
  if (days < 7) return `${days}d`;
  return phoneDate(time);
}

/** A month's cells: blanks up to its first weekday, then its days. */
export function monthCells(month: Date): (string | null)[] {
  const first = new Date(month.getFullYear(), month.getMonth(), 1);
  const days = new Date(month.getFullYear(), month.getMonth() + 1, 0).getDate();
  const blanks = Array.from({ length: first.getDay() }, () => null);
  return [...blanks, ...Array.from({ length: days }, (_, i) => addDays(dayKey(first), i))];
}

export const monthAfter = (month: Date, by: number): Date =>
  new Date(month.getFullYear(), month.getMonth() + by, 1);

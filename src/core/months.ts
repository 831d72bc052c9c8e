import { backendNow } from '#/core/backendNow';
import { addDays, clock, dayKey, parseDay, type When } from '#/core/format';

/** Fixed tables: the app speaks English whatever the phone speaks. */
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
export function niceDay(key: string): string {
  const date = parseDay(key);
  return `${DAYS_OF_WEEK[date.getDay()]} ${date.getDate()} ${MONTHS[date.getMonth()]}`;
}

/** "Thursday, 1 January 2026" */
export function niceDate(key: string): string {
  const date = parseDay(key);
  return `${DAYS_OF_WEEK[date.getDay()]}, ${date.getDate()} ${MONTHS[date.getMonth()]} ${date.getFullYear()}`;
}

/** "Thu, 1 Jan", with the year when it isn't this one. */
export function shortDate(key: string, now = new Date()): string {
  const date = parseDay(key);
  const isThisYear = date.getFullYear() === now.getFullYear();
  return `${DAYS_OF_WEEK[date.getDay()]!.slice(0, 3)}, ${isThisYear ? dayAndMonth(key) : dayMonthYear(key)}`;
}

/** The day of a key, or the one on which a moment falls here. */
const dateOf = (when: When): Date =>
  typeof when === 'string' && when.length === 10 ? parseDay(when) : new Date(when);

/** "1 Jan" */
export function dayAndMonth(when: When): string {
  const date = dateOf(when);
  return `${date.getDate()} ${MONTHS[date.getMonth()]!.slice(0, 3)}`;
}

/** "1 Jan 2026" */
export const dayMonthYear = (when: When): string => `${dayAndMonth(when)} ${dateOf(when).getFullYear()}`;

/** "1 Jan, 09:05" */
export const dayAndTime = (when: When): string => `${dayAndMonth(when)}, ${clock(when).padStart(5, '0')}`;

/** "Thursday, 1 Jan" */
export const longDay = (key: string): string =>
  `${DAYS_OF_WEEK[parseDay(key).getDay()]}, ${dayAndMonth(key)}`;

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
  return dayAndMonth(time);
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

import { addDays, clock, dayKey, parseDay } from '#/core/format';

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
  const year = date.getFullYear() === now.getFullYear() ? '' : ` ${date.getFullYear()}`;
  return `${DAYS_OF_WEEK[date.getDay()]!.slice(0, 3)}, ${date.getDate()} ${MONTHS[date.getMonth()]!.slice(0, 3)}${year}`;
}

/** "1 Jan" */
export const dayAndMonth = (date: Date): string =>
  `${date.getDate()} ${MONTHS[date.getMonth()]!.slice(0, 3)}`;

/** "1 Jan, 09:05" */
export const dayAndTime = (when: string): string =>
  `${dayAndMonth(new Date(when))}, ${clock(when).padStart(5, '0')}`;

/** "Thursday, 1 Jan" */
export const longDay = (key: string): string =>
  `${DAYS_OF_WEEK[parseDay(key).getDay()]}, ${dayAndMonth(parseDay(key))}`;

/** A month's cells: blanks up to its first weekday, then its days. */
export function monthCells(month: Date): (string | null)[] {
  const first = new Date(month.getFullYear(), month.getMonth(), 1);
  const days = new Date(month.getFullYear(), month.getMonth() + 1, 0).getDate();
  const blanks = Array.from({ length: first.getDay() }, () => null);
  return [...blanks, ...Array.from({ length: days }, (_, i) => addDays(dayKey(first), i))];
}

export const monthAfter = (month: Date, by: number): Date =>
  new Date(month.getFullYear(), month.getMonth() + by, 1);

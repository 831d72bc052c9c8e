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

/** What the phone speaks. A browser that has no words of that language would write "2026 M12 28": there it is English. */
const [PHONE = 'en-GB'] = Intl.DateTimeFormat.supportedLocalesOf(
  new Intl.DateTimeFormat().resolvedOptions().locale,
);

/** The day of a key, or the one on which a moment falls here. */
const dateOf = (when: When): Date =>
  typeof when === 'string' && when.length === 10 ? parseDay(when) : new Date(when);

/** Set apart where it runs from right to left: it would turn the line, and draw figures to its other side. */
function inPhonesWords(when: When, parts: Intl.DateTimeFormatOptions): string {
  const words = dateOf(when).toLocaleString(PHONE, parts);
  return /[\u0590-\u08FF]/.test(words) ? `\u200E\u2068${words}\u2069` : words;
}

const PARTS = {
  weekday: { weekday: 'short' },
  'long weekday': { weekday: 'long' },
  year: { year: 'numeric' },
  time: { hour: 'numeric', minute: '2-digit' },
} satisfies Record<string, Intl.DateTimeFormatOptions>;

/** "1 Jan", "Jan 1" or "1. Jan.", as the phone's own language has it; with the parts that are asked for. */
export const phoneDate = (when: When, ...parts: (keyof typeof PARTS)[]): string =>
  inPhonesWords(when, Object.assign({ day: 'numeric', month: 'short' }, ...parts.map((part) => PARTS[part])));

/** "Thu", "1" or "Jan" alone, in the phone's own language and calendar. */
export const phonePart = (when: When, part: 'weekday' | 'day' | 'month'): string =>
  inPhonesWords(when, { [part]: part === 'day' ? 'numeric' : 'short' });

/** "January 2026", in the phone's own language. */
export const phoneMonth = (when: When): string => inPhonesWords(when, { month: 'long', year: 'numeric' });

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

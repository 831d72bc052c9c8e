import { addDays, dayKey, parseDay } from '#/core/format';
import { MONTHS } from '#/core/months';

export interface DevotionDay {
  date: string;
  week: number;
  /** Its number within the year. */
  day: number;
  title: string;
  /** The verse between quotes, then its reference in parentheses. */
  scripture: string;
  body: string[];
  confession: string;
  study: string;
  prayer: string;
  action: string;
}

export interface DevotionWeek {
  year: number;
  n: number;
  /** "January 1 – January 7, 2026" */
  range: string;
  title: string;
  focus: string;
}

/** One text for every day of a month, or of the year, as it ships with the app. */
export interface Texts {
  weeks: Omit<DevotionWeek, 'year'>[];
  days: DevotionDay[];
}

export interface Calendar {
  weeks: DevotionWeek[];
  days: DevotionDay[];
}

const FIRST_YEAR = 2026;
const GAP = { from: '2026-04-16', to: '2026-04-22' };

/** Whether a day has a text of its own: the first year left a week out, and nothing was written for a leap day. */
const isPause = (date: string): boolean => date.endsWith('-02-29') || (date >= GAP.from && date <= GAP.to);
export const hasDevotion = (date: string): boolean => date >= `${FIRST_YEAR}` && !isPause(date);

const dayOfYear = (date: string): number =>
  Math.round((Date.parse(date) - Date.parse(`${date.slice(0, 4)}-01-01`)) / 86_400_000) + 1;

const inWords = (date: string): string => {
  const day = parseDay(date);
  return `${MONTHS[day.getMonth()]} ${day.getDate()}`;
};

function rangeOf(days: DevotionDay[]): string {
  const first = inWords(days[0]!.date);
  const last = inWords(days.at(-1)!.date);
  return `${first === last ? first : `${first} – ${last}`}, ${days[0]!.date.slice(0, 4)}`;
}

/** The texts laid on the dates of one year. A text stays in its own week, whose theme it follows. */
function layOut(texts: Texts, year: number): Calendar {
  const days = texts.days
    .map((text) => ({ ...text, date: `${year}${text.date.slice(4)}` }))
    .filter(({ date }) => hasDevotion(date))
    .map((day) => ({ ...day, day: dayOfYear(day.date) }));
  const weeks = texts.weeks.flatMap((week) => {
    const own = days.filter((day) => day.week === week.n);
    return own.length ? [{ ...week, year, range: rangeOf(own) }] : [];
  });
  return { days, weeks };
}

/** What can be read at a time: its year, and the one before, so that January can look back. */
export function calendarAt(texts: Texts, now = new Date()): Calendar {
  const year = Math.max(FIRST_YEAR, now.getFullYear());
  const years = year > FIRST_YEAR ? [year - 1, year] : [year];
  const parts = years.map((each) => layOut(texts, each));
  return { days: parts.flatMap(({ days }) => days), weeks: parts.flatMap(({ weeks }) => weeks) };
}

/** The month, from 0, in which the newest devotion stands: no month begins with a day that has none. */
export const monthToRead = (now = new Date()): number =>
  now.getFullYear() < FIRST_YEAR ? 0 : now.getMonth();

/** The newest day that may be read: today's, or the last one before a day without a text. */
export function todayIndex(days: DevotionDay[], now = new Date()): number {
  const today = dayKey(now);
  return Math.max(
    0,
    days.findLastIndex(({ date }) => date <= today),
  );
}

export const isToday = (day: DevotionDay, now = new Date()): boolean => day.date === dayKey(now);

export const weekOf = ({ weeks }: Calendar, day: DevotionDay): DevotionWeek | undefined =>
  weeks.find(({ year, n }) => n === day.week && day.date.startsWith(`${year}`));

/** The words of the key verse and where they stand. */
export function verseOf({ scripture }: Pick<DevotionDay, 'scripture'>): { verse: string; reference: string } {
  const [, words = scripture, reference = ''] = /^(.*?)\s*\(([^()]*)\)\s*$/s.exec(scripture) ?? [];
  return {
    verse: words
      .trim()
      .replace(/^["“”]/, '')
      .replace(/["“”]$/, ''),
    reference,
  };
}

export const passages = (study: string): number =>
  study.split(/[,;]/).filter((part) => part.trim() !== '').length;

/** How many days in a row were read, up to today or, while today is unread, to yesterday. Days without a text don't end it. */
export function streakOf(read: ReadonlySet<string>, now = new Date()): number {
  const today = dayKey(now);
  let day = read.has(today) ? today : addDays(today, -1);
  let count = 0;
  for (; read.has(day) || isPause(day); day = addDays(day, -1)) if (read.has(day)) count += 1;
  return count;
}

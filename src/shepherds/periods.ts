import { addDays, dayKey, localNoon, two } from '#/core/format';
import { phoneDate, phoneMonth } from '#/core/months';

export type PeriodKey = 'week' | 'month' | 'quarter' | 'year' | 'custom';
/** First and last day, both included. */
export type Days = [from: string, to: string];

export const lastMonth = (today = dayKey()): Days => [addDays(today, -30), today];

/** The days of a period up to today; null for a key without dates, such as "all". */
export function periodRange(key: string, custom: Days, today = dayKey()): Days | null {
  const [year, month] = today.split('-') as [string, string];
  if (key === 'week') return [addDays(today, -((localNoon(today).getDay() + 6) % 7)), today];
  if (key === 'month') return [`${year}-${month}-01`, today];
  if (key === 'quarter') {
    const first = Math.floor((Number(month) - 1) / 3) * 3 + 1;
    return [`${year}-${two(first)}-01`, today];
  }
  if (key === 'year') return [`${year}-01-01`, today];
  return key === 'custom' ? custom : null;
}

/** The days of the period that began on `first`: up to today, or all of them when another has begun since. */
export function periodFrom(first: string, key: PeriodKey, custom: Days, today = dayKey()): Days {
  let days = periodRange(key, custom, today)!;
  while (days[0] > first) days = periodRange(key, custom, addDays(days[0], -1))!;
  return days;
}

/** A month on by the calendar: what the new month lacks runs on into the next. */
export function addMonths(day: string, months: number): string {
  const date = localNoon(day);
  date.setMonth(date.getMonth() + months);
  return dayKey(date);
}

/** What a period is called: "December 2026", "1 Dec – 20 Dec 2026". */
export function periodLabel(key: PeriodKey, custom: Days, today = dayKey()): string {
  const [from, to] = periodRange(key, custom, today)!;
  const year = from.slice(0, 4);
  if (key === 'week') return `Week of ${phoneDate(from)}`;
  if (key === 'month') return phoneMonth(from);
  if (key === 'quarter') return `Q${(localNoon(from).getMonth() + 3) / 3} ${year}`;
  if (key === 'year') return year;
  return `${phoneDate(from)} – ${phoneDate(to, 'year')}`;
}

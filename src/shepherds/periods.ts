import { addDays, dayKey, localNoon } from '#/core/format';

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
    return [`${year}-${String(first).padStart(2, '0')}-01`, today];
  }
  if (key === 'year') return [`${year}-01-01`, today];
  return key === 'custom' ? custom : null;
}

/** A month on by the calendar: what the new month lacks runs on into the next. */
export function addMonths(day: string, months: number): string {
  const date = localNoon(day);
  date.setMonth(date.getMonth() + months);
  return dayKey(date);
}

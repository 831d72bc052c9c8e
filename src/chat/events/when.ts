import { backendNow } from '#/core/backendNow';
import { addDays, clock12, dayKey, parseDay } from '#/core/format';

const MONTHS = ['JAN', 'FEB', 'MAR', 'APR', 'MAY', 'JUN', 'JUL', 'AUG', 'SEP', 'OCT', 'NOV', 'DEC'];
const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];

export const monthOf = (date: Date): string => MONTHS[date.getMonth()]!;

/** "Tomorrow · 7:30 PM", "Sat 14 Mar · 12:15 AM" */
export function whenLine(iso: string, now = new Date(backendNow())): string {
  const date = new Date(iso);
  const month = monthOf(date);
  const far = `${WEEKDAYS[date.getDay()]} ${date.getDate()} ${month[0]}${month.slice(1).toLowerCase()}`;
  const names: Record<string, string> = {
    [dayKey(now)]: 'Today',
    [addDays(dayKey(now), 1)]: 'Tomorrow',
  };
  return `${names[dayKey(date)] ?? far}\u00a0· ${clock12(date)}`;
}

export interface DayChoice {
  key: string;
  label: string;
  day: number;
  month: string;
}

/** Today and the 29 days after it. */
export const dayChoices = (now = new Date()): DayChoice[] =>
  Array.from({ length: 30 }, (_, i) => {
    const key = addDays(dayKey(now), i);
    const date = parseDay(key);
    const label = i === 0 ? 'Today' : WEEKDAYS[date.getDay()]!;
    return { key, label, day: date.getDate(), month: monthOf(date) };
  });

/** Every half hour from 6:00 to 22:30, as minutes of the day. */
export const TIMES = Array.from({ length: 34 }, (_, i) => 360 + i * 30);

export function startOf(day: string, minutes: number): Date {
  const date = parseDay(day);
  date.setHours(Math.floor(minutes / 60), minutes % 60);
  return date;
}

export const timeText = (minutes: number): string => clock12(startOf('2026-01-01', minutes));

const LATE = 1_800_000;

/** What is missing before an event can be posted; null when nothing is. */
export function eventProblem(title: string, day: string, minutes: number | null, now = backendNow()) {
  if (!title.trim()) return 'Give your event a name.';
  if (minutes === null) return 'Choose a time.';
  if (startOf(day, minutes).getTime() < now - LATE) return 'Choose a time that is still ahead.';
  return null;
}

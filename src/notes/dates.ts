import { addDays, clock, dayKey } from '#/core/format';

/** "Sun Dec 06 2026", in English whatever the phone speaks. */
export const dateWords = (time: number): string => new Date(time).toDateString();

/** A short date: "Today 9:05", "Yesterday", "Dec 05", "Dec 05 2024". */
export function when(time: number, now = Date.now()): string {
  const date = new Date(time);
  const day = dateWords(time);
  if (day === dateWords(now)) {
    return `Today ${clock(date)}`;
  }
  if (dayKey(date) === addDays(dayKey(new Date(now)), -1)) return 'Yesterday';
  return date.getFullYear() === new Date(now).getFullYear() ? day.slice(4, 10) : day.slice(4);
}

import { commas, two } from '#/core/format';
import { phoneDate } from '#/core/months';

/** Anything as a number; what isn't one counts 0. */
export const num = (value: unknown): number => {
  const number = typeof value === 'string' && !value.trim() ? 0 : Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
};

/** A count as short text: 9,999, 12K, 1.3M. */
export function fmt(value: unknown): string {
  const count = num(value);
  if (count >= 1_000_000) return `${(Math.round(count / 100_000) / 10).toFixed(1)}M`;
  if (count >= 10_000) return `${Math.round(count / 1000)}K`;
  return commas(count, 3);
}

/** Money: whole shillings. */
export const ugx = (amount: unknown): string => `UGX ${commas(Math.round(num(amount)))}`;

/** "Sun, 20 Dec 2026", in the phone's own language and order. */
export const niceDate = (day: string): string => phoneDate(day, 'weekday', 'year');

/** A typed time of day ("7pm", "19.05") as "19:00"; null when it isn't one. */
export function parseTime(text: string | null | undefined): string | null {
  const found = /^(\d{1,2})(?:[:.](\d{2}))?\s*(am|pm)?$/i.exec((text ?? '').trim());
  if (!found) return null;
  const [, digits, minutes = '00', half] = found;
  let hour = Number(digits);
  if (half?.toLowerCase() === 'pm' && hour < 12) hour += 12;
  if (half?.toLowerCase() === 'am' && hour === 12) hour = 0;
  return hour > 23 || Number(minutes) > 59 ? null : `${two(hour)}:${minutes}`;
}

/** "19:00" as "7:00 PM"; empty for none. */
export function showTime(time: string | null | undefined): string {
  if (!time) return '';
  const [hour = 0, minutes = 0] = time.split(':').map(Number);
  return `${((hour + 11) % 12) + 1}:${two(minutes)} ${hour < 12 ? 'AM' : 'PM'}`;
}

export const digits = (text: string, longest = 15): string => text.replace(/\D/g, '').slice(0, longest);

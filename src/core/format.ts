/** "07" */
export const two = (value: number): string => String(value).padStart(2, '0');

/** A local calendar day as "YYYY-MM-DD". */
export const dayKey = (date = new Date()): string =>
  `${String(date.getFullYear()).padStart(4, '0')}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;

/** Local midnight of a day key. */
export function parseDay(key: string): Date {
  const [year, month, day] = key.split('-').map(Number);
  return new Date(year ?? 0, (month ?? 1) - 1, day ?? 1);
}

/** Noon never falls into the hour that a clock change skips. */
export function localNoon(key: string): Date {
  const date = parseDay(key);
  date.setHours(12);
  return date;
}

/** Steps by calendar, not by milliseconds. */
export function addDays(key: string, days: number): string {
  const date = localNoon(key);
  date.setDate(date.getDate() + days);
  return dayKey(date);
}

/** How many days the second key lies after the first. Rounded: a day of 23 hours is a day too. */
export const daysBetween = (from: string, to: string): number =>
  Math.round((parseDay(to).getTime() - parseDay(from).getTime()) / 86_400_000);

/** The next Sunday, or today when it is one. */
export const comingSunday = (now = new Date()): string => addDays(dayKey(now), (7 - now.getDay()) % 7);

/** Minutes and seconds: "m:ss". */
export function mmss(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds || 0));
  return `${Math.floor(whole / 60)}:${two(whole % 60)}`;
}

/** "m:ss", from an hour on "h:mm:ss". */
export function clockText(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds || 0));
  if (whole < 3600) return mmss(whole);
  return `${Math.floor(whole / 3600)}:${two(Math.floor(whole / 60) % 60)}:${two(whole % 60)}`;
}

export type When = Date | string | number;

/** Time of day, 24 hours: "9:05". */
export function clock(when: When): string {
  const date = new Date(when);
  return `${date.getHours()}:${two(date.getMinutes())}`;
}

/** Time of day, 12 hours: "5:05 PM". */
export function clock12(when: When): string {
  const date = new Date(when);
  return `${date.getHours() % 12 || 12}:${two(date.getMinutes())} ${date.getHours() < 12 ? 'AM' : 'PM'}`;
}

/** The first word of a name. */
export const firstName = (name: string | null | undefined, fallback = ''): string =>
  name?.trim().split(/\s+/)[0] || fallback;

/** Cut to a number of UTF-16 units, never inside a character. */
export function clip(text: string, length: number): string {
  if (text.length <= length) return text;
  const last = text.charCodeAt(length - 1);
  return text.slice(0, last >= 0xd800 && last <= 0xdbff ? length - 1 : length);
}

/** As searches compare: keyboards and authors differ in capitals and apostrophes. The length stays. */
export const findable = (text: string): string => text.toLowerCase().replace(/[‘’]/g, "'");

/** Words that were not sent go back into their field, before whatever was typed there meanwhile. */
export const giveBack =
  (text: string, gap: ' ' | '\n' = '\n') =>
  (typed: string): string =>
    typed ? text + gap + typed : text;

export const plural = (count: number, one: string, many = `${one}s`): string =>
  `${count} ${count === 1 ? one : many}`;

/** "50,000", with up to so many decimals. */
export const commas = (value: number, decimals = 0): string =>
  value.toLocaleString('en-US', { maximumFractionDigits: decimals });

/** "UGX 50,000", "USD 12.5": shillings are whole, other money has up to two decimals. */
export const money = (currency: string, amount: number): string =>
  `${currency} ${commas(amount, currency === 'UGX' ? 0 : 2)}`;

const STEPS = [
  [1_000_000, 'M'],
  [1000, 'K'],
] as const;

/** A count in a few letters: "1.5K". */
export function short(count: number | null | undefined): string {
  const n = Number(count) || 0;
  for (const [size, letter] of STEPS) {
    if (n >= size) return `${(n / size).toFixed(1).replace(/\.0$/, '')}${letter}`;
  }
  return String(n);
}

/** What stands in one line, parted by dots; what is empty is left out. No line begins with a dot when the text wraps. */
export const dotted = (...parts: (string | false | null | undefined)[]): string =>
  parts.filter(Boolean).join('\u00a0· ');

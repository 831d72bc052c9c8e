import { COLORS, live } from '#/bible/marks';
import type { LiveMark, MarkColour, Marks } from '#/bible/markTypes';

export interface SavedVerse {
  key: string;
  /** Book and chapter counted from 0, the verse from 1. */
  b: number;
  c: number;
  v: number;
  mark: LiveMark;
}

/** "all", "notes", "marks", "fire", or the key of a preset colour. */
export type SavedFilter = string;

/** Every marked verse, newest change first. */
export function savedVerses(marks: Marks): SavedVerse[] {
  const verses: SavedVerse[] = [];
  for (const [key, entry] of Object.entries(marks)) {
    const mark = live(entry);
    if (!mark) continue;
    const [b = 0, c = 0, v = 1] = key.split(':').map(Number);
    verses.push({ key, b, c, v, mark });
  }
  return verses.sort((one, other) => other.mark.at - one.mark.at);
}

/** Whether a verse has a colour, as a whole or on some of its words. */
const wears = ({ color, spans }: LiveMark, key: string): boolean =>
  color === key || Boolean(spans?.some((span) => span.color === key));

export function passes({ mark }: SavedVerse, filter: SavedFilter): boolean {
  if (filter === 'all') return true;
  if (filter === 'notes') return Boolean(mark.note || mark.title);
  if (filter === 'marks') return Boolean(mark.mark);
  if (filter === 'fire') return Boolean(mark.fire);
  return wears(mark, filter);
}

/** The preset colours in use, and on how many verses. */
export const coloursIn = (verses: readonly SavedVerse[]): { colour: MarkColour; count: number }[] =>
  COLORS.map((colour) => ({
    colour,
    count: verses.filter(({ mark }) => wears(mark, colour.key)).length,
  })).filter(({ count }) => count > 0);

/** An ink dark enough to be read on its own light tint: the bright ones aren't. */
export function deepInk(ink: string): string {
  const part = (at: number, dark: number) =>
    Math.round(0.42 * Number.parseInt(ink.slice(at, at + 2), 16) + 0.58 * dark);
  return `rgb(${part(1, 42)}, ${part(3, 10)}, ${part(5, 46)})`;
}

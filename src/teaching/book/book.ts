import type { bookPlace } from '#/core/keys';

/** A book that ships with the app. */
export interface BuiltinBook {
  /** Names the member's place in it and the folder of its recordings. */
  id: string;
  title: string;
  subtitle: string;
  speaker: string;
  cover: number;
  back: number;
  spine: number;
  author: number;
  /** The text is loaded when somebody opens the book. */
  data(): Promise<BookData>;
  tint: readonly [string, string];
}

export interface BookData {
  title: string;
  subtitle: string;
  author: string;
  parts: BookPart[];
  blurb: string[];
  author_bio: string[];
  rights: string;
}

/** Addressed by its position in the book, from 0: front matter has no number. */
export interface BookPart {
  n: number | null;
  label: string;
  title: string;
  sub: string;
  blocks: BookBlock[];
  /** Where it begins in the printed book. */
  pg: number;
  words: number;
}

export interface BookBlock {
  /** "p" paragraph, "q" quotation, "h" heading. */
  k: string;
  r: TextRun[];
  /** Where a quotation comes from. */
  ref?: string;
}

/** Words, and how they are set: "", "b", "i" or "bi". */
export type TextRun = [text: string, style: string];

export type BookProgress = NonNullable<ReturnType<typeof bookPlace>['empty']>;

const WORDS_A_MINUTE = 200;

const minutesFor = (words: number): number => Math.max(1, Math.round(words / WORDS_A_MINUTE));
export const minutesOf = ({ words }: BookPart): number => minutesFor(words);
export const wordsOf = (parts: readonly BookPart[]): number =>
  parts.reduce((sum, { words }) => sum + words, 0);

export function readingTime(total: number): string {
  const minutes = minutesFor(total);
  return minutes < 60 ? `${minutes} min` : `${Math.floor(minutes / 60)} hr ${minutes % 60} min`;
}

export const chaptersOf = (parts: readonly BookPart[]): number => parts.filter(({ n }) => n).length;

export const INTRODUCTION = 'Introduction';
export const startOf = (parts: readonly BookPart[]): number =>
  Math.max(
    0,
    parts.findIndex(({ title }) => title === INTRODUCTION),
  );

/** Share of the book that is read, with a part of it scrolled so far. */
export function shareRead(parts: readonly BookPart[], ch: number, scrolled: number): number {
  const total = wordsOf(parts);
  return total && (wordsOf(parts.slice(0, ch)) + scrolled * parts[ch]!.words) / total;
}

/** A part's name, with the number of a chapter before it: "Chapter 2 · Title", "2. Title". */
export const nameOf = ({ n, title }: BookPart, form: 'long' | 'colon' | 'short'): string => {
  if (!n) return title;
  return form === 'short' ? `${n}. ${title}` : `Chapter ${n}${form === 'long' ? ' · ' : ': '}${title}`;
};

/** Where a voice is that reads while nobody looks: how far down the page that is, only the page could tell. */
export const placeOfVoice = (
  parts: readonly BookPart[],
  ch: number,
  block: number,
  share: number,
): BookProgress => ({
  ch,
  y: 0,
  block: Math.max(0, block),
  pct: shareRead(parts, ch, share),
  label: nameOf(parts[ch]!, 'long'),
});

/** Where reading goes on. A newer edition may have fewer parts than the place remembers. */
export function placeToRead(
  parts: readonly BookPart[],
  saved: BookProgress | null,
): { ch: number; y: number; block?: number } {
  if (!saved) return { ch: startOf(parts), y: 0 };
  const last = parts.length - 1;
  return saved.ch > last ? { ch: last, y: 0 } : { ch: saved.ch, y: saved.y, block: saved.block };
}

import { BOOKS } from '#/core/books';

const sorted = (verses: readonly number[]): number[] => [...verses].sort((a, b) => a - b);

/** "16-18" for verses without a gap, else "1,5". */
export function verseLabel(verses: readonly number[]): string {
  const all = sorted(verses);
  const first = all[0];
  const last = all.at(-1);
  if (first === undefined || last === undefined) return '';
  return all.length > 1 && last - first === all.length - 1 ? `${first}-${last}` : all.join(',');
}

/** "John 3"; book and chapter count from 0. */
export const chapterName = (book: number, chapter: number): string => `${BOOKS[book]?.name} ${chapter + 1}`;

/** "John 3:16-18". */
export const verseName = (book: number, chapter: number, ...verses: number[]): string =>
  `${chapterName(book, chapter)}:${verseLabel(verses)}`;

export interface Passage {
  body: string;
  ref: string;
  /** The verse numbers, in ascending order. */
  nums: number[];
}

/** The chosen verses of a chapter, in the order of the text. */
export function passageOf(
  chapter: readonly string[],
  book: number,
  number: number,
  verses: readonly number[],
): Passage {
  const nums = sorted(verses);
  const body = nums.map((n) => chapter[n - 1] ?? '').join(' ');
  return { body, ref: verseName(book, number, ...nums), nums };
}

export const quoted = (text: string, ref: string, version: string): string => `“${text}” ${ref} (${version})`;

export const sharedText = (text: string, ref: string, version: string): string =>
  `“${text}”\n${ref} (${version})\n\nShared from the Halvo Orvane app`;

export const questionAbout = (text: string, ref: string, version: string): string =>
  `Explain ${ref} (${version}): "${text}". What does it mean and how can I live it out?`;

import { SIZE } from '#/bible/constants';
import type { ReaderPlace } from '#/bible/places';
import type { ReaderMode, ReaderSettings } from '#/bible/reader/state';
import { BOOKS, VERSIONS } from '#/core/books';
import type { ScriptureRef } from '#/core/scripture';

/** Both counted from 0. */
export interface ChapterPlace {
  book: number;
  chapter: number;
}

export function previousPlace({ book, chapter }: ChapterPlace): ChapterPlace | null {
  if (chapter > 0) return { book, chapter: chapter - 1 };
  return book > 0 ? { book: book - 1, chapter: BOOKS[book - 1]!.chapters - 1 } : null;
}

export function nextPlace({ book, chapter }: ChapterPlace): ChapterPlace | null {
  if (chapter + 1 < BOOKS[book]!.chapters) return { book, chapter: chapter + 1 };
  return book + 1 < BOOKS.length ? { book: book + 1, chapter: 0 } : null;
}

/** How long a chapter has to be in front before it counts as read. */
export const secondsToRead = (verses: number): number => Math.max(12, Math.min(45, Math.round(verses * 2.5)));

export const minutesToRead = (verses: readonly string[]): number =>
  Math.max(1, Math.round(verses.join(' ').split(' ').length / 220));

/** Where a link leads; null when it names no book of ours. */
export function placeOf(target: Partial<ScriptureRef> | null | undefined): {
  place: ChapterPlace & Partial<ReaderPlace>;
  tint: { from: number; to: number } | null;
} | null {
  const book = BOOKS.findIndex(({ name }) => name === target?.book);
  if (!target || book < 0) return null;
  const { chapter = 1, verse, verseEnd, version } = target;
  const last = BOOKS[book]!.chapters - 1;
  return {
    place: {
      book,
      chapter: Math.min(Math.max(0, chapter - 1), last),
      ...(VERSIONS.some(({ code }) => code === version) && { version }),
    },
    tint: verse ? { from: verse, to: verseEnd || verse } : null,
  };
}

/** What of the stored reading settings can be used. */
export function soundSettings(stored: unknown): Partial<ReaderSettings> & { mode?: ReaderMode } {
  const { size, font, refs, mode } = (stored ?? {}) as Record<string, unknown>;
  const sound: Partial<ReaderSettings> & { mode?: ReaderMode } = {};
  if (typeof size === 'number' && size >= SIZE.min && size <= SIZE.max) sound.size = size;
  if (font === 'serif' || font === 'sans') sound.font = font;
  if (refs === false) sound.refs = false;
  if (mode === 'text' || mode === 'orig') sound.mode = mode;
  return sound;
}

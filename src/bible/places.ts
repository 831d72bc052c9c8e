import { BOOKS, VERSIONS } from '#/core/books';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';

/** The place and the reading settings; the reader writes them whole. */
export const PLACE_KEY = KEYS.biblePlace;

export interface ReaderPlace {
  version: string;
  /** Both counted from 0. */
  book: number;
  chapter: number;
}

/** Where the reader stands, for as long as the app runs: a reader that is built anew opens here. */
export const readerPlace: ReaderPlace & { known: boolean; loaded: boolean } = {
  version: 'KJV',
  book: 42,
  chapter: 0,
  /** The reader has settled its place; nothing stored replaces it any more. */
  known: false,
  /** The first read of the stored place has ended, with or without a result. */
  loaded: false,
};

/** What of a stored place still exists; book and chapter count only together. */
export function soundPlace(stored: unknown): Partial<ReaderPlace> {
  const { version, book, chapter } = (stored ?? {}) as Record<string, unknown>;
  const place: Partial<ReaderPlace> = {};
  if (VERSIONS.some((entry) => entry.code === version)) place.version = version as string;
  const chapters = BOOKS[book as number]?.chapters ?? 0;
  if (Number.isInteger(chapter) && (chapter as number) >= 0 && (chapter as number) < chapters) {
    Object.assign(place, { book, chapter });
  }
  return place;
}

/** Begins as soon as this module loads, so that the reader can open at its place without waiting. */
export const placeRead: Promise<void> = kv.getJson(PLACE_KEY).then((stored) => {
  if (!readerPlace.known) Object.assign(readerPlace, soundPlace(stored));
  readerPlace.loaded = true;
});

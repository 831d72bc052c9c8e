import { expect, test, vi } from 'vitest';
import { DAILY_VERSES, verseOfDay } from '#/bible/daily';
import { placeRead, readerPlace, soundPlace } from '#/bible/places';
import { BOOK_SECTIONS, sectionOf } from '#/bible/sections';
import { BOOKS } from '#/core/books';

vi.mock('#/core/kv', () => ({
  kv: { getJson: async () => ({ version: 'OLD', book: 18, chapter: 149, size: 20 }) },
}));

test('the reader starts at the stored place', async () => {
  await placeRead;
  expect(readerPlace).toEqual({ version: 'KJV', book: 18, chapter: 149, known: false, loaded: true });
});

test.each([
  [{ version: 'BSB', book: 64, chapter: 1 }, { version: 'BSB' }],
  [{ book: 66, chapter: 0 }, {}],
  [{ book: 3, chapter: -1 }, {}],
  [{ book: 'length', chapter: 0 }, {}],
  [{ chapter: 2 }, {}],
  [null, {}],
])('of the stored place %o stays %o', (stored, place) => expect(soundPlace(stored)).toEqual(place));

test('every book stands in one section', () => {
  const books = BOOK_SECTIONS.flatMap(({ from, to }) =>
    Array.from({ length: to - from + 1 }, (_, i) => from + i),
  );
  expect(books).toEqual([...BOOKS.keys()]);
  expect([sectionOf(43), sectionOf(65), sectionOf(66)]).toEqual(['Early Church', 'Prophecy', '']);
});

test('verses of the day', () => {
  expect(DAILY_VERSES).toHaveLength(30);
  expect(DAILY_VERSES.filter(([book]) => book < 39)).toHaveLength(10);
  expect(DAILY_VERSES.every(([book, chapter]) => chapter < BOOKS[book]!.chapters)).toBe(true);
  const entry = (month: number, day: number, hour = 0) =>
    DAILY_VERSES.indexOf(verseOfDay(new Date(2025, month, day, hour)));
  expect([entry(0, 1), entry(0, 1, 23), entry(0, 30), entry(2, 1), entry(6, 29)]).toEqual([1, 1, 0, 0, 0]);
});

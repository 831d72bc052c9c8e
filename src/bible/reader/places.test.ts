import { expect, test } from 'vitest';
import { chapterNoteList, notesOf } from '#/bible/reader/noteLists';
import { passageOf, verseLabel } from '#/bible/reader/references';
import {
  minutesToRead,
  nextPlace,
  placeOf,
  previousPlace,
  secondsToRead,
  soundSettings,
} from '#/bible/reader/steps';

const at = (place: { book: number; chapter: number } | null) => place && [place.book, place.chapter];

test.each([
  [[0, 0], null, [0, 1]],
  [
    [38, 3],
    [38, 2],
    [39, 0],
  ],
  [
    [39, 0],
    [38, 3],
    [39, 1],
  ],
  [
    [30, 0],
    [29, 8],
    [31, 0],
  ],
  [[65, 21], [65, 20], null],
] as const)('around %o', ([book, chapter], previous, next) => {
  expect(at(previousPlace({ book, chapter }))).toEqual(previous);
  expect(at(nextPlace({ book, chapter }))).toEqual(next);
});

test('how long a chapter takes', () => {
  expect([1, 4, 5, 10, 17, 18, 176].map(secondsToRead)).toEqual([12, 12, 13, 25, 43, 45, 45]);
  const words = (count: number) => [Array(count).fill('word').join(' ')];
  expect([words(0), words(329), words(330), [...words(300), ...words(250)]].map(minutesToRead)).toEqual([
    1, 1, 2, 3,
  ]);
});

test.each([
  [
    { book: 'John', chapter: 3, verse: 16 },
    { book: 42, chapter: 2 },
    { from: 16, to: 16 },
  ],
  [
    { book: 'John', chapter: 3, verse: 16, verseEnd: 18, version: 'NLT' },
    { book: 42, chapter: 2, version: 'NLT' },
    { from: 16, to: 18 },
  ],
  [{ book: 'Jude', chapter: 7, version: 'XYZ' }, { book: 64, chapter: 0 }, null],
])('the link %o', (target, place, tint) => expect(placeOf(target)).toEqual({ place, tint }));

test.each([[null], [{}], [{ book: 'john', chapter: 3 }]])('%o leads nowhere', (target) =>
  expect(placeOf(target)).toBeNull(),
);

test.each([
  [{ size: 13, font: 'mono', refs: true, mode: 'both' }, {}],
  [
    { size: 30, font: 'sans', refs: false, mode: 'orig' },
    { size: 30, font: 'sans', refs: false, mode: 'orig' },
  ],
  [{ size: '20' }, {}],
  [null, {}],
])('of the stored settings %o stay %o', (stored, sound) => expect(soundSettings(stored)).toEqual(sound));

test('verses in one label', () => {
  expect([[16], [18, 16, 17], [5, 1], [9, 2, 3]].map(verseLabel)).toEqual(['16', '16-18', '1,5', '2,3,9']);
  expect(passageOf(['a', 'b', 'c', 'd', 'e'], 42, 2, [5, 1])).toEqual({
    body: 'a e',
    ref: 'John 3:1,5',
    nums: [1, 5],
  });
});

test('notes by verse, gathered for a selection and for the chapter', () => {
  const many = { id: 'many', title: 'Many', updatedAt: 1 };
  const whole = { id: 'whole', title: 'Whole' };
  const both = { id: 'both', title: 'Both', updatedAt: 9 };
  const notes = {
    ...Object.fromEntries([2, 4, 6, 8, 10, 12, 14].map((verse) => [verse, [many]])),
    0: [whole, both],
    4: [both, many],
  };
  const ids = (selection: number[]) => notesOf(notes, selection).map(({ id }) => id);
  expect([ids([]), ids([3]), ids([2, 4])]).toEqual([[], ['whole', 'both'], ['many', 'both', 'whole']]);
  expect(chapterNoteList(notes).map(({ id, cites }) => [id, cites])).toEqual([
    ['both', 'Verse 4'],
    ['many', 'Verses 2, 4, 6, 8, 10, 12…'],
    ['whole', 'Whole chapter'],
  ]);
});

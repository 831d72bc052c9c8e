import { expect, test } from 'vitest';
import { BOOKS, VERSIONS } from '#/core/books';
import { type ScriptureRef, splitRefs } from '#/core/scripture';

const refs = (text: string) => splitRefs(text).flatMap((piece) => (piece.ref ? [piece.ref] : []));
const linked = (text: string) => splitRefs(text).flatMap((piece) => (piece.ref ? [piece.text] : []));

test.each<[string, ScriptureRef, string?]>([
  ['John 3:16', { book: 'John', chapter: 3, verse: 16 }],
  ['see 1 John 3:16.', { book: '1 John', chapter: 3, verse: 16 }, '1 John 3:16'],
  ['11 John 3', { book: 'John', chapter: 3 }, 'John 3'],
  ['Psalm 23', { book: 'Psalms', chapter: 23 }],
  ['Revelations 22', { book: 'Revelation', chapter: 22 }],
  ['Song  of Songs 2:1', { book: 'Song of Solomon', chapter: 2, verse: 1 }],
  ['Romans 8:28-30 (NKJV)', { book: 'Romans', chapter: 8, verse: 28, verseEnd: 30, version: 'NKJV' }],
  ['Romans 8 : 28 — 30 KJV)', { book: 'Romans', chapter: 8, verse: 28, verseEnd: 30, version: 'KJV' }],
  ['Romans 8:30-28', { book: 'Romans', chapter: 8, verse: 30 }],
  ['John 3:16 KJVs', { book: 'John', chapter: 3, verse: 16 }, 'John 3:16'],
  ['John 3:1234', { book: 'John', chapter: 3 }, 'John 3'],
  ['John 3:16-1234', { book: 'John', chapter: 3, verse: 16 }, 'John 3:16'],
  ['Jude 2 John 1:3', { book: 'John', chapter: 1, verse: 3 }, 'John 1:3'],
])('%s is a reference', (text, ref, part = text) => {
  expect(refs(text)).toEqual([ref]);
  expect(linked(text)).toEqual([part]);
});

test.each([
  'Jude 2',
  'John 0',
  'john 3:16',
  'JOHN 3:16',
  'John3:16',
  'StJohn 3',
  '1John 3',
  'John 1234',
  'grace',
])('%s is plain text', (text) => expect(splitRefs(text)).toEqual([{ text }]));

test('pieces joined give the text back', () => {
  const text = 'Read Jude 2, Psalm 1 John 3 and (2 Corinthians 5:17–18 NLT ) 🙂 today';
  expect(splitRefs(text).map((piece) => piece.text)).toEqual([
    'Read Jude 2, ',
    'Psalm 1',
    ' ',
    'John 3',
    ' and (',
    '2 Corinthians 5:17–18 NLT )',
    ' 🙂 today',
  ]);
  expect(splitRefs('')).toEqual([]);
  expect(splitRefs(undefined)).toEqual([]);
});

/** The rules written down as one pattern: plain, and too slow for a long chat. */
function byPattern(text: string): [string, number][] {
  const names = [...BOOKS.map((book) => book.name), 'Psalm', 'Song of Songs', 'Revelations'];
  const longest = (a: string, b: string) => b.length - a.length;
  const pattern = new RegExp(
    `(?<![A-Za-z0-9])(${names.sort(longest).join('|').replaceAll(' ', '\\s+')})\\s+(\\d{1,3})(?!\\d)` +
      '(?:\\s*:\\s*\\d{1,3}(?!\\d)(?:\\s*[-–—]\\s*\\d{1,3}(?!\\d))?)?' +
      `(?:\\s*\\(?\\s*(?:${VERSIONS.map((version) => version.code)
        .sort(longest)
        .join('|')})\\b(?:\\s*\\))?)?`,
    'g',
  );
  const book = (name: string) =>
    ({ Psalm: 'Psalms', 'Song of Songs': 'Song of Solomon', Revelations: 'Revelation' })[name] ?? name;
  return [...text.matchAll(pattern)]
    .filter((match) => {
      const chapters = BOOKS.find((entry) => entry.name === book(match[1]!.replace(/\s+/g, ' ')))!.chapters;
      return Number(match[2]) >= 1 && Number(match[2]) <= chapters;
    })
    .map((match) => [match[0], match.index]);
}

test('agrees with the plain pattern on jumbled text', () => {
  const words = [
    '1',
    '2',
    '3',
    '16',
    '999',
    '1234',
    'John',
    'Song',
    'of',
    'Songs',
    'Solomon',
    'Psalm',
    'Jude',
    ':',
    '-',
    '(',
    ')',
    'KJV',
    'x',
  ];
  const glue = ['', ' ', ' ', ' ', '  ', '\n'];
  let seed = 7;
  const pick = (list: string[]) => {
    seed = (seed * 48271) % 2147483647;
    return list[seed % list.length]!;
  };
  let text = '';
  for (let i = 0; i < 40_000; i++) text += pick(words) + pick(glue);

  let at = 0;
  const found: [string, number][] = [];
  for (const piece of splitRefs(text)) {
    if (piece.ref) found.push([piece.text, at]);
    at += piece.text.length;
  }
  expect(found.length).toBeGreaterThan(500);
  expect(found).toEqual(byPattern(text));
});

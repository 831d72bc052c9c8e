import { expect, test, vi } from 'vitest';
import type { BookText } from '#/bible/library';
import { createFinder, matchScore, tokens } from '#/bible/voice/match';

test.each([
  ['He loveth; he loved, “loves”', 'he lov he lov lov'],
  ["The LORD's mercies hath 3 ends", 'the lord merci has ends'],
  ['O thou that goeth unto thine house', 'oh you that go to your house'],
  [null, ''],
])('tokens of %s', (text, words) => expect(tokens(text).join(' ')).toBe(words));

test.each([
  ['', 'a b', 0],
  ['god', 'for god so', 1],
  ['god so loved', 'for god so loved the world', 1],
  ['god loved so', 'for god so loved the world', 0.55],
  ['god so hated', 'for god so loved the world', 0.55 * (2 / 3) + 0.45 / 2],
  ['so so', 'so it was so so', 1],
])('%s in %s', (heard, verse, score) => expect(matchScore(tokens(heard), tokens(verse))).toBeCloseTo(score));

const WORLD = 'For God so loved the world that he gave his only begotten Son';

function setUp(verses: Record<string, string>) {
  const read: string[] = [];
  const loadBookAsync = vi.fn(async (code: string, book: number): Promise<BookText> => {
    if (!read.includes(code)) read.push(code);
    const text = verses[`${code}:${book}`];
    if (text === 'broken') throw new Error('disk');
    return text ? [undefined, ['', text]] : [];
  });
  const getVersesAsync = vi.fn(async (code: string, ref: { book: string; verseEnd?: number }) => {
    if (code === 'NLT') throw new Error('offline');
    return verses[`${code} ${ref.book}${ref.verseEnd ? `-${ref.verseEnd}` : ''}`] ?? '';
  });
  return { ...createFinder({ loadBookAsync, getVersesAsync }), loadBookAsync, read };
}

test('a good suggestion needs no scan', async () => {
  const { search, read } = setUp({ 'KJV Psalms-18': `${WORLD} and more` });
  const refs = [
    { book: 'psalm', chapter: 3, verse: 16, verseEnd: 18 },
    { book: 'Job' },
    { book: 'X', chapter: 1, verse: 1 },
  ];
  const [match, ...others] = await search(WORLD, refs, 'NLT');
  expect(match).toEqual({ b: 18, c: 3, v: 16, end: 18, text: `${WORLD} and more`, score: 1, from: 'KJV' });
  expect(others).toEqual([]);
  expect(read).toEqual([]);
  expect(await search('world', refs, 'KJV')).toEqual([]);
});

test.each([
  ['BSB', ['KJV', 'BSB']],
  ['NLT', ['KJV', 'BSB']],
  ['ASV', ['KJV', 'ASV', 'BSB']],
])('with %s open the scan reads %o', async (version, order) => {
  const { search, read } = setUp({});
  expect(await search(WORLD, null, version)).toEqual([]);
  expect(read).toEqual(order);
});

test('a scan stops at a strong match, and leaves out what is far behind it', async () => {
  const { search, read } = setUp({
    'KJV:42': WORLD,
    'KJV:43': WORLD.replace('begotten', 'dear'),
    'KJV:44': 'For God so loved the world that he gave',
  });
  const found = await search(WORLD, [], 'ASV');
  expect(found.map(({ b, c, v, end, from }) => [b, c, v, end, from])).toEqual([
    [42, 2, 2, null, 'KJV'],
    [43, 2, 2, null, 'KJV'],
  ]);
  expect(read).toEqual(['KJV']);
});

test('a book that could not be read is tried again', async () => {
  const verses: Record<string, string> = { 'KJV:42': 'broken' };
  const { search, warmUp, loadBookAsync } = setUp(verses);
  await warmUp();
  verses['KJV:42'] = WORLD;
  expect(await search(WORLD, [], 'KJV')).toHaveLength(1);
  expect(loadBookAsync).toHaveBeenCalledTimes(67);
});

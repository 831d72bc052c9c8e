import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { BOOKS } from '../../../src/core/books.ts';
import { json } from '../_shared/answers.ts';
import { callHandler } from '../_shared/testCall.ts';
import { bible } from './bible.ts';
import { CANON } from './canon.ts';
import { type Node, versesOf } from './provider.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
}, 60_000);
afterAll(() => host?.close());

const SAMPLE = { SAMPLE_BIBLE: '1' };
const ask = async (body: object, more: Parameters<typeof callHandler>[2] = {}) => {
  const response = await callHandler(host, bible, { body, ...more });
  return { status: response.status, ...(await response.json()) };
};

test('books, chapters and their numbers are those of the app', () => {
  expect(CANON.map((book) => book.verses.length)).toEqual(BOOKS.map((book) => book.chapters));
  expect(CANON[42]).toMatchObject({ id: 'JHN' });
  expect(CANON.flatMap((book) => book.verses).reduce((sum, verses) => sum + verses)).toBe(31_102);
});

test('requests outside of the licensed versions, the books and their chapters are refused', async () => {
  const wrong = [
    { action: 'chapter', code: 'KJV', book: 0, chapter: 1 },
    { action: 'chapter', code: 'NLT', book: 66, chapter: 1 },
    { action: 'chapter', code: 'NLT', book: 30, chapter: 2 },
    { action: 'chapter', code: 'NLT', book: 0, chapter: 0 },
    { action: 'chapter', code: 'NLT', book: 0.5, chapter: 1 },
    { action: 'book', code: 'toString', book: 0 },
    { action: 'all', code: 'NLT', book: 0 },
  ];
  for (const body of wrong) {
    const { status } = await ask(body, { settings: SAMPLE });
    expect(status, JSON.stringify(body)).toBe(400);
  }
});

test('without any text the answer says so; the sample says what it is', async () => {
  const john3 = { action: 'chapter', code: 'NLT', book: 42, chapter: 3 };
  expect(await ask(john3)).toEqual({
    status: 503,
    error: 'The New Living Translation can’t be read right now.',
  });
  const sample = await ask(john3, { settings: SAMPLE });
  expect(sample.verses).toHaveLength(36);
  for (const verse of sample.verses) expect(verse).toMatch(/sample|only holds a place/i);
  expect(sample.copyright).toBe('Sample text, not the New Living Translation.');
  const psalms = await ask({ action: 'book', code: 'AMP', book: 18 }, { settings: SAMPLE });
  expect(psalms.chapters.map((one: { c: number }) => one.c)).toEqual(
    CANON[18]!.verses.map((_, at) => at + 1),
  );
});

test("the church's own texts come first, and missing chapters are left out", async () => {
  await host.db.run(`
    insert into bible_versions values ('NKJV', '© our licence');
    insert into bible_chapters (code, book, chapter, verses) values ('NKJV', 31, 2, '["b"]'), ('NKJV', 31, 1, '["a", ""]');`);
  expect(await ask({ action: 'book', code: 'NKJV', book: 31 }, { settings: SAMPLE })).toEqual({
    status: 200,
    chapters: [
      { c: 1, verses: ['a', ''] },
      { c: 2, verses: ['b'] },
    ],
    copyright: '© our licence',
  });
});

const paragraph = (...items: Node[]): Node => ({ items });
const words = (verse: number, text: string): Node => ({ text, attrs: { verseId: `RUT.1.${verse}` } });
const number = (verse: number): Node => ({ items: [{ text: `${verse}` }] });

test("a provider's paragraphs and poetry become plain verses", () => {
  expect(
    versesOf([
      paragraph({ text: 'A heading' }),
      paragraph(number(1), words(1, 'First '), { items: [words(1, 'Lord')] }, words(1, ', and')),
      paragraph(words(1, 'a line. '), number(2), words(2, 'Second.')),
      paragraph(words(4, 'Fourth.')),
    ]),
  ).toEqual(['First Lord, and a line.', 'Second.', '', 'Fourth.']);
});

test('a provider is asked once for all phones, again after a month, and its failures are bridged', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const asked: string[] = [];
  let works = true;
  const outside: typeof fetch = async (input, init) => {
    const url = new URL(String(input));
    expect(new Headers(init?.headers).get('api-key')).toBe('secret');
    asked.push(url.pathname);
    if (!works || url.pathname.endsWith('RUT.3')) return json({}, 500);
    return json({
      data: { content: [paragraph(words(1, `${url.pathname.at(-1)}`))], copyright: '© theirs' },
    });
  };
  const settings = { BIBLE_API_KEY: 'secret', BIBLE_API_IDS: '{"AMP":"amp-1"}' };
  const ruth = () => ask({ action: 'book', code: 'AMP', book: 7 }, { outside, settings });
  const found = {
    status: 200,
    chapters: [1, 2, 4].map((c) => ({ c, verses: [`${c}`] })),
    copyright: '© theirs',
  };
  expect(await ruth()).toEqual(found);
  expect(asked.sort()).toEqual([1, 2, 3, 4].map((c) => `/v1/bibles/amp-1/chapters/RUT.${c}`));
  asked.length = 0;
  expect(await ruth()).toEqual(found);
  expect(asked).toEqual(['/v1/bibles/amp-1/chapters/RUT.3']);

  works = false;
  asked.length = 0;
  await host.db.run(`update bible_chapters set fetched_at = now() - interval '31 days' where code = 'AMP'`);
  expect(await ruth()).toEqual(found);
  expect(asked).toHaveLength(4);
  log.mockRestore();
});

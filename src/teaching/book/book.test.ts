import { readFileSync } from 'node:fs';
import * as v from 'valibot';
import { expect, test } from 'vitest';
import {
  type BookData,
  type BookPart,
  chaptersOf,
  minutesOf,
  placeToRead,
  readingTime,
  shareRead,
  wordsOf,
} from '#/teaching/book/book';
import { BUILTIN_BOOKS } from '#/teaching/book/books';
import { cutLead, leadOf, plainOf, quoteText } from '#/teaching/book/bookText';
import { blockAt, NARRATION, nextSpeed, segmentAt, startAt, stepFrom } from '#/teaching/book/timing';

const part = (words: number, more: Partial<BookPart> = {}): BookPart => ({
  n: null,
  label: '',
  title: '',
  sub: '',
  blocks: [],
  pg: 1,
  words,
  ...more,
});

test('reading times and the share that is read', () => {
  expect([0, 250, 299, 300, 1500].map((words) => minutesOf(part(words)))).toEqual([1, 1, 1, 2, 8]);
  expect([0, 11_800, 15_000, 24_000].map(readingTime)).toEqual([
    '1 min',
    '59 min',
    '1 hr 15 min',
    '2 hr 0 min',
  ]);
  const parts = [part(0), part(100), part(300)];
  expect(shareRead(parts, 2, 0.5)).toBe(0.625);
  expect(shareRead([part(0)], 0, 1)).toBe(0);
});

test('reading begins with the introduction, and goes on where it was left', () => {
  const parts = [part(1), part(1, { title: 'Introduction' }), part(1)];
  const saved = { ch: 2, y: 300, block: 4, pct: 0.5, label: '' };
  expect(placeToRead(parts, null)).toEqual({ ch: 1, y: 0 });
  expect(placeToRead(parts.slice(2), null)).toEqual({ ch: 0, y: 0 });
  expect(placeToRead(parts, saved)).toEqual({ ch: 2, y: 300, block: 4 });
  // A newer edition has become shorter.
  expect(placeToRead(parts.slice(0, 2), saved)).toEqual({ ch: 1, y: 0 });
});

test.each([
  ['The last bus of the night', 'The last bus'],
  ['He  was\nnot trying', 'He  was\nnot'],
  ['Two words', 'Two words'],
  ['Extraordinarily brief', 'Extraordinar'],
  [' leading blank and more', ' leading bla'],
  ['Hold on 🙏🙏🙏', 'Hold on 🙏🙏🙏'],
  ['Seventeen 👩🏾 aunts', 'Seventeen 👩🏾 aunts'],
])('the first words of %j stand out', (text, lead) => {
  expect(cutLead(text)).toEqual([lead, text.slice(lead.length)]);
});

test('a part opens with its first paragraph, and quotations name their source', () => {
  const block = (k: string, text = '', ref?: string) => ({ k, r: [[text, '']] as [string, string][], ref });
  expect(leadOf(part(1, { blocks: [block('q'), block('h'), block('p'), block('p')] }))).toBe(2);
  expect(leadOf(part(1, { blocks: [block('q'), block('verse'), block('p')] }))).toBe(-1);
  const book = { title: 'Born at Night', speaker: 'The Fellowship' };
  expect(quoteText(block('q', ' Be born again. ', 'John 3:7'), book)).toBe(
    '“Be born again. (John 3:7)”\n\n— Born at Night, The Fellowship (Halvo Orvane app)',
  );
});

test('the voice finds its way between seconds and blocks', () => {
  const segs = [
    { t: 0.5, d: 4, b: [-1] },
    { t: 5, d: 10, b: [0, 1] },
    { t: 16, d: 4, b: [4] },
  ];
  // What is silent belongs to what follows.
  expect([0, 4.6, 15.5, 20].map((time) => segmentAt(segs, time))).toEqual([0, 1, 2, -1]);
  expect([undefined, 0, 2, 9].map((block) => startAt(segs, block))).toEqual([0, 5, 16, 0]);
  expect([1, 3, 9].map((block) => blockAt(segs, block))).toEqual([5.01, 16.01, null]);
  expect(stepFrom(segs, 0, -1)).toBe(0.51);
  expect(stepFrom(segs, 2, 1)).toBe(16.01);
  expect(stepFrom(segs, -1, 1)).toBe(5.01);
  expect([1, 1.25, 1.5, 0.75].map(nextSpeed)).toEqual([1.25, 1.5, 0.75, 1]);
});

test.each(BUILTIN_BOOKS)('$title is whole, and each of its blocks is read aloud', async ({ id, data }) => {
  const { parts }: BookData = await data();
  expect(chaptersOf(parts)).toBeGreaterThan(0);
  expect(wordsOf(parts)).toBeGreaterThan(5000);
  parts.forEach(({ blocks, words }, at) => {
    const text = blocks.map(plainOf).join(' ');
    expect(Math.abs(text.split(/\s+/).length / words - 1)).toBeLessThan(0.1);
    const file = `supabase/storage/app-updates/book-audio/${id}/ch-${at}`;
    const { segs, dur } = v.parse(NARRATION, JSON.parse(readFileSync(`${file}.json`, 'utf8')));
    expect(segs.flatMap(({ b }) => b)).toEqual([-1, ...blocks.keys()]);
    expect(segs.at(-1)!.t).toBeLessThan(dur);
    expect(readFileSync(`${file}.mp3`).length).toBeGreaterThan(3000 * dur);
  });
});

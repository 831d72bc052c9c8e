import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { BookText } from '#/bible/library';
import { createSearch, type Hit, MOST_HITS, needleOf, type SearchState, scanBook } from '#/bible/search';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('verses are found whatever their letters, in order, up to the cap', () => {
  const book: BookText = [['Grace be with you', '', 'no'], undefined, ['the GRACE of', 'of grace']];
  const hits: Hit[] = [];
  scanBook(book, 7, 'grace', hits);
  expect(hits.map(({ b, c, v }) => [b, c, v])).toEqual([
    [7, 0, 1],
    [7, 2, 1],
    [7, 2, 2],
  ]);
  scanBook(
    [
      ['you no', 'x'],
      ['you', 'no'],
    ],
    8,
    'you no',
    hits,
  );
  expect(hits).toHaveLength(4);
  scanBook([['The LORD’s song', "the lord's day"]], 8, needleOf('Lord’s '), hits);
  expect(hits).toHaveLength(6);
  scanBook([new Array(500).fill('grace')], 9, 'grace', hits);
  expect(hits).toHaveLength(MOST_HITS);
});

function setUp() {
  const states: SearchState[] = [];
  const load = vi.fn(async (_: string, book: number): Promise<BookText> => {
    if (book === 5) throw new Error('no such book');
    return [[`word ${book}`]];
  });
  const search = createSearch(load, (state) => states.push(state));
  const places = () => states.at(-1)!.hits.map((hit) => hit.b);
  return { states, load, search, places };
}

test('the newest search wins, and only after a pause in typing', async () => {
  const { states, load, search, places } = setUp();
  search.look('wor', 'all', 'KJV', 42);
  await vi.advanceTimersByTimeAsync(349);
  expect(load).not.toHaveBeenCalled();
  // The first search has just begun when the next letter is typed.
  vi.advanceTimersByTime(1);
  search.look('word 1', 'nt', 'KJV', 42);
  await vi.runAllTimersAsync();
  expect(states.map((state) => state.busy)).toEqual([true, true, false]);
  expect(places()).toEqual([]);

  search.look('Word ', 'nt', 'KJV', 42);
  await vi.runAllTimersAsync();
  expect(places()).toHaveLength(27);
  search.look('word', 'ot', 'KJV', 42);
  await vi.runAllTimersAsync();
  expect(places()).toHaveLength(38);
  search.look('word', 'book', 'KJV', 42);
  await vi.runAllTimersAsync();
  expect(places()).toEqual([42]);

  search.look(' wo ', 'all', 'KJV', 42, states.at(-1)!.hits);
  expect(states.at(-1)).toEqual({ hits: [], busy: false });
});

test('a long search shows what it has, and lets the screen draw between', async () => {
  const { states, load, search } = setUp();
  load.mockImplementation(async (_, book) => {
    // Each book takes longer than the screen may wait.
    vi.setSystemTime(Date.now() + 20);
    return [[`word ${book}`]];
  });
  search.look('word', 'nt', 'KJV', 42);
  await vi.runAllTimersAsync();
  const counts = states.map((state) => state.hits.length);
  expect(counts.length).toBeGreaterThan(5);
  expect(counts).toEqual([...counts].sort((a, b) => a - b));
  expect(states.at(-1)).toMatchObject({ busy: false, hits: { length: 27 } });

  search.look('word', 'all', 'KJV', 42);
  await vi.advanceTimersByTimeAsync(352);
  const before = states.length;
  search.stop();
  await vi.runAllTimersAsync();
  expect(states).toHaveLength(before);
});

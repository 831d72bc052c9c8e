// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { readerPlace } from '#/bible/places';
import { createReader } from '#/bible/reader/reader';
import { usePlaceMemory, useReadingTimer } from '#/bible/reader/work';

const { stored, credits, foreground } = vi.hoisted(() => ({
  stored: { place: null as unknown, kept: [] as unknown[] },
  credits: [] as number[][],
  foreground: { now: true },
}));
vi.mock('#/core/kv', () => ({
  kv: {
    getJson: async () => stored.place,
    setText: async (_: string, text: string) => void stored.kept.push(JSON.parse(text)),
  },
}));
vi.mock('#/bible/streak', () => ({ recordChapter: (...credit: number[]) => void credits.push(credit) }));
vi.mock('#/bible/marks', () => ({}));
vi.mock('#/bible/text', () => ({ loadBook: () => [] }));
vi.mock('#/platform/appState', () => ({ isForeground: () => foreground.now }));

beforeEach(() => {
  vi.useFakeTimers();
  stored.kept = [];
  credits.length = 0;
  Object.assign(readerPlace, { version: 'KJV', book: 42, chapter: 0, known: false, loaded: false });
});
afterEach(() => void vi.useRealTimers());

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

async function start(place: unknown, link?: { book: string; chapter: number }) {
  stored.place = place;
  const reader = createReader(() => {});
  reader.follow(link);
  const { result } = renderHook(() => usePlaceMemory(reader, link !== undefined));
  const atOnce = result.current;
  return { reader, result, atOnce };
}

const PSALM = { version: 'BSB', book: 18, chapter: 22, size: 24, font: 'sans', mode: 'orig', refs: false };

test('a reader waits for its stored place, then keeps every step', async () => {
  const { reader, result, atOnce } = await start(PSALM);
  expect([atOnce, stored.kept]).toEqual([false, []]);
  await pass(50);
  expect(result.current).toBe(true);
  expect(reader.state.get()).toMatchObject(PSALM);
  act(() => reader.open(39, 4));
  await pass(50);
  expect(stored.kept.at(-1)).toEqual({ ...PSALM, book: 39, chapter: 4 });
  expect(readerPlace).toMatchObject({ book: 39, chapter: 4, known: true });
});

test('a link shows its chapter at once, with the stored lettering', async () => {
  const { reader, atOnce } = await start(PSALM, { book: 'Jude', chapter: 1 });
  expect(atOnce).toBe(true);
  await pass(50);
  expect(reader.state.get()).toMatchObject({ version: 'KJV', book: 64, chapter: 0, size: 24, font: 'sans' });
});

test('a link that comes while the stored place is read is the newer one', async () => {
  const { reader } = await start(PSALM);
  act(() => reader.follow({ book: 'Ruth', chapter: 2, verse: 4 }));
  await pass(50);
  expect(reader.state.get()).toMatchObject({ book: 7, chapter: 1, aim: 4, size: 24 });
});

test('a chapter counts after its reading time in front, without a panel in between', async () => {
  const reader = createReader(() => {});
  const { rerender } = renderHook(({ read }) => useReadingTimer(reader, 10, read), {
    initialProps: { read: false },
  });
  await pass(20_000);
  act(() => reader.setPanel('size'));
  await pass(60_000);
  act(() => reader.setPanel(null));
  await pass(20_000);
  foreground.now = false;
  await pass(60_000);
  foreground.now = true;
  expect(credits).toEqual([]);
  await pass(5000);
  expect(credits).toEqual([[42, 0, 25]]);
  rerender({ read: true });
  await pass(60_000);
  expect(credits).toHaveLength(1);
});

import { expect, test, vi } from 'vitest';
import { belowMiddle, isSide, isWide, nextRate, tapper } from '#/community/clip/gestures';

test.each([
  ['one tap pauses', [0], 'single'],
  ['two quick taps send a heart, and pause nothing', [0, 279], 'double'],
  ['two slower ones pause once', [0, 281], 'single'],
  ['a third tap begins anew', [0, 100, 200], 'double single'],
])('%s', (_, times, heard) => {
  vi.useFakeTimers({ now: 1_000_000 });
  const told: string[] = [];
  const taps = tapper({ onSingle: () => told.push('single'), onDouble: () => told.push('double') });
  let before = 0;
  for (const time of times) {
    vi.advanceTimersByTime(time - before);
    before = time;
    taps.tap(0, 0);
  }
  vi.advanceTimersByTime(289);
  if (heard.endsWith('single')) expect(told.at(-1)).not.toBe('single');
  vi.advanceTimersByTime(1);
  expect(told.join(' ')).toBe(heard);
  vi.useRealTimers();
});

test('the sides play faster, and holding the bar goes round the speeds', () => {
  expect([27, 28, 50, 72, 73].map((x) => isSide(x, 100))).toEqual([true, false, false, false, true]);
  expect([1, 2, 0.5].map(nextRate)).toEqual([2, 0.5, 1]);
});

test.each([
  ['by its own size', { w: 1920, h: 1080 }, true, null, true, 112.5],
  ['upright', { w: 1080, h: 1920 }, true, { w: 1920, h: 1080 }, false, 200],
  ['just not', { w: 80, h: 100 }, true, null, false, 200],
  ['as the player found it, without a small picture', { w: 100, h: 100 }, false, { w: 9, h: 16 }, false, 200],
  ['unknown', { w: null, h: null }, false, null, false, 120],
])('whether a video is wide: %s', (_, size, thumb, seen, wide, below) => {
  expect(isWide(size, thumb, seen)).toBe(wide);
  expect(belowMiddle(size)).toBe(below);
});

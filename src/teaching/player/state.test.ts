import { expect, test } from 'vitest';
import {
  boxOf,
  firstState,
  heard,
  isDouble,
  jumped,
  qualityOf,
  qualityTag,
  type Tap,
} from '#/teaching/player/state';

const tap = (side: Tap['side'], at: number): Tap => ({ side, at });

test.each<[Tap | null, Tap, boolean]>([
  [null, tap('left', 0), false],
  [tap('left', 0), tap('left', 299), true],
  [tap('left', 0), tap('left', 300), false],
  [tap('left', 0), tap('right', 100), false],
])('after %o, %o is a double tap: %s', (before, now, double) => {
  expect(isDouble(before, now)).toBe(double);
});

test.each([
  [5, 'left', 0],
  [50, 'left', 40],
  [50, 'right', 60],
  [95, 'right', 99],
] as const)('from %d s a jump to the %s leads to %d s', (current, side, to) => {
  expect(jumped({ ...firstState(current), duration: 100 }, side)).toBe(to);
});

test('the page tells its state', () => {
  const start = firstState(12);
  const ready = heard(start, { t: 'ready', d: 100 });
  expect(ready).toMatchObject({ ready: true, current: 12, duration: 100 });
  expect(heard(ready, { t: 'time', s: 1 })).toMatchObject({
    current: 0,
    duration: 0,
    buffered: 0,
    playing: '',
  });
  expect(heard(ready, { t: 'error', c: 150 }).error).toBe(150);
  expect(heard(ready, 'anything else' as never)).toBe(ready);
});

test('sizes and qualities', () => {
  const phone = { width: 360, height: 800 };
  expect(boxOf(false, phone)).toEqual({ width: 360, height: 202.5 });
  expect(boxOf(true, phone, { shortHeight: 320 })).toEqual({ width: 180, height: 320 });
  expect(qualityOf('from another time').width).toBe(1280);
  expect(['hd1080', 'highres', 'medium', 'auto'].map(qualityTag)).toEqual(['HD', 'HD', '360p', '']);
});

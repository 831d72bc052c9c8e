import { expect, test, vi } from 'vitest';
import { forgetSpot, rememberSpot, resumeAt } from '#/teaching/resume';
import { type ResumeSpot, spotAfter, withChanges } from '#/teaching/spots';

const disk = vi.hoisted(() => ({
  text: '{"old":{"t":50,"d":600,"at":1}}',
  read: null as (() => void) | null,
  fails: true,
}));
vi.mock('#/platform/kv', () => ({
  store: {
    get: () =>
      new Promise((resolve, reject) => {
        disk.read = () => (disk.fails ? reject(new Error('disk')) : resolve(disk.text));
      }),
    set: async (_: string, text: string) => {
      disk.text = text;
    },
  },
}));
vi.mock('#/core/account', () => ({ accountKnown: () => true, accountNow: () => null, onAccount: () => {} }));

const at100: ResumeSpot = { t: 100, d: 600, at: 1 };
const there = { t: 50, d: 100, at: 1 };

test.each<[string, ResumeSpot | null | undefined, number, number, ResumeSpot | null | undefined]>([
  ['too short to remember', undefined, 40, 89.9, undefined],
  ['no length yet', there, 40, Number.NaN, undefined],
  ['just long enough', undefined, 65, 90, { t: 65, d: 90, at: 9 }],
  ['near the start, new', null, 9, 100, undefined],
  ['near the start, known', there, 9, 100, undefined],
  ['back at the start', there, 2.9, 100, null],
  ['from ten seconds on', undefined, 10, 100, { t: 10, d: 100, at: 9 }],
  ['until the end comes near', undefined, 75, 100, { t: 75, d: 100, at: 9 }],
  ['near the end', there, 75.5, 100, null],
  ['hardly moved', at100, 102.9, 600, undefined],
  ['moved on', at100, 103.7, 600.4, { t: 103, d: 600, at: 9 }],
])('%s', (_, before, t, d, after) => {
  expect(spotAfter(before, t, d, 9)).toEqual(after);
});

test('the newest 150 places stay, with the changes of this run', () => {
  const stored = Object.fromEntries(
    Array.from({ length: 150 }, (_, n) => [`v${n}`, { t: 10, d: 99, at: n }]),
  );
  const kept = withChanges(stored, [
    ['v149', null],
    ['v0', { t: 20, d: 99, at: 200 }],
    ['new', { t: 30, d: 99, at: 201 }],
    ['newer', { t: 30, d: 99, at: 202 }],
  ]);
  expect(Object.keys(kept)).toHaveLength(150);
  expect(kept).toMatchObject({ v0: { t: 20 }, new: { t: 30 }, newer: { t: 30 } });
  expect([kept.v149, kept.v1]).toEqual([undefined, undefined]);
});

test('no place of before is lost to a read that is late, or that fails', async () => {
  vi.useFakeTimers();
  const before = disk.text;
  rememberSpot('new', 100.9, 600);
  await vi.advanceTimersByTimeAsync(6000);
  expect(disk.text).toBe(before);
  disk.read!();
  await vi.advanceTimersByTimeAsync(6000);
  expect(disk.text).toBe(before);

  disk.fails = false;
  rememberSpot('new', 200, 600);
  await vi.advanceTimersByTimeAsync(6000);
  disk.read!();
  await vi.advanceTimersByTimeAsync(0);
  expect(JSON.parse(disk.text)).toMatchObject({ old: { t: 50 }, new: { t: 200 } });
  expect([await resumeAt('old'), await resumeAt('new'), await resumeAt('other')]).toEqual([50, 200, 0]);
  // On a locked phone time passes, and no timer runs.
  rememberSpot('new', 300, 600);
  vi.setSystemTime(Date.now() + 6000);
  rememberSpot('new', 306, 600);
  for (let turn = 0; turn < 9; turn++) await Promise.resolve();
  expect(JSON.parse(disk.text)).toMatchObject({ new: { t: 306 } });
  forgetSpot('old');
  await vi.advanceTimersByTimeAsync(0);
  expect(Object.keys(JSON.parse(disk.text))).toEqual(['new']);
  vi.useRealTimers();
});

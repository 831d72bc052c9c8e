import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => ({ member: 'anna', back: new Set<() => void>() }));
vi.mock('#/core/account', () => ({ accountNow: () => ({ user: { id: phone.member } }) }));
vi.mock('#/platform/appState', () => ({
  onForeground(fn: () => void) {
    phone.back.add(fn);
    return () => phone.back.delete(fn);
  },
}));

import { untilHeard } from '#/core/untilHeard';

const LOST = { error: 'No internet connection.' };
const HOUR = 3_600_000;

beforeEach(() => {
  vi.useFakeTimers();
  phone.member = 'anna';
});
afterEach(() => {
  vi.useRealTimers();
  expect(phone.back.size).toBe(0);
});

test.each([
  ['an answer', [{}], 1],
  ['a refusal', [{ error: 'There is nothing to announce.', status: 403 }], 1],
  ['no network, then an answer', [LOST, LOST, { error: null, status: 201 }], 3],
  [
    'a server that is down or busy',
    [
      { error: 'Failed to fetch', status: 0 },
      { error: 'Down', status: 503 },
      { error: 'Too many requests.', status: 429 },
      {},
    ],
    4,
  ],
])('%s', async (_, answers, times) => {
  const run = vi.fn(async () => answers[Math.min(run.mock.calls.length, answers.length) - 1]!);
  untilHeard(run);
  await vi.advanceTimersByTimeAsync(HOUR);
  expect(run).toHaveBeenCalledTimes(times);
});

test('pauses grow, a return to the app ends one, and after a day nobody is told any more', async () => {
  const run = vi.fn(async () => LOST);
  untilHeard(run);
  await vi.advanceTimersByTimeAsync(2000 + 4000 + 8000);
  expect(run).toHaveBeenCalledTimes(4);
  for (const back of phone.back) back();
  await vi.advanceTimersByTimeAsync(0);
  expect(run).toHaveBeenCalledTimes(5);
  await vi.advanceTimersByTimeAsync(25 * HOUR);
  const times = run.mock.calls.length;
  expect(times).toBeLessThan(320);
  await vi.advanceTimersByTimeAsync(HOUR);
  expect(run).toHaveBeenCalledTimes(times);
});

test("nothing is told in another member's name", async () => {
  const run = vi.fn(async () => LOST);
  untilHeard(run);
  await vi.advanceTimersByTimeAsync(0);
  phone.member = 'ben';
  await vi.advanceTimersByTimeAsync(HOUR);
  expect(run).toHaveBeenCalledTimes(1);
});

import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Backend } from '#/core/backend';
import { GUEST_KEY, presenceKeeper, seenBy, seenLine } from '#/social/presence';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** An app whose backend answers what the test says. */
function phone() {
  const world = { front: true, answer: null as unknown, calls: [] as string[] };
  let turned = () => {};
  const rpc = async (name: string) => {
    world.calls.push(name);
    return { data: await world.answer };
  };
  const keeper = presenceKeeper({ rpc } as unknown as Backend, {
    isForeground: () => world.front,
    onStateChange: (fn) => (turned = () => fn(world.front)),
  });
  const turn = (front: boolean) => {
    world.front = front;
    turned();
  };
  return { ...keeper, world, turn };
}

it('gives a sign of life every minute in front, at each change, and for each new member', async () => {
  const { start, turn, online, world } = phone();
  const signs = async (act: () => void, wait = 0) => {
    world.calls = [];
    act();
    await vi.advanceTimersByTimeAsync(wait);
    return world.calls.length;
  };
  world.answer = 12;
  expect(await signs(() => turn(false))).toBe(0); // Nobody knows yet who it is.
  turn(true);
  expect(await signs(() => start(GUEST_KEY))).toBe(1);
  expect(online.get()).toBe(12);
  expect(await signs(() => start(GUEST_KEY), 59_999)).toBe(0);
  expect(await signs(() => {}, 60_001)).toBe(2);
  expect(await signs(() => turn(false), 600_000)).toBe(1);
  expect(await signs(() => turn(true))).toBe(1);
  expect(await signs(() => start('ann'), 60_000)).toBe(2);
  // An app that starts in the background is not in use before it shows.
  turn(false);
  expect(await signs(() => start('ben'))).toBe(0);
  turn(true);
  world.answer = null;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(online.get()).toBeNull();
});

it('tells who is online as the backend says, until that is too old', async () => {
  const { start, ask, signs, world } = phone();
  const row = (id: string, online: boolean) => ({ id, online, last_seen_at: '2026-02-03T09:00:00Z' });
  const shown = () => ['ann', 'ben', 'cat'].map((id) => seenBy(signs.get()).line(id).slice(0, 9));
  world.answer = [row('ann', true), row('ben', false), row('cat', true)];
  // The screen that the app starts on asks first.
  const first = ask(['ann', 'ben', 'cat']);
  start('me');
  await first;
  expect(shown()).toEqual(['online', 'last seen', 'online']);

  // Somebody who is no longer told of has blocked the member; the others weren't asked about.
  world.answer = [];
  await ask(['cat']);
  expect(shown()).toEqual(['online', 'last seen', '']);

  // Without a network nobody stays online for ever.
  world.answer = null;
  await vi.advanceTimersByTimeAsync(89_000);
  await ask(['ann']);
  expect(shown()).toEqual(['online', 'last seen', '']);
  await vi.advanceTimersByTimeAsync(1000);
  expect(shown()).toEqual(['last seen', 'last seen', '']);

  // What the member before may know is nothing for the next one.
  world.answer = [row('ann', true)];
  const late = ask(['ann']);
  start('next');
  await late;
  expect(shown()).toEqual(['', '', '']);
});

it('tells when a member was last here', () => {
  const now = new Date(2026, 1, 13, 15, 0);
  const line = (...parts: [number, number, number, number, number]) =>
    seenLine(new Date(...parts).toISOString(), now);
  expect(line(2026, 1, 13, 0, 5)).toBe('last seen today at 12:05 AM');
  expect(line(2026, 1, 12, 12, 30)).toBe('last seen yesterday at 12:30 PM');
  expect(line(2026, 1, 10, 9, 0)).toBe('last seen Tuesday at 9:00 AM');
  expect(line(2026, 1, 3, 9, 0)).toBe('last seen 3 Feb');
  expect(line(2025, 1, 3, 9, 0)).toBe('last seen 3 Feb 2025');
  expect(seenLine(null)).toBe('');
});

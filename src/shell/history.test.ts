import { expect, test } from 'vitest';
import type { GoTo } from '#/core/navigation';
import type { ScreenKey } from '#/core/places';
import { back, claimsSwipe, go, type Navigation, sideOf, startAt, swipeTo } from '#/shell/history';

test('keeps the newest 16 places, each with its target, and goes back through them', () => {
  const keys: ScreenKey[] = ['more', 'notes'];
  let now: Navigation = startAt(null);
  for (let move = 0; move < 17; move++) now = go(now, keys[move % 2]!, { openId: `${move}` });
  expect(now.history).toHaveLength(16);
  const seen: unknown[] = [];
  for (let next = back(now); next; next = back(next)) seen.push(next.target);
  expect(seen).toEqual(Array.from({ length: 16 }, (_, at) => ({ openId: `${15 - at}` })));
});

test('the current screen takes a new target without a new place', () => {
  const target = { dm: 'a' };
  const first = go(startAt('chat'), 'chat', target);
  const second = go(first, 'chat', target);
  expect(second.history).toEqual([]);
  expect(second.target).toEqual(target);
  expect(second.target).not.toBe(first.target);
});

test('a tab and the way back find a screen as it was left, with what it told of the place', () => {
  const asked = go(startAt(null), 'ask', { ask: 'Who was Ruth?' });
  expect([asked.move.sent, go(asked, 'give').move.sent, go(asked, 'give', null).move.sent]).toEqual([
    true,
    true,
    false,
  ]);
  asked.move.here = () => 'the second answer';
  const before = back(go(asked, 'bible'))!;
  expect(before.move).toEqual({ sent: false, left: 'the second answer' });
  // The same record: a question that waits for its member is not forgotten, and none is asked twice.
  expect(before.target).toBe(asked.target);
});

test.each([
  ['devotion', -80, 0, { key: 'chat', target: { view: 'church' } }],
  ['meet', 80, 0, { key: 'chat', target: { view: 'inbox' } }],
  ['home', 80, 0, null],
  ['give', -80, 0, null],
  ['home', -40, 0, null],
  ['home', -70, 90, null],
  ['home', -70, 10, { key: 'sermons' }],
] as const)('a swipe on %s by %i, %i leads to %o', (key, dx, dy, to) => {
  expect(swipeTo(key, { dx, dy, vx: 0, startX: 100 })).toEqual(to);
});

test('only a clear sideways drag away from the edges is a swipe', () => {
  const drag = { dx: 30, dy: 5, vx: 0, startX: 100 };
  expect(claimsSwipe('home', drag, 390)).toBe(true);
  expect(claimsSwipe('chat', drag, 390)).toBe(false);
  expect(claimsSwipe('notes', drag, 390)).toBe(false);
  expect(claimsSwipe('home', { ...drag, startX: 20 }, 390)).toBe(false);
  expect(claimsSwipe('home', { ...drag, dy: 25 }, 390)).toBe(false);
});

test('screens outside the order stand before all others', () => {
  expect(sideOf('home', 'bible')).toBe(1);
  expect(sideOf('home', 'profile')).toBe(-1);
  expect(sideOf('profile', 'more')).toBe(1);
});

test('a target must fit its screen', () => {
  const seen: unknown[] = [];
  const goTo: GoTo = (_, target) => seen.push(target);
  goTo('more', { section: 'help' });
  // @ts-expect-error a misspelt field
  goTo('more', { secton: 'help' });
  // @ts-expect-error a screen without a target
  goTo('give', { section: 'help' });
  expect(seen).toHaveLength(3);
});

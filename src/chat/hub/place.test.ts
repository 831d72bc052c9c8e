import { expect, test } from 'vitest';
import { arrive, type ChatPlace, lasting, paneOf, placeMemory } from '#/chat/hub/place';

const MINUTE = 60_000;

test('a member comes back to the conversation within 20 minutes, and nobody else does', () => {
  const memory = placeMemory();
  memory.put('ann', { dm: 'ben' }, 0);
  expect(memory.get('ann', 19 * MINUTE)).toEqual({ dm: 'ben' });
  expect(memory.get('ann', 21 * MINUTE)).toBeNull();
  expect(memory.get('cat', MINUTE)).toBeNull();
  expect(memory.get(undefined, MINUTE)).toBeNull();
});

test.each<[ChatPlace, 'church' | 'inbox', 'church' | 'inbox']>([
  [{}, 'church', 'church'],
  [{ view: 'church' }, 'church', 'church'],
  [{ view: 'inbox' }, 'inbox', 'church'],
  [{ dm: 'ben' }, 'inbox', 'inbox'],
  [{ group: 'choir' }, 'inbox', 'inbox'],
  [{ events: true }, 'inbox', 'inbox'],
])('%j shows a member the %s, a guest the %s', (place, member, guest) => {
  expect([paneOf(place, true), paneOf(place, false)]).toEqual([member, guest]);
});

test.each<[ChatPlace, ChatPlace]>([
  [{ dm: 'ben' }, { dm: 'ben' }],
  [{ events: 'picnic' }, { view: 'inbox' }],
  [{ story: 'ann' }, { view: 'inbox' }],
  [{ view: 'church' }, { view: 'church' }],
])('of %j there is left %j', (place, left) => {
  expect(lasting(place)).toEqual(left);
});

test.each<[ChatPlace | null, ChatPlace | null, ChatPlace]>([
  [null, null, { view: 'church' }],
  [null, { dm: 'ben' }, { dm: 'ben' }],
  [{ view: 'church' }, { dm: 'ben' }, { dm: 'ben' }],
  [{ view: 'church' }, { view: 'inbox' }, { view: 'church' }],
  [{ group: 'choir' }, { dm: 'ben' }, { group: 'choir' }],
])('asked for %j after %j the chat opens at %j', (target, left, place) => {
  expect(arrive(target, left)).toEqual(place);
});

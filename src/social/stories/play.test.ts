import { expect, test } from 'vitest';
import { gradientOf, type Story } from '#/social/stories/looks';
import { begin, durationOf, type Play, type Step, step, timeLeft } from '#/social/stories/play';

const stories = (...ids: string[]) => ids.map((id) => ({ id })) as Story[];
const three: Play = { person: 1, stories: stories('a', 'b', 'c'), at: 1, over: false };
const where = ({ person, stories, at, over }: Play) =>
  over ? 'over' : `${person} ${stories?.[at]?.id ?? '…'}`;

test.each<[string, Play, Step, string]>([
  ['on', three, { type: 'next' }, '1 c'],
  ['on to the next person', { ...three, at: 2 }, { type: 'next' }, '2 …'],
  ['on from the very last', { ...three, person: 2, at: 2 }, { type: 'next' }, 'over'],
  ['not on at the end of a story that has gone', three, { type: 'next', id: 'a' }, '1 b'],
  ['back', three, { type: 'back' }, '1 a'],
  ['back to the person before', { ...three, at: 0 }, { type: 'back' }, '0 …'],
  ['back from the very first', { ...three, person: 0, at: 0 }, { type: 'back' }, '0 a'],
  ['a person whose stories have expired', begin(0), { type: 'loaded', stories: [] }, '1 …'],
  ['the last one, whose stories have expired', begin(2), { type: 'loaded', stories: [] }, 'over'],
  ['without the middle one', three, { type: 'removed', id: 'b' }, '1 c'],
  ['without one that was left meanwhile', { ...three, at: 2 }, { type: 'removed', id: 'a' }, '1 c'],
  ['without one of the person before', begin(2), { type: 'removed', id: 'a' }, '2 …'],
  ['without the last one', { ...three, at: 2 }, { type: 'removed', id: 'c' }, '1 b'],
  ['without the only one', { ...three, stories: stories('a'), at: 0 }, { type: 'removed', id: 'a' }, '2 …'],
])('%s', (_, play, event, then) => {
  expect(where(step(play, event, 3))).toBe(then);
});

test('how long a story shows', () => {
  const story = (kind: string, more: Partial<Story> = {}) => durationOf({ kind, ...more } as Story);
  const song = { music_path: 'x', music_seconds: 15 };
  expect([story('image'), story('text'), story('image', song), story('video', song)]).toEqual([
    5500,
    6500,
    15_000,
    null,
  ]);
  expect([timeLeft(6500, 0.4), timeLeft(6500, 0.999)]).toEqual([3900, 200]);
});

test('a background that is not there is the first one', () => {
  expect(['1', '7', 'red', '', null].map((bg) => gradientOf(bg)[0])).toEqual([
    '#0B2E6B',
    ...Array(4).fill('#2A0631'),
  ]);
});

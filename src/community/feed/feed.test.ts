import { expect, test, vi } from 'vitest';
import { frontAt, spotOf } from '#/community/feed/ClipPager';
import { markedNow, toggleLike } from '#/community/feed/marks';
import { swipeTo } from '#/community/feed/modes';
import { appended, type FeedItem, folded, relatedWords, withReaction } from '#/community/feed/post';
import { OFFLINE } from '#/core/errors';

const setLike = vi.hoisted(() => vi.fn(async (_post: string, _liked: boolean) => {}));
vi.mock('#/social/posts/data', () => ({ setLike }));

const post = (mine: string | null, reactions: Record<string, number>, likes: number) =>
  ({ id: 'p', my_reaction: mine, reactions, likes }) as unknown as FeedItem;

test.each([
  ['the first one', post(null, {}, 0), 'heart', [{ heart: 1 }, 1, 'heart']],
  ['another one in its place', post('amen', { amen: 3 }, 3), 'heart', [{ amen: 2, heart: 1 }, 3, 'heart']],
  ['taken back', post('fire', { fire: 1 }, 4), null, [{ fire: 0 }, 3, null]],
  ['one that nobody counted', post('pray', {}, 1), 'amen', [{ pray: 0, amen: 1 }, 1, 'amen']],
] as const)('a reaction: %s', (_, before, kind, [reactions, likes, mine]) => {
  expect(withReaction(before, kind)).toMatchObject({
    reactions,
    likes,
    my_reaction: mine,
    liked: mine !== null,
  });
});

const fail = vi.fn();

test('a like is counted from whatever number a post was read with', () => {
  toggleLike(post(null, {}, 10), fail);
  const read = [post(null, {}, 10), post(null, {}, 25), post('heart', { heart: 26 }, 26)];
  expect(read.map((one) => markedNow(one).likes)).toEqual([11, 26, 26]);
  toggleLike(read[2]!, fail);
  expect(read.map((one) => markedNow(one).likes)).toEqual([10, 25, 25]);
});

// Each letter is a like that is given or taken back, one after the other: stored (s) or refused (r).
test.each([
  ['r', false],
  ['s', true],
  ['sr', true],
  ['rs', false],
  ['rr', false],
  ['srr', true],
  ['rrs', true],
])('likes that end as %s show as the backend has them', async (ends, liked) => {
  const read = { ...post(null, {}, 4), id: ends };
  const stored: boolean[] = [];
  const refused = vi.fn();
  for (const end of ends) {
    setLike.mockImplementationOnce(async (_, on) => {
      if (end === 'r') throw new TypeError('Failed to fetch');
      stored.push(on);
    });
    toggleLike(read, refused);
  }
  expect(markedNow(read).liked ?? false).toBe(ends.length % 2 === 1);
  await expect.poll(() => setLike.mock.calls.filter(([id]) => id === ends)).toHaveLength(ends.length);
  await expect.poll(() => markedNow(read).likes).toBe(liked ? 5 : 4);
  expect(stored.at(-1) ?? false).toBe(liked);
  expect(refused.mock.calls).toEqual([...ends].filter((end) => end === 'r').map(() => [OFFLINE]));
});

test('more posts stand below the others, each once', () => {
  const ids = (text: string) => [...text].map((id) => ({ id }));
  expect(appended(ids('abc'), ids('cdbe'))).toEqual(ids('abcde'));
});

test('captions fold after 90 letters and lead to words that say something', () => {
  expect(folded('x'.repeat(90))).toHaveLength(90);
  expect(folded(`${'x'.repeat(89)}🙏 and on`)).toBe(`${'x'.repeat(89)}… more`);
  expect(relatedWords('We sing to the https://a.b/c Lord tonight and always')).toBe('sing the Lord tonight');
  expect(relatedWords('to me')).toBe('');
});

test.each([
  ['foryou', 59, null],
  ['foryou', 60, 'following'],
  ['foryou', -60, 'author'],
  ['following', -200, 'foryou'],
  ['community', 200, null],
] as const)('a swipe in %s by %d leads to %s', (mode, dx, to) => {
  expect(swipeTo(mode, dx)).toBe(to);
});

test('a clip is in view when most of it shows, and at most three hold a player on the way', () => {
  expect([0.3, 0.41, 0.59, 0.6, 1.5, 1.7].map((position) => frontAt(position, 0))).toEqual([
    0, 0, 0, 1, 0, 2,
  ]);
  const places = [
    { front: 4, around: 4 },
    { front: 5, around: 4 },
    { front: 3, around: 4 },
  ];
  for (const place of places) {
    const spots = Array.from({ length: 10 }, (_, index) => spotOf(index, place));
    expect(spots[place.front]).toBe('front');
    expect(spots.filter((spot) => spot === 'front' || spot === 'near')).toHaveLength(3);
  }
});

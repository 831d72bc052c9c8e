import { expect, test } from 'vitest';
import type { FeedItem } from '#/community/feed/post';
import { dateText, filtered, soundsIn, tagsIn } from '#/community/search/found';

const NOW = Date.parse('2026-03-09T12:00:00Z');
const post = (id: string, days: number, likes: unknown, caption = '', sound_of: string | null = null) =>
  ({
    id,
    likes,
    caption,
    sound_of,
    created_at: new Date(NOW - days * 86_400_000).toISOString(),
  }) as FeedItem;
const posts = [
  post('a', 8, '9', 'Tea #Sunday #sunday'),
  post('b', 1, '10', 'More tea #sunday #Ñandú_1', 'a'),
  post('c', 40, 10, '#monday', 'a'),
  post('d', 0, 2, '#sun-day'),
];

test.each([
  ['relevance', 'all', 'abcd'],
  ['likes', 'all', 'bcad'],
  ['new', 'all', 'dbac'],
  ['relevance', 'day', 'bd'],
  ['new', 'month', 'dba'],
] as const)('sorted by %s, of %s: %s', (sort, since, ids) => {
  expect(
    filtered(posts, sort, since, NOW)
      .map(({ id }) => id)
      .join(''),
  ).toBe(ids);
});

test('hashtags count in any letters, and sounds also where the filter hides who uses them', () => {
  expect(tagsIn(posts, '#SUN')).toEqual([
    { tag: '#sunday', count: 3 },
    { tag: '#sun', count: 1 },
  ]);
  expect(tagsIn(posts, 'ñan').map(({ tag }) => tag)).toEqual(['#ñandú_1']);
  expect(soundsIn(posts.slice(0, 2), posts)).toEqual([{ post: posts[0], uses: 2 }]);
});

test('the year stands only beside another year’s day', () => {
  const now = new Date(2026, 5, 1);
  expect(dateText(new Date(2026, 2, 7).toISOString(), now)).toBe('Mar 7');
  expect(dateText(new Date(2025, 11, 31).toISOString(), now)).toBe('Dec 31, 2025');
});

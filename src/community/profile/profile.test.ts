import { expect, test } from 'vitest';
import { birthdayOf, birthdayText } from '#/community/profile/birthday';
import { findMe, shownPosts, verseLine } from '#/community/profile/page';
import { COMMENTS, labelOf, versionLine } from '#/community/settings/settingTexts';

test.each([
  [3, '7', '03-07'],
  [2, '29', '02-29'],
  [0, '', null],
  [2, '30', undefined],
  [4, '31', undefined],
  [1, '0', undefined],
  [1, '', undefined],
  [0, '5', undefined],
])('month %i and day "%s" are stored as %s', (month, day, text) => {
  expect(birthdayText({ month, day })).toBe(text);
  if (text) expect(birthdayOf(text)).toEqual({ month, day });
});

test('posts are shown by kind and order', () => {
  const post = (id: string, kind: 'video' | 'image', likes: number, views: number) => ({
    id,
    kind,
    likes,
    views,
  });
  const posts = [post('a', 'video', 1, 0), post('b', 'image', 0, 30), post('c', 'video', 1, 0)];
  const ids = (...how: [Parameters<typeof shownPosts>[1], Parameters<typeof shownPosts>[2]]) =>
    shownPosts(posts, ...how)
      .map(({ id }) => id)
      .join('');
  expect([
    ids('all', 'latest'),
    ids('all', 'oldest'),
    ids('all', 'popular'),
    ids('video', 'popular'),
  ]).toEqual(['abc', 'cba', 'bac', 'ac']);
});

test('short texts of a member', () => {
  expect(verseLine('a'.repeat(120))).toHaveLength(120);
  expect(verseLine(`${'a'.repeat(117)} ${'b'.repeat(3)}`)).toBe(`${'a'.repeat(117)}…`);
  expect(verseLine(`${'a'.repeat(117)}🙏 and more`)).toBe(`${'a'.repeat(117)}…`);
  expect(findMe({ name: 'Ruth', username: 'ruth' }, '.')).toContain('Find Ruth (@ruth) on');
  expect(findMe({}, ':')).toContain('Find Member on');
  expect(labelOf(COMMENTS, 'friends')).toBe('Everyone');
  expect(versionLine(new Date('2026-12-24T22:05:00Z'))).toBe('App version: 25 Dec, 01:05');
});

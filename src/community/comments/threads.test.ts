import { expect, test } from 'vitest';
import { behind, fragmentOf, mentioned, replyDraft, threadsOf } from '#/community/comments/threads';
import type { PostComment } from '#/social/posts/comments';

test.each([
  ['', null],
  ['@', ''],
  ['Amen @joa', 'joa'],
  ['me@joa', null],
  ['@joan.k ', null],
  [`@${'a'.repeat(21)}`, null],
])('who is being mentioned in "%s": %s', (draft, fragment) => {
  expect(fragmentOf(draft)).toBe(fragment);
});

test('a mention is written so that it finds its member again', () => {
  expect(mentioned('Thank you @ma', { name: 'Mary-Jane O’Neil' })).toBe('Thank you @MaryJaneONeil ');
  expect(mentioned('@', { name: 'Joan Kemigisha', username: 'joan.k' })).toBe('@joan.k ');
  expect(replyDraft({ name: 'Mary-Jane O’Neil', username: null })).toBe('@MaryJane ');
  expect([behind('', '🙏'), behind('So be it', 'Amen!'), behind('So be it ', 'Amen!')]).toEqual([
    '🙏',
    'So be it Amen!',
    'So be it Amen!',
  ]);
});

test('replies stand under the comment that began the talk', () => {
  const comment = (id: string, reply_to: string | null = null) => ({ id, reply_to }) as PostComment;
  const threads = threadsOf([
    comment('a'),
    comment('b', 'a'),
    comment('c'),
    comment('d', 'a'),
    comment('e', 'gone'),
  ]);
  expect(threads.map(({ root, replies }) => [root.id, ...replies.map(({ id }) => id)])).toEqual([
    ['a', 'b', 'd'],
    ['c'],
  ]);
});

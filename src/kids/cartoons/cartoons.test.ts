import { expect, test } from 'vitest';
import { inOrder, niceTitle } from '#/kids/cartoons/titles';

test.each([
  ['The King of Kings (2025) - Jesus Calms The Storm Scene 4K | Some Channel', 'Jesus Calms the Storm Scene'],
  ['Jesus Walks On Water in The King of Kings (2025)', 'Jesus Walks on Water'],
  ['The Last Supper Scene', 'The Last Supper'],
  ['Daniel from the movie 4K', 'Daniel'],
  ['| Some Channel', '| Some Channel'],
])('"%s" is shown as "%s"', (title, shown) => {
  expect(niceTitle(title)).toBe(shown);
});

test('preferred cartoons come first, the others as in the playlist', () => {
  const videos = ['a', 'b', 'c', 'd'].map((videoId) => ({ videoId, title: `Cartoon ${videoId}` }));
  const shown = inOrder(videos, ['c', 'x', 'a'], { c: 'The Story Begins' });
  expect(shown.map(({ videoId }) => videoId)).toEqual(['c', 'a', 'b', 'd']);
  expect(shown[0]?.title).toBe('The Story Begins');
});

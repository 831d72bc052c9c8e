import { expect, test } from 'vitest';
import { short } from '#/core/format';
import { ago } from '#/core/months';
import { MAX_POST_MB, videoProblem } from '#/social/posts/media';
import { thumbOf } from '#/social/posts/mediaUrls';
import { emojiOf } from '#/social/posts/reactions';

const NOON = new Date(1970, 0, 1, 12).getTime();
test.each([
  [-5, 'now'],
  [59, 'now'],
  [90, '2m'],
  [3569, '59m'],
  [23.6 * 3600, '1d'],
  [6.4 * 86_400, '6d'],
  [10 * 86_400, '1. Jan.'],
])('%s seconds ago is %s', (seconds, text) => {
  expect(ago(NOON, NOON + seconds * 1000)).toBe(text);
});

test('counts, reactions and small pictures in short', () => {
  const counts = [0, null, 999, 1000, 1549, 12_345_678].map(short);
  expect(counts).toEqual(['0', '0', '999', '1K', '1.5K', '12.3M']);
  expect(['amen', 'dance', null].map(emojiOf)).toEqual(['🙌', '❤️', '❤️']);
  expect([thumbOf({ thumb_path: 'x' }), thumbOf({})]).toEqual([null, null]);
});

test('a video is refused for its length first, then for its size', () => {
  const most = MAX_POST_MB * 1_048_576;
  expect(videoProblem(180, most)).toBeNull();
  expect(videoProblem(181, most * 2)).toBe('Videos can be up to 3 minutes long.');
  expect(videoProblem(9, 51.4 * 1_048_576)).toBe(
    'This video is 51 MB. Videos can be up to 50 MB. Try a shorter clip.',
  );
});

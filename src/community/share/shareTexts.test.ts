import { expect, test } from 'vitest';
import { fileName, linksOf, shareWords, storyWords } from '#/community/share/shareTexts';

const post = { id: '3f2c9a1b-77', name: 'Ruth', caption: null as string | null, media_path: 'u/1.mp4' };

test('a post goes out with its link, however long its caption is', () => {
  expect(shareWords(post)).toMatch(/^🎬 Watch Ruth on .*:\n.*open=post\/3f2c9a1b-77$/);
  expect(shareWords({ ...post, caption: 'Tea' })).toMatch(/^Tea\n\n🎬/);
  expect(storyWords(post)).toMatch(/^🎬 Ruth: watch on Didaru Zodevod\n/);
  const long = storyWords({ ...post, caption: '🙏'.repeat(250) });
  expect(long.length).toBeLessThanOrEqual(300);
  expect(long).toMatch(/🙏\n.*\/posts\/u\/1\.mp4$/u);
  expect(fileName(post)).toBe('orvane-3f2c9a1b.mp4');
  expect(linksOf({ ...post, caption: 'a&b' }, false).whatsapp).toMatch(/^whatsapp:\/\/send\?text=a%26b%0A/);
});

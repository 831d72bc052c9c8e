import { expect, test } from 'vitest';
import { readPage } from './playlist';
import { inOrder, niceTitle } from './titles';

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

test('a playlist page gives its videos, in both of its forms', () => {
  const row = (videoId: string, text: string) => ({
    playlistVideoRenderer: { videoId, title: { runs: [{ text }] }, lengthText: { simpleText: '3:45' } },
  });
  const card = (contentId: string, content: string, contentType: string) => ({
    lockupViewModel: {
      contentId,
      contentType,
      metadata: { lockupMetadataViewModel: { title: { content } } },
      contentImage: { overlays: [{ badge: { text: '1:02:03' } }] },
    },
  });
  const data = {
    contents: {
      list: [
        row('one', 'First'),
        row('two', '[Private video]'),
        row('one', 'Again'),
        card('three', 'Third', 'LOCKUP_CONTENT_TYPE_VIDEO'),
        card('four', 'A list', 'LOCKUP_CONTENT_TYPE_PLAYLIST'),
      ],
    },
  };
  expect(readPage(`<script>var ytInitialData = ${JSON.stringify(data)};</script>`)).toEqual([
    { videoId: 'one', title: 'First', length: '3:45' },
    { videoId: 'three', title: 'Third', length: '1:02:03' },
  ]);
  expect(readPage('<html>Sign in</html>')).toEqual([]);
});

import { expect, test } from 'vitest';
import { ago, viewsText } from '#/teaching/catalogue/counts';
import { parseFeed } from '#/teaching/catalogue/feed';
import { categorize } from '#/teaching/catalogue/load';
import { parseChannelPage } from '#/teaching/catalogue/page';
import { bareVideo, type CatalogueVideo, metaLine } from '#/teaching/catalogue/video';

const NOW = Date.parse('2026-03-01T12:00:00Z');
const MINUTE = 60_000;

test.each([
  [0.5, '1 minute ago'],
  [-30, '1 minute ago'],
  [59, '59 minutes ago'],
  [60, '1 hour ago'],
  [21 * 1440, '3 weeks ago'],
  [30 * 1440, '1 month ago'],
  [730 * 1440, '2 years ago'],
])('%d minutes old is "%s"', (minutes, text) => {
  expect(ago(new Date(NOW - minutes * MINUTE).toISOString(), NOW)).toBe(text);
});

test.each([
  [null, ''],
  [0, '0 views'],
  [1, '1 view'],
  [999, '999 views'],
  [1000, '1K views'],
  [1270, '1.2K views'],
  [9999, '9.9K views'],
  [999_999, '999K views'],
  [15_300_000, '15M views'],
])('%s is "%s"', (count, text) => {
  expect(viewsText(count)).toBe(text);
});

const video = (more: Partial<CatalogueVideo>) => ({ ...bareVideo('x'), channel: 'Church', ...more });

test.each([
  [{ liveNow: true, viewsText: '15 watching' }, true, 'Church\u00a0· Live now'],
  [
    { viewsText: '1.2K views', agoText: '3 days ago', views: 5 },
    true,
    'Church\u00a0· 1.2K views\u00a0· 3 days ago',
  ],
  [{ views: 1, published: 'no date' }, false, '1 view'],
  [{}, false, ''],
])('the small line of %o', (more, withChannel, line) => {
  expect(metaLine(video(more), withChannel)).toBe(line);
});

const pageOf = (data: unknown) => `<p></p><script>var ytInitialData = ${JSON.stringify(data)} ;</script><p>`;

test('a page gives its videos, in each form and only once', () => {
  const image = (...sources: object[]) => ({ image: { sources } });
  const lockup = (contentId: string, contentType: string, ...marks: string[]) => ({
    lockupViewModel: {
      contentId,
      contentType,
      contentImage: { ...image({ url: '//pictures/a.jpg?small', width: 9 }, { url: 'b' }), marks },
      metadata: { lockupMetadataViewModel: { title: { content: `Title ${contentId}` }, metadata: {} } },
    },
  });
  const renderer = (videoId: string, more: object) => ({
    videoRenderer: { videoId, title: { runs: [{ text: 'One ' }, { text: 'two' }] }, ...more },
  });
  const data = {
    header: renderer('outside-it-', {}),
    contents: [
      lockup('lockup-0001', 'CONTENT_VIDEO', '12:30', '1.2K views', 'Streamed 2 weeks ago'),
      { ...lockup('playlist-01', 'CONTENT_PLAYLIST'), inside: renderer('never-found', {}) },
      renderer('renderer-01', { thumbnailOverlays: [{ status: { style: 'LIVE' } }] }),
      renderer('renderer-02', { upcomingEventData: {}, badges: ['LIVE', '1:2', '4:05'] }),
      renderer('renderer-01', { lengthText: { simpleText: '9:99' } }),
      renderer('too short', {}),
      {
        shortsLockupViewModel: {
          entityId: 'shorts-shelf-item-short-00001',
          overlayMetadata: { primaryText: { content: 'Short' }, secondaryText: { content: '3 views' } },
        },
      },
    ],
  };
  const found = parseChannelPage(pageOf(data));
  expect(found.map(({ videoId }) => videoId)).toEqual([
    'lockup-0001',
    'renderer-01',
    'renderer-02',
    'short-00001',
  ]);
  expect(found).toMatchObject([
    {
      thumb: 'https://pictures/a.jpg',
      length: '12:30',
      viewsText: '1.2K views',
      agoText: 'Streamed 2 weeks ago',
    },
    { title: 'One two', liveNow: true, upcoming: false, length: '' },
    { liveNow: false, upcoming: true, length: '4:05' },
    { title: 'Short', short: true, viewsText: '3 views' },
  ]);
  expect(parseChannelPage('<html>Before you continue</html>')).toEqual([]);
  expect(parseChannelPage('ytInitialData = {broken};</script>')).toEqual([]);
});

test('a feed gives its entries, with signs read once', () => {
  const entry = (id: string, title: string, link: string, more = '') =>
    `<entry><yt:videoId>${id}</yt:videoId><title>${title}</title><link rel="a" href="${link}"/>${more}</entry>`;
  const feed = `<feed><title>Head</title>${[
    entry('a', 'Bread &amp;amp; fish', 'https://site/shorts/a', '<media:statistics views="12"/>'),
    entry('', 'No id', ''),
    entry('b', '', 'https://site/watch', '<author><name> Ann </name></author><published>2026</published>'),
  ].join('')}`;
  expect(parseFeed(feed)).toEqual([
    { videoId: 'a', title: 'Bread &amp; fish', channel: '', published: '', views: 12, short: true },
    { videoId: 'b', title: '', channel: 'Ann', published: '2026', views: null, short: false },
  ]);
});

test('every video stands in one category', () => {
  const named = (videoId: string, more: Partial<CatalogueVideo> = {}) => ({ ...video(more), videoId });
  const regular = [
    named('old', { title: 'PREVIOUSLY on' }),
    named('stream'),
    named('plain'),
    named('soon', { upcoming: true, title: 'Previously' }),
    named('brief', { short: true }),
  ];
  const sorted = categorize(regular, [named('brief'), named('new')], [named('stream')]);
  expect(sorted.map(({ key, items }) => [key, ...items.map(({ videoId }) => videoId)])).toEqual([
    ['live', 'stream', 'soon'],
    ['sermons', 'plain'],
    ['previously', 'old'],
    ['shorts', 'brief', 'new'],
  ]);
  expect(categorize([], [], [])).toEqual([]);
});

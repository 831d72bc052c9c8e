import { expect, test } from 'vitest';
import { layoutOf } from '#/core/layout';
import { VIDEO_CATEGORIES } from '#/core/videos';
import { bareVideo, type CatalogueVideo } from '#/teaching/catalogue/video';
import { chipsOf, gridOf, listed, queueOf, shownOf } from '#/teaching/tab';

const video = (videoId: string, more: Partial<CatalogueVideo> = {}) => ({
  ...bareVideo(videoId),
  title: `Title of ${videoId}`,
  ...more,
});
const category = (key: string, ...items: CatalogueVideo[]) => ({
  ...VIDEO_CATEGORIES.find((each) => each.key === key)!,
  items,
});
const categories = [
  category('live', video('now', { liveNow: true })),
  category('sermons', video('a'), video('b')),
  category('shorts', video('s1', { short: true }), video('s2', { short: true })),
];
const all = listed(categories);
const ids = (videos: CatalogueVideo[]) => videos.map(({ videoId }) => videoId).join(' ');

test('what was uploaded stands behind the sermons, or first where there are none', () => {
  const keys = (from: typeof categories) => chipsOf(from).map(({ key }) => key);
  expect(keys(categories)).toEqual(['all', 'live', 'sermons', 'audio', 'books', 'shorts', 'podcast']);
  expect(keys([])).toEqual(['all', 'audio', 'books', 'podcast']);
  expect(chipsOf(categories).filter(({ live }) => live)).toHaveLength(1);
});

test.each([
  ['all', '', 'now a b s1 s2'],
  ['sermons', ' OF b ', 'b'],
  ['shorts', '', 's1 s2'],
  ['unknown', '', ''],
])('the chip "%s" with the text "%s" shows "%s"', (chip, text, shown) => {
  expect(ids(shownOf(all, chip, text))).toBe(shown);
});

test.each([
  ['all', 'b', 'now a b s1 s2', 2],
  ['live', 'b', 'a b', 1],
  ['all', 's2', 's1 s2', 1],
])('with the chip "%s" the video "%s" stands in "%s"', (chip, id, shown, place) => {
  const found = queueOf(all, chip, all.find(({ videoId }) => videoId === id)!);
  expect([ids(found.queue), found.place]).toEqual([shown, place]);
});

test('a video that the catalogue lacks has the list of its chip, a short at least itself', () => {
  expect(queueOf(all, 'sermons', video('other'))).toMatchObject({ place: -1, queue: { length: 2 } });
  expect(queueOf([], 'all', video('other', { short: true }))).toMatchObject({
    place: 0,
    queue: { length: 1 },
  });
});

test('cards fill the width', () => {
  expect(gridOf('shorts', layoutOf(360, 740)).width).toBe(156);
  expect(gridOf('all', layoutOf(360, 740)).columns).toBe(1);
  const { columns, width } = gridOf('all', layoutOf(1280, 800));
  expect(columns * width! + 40).toBeLessThanOrEqual(1280 - 96 - 56);
});

import { CHURCH } from '#/core/church';
import { VIDEO_CATEGORIES } from '#/core/videos';
import { type FeedVideo, parseFeed } from '#/teaching/catalogue/feed';
import { parseChannelPage } from '#/teaching/catalogue/page';
import { readSite } from '#/teaching/catalogue/readSite';
import { PAGES } from '#/teaching/catalogue/site';
import { bareVideo, type CatalogueVideo } from '#/teaching/catalogue/video';

export type CatalogueCategory = (typeof VIDEO_CATEGORIES)[number] & { items: CatalogueVideo[] };

export interface VideoCatalogue {
  /** The categories that have videos. */
  categories: CatalogueCategory[];
  all: CatalogueVideo[];
  latest: CatalogueVideo | null;
  /** Every page of the channel was read: what is live may stand on the one that didn't come. */
  whole: boolean;
}

/** One source that can't be read never stops the others. */
const read = (page: string): Promise<string> => readSite(page).catch(() => '');

/** Adds to a video of a page what only the feed knows. */
function completer(feed: FeedVideo[], channel: string) {
  const known = new Map(feed.map((video) => [video.videoId, video]));
  return (video: CatalogueVideo): CatalogueVideo => {
    const more = known.get(video.videoId);
    return {
      ...video,
      channel: more?.channel || channel,
      published: more?.published ?? '',
      views: more?.views ?? null,
      short: video.short || (more?.short ?? false),
    };
  };
}

const fromFeed = (video: FeedVideo): CatalogueVideo => ({ ...bareVideo(video.videoId), ...video });

/** Every video stands in one category at most. */
export function categorize(
  regular: CatalogueVideo[],
  shorts: CatalogueVideo[],
  streams: CatalogueVideo[],
): CatalogueCategory[] {
  const taken = new Set<string>();
  const take = (videos: CatalogueVideo[]) =>
    videos.filter(({ videoId }) => !taken.has(videoId) && taken.add(videoId));
  const items: Record<string, CatalogueVideo[]> = {
    live: take([...streams, ...regular.filter((video) => video.liveNow || video.upcoming)]),
    shorts: take([...shorts, ...regular.filter((video) => video.short)]),
  };
  for (const { key, words } of VIDEO_CATEGORIES)
    if (words?.length)
      items[key] = take(
        regular.filter(({ title }) => words.some((word) => title.toLowerCase().includes(word.toLowerCase()))),
      );
  items.sermons = take(regular);
  return VIDEO_CATEGORIES.map((category) => ({ ...category, items: items[category.key] ?? [] })).filter(
    (category) => category.items.length,
  );
}

/** The whole channel, sorted; fails when nothing could be read. */
export async function loadAll(): Promise<VideoCatalogue> {
  const [videos = '', shorts = '', streams = '', feedText = ''] = await Promise.all(
    [PAGES.tab('videos'), PAGES.tab('shorts'), PAGES.tab('streams'), PAGES.feed()].map(read),
  );
  const feed = parseFeed(feedText);
  const complete = completer(feed, CHURCH.youtubeName);
  const onPage = parseChannelPage(videos).map(complete);
  const short = parseChannelPage(shorts).map((video) => complete({ ...video, short: true }));
  const listed = new Set(short.map(({ videoId }) => videoId));
  const inFeed = feed.map((video) => complete(fromFeed(video)));

  const regular = onPage.length ? onPage : inFeed.filter((video) => !video.short);
  const more = inFeed.filter((video) => video.short && !listed.has(video.videoId));
  const categories = categorize(regular, [...short, ...more], parseChannelPage(streams).map(complete));
  const all = categories.flatMap(({ items }) => items);
  if (!all.length) throw new Error('no videos');
  const latest = regular.find((video) => !video.short) ?? all[0]!;
  return { categories, all, latest, whole: [videos, shorts, streams].every(Boolean) };
}

/** The videos of one playlist that can be watched, in its order; fails when there are none. */
export async function loadPlaylist(list: string): Promise<CatalogueVideo[]> {
  const [page = '', feedText = ''] = await Promise.all(
    [PAGES.playlist(list), PAGES.playlistFeed(list)].map(read),
  );
  const feed = parseFeed(feedText);
  const onPage = parseChannelPage(page);
  const items = (onPage.length ? onPage : feed.map(fromFeed))
    .map(completer(feed, ''))
    .filter(({ title }) => !/^\[(private|deleted) video\]$/i.test(title));
  if (!items.length) throw new Error('empty');
  return items;
}

import type { CatalogueVideo } from '#/teaching/catalogue/video';

export type FeedVideo = Pick<
  CatalogueVideo,
  'videoId' | 'title' | 'channel' | 'published' | 'views' | 'short'
>;

const SIGNS: Record<string, string> = { amp: '&', quot: '"', '#39': "'", apos: "'", lt: '<', gt: '>' };
const plain = (text: string) => text.replace(/&(amp|quot|#39|apos|lt|gt);/g, (_, name) => SIGNS[name]!);

const ELEMENTS = Object.fromEntries(
  ['yt:videoId', 'title', 'name', 'published'].map((name) => [
    name,
    new RegExp(`<${name}(?:\\s[^>]*)?>([\\s\\S]*?)</${name}>`),
  ]),
);

/** The newest videos of a channel or playlist, from its Atom feed. */
export const parseFeed = (feed: string): FeedVideo[] =>
  feed
    .split('<entry>')
    .slice(1)
    .map((entry) => {
      const element = (name: string) => ELEMENTS[name]!.exec(entry)?.[1]?.trim() ?? '';
      const views = /<media:statistics\s[^>]*?\bviews="(\d+)"/.exec(entry)?.[1];
      const link = /<link\s[^>]*?\bhref="([^"]*)"/.exec(entry)?.[1] ?? '';
      return {
        videoId: element('yt:videoId'),
        title: plain(element('title')),
        channel: plain(element('name')),
        published: element('published'),
        views: views === undefined ? null : Number(views),
        short: link.includes('/shorts/'),
      };
    })
    .filter(({ videoId }) => videoId);

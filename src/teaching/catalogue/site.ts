import { CHURCH } from '#/core/church';
import { OUTSIDE_URL, setting } from '#/core/settings';

/** The public video site; a development machine has a stand-in for it, for its pictures and for its short links. */
export const VIDEO_SITE = setting(
  'VIDEO_SITE',
  process.env.EXPO_PUBLIC_VIDEO_SITE,
  OUTSIDE_URL ? `${OUTSIDE_URL}/videos` : 'https://www.youtube.com',
);
const PICTURES = setting(
  'VIDEO_PICTURES',
  process.env.EXPO_PUBLIC_VIDEO_PICTURES,
  OUTSIDE_URL ? VIDEO_SITE : 'https://i.ytimg.com',
);
const SHORT_LINKS = setting(
  'VIDEO_SHORT_LINKS',
  process.env.EXPO_PUBLIC_VIDEO_SHORT_LINKS,
  OUTSIDE_URL ? VIDEO_SITE : 'https://youtube.com',
);
const REGION = setting('VIDEO_REGION', process.env.EXPO_PUBLIC_VIDEO_REGION, 'UG');

/** In English for every phone: the words of a page are read. */
const LANGUAGE = `hl=en&gl=${REGION}&persist_hl=1`;

/** What can be read of the site without an account. */
export const PAGES = {
  tab: (tab: 'videos' | 'shorts' | 'streams') => `/${CHURCH.youtubeHandle}/${tab}?${LANGUAGE}`,
  feed: () => `/feeds/videos.xml?channel_id=${encodeURIComponent(CHURCH.youtubeChannelId)}`,
  playlist: (list: string) => `/playlist?list=${encodeURIComponent(list)}&${LANGUAGE}`,
  playlistFeed: (list: string) => `/feeds/videos.xml?playlist_id=${encodeURIComponent(list)}`,
};

export const pictureOf = (videoId: string, size: 'sddefault' | 'hqdefault'): string =>
  `${PICTURES}/vi/${videoId}/${size}.jpg`;
export const watchUrl = (videoId: string): string => `${VIDEO_SITE}/watch?v=${videoId}`;
export const shortUrl = (videoId: string): string => `${SHORT_LINKS}/shorts/${videoId}`;

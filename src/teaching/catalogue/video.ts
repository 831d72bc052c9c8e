import { CHURCH } from '#/core/church';
import { dotted } from '#/core/format';
import { ago, viewsText } from '#/teaching/catalogue/counts';

/** One video of the church's channel. What the site doesn't say is empty. */
export interface CatalogueVideo {
  videoId: string;
  title: string;
  channel: string;
  /** The site's own words, such as "1.2K views" and "3 days ago". */
  viewsText: string;
  agoText: string;
  /** Such as "12:30". */
  length: string;
  liveNow: boolean;
  upcoming: boolean;
  short: boolean;
  /** Address of a picture. */
  thumb: string;
  /** ISO time. */
  published: string;
  views: number | null;
}

/** A video of which only the id is known. */
export const bareVideo = (videoId: string): CatalogueVideo => ({
  videoId,
  title: '',
  channel: CHURCH.youtubeName,
  viewsText: '',
  agoText: '',
  length: '',
  liveNow: false,
  upcoming: false,
  short: false,
  thumb: '',
  published: '',
  views: null,
});

/** The small line of a card: who, how often seen, how old. */
export function metaLine(video: CatalogueVideo, withChannel = true): string {
  const seen = video.liveNow ? 'Live now' : video.viewsText || viewsText(video.views);
  const old = video.liveNow ? '' : video.agoText || ago(video.published);
  return dotted(withChannel && video.channel, seen, old);
}

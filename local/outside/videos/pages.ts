import { escaped } from '../../html.ts';
import type { Film } from './films.ts';

const CHANNEL = 'Halvo Orvane';
const DAY = 86_400_000;

const count = (number: number, one: string) => `${number} ${one}${number === 1 ? '' : 's'}`;
const age = (days: number) =>
  days >= 30
    ? count(Math.floor(days / 30), 'month')
    : days >= 7
      ? count(Math.floor(days / 7), 'week')
      : count(days, 'day');
const length = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
const views = (film: Film) =>
  `${film.views.toLocaleString('en')} ${film.kind === 'live' ? 'watching' : 'views'}`;

/** A video in each of the forms in which the site's pages carry one. */
const forms = {
  lockup: (film: Film, base: string) => ({
    lockupViewModel: {
      contentId: film.id,
      contentType: 'LOCKUP_CONTENT_TYPE_VIDEO',
      contentImage: {
        thumbnailViewModel: {
          image: { sources: [{ url: `${base}/vi/${film.id}/hqdefault.jpg?small`, width: 480 }] },
          overlays: [{ badge: { text: length(film.seconds) } }],
        },
      },
      metadata: {
        lockupMetadataViewModel: {
          title: { content: film.title },
          metadata: {
            rows: [{ text: { content: views(film) } }, { text: { content: `${age(film.days)} ago` } }],
          },
        },
      },
    },
  }),
  renderer: (film: Film, base: string) => ({
    videoRenderer: {
      videoId: film.id,
      title: { runs: [{ text: film.title }] },
      thumbnail: { thumbnails: [{ url: `${base}/vi/${film.id}/hqdefault.jpg`, width: 480 }] },
      viewCountText: { simpleText: views(film) },
      ...(film.kind === 'live'
        ? { thumbnailOverlays: [{ thumbnailOverlayTimeStatusRenderer: { style: 'LIVE' } }] }
        : {
            lengthText: { simpleText: length(film.seconds) },
            publishedTimeText: { simpleText: `Streamed ${age(film.days)} ago` },
          }),
    },
  }),
  short: (film: Film, base: string) => ({
    shortsLockupViewModel: {
      entityId: `shorts-shelf-item-${film.id}`,
      overlayMetadata: { primaryText: { content: film.title }, secondaryText: { content: views(film) } },
      thumbnail: { sources: [{ url: `${base}/vi/${film.id}/hqdefault.jpg`, width: 480 }] },
    },
  }),
  listed: (film: Film) => ({
    playlistVideoRenderer: {
      videoId: film.id,
      title: { runs: [{ text: film.title }] },
      lengthText: { simpleText: length(film.seconds) },
    },
  }),
};

export function page(films: Film[], form: keyof typeof forms, base: string): string {
  const contents = { items: films.map((film) => forms[form](film, base)) };
  const data = JSON.stringify({ contents }).replace(/</g, '\\u003c');
  return `<!doctype html><title>${CHANNEL}</title><script>var ytInitialData = ${data};</script>`;
}

/** The fifteen newest, as the site's feed tells them. */
export const feed = (
  films: Film[],
  base: string,
  now: number,
): string => `<?xml version="1.0" encoding="UTF-8"?>
<feed xmlns:yt="http://www.youtube.com/xml/schemas/2015" xmlns:media="http://search.yahoo.com/mrss/" xmlns="http://www.w3.org/2005/Atom">
 <title>${CHANNEL}</title>
${films
  .toSorted((a, b) => a.days - b.days)
  .slice(0, 15)
  .map(
    (film) => ` <entry>
  <yt:videoId>${film.id}</yt:videoId>
  <title>${escaped(film.title)}</title>
  <link rel="alternate" href="${base}/${film.kind === 'short' ? 'shorts/' : 'watch?v='}${film.id}"/>
  <author><name>${CHANNEL}</name></author>
  <published>${new Date(now - film.days * DAY).toISOString()}</published>
  <media:group><media:community><media:statistics views="${film.views}"/></media:community></media:group>
 </entry>`,
  )
  .join('\n')}
</feed>`;

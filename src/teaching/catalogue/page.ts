import { bareVideo, type CatalogueVideo } from '#/teaching/catalogue/video';

type Fields = Record<string, unknown>;

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null;
const fields = (value: unknown): Fields => (isObject(value) ? value : {});
const list = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);
const string = (value: unknown): string => (typeof value === 'string' ? value : '');
const inside = (value: unknown, ...path: string[]): unknown =>
  path.reduce<unknown>((found, name) => fields(found)[name], value);

/** The site writes a text in one of three ways. */
function textOf(value: unknown): string {
  const { simpleText, content, runs } = fields(value);
  return (
    string(simpleText) ||
    string(content) ||
    list(runs)
      .map((run) => string(fields(run).text))
      .join('')
  );
}

function stringsIn(value: unknown, depth = 0): string[] {
  if (typeof value === 'string') return [value];
  if (!isObject(value) || depth >= 14) return [];
  return Object.values(value).flatMap((each) => stringsIn(each, depth + 1));
}

function picturesIn(value: unknown, depth = 0): unknown[] {
  if (!isObject(value) || depth > 12) return [];
  const inner = Object.values(value).flatMap((each) => picturesIn(each, depth + 1));
  return [...list(value.sources), ...list(value.thumbnails), ...inner];
}

/** The widest picture's address, without what asks for a smaller size. */
function widest(pictures: unknown[]): string {
  let best: Fields = {};
  for (const picture of pictures.map(fields))
    if (picture.url && (!best.url || Number(picture.width ?? 0) > Number(best.width ?? 0))) best = picture;
  return string(best.url).replace(/\?.*$/s, '').replace(/^\/\//, 'https://');
}

const isLength = (text: string) => /^\d{1,2}:\d\d(:\d\d)?$/.test(text);
const first = (texts: string[], fits: (text: string) => boolean) => texts.find(fits) ?? '';
const isLive = (text: string) => /^live$/i.test(text);

/** A video as lists of old show it. */
function fromRenderer(value: unknown): CatalogueVideo {
  const video = fields(value);
  const overlays = video.thumbnailOverlays;
  const marks = [...stringsIn(overlays), ...stringsIn(video.badges)];
  const upcoming = isObject(video.upcomingEventData);
  // Some pages carry the mark "LIVE" as the name of a field, not as a text.
  const live = marks.some(isLive) || (JSON.stringify(overlays) ?? '').includes('"LIVE"');
  return {
    ...bareVideo(string(video.videoId)),
    title: textOf(video.title),
    viewsText: textOf(video.viewCountText) || textOf(video.shortViewCountText),
    agoText: textOf(video.publishedTimeText),
    length: textOf(video.lengthText) || first(marks, isLength),
    liveNow: live && !upcoming,
    upcoming,
    thumb: widest(list(inside(video, 'thumbnail', 'thumbnails'))),
  };
}

function fromShort(value: unknown): CatalogueVideo {
  const short = fields(value);
  const tapped = inside(short, 'onTap', 'innertubeCommand', 'reelWatchEndpoint', 'videoId');
  return {
    ...bareVideo(string(tapped) || string(short.entityId).replace('shorts-shelf-item-', '')),
    title: textOf(inside(short, 'overlayMetadata', 'primaryText')),
    viewsText: textOf(inside(short, 'overlayMetadata', 'secondaryText')),
    short: true,
    thumb: widest(picturesIn(short.thumbnail)),
  };
}

function fromReel(value: unknown): CatalogueVideo {
  const reel = fields(value);
  return {
    ...bareVideo(string(reel.videoId)),
    title: textOf(reel.headline),
    viewsText: textOf(reel.viewCountText),
    short: true,
    thumb: widest(list(inside(reel, 'thumbnail', 'thumbnails'))),
  };
}

/** The newer form, which also shows playlists and channels. */
function fromLockup(value: unknown): CatalogueVideo | null {
  const { contentId, contentType, contentImage, metadata } = fields(value);
  if (!contentId || (contentType && !string(contentType).includes('VIDEO'))) return null;
  const about = fields(inside(metadata, 'lockupMetadataViewModel'));
  const marks = [...stringsIn(about.metadata), ...stringsIn(contentImage)];
  const words = marks.filter((mark) => mark.length < 40);
  return {
    ...bareVideo(string(contentId)),
    title: textOf(about.title),
    viewsText: first(words, (text) => /\b(views?|watching)\b/i.test(text)),
    agoText: first(words, (text) => /\bago\b|^(streamed|scheduled|premiere)/i.test(text)),
    length: first(marks, isLength),
    liveNow: marks.some(isLive),
    upcoming: marks.some((text) => /^(upcoming|scheduled)/i.test(text)),
    thumb: widest(picturesIn(contentImage)),
  };
}

/** The forms in which the site shows a video; an object has the first of them that it names. */
const FORMS: [name: string, read: (value: unknown) => CatalogueVideo | null][] = [
  ['videoRenderer', fromRenderer],
  ['gridVideoRenderer', fromRenderer],
  ['playlistVideoRenderer', fromRenderer],
  ['playlistPanelVideoRenderer', fromRenderer],
  ['shortsLockupViewModel', fromShort],
  ['reelItemRenderer', fromReel],
  ['lockupViewModel', fromLockup],
];

function collect(value: unknown, found: CatalogueVideo[], depth = 0): void {
  if (!isObject(value) || depth > 40) return;
  const form = Array.isArray(value) ? undefined : FORMS.find(([name]) => value[name]);
  if (!form) {
    for (const each of Object.values(value)) collect(each, found, depth + 1);
    return;
  }
  const video = form[1](value[form[0]]);
  if (video) found.push(video);
}

/** The data that a page carries in a script of its own; null when there is none. */
function dataOf(page: string): unknown {
  const start = /ytInitialData\s*=\s*(?=\{)/.exec(page);
  if (!start) return null;
  const from = start.index + start[0].length;
  const end = /\}\s*;\s*<\/script>/g;
  end.lastIndex = from;
  const stop = end.exec(page);
  try {
    return stop && JSON.parse(page.slice(from, stop.index + 1));
  } catch {
    return null;
  }
}

/** The videos of a channel's or a playlist's page, in its order. */
export function parseChannelPage(page: string): CatalogueVideo[] {
  const data = dataOf(page);
  const found: CatalogueVideo[] = [];
  collect(fields(data).contents || data, found);
  const taken = new Set<string>();
  return found.filter(({ videoId, title }) => {
    if (videoId.length !== 11 || !title || taken.has(videoId)) return false;
    taken.add(videoId);
    return true;
  });
}

import * as v from 'valibot';
import { Spoken } from '#/platform/errors';
import { KIDS_PLAYLIST, VIDEO_SITE } from './settings';

export interface Cartoon {
  videoId: string;
  title: string;
  /** Such as 3:45; empty when the site doesn't say. */
  length: string;
}

// The site writes a video in one of two ways into the data of its page.
const Row = v.pipe(
  v.object({
    playlistVideoRenderer: v.object({
      videoId: v.string(),
      title: v.object({ runs: v.array(v.object({ text: v.string() })) }),
      lengthText: v.optional(v.object({ simpleText: v.string() })),
    }),
  }),
  v.transform(({ playlistVideoRenderer: { videoId, title, lengthText } }) => ({
    videoId,
    title: title.runs.map(({ text }) => text).join(''),
    length: lengthText?.simpleText ?? '',
  })),
);
const Card = v.pipe(
  v.object({
    lockupViewModel: v.object({
      contentId: v.string(),
      contentType: v.pipe(v.string(), v.includes('VIDEO')),
      metadata: v.object({
        lockupMetadataViewModel: v.object({ title: v.object({ content: v.string() }) }),
      }),
      contentImage: v.optional(v.unknown()),
    }),
  }),
  v.transform(({ lockupViewModel: { contentId, metadata, contentImage } }) => ({
    videoId: contentId,
    title: metadata.lockupMetadataViewModel.title.content,
    length: /"((?:\d{1,2}:)?\d{1,2}:\d\d)"/.exec(JSON.stringify(contentImage ?? ''))?.[1] ?? '',
  })),
);
const Video = v.union([Row, Card]);

/** All videos anywhere inside the data, in its order. */
function videosIn(data: unknown): Cartoon[] {
  if (!data || typeof data !== 'object') return [];
  const found = v.safeParse(Video, data);
  return found.success ? [found.output] : Object.values(data).flatMap(videosIn);
}

/** The videos of a playlist's page, without those that can't be watched. */
export function readPage(page: string): Cartoon[] {
  const [, text] = /ytInitialData\s*=\s*(\{[\s\S]*?\})\s*;\s*<\/script>/.exec(page) ?? [];
  let data: unknown;
  try {
    data = JSON.parse(text ?? '');
  } catch {
    return [];
  }
  const seen = new Set<string>();
  return videosIn(data).filter(({ videoId, title }) => {
    const known = seen.has(videoId);
    seen.add(videoId);
    return !known && title && !/^\[(private|deleted) video\]$/i.test(title);
  });
}

let known: Cartoon[] | null = null;

/** The church's cartoons, read once a run of the app. */
export async function readCartoons(): Promise<Cartoon[]> {
  if (known) return known;
  const address = `${VIDEO_SITE}/playlist?list=${encodeURIComponent(KIDS_PLAYLIST)}&hl=en&persist_hl=1`;
  // The site answers a phone's own name with a page of another form.
  const headers = {
    'User-Agent':
      'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0 Safari/537.36',
    'Accept-Language': 'en-US,en;q=0.9',
  };
  const answer = KIDS_PLAYLIST ? await fetch(address, { headers }) : null;
  const cartoons = answer?.ok ? readPage(await answer.text()) : [];
  if (!cartoons.length) throw new Spoken('The cartoons could not load');
  known = cartoons;
  return known;
}

import * as v from 'valibot';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { publicUrl } from '#/core/uploads';
import { files, safeName } from '#/platform/files';
import { within } from '#/platform/waiting';

const HOUR = 3_600_000;
/** A dead network can keep a request for ever. */
const PATIENCE = 10_000;
const FOLDER = publicUrl('bibles', 'notebg/')!;
/** An error page saved in place of a picture is smaller. */
const LEAST = 1000;

export type Tone = 'light' | 'dark';
const item = v.object({
  // It names files on this phone.
  id: v.pipe(
    v.string(),
    v.check((id) => safeName(id) !== null),
  ),
  name: v.fallback(v.string(), ''),
  group: v.fallback(v.string(), ''),
  /** Whether dark or light words are read on it. */
  tone: v.fallback(v.picklist(['light', 'dark']), 'light'),
});
export type Background = v.InferOutput<typeof item>;

const readItems = (list: unknown): Background[] =>
  (Array.isArray(list) ? list : []).flatMap((each) => {
    const read = v.safeParse(item, each);
    return read.success ? [read.output] : [];
  });

/** The pictures to choose from; without a network those of the last time. */
export async function loadBackgrounds(now = Date.now()): Promise<Background[]> {
  try {
    const { items } = await within(PATIENCE, async (signal) => {
      const answer = await fetch(`${FOLDER}index.json?t=${Math.floor(now / HOUR)}`, { signal });
      return answer.ok ? answer.json() : {};
    });
    if (Array.isArray(items)) {
      kv.setJson(KEYS.noteBackgrounds, items);
      return readItems(items);
    }
  } catch {
    // Without an answer the list of the last time serves.
  }
  return readItems(await kv.getJson(KEYS.noteBackgrounds));
}

export const thumbUrl = (id: string): string => `${FOLDER}${encodeURIComponent(id)}-s.jpg`;

const pathOf = (id: string): string | null => safeName(id) && `notebg/${id}.jpg`;
const isJpeg = (bytes: Uint8Array): boolean => bytes.length > LEAST && bytes[0] === 0xff && bytes[1] === 0xd8;

export function isSaved(id: string): boolean {
  const path = pathOf(id);
  return path !== null && files.size(path) > LEAST;
}

/** The picture on this phone, fetched once; null when it can't be had. */
export async function backgroundFile(id: string): Promise<string | null> {
  const path = pathOf(id);
  if (!path) return null;
  await files.ready();
  const has = isSaved(id) || (await files.download(`${FOLDER}${id}.jpg`, path, { check: isJpeg }));
  return has ? files.address(path) : null;
}

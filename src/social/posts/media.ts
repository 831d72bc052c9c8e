import { Spoken } from '#/platform/errors';
import { type PickOptions, pickPhotos, resizePhoto } from '#/platform/photos';

export const MAX_POST_MB = 50;
export const MAX_POST_SECONDS = 180;
const MEGABYTE = 1_048_576;
const WIDEST = 1600;

/** A picture or video that is ready to be sent. */
export interface PickedMedia {
  kind: 'image' | 'video';
  uri: string;
  w: number | null;
  h: number | null;
  /** The length of a video. */
  seconds?: number;
  type: string;
  ext: string;
}

/** Why a video can't be posted; null when it can. */
export function videoProblem(seconds: number, bytes: number): string | null {
  if (seconds > MAX_POST_SECONDS) return 'Videos can be up to 3 minutes long.';
  if (bytes === 0) return 'This video is empty. Choose another one.';
  if (bytes <= MAX_POST_MB * MEGABYTE) return null;
  const size = Math.round(bytes / MEGABYTE);
  return `This video is ${size} MB. Videos can be up to ${MAX_POST_MB} MB. Try a shorter clip.`;
}

/** Null when the member cancels; fails with a sentence to show. */
export async function pickPostMedia(
  kind: PickedMedia['kind'],
  camera: PickOptions['camera'],
): Promise<PickedMedia | null> {
  const [picked] =
    (await pickPhotos({
      kind: kind === 'image' ? 'photo' : 'video',
      camera,
      maxSeconds: MAX_POST_SECONDS,
    })) ?? [];
  if (!picked) return null;
  if (kind === 'image') {
    const { uri, width, height } = await resizePhoto(picked.uri, { width: WIDEST, quality: 0.82 });
    return { kind, uri, w: width, h: height, type: 'image/jpeg', ext: 'jpg' };
  }
  const seconds = Math.round(picked.seconds ?? 0);
  const problem = videoProblem(seconds, picked.size);
  if (problem) throw new Spoken(problem);
  const type = picked.mime || 'video/mp4';
  return {
    kind,
    uri: picked.uri,
    w: picked.width ?? null,
    h: picked.height ?? null,
    seconds: Math.max(1, seconds),
    type,
    ext: type.includes('quicktime') ? 'mov' : 'mp4',
  };
}

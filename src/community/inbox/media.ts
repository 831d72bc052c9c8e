import { objectPath, upload } from '#/core/uploads';
import { type Picked, resizePhoto } from '#/platform/photos';
import type { Draft, Skipped } from '#/social/composer/draft';
import type { MessagePayload } from '#/social/message';
import { describeAsset } from '#/social/people/messages';
import { videoProblem } from '#/social/posts/media';

/** A picture, GIF or film for a conversation of the feed. */
export function feedDraft(asset: Picked): Draft | Skipped {
  const { kind, ext, type, body } = describeAsset(asset);
  const problem = kind === 'video' ? videoProblem(0, asset.size) : null;
  if (problem) return { skipped: problem };
  const word = kind === 'video' ? 'video' : ext === 'gif' ? 'GIF' : 'picture';
  const file = { uri: asset.uri, mime: type, extension: ext, shrink: ext === 'jpg' };
  return { payload: { kind, body }, file, word };
}

/** The feed's messages keep their files beside its posts. */
export async function storeFeedDraft(me: string, { payload, file }: Draft): Promise<MessagePayload> {
  const { uri, mime, extension, shrink } = file!;
  const made = shrink ? await resizePhoto(uri, { width: 1600, quality: 0.85 }) : { uri };
  const media_path = await upload('posts', objectPath(me, extension, 'm-'), made.uri, mime);
  return { ...payload, media_path };
}

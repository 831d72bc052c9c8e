import { objectPath, upload } from '#/core/uploads';
import { removePicked } from '#/platform/files';
import { resizePhoto } from '#/platform/photos';
import type { Draft } from '#/social/composer/draft';
import type { MessagePayload } from '#/social/message';

const WIDEST = 1600;

/** Stores the draft's file and gives the message that names it. Members pay for data, so pictures go smaller. */
export async function storeDraft(userId: string, { payload, file }: Draft): Promise<MessagePayload> {
  if (!file) return payload;
  const { uri, mime, extension, shrink } = file;
  const [bucket, column] =
    payload.kind === 'voice' ? ['voice-notes', 'audio_path'] : ['chat-media', 'media_path'];
  const path = objectPath(userId, extension);
  if (!shrink) return { ...payload, [column]: await upload(bucket, path, uri, mime) };
  const small = await resizePhoto(uri, { width: WIDEST, quality: 0.8 });
  try {
    await upload(bucket, path, small.uri, mime);
  } finally {
    removePicked(small.uri);
  }
  return { ...payload, [column]: path, media_w: small.width, media_h: small.height };
}

import { backend, done } from '#/core/backend';
import { uuid } from '#/core/ids';
import { SUPABASE_URL } from '#/core/settings';
import { type PickOptions, pickPhotos, resizePhoto } from '#/platform/photos';
import { contentOf } from '#/platform/stored';

/** Address of an object in a public bucket. */
export const publicUrl = (bucket: string, path: string | null | undefined): string | null =>
  path ? `${SUPABASE_URL}/storage/v1/object/public/${bucket}/${path}` : null;

export const avatarUrl = (path: string | null | undefined): string | null => publicUrl('avatars', path);

/** A new place in a member's own folder. The buckets are public, so a part of it can't be guessed. */
export const objectPath = (userId: string, extension: string, prefix = ''): string =>
  `${userId}/${uuid()}/${prefix}${Date.now()}.${extension}`;

/** A square photo, small enough to send; null when the member cancels. */
export async function pickAvatar(camera?: PickOptions['camera']): Promise<string | null> {
  const picked = await pickPhotos({ kind: 'photo', aspect: [1, 1], camera, front: true });
  if (!picked?.[0]) return null;
  return (await resizePhoto(picked[0].uri, { width: 480, quality: 0.8 })).uri;
}

/** Stores a file of the phone. A path that is taken is an error: nothing is ever replaced. */
export async function upload(
  bucket: string,
  path: string,
  uri: string,
  contentType: string,
): Promise<string> {
  done(
    await backend()
      .storage.from(bucket)
      .upload(path, await contentOf(uri, contentType), { contentType, upsert: false }),
  );
  return path;
}

/** Makes a photo the member's picture. Call `refreshAccount` afterwards. */
export async function uploadAvatar(userId: string, uri: string): Promise<string> {
  const path = await upload('avatars', `${userId}/${Date.now()}.jpg`, uri, 'image/jpeg');
  done(await backend().from('profiles').update({ avatar_path: path }).eq('id', userId));
  return path;
}

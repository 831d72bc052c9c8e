import { backend, done } from '#/core/backend';
import { upload } from '#/core/uploads';
import { pickPhotos, resizePhoto } from '#/platform/photos';

/** A picture for the head of the member's page; null when cancelled. */
export async function pickCover(): Promise<string | null> {
  const [picked] = (await pickPhotos({ kind: 'photo', aspect: [16, 9] })) ?? [];
  return picked ? (await resizePhoto(picked.uri, { width: 1280, quality: 0.8 })).uri : null;
}

/** Makes a picture the member's cover. Call `refreshAccount` afterwards. */
export async function uploadCover(uid: string, uri: string): Promise<string> {
  const cover_path = await upload('avatars', `${uid}/cover-${Date.now()}.jpg`, uri, 'image/jpeg');
  done(await backend().from('profiles').update({ cover_path }).eq('id', uid));
  return cover_path;
}

import { shortId } from '#/core/ids';
import type { Attachment, Photo } from '#/notes/note';
import { Spoken } from '#/platform/errors';
import { files, removePicked } from '#/platform/files';
import { pickPhotos, resizePhoto } from '#/platform/photos';

const WIDEST = 1800;
const MOST = 6;

/** Only the name counts: a note that came from another phone brings that phone's address along. */
const pathOf = (uri: string): string | null => {
  const name = uri.split('/').at(-1) ?? '';
  return /^[\w-]+\.\w+$/.test(name) ? `notes/${name}` : null;
};

/** Copies a file to the notes; gives its address there. */
export async function keepFile(source: string, extension: string): Promise<string> {
  const path = `notes/${Date.now().toString(36)}${shortId(4)}.${extension}`;
  await files.copy(source, path);
  return path;
}

/** What pictures and players take; null when the file is on another phone. */
export async function fileAddress(uri: string): Promise<string | null> {
  const path = pathOf(uri);
  await files.ready();
  return path && files.address(path);
}

export async function dropFile(uri: string): Promise<void> {
  const path = pathOf(uri);
  if (path) await files.remove(path);
}

/** Own copies of a note's files, so that neither note can take them from the other. What can't be copied is left out. */
export async function copyFiles(attachments: readonly Attachment[]): Promise<Attachment[]> {
  const copies: Attachment[] = [];
  for (const each of attachments) {
    const address = await fileAddress(each.uri);
    const extension = /\w+$/.exec(each.uri)?.[0] ?? '';
    const uri = address && (await keepFile(address, extension).catch(() => null));
    if (uri) copies.push({ ...each, uri });
  }
  return copies;
}

/**
 * Pictures from the library or the camera, ready for a note; none when the member thinks better of it. `onPicked` runs
 * before they are made ready, which takes a while.
 */
export async function addPictures(camera: boolean, onPicked: () => void): Promise<Photo[]> {
  const picked = await pickPhotos({ kind: 'photo', camera: camera && 'note', many: !camera, max: MOST });
  const photos: Photo[] = [];
  if (picked) onPicked();
  try {
    for (const { uri } of picked ?? []) {
      const { uri: small, width, height } = await resizePhoto(uri, { width: WIDEST, quality: 0.85 });
      photos.push({ type: 'image', uri: await keepFile(small, 'jpg'), w: width, h: height, at: Date.now() });
      removePicked(small);
    }
  } catch {
    // All of them or none: nobody would find the others' files again.
    for (const { uri } of photos) void dropFile(uri);
    throw new Error('A picture could not be prepared');
  }
  return photos;
}

/** Why pictures could not be added, in a sentence. */
export const pictureError = (error: unknown, camera: boolean): string =>
  camera && error instanceof Spoken
    ? 'Allow the camera in your phone settings.'
    : 'The picture could not be added.';

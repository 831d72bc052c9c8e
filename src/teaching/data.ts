import { backend, done, everyRow } from '#/core/backend';
import { plainError } from '#/core/errors';
import { addOnce } from '#/core/once';
import { hasBackend } from '#/core/settings';
import { publicUrl, upload } from '#/core/uploads';
import { pushFor } from '#/notices/push';
import { Spoken } from '#/platform/errors';
import { secondsOf } from '#/platform/length';
import { resizePhoto } from '#/platform/photos';
import type { NewTeaching, TeachingKind } from '#/teaching/library/draft';

/** An audio message, a podcast episode, a book or sermon notes, uploaded by a leader. */
export interface TeachingRow {
  id: string;
  kind: string;
  title: string;
  /** The speaker, or the author of a book. */
  speaker: string | null;
  description: string | null;
  file_path: string;
  cover_path: string | null;
  created_at: string;
  seconds: number | null;
}

export const fileOf = ({ file_path }: Pick<TeachingRow, 'file_path'>): string =>
  publicUrl('teachings', file_path) ?? '';
export const coverOf = ({ cover_path }: Pick<TeachingRow, 'cover_path'>): string | null =>
  publicUrl('teachings', cover_path);

export const readTeachings = async (kind: TeachingKind): Promise<TeachingRow[]> =>
  hasBackend
    ? everyRow((from, to) =>
        backend()
          .from('teachings')
          .select('*')
          .eq('kind', kind)
          .order('created_at', { ascending: false })
          .order('id')
          .range(from, to),
      )
    : [];

/** Leaves a phone's photo as wide as it is: small print has to be read. */
const PAGE = 4096;

/** Stores the files and then the row; members learn of it by a notice. */
export async function addTeaching({ file, cover, ...row }: NewTeaching): Promise<void> {
  const keep = async ({ uri, mime, extension }: NewTeaching['file'], folder: string) => {
    // A photo tells where it was taken, until it is drawn anew. One that can't be drawn is sent as it is.
    const own =
      mime === 'image/jpeg'
        ? await resizePhoto(uri, { width: PAGE, quality: 0.9 }).catch(() => ({ uri }))
        : { uri };
    return upload('teachings', `${folder}/${Date.now()}.${extension}`, own.uri, mime);
  };
  try {
    const recorded = row.kind === 'audio' || row.kind === 'podcast';
    const seconds = recorded ? await secondsOf(file.uri) : null;
    const file_path = await keep(file, row.kind);
    const cover_path = cover && (await keep(cover, 'covers'));
    const teaching = { ...row, file_path, cover_path, seconds };
    pushFor({ teaching: await addOnce('teachings', teaching, { ...row, file, cover }) });
  } catch (error) {
    const why = (error as Partial<Error> | undefined)?.message && plainError(error);
    throw new Spoken(why ? `Could not add it: ${why}` : 'Could not add it. Try again.');
  }
}

/** Deletes the row, and then its files, which nobody finds any more. */
export async function removeTeaching({ id, file_path, cover_path }: TeachingRow): Promise<void> {
  done(await backend().from('teachings').delete().eq('id', id));
  const paths = cover_path ? [file_path, cover_path] : [file_path];
  await backend().storage.from('teachings').remove(paths);
}

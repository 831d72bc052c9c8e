import { changeKept, readKept, useKept } from '#/core/kept';
import { phone } from '#/core/keys';
import { createStore } from '#/core/store';
import { Spoken } from '#/platform/errors';
import { files } from '#/platform/files';
import { fileOf, type TeachingRow } from '#/teaching/data';

export interface OfflineCopy {
  /** Below the app's own folder. */
  path: string;
  title: string;
  bytes: number;
}

/** The teachings saved on this phone, by their ids. */
export const useOffline = (): Record<string, OfflineCopy> => useKept(phone.offlineTeachings)[0];

export const pathOf = ({ id, file_path }: Pick<TeachingRow, 'id' | 'file_path'>): string =>
  `teachings/${id}.${/\.([a-z0-9]{2,4})$/i.exec(file_path)?.[1] ?? 'mp3'}`;

/** How far each running download has come: two controls of one teaching show the same. */
const running = createStore<Record<string, number | undefined>>({});
const at = (id: string, share: number | undefined) => running.set((all) => ({ ...all, [id]: share }));
export const useSaving = (id: string): number | undefined => running.use((all) => all[id]);

export async function saveOffline(item: TeachingRow): Promise<void> {
  const { id, title } = item;
  if (running.get()[id] !== undefined) return;
  at(id, 0);
  try {
    const path = pathOf(item);
    if (!(await files.download(fileOf(item), path, { onProgress: (share) => at(id, share) })))
      throw new Spoken('The download didn’t finish. Try again on Wi-Fi.');
    const copy = { path, title, bytes: files.size(path) };
    await changeKept(phone.offlineTeachings, (saved) => ({ ...saved, [id]: copy }));
  } finally {
    at(id, undefined);
  }
}

export async function removeOffline(id: string): Promise<void> {
  let path: string | undefined;
  await changeKept(phone.offlineTeachings, ({ [id]: copy, ...rest }) => {
    path = copy?.path;
    return rest;
  });
  if (path) await files.remove(path);
}

/** What a player takes: the saved copy, or the address of the stream. */
export async function sourceOf(item: TeachingRow): Promise<string> {
  const saved = await readKept(phone.offlineTeachings);
  const path = saved.state === 'read' ? saved.value[item.id]?.path : undefined;
  await files.ready();
  return (path && (await files.address(path))) || fileOf(item);
}

/** "1.3 MB", in decimal units. */
export const sizeText = (bytes: number): string =>
  bytes > 1e6 ? `${(bytes / 1e6).toFixed(1)} MB` : `${Math.max(1, Math.round(bytes / 1000))} KB`;

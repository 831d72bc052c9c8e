import { Spoken } from '#/platform/errors';
import { files } from '#/platform/files';
import { folders } from '#/platform/folders';
import { store } from '#/platform/kv';
import { mimeOf } from '#/platform/mime';

const KEY = 'save-folder-v1';
let count = 0;

/** A name that any folder takes; the end survives, and with it the ending. */
function savedName(url: string, name?: string): string {
  const last = (url.split('?')[0] ?? '').split('/').at(-1);
  return (name || last || 'file').replace(/[^A-Za-z0-9_. -]+/g, '_').slice(-80);
}

async function chosenFolder(fresh: boolean): Promise<string | null> {
  const kept = fresh ? null : await store.get(KEY).catch(() => null);
  if (kept) return kept;
  const picked = await folders.pick();
  if (picked) await store.set(KEY, picked).catch(() => {});
  return picked;
}

/**
 * Copies a file from the network into the folder that the member chose once, and asks again when that folder
 * no longer works. Answers or rejects with a sentence to show.
 */
export async function saveToPhone(url: string, name?: string): Promise<string> {
  const full = savedName(url, name);
  // Two saves of one name run beside each other, so each has a file of its own.
  count += 1;
  const copy = `saving/${Date.now()}-${count}`;
  if (!(await files.download(url, copy, { place: 'cache' })))
    throw new Spoken('Could not download it. Check your internet and try again.');
  try {
    return await keep((await files.address(copy, 'cache'))!, full);
  } finally {
    await files.remove(copy, 'cache');
  }
}

/** Puts the file into the folder; the answer is a sentence to show. */
async function keep(address: string, full: string): Promise<string> {
  for (const fresh of [false, true]) {
    try {
      const folder = await chosenFolder(fresh);
      if (!folder) return 'Not saved.';
      await folders.write(folder, full, mimeOf(full), address);
      return 'Saved to your phone.';
    } catch (error) {
      if (fresh && /cancel/i.test(String(error))) return 'Not saved.';
    }
  }
  throw new Spoken('Could not save it. Choose a folder like Download and try again.');
}

import { backend, backendNow } from '#/core/backend';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { Spoken } from '#/platform/errors';
import { store } from '#/platform/kv';

/** A row for each member who asked here to be deleted: when that was, or that it is done. */
const ROWS = `${KEYS.deletions}/`;
const DONE = 'done';
/** No deletion is still under way after so long. */
const LONGEST = 600_000;

/** Before the backend is asked: its answer may get lost, or come when the app has ended. */
export const willBeDeleted = (id: string): Promise<void> =>
  store.set(ROWS + id, String(backendNow())).catch(() => {
    throw new Spoken('This phone can’t keep your notes right now. Free up some space and try again.');
  });

export const wasDeleted = (id: string): Promise<void> => kv.setText(ROWS + id, DONE);

/** Null without an answer. */
export const accountGone = async (id: string): Promise<boolean | null> =>
  (await backend().rpc('account_gone', { member: id })).data;

/** What became of a deletion that wasn't heard to succeed. Without an answer the next who asks tries again. */
async function isGone(id: string, since: number): Promise<boolean> {
  const gone = await accountGone(id);
  if (gone) await wasDeleted(id);
  if (gone === false && backendNow() - since > LONGEST) await kv.remove(ROWS + id);
  return gone === true;
}

/**
 * The members who deleted their accounts on this phone, but for the one who is still signed in. What they wrote here is
 * nobody's any more, as if a guest had written it. May wait for the network; rejects when the phone can't read.
 */
export async function deletedMembers(signedIn: string | null): Promise<string[]> {
  const ids: string[] = [];
  for (const [key, text] of await store.under(ROWS)) {
    const id = key.slice(ROWS.length);
    if (id !== signedIn && (text === DONE || (await isGone(id, Number(text))))) ids.push(id);
  }
  return ids;
}

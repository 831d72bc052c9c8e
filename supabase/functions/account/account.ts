import * as v from 'valibot';
import { json } from '../_shared/answers.ts';
import { body, type Context, type Handler } from '../_shared/serve.ts';

/** Where members keep files, each in a folder named by their id. */
const BUCKETS = ['avatars', 'posts', 'chat-media', 'voice-notes', 'reports'];
const PAGE = 100;

const FAILED = 'Your account could not be deleted completely. Try again in a moment.';

/** Removes all files in a folder and the folders in it. */
async function empty(db: Context['db'], bucket: string, folder: string): Promise<void> {
  const files = db.storage.from(bucket);
  for (;;) {
    const { data, error } = await files.list(folder, { limit: PAGE });
    if (error) throw error;
    if (!data.length) return;
    // The storage lists folders as entries without an id.
    for (const { name } of data.filter(({ id }) => !id)) await empty(db, bucket, `${folder}/${name}`);
    const paths = data.filter(({ id }) => id).map(({ name }) => `${folder}/${name}`);
    if (!paths.length) return;
    const removed = await files.remove(paths);
    if (removed.error) throw removed.error;
    // The storage removed nothing and reported no error: another round would find the same files.
    if (!removed.data.length) throw new Error(`Files of ${bucket} stay`);
  }
}

/** Files first, the account last: whatever fails on the way can be done again. */
async function remove(context: Context, id: string): Promise<void> {
  for (const bucket of BUCKETS) await empty(context.db, bucket, id);
  const { db } = context;
  const done = await Promise.all([
    db.from('private_prayers').delete().eq('user_id', id),
    // The church's books keep the sums, without the giver.
    db.from('gifts').update({ name: null, email: null, phone: null, link: null }).eq('user_id', id),
    // These name the member in a text, so they don't go by themselves.
    db.from('meeting_removed').delete().eq('identity', id),
    db.from('push_announced').delete().like('subject', `%${id}%`),
  ]);
  const failed = done.find(({ error }) => error);
  if (failed) throw failed.error;
  // All other rows of the member go with it.
  const { error } = await db.auth.admin.deleteUser(id);
  if (error) throw error;
}

const Asked = v.object({ action: v.literal('delete'), confirm: v.literal('DELETE') });

/** Deletes the account of whoever asks. The app shows `error` only beside a successful status. */
export const account: Handler = async (request, context) => {
  const asked = v.safeParse(Asked, await body(request, v.looseObject({})));
  if (!asked.success) return json({ error: 'Type DELETE to confirm.' });
  const { id } = await context.member();
  try {
    await remove(context, id);
  } catch (error) {
    console.error(error);
    return json({ error: FAILED });
  }
  return json({ ok: true });
};

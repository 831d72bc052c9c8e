import { backend, done, doneOnce, everyRow } from '#/core/backend';
import type { Database } from '#/core/database';
import { clip } from '#/core/format';
import { uuid } from '#/core/ids';
import { LENGTHS } from '#/core/lengths';
import { addOnce } from '#/core/once';
import { objectPath, upload } from '#/core/uploads';
import { pushFor } from '#/notices/push';
import type { Draft } from '#/social/composer/draft';

export type PostComment = Database['public']['Functions']['post_comments_of']['Returns'][number];

/** All comments of a post with their authors, the first first. */
export const commentsOf = (p: string): Promise<PostComment[]> =>
  everyRow((from, to) =>
    backend().rpc('post_comments_of', { p }).order('created_at').order('id').range(from, to),
  );

/** A comment, or an answer below the root comment of a thread; gives its id. */
export async function addReply(post_id: string, body: string, root?: string | null): Promise<string> {
  const row = { post_id, body: clip(body.trim(), LENGTHS.post_comments.body), reply_to: root ?? null };
  const id = await addOnce('post_comments', row);
  pushFor({ comment_id: id });
  return id;
}

/** Files that have arrived, by their comment: one that is sent again doesn't take them along once more. */
const arrived = new Map<string, string>();

/** A picture or a recording. With the id that it was kept under it stands there once, however often it is sent. */
export async function addMediaComment(post_id: string, uid: string, { payload, file }: Draft): Promise<void> {
  const { id = uuid(), kind, seconds = null, reply_to = null, body } = payload;
  const voice = kind === 'voice';
  const { uri, mime, extension } = file!;
  const media_path =
    arrived.get(id) ??
    (await upload(voice ? 'voice-notes' : 'posts', objectPath(uid, extension, 'c-'), uri, mime));
  arrived.set(id, media_path);
  const words =
    clip(body?.trim() ?? '', LENGTHS.post_comments.body) || (voice ? '🎤 Voice comment' : '📷 Picture');
  const row = { id, post_id, kind, media_path, seconds, reply_to, body: words };
  doneOnce(await backend().from('post_comments').insert(row));
  arrived.delete(id);
}

export async function removeComment(id: string): Promise<void> {
  done(await backend().from('post_comments').delete().eq('id', id));
}

export async function heartComment(comment_id: string, on: boolean): Promise<void> {
  const hearts = backend().from('post_comment_likes');
  doneOnce(await (on ? hearts.insert({ comment_id }) : hearts.delete().eq('comment_id', comment_id)));
}

import { backend, done, doneOnce, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { clip } from '#/core/format';
import { addOnce } from '#/core/once';
import { objectPath, upload } from '#/core/uploads';
import { pushFor } from '#/notices/push';

export type PostComment = Database['public']['Functions']['post_comments_of']['Returns'][number];

/** All comments of a post with their authors, the first first. */
export const commentsOf = async (p: string): Promise<PostComment[]> =>
  rows(await backend().rpc('post_comments_of', { p }));

/** A comment, or an answer below the root comment of a thread; gives its id. */
export async function addReply(post_id: string, body: string, root?: string | null): Promise<string> {
  const row = { post_id, body: clip(body.trim(), 500), reply_to: root ?? null };
  const id = await addOnce('post_comments', row);
  pushFor({ comment_id: id });
  return id;
}

export interface MediaComment {
  kind: 'image' | 'voice';
  uri: string;
  /** Of a recording: not every browser makes the same kind. */
  mime?: string;
  seconds?: number;
  replyTo?: string | null;
  body?: string;
  gif?: boolean;
}

export async function addMediaComment(
  post_id: string,
  uid: string,
  { kind, uri, mime, seconds, replyTo, body, gif }: MediaComment,
): Promise<void> {
  const voice = kind === 'voice';
  const [bucket, ext, type] = voice
    ? ['voice-notes', 'm4a', mime ?? 'audio/mp4']
    : ['posts', gif ? 'gif' : 'jpg', gif ? 'image/gif' : 'image/jpeg'];
  const media_path = await upload(bucket!, objectPath(uid, ext!, 'c-'), uri, type!);
  const words = clip(body?.trim() ?? '', 500) || (voice ? '🎤 Voice comment' : '📷 Picture');
  const row = { post_id, kind, media_path, seconds: seconds || null, reply_to: replyTo ?? null, body: words };
  done(await backend().from('post_comments').insert(row));
}

export async function removeComment(id: string): Promise<void> {
  done(await backend().from('post_comments').delete().eq('id', id));
}

export async function heartComment(comment_id: string, on: boolean): Promise<void> {
  const hearts = backend().from('post_comment_likes');
  doneOnce(await (on ? hearts.insert({ comment_id }) : hearts.delete().eq('comment_id', comment_id)));
}

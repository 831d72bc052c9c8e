import { fileName } from '#/community/share/shareTexts';
import { backend, done, rows } from '#/core/backend';
import { plainError } from '#/core/errors';
import { firstName } from '#/core/format';
import { saveToPhone } from '#/platform/save';
import type { FeedPost } from '#/social/posts/data';
import { postUrl } from '#/social/posts/mediaUrls';

async function allowsDownloads(author: string): Promise<boolean> {
  const card = backend().from('member_cards').select('allow_downloads').eq('id', author).limit(1);
  return rows(await card)[0]?.allow_downloads !== false;
}

/** Copies a post's file to the phone, when its author lets others do so. Says what became of it. */
export async function savePost(
  post: Pick<FeedPost, 'id' | 'user_id' | 'name' | 'media_path'>,
  me: string,
  say: (text: string) => void,
): Promise<void> {
  // An author whose choice can't be read hasn't refused.
  if (post.user_id !== me && !(await allowsDownloads(post.user_id).catch(() => true))) {
    say(`${firstName(post.name, 'The author')} turned off downloads`);
    return;
  }
  say('Saving…');
  await saveToPhone(postUrl(post.media_path)!, fileName(post)).then(say, (error) => say(plainError(error)));
}

/** Tells the church's leaders of a post; they get to see its words. */
export async function reportPost({ id, user_id, kind, caption, created_at }: FeedPost): Promise<void> {
  const last_messages = [{ id, kind, body: caption, at: created_at }];
  done(await backend().from('chat_reports').insert({ reported: user_id, reason: 'post', last_messages }));
}

import type { Draft } from '#/social/composer/draft';
import { dropUnsent, keepUnsent, readyAgain, showUnsent, type Unsent } from '#/social/composer/unsent';
import { addMediaComment } from '#/social/posts/comments';

/** Under which the pictures and recordings below a post are kept that did not go out. */
export const roomOf = (post: string): string => `comments:${post}`;

export async function sendKept(post: string, me: string, kept: Unsent): Promise<void> {
  await addMediaComment(post, me, await readyAgain(kept));
  await dropUnsent([kept]);
}

/** For the member to send or delete. */
export const keepMedia = (post: string, me: string, draft: Draft): Promise<unknown> =>
  keepUnsent(me, roomOf(post), draft);

/** Keeps a picture or a recording at once, and answers what sends it in its turn; what fails can be sent again. */
export function readyMedia(post: string, me: string, draft: Draft): () => Promise<void> {
  const keeping = keepUnsent(me, roomOf(post), draft, true);
  return async () => {
    const kept = (await keeping)!;
    try {
      await sendKept(post, me, kept);
    } catch (error) {
      showUnsent([kept]);
      throw error;
    }
  };
}

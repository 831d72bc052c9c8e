import { useCallback, useEffect, useRef, useState } from 'react';
import { type CommentRule, commentRule } from '#/community/comments/data';
import { useLatest } from '#/core/async';
import { choose, useChosen } from '#/core/choices';
import { plainError } from '#/core/errors';
import { dropArrived } from '#/social/composer/unsent';
import { commentsOf, heartComment, type PostComment, removeComment } from '#/social/posts/comments';

const heartOf = (comment: string) => `heart ${comment}`;
const withHeart = (comment: PostComment, hearted: boolean): PostComment => ({
  ...comment,
  hearted,
  hearts: Number(comment.hearts) + Number(hearted) - Number(comment.hearted),
});

/** A comment as the member sees it: their heart shows before it is stored. */
export const useHearted = (comment: PostComment): PostComment =>
  withHeart(comment, useChosen(heartOf(comment.id), comment.hearted));

/** The comments of a post, and who may write one. */
export function useComments(post: { id: string; user_id: string }, onCount?: (count: number) => void) {
  const [comments, setComments] = useState<PostComment[] | null>(null);
  const [error, setError] = useState('');
  const [rule, setRule] = useState<CommentRule>('everyone');
  const count = useRef(onCount);
  count.current = onCount;
  const [latest, latestRule] = [useLatest(), useLatest()];

  const reload = useCallback(() => {
    const show = (found: PostComment[]) => {
      setComments(found);
      setError('');
      count.current?.(found.length);
      // One that arrived while the app was being closed doesn't wait any more.
      for (const { id, kind } of found) if (kind !== 'text') dropArrived(id);
    };
    latest(commentsOf(post.id), show, (failure) => setError(plainError(failure)));
  }, [post.id]);
  useEffect(reload, [reload]);
  useEffect(() => latestRule(commentRule(post.user_id), setRule), [post.user_id]);

  return {
    comments,
    /** Why they could not be read. */
    error,
    rule,
    reload,
    heart({ id }: PostComment, on: boolean): Promise<void> {
      return choose(heartOf(id), on, async (hearted) => {
        await heartComment(id, hearted);
        setComments((all) => all?.map((one) => (one.id === id ? withHeart(one, hearted) : one)) ?? null);
      });
    },
    remove: ({ id }: PostComment) => removeComment(id).finally(reload),
  };
}

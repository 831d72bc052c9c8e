import { useCallback, useEffect, useRef, useState } from 'react';
import { type CommentRule, commentRule } from '#/community/comments/data';
import { quietly, useLatest } from '#/core/async';
import { plainError } from '#/core/errors';
import { commentsOf, heartComment, type PostComment, removeComment } from '#/social/posts/comments';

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
    heart({ id, hearted }: PostComment) {
      const flip = (one: PostComment) =>
        one.id === id ? { ...one, hearted: !hearted, hearts: Number(one.hearts) + (hearted ? -1 : 1) } : one;
      setComments((all) => all?.map(flip) ?? null);
      quietly(() => heartComment(id, !hearted));
    },
    remove: ({ id }: PostComment) => removeComment(id).finally(reload),
  };
}

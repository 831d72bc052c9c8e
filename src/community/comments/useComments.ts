import { useCallback, useEffect, useRef, useState } from 'react';
import { type CommentRule, commentRule } from '#/community/comments/data';
import { useLatest } from '#/core/async';
import { plainError } from '#/core/errors';
import { dropArrived } from '#/social/composer/unsent';
import { commentsOf, heartComment, type PostComment, removeComment } from '#/social/posts/comments';

const withOne = (all: PostComment[], one: PostComment) =>
  all.map((each) => (each.id === one.id ? one : each));

/** The comments of a post, and who may write one. */
export function useComments(post: { id: string; user_id: string }, onCount?: (count: number) => void) {
  const [comments, setComments] = useState<PostComment[] | null>(null);
  const [error, setError] = useState('');
  const [rule, setRule] = useState<CommentRule>('everyone');
  /** As the backend has them: a heart shows before it is stored. */
  const stored = useRef<PostComment[]>([]);
  const count = useRef(onCount);
  count.current = onCount;
  const [latest, latestRule] = [useLatest(), useLatest()];

  const reload = useCallback(() => {
    const show = (found: PostComment[]) => {
      stored.current = found;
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
    heart(comment: PostComment, fail: (why: string) => void) {
      const { id, hearted, hearts } = comment;
      const now = { ...comment, hearted: !hearted, hearts: Number(hearts) + (hearted ? -1 : 1) };
      setComments((all) => all && withOne(all, now));
      heartComment(id, !hearted).then(
        () => {
          stored.current = withOne(stored.current, now);
        },
        (failure) => {
          const before = stored.current.find((one) => one.id === id);
          setComments((all) => all && withOne(all, before ?? comment));
          fail(plainError(failure));
        },
      );
    },
    remove: ({ id }: PostComment) => removeComment(id).finally(reload),
  };
}

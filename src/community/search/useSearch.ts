import { useCallback, useEffect, useState } from 'react';
import { type FeedItem, withExtras } from '#/community/feed/post';
import { accountNow } from '#/core/account';
import { useLatest } from '#/core/async';
import { plainError } from '#/core/errors';
import { Spoken } from '#/platform/errors';
import { type Found, search } from '#/social/people/find';
import { extras } from '#/social/posts/data';

const PAUSE = 400;

export interface Result extends Omit<Found, 'posts'> {
  posts: FeedItem[];
  /** What was searched for: the field may hold something else by now. */
  words: string;
}

async function find(query: string): Promise<Result> {
  if (!accountNow()) throw new Spoken('Sign in to search the church family.');
  const found = await search(query);
  const more = await extras(found.posts.map(({ id }) => id)).catch(() => ({}));
  return { ...found, posts: withExtras(found.posts, more), words: query };
}

/** Searches when the typing pauses. Only the newest query's answer counts. */
export function useSearch(query: string) {
  const [state, setState] = useState<{ result: Result | null; loading: boolean; error: string }>({
    result: null,
    loading: false,
    error: '',
  });
  const latest = useLatest();
  const words = query.trim();
  const run = useCallback(() => {
    setState((now) => ({ ...now, loading: true, error: '' }));
    latest(
      find(words),
      (result) => setState({ result, loading: false, error: '' }),
      (error) => setState((now) => ({ ...now, loading: false, error: plainError(error) })),
    );
  }, [words]);
  useEffect(() => {
    if (!words) {
      // Drops the answer to a search that is still on its way.
      latest(Promise.resolve(), () => {});
      setState({ result: null, loading: false, error: '' });
      return;
    }
    const timer = setTimeout(run, PAUSE);
    return () => clearTimeout(timer);
  }, [words]);
  return { ...state, again: run };
}

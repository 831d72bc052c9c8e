import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { forgetMarks } from '#/community/feed/marks';
import type { Mode } from '#/community/feed/modes';
import { appended, type FeedItem, withExtras } from '#/community/feed/post';
import { pause } from '#/platform/waiting';
import { extras, type FeedPage, feed2 } from '#/social/posts/data';

const PAGE = 8;
const GRID = 40;
/** A church that has just begun to post may answer with nothing at first. */
const WAITS = [900, 1800, 2700];
const AGAIN = 10_000;
const FAILED = 'Could not load videos. Check your internet.';

interface Feed {
  mode: Mode;
  /** What the pager shows. */
  items: FeedItem[];
  /** What the grid of the community shows. */
  grid: FeedItem[];
  loading: boolean;
  error: string;
  more: boolean;
  /** The time of the last video that was read: further ones follow it, also when it has left the list. */
  before?: string;
  /** Changes with every new list, for which the pager begins at its first page. */
  round: number;
}

const NEW: Feed = {
  mode: 'foryou',
  items: [],
  grid: [],
  loading: true,
  error: '',
  more: true,
  round: 0,
};

async function read(page: FeedPage): Promise<FeedItem[]> {
  const posts = await feed2(page);
  // Videos play also without the numbers of those who saved them.
  const more = await extras(posts.map(({ id }) => id)).catch(() => ({}));
  const items = withExtras(posts, more);
  forgetMarks(items);
  return items;
}

/** Where a page leaves the list. */
const endOf = (page: FeedItem[]) => ({ more: page.length === PAGE, before: page.at(-1)?.created_at });

async function first(mode: 'following' | 'foryou', isWanted: () => boolean): Promise<FeedItem[]> {
  let items = await read({ mode, limit: PAGE });
  for (const ms of mode === 'foryou' ? WAITS : []) {
    if (items.length || !isWanted()) break;
    await pause(ms);
    items = await read({ mode, limit: PAGE });
  }
  return items;
}

/** The videos of the three modes. Only the newest reading counts: an older one may belong to another mode. */
export function useFeed() {
  const [feed, setFeed] = useState(NEW);
  const newest = useRef(feed);
  newest.current = feed;
  const turn = useRef(0);
  const running = useRef(false);
  useEffect(
    () => () => {
      turn.current = -1;
    },
    [],
  );

  const load = useCallback(async (mode: Mode, before?: string) => {
    turn.current = Math.max(0, turn.current) + 1;
    const mine = turn.current;
    const isWanted = () => turn.current === mine;
    running.current = true;
    let change: Partial<Feed>;
    try {
      if (mode === 'community') change = { grid: await read({ limit: GRID }), error: '' };
      else {
        const items = await (before ? read({ mode, before, limit: PAGE }) : first(mode, isWanted));
        change = { items, ...endOf(items), error: '', round: newest.current.round + 1 };
      }
    } catch {
      change = { error: FAILED };
    }
    if (!isWanted()) return;
    running.current = false;
    setFeed((now) => ({ ...now, ...change, loading: false }));
  }, []);

  // Where nothing shows, the videos come by themselves once the network is back.
  useEffect(() => {
    if (!feed.error || (feed.mode === 'community' ? feed.grid : feed.items).length) return;
    const timer = setTimeout(load, AGAIN, feed.mode);
    return () => clearTimeout(timer);
  }, [feed]);

  // All that were read have left the list before further ones came: the feed is not empty for that.
  const usedUp = feed.mode !== 'community' && feed.more && !feed.items.length && !feed.loading && !feed.error;
  useEffect(() => {
    if (!usedUp) return;
    setFeed((now) => ({ ...now, loading: true }));
    load(feed.mode, feed.before);
  }, [usedUp]);

  const more = useCallback(async () => {
    const { mode, before, more: any } = newest.current;
    if (running.current || !any || mode === 'community') return;
    const mine = turn.current;
    running.current = true;
    // What fails is asked for again on the next way to the end.
    const page = await read({ mode, before, limit: PAGE }).catch(() => null);
    if (turn.current !== mine) return;
    running.current = false;
    if (page) setFeed((now) => ({ ...now, items: appended(now.items, page), ...endOf(page) }));
  }, []);

  const on = useMemo(
    () => ({
      load,
      more,
      refresh: () => load(newest.current.mode),
      switchMode(mode: Mode) {
        if (mode === newest.current.mode) return;
        // The pager's videos wait behind the grid.
        const items = mode === 'community' ? newest.current.items : [];
        setFeed((now) => ({ ...now, mode, items, loading: true, error: '' }));
        load(mode);
      },
      drop(id: string) {
        const rest = (all: FeedItem[]) => all.filter((one) => one.id !== id);
        setFeed((now) => ({ ...now, items: rest(now.items), grid: rest(now.grid) }));
      },
      now: () => newest.current,
    }),
    [],
  );
  return { feed, on };
}

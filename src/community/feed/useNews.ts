import { useCallback, useEffect, useState } from 'react';
import { inboxCount } from '#/community/inbox/news';
import { isForeground } from '#/platform/appState';
import { type LiveItem, lives } from '#/social/people/lives';

const EVERY = 30_000;

/** Who is live, and how much is new in the inbox; what can't be read stays as it was. */
export function useNews(me: string | undefined) {
  const [running, setLives] = useState<LiveItem[]>([]);
  const [inbox, setInbox] = useState(0);
  const read = useCallback(() => {
    if (!me) return;
    lives().then(setLives, () => {});
    inboxCount().then(setInbox, () => {});
  }, [me]);
  useEffect(() => {
    read();
    const timer = setInterval(() => isForeground() && read(), EVERY);
    return () => clearInterval(timer);
  }, [read]);
  return { lives: running, inbox, read, seen: () => setInbox(0) };
}

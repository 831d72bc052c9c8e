import { useEffect, useRef, useState } from 'react';
import { metaOf } from '#/calls/room/people';
import { setFollowing } from '#/community/feed/marks';
import { type Joined, keepNewest } from '#/community/live/live';
import type { Participant } from '#/platform/room';
import { followInfo } from '#/social/people/follows';

const NOTICES = 21;

/** Whoever came in after this phone. */
export function useJoined(people: Participant[], connected: boolean): Joined[] {
  const [joined, setJoined] = useState<Joined[]>([]);
  const known = useRef<Set<string> | null>(null);
  useEffect(() => {
    if (!connected || !people.some(({ isLocal }) => isLocal)) return;
    const before = known.current;
    known.current = new Set(people.map(({ identity }) => identity));
    if (!before) return;
    const fresh = people
      .filter(({ identity }) => !before.has(identity))
      .map(({ name }) => ({ id: `joined ${Math.random()}`, name: name || 'Someone', at: Date.now() }));
    if (fresh.length) setJoined((all) => keepNewest([...all, ...fresh], NOTICES));
  }, [people, connected]);
  return joined;
}

/** Pictures of those who wrote stay when they have left. */
export function usePictures(people: Participant[]) {
  const known = useRef(new Map<string, string | null>()).current;
  for (const { identity, metadata } of people) known.set(identity, metaOf(metadata).avatar);
  return (identity: string) => known.get(identity) ?? null;
}

/** Offers a viewer to follow the host; not while it isn't known whether they do. */
export function useFollow(host: string | null, watching: boolean) {
  const [follows, setFollows] = useState<boolean | null>(null);
  useEffect(() => {
    if (watching && host)
      followInfo(host).then(
        ({ iFollow }) => setFollows(iFollow),
        () => {},
      );
  }, [host, watching]);
  return {
    offered: follows === false,
    follow() {
      setFollows(true);
      if (host) setFollowing(host, true, () => setFollows(false));
    },
  };
}

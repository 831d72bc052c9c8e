import { useRef, useState } from 'react';
import { useAccount } from '#/core/account';
import { HUNDRED } from '#/core/hundreds';
import { useRows } from '#/core/rows';
import { newestStories } from '#/social/stories/data';
import type { Story } from '#/social/stories/looks';
import { RAIL_PAGE, type RailPerson, storyRail } from '#/social/storyPeople';

export interface Rail {
  people: RailPerson[];
  /** What each of them told last, where that was asked for. */
  newest: ReadonlyMap<string, Story>;
  /** Reads further people, where there are any. */
  more(): void;
}

/** Who has stories now, the member first, then whoever has something new. `refreshRows(['stories'])` reads it again. */
export function useRail(withNewest = false): Rail & { error: string | null; reload(): void } {
  const [account] = useAccount();
  const me = account?.user.id;
  const [most, setMost] = useState(RAIL_PAGE);
  const { data, error, reload } = useRows(['stories', 'rail', withNewest, most], async () => {
    const people = await storyRail(most);
    // Further along, faces stand in for the stories.
    const pictured = withNewest ? people.slice(0, HUNDRED) : [];
    return { people, newest: await newestStories(pictured.map(({ user_id }) => user_id)) };
  });
  // The people so far stay while further ones are read.
  const shown = useRef({ me, data });
  if (data || shown.current.me !== me) shown.current = { me, data };
  const { people = [], newest = [] } = shown.current.data ?? {};
  return {
    people,
    newest: new Map(newest.map((one) => [one.user_id, one])),
    more: () => people.length >= most && setMost(most + RAIL_PAGE),
    error,
    reload,
  };
}

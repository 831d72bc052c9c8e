import { useRows } from '#/core/rows';
import { newestStories } from '#/social/stories/data';
import type { Story } from '#/social/stories/looks';
import { type RailPerson, storyRail } from '#/social/storyPeople';

export interface Rail {
  people: RailPerson[];
  /** What each of them told last, where that was asked for. */
  newest: ReadonlyMap<string, Story>;
}

const NOBODY: Rail = { people: [], newest: new Map() };

/** Who has stories now, the member first. `refreshRows(['stories'])` reads it again. */
export function useRail(withNewest = false): Rail {
  const { data } = useRows(['stories', 'rail', withNewest], async () => {
    const people = await storyRail();
    const newest = withNewest ? await newestStories(people.map(({ user_id }) => user_id)) : [];
    return { people, newest };
  });
  return data
    ? { people: data.people, newest: new Map(data.newest.map((one) => [one.user_id, one])) }
    : NOBODY;
}

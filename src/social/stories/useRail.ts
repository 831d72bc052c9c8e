import { useRows } from '#/core/rows';
import { newestStories } from '#/social/stories/data';
import type { Story } from '#/social/stories/looks';
import { type RailPerson, storyRail } from '#/social/storyPeople';

export interface Rail {
  people: RailPerson[];
  /** What each of them told last, where that was asked for. */
  newest: ReadonlyMap<string, Story>;
}

/** Ids travel in the address of a request, which has its limits: further along, faces stand in for the stories. */
const PICTURED = 100;

const NOBODY: Rail = { people: [], newest: new Map() };

/** Who has stories now, the member first. `refreshRows(['stories'])` reads it again. */
export function useRail(withNewest = false): Rail {
  const { data } = useRows(['stories', 'rail', withNewest], async () => {
    const people = await storyRail();
    const pictured = withNewest ? people.slice(0, PICTURED) : [];
    const newest = await newestStories(pictured.map(({ user_id }) => user_id));
    return { people, newest };
  });
  return data
    ? { people: data.people, newest: new Map(data.newest.map((one) => [one.user_id, one])) }
    : NOBODY;
}

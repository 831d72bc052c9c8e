import { useEffect } from 'react';
import { useAccount } from '#/core/account';
import { backend, backendNow, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { isRefused } from '#/core/errors';
import { hundreds } from '#/core/hundreds';
import { createStore } from '#/core/store';

/** A member with stories of the last 24 hours; `unseen` counts those that the caller hasn't seen. */
export type RailPerson = Database['public']['Functions']['story_rail']['Returns'][number];

/** As many people with a story show at first, and come with each further read. */
export const RAIL_PAGE = 30;

/** The first members with a story, the caller's own before all; none for a signed-out phone. */
export async function storyRail(most = RAIL_PAGE): Promise<RailPerson[]> {
  const answer = await backend().rpc('story_rail', { most });
  if (isRefused(answer.error)) return [];
  return rows(answer);
}

const DAY = 86_400_000;

/** The oldest story that others still see is as old. */
export const yesterday = (): string => new Date(backendNow() - DAY).toISOString();

/** Which of these members have a story. */
async function tellingOf(ids: string[]): Promise<string[]> {
  const stories = backend().from('stories').select('user_id').gte('created_at', yesterday());
  return rows(await stories.in('user_id', ids)).map(({ user_id }) => user_id);
}

const REST = 120_000;

/** Who of the asked members has a story: read for all who ask together, and for each member again after two minutes. */
export function storyPeopleStore(read: (ids: string[]) => Promise<string[]>, now = Date.now) {
  const people = createStore<ReadonlySet<string>>(new Set());
  const asked = new Map<string, number>();
  let waiting: string[] = [];

  async function load(ids: string[]) {
    try {
      const telling = await read(ids);
      people.set((known) => new Set([...[...known].filter((id) => !ids.includes(id)), ...telling]));
    } catch {
      // What is known so far stays, until somebody asks again.
      for (const id of ids) asked.delete(id);
    }
  }
  return {
    people,
    ask(id: string) {
      if (now() - (asked.get(id) ?? 0) <= REST) return;
      asked.set(id, now());
      // All messages of a page ask in the same moment.
      if (!waiting.length) {
        queueMicrotask(() => {
          hundreds(waiting).forEach(load);
          waiting = [];
        });
      }
      waiting.push(id);
    },
  };
}

const store = storyPeopleStore(tellingOf);

/**
 * Looks one member up among the people whose avatar wears the story ring. It gives yes or no, not the people: every
 * face of a conversation would be drawn again whenever one of them is added.
 */
export function useStoryPeople(id: string): boolean {
  const me = useAccount()[0]?.user.id;
  // Stories are for members.
  useEffect(() => {
    if (me) store.ask(id);
  }, [id, me]);
  return store.people.use((people) => people.has(id));
}

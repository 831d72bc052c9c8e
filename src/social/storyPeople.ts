import { useEffect } from 'react';
import { backend, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { isRefused } from '#/core/errors';
import { createStore } from '#/core/store';

/** A member with stories of the last 24 hours; `unseen` counts those that the caller hasn't seen. */
export type RailPerson = Database['public']['Functions']['story_rail']['Returns'][number];

/** The first members with a story, the caller's own before all; none for a signed-out phone. */
export async function storyRail(most = 1000): Promise<RailPerson[]> {
  const answer = await backend().rpc('story_rail', { most });
  if (isRefused(answer.error)) return [];
  return rows(answer);
}

const REST = 120_000;

/** Who has a story, read once for all who ask within two minutes. */
export function storyPeopleStore(read: () => Promise<Pick<RailPerson, 'user_id'>[]>, now = Date.now) {
  const people = createStore<ReadonlySet<string>>(new Set());
  let loadedAt = 0;
  let loading = false;
  return {
    people,
    async ask() {
      if (loading || now() - loadedAt <= REST) return;
      loading = true;
      try {
        people.set(new Set((await read()).map((row) => row.user_id)));
        loadedAt = now();
      } catch {
        // After a failure the members known so far stay.
      } finally {
        loading = false;
      }
    },
  };
}

const store = storyPeopleStore(() => storyRail());

/** The members whose avatar wears the story ring. */
export function useStoryPeople(): ReadonlySet<string> {
  useEffect(() => void store.ask(), []);
  return store.people.use();
}

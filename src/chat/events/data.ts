import { backend, backendNow, done, rows } from '#/core/backend';
import type { Tables } from '#/core/database';
import { addOnce } from '#/core/once';
import { type Person, person } from '#/core/people';
import { pushFor } from '#/notices/push';
import { cardsToKeep } from '#/social/cards';

type EventRow = Tables['person_events']['Row'];

/** Something that a member plans and tells their own people. */
export interface PersonEvent extends EventRow {
  who: Person;
}

const AFTERWARDS = 10_800_000;

export const isCurrent = ({ starts_at }: { starts_at: string }): boolean =>
  new Date(starts_at).getTime() >= backendNow() - AFTERWARDS;

/** What is coming, and what began up to three hours ago; the soonest first. */
export async function loadEvents(): Promise<PersonEvent[]> {
  const since = new Date(backendNow() - AFTERWARDS).toISOString();
  const coming = backend().from('person_events').select().gte('starts_at', since);
  const events = rows(await coming.order('starts_at').limit(60));
  const cards = await cardsToKeep(events.map(({ user_id }) => user_id));
  return events.map((event) => ({
    ...event,
    who: person({ id: event.user_id, ...cards.get(event.user_id) }),
  }));
}

export interface EventForm {
  title: string;
  place: string;
  details: string;
  starts: Date;
}

/** Posts an event and tells the member's people. */
export async function addEvent({ title, place, details, starts }: EventForm): Promise<void> {
  const row = {
    title: title.trim(),
    place: place.trim() || null,
    details: details.trim() || null,
    starts_at: starts.toISOString(),
  };
  pushFor({ person_event: await addOnce('person_events', row) });
}

export async function removeEvent(id: string): Promise<void> {
  done(await backend().from('person_events').delete().eq('id', id));
}

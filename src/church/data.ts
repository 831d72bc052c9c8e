import { type Draft, fromRow } from '#/church/events/gatherings';
import type { ChurchEvent } from '#/church/events/types';
import { backend, done, rows } from '#/core/backend';
import { LENGTHS } from '#/core/lengths';
import { addOnce, once } from '#/core/once';
import { pushFor } from '#/notices/push';

export const readEvents = async (): Promise<ChurchEvent[]> =>
  rows(await backend().from('events').select('*').order('date', { ascending: true, nullsFirst: false })).map(
    fromRow,
  );

/** Adds a gathering, and tells all members. */
export async function addEvent({ title, date, start, end, place, area }: Draft): Promise<void> {
  const row = {
    title: title || 'Sunday Gathering',
    date,
    start_time: start || null,
    end_time: end || null,
    place,
    area: area || null,
  };
  pushFor({ event: await addOnce('events', row) });
}

export async function removeEvent(id: string): Promise<void> {
  done(await backend().from('events').delete().eq('id', id));
}

export interface Birthday {
  id: string;
  name: string;
  avatar_path: string | null;
  /** "MM-DD" */
  birthday: string;
  in_days: number;
}

export const readBirthdays = async (days: number): Promise<Birthday[]> =>
  rows(await backend().rpc('birthdays_soon', { days }));

export async function postAnnouncement(title: string, body: string) {
  const row = {
    kind: 'announcement',
    title: title.trim().slice(0, LENGTHS.updates.title),
    body: body.trim() || null,
  };
  const columns = 'id, kind, title, body, created_at, author, ref';
  const updates = () => backend().from('updates');
  const stored = await once(
    ['announcement', row],
    async (ref) => {
      const added = updates().insert({ ...row, ref });
      return rows(await added.select(columns).single());
    },
    async (ref) => rows(await updates().select(columns).eq('ref', ref).single()),
  );
  pushFor({ update_id: stored.id });
  return stored;
}

/** Says whether the row is gone. */
export async function deleteUpdate(id: number): Promise<boolean> {
  const { data, error } = await backend().from('updates').delete().eq('id', id).select('id');
  return !error && data.length > 0;
}

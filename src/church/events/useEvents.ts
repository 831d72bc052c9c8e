import { readEvents } from '#/church/data';
import { dropReminders } from '#/church/events/reminders';
import type { ChurchEvent } from '#/church/events/types';
import { quietly } from '#/core/async';
import { currentEvents } from '#/core/gatherings';
import { type Rows, useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';

const LIVE = [{ table: 'events' as const }];

async function read(): Promise<ChurchEvent[]> {
  const events = await readEvents();
  quietly(() => dropReminders(events));
  return events;
}

/** The church's gatherings from today on; those without a date stand at the end. */
export function useEvents(now: Date): Rows<ChurchEvent[]> {
  const rows = useRows(['events'], read, { live: LIVE, keep: true, when: hasBackend });
  return { ...rows, data: rows.data && currentEvents(now, rows.data) };
}

import { readEvents } from '#/church/data';
import type { ChurchEvent } from '#/church/events/types';
import { currentEvents } from '#/core/church';
import { type Rows, useRows } from '#/core/rows';
import { online } from '#/core/settings';

const LIVE = [{ table: 'events' }];

/** The church's gatherings from today on; those without a date stand at the end. */
export function useEvents(now: Date): Rows<ChurchEvent[]> {
  const rows = useRows(['events'], readEvents, { live: LIVE, keep: true, when: online });
  return { ...rows, data: rows.data && currentEvents(now, rows.data) };
}

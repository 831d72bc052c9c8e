import { readEvents } from '#/church/data';
import type { ChurchEvent } from '#/church/events/types';
import { currentEvents } from '#/core/gatherings';
import { type Rows, useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';

const LIVE = [{ table: 'events' as const }];

/** The church's gatherings from today on; those without a date stand at the end. */
export function useEvents(now: Date): Rows<ChurchEvent[]> {
  const rows = useRows(['events'], readEvents, { live: LIVE, keep: true, when: hasBackend });
  return { ...rows, data: rows.data && currentEvents(now, rows.data) };
}

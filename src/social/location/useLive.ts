import { useEffect, useState } from 'react';
import * as v from 'valibot';
import { backendNow, supabase } from '#/core/backend';
import { useChannel } from '#/core/channel';

const liveRow = v.object({
  id: v.string(),
  lat: v.number(),
  lng: v.number(),
  accuracy: v.nullish(v.number(), null),
  ends_at: v.string(),
  updated_at: v.string(),
  stopped_at: v.nullish(v.string(), null),
});
export type LiveRow = v.InferOutput<typeof liveRow>;

export const isRunning = (row: LiveRow | null, now = backendNow()): boolean =>
  row !== null && !row.stopped_at && Date.parse(row.ends_at) > now;

/** The later of two states of one share: answers and live changes may overtake each other. */
export function later(before: LiveRow | null, next: LiveRow): LiveRow {
  if (!before || before.id !== next.id) return next;
  if (Boolean(before.stopped_at) !== Boolean(next.stopped_at)) return before.stopped_at ? before : next;
  return Date.parse(next.updated_at) < Date.parse(before.updated_at) ? before : next;
}

const COLUMNS = 'id, lat, lng, accuracy, ends_at, updated_at, stopped_at';

/** A live share as it moves and ends; `row` is null until it was read, and for those who may not see it. */
export function useLive(id: string | null | undefined): { row: LiveRow | null; on: boolean } {
  const [latest, setLatest] = useState<LiveRow | null>(null);
  const [, redraw] = useState(0);
  const row = latest?.id === id ? latest : null;
  const on = isRunning(row);

  const take = (value: unknown) => {
    const read = v.safeParse(liveRow, value);
    if (read.success) setLatest((before) => later(before, read.output));
  };
  const read = () => {
    if (!id) return;
    supabase
      ?.from('live_locations')
      .select(COLUMNS)
      .eq('id', id)
      .maybeSingle()
      .then(
        ({ data }) => data && take(data),
        () => {},
      );
  };
  useEffect(read, [id]);
  useChannel(
    id ? `live-${id}` : null,
    [{ event: 'UPDATE', table: 'live_locations', filter: `id=eq.${id}` }],
    (change) => take(change.new),
    // What happened before the channel stood, or while it was broken.
    (status) => status === 'SUBSCRIBED' && read(),
  );

  const ends = on && row ? row.ends_at : null;
  useEffect(() => {
    if (!ends) return;
    const timer = setTimeout(() => redraw((count) => count + 1), Date.parse(ends) - backendNow() + 50);
    return () => clearTimeout(timer);
  }, [ends]);
  return { row, on };
}

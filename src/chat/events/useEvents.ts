import { isCurrent, loadEvents } from '#/chat/events/data';
import { useRows } from '#/core/rows';

/** What the member's people plan. `refreshRows(['personEvents'])` reads it again. */
export function useEvents() {
  const events = useRows(['personEvents'], loadEvents, { keep: true });
  // A copy kept on the phone may be some days old.
  return { ...events, data: events.data?.filter(isCurrent) ?? null };
}

import { dayKey, daysBetween, parseDay } from '#/core/format';

export interface Gathering {
  date?: string | null;
  start?: string | null;
  end?: string | null;
}

/** A build may carry a list; this one's events come from the backend. */
export const EVENTS: Gathering[] = [];

/** The gatherings that go on or are still to come, in order; those without a date stand at the end. */
export function currentEvents<Event extends Gathering>(now = new Date(), list = EVENTS as Event[]): Event[] {
  const today = dayKey(now);
  const order = (event: Event) => `${event.date} ${event.start ?? ''}`;
  return [
    ...list
      .filter((event) => event.date && (event.date >= today || eventStatus(event, now).state === 'live'))
      .sort((a, b) => (order(a) < order(b) ? -1 : order(a) > order(b) ? 1 : 0)),
    ...list.filter((event) => !event.date),
  ];
}

export interface EventStatus {
  state: 'upcoming' | 'live' | 'ended';
  badge: string;
  label: string;
}

function at(day: string, time: string): Date {
  const date = parseDay(day);
  const [hour, minute] = time.split(':').map(Number);
  date.setHours(hour ?? 0, minute ?? 0);
  return date;
}

export function eventStatus(event: Gathering, now = new Date()): EventStatus {
  if (!event.date) return { state: 'upcoming', badge: 'NEXT GATHERING', label: 'Next gathering' };
  const start = at(event.date, event.start || '00:00');
  const end = at(event.date, event.end || '23:59');
  // A gathering from evening into the night ends on the next day.
  if (end <= start) end.setDate(end.getDate() + 1);
  if (event.start && start <= now && now < end)
    return { state: 'live', badge: 'LIVE NOW', label: 'Happening now' };
  if (now >= end) return { state: 'ended', badge: 'ENDED', label: 'Ended' };
  const days = daysBetween(dayKey(now), event.date);
  if (days <= 0) return { state: 'upcoming', badge: 'TODAY', label: 'Today' };
  if (days === 1) return { state: 'upcoming', badge: 'TOMORROW', label: 'Tomorrow' };
  return { state: 'upcoming', badge: `IN ${days} DAYS`, label: 'Next gathering' };
}

import type { ChurchEvent, EventRow } from '#/church/events/types';
import { backendNow } from '#/core/backendNow';
import { churchDay } from '#/core/church';
import { addDays, clock12, comingSunday, dayKey, parseDay } from '#/core/format';
import { eventStatus } from '#/core/gatherings';
import { DAYS_OF_WEEK, MONTHS } from '#/core/months';
import { setting } from '#/core/settings';

/** How the church's home time is named beside a time of day. */
const ZONE = setting('TIME_ZONE_NAME', process.env.EXPO_PUBLIC_TIME_ZONE_NAME, 'EAT');

const inWords = (time: string): string => clock12(`2026-01-01T${time}`);

export function fromRow(row: EventRow): ChurchEvent {
  const start = row.start_time?.slice(0, 5);
  const end = row.end_time?.slice(0, 5);
  const place = row.place ?? '';
  const area = row.area ?? '';
  const times = start && `${inWords(start)}${end ? ` – ${inWords(end)}` : ''} ${ZONE}`;
  const date = row.date ? parseDay(row.date) : null;
  return {
    id: row.id,
    date: row.date ?? undefined,
    start,
    end,
    title: row.title,
    time: row.time_label || times,
    place,
    area,
    when: date
      ? `${DAYS_OF_WEEK[date.getDay()]} ${date.getDate()} ${MONTHS[date.getMonth()]}${start ? `\u00a0· ${inWords(start)}` : ''}`
      : (row.time_label ?? ''),
    where: [place, area].filter(Boolean).join(', '),
    note: row.note ?? '',
  };
}

/** When reminders and calendars take a gathering to begin. */
const startOf = ({ date, start }: ChurchEvent): Date => new Date(`${date}T${start ?? '09:00'}`);

/** An hour before, or null when that is too close. */
export function remindAt(event: ChurchEvent, now: Date): Date | null {
  const at = startOf(event).getTime() - 3_600_000;
  return at < now.getTime() + 60_000 ? null : new Date(at);
}

const HOST = setting('CALENDAR_HOST', process.env.EXPO_PUBLIC_CALENDAR_HOST, 'https://calendar.google.com');
const inCalendar = (time: Date): string => `${time.toISOString().replace(/[-:]|\.\d+/g, '')}`;

/** The page that adds a gathering to the member's own calendar. */
export function calendarLink(event: ChurchEvent): string {
  const start = startOf(event);
  let end = event.end ? new Date(`${event.date}T${event.end}`) : new Date(start.getTime() + 7_200_000);
  // A gathering from evening into the night ends on the next day.
  if (end <= start) end = new Date(`${addDays(event.date!, 1)}T${event.end}`);
  const fields = [
    ['action', 'TEMPLATE'],
    ['text', event.title],
    ['dates', `${inCalendar(start)}/${inCalendar(end)}`],
    ['details', 'Halvo Orvane Fellowship'],
    ['location', event.where],
  ];
  return `${HOST}/calendar/render?${fields.map(([key, value]) => `${key}=${encodeURIComponent(value!)}`).join('&')}`;
}

export interface Draft {
  title: string;
  date: string;
  start: string;
  end: string;
  place: string;
  area: string;
}

/** A new gathering begins as the coming Sunday's. */
export const newDraft = (now = new Date()): Draft => ({
  title: 'Sunday Gathering',
  date: comingSunday(now),
  start: '17:00',
  end: '19:00',
  place: '',
  area: '',
});

/** Without the blanks that a phone's keyboard leaves behind a word: nobody sees them, and no date ends with one. */
export const trimmed = (draft: Draft): Draft =>
  Object.fromEntries(Object.entries(draft).map(([key, text]) => [key, text.trim()])) as unknown as Draft;

/** What is wrong with a draft, as a sentence; null when it can be saved. */
export function draftProblem(
  { date, start, end, place }: Draft,
  now = new Date(backendNow()),
): string | null {
  if (dayKey(parseDay(date)) !== date) return 'Write the date like 2026-11-22.';
  if (![start, end].every((time) => time === '' || /^\d\d?:\d\d$/.test(time)))
    return 'Write the times like 17:00 and 19:00.';
  if (!place) return 'Add the place.';
  // Nobody would see it. One that began last night may still go on.
  const over = date < churchDay(now) && eventStatus({ date, start, end }, now).state === 'ended';
  return over ? 'That day is over. Choose another.' : null;
}

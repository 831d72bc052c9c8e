import type { CallSession } from '#/calls/call';
import { clock12, dayKey, daysBetween } from '#/core/format';
import { DAYS_OF_WEEK, MONTHS } from '#/core/months';

/** A row of `meetings`, as far as phones read it. */
export interface Meeting {
  id: string;
  title: string;
  description: string | null;
  host_id: string;
  host_name: string;
  scheduled_for: string | null;
  started_at: string | null;
  invite_all: boolean;
}

/** A place in a meeting's room. A guest's has only what the room shows. */
export interface MeetingSession extends CallSession {
  role: string;
  meeting: Pick<Meeting, 'id' | 'title' | 'started_at' | 'host_name'> & Partial<Meeting>;
}

export interface ScheduleRequest {
  title: string;
  description: string;
  scheduled_for: string;
  invite_all: boolean;
  invite: string[];
}

const MINUTE = 60_000;

/** The parts of a day as lists show them: "Fri", 5, "Jun". */
export const dayParts = (date: Date) => ({
  weekday: DAYS_OF_WEEK[date.getDay()]!.slice(0, 3),
  day: date.getDate(),
  month: MONTHS[date.getMonth()]!.slice(0, 3),
});

/** In the phone's own time: "Friday 5 June, 5:00 PM". */
export function whenText(instant: string | Date): string {
  const date = new Date(instant);
  return `${DAYS_OF_WEEK[date.getDay()]} ${date.getDate()} ${MONTHS[date.getMonth()]}, ${clock12(date)}`;
}

/** The same text by the church's clock, wherever the phone is. */
export function homeTimeText(instant: string, { hours, city }: { hours: number; city: string }): string {
  const there = new Date(Date.parse(instant) + hours * 60 * MINUTE);
  // The phone's own clock, set so that it shows the church's.
  const shown = new Date(
    there.getUTCFullYear(),
    there.getUTCMonth(),
    there.getUTCDate(),
    there.getUTCHours(),
    there.getUTCMinutes(),
  );
  return `${whenText(shown)} (${city} time)`;
}

/** What a member sends to people outside the app. */
export function invitation(
  { title, description, host_name, started_at, scheduled_for }: MeetingSession['meeting'],
  link: string,
  home: { hours: number; city: string },
): string {
  const time = started_at
    ? 'It is happening now.'
    : scheduled_for && `🗓 ${homeTimeText(scheduled_for, home)}`;
  const head = [
    `You are invited to "${title}" — a Halvo Orvane Fellowship online meeting.`,
    time,
    description,
    `Host: ${host_name}`,
  ];
  return [
    ...head.filter(Boolean),
    '',
    'Join from your phone or computer (no app needed):',
    link,
    '',
    'Members with the Halvo Orvane app can also join from Meetings in the app.',
  ].join('\n');
}

/** How long a meeting has been going on. */
export function ageText(started: string, now: number): string {
  const minutes = Math.max(0, Math.round((now - Date.parse(started)) / MINUTE));
  if (minutes === 0) return 'just started';
  if (minutes < 60) return `started ${minutes} min ago`;
  return `started ${Math.floor(minutes / 60)} h ${minutes % 60} min ago`;
}

/** How long it is until a planned one. `soon`: members may come in already. */
export function timeLeft(scheduled: string, now: number): { text: string; soon: boolean } {
  const left = Date.parse(scheduled) - now;
  const soon = left < 15 * MINUTE;
  if (left <= 0) return { text: 'Starting now', soon };
  const minutes = Math.round(left / MINUTE);
  const hours = Math.floor(minutes / 60);
  if (minutes < 60) return { text: `In ${minutes} min`, soon };
  if (hours < 24) return { text: `In ${hours} h ${minutes % 60} min`, soon };
  const days = daysBetween(dayKey(new Date(now)), dayKey(new Date(scheduled)));
  return { text: days > 1 ? `In ${days} days` : 'Tomorrow', soon };
}

export interface Plan {
  title: string;
  description: string;
  /** Local midnight. */
  day: Date;
  /** As typed: "17:00". */
  time: string;
  everyone: boolean;
  people: string[];
}

/** The request for a plan, or the sentence that says what is wrong with it. */
export function scheduleRequest(plan: Plan, now: number): ScheduleRequest | string {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})$/.exec(plan.time.trim()) ?? [];
  if (!hours || !minutes || Number(hours) > 23 || Number(minutes) > 59) {
    return 'Write the time like 17:00 (24-hour), or tap one of the times.';
  }
  const at = new Date(plan.day);
  at.setHours(Number(hours), Number(minutes), 0, 0);
  if (at.getTime() < now) return 'That time has already passed. Choose a later time.';
  if (!plan.everyone && plan.people.length === 0) return 'Choose at least one person, or invite everyone.';
  return {
    title: plan.title.trim(),
    description: plan.description.trim(),
    scheduled_for: at.toISOString(),
    invite_all: plan.everyone,
    invite: plan.everyone ? [] : plan.people,
  };
}

import { invitation, type Meeting, type MeetingSession, type ScheduleRequest } from '#/calls/meetings';
import { askMeeting } from '#/calls/server';
import { backend, backendNow, functionUrl, rows } from '#/core/backend';
import { HOME_TIME } from '#/core/church';
import { type Rows, refreshRows, useRows } from '#/core/rows';
import { shareText } from '#/platform/share';

const HOUR = 3_600_000;
const since = (hours: number) => new Date(backendNow() - hours * HOUR).toISOString();
const COLUMNS = 'id, title, description, host_id, host_name, scheduled_for, started_at, invite_all';

export interface MeetingLists {
  live: Meeting[];
  upcoming: Meeting[];
}

async function readMeetings(): Promise<MeetingLists> {
  const open = () => backend().from('meetings').select(COLUMNS).eq('kind', 'meeting').is('ended_at', null);
  const [live, upcoming] = await Promise.all([
    open().gt('started_at', since(12)).order('started_at', { ascending: false }),
    open()
      .is('started_at', null)
      .gt('scheduled_for', since(6))
      .order('scheduled_for', { ascending: true })
      .limit(30),
  ]);
  return { live: rows(live), upcoming: rows(upcoming) };
}

const LISTS = ['meetings'] as const;

/** The meetings that go on now and those that are planned, followed while they change. */
export const useMeetings = (when: boolean): Rows<MeetingLists> =>
  // No live row tells of an invitation, or that a meeting has run out.
  useRows(LISTS, readMeetings, { live: [{ table: 'meetings' }], every: 60_000, when });

async function ask<Answer = unknown>(body: object): Promise<Answer> {
  const answer = await askMeeting(body);
  refreshRows(LISTS);
  return answer as Answer;
}

/** It begins as soon as this phone is in (`useBeginning`). */
const start = (which: object) => ask<MeetingSession>({ action: 'start', opens: true, ...which });
export const startMeeting = (title: string) => start({ title });
export const startScheduled = (meeting_id: string) => start({ meeting_id });
export const joinMeeting = (meeting_id: string) => ask<MeetingSession>({ action: 'join', meeting_id });
export const scheduleMeeting = (request: ScheduleRequest) =>
  ask<{ meeting: Meeting }>({ action: 'schedule', ...request });
export const inviteMembers = (meeting_id: string, invite: string[]) =>
  ask<{ invited: number }>({ action: 'invite', meeting_id, invite });
export const cancelMeeting = (meeting_id: string) => ask({ action: 'cancel', meeting_id });

/** What the host and church leaders do in a room; the server checks that they are. */
export const hostAction = (
  meeting_id: string,
  action: 'mute_all' | 'mute' | 'remove' | 'end',
  more: object = {},
) => ask({ action, meeting_id, ...more });

/** The page on which people without the app join. */
export const meetingLink = (id: string): string => `${functionUrl('meeting')}?m=${id}`;

export const shareInvite = (meeting: MeetingSession['meeting']): Promise<boolean> =>
  shareText(invitation(meeting, meetingLink(meeting.id), HOME_TIME), meeting.title);

/** What the join page of a link shows first. */
export const lookAtMeeting = async (meeting_id: string) =>
  (await askMeeting({ action: 'guest_look', meeting_id })).meeting as {
    title: string;
    host_name: string;
    started_at: string | null;
    ended_at: string | null;
  };
export const joinAsGuest = async (meeting_id: string, name: string, guest: string) =>
  (await askMeeting({ action: 'guest_join', meeting_id, name, guest })) as unknown as MeetingSession;

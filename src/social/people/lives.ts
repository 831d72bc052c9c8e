import { backend, backendNow, rows } from '#/core/backend';
import type { Tables } from '#/core/database';
import { callFunction } from '#/core/functions';
import { cardsOf, type MemberCard } from '#/core/people';
import { Spoken } from '#/platform/errors';

type Meeting = Tables['meetings']['Row'];

export interface LiveItem extends Meeting {
  /** Empty when the host has no card. */
  host: Partial<MemberCard>;
}

const LONGEST = 21_600_000;

/** What members show live now. */
export async function lives(): Promise<LiveItem[]> {
  const since = new Date(backendNow() - LONGEST).toISOString();
  const running = backend().from('meetings').select().eq('kind', 'live').is('ended_at', null);
  const list = rows(await running.gt('started_at', since).order('started_at', { ascending: false }));
  const cards = await cardsOf(list.map(({ host_id }) => host_id));
  return list.map((live) => ({ ...live, host: cards.get(live.host_id ?? '') ?? {} }));
}

/** The room that a live takes place in. */
export interface LiveSession {
  url: string;
  token: string;
  role: string;
  meeting: Meeting;
}

async function callMeeting<Data>(body: Record<string, unknown>): Promise<Data> {
  const answer = await callFunction<Data>('meeting', body);
  if (answer.error === undefined) return answer.data;
  throw new Spoken(answer.said ?? 'Live is not working right now. Check your internet and try again.');
}

/** It begins as soon as this phone is in. */
export const goLive = (title: string) =>
  callMeeting<LiveSession>({ action: 'live_start', title, opens: true });
export const joinLive = (meeting_id: string) => callMeeting<LiveSession>({ action: 'live_join', meeting_id });
export const endLive = (meeting_id: string) => callMeeting<unknown>({ action: 'end', meeting_id });

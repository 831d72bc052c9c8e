import * as v from 'valibot';
import { Refused } from '../_shared/answers.ts';
import { limit } from '../_shared/limit.ts';
import type { Context, Member } from '../_shared/serve.ts';
import { action, guestOf, mayRing, tell, uuid } from './actions.ts';
import { type Kind, roomsOf } from './rooms.ts';

interface Meeting {
  id: string;
  kind: 'meeting' | 'live';
  title: string;
  host_id: string;
  host_name: string;
  scheduled_for: string | null;
  started_at: string | null;
  ended_at: string | null;
  invite_all: boolean;
  created_at: string;
}

const roomOf = ({ kind, id }: Pick<Meeting, 'id' | 'kind'>) => `${kind}-${id}`;
/** How long a room waits for somebody to come, or to come back, before it counts as over. */
const EMPTY = { meeting: 600, live: 60 };

const now = () => new Date().toISOString();
const firstName = (name: string) => name.trim().split(/\s+/)[0];
const one = v.object({ meeting_id: uuid });
const title = v.optional(v.pipe(v.string(), v.trim(), v.maxLength(80)), '');
const people = v.pipe(v.array(uuid), v.maxLength(1000));

async function read(context: Context, id: string, kind?: Meeting['kind']): Promise<Meeting> {
  const { data, error } = await context.db.from('meetings').select().eq('id', id).maybeSingle();
  if (error) throw error;
  if (!data || (kind && data.kind !== kind)) throw new Refused('This meeting does not exist any more.');
  return data;
}

async function roleIn({ id }: Meeting, member: Member, context: Context): Promise<string> {
  const { data, error } = await context.db.rpc('meeting_role', { meeting: id, member: member.id });
  if (error) throw error;
  if (data) return data;
  await refuseRemoved(context, id, member.id);
  throw new Refused('This meeting is for the people who were invited.');
}

/** The meeting, for those who may lead it. */
async function led(context: Context, id: string, member: Member): Promise<Meeting> {
  const meeting = await read(context, id);
  if (meeting.host_id !== member.id && (!member.leader || member.banned)) {
    throw new Refused('Only the host and church leaders can do that.');
  }
  return meeting;
}

/** The meeting, for those who may lead it, with somebody whom they may mute or remove. */
async function moderated(context: Context, id: string, member: Member, identity: string): Promise<Meeting> {
  const meeting = await led(context, id, member);
  if (identity === meeting.host_id) throw new Refused('The host can not be muted or removed.');
  return meeting;
}

const tellOf = (context: Context, { id }: Meeting, member: Member, about: string, people?: string[]) =>
  tell(context, 'meeting_news', { meeting: id, about, teller: member.id, people: people ?? null });

/** A line in the church's news, which everybody reads: not for meetings of a few. */
async function announce(context: Context, meeting: Meeting, kind: string, words: string): Promise<void> {
  if (!meeting.invite_all || meeting.kind !== 'meeting') return;
  const { error } = await context.db
    .from('updates')
    .insert({ kind, title: words, body: meeting.title, author: meeting.host_id, ref: meeting.id });
  if (error) throw error;
}

async function session(context: Context, meeting: Meeting, member: Member, role: string) {
  const isWatching = meeting.kind === 'live' && role !== 'host';
  const guest = { ...(await guestOf(member, role, context)), watches: isWatching, silent: member.banned };
  const way = await roomsOf(context).enter(roomOf(meeting), guest, EMPTY[meeting.kind]);
  return { ...way, role: isWatching ? 'viewer' : role, meeting };
}

/** Makes a meeting or live. It isn't `fresh` when the same request made it a moment ago, and its answer got lost. */
async function make(
  context: Context,
  host: Member,
  asked: Pick<Meeting, 'kind' | 'title'> & {
    planned?: string;
    invite_all?: boolean;
    description?: string;
    people?: string[];
  },
): Promise<{ meeting: Meeting; fresh: boolean }> {
  const { data, error } = await context.db.rpc('make_meeting', {
    ...asked,
    host: host.id,
    host_name: host.name,
  });
  if (error) throw error;
  return data;
}

/** Ends a meeting; null when it was over already. When its room was `left`, a plan stands whose host only looked in. */
export async function end(context: Context, id: string, left = false): Promise<Meeting | null> {
  const open = context.db.from('meetings').update({ ended_at: now() }).eq('id', id).is('ended_at', null);
  const { data, error } = await (left ? open.or('started_at.not.is.null,scheduled_for.is.null') : open)
    .select()
    .maybeSingle<Meeting>();
  if (error) throw error;
  if (data?.started_at) await announce(context, data, 'meeting_ended', 'The meeting has ended');
  return data;
}

/** A host is in one live at a time. */
async function endOthers(context: Context, { id, host_id }: Meeting): Promise<void> {
  const { data, error } = await context.db
    .from('meetings')
    .update({ ended_at: now() })
    .match({ host_id, kind: 'live' })
    .neq('id', id)
    .is('ended_at', null)
    .select();
  if (error) throw error;
  await Promise.all(data.map((old) => roomsOf(context).close(roomOf(old))));
}

export async function wasRemoved({ db }: Context, meeting_id: string, identity: string): Promise<boolean> {
  const { data, error } = await db.from('meeting_removed').select('identity').match({ meeting_id, identity });
  if (error) throw error;
  return data.length > 0;
}

async function refuseRemoved(context: Context, meeting_id: string, identity: string): Promise<void> {
  if (await wasRemoved(context, meeting_id, identity))
    throw new Refused('The host removed you from the meeting.');
}

/** A meeting or live begins, and the others hear of it, once. */
async function begin(context: Context, id: string, member: Member): Promise<void> {
  const { data, error } = await context.db
    .from('meetings')
    .update({ started_at: now() })
    .eq('id', id)
    .is('started_at', null)
    .is('ended_at', null)
    .select()
    .maybeSingle<Meeting>();
  if (error) throw error;
  if (!data) return;
  if (data.kind === 'live') await endOthers(context, data);
  await announce(context, data, 'meeting_started', `${data.host_name} started a meeting`);
  await tellOf(context, data, member, `${data.kind}_started`);
}

const refuseEnded = (meeting: Meeting) => {
  if (meeting.ended_at) throw new Refused(`This ${meeting.kind} has ended.`);
};

/** The phone says by `open` when its member is in. Earlier versions don't: for them it begins at once. */
const opens = v.optional(v.boolean(), false);

async function lead(context: Context, asked: Meeting, member: Member, role: string, isOpening: boolean) {
  const entered = await session(context, asked, member, role);
  if (isOpening) return entered;
  await begin(context, asked.id, member);
  const meeting = await read(context, asked.id);
  refuseEnded(meeting);
  return { ...entered, meeting };
}

function refuseClosed(meeting: Meeting, otherwise: string) {
  refuseEnded(meeting);
  if (!meeting.started_at) throw new Refused(`This meeting has not started yet. ${otherwise}`);
}

export const meetingActions = {
  start: action(
    v.union([v.object({ meeting_id: uuid, opens }), v.object({ title, opens })]),
    async (asked, member, context) => {
      mayRing(member);
      if (!('meeting_id' in asked)) {
        const name = asked.title || `${firstName(member.name)}’s meeting`;
        const { meeting } = await make(context, member, { kind: 'meeting', title: name });
        return lead(context, meeting, member, 'host', asked.opens);
      }
      const planned = await led(context, asked.meeting_id, member);
      refuseEnded(planned);
      return lead(context, planned, member, await roleIn(planned, member, context), asked.opens);
    },
  ),

  /** Whoever has started a meeting or live is in its room: now it begins. */
  open: action(one, async ({ meeting_id }, member, context) => {
    const meeting = await led(context, meeting_id, member);
    await begin(context, meeting_id, member);
    // It was cancelled while they were on their way: nobody would come.
    if (meeting.ended_at) await roomsOf(context).close(roomOf(meeting));
    return { ok: true };
  }),

  join: action(one, async ({ meeting_id }, member, context) => {
    const meeting = await read(context, meeting_id, 'meeting');
    const role = await roleIn(meeting, member, context);
    refuseClosed(meeting, 'You will get a notification when it does.');
    return session(context, meeting, member, role);
  }),

  schedule: action(
    v.object({
      title,
      description: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(500)), ''),
      scheduled_for: v.pipe(v.string(), v.isoTimestamp()),
      invite_all: v.boolean(),
      invite: people,
    }),
    async (asked, member, context) => {
      mayRing(member);
      const name = asked.title || `${firstName(member.name)}’s meeting`;
      const { meeting, fresh } = await make(context, member, {
        kind: 'meeting',
        title: name,
        description: asked.description || undefined,
        planned: asked.scheduled_for,
        invite_all: asked.invite_all,
        people: asked.invite,
      });
      // The first request may have failed before all were invited, or had fewer people.
      const added = asked.invite_all ? [] : (await invite(context, meeting, member, asked.invite)).fresh;
      if (fresh) await tellOf(context, meeting, member, 'meeting_planned');
      else if (added.length) await tellOf(context, meeting, member, 'meeting_planned', added);
      return { meeting };
    },
  ),

  invite: action(v.object({ meeting_id: uuid, invite: people }), async (asked, member, context) => {
    mayRing(member);
    const meeting = await read(context, asked.meeting_id, 'meeting');
    await roleIn(meeting, member, context);
    refuseEnded(meeting);
    const { invited, fresh } = await invite(context, meeting, member, asked.invite, true);
    if (fresh.length) await tellOf(context, meeting, member, 'meeting_invites', fresh);
    return { invited };
  }),

  cancel: action(one, async ({ meeting_id }, member, context) => {
    const meeting = await led(context, meeting_id, member);
    const cancelled = await end(context, meeting.id);
    if (cancelled) await tellOf(context, meeting, member, 'meeting_cancelled');
    // Somebody else may have started it meanwhile.
    if (cancelled?.started_at) await roomsOf(context).close(roomOf(meeting));
    return { ok: true };
  }),

  mute_all: action(one, async ({ meeting_id }, member, context) => {
    const meeting = await led(context, meeting_id, member);
    await roomsOf(context).muteOthers(roomOf(meeting), member.id);
    return { ok: true };
  }),

  mute: action(
    v.object({
      meeting_id: uuid,
      identity: v.string(),
      kind: v.picklist(['audio', 'video'] satisfies Kind[]),
    }),
    async ({ meeting_id, identity, kind }, member, context) => {
      const meeting = await moderated(context, meeting_id, member, identity);
      await roomsOf(context).muteOne(roomOf(meeting), identity, kind);
      return { ok: true };
    },
  ),

  remove: action(
    v.object({ meeting_id: uuid, identity: v.pipe(v.string(), v.maxLength(100)) }),
    async ({ meeting_id, identity }, member, context) => {
      const meeting = await moderated(context, meeting_id, member, identity);
      // The person is listed as removed first, so that they can't come straight back.
      const { error } = await context.db
        .from('meeting_removed')
        .upsert({ meeting_id, identity }, { ignoreDuplicates: true });
      if (error) throw error;
      await roomsOf(context).remove(roomOf(meeting), identity);
      return { ok: true };
    },
  ),

  end: action(one, async ({ meeting_id }, member, context) => {
    const meeting = await led(context, meeting_id, member);
    await end(context, meeting.id);
    await roomsOf(context).close(roomOf(meeting));
    return { ok: true };
  }),

  live_start: action(v.object({ title, opens }), async (asked, member, context) => {
    mayRing(member);
    const name = asked.title || `${firstName(member.name)} is live`;
    const { meeting } = await make(context, member, { kind: 'live', title: name });
    return lead(context, meeting, member, 'host', asked.opens);
  }),

  live_join: action(one, async ({ meeting_id }, member, context) => {
    const live = await read(context, meeting_id, 'live');
    const role = await roleIn(live, member, context);
    refuseEnded(live);
    return session(context, live, member, role);
  }),
};

async function invite(
  context: Context,
  meeting: Meeting,
  member: Member,
  ids: string[],
  again = false,
): Promise<{ invited: number; fresh: string[] }> {
  const { data, error } = await context.db.rpc('invite_to_meeting', {
    meeting: meeting.id,
    inviter: member.id,
    people: ids,
    again,
  });
  if (error) throw error;
  return data;
}

const guard = limit(60, 60);

/** People without the app, who have nothing but the meeting's link. */
export const guestActions = {
  /** What the join page shows before anybody comes in. */
  guest_look: {
    form: one,
    async run({ meeting_id }: v.InferOutput<typeof one>, context: Context) {
      guard(context.address);
      const { title, host_name, started_at, ended_at } = await read(context, meeting_id, 'meeting');
      return { meeting: { title, host_name, started_at, ended_at } };
    },
  },
  guest_join: {
    form: v.object({
      meeting_id: uuid,
      name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(40)),
      /** Made by the browser and kept there, so that a guest who was put out stays out. */
      guest: uuid,
    }),
    async run(
      { meeting_id, name, guest }: { meeting_id: string; name: string; guest: string },
      context: Context,
    ) {
      guard(context.address);
      const meeting = await read(context, meeting_id, 'meeting');
      refuseClosed(meeting, 'Come back when it begins.');
      // The others see the identity; with the browser's own id they could take the guest's place.
      const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(`${meeting_id} ${guest}`));
      const identity = `guest-${[...new Uint8Array(hash.slice(0, 8))].map((byte) => byte.toString(16).padStart(2, '0')).join('')}`;
      await refuseRemoved(context, meeting_id, identity);
      const way = await roomsOf(context).enter(
        roomOf(meeting),
        { identity, name, about: { role: 'guest' } },
        EMPTY.meeting,
      );
      const { id, title, started_at, host_name } = meeting;
      return { ...way, role: 'guest', meeting: { id, title, started_at, host_name } };
    },
  },
};

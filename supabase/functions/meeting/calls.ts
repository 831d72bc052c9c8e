import * as v from 'valibot';
import { Refused } from '../_shared/answers.ts';
import { limit } from '../_shared/limit.ts';
import type { Context, Member } from '../_shared/serve.ts';
import { action, guestOf, mayRing, tell, uuid } from './actions.ts';
import { roomsOf } from './rooms.ts';

interface Call {
  id: string;
  caller: string;
  callee: string;
  status: string;
  video: boolean;
}

const roomOf = (id: string) => `call-${id}`;
/** Longer than any phone rings. */
const RINGS = 90_000;
const EMPTY = 60;
/** The database's answer to an id without a member. */
const NOBODY = '23503';

async function enter(call: Call, member: Member, context: Context) {
  return roomsOf(context).enter(roomOf(call.id), await guestOf(member, 'member', context), EMPTY);
}

/**
 * Moves a call on, if it stands at `from`. A call that is over is never written again, not even with what it holds
 * already: phones answer every change of a call that has just ended.
 */
async function move(
  context: Context,
  id: string,
  from: string,
  side: string,
  change: object,
): Promise<Call | null> {
  const { data, error } = await context.db
    .from('calls')
    .update(change)
    .eq('id', id)
    .eq('status', from)
    .or(side)
    .select()
    .maybeSingle();
  if (error) throw error;
  return data;
}

const now = () => new Date().toISOString();
const one = v.object({ id: uuid });
const over = () => new Refused('This call has ended.');
const isOn = ({ status }: Call) => status === 'ringing' || status === 'answered';
const unrings = limit(60, 600);

/** What `call_end` does, also for a call whose phones are both gone. */
export async function endCall(context: Context, id: string, side: string): Promise<boolean> {
  const ended = { ended_at: now() };
  return Boolean(
    (await move(context, id, 'ringing', side, { status: 'missed', ...ended })) ??
      (await move(context, id, 'answered', side, { status: 'ended', ...ended })),
  );
}

export const callActions = {
  /** `id` is the phone's name for the call: asked again under it, nobody is rung twice. Earlier versions give none. */
  call_start: action(
    v.object({ id: v.optional(uuid), to: uuid, video: v.boolean() }),
    async ({ id, to, video }, member, context) => {
      mayRing(member);
      if (to === member.id) throw new Refused('You can not call yourself.');
      roomsOf(context);
      const { data, error } = await context.db.rpc('ring', {
        id,
        caller: member.id,
        callee: to,
        with_video: video,
      });
      if (error && error.code !== NOBODY) throw error;
      // The same words for a member who has blocked the caller and one who is gone: nobody learns of a block.
      if (!data) throw new Refused('This member can not be called right now.');
      const { call, fresh } = data as { call: Call; fresh: boolean };
      if (!isOn(call)) throw over();
      const way = await enter(call, member, context).catch(async (error) => {
        // Nobody is to be rung by a call that has no room.
        if (fresh) await endCall(context, call.id, `caller.eq.${member.id}`);
        throw error;
      });
      if (fresh) await tell(context, 'call_news', { call: call.id });
      return { call, ...way };
    },
  ),

  call_ringing: action(one, async ({ id }, member, context) => {
    const { error } = await context.db
      .from('calls')
      .update({ ringing_at: now() })
      .match({ id, callee: member.id, status: 'ringing' })
      .is('ringing_at', null);
    if (error) throw error;
    return { ok: true };
  }),

  call_answer: action(
    v.object({ id: uuid, phone: v.optional(uuid) }),
    async ({ id, phone }, member, context) => {
      const { data, error } = await context.db
        .from('calls')
        .update({ status: 'answered', answered_at: now(), answered_on: phone })
        .match({ id, callee: member.id, status: 'ringing' })
        .gt('created_at', new Date(Date.now() - RINGS).toISOString())
        .select()
        .maybeSingle();
      if (error) throw error;
      if (data) return enter(data, member, context);
      // The answer to the first request may have been lost on its way.
      const before = await context.db.from('calls').select().match({ id, callee: member.id }).maybeSingle();
      if (before.error) throw before.error;
      if (before.data?.status !== 'answered') throw over();
      if (!phone || before.data.answered_on !== phone) throw new Refused('You answered on another phone.');
      return enter(before.data, member, context);
    },
  ),

  call_decline: action(one, async ({ id }, member, context) => {
    const declined = { status: 'declined', ended_at: now() };
    // The room closes by itself: sooner, and the caller would read "ended" before the row says who declined.
    await move(context, id, 'ringing', `callee.eq.${member.id}`, declined);
    return { ok: true };
  }),

  /** With `to`, whom the phone was calling, when it hangs up before it knows whether that has reached the server. */
  call_end: action(v.object({ id: uuid, to: v.optional(uuid) }), async ({ id, to }, member, context) => {
    if (to) {
      unrings(member.id);
      const { error } = await context.db.rpc('unring', { id, caller: member.id, callee: to });
      if (error) throw error;
    }
    if (await endCall(context, id, `caller.eq.${member.id},callee.eq.${member.id}`)) {
      await roomsOf(context).close(roomOf(id));
    }
    return { ok: true };
  }),
};

import * as v from 'valibot';
import { json, Refused, redirect, sentence } from '../_shared/answers.ts';
import { body, type Context, type Handler } from '../_shared/serve.ts';
import { webOrigin } from '../_shared/told.ts';
import type { Action } from './actions.ts';
import { callActions, endCall } from './calls.ts';
import { end, guestActions, meetingActions, wasRemoved } from './meetings.ts';
import { roomsOf } from './rooms.ts';

const members: Record<string, Action> = { ...callActions, ...meetingActions };
const guests: Record<
  string,
  { form: v.GenericSchema; run(asked: never, context: Context): Promise<object> }
> = guestActions;

const named = <Value>(table: Record<string, Value>, name: string): Value | undefined =>
  Object.hasOwn(table, name) ? table[name] : undefined;

function read<Form extends v.GenericSchema>(form: Form, asked: unknown): never {
  const parsed = v.safeParse(form, asked);
  if (!parsed.success) throw new Refused('The app sent something the church server does not know.');
  return parsed.output as never;
}

/** The page on which people without the app join is a part of the browser build. */
function joinPage(request: Request, context: Context): Response {
  const id = v.safeParse(v.pipe(v.string(), v.uuid()), new URL(request.url).searchParams.get('m'));
  if (!id.success) return sentence('This link is not complete.', 400);
  const web = webOrigin(context);
  return web ? redirect(`${web}/?join=${id.output}`) : sentence('Join this meeting in the Halvo Orvane app.');
}

async function isOver({ db }: Context, table: 'calls' | 'meetings', id: string): Promise<boolean> {
  const { data, error } = await db.from(table).select('ended_at').eq('id', id).maybeSingle();
  if (error) throw error;
  return !data || data.ended_at !== null;
}

async function hear(request: Request, context: Context): Promise<Response> {
  const rooms = roomsOf(context);
  const { event, room, identity } = await rooms.told(request);
  const [, kind, id] = /^(call|meeting|live)-(.+)$/.exec(room) ?? [];
  if (id && event === 'participant_joined') {
    // A pass that somebody has kept opens the door after they were put out, and in some services after the end.
    if (await isOver(context, kind === 'call' ? 'calls' : 'meetings', id)) await rooms.close(room);
    else if (kind !== 'call' && (await wasRemoved(context, id, identity))) await rooms.remove(room, identity);
  } else if (id && event === 'room_finished') {
    // What was left by everybody: a lost phone can't say that its call is over.
    if (kind === 'call') await endCall(context, id, 'caller.not.is.null');
    else await end(context, id, true);
  }
  return json({ ok: true });
}

/** Calls, meetings and lives: who may do what in them, and the rooms in which they take place. */
export const meeting: Handler = async (request, context) => {
  if (request.method === 'GET') return joinPage(request, context);
  if (request.headers.get('content-type')?.startsWith('application/webhook+json'))
    return hear(request, context);
  const asked = await body(request, v.looseObject({ action: v.string() }));
  const guest = named(guests, asked.action);
  if (guest) return json(await guest.run(read(guest.form, asked), context));
  const known = named(members, asked.action);
  if (!known) throw new Refused('The app sent something the church server does not know.');
  return json(await known.run(read(known.form, asked), await context.member(), context));
};

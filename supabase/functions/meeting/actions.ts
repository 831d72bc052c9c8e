import * as v from 'valibot';
import { Refused } from '../_shared/answers.ts';
import { limit } from '../_shared/limit.ts';
import { deliver } from '../_shared/notify.ts';
import type { Context, Member } from '../_shared/serve.ts';
import type { Guest } from './rooms.ts';

export interface Action {
  form: v.GenericSchema;
  run(asked: never, member: Member, context: Context): Promise<object>;
}

/** Something that a signed-in member asks for, with the form of the request. */
export const action = <Form extends v.GenericSchema>(
  form: Form,
  run: (asked: v.InferOutput<Form>, member: Member, context: Context) => Promise<object>,
): Action => ({ form, run });

export const uuid = v.pipe(v.string(), v.uuid());

const rings = limit(30, 600);

/** Before everything that rings the phones of others, which may be the whole church's. */
export function mayRing(member: Member): void {
  if (member.banned)
    throw new Refused('This account has been stopped from posting. Speak to a church leader.');
  rings(member.id);
}

/** Lets the database say which phones hear of a call or a meeting, and tells them. */
export async function tell(context: Context, news: 'call_news' | 'meeting_news', of: object): Promise<void> {
  const { data, error } = await context.db.rpc(news, of);
  if (error) throw error;
  deliver(data, context);
}

/** A member as the others in a room see them. */
export async function guestOf(member: Member, role: string, context: Context): Promise<Guest> {
  const { data, error } = await context.db
    .from('profiles')
    .select('avatar_path, is_verified')
    .eq('id', member.id)
    .single();
  if (error) throw error;
  const avatar = data.avatar_path
    ? `${context.setting('SUPABASE_URL')}/storage/v1/object/public/avatars/${data.avatar_path}`
    : undefined;
  return {
    identity: member.id,
    name: member.name,
    about: { role, verified: data.is_verified, avatar },
  };
}

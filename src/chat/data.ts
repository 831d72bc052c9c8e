import type { ForwardRow } from '#/chat/actions/forward';
import { backend, done, everyRow, rowOrNull, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { isRefused } from '#/core/errors';
import { addOnce } from '#/core/once';
import { type Person, person } from '#/core/people';
import { pushFor } from '#/notices/push';
import { Spoken } from '#/platform/errors';
import type { TalkRow } from '#/social/talk/room';

/** A private conversation in a list: the other member and the newest message. */
export type ConversationRow = Database['public']['Functions']['my_conversations']['Returns'][number];

const CARD = 'id, name, avatar_path, is_verified';

/** The member's private conversations, the last written in first. */
export async function readConversations(): Promise<ConversationRow[]> {
  const list = await everyRow((from, to) =>
    backend().rpc('my_conversations').order('partner').range(from, to),
  );
  return [...list].sort((a, b) => (a.last_at < b.last_at ? 1 : -1));
}

export async function readPerson(id: string): Promise<Person | null> {
  const card = rowOrNull(await backend().from('member_cards').select(CARD).eq('id', id).maybeSingle());
  return card && person(card);
}

/** Sends a copy of a message to a member; false when the backend didn't take it. */
export async function forward(row: ForwardRow, recipient: string): Promise<boolean> {
  try {
    pushFor({ dm_id: await addOnce('direct_messages', { ...row, recipient, forwarded: true }) });
    return true;
  } catch {
    return false;
  }
}

/** Everything that the partner has written counts as read now. */
export async function markRead(me: string, partner: string): Promise<void> {
  const unread = backend().from('direct_messages').update({ read_at: new Date().toISOString() });
  done(await unread.eq('recipient', me).eq('sender', partner).is('read_at', null));
}

export async function deleteMessage(id: string): Promise<void> {
  done(await backend().from('direct_messages').delete().eq('id', id));
}

export async function pinMessage(id: string, pin: boolean): Promise<void> {
  done(await backend().rpc('pin_dm', { mid: id, pin }));
}

export async function editMessage(id: string, text: string): Promise<TalkRow> {
  const answer = await backend().rpc('edit_dm', { mid: id, new_body: text });
  // Deleted meanwhile on another phone, for instance: trying again would not help.
  if (isRefused(answer.error)) throw new Spoken('This message can no longer be changed.');
  return rows(answer) as TalkRow;
}

/** What the church leaders get to see of a report. */
type Excerpt = { id?: string; from?: 'me' | 'them'; kind: string; body: string | null; at: string };

export async function report(reported: string, messages: Excerpt[], reason?: 'message'): Promise<void> {
  const row = { reported, last_messages: messages, ...(reason && { reason }) };
  done(await backend().from('chat_reports').insert(row));
}

/** Whether the notices of a conversation are off: a partner's id, or "g:" and a group's. */
export async function isMuted(target: string): Promise<boolean> {
  return rows(await backend().from('chat_mutes').select('target').eq('target', target)).length > 0;
}

export async function setMuted(me: string, target: string, muted: boolean): Promise<void> {
  const mutes = backend().from('chat_mutes');
  done(
    muted
      ? await mutes.upsert({ user_id: me, target, until: null })
      : await mutes.delete().eq('target', target).eq('user_id', me),
  );
}

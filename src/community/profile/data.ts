import { backend, done, rows } from '#/core/backend';
import type { MemberCard } from '#/core/people';
import { setBlocked } from '#/social/people/blocks';
import { setFollow } from '#/social/people/follows';

const COLUMNS =
  'id, name, username, avatar_path, cover_path, bio, is_admin, is_verified, created_at, role_title, life_verse, is_private';

/** Null for somebody who is no member. */
export async function readCard(id: string): Promise<MemberCard | null> {
  const { data, error } = await backend().from('member_cards').select(COLUMNS).eq('id', id).maybeSingle();
  // Half an id, as in a damaged link, is nobody's.
  if (error && error.code !== '22P02') throw error;
  return data as MemberCard | null;
}

/** Who blocks somebody doesn't follow them any longer. */
export async function block(me: string, id: string): Promise<void> {
  await setBlocked(me, id, true);
  await setFollow(id, false).catch(() => {});
}

/** What the member got from another one in the feed's conversations, the last first. */
async function heardFrom(id: string) {
  const messages = backend().from('community_messages').select('id, kind, body, at:created_at');
  return rows(await messages.eq('sender', id).order('created_at', { ascending: false }).limit(20));
}

/** Tells the church's leaders of a member; they get to see what that one says of themselves and wrote to the reporter. */
export async function reportMember({ id, bio }: Partial<MemberCard>): Promise<void> {
  const page = { id: id!, kind: 'text', body: bio ?? '', at: new Date().toISOString() };
  // A report without them is better than none.
  const heard = await heardFrom(id!).catch(() => []);
  done(
    await backend()
      .from('chat_reports')
      .insert({ reported: id!, reason: 'profile', last_messages: [page, ...heard] }),
  );
}

import { backend, doneOnce, rowOrNull, rows } from '#/core/backend';
import type { MemberCard } from '#/core/people';

/** Whether the member has blocked the other. Nobody learns of the opposite. */
export async function hasBlocked(me: string, other: string): Promise<boolean> {
  const block = backend().from('blocks').select('blocked').eq('blocker', me).eq('blocked', other);
  return rowOrNull(await block.maybeSingle()) !== null;
}

export async function setBlocked(me: string, other: string, blocked: boolean): Promise<void> {
  const blocks = backend().from('blocks');
  doneOnce(
    await (blocked
      ? blocks.insert({ blocker: me, blocked: other })
      : blocks.delete().eq('blocker', me).eq('blocked', other)),
  );
}

/** Whom the member has blocked. */
export async function readBlocked(me: string): Promise<MemberCard[]> {
  const blocked = rows(await backend().from('blocks').select('blocked').eq('blocker', me));
  if (!blocked.length) return [];
  const ids = blocked.map((row) => row.blocked);
  const cards = backend().from('member_cards').select('id, name, username, avatar_path').in('id', ids);
  return rows(await cards) as MemberCard[];
}

import { backend, rows } from '#/core/backend';
import type { MessageTable } from '#/core/outbox';
import type { MessageRow } from '#/social/message';

/** A conversation, and what everything kept for it is called. */
export interface Room {
  /** Of its messages in the outbox. */
  key: string;
  /** Of its copy on the phone. */
  cache: string;
  table: MessageTable;
  /** Which rows of the table are its messages. */
  where: string;
  /** How many messages are read at a time, and kept on the phone. */
  limit: number;
}

export const churchRoom: Room = {
  key: 'church',
  cache: 'church',
  table: 'messages',
  where: 'hidden.is.false',
  limit: 150,
};

// Ids come from links and notices too: quoted, none of them can end its part of the filter.
const quoted = (id: string) => `"${id.replace(/[\\"]/g, '\\$&')}"`;

export function dmRoom(me: string, partner: string): Room {
  const between = (from: string, to: string) => `and(sender.eq.${quoted(from)},recipient.eq.${quoted(to)})`;
  return {
    key: `dm:${partner}`,
    cache: `dm-${me}-${partner}`,
    table: 'direct_messages',
    where: `${between(me, partner)},${between(partner, me)}`,
    limit: 200,
  };
}

export const groupRoom = (group: string): Room => ({
  key: `g:${group}`,
  cache: `g-${group}`,
  table: 'chat_group_messages',
  where: `group_id.eq.${quoted(group)}`,
  limit: 200,
});

/** The newest messages, or those up to the time `before`, newest first. */
export async function readMessages<Row extends MessageRow>(
  { table, where, limit }: Pick<Room, 'table' | 'where' | 'limit'>,
  before?: string,
  client = backend(),
): Promise<Row[]> {
  let query = client.from(table).select().or(where);
  // Several messages can bear the time at which a page ends, so that time is part of the next page too.
  if (before) query = query.lte('created_at', before);
  // The list itself tries again; the client's own attempts would only keep it from saying that there is no network.
  const newest = query.order('created_at', { ascending: false }).order('id');
  const answer = await newest.limit(limit).retry(false);
  return rows(answer) as unknown as Row[];
}

import type { DirectMessage } from '#/chat/data';
import { mergeRows, patchRow } from '#/chat/rows';
import type { Binding, RowChange } from '#/core/channel';
import { locationOf, parseSticker } from '#/social/bodies';
import { isWaiting } from '#/social/message';

/** The live rows of one conversation; `hear` tells them apart by their place. */
export const liveRows = (me: string): Binding[] => [
  { event: 'INSERT', table: 'direct_messages', filter: `recipient=eq.${me}` },
  { event: 'UPDATE', table: 'direct_messages', filter: `sender=eq.${me}` },
  { event: 'UPDATE', table: 'direct_messages', filter: `recipient=eq.${me}` },
  { event: 'DELETE', table: 'direct_messages' },
  { event: '*', table: 'dm_reactions' },
];
export const REACTIONS = 4;

/** The list after a new or changed row. Rows of the member's other conversations come along and change nothing. */
export function hear(list: DirectMessage[], change: RowChange, partner: string): DirectMessage[] {
  const row = change.new as unknown as DirectMessage;
  if (change.eventType === 'INSERT') return row.sender === partner ? mergeRows(list, [row]) : list;
  const { id, read_at, pinned_at, edited_at, body } = row;
  // Long texts are left out of a change that didn't touch them.
  return patchRow(list, { id, read_at, pinned_at, ...(body ? { edited_at, body } : null) });
}

/** Where the member had stopped reading: the oldest unread message and how many there are. */
export function unreadFrom(rows: DirectMessage[], me: string): { id: string; count: number } | null {
  const unread = rows.filter((row) => row.recipient === me && !row.read_at);
  const oldest = unread.at(-1);
  return oldest ? { id: oldest.id, count: unread.length } : null;
}

export interface Filter {
  /** Cleared up to this time. */
  since?: string | null;
  search: string;
}

export function shownRows(rows: DirectMessage[], { since, search }: Filter): DirectMessage[] {
  const wanted = search.trim().toLowerCase();
  if (!since && !wanted) return rows;
  return rows.filter(
    (row) =>
      (!since || row.created_at > since) && (!wanted || (row.body ?? '').toLowerCase().includes(wanted)),
  );
}

/** The pinned messages, the last pinned first. */
export const pinnedRows = (rows: DirectMessage[]): DirectMessage[] =>
  rows
    .filter((row) => row.pinned_at)
    .sort((a, b) => (a.pinned_at! < b.pinned_at! ? 1 : a.pinned_at! > b.pinned_at! ? -1 : 0));

const CALL = /^(📞|📹) /u;

/** Only typed text can be written anew. */
export const canEdit = (m: DirectMessage, me: string): boolean =>
  m.sender === me &&
  m.kind === 'text' &&
  !isWaiting(m) &&
  Boolean(m.body) &&
  !parseSticker(m.body) &&
  !locationOf(m) &&
  !CALL.test(m.body!);

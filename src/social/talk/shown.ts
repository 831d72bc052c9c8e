import { findable } from '#/core/format';
import { authorOf, type MessageRow } from '#/social/message';
import type { TalkRow } from '#/social/talk/room';
import type { TalkState } from '#/social/talk/state';

/** Where the member had stopped reading: the oldest unread message and how many there are. */
export function unreadFrom(rows: TalkRow[], me: string | undefined): { id: string; count: number } | null {
  const unread = rows.filter((row) => row.recipient === me && !row.read_at);
  const oldest = me && unread.at(-1);
  return oldest ? { id: oldest.id, count: unread.length } : null;
}

const byTime = (a: MessageRow, b: MessageRow) => (a.created_at < b.created_at ? 1 : -1);

/** What waits for the network stands below everything; what was refused keeps its place. */
export function withPending(rows: TalkRow[], pending: TalkRow[]): TalkRow[] {
  if (!pending.length) return rows;
  const refused = pending.filter((row) => row.failed);
  const waiting = pending.filter((row) => !row.failed);
  if (!refused.length) return [...waiting, ...rows];
  const sending = rows.filter((row) => row.sending);
  const stored = rows.filter((row) => !row.sending);
  return [...waiting, ...sending, ...[...refused, ...stored].sort(byTime)];
}

/** From when older messages can be fetched; null when there are none that may show. */
export function olderThan({ phase, rows, whole, since }: TalkState): string | null {
  const last = rows.findLast((row) => !row.sending);
  if (!last || phase !== 'read' || whole || (since && last.created_at <= since)) return null;
  return last.created_at;
}

export interface Filter {
  /** Cleared up to this time. */
  since?: string | null;
  search: string | null;
}

export function shownRows(rows: TalkRow[], { since, search }: Filter): TalkRow[] {
  const wanted = findable((search ?? '').trim());
  if (!since && !wanted) return rows;
  return rows.filter(
    (row) => (!since || row.created_at > since) && (!wanted || findable(row.body ?? '').includes(wanted)),
  );
}

/** The pinned messages, the last pinned first. */
export const pinnedRows = (rows: TalkRow[]): TalkRow[] =>
  rows
    .filter((row) => row.pinned_at)
    .sort((a, b) => (a.pinned_at! < b.pinned_at! ? 1 : a.pinned_at! > b.pinned_at! ? -1 : 0));

export const isMine = (row: TalkRow, me: string | undefined): boolean => authorOf(row) === me;

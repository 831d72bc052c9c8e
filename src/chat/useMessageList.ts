import { type Dispatch, type SetStateAction, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { type Room, readMessages } from '#/chat/rooms';
import { dropRow, firstAnswer, mergeRows } from '#/chat/rows';
import { isNetworkError, plainError } from '#/core/errors';
import { readCache, writeCache } from '#/core/listCache';
import { type PendingRow, usePending } from '#/core/outbox';
import { useCatchUp } from '#/notices/catchUp';
import type { MessageRow } from '#/social/message';

const SAVED_ONLY =
  'You’re offline. Showing saved messages; anything you send goes when the internet is back.';

interface Options<Row> {
  /** Shows a line of feedback; an empty one clears it. */
  say(text: string): void;
  /** Hears the messages of every page read from the backend: to mark them read, to load their reactions. */
  onRead?(rows: Row[]): void;
  /** Messages up to this time are cleared on this phone, so no page of them is needed. */
  since?: string | null;
}

export interface MessageList<Row> {
  /** Newest first; rows still on their way on top. */
  rows: Row[];
  change: Dispatch<SetStateAction<Row[]>>;
  /** Takes in messages that were read. */
  merge(rows: Row[]): void;
  /** A deleted message leaves, and no answer that was on its way brings it back. */
  drop(id: string): void;
  /** Messages that wait in the outbox, newest first: they stand above `rows`. */
  pending: PendingRow[];
  loading: boolean;
  /** Reads the page before the oldest message. */
  older(): void;
  /** Back at the newest message: lets go of the older pages. */
  newest(): void;
  /** Reads the newest page again, in place of all that is listed: more was missed than a catch-up brings. */
  renew(): void;
}

type Phase = 'loading' | 'copy' | 'failed' | 'read';

/**
 * The messages of one conversation: at once from the phone's copy, then from the backend, older ones by the page.
 * Another conversation needs a screen of its own (a `key`).
 */
export function useMessageList<Row extends MessageRow>(
  room: Room,
  me: string | undefined,
  options: Options<Row>,
): MessageList<Row> {
  const [rows, change] = useState<Row[]>([]);
  const [phase, setPhase] = useState<Phase>('loading');
  const copied = useRef<ReadonlySet<string>>(new Set());
  const now = useRef({ options, rows, phase, ended: false, reading: false, shown: true }).current;
  Object.assign(now, { options, rows });

  const gone = useRef(new Set<string>()).current;
  const left = (read: Row[]) => (gone.size ? read.filter(({ id }) => !gone.has(id)) : read);
  const merge = useCallback((read: Row[]) => change((list) => mergeRows(list, left(read))), []);
  const drop = useCallback((id: string) => {
    gone.add(id);
    change((list) => dropRow(list, id));
  }, []);

  const go = useCallback((next: Phase) => {
    now.phase = next;
    setPhase(next);
  }, []);

  const load = useCallback(async () => {
    if (now.reading) return;
    now.reading = true;
    try {
      const answer = await readMessages<Row>(room);
      if (!now.shown) return;
      if (now.phase === 'failed') now.options.say('');
      now.ended = answer.length < room.limit;
      change((list) => firstAnswer(list, left(answer), copied.current));
      go('read');
      now.options.onRead?.(answer);
    } catch (error) {
      if (!now.shown || now.phase === 'failed') return;
      go('failed');
      now.options.say(isNetworkError(error) ? SAVED_ONLY : plainError(error));
    } finally {
      now.reading = false;
    }
  }, []);

  const older = useCallback(async () => {
    const last = now.rows.filter((row) => !row.sending).at(-1);
    const { since } = now.options;
    if (!last || now.phase !== 'read' || now.ended || now.reading) return;
    if (since && last.created_at <= since) return;
    now.reading = true;
    try {
      const page = await readMessages<Row>(room, last.created_at);
      if (!now.shown) return;
      now.ended = page.length < room.limit;
      merge(page);
      now.options.onRead?.(page);
    } catch {
      // The next scroll to the end tries again.
    } finally {
      now.reading = false;
    }
  }, []);

  const newest = useCallback(() => {
    if (now.reading || now.rows.length <= 2 * room.limit) return;
    now.ended = false;
    change((list) => list.slice(0, room.limit));
  }, []);

  const renew = useCallback(() => {
    copied.current = new Set(now.rows.filter((row) => !row.sending).map((row) => row.id));
    load();
  }, []);

  useEffect(() => {
    now.shown = true;
    readCache<Row[]>(room.cache).then((copy) => {
      if (!now.shown || now.phase === 'read' || !Array.isArray(copy) || !copy.length) return;
      copied.current = new Set(copy.map((row) => row.id));
      change((list) => mergeRows(copy, list));
      if (now.phase === 'loading') go('copy');
    });
    load();
    return () => {
      now.shown = false;
    };
  }, []);

  // Opened without a network: the list is read as soon as there is one.
  useCatchUp(() => phase === 'failed' && load(), [phase]);

  // Only once the backend has answered: an empty list that was never read must not replace the copy.
  useEffect(() => {
    if (phase === 'read') writeCache(room.cache, rows, room.limit);
  }, [rows, phase]);

  const queued = usePending(room.key, me, (row) =>
    change((list) => mergeRows(list, [row as unknown as Row])),
  );
  const pending = useMemo(() => {
    // Stored, though the answer was lost: it is here already, and the outbox will find out.
    const listed = queued.length ? new Set(rows.map((row) => row.id)) : null;
    return listed ? queued.filter((row) => !listed.has(row.stored_id)) : queued;
  }, [queued, rows]);
  return { rows, change, merge, drop, pending, loading: phase === 'loading', older, newest, renew };
}

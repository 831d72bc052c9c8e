import { useEffect, useMemo, useRef } from 'react';
import { onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { type Backend, backendNow, supabase } from '#/core/backend';
import { isDuplicate, isNetworkError, isRefused, plainError } from '#/core/errors';
import { uuid } from '#/core/ids';
import { KEYS } from '#/core/keys';
import { readJson, writeJson } from '#/core/kv';
import { addToCache } from '#/core/listCache';
import { createStore } from '#/core/store';
import { pushFor } from '#/notices/push';
import { alone } from '#/platform/alone';
import { onForeground } from '#/platform/appState';
import { store } from '#/platform/kv';
import { dropArrived } from '#/social/composer/unsent';
import {
  createOutbox,
  type MessageTable,
  type OutboxItem,
  type PendingRow,
  placeholder,
  type Sender,
  type StoredRow,
  type Verdict,
} from '#/social/outbox/queue';

const KEY = KEYS.outbox;
/** Members choose who may write to them around their videos. */
const REFUSED: Partial<Record<MessageTable, string>> = {
  community_messages: 'This member doesn’t take messages from you here.',
};

interface Failure {
  message?: string;
  code?: string;
}

/**
 * Answers that say nothing about the message itself: no network, a tired server, an expired session, too many at once, a
 * success without the row, such as a Wi-Fi's own page.
 */
function isPassing(error: Failure | null, status: number): boolean {
  return (
    isNetworkError(error) ||
    status < 400 ||
    status === 401 ||
    status === 408 ||
    status === 429 ||
    status >= 500 ||
    /^PGRST30/.test(error?.code ?? '') ||
    /slow down/i.test(error?.message ?? '')
  );
}

/** A dead network can keep a request for ever, and everything behind it. */
const PATIENCE = 20_000;

function patience(): AbortSignal {
  const control = new AbortController();
  setTimeout(() => control.abort(), PATIENCE);
  return control.signal;
}

/** Inserts a row that carries its own id. A repeat after a lost answer finds the row stored and reads it back. */
export async function insertOnce(
  client: Backend,
  table: MessageTable,
  row: { id: string } & Record<string, unknown>,
  token: string,
): Promise<Verdict> {
  // The token is fixed here: the client would take the session of the moment, which may be another member's by then.
  const as = `Bearer ${token}`;
  const isStored = (data: unknown): data is StoredRow => (data as StoredRow | null)?.id === row.id;
  const { data, error, status } = await client
    .from(table)
    .insert(row as never)
    .select()
    .setHeader('Authorization', as)
    .abortSignal(patience())
    .single();
  if (isStored(data)) return { state: 'stored', data };
  if (isDuplicate(error)) {
    const stored = await client
      .from(table)
      .select()
      .eq('id', row.id)
      .setHeader('Authorization', as)
      .abortSignal(patience())
      .single();
    if (isStored(stored.data)) return { state: 'stored', data: stored.data };
    if (isPassing(stored.error, stored.status)) return { state: 'later' };
  }
  if (isPassing(error, status)) return { state: 'later' };
  return { state: 'refused', error: (isRefused(error) && REFUSED[table]) || plainError(error) };
}

const isItems = (value: unknown): OutboxItem[] | null =>
  Array.isArray(value) &&
  value.every((item) => typeof item?.tempId === 'string' && item.row && typeof item.row === 'object')
    ? // Rows queued by earlier versions of the app had no id of their own.
      value.map((item) => ({ ...item, row: { ...item.row, id: item.row.id ?? uuid() } }))
    : null;

/** Null while nobody is signed in; rejects while the session can't be renewed. */
async function sessionNow(): Promise<Sender | null> {
  const answer = await supabase?.auth.getSession();
  if (answer?.error) throw answer.error;
  const session = answer?.data.session;
  return session ? { id: session.user.id, token: session.access_token } : null;
}

/** False while the phone can't store what waits. */
const safe = createStore(true);
const UNSAFE = 'It goes by itself, but only while the app stays open.';

const outbox = createOutbox({
  sender: sessionNow,
  now: backendNow,
  insert: (item, sender) => insertOnce(supabase!, item.table, item.row, sender.token),
  announce({ table, copy }, row) {
    const { id } = row;
    quietly(() => dropArrived(id));
    // Opened next without a network, a conversation that was left meanwhile would lack it.
    if (copy) quietly(() => addToCache(copy, row));
    if (table === 'direct_messages') pushFor({ dm_id: id });
    else if (table === 'chat_group_messages') pushFor({ group_msg: id });
    else if (table === 'community_messages') pushFor({ cm_id: id });
  },
  read: () => readJson(KEY, isItems),
  write: (next) =>
    alone(KEY, async () => {
      const kept = await readJson(KEY, isItems);
      const isKept =
        kept.state !== 'unreadable' && (await writeJson(KEY, next(kept.state === 'read' ? kept.value : [])));
      safe.set(isKept && store.lasts());
    }),
});

/** Milliseconds from the return to the app, or a sign-in, to the next try. */
const RETURN = 500;

let started = false;
/** Begins to send what waits; also by itself when a conversation first needs it. */
export function startOutbox(): void {
  if (started) return;
  started = true;
  outbox.load().then(() => {
    // Their files have arrived: whoever deleted one that still counts as not sent would send it all the same.
    for (const { row } of outbox.items.get()) quietly(() => dropArrived(row.id));
  });
  onForeground(() => outbox.plan(RETURN));
  onAccount(() => outbox.plan(RETURN));
}

export const sendRow: typeof outbox.send = (...args) => {
  startOutbox();
  return outbox.send(...args);
};
export const retryQueued = outbox.retry;
export const discardQueued = outbox.discard;

/** The messages of one conversation that aren't stored yet, newest first; `onSent` hears each stored row. */
export function usePending(
  key: string,
  me: string | undefined,
  onSent?: (row: StoredRow, tempId: string) => void,
): PendingRow[] {
  const heard = useRef(onSent);
  heard.current = onSent;
  const items = outbox.items.use();
  const underWay = outbox.underWay.use();
  const isSafe = safe.use();
  useEffect(() => {
    startOutbox();
    return outbox.listen((event) => {
      if (event.type === 'sent' && event.key === key) heard.current?.(event.data, event.tempId);
    });
  }, [key]);
  return useMemo(
    () =>
      me
        ? [...items.map((item) => (isSafe ? item : { failed: UNSAFE, ...item })), ...underWay]
            .filter((item) => item.key === key && item.me === me)
            .map(placeholder)
            .reverse()
        : [],
    [items, underWay, isSafe, key, me],
  );
}

import { useEffect, useMemo, useRef } from 'react';
import { onAccount } from '#/core/account';
import { type Backend, supabase } from '#/core/backend';
import { isDuplicate, isNetworkError, isRefused, plainError } from '#/core/errors';
import { shortId, uuid } from '#/core/ids';
import { KEYS } from '#/core/keys';
import { type Read, readJson, writeJson } from '#/core/kv';
import { createStore, type Store } from '#/core/store';
import { alone } from '#/platform/alone';
import { onForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';

export type MessageTable = 'messages' | 'direct_messages' | 'chat_group_messages' | 'community_messages';
export type StoredRow = { id: string; created_at: string } & Record<string, unknown>;

export interface OutboxItem {
  /** The conversation: "church", "dm:" and the partner's id, "g:" and the group's id. */
  key: string;
  table: MessageTable;
  row: { id: string } & Record<string, unknown>;
  tempId: string;
  at: string;
  /** Who wrote it: only this member's session may send it. */
  me: string;
  /** Why the backend refused it, as a sentence; the message waits for the member's decision. */
  failed?: string;
}

export interface PendingRow {
  id: string;
  /** What the row will be called once it is stored. */
  stored_id: string;
  sender: string;
  user_id: string;
  created_at: string;
  pending: true;
  failed?: string;
  [column: string]: unknown;
}

export type OutboxEvent =
  | { type: 'change' }
  | { type: 'sent'; key: string; tempId: string; data: StoredRow }
  | { type: 'failed'; key: string; tempId: string; error: string };

/** Whose session sends now. */
export interface Sender {
  id: string;
  token: string;
}

export type Verdict =
  { state: 'stored'; data: StoredRow } | { state: 'later' } | { state: 'refused'; error: string };

export type Sent = { stored: StoredRow; queued?: undefined } | { queued: OutboxItem; stored?: undefined };

const KEY = KEYS.outbox;
const AFTER = { load: 1500, enqueue: 2500, foreground: 500, failure: 4000 };
const PUSH_KEY: Partial<Record<MessageTable, string>> = {
  direct_messages: 'dm_id',
  chat_group_messages: 'group_msg',
  community_messages: 'cm_id',
};
/** Members choose who may write to them around their videos. */
const REFUSED: Partial<Record<MessageTable, string>> = {
  community_messages: 'This member doesn’t take messages from you here.',
};

interface Failure {
  message?: string;
  code?: string;
}

/** Failures that say nothing about the message itself: no network, a tired server, an expired session, too many at once. */
function isPassing(error: Failure, status: number): boolean {
  return (
    isNetworkError(error) ||
    status === 0 ||
    status === 401 ||
    status === 408 ||
    status === 429 ||
    status >= 500 ||
    /^PGRST30/.test(error.code ?? '') ||
    /slow down/i.test(error.message ?? '')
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
  const { data, error, status } = await client
    .from(table)
    .insert(row as never)
    .select()
    .setHeader('Authorization', as)
    .abortSignal(patience())
    .single();
  if (!error) return { state: 'stored', data: data as unknown as StoredRow };
  if (isDuplicate(error)) {
    const stored = await client
      .from(table)
      .select()
      .eq('id', row.id)
      .setHeader('Authorization', as)
      .abortSignal(patience())
      .maybeSingle();
    if (stored.data) return { state: 'stored', data: stored.data as unknown as StoredRow };
    if (stored.error && isPassing(stored.error, stored.status)) return { state: 'later' };
  }
  if (isPassing(error, status)) return { state: 'later' };
  return { state: 'refused', error: (isRefused(error) && REFUSED[table]) || plainError(error) };
}

const placeholder = (item: OutboxItem): PendingRow => ({
  ...item.row,
  id: item.tempId,
  stored_id: item.row.id,
  sender: item.me,
  user_id: item.me,
  created_at: item.at,
  pending: true,
  ...(item.failed ? { failed: item.failed } : {}),
});

interface Needs {
  sender(): Promise<Sender | null>;
  insert(item: OutboxItem, sender: Sender): Promise<Verdict>;
  announce(item: OutboxItem, data: StoredRow): void;
  read(): Promise<Read<OutboxItem[]>>;
  /** Changes what is kept; another tab of the browser may have changed it too. */
  write(next: (kept: OutboxItem[]) => OutboxItem[]): Promise<unknown>;
  now?(): number;
}

/** Messages that wait for the network: kept on the phone, sent one at a time in the order they were written. */
export function createOutbox(world: Needs) {
  const items: Store<OutboxItem[]> = createStore<OutboxItem[]>([]);
  const listeners = new Set<(event: OutboxEvent) => void>();
  const now = world.now ?? Date.now;
  let loading: Promise<void> | null = null;
  let readable = false;
  let sending = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** Sent past the queue and not answered yet; kept on the phone with it, in case the app is closed meanwhile. */
  const underWay: Store<OutboxItem[]> = createStore<OutboxItem[]>([]);
  let turn: Promise<unknown> = Promise.resolve();

  const tell = (event: OutboxEvent) => {
    for (const listener of listeners) listener(event);
  };
  const plan = (wait: number) => {
    clearTimeout(timer);
    timer = setTimeout(flush, wait);
  };
  /** All that ever was in this list: what is kept besides is another tab's. */
  const known = new Set<string>();
  const save = () => {
    const own = [...items.get(), ...underWay.get()];
    for (const { tempId } of own) known.add(tempId);
    // Nothing is written before the first read, nor over what could not be read: it may still be there next time.
    if (readable) world.write((kept) => [...kept.filter(({ tempId }) => !known.has(tempId)), ...own]);
  };
  const change = (next: OutboxItem[]) => {
    items.set(next);
    save();
    tell({ type: 'change' });
  };

  function load(): Promise<void> {
    loading ??= world.read().then((stored) => {
      readable = stored.state !== 'unreadable';
      const early = items.get();
      if (stored.state === 'read') {
        for (const { tempId } of stored.value) known.add(tempId);
        items.set([...stored.value, ...early]);
      }
      if (early.length || underWay.get().length) save();
      tell({ type: 'change' });
      plan(AFTER.load);
    });
    return loading;
  }

  async function flush(): Promise<void> {
    await load();
    if (sending) return;
    sending = true;
    try {
      for (;;) {
        const sender = await world.sender();
        const item = sender && items.get().find((each) => each.me === sender.id && !each.failed);
        if (!item) return;
        const verdict = await world.insert(item, sender);
        if (verdict.state === 'later') {
          plan(AFTER.failure);
          return;
        }
        // Discarded by the member while it was on its way: nothing left to keep.
        const rest = items.get().filter((each) => each.tempId !== item.tempId);
        if (verdict.state === 'stored') {
          items.set(rest);
          save();
          tell({ type: 'sent', key: item.key, tempId: item.tempId, data: verdict.data });
          world.announce(item, verdict.data);
        } else {
          items.set(
            items
              .get()
              .map((each) => (each.tempId === item.tempId ? { ...each, failed: verdict.error } : each)),
          );
          save();
          tell({ type: 'failed', key: item.key, tempId: item.tempId, error: verdict.error });
        }
        tell({ type: 'change' });
      }
    } catch {
      plan(AFTER.failure);
    } finally {
      sending = false;
    }
  }

  const itemOf = (
    key: string,
    table: MessageTable,
    row: Record<string, unknown>,
    me: string,
  ): OutboxItem => ({
    key,
    table,
    row: { ...row, id: typeof row.id === 'string' ? row.id : uuid() },
    tempId: `wait-${now()}-${shortId()}`,
    at: new Date(now()).toISOString(),
    me,
  });
  const join = (item: OutboxItem) => {
    change([...items.get(), item]);
    plan(AFTER.enqueue);
  };

  async function deliver(item: OutboxItem): Promise<Verdict> {
    await load();
    // Behind an earlier message that still waits, this one waits too: order matters more than speed.
    const waits = items.get().some(({ key, me, failed }) => key === item.key && me === item.me && !failed);
    const sender = waits ? null : await world.sender();
    return sender?.id === item.me ? world.insert(item, sender) : { state: 'later' };
  }

  return {
    items,
    underWay,
    load,
    flush,
    plan,
    enqueue(...message: Parameters<typeof itemOf>): OutboxItem {
      const item = itemOf(...message);
      load();
      join(item);
      return item;
    },
    /** Stores a message now, after those before it; without a network it joins the queue. Throws when it is refused. */
    async send(...message: Parameters<typeof itemOf>): Promise<Sent> {
      const item = itemOf(...message);
      underWay.set((all) => [...all, item]);
      save();
      const step = turn.then(async () => {
        const verdict = await deliver(item).catch((): Verdict => ({ state: 'later' }));
        underWay.set((all) => all.filter((each) => each !== item));
        if (verdict.state === 'later') join(item);
        else save();
        // Its conversation may have been left and opened again meanwhile.
        if (verdict.state === 'stored')
          tell({ type: 'sent', key: item.key, tempId: item.tempId, data: verdict.data });
        return verdict;
      });
      turn = step;
      const verdict = await step;
      if (verdict.state === 'refused') throw new Spoken(verdict.error);
      if (verdict.state !== 'stored') return { queued: item };
      world.announce(item, verdict.data);
      return { stored: verdict.data };
    },
    /** Sends a refused message again. */
    retry(tempId: string) {
      change(
        items
          .get()
          .map(({ failed, ...item }) => (item.tempId === tempId || !failed ? item : { ...item, failed })),
      );
      plan(0);
    },
    discard: (tempId: string) => change(items.get().filter((item) => item.tempId !== tempId)),
    listen(listener: (event: OutboxEvent) => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    pendingFor: (key: string, me?: string): PendingRow[] =>
      items
        .get()
        .filter((item) => item.key === key && (!me || item.me === me))
        .map(placeholder),
  };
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

const outbox = createOutbox({
  sender: sessionNow,
  insert: (item, sender) => insertOnce(supabase!, item.table, item.row, sender.token),
  announce(item, data) {
    const body = PUSH_KEY[item.table];
    if (body) supabase?.functions.invoke('push', { body: { [body]: data.id } }).catch(() => {});
  },
  read: () => readJson(KEY, isItems),
  write: (next) =>
    alone(KEY, async () => {
      const kept = await readJson(KEY, isItems);
      if (kept.state !== 'unreadable') await writeJson(KEY, next(kept.state === 'read' ? kept.value : []));
    }),
});

let started = false;
/** Begins to send what waits; also by itself when a conversation first needs it. */
export function startOutbox(): void {
  if (started) return;
  started = true;
  outbox.load();
  onForeground(() => outbox.plan(AFTER.foreground));
  onAccount(() => outbox.plan(AFTER.foreground));
}

export const enqueue: typeof outbox.enqueue = (...args) => {
  startOutbox();
  return outbox.enqueue(...args);
};
export const sendRow: typeof outbox.send = (...args) => {
  startOutbox();
  return outbox.send(...args);
};
export const flush = outbox.flush;
export const retryQueued = outbox.retry;
export const discardQueued = outbox.discard;
export const pendingFor = outbox.pendingFor;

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
  useEffect(() => {
    startOutbox();
    return outbox.listen((event) => {
      if (event.type === 'sent' && event.key === key) heard.current?.(event.data, event.tempId);
    });
  }, [key]);
  return useMemo(
    () =>
      me
        ? [...items, ...underWay]
            .filter((item) => item.key === key && item.me === me)
            .map(placeholder)
            .reverse()
        : [],
    [items, underWay, key, me],
  );
}

import { quietly } from '#/core/async';
import { shortId, uuid } from '#/core/ids';
import type { Read } from '#/core/kv';
import { createStore, type Store } from '#/core/store';
import { Spoken } from '#/platform/errors';
import { hasEnded, RUN } from '#/platform/runs';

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
  /** Names the phone's copy of the conversation; earlier versions named none. */
  copy?: string;
  /** Why the backend refused it, as a sentence; the message waits for the member's decision. */
  failed?: string;
  /** The run of the app that sends it; earlier versions named none. */
  run?: string;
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

/** Milliseconds until the next try. */
const AFTER = { load: 1500, enqueue: 2500, failure: 4000 };

/** A waiting message as its conversation shows it. */
export const placeholder = (item: OutboxItem): PendingRow => ({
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
    const own = [...items.get(), ...underWay.get()].map((item) => ({ ...item, run: RUN }));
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
      if (items.get().length || underWay.get().length) save();
      tell({ type: 'change' });
      plan(AFTER.load);
    });
    return loading;
  }

  /** What waits in a window of the browser that was closed would be sent by none. One that only sleeps sends its own. */
  async function takeOver(): Promise<void> {
    const stored = await world.read();
    if (stored.state !== 'read') return;
    const others = stored.value.filter(({ tempId }) => !known.has(tempId));
    const runs = [...new Set(others.map(({ run = '' }) => run))];
    const ended = await Promise.all(runs.map(hasEnded));
    if (!ended.includes(true)) return;
    let left: OutboxItem[] = [];
    // Two windows may find the same message: the first to write has it.
    await world.write((kept) => {
      left = kept.filter(({ tempId, run = '' }) => !known.has(tempId) && ended[runs.indexOf(run)]);
      return kept.map((item) => (left.includes(item) ? { ...item, run: RUN } : item));
    });
    if (!left.length) return;
    // It may have been opened while a message waited here already, and have answered after it.
    change([...left, ...items.get()].sort((a, b) => Date.parse(a.at) - Date.parse(b.at)));
    plan(0);
  }

  async function flush(): Promise<void> {
    await load();
    // Nothing of this window's own waits for that.
    if (readable) quietly(takeOver);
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
    copy?: string,
  ): OutboxItem => ({
    key,
    table,
    row: { ...row, id: typeof row.id === 'string' ? row.id : uuid() },
    tempId: `wait-${now()}-${shortId()}`,
    at: new Date(now()).toISOString(),
    me,
    copy,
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

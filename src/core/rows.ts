import { focusManager, hashKey, QueryClient, useQuery } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';
import { accountNow, onAccount, useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { type Binding, useChannel } from '#/core/channel';
import { isNetworkError, plainError } from '#/core/errors';
import { kv } from '#/core/kv';
import { onSignOut } from '#/core/signOut';
import { onForeground, onStateChange } from '#/platform/appState';

/** Names what was read: the kind of rows first, then what they were asked for. */
export type RowsKey = readonly [kind: string, ...of: unknown[]];

const AGAIN = 30_000;
const GATHER = 250;
const AT_ONCE = 3000;

/** Reads of tables are repeated by the backend's client, for seven seconds: their failures have waited long enough. */
const triedLong = new WeakSet<object>();
const LONG = 3000;

async function timed<Data>(read: () => Promise<Data>): Promise<Data> {
  const began = Date.now();
  try {
    return await read();
  } catch (error) {
    if (error instanceof Object && Date.now() - began > LONG) triedLong.add(error);
    throw error;
  }
}

const client = new QueryClient({
  defaultOptions: {
    queries: {
      // The phone can't tell whether there is a network: each read finds out by itself.
      networkMode: 'always',
      refetchOnWindowFocus: false,
      retry: (failures, error) => failures < 2 && isNetworkError(error) && !triedLong.has(error),
      gcTime: 10 * 60_000,
    },
  },
});

/** Nobody's rows ever stand under another member's key. */
const ownKey = (key: RowsKey): readonly unknown[] => [accountNow()?.user.id ?? 'guest', ...key];
const placeOf = (own: readonly unknown[]) => `rows-v1:${hashKey(own)}`;

// Copies for times without a network: whoever signs out may hand the phone on.
onSignOut(async () => {
  const own = placeOf([accountNow()?.user.id]).replace(']', ',');
  for (const name of await kv.names()) if (name.startsWith(own)) await kv.remove(name);
});

let watching = false;
/** Live channels rest while the app is away, so whatever shows is read again on the way back. */
function watch(): void {
  if (watching) return;
  watching = true;
  onStateChange((front) => focusManager.setFocused(front));
  onForeground(() => void client.invalidateQueries());
  onAccount(() => void client.invalidateQueries({ refetchType: 'none' }));
}

/** Brings the copy of the last answer, unless a newer one is there. */
async function restore(own: readonly unknown[]): Promise<void> {
  const copy = await kv.getJson(placeOf(own));
  if (copy !== null && client.getQueryData(own) === undefined)
    client.setQueryData(own, copy, { updatedAt: 1 });
}

/** For rows that are kept: they then stand in the first picture of who shows them. */
export const restoreRows = (key: RowsKey): Promise<void> => restore(ownKey(key));

/** For each read under way, the changes that were shown since it began: its answer may not know of them. */
const missed = new Map<string, Set<(data: never) => unknown>>();

async function withChanges<Data>(place: string, read: () => Promise<Data>): Promise<Data> {
  const changes = new Set<(data: Data) => Data>();
  missed.set(place, changes);
  try {
    const answer = await read();
    return [...changes].reduce<Data>((data, next) => next(data), answer);
  } finally {
    if (missed.get(place) === changes) missed.delete(place);
  }
}

export interface Rows<Data> {
  /** Null while nothing is known. What was read last stays while it is read again, and after a failure. */
  data: Data | null;
  /** Why the newest read failed, as a sentence: a failed list is not an empty one. */
  error: string | null;
  loading: boolean;
  reload(): void;
}

/** Rows that are listened for; without an event for all that happens to them. */
export type Live = Omit<Binding, 'event'> & Partial<Binding>;

interface Options {
  /** Rows whose change makes these be read again; nothing is asked meanwhile. */
  live?: Live[];
  /** Keeps the last answer on the phone, for the next start and for times without a network. */
  keep?: boolean;
  /** Reads only while true. */
  when?: boolean;
  /** Reads again after so many milliseconds, for what changes without a live row. */
  every?: number;
  /** For a filter in the key: the rows of the key before stay until those of the new one have come, also after a failure. */
  stays?: boolean;
}

/** Rows of the backend, read once for all who show them. `read` fails by throwing. */
export function useRows<Data>(
  key: RowsKey,
  read: () => Promise<Data>,
  { live, keep, when = true, every, stays }: Options = {},
): Rows<Data> {
  useEffect(watch, []);
  const [account, known] = useAccount();
  const own = [account?.user.id ?? 'guest', ...key];
  const place = placeOf(own);
  const joined = useLive(live && known && when ? live : null, key);

  const restored = useRef<string | null>(null);
  if (keep && known && restored.current !== place) {
    restored.current = place;
    if (client.getQueryData(own) === undefined) restore(own);
  }

  const { data, error, isFetching, refetch } = useQuery<Data>(
    {
      queryKey: own,
      queryFn: () =>
        withChanges(place, async () => {
          const answer = await timed(read);
          if (keep) kv.setJson(place, answer);
          return answer;
        }),
      enabled: known && when,
      staleTime: joined ? Number.POSITIVE_INFINITY : 0,
      // What failed, or has no live channel for now, is asked for again by itself.
      refetchInterval: ({ state }) =>
        state.status === 'error' || (live && !joined) ? Math.min(AGAIN, every ?? AGAIN) : (every ?? false),
    },
    client,
  );
  const last = useRef<{ of: unknown; data: Data } | null>(null);
  if (data !== undefined) last.current = { of: own[0], data };
  return {
    data: data ?? (stays && last.current?.of === own[0] ? last.current!.data : null),
    error: error ? plainError(error) : null,
    loading: isFetching || !known,
    reload() {
      followFirstReads(own);
      if (when) void refetch();
    },
  };
}

/** The live service refuses long names: a number stands for what is listened for. */
const numbers = new Map<string, number>();
function numberOf(listened: string): number {
  const number = numbers.get(listened) ?? numbers.size;
  numbers.set(listened, number);
  return number;
}

/** Follows the rows and answers whether the channel is joined. */
function useLive(live: Options['live'] | null, key: RowsKey): boolean {
  const [joined, setJoined] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const since = useRef(Date.now());
  const refresh = () => {
    // One action often changes several rows: they are read again once for all of them.
    clearTimeout(timer.current);
    timer.current = setTimeout(() => refreshRows(key), GATHER);
  };
  useEffect(() => () => clearTimeout(timer.current), []);
  const bindings = (live ?? []).map((binding): Binding => ({ event: '*', ...binding }));
  const name = live?.length ? `rows:${numberOf(JSON.stringify(bindings))}` : null;
  const first = useRef(name);
  first.current ??= name;
  useChannel(name, bindings, refresh, (status) => {
    setJoined(status === 'SUBSCRIBED');
    // What changed while it was not joined has been missed; the first read is as new as the first join.
    const isFirst = name === first.current && Date.now() - since.current < AT_ONCE;
    if (status === 'SUBSCRIBED' && !isFirst) refresh();
  });
  return name !== null && joined;
}

const followed = new WeakSet<Promise<unknown>>();

/** A first read is not broken off for a newer one, or a slow network might never show anything: one more follows it. */
function followFirstReads(queryKey: readonly unknown[]): void {
  const running = client.getQueryCache().findAll({ queryKey, fetchStatus: 'fetching' });
  for (const { promise, state, queryKey: own } of running) {
    if (!promise || state.data !== undefined || followed.has(promise)) continue;
    followed.add(promise);
    quietly(() => promise.then(() => client.invalidateQueries({ queryKey: own, exact: true })));
  }
}

/** Says that rows have changed: whoever shows them reads them again. A shorter key means all that begins with it. */
export function refreshRows(key: RowsKey): void {
  const queryKey = ownKey(key);
  followFirstReads(queryKey);
  void client.invalidateQueries({ queryKey });
}

/**
 * Shows a change before the backend has it; the answer takes it back, for when it is refused. A read that is under way
 * gets the change, too, so `next` must leave alone what has it already. Until the first answer it is made on `unread`.
 */
export function changeRows<Data>(key: RowsKey, next: (data: Data) => Data, unread?: Data): () => void {
  const own = ownKey(key);
  let before = client.getQueryData<Data>(own) ?? unread;
  const onAnswer = (answer: Data) => {
    // A refusal then leads back to this answer, not to what stood there before it.
    before = answer;
    return next(answer);
  };
  const changes = missed.get(placeOf(own))?.add(onAnswer);
  if (before !== undefined) client.setQueryData(own, next(before));
  return () => {
    changes?.delete(onAnswer);
    if (before !== undefined) client.setQueryData(own, before);
    refreshRows(key);
  };
}

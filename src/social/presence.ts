import { useEffect } from 'react';
import { useAccount } from '#/core/account';
import { type Backend, backend, rows, supabase } from '#/core/backend';
import { backendNow } from '#/core/backendNow';
import type { Database } from '#/core/database';
import { clock12, dayKey, daysBetween } from '#/core/format';
import { shortId } from '#/core/ids';
import { DAYS_OF_WEEK } from '#/core/months';
import { type Rows, useRows } from '#/core/rows';
import { createStore } from '#/core/store';
import { useCatchUp } from '#/notices/catchUp';
import { isForeground, onStateChange } from '#/platform/appState';

const EVERY = 60_000;
/** For the one member whom a screen is about. */
const OFTEN = 20_000;
/** How long an answer holds that somebody is online, in case no newer one comes. */
const FRESH = 90_000;

/** What a phone with nobody signed in is called, for this run of the app. */
export const GUEST_KEY = `guest-${Date.now().toString(36)}${shortId()}`;

type Functions = Database['public']['Functions'];

/** A member's last sign of life. Whether it makes them online the backend says: clocks of phones are wrong. */
type Sign = Functions['last_seen']['Returns'][number] & { askedAt: number };
type Signs = ReadonlyMap<string, Sign>;

const dataOf = <Data>({ data }: { data: Data }) => data;
const nothing = () => null;

interface Device {
  isForeground(): boolean;
  onStateChange(fn: (foreground: boolean) => void): unknown;
}

/** Tells the backend that this app is in use, and keeps what it answers about others. One for the whole app. */
export function presenceKeeper(client: Backend | null, device: Device) {
  const online = createStore<number | null>(null);
  const signs = createStore<Signs>(new Map());
  let key = '';
  let heartbeat: ReturnType<typeof setInterval> | undefined;

  const touch = async () => {
    const people = await client?.rpc('touch_seen', { guest: GUEST_KEY }).then(dataOf, nothing);
    online.set(people ?? null);
  };
  const beat = () => {
    if (device.isForeground()) touch();
  };
  device.onStateChange(() => {
    if (key) touch();
  });

  return {
    online,
    signs,
    /** For a member's id, or `GUEST_KEY`. */
    start(nextKey: string) {
      if (!nextKey || nextKey === key) return;
      // What a screen asked before the first start was asked for this member already.
      if (key) signs.set(new Map());
      key = nextKey;
      clearInterval(heartbeat);
      beat();
      heartbeat = setInterval(beat, EVERY);
    },
    async ask(ids: string[]) {
      const asker = key;
      const found = await client?.rpc('last_seen', { ids }).then(dataOf, nothing);
      if (asker && key !== asker) return;
      signs.set((before) => {
        // After a failure, too, the screens draw again: what was true of somebody then may not be now.
        const now = new Map(before);
        if (!found) return now;
        for (const id of ids) now.delete(id);
        for (const row of found) now.set(row.id, { ...row, askedAt: Date.now() });
        return now;
      });
    },
  };
}

const keeper = presenceKeeper(supabase, { isForeground, onStateChange });

/** From now on the app is in use, by this member or by a guest. */
export const startPresence = keeper.start;

/** How many are here now, guests too; null while that isn't known. */
export const useOnline = (): number | null => keeper.online.use();

export type OnlinePerson = Functions['online_people']['Returns'][number];
/** How many are here, as the asking member may know. */
export type PresenceMeta = Pick<OnlinePerson, 'members' | 'guests'>;

/** The first of the members who are here, for members. */
export function useOnlinePeople(): Rows<OnlinePerson[]> & PresenceMeta {
  const list = useRows(['online'], async () => rows(await backend().rpc('online_people')));
  useCatchUp(list.reload, [], EVERY);
  // Who was here when the phone last had a network may have left long ago.
  const data = list.error ? null : list.data;
  const { members, guests } = data?.[0] ?? { members: 0, guests: 0 };
  return { ...list, data, members, guests };
}

/** Asks about members while a screen shows them, and at once when `news` changes. Guests aren't told. */
function useSigns(ids: (string | null | undefined)[], every: number, news?: unknown): Seen {
  const [account] = useAccount();
  const me = account?.user.id;
  const list = me ? [...new Set(ids)].filter(Boolean).sort().join() : '';
  const ask = () => {
    if (list) keeper.ask(list.split(','));
  };
  useEffect(ask, [me, list, news]);
  useCatchUp(ask, [me, list], every);
  return seenBy(keeper.signs.use());
}

export interface Seen {
  isOn(id: string): boolean;
  /** "online", "last seen …" or nothing. */
  line(id: string): string;
}

/** The backend says nothing of those who were never here, and where one has blocked the other. */
export function seenBy(signs: Signs, now = Date.now()): Seen {
  const isOn = (id: string) => {
    const sign = signs.get(id);
    return !!sign?.online && now - sign.askedAt < FRESH;
  };
  return { isOn, line: (id) => (isOn(id) ? 'online' : seenLine(signs.get(id)?.last_seen_at)) };
}

/** One member, whom the screen is about. `news` is anything that changes when the member does something. */
export function useSeen(id: string | null | undefined, news?: unknown): { online: boolean; line: string } {
  const { isOn, line } = useSigns([id], OFTEN, news);
  return id ? { online: isOn(id), line: line(id) } : { online: false, line: '' };
}

export const useSeenMany = (ids: (string | null | undefined)[]): Seen => useSigns(ids, EVERY);

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

export function seenLine(time: string | null | undefined, now = new Date(backendNow())): string {
  if (!time) return '';
  const then = new Date(time);
  const days = daysBetween(dayKey(then), dayKey(now));
  if (days <= 0) return `last seen today at ${clock12(then)}`;
  if (days === 1) return `last seen yesterday at ${clock12(then)}`;
  if (days < 7) return `last seen ${DAYS_OF_WEEK[then.getDay()]} at ${clock12(then)}`;
  const year = then.getFullYear() === now.getFullYear() ? '' : ` ${then.getFullYear()}`;
  return `last seen ${then.getDate()} ${MONTHS[then.getMonth()]}${year}`;
}

import { useEffect, useState } from 'react';
import { quietly } from '#/core/async';
import { type Backend, supabase } from '#/core/backend';
import { clock12 } from '#/core/format';
import { shortId } from '#/core/ids';
import { DAYS_OF_WEEK } from '#/core/months';
import { createStore } from '#/core/store';
import { isForeground, onStateChange } from '#/platform/appState';
import {
  type Difference,
  isGuest,
  type Listing,
  type OnlinePerson,
  type PresenceMeta,
  presenceCards,
} from '#/social/presenceCards';

const EVERY = 60_000;
/** How long a member counts as online after the last sign of life. */
const FRESH = 90_000;

/** What a phone with nobody signed in is called, for this run of the app. */
export const GUEST_KEY = `guest-${Date.now().toString(36)}${shortId()}`;

interface Device {
  isForeground(): boolean;
  onStateChange(fn: (foreground: boolean) => void): unknown;
}

/** Tells the others that this app runs, and keeps who else does. One for the whole app. */
export function presenceKeeper(client: Backend | null, device: Device) {
  /** Refilled in place, so that a screen may hold on to it. */
  const online = new Set<string>();
  const people = new Map<string, OnlinePerson>();
  const changes = createStore(0);
  let channel: ReturnType<Backend['channel']> | null = null;
  let key = '';
  let meta: PresenceMeta = {};
  let heartbeat: ReturnType<typeof setInterval> | undefined;

  const touch = () => {
    if (client && key && !isGuest(key)) quietly(() => client.rpc('touch_seen'));
  };
  const announce = () => quietly(() => channel?.track({ ...meta, at: Date.now() }));
  const show = (list: OnlinePerson[]) => {
    online.clear();
    people.clear();
    for (const person of list) {
      online.add(person.key);
      people.set(person.key, person);
    }
    changes.set((count) => count + 1);
  };
  const leave = () => {
    const left = channel;
    channel = null;
    if (left) quietly(() => client?.removeChannel(left));
  };

  function join() {
    if (!client) return;
    const mine = client.channel('online-members', { config: { presence: { key, enabled: true } } });
    const cards = presenceCards();
    let joined = false;
    const hear = <Message>(event: string, take: (message: Message) => void) =>
      mine.on(event as 'system', {}, (message: Message) => {
        if (channel !== mine) return;
        take(message);
        show(cards.list());
      });
    channel = mine;
    hear<Listing>('presence_state', cards.start);
    hear<Difference>('presence_diff', cards.change);
    mine.subscribe((status) => {
      if (channel !== mine || status !== 'SUBSCRIBED') return;
      if (joined) {
        // After a lost connection the library hands on only a part of the new list: a fresh channel gets it whole.
        leave();
        join();
        return;
      }
      joined = true;
      if (device.isForeground()) announce();
    });
  }

  device.onStateChange((foreground) => {
    if (!channel) return;
    touch();
    if (foreground) announce();
    else quietly(() => channel?.untrack());
  });

  return {
    online,
    people,
    changes,
    start(nextKey: string, nextMeta: PresenceMeta = {}) {
      if (!nextKey) return;
      meta = nextMeta;
      if (nextKey === key) {
        if (device.isForeground()) announce();
        return;
      }
      leave();
      clearInterval(heartbeat);
      show([]);
      key = nextKey;
      join();
      if (isGuest(key)) return;
      touch();
      heartbeat = setInterval(() => device.isForeground() && touch(), EVERY);
    },
  };
}

const keeper = presenceKeeper(supabase, { isForeground, onStateChange });

/** Joins as this member, or as a guest; called again, it changes the card that the others see. */
export const startPresence = keeper.start;

/** The keys of everybody who is here now: always the same set, refilled. */
export function useOnline(): ReadonlySet<string> {
  keeper.changes.use();
  return keeper.online;
}

export function useOnlinePeople(): OnlinePerson[] {
  keeper.changes.use();
  return [...keeper.people.values()];
}

/** The rule for "online", the same on every screen. */
export const isOnline = (
  id: string,
  seenAt: string | null | undefined,
  online: ReadonlySet<string> = keeper.online,
  now = Date.now(),
): boolean => online.has(id) || (!!seenAt && now - Date.parse(seenAt) < FRESH);

export type SeenTimes = ReadonlyMap<string, string | null>;

/** When members were last here; null when that can't be read. */
async function lastSeen(ids: string[]): Promise<SeenTimes | null> {
  const answer = await supabase?.rpc('last_seen', { ids }).then(
    ({ data }) => data,
    () => null,
  );
  return answer ? new Map(answer.map((row) => [row.id, row.last_seen_at])) : null;
}

/** Last-seen times of a list, read every minute, and again whenever `change` does. */
function useSeenTimes(ids: string[], change: unknown): SeenTimes {
  const [times, setTimes] = useState<SeenTimes>(new Map());
  const list = ids.join(',');
  useEffect(() => {
    if (!list) return;
    let shown = true;
    const read = async () => {
      const found = await lastSeen(list.split(','));
      if (shown && found) setTimes(found);
    };
    read();
    const timer = setInterval(read, EVERY);
    return () => {
      shown = false;
      clearInterval(timer);
    };
  }, [list, change]);
  return times;
}

export interface Seen {
  isOn(id: string): boolean;
  /** "online", "last seen …" or nothing. */
  line(id: string): string;
}

const seenBy = (times: SeenTimes, online: ReadonlySet<string>): Seen => {
  // The backend answers for everybody who was ever here, except where one has blocked the other.
  const isOn = (id: string) => times.has(id) && isOnline(id, times.get(id), online);
  return { isOn, line: (id) => (isOn(id) ? 'online' : seenLine(times.get(id))) };
};

export function useSeen(id: string | null | undefined): { online: boolean; line: string } {
  const online = useOnline();
  const times = useSeenTimes(id ? [id] : [], !!id && online.has(id));
  if (!id) return { online: false, line: '' };
  const { isOn, line } = seenBy(times, online);
  return { online: isOn(id), line: line(id) };
}

export function useSeenMany(ids: (string | null | undefined)[]): Seen {
  const online = useOnline();
  const wanted = [...new Set(ids)].filter((id): id is string => !!id).sort();
  // In a large church somebody comes or goes all the time: only those of the list matter.
  const here = wanted.filter((id) => online.has(id)).join();
  return seenBy(useSeenTimes(wanted, here), online);
}

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

export function seenLine(time: string | null | undefined, now = new Date()): string {
  if (!time) return '';
  const then = new Date(time);
  const midnight = (date: Date) => new Date(date.getFullYear(), date.getMonth(), date.getDate()).getTime();
  // Rounded: a day of 23 hours is a day too.
  const days = Math.round((midnight(now) - midnight(then)) / 86_400_000);
  if (days <= 0) return `last seen today at ${clock12(then)}`;
  if (days === 1) return `last seen yesterday at ${clock12(then)}`;
  if (days < 7) return `last seen ${DAYS_OF_WEEK[then.getDay()]} at ${clock12(then)}`;
  const year = then.getFullYear() === now.getFullYear() ? '' : ` ${then.getFullYear()}`;
  return `last seen ${then.getDate()} ${MONTHS[then.getMonth()]}${year}`;
}

import { accountNow } from '#/core/account';
import { quietly } from '#/core/async';
import { backendNow } from '#/core/backend';
import type { RowChange } from '#/core/channel';
import { KEYS } from '#/core/keys';
import { createStore } from '#/core/store';
import { closeSeen } from '#/notices/banner';
import { countPrivate, markChurchRead, newInChurch } from '#/notices/data';
import { keepSeen, readSeen, whileShown } from '#/notices/seen';

export interface Unread {
  /** Messages of the church chat. */
  church: number;
  /** Private messages. */
  dm: number;
}

/** What the badges show: `unread.use((now) => now.dm)` draws again only when that figure changes. */
export const unread = createStore<Unread>({ church: 0, dm: 0 });
export const allUnread = ({ church, dm }: Unread): number => church + dm;

const THREE_DAYS = 259_200_000;
const GATHER = 500;

/** When the church chat was last read; undefined until the phone has said so. */
let readAt: string | null | undefined;
let churchOpen = false;
/** The messages that the church chat's badge counts, by id. */
let waiting = new Set<string>();
/** What was heard since they were last asked for: the answer may be older. */
let heard: RowChange<'messages'>[] = [];
let talk: string | null = null;

const put = (part: Partial<Unread>) => unread.set((now) => ({ ...now, ...part }));
const me = () => accountNow()?.user.id;

/** Counts of one kind: a slow one that a newer one has overtaken is dropped, a failed one keeps the last figure. */
function counter<Count>(count: () => Promise<Count | null>, take: (count: Count) => void): () => void {
  let newest = 0;
  return () => {
    const turn = ++newest;
    count().then(
      (answer) => {
        if (answer !== null && turn === newest) take(answer);
      },
      () => {},
    );
  };
}

export const recountChurch = counter(
  async () => {
    if (readAt === undefined || churchOpen) return null;
    heard = [];
    return newInChurch(readAt ?? new Date(backendNow() - THREE_DAYS).toISOString());
  },
  (ids) => {
    if (churchOpen) return;
    waiting = new Set(ids);
    for (const change of heard) note(change);
    put({ church: waiting.size });
  },
);

/** Counts the unread private messages anew: after some were marked as read. */
export const recountPrivate = counter(
  () => countPrivate(me()),
  (dm) => put({ dm }),
);

let counting: ReturnType<typeof setTimeout> | undefined;
/** Opening a conversation marks all its messages as read: they are counted once. */
export function recountSoon(): void {
  clearTimeout(counting);
  counting = setTimeout(recountPrivate, GATHER);
}

/** For whoever has the phone now: it remembers when they last read the church chat. */
export async function startUnread(): Promise<void> {
  readAt = undefined;
  const kept = await readSeen(KEYS.chatReadAt);
  readAt ??= kept;
  recountChurch();
}

function readChurch() {
  readAt = new Date(backendNow()).toISOString();
  keepSeen(KEYS.chatReadAt, readAt);
  if (me()) quietly(markChurchRead);
  waiting.clear();
  heard = [];
  put({ church: 0 });
}

/** For the church chat while it shows: its messages count as read. Gives what ends that. */
export function openChurchChat(): () => void {
  churchOpen = true;
  const end = whileShown(readChurch);
  return () => {
    // What was read live must not count as unread afterwards.
    end();
    churchOpen = false;
  };
}

/** For a private conversation while it shows: this partner's messages raise no notice. Gives what ends that. */
export function openTalk(partner: string): () => void {
  talk = partner;
  closeSeen((item) => item.kind === 'dm' && item.from === partner);
  return () => {
    if (talk === partner) talk = null;
  };
}

export const isOpenTalk = (partner: string): boolean => talk === partner;

function note({ eventType, new: now, old }: RowChange<'messages'>) {
  if (eventType === 'DELETE') waiting.delete(old.id!);
  else if (now.hidden) waiting.delete(now.id);
  else if (eventType === 'INSERT' && now.user_id !== me()) waiting.add(now.id);
}

/** A message of the church chat came in, or was taken back. */
export function hearChurch(change: RowChange<'messages'>): void {
  if (churchOpen) return;
  heard.push(change);
  note(change);
  put({ church: waiting.size });
}

/** A private message came in. */
export function hearPrivate(sender: string): void {
  if (isOpenTalk(sender)) return;
  unread.set((now) => ({ ...now, dm: now.dm + 1 }));
  // A count that is on its way may know of it, or not.
  recountSoon();
}

import { accountNow } from '#/core/account';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { createStore } from '#/core/store';
import { countChurch, countPrivate } from '#/notices/data';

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

/** When the church chat was last read; undefined until the phone has said so. */
let readAt: string | null | undefined;
let churchOpen = false;
let talk: string | null = null;

const put = (part: Partial<Unread>) => unread.set((now) => ({ ...now, ...part }));
const me = () => accountNow()?.user.id;

/** Counts of one kind: a slow one that a newer one has overtaken is dropped, a failed one keeps the last figure. */
function counter(count: () => Promise<number | null>, take: (figure: number) => void): () => void {
  let newest = 0;
  return () => {
    const turn = ++newest;
    count().then(
      (figure) => {
        if (figure !== null && turn === newest) take(figure);
      },
      () => {},
    );
  };
}

export const recountChurch = counter(
  async () =>
    readAt === undefined
      ? null
      : countChurch(readAt ?? new Date(Date.now() - THREE_DAYS).toISOString(), me()),
  (church) => {
    if (!churchOpen) put({ church });
  },
);

/** Counts the unread private messages anew: after some were marked as read. */
export const recountPrivate = counter(
  () => countPrivate(me()),
  (dm) => put({ dm }),
);

/** The phone remembers when the church chat was last read. */
export async function startUnread(): Promise<void> {
  const kept = await kv.getText(KEYS.chatReadAt);
  readAt ??= kept;
  recountChurch();
}

function readChurch() {
  readAt = new Date().toISOString();
  kv.setText(KEYS.chatReadAt, readAt);
  put({ church: 0 });
}

/** For the church chat while it shows: its messages count as read. Gives what ends that. */
export function openChurchChat(): () => void {
  churchOpen = true;
  readChurch();
  return () => {
    // What was read live must not count as unread afterwards.
    readChurch();
    churchOpen = false;
  };
}

/** For a private conversation while it shows: this partner's messages raise no notice. Gives what ends that. */
export function openTalk(partner: string): () => void {
  talk = partner;
  return () => {
    if (talk === partner) talk = null;
  };
}

export const isOpenTalk = (partner: string): boolean => talk === partner;

/** A message of the church chat came in. */
export function hearChurch(author: string): void {
  if (author !== me() && !churchOpen) unread.set((now) => ({ ...now, church: now.church + 1 }));
}

/** A private message came in. */
export function hearPrivate(sender: string): void {
  if (!isOpenTalk(sender)) unread.set((now) => ({ ...now, dm: now.dm + 1 }));
}

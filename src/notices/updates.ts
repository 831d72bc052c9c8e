import { backendNow } from '#/core/backend';
import { plainError } from '#/core/errors';
import { KEYS } from '#/core/keys';
import { createStore } from '#/core/store';
import { closeSeen } from '#/notices/banner';
import { readUpdates, type Update } from '#/notices/data';
import { keepSeen, readSeen, whileShown } from '#/notices/seen';

interface Updates {
  /** The church's announcements, newest first. */
  list: Update[];
  /** The list has been read; until then it holds only what came meanwhile. */
  listed: boolean;
  /** Why it could not be read. */
  error: string | null;
  /** When the member last looked at them; null until the phone has said so. */
  seenAt: string | null;
}

export const updates = createStore<Updates>({ list: [], listed: false, error: null, seenAt: null });

/** How many announcements the bell counts for this member. */
export const newUpdates = ({ list, seenAt }: Updates, me?: string): number =>
  list.filter((each) => seenAt !== null && each.created_at > seenAt && each.author !== me).length;

export const addUpdate = (update: Update): void =>
  updates.set((now) =>
    now.list.some((each) => each.id === update.id) ? now : { ...now, list: [update, ...now.list] },
  );

export const removeUpdate = (id: number): void =>
  updates.set((now) => ({ ...now, list: now.list.filter((each) => each.id !== id) }));

function markUpdatesSeen(): void {
  const seenAt = new Date(backendNow()).toISOString();
  updates.set((now) => ({ ...now, seenAt }));
  keepSeen(KEYS.updatesSeenAt, seenAt);
  closeSeen(({ kind }) => kind === 'update');
}

/** For the page of announcements while it shows: they count as seen. Gives what ends that. */
export const openUpdates = (): (() => void) => whileShown(markUpdatesSeen);

/** For whoever has the phone now. */
export async function startUpdates(): Promise<void> {
  updates.set((now) => ({ ...now, seenAt: null }));
  const kept = await readSeen(KEYS.updatesSeenAt);
  if (kept === undefined) return;
  updates.set((now) => ({ ...now, seenAt: now.seenAt ?? (kept || new Date(0).toISOString()) }));
}

/** Reads the list, at the start and whenever the live channel may have missed something. */
export async function listUpdates(): Promise<void> {
  const before = updates.get().list;
  const read = await readUpdates().catch((error) => {
    updates.set((now) => ({ ...now, error: plainError(error) }));
    throw error;
  });
  const isMissing = (one: Update) => !before.includes(one) && !read.some((row) => row.id === one.id);
  // Rows that the live channel brought meanwhile stay on top.
  updates.set((now) => ({
    ...now,
    listed: true,
    error: null,
    list: [...now.list.filter(isMissing), ...read],
  }));
}

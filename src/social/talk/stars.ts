import { readJson, writeJson } from '#/core/kv';
import { createStore } from '#/core/store';
import type { MessageKind, MessageRow } from '#/social/message';
import { ownPhone } from '#/social/talk/ownPhone';
import type { Room } from '#/social/talk/room';

/** A message that the member wants to find again. */
export interface StarRecord {
  id: string;
  at: string;
  /** Its author; empty when there is none to name. */
  name: string;
  kind: MessageKind;
  body?: string | null;
  media_name?: string | null;
  media_path?: string | null;
}

export type Starrable = MessageRow & { name?: string | null };

const KEPT = 300;

const starOf = ({ id, created_at, name, kind, body, media_name, media_path }: Starrable): StarRecord => ({
  id,
  at: created_at,
  name: name ?? '',
  kind,
  body,
  media_name,
  media_path,
});

/** Stars those that have none yet, in front; takes the stars away when all have one. */
export function toggled(stars: StarRecord[], rows: Starrable[]): { stars: StarRecord[]; starred: boolean } {
  const known = new Set(stars.map(({ id }) => id));
  const plain = rows.filter(({ id }) => !known.has(id));
  if (plain.length) return { stars: [...plain.map(starOf), ...stars], starred: true };
  const gone = new Set(rows.map(({ id }) => id));
  return { stars: stars.filter(({ id }) => !gone.has(id)), starred: false };
}

const isStars = (value: unknown): StarRecord[] | null =>
  Array.isArray(value) ? value.filter((star) => typeof star?.id === 'string') : null;

/** The starred messages of one conversation, kept on this phone. */
export function createStars({ stars: scope, me }: Pick<Room, 'stars' | 'me'>) {
  const list = createStore<StarRecord[]>([]);
  let writable = false;
  const key = `starred-${scope}`;
  return {
    list,
    async start(): Promise<void> {
      if (!scope || !me) return;
      try {
        await ownPhone(me);
        const read = await readJson(key, isStars);
        writable = read.state !== 'unreadable';
        if (read.state !== 'read') return;
        // A star given before the list was read stays.
        const early = new Set(list.get().map(({ id }) => id));
        const kept = read.value;
        list.set((now) => [...now, ...kept.filter(({ id }) => !early.has(id))]);
      } catch {
        // What another member left here may still be there: nothing of it is shown.
      }
    },
    /** True when it starred, false when it took the stars away. */
    toggle(rows: Starrable[]): boolean {
      const next = toggled(list.get(), rows);
      list.set(next.stars);
      if (writable) writeJson(key, next.stars.slice(0, KEPT));
      return next.starred;
    },
  };
}

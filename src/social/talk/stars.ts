import { useEffect } from 'react';
import { quietly } from '#/core/async';
import { changeKept, useKept } from '#/core/kept';
import { keyFor, member } from '#/core/keys';
import type { MessageRow } from '#/social/message';
import type { Room } from '#/social/talk/room';
import { sourceOf } from '#/social/talk/source';

/** A message that the member wants to find again. */
export type StarRecord = (typeof member.starred.empty)[number];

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

/** What was deleted for all doesn't live on among the stars. Without an answer of the backend they all stay. */
async function dropDeleted(room: Room, stars: StarRecord[]): Promise<void> {
  const gone = new Set(stars.map(({ id }) => id));
  for (const { id } of await sourceOf(room).some([...gone])) gone.delete(id);
  if (gone.size)
    await changeKept(keyFor(member.starred, room.stars ?? ''), (now) =>
      now.filter(({ id }) => !gone.has(id)),
    );
}

/** The starred messages of one conversation, kept on this phone. `near`: the member is about to look at them. */
export function useStars(room: Room, near = false) {
  const [stars, set] = useKept(keyFor(member.starred, room.stars ?? ''));
  useEffect(() => {
    if (near && stars.length) quietly(() => dropDeleted(room, stars));
  }, [near]);
  return {
    stars,
    /** True when it starred, false when it took the stars away. */
    toggle(rows: Starrable[]): boolean {
      set((now) => toggled(now, rows).stars.slice(0, KEPT)).catch(() => {});
      return toggled(stars, rows).starred;
    },
  };
}
export type Stars = ReturnType<typeof useStars>;

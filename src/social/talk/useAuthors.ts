import { useRef } from 'react';
import type { Author } from '#/social/bubble/Face';
import { useCards } from '#/social/cards';
import { authorOf } from '#/social/message';
import { useSeenMany } from '#/social/presence';
import type { TalkRow } from '#/social/talk/room';

const NEWEST = 80;

const same = (a: Author | undefined, b: Author) =>
  a !== undefined && Object.entries(b).every(([name, value]) => a[name as keyof Author] === value);

/**
 * The members who write in a room of many, as their cards say, and for members whether they are here. An author who
 * has not changed stays the same object, so that no message is drawn again for nothing.
 */
export function useAuthors(rows: TalkRow[], me: string | undefined): ReadonlyMap<string, Author> {
  const last = useRef<ReadonlyMap<string, Author>>(new Map());
  const stored = new Map<string, TalkRow>();
  for (const row of rows) if (!stored.has(authorOf(row))) stored.set(authorOf(row), row);
  const cards = useCards(stored.keys());
  const seen = useSeenMany(
    me
      ? rows
          .slice(0, NEWEST)
          .map(authorOf)
          .filter((id) => id !== me)
      : [],
  );

  const now = new Map<string, Author>();
  for (const [id, row] of stored) {
    const card = cards.get(id);
    const online = seen.isOn(id);
    const author: Author = {
      id,
      name: card?.name || row.name || 'Member',
      avatar_path: (card ? card.avatar_path : row.avatar_path) ?? null,
      verified: card?.is_verified ?? false,
      online,
      seen: online ? '' : seen.line(id),
    };
    const before = last.current.get(id);
    now.set(id, same(before, author) ? before! : author);
  }
  const changed =
    now.size !== last.current.size || [...now].some(([id, each]) => last.current.get(id) !== each);
  if (changed) last.current = now;
  return last.current;
}

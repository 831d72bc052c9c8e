import { useCallback, useEffect, useRef, useState } from 'react';
import { ownPhone } from '#/chat/ownPhone';
import { accountNow } from '#/core/account';
import { readJson, writeJson } from '#/core/kv';
import type { MessageKind, MessageRow } from '#/social/message';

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
export function useStars(scope: string) {
  const [stars, setStars] = useState<StarRecord[]>([]);
  const now = useRef({ stars, writable: false }).current;

  useEffect(() => {
    let shown = true;
    const me = accountNow()?.user.id;
    now.writable = false;
    now.stars = [];
    setStars([]);
    (me ? ownPhone(me) : Promise.resolve())
      .then(() => readJson(`starred-${scope}`, isStars))
      .then(
        (read) => {
          if (!shown) return;
          now.writable = read.state !== 'unreadable';
          if (read.state !== 'read') return;
          // A star given before the list was read stays.
          const early = new Set(now.stars.map(({ id }) => id));
          now.stars = [...now.stars, ...read.value.filter(({ id }) => !early.has(id))];
          setStars(now.stars);
        },
        () => {},
      );
    return () => {
      shown = false;
    };
  }, [scope]);

  const isStarred = useCallback((id: string) => stars.some((star) => star.id === id), [stars]);
  /** True when it starred, false when it took the stars away. */
  const toggle = useCallback(
    (rows: Starrable[]): boolean => {
      const next = toggled(now.stars, rows);
      now.stars = next.stars;
      setStars(next.stars);
      if (now.writable) writeJson(`starred-${scope}`, next.stars.slice(0, KEPT));
      return next.starred;
    },
    [scope],
  );
  return { stars, isStarred, toggle };
}

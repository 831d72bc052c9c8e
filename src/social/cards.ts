import { useEffect } from 'react';
import { readCache, writeCache } from '#/core/listCache';
import { cardsOf, type MemberCard } from '#/core/people';
import { createStore } from '#/core/store';
import { onForeground } from '#/platform/appState';

export type Cards = ReadonlyMap<string, MemberCard>;

const CACHE = 'church-cards';
const EVERY = 120_000;

const known = createStore<Cards>(new Map());
/** When the backend last told each of them, in this run. */
const told = new Map<string, number>();
let copy: Promise<void> | undefined;

const add = (found: Cards, newer: boolean) =>
  known.set((now) => (found.size ? new Map(newer ? [...now, ...found] : [...found, ...now]) : now));

async function load(ids: string[]): Promise<void> {
  copy ??= readCache<Record<string, MemberCard>>(CACHE).then((kept) =>
    add(new Map(Object.entries(kept ?? {})), false),
  );
  await copy;
  const found = await cardsOf(ids, 'id, name, avatar_path, is_verified');
  for (const id of found.keys()) told.set(id, Date.now());
  add(found, true);
  writeCache(CACHE, Object.fromEntries(known.get()));
}

/** Cards for a list that is kept on the phone: those that can't be read just now are as the phone knows them. */
export async function cardsToKeep(ids: string[]): Promise<Cards> {
  await load(ids);
  return known.get();
}

/**
 * Name, picture and seal of members, for lists that know only ids: what a signal or a guest claims to be called is
 * nobody's name. Shared by all lists, read again now and then, kept on the phone.
 */
export function useCards(ids: Iterable<string>): Cards {
  const cards = known.use();
  const list = [...new Set(ids)].filter(Boolean).sort().join();
  useEffect(() => {
    if (!list) return;
    const wanted = list.split(',');
    // One new face doesn't make all the others be read again, but a night does: the timer stands still meanwhile.
    const look = () => load(wanted.filter((id) => Date.now() - (told.get(id) ?? 0) > EVERY));
    look();
    const timer = setInterval(() => load(wanted), EVERY);
    const off = onForeground(look);
    return () => {
      clearInterval(timer);
      off();
    };
  }, [list]);
  return cards;
}

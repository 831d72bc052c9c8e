import { accountNow } from '#/core/account';
import { backend, done, rows } from '#/core/backend';
import { changesIn } from '#/core/changes';
import type { Tables } from '#/core/database';
import { isDuplicate, isNetworkError } from '#/core/errors';
import { uuid } from '#/core/ids';
import { inTime, pause } from '#/platform/waiting';

/** What failed, by whose it was and what it held. */
const failed = new Map<string, { id: string; at: number }>();
/** After an hour the same words are meant as new ones. */
const AGAIN = 3_600_000;
const PAUSE = 1000;
/** A form is held for as long; on a network that hangs the first try alone takes all of it. */
const PATIENCE = 60_000;

/**
 * Sends what was lost on the way once more, before anybody hears that it failed. Only its answer may have been lost:
 * the backend must take it twice for one. What one member has begun is never sent for the next.
 */
export async function twice<Value>(send: () => Promise<Value>): Promise<Value> {
  const me = accountNow()?.user.id;
  const began = Date.now();
  try {
    return await send();
  } catch (error) {
    if (!isNetworkError(error)) throw error;
    await pause(PAUSE);
    const left = began + PATIENCE - Date.now();
    if (left <= 0 || accountNow()?.user.id !== me) throw error;
    const answer = await inTime(
      send().then((value) => ({ value })),
      left,
    );
    if (!answer) throw error;
    return answer.value;
  }
}

/**
 * Stores something new under an id that is made here. What fails on the phone may have reached the backend all the
 * same: sent again, the same thing (`what`) has the same id, and is `found` in place of being stored twice.
 */
export async function once<Value>(
  what: unknown,
  store: (id: string) => Promise<Value>,
  found: (id: string, error: unknown) => Value | Promise<Value>,
): Promise<Value> {
  const key = JSON.stringify([accountNow()?.user.id, what]);
  const before = failed.get(key);
  const id = before && Date.now() - before.at < AGAIN ? before.id : uuid();
  // Whoever says the same twice on purpose doesn't wait for the first answer.
  failed.delete(key);
  try {
    return await twice(() =>
      store(id).catch((error) => {
        if (isDuplicate(error)) return found(id, error);
        throw error;
      }),
    );
  } catch (error) {
    failed.set(key, { id, at: Date.now() });
    throw error;
  }
}

type Name = keyof Tables;
type NewRow<Of extends Name> = Omit<Tables[Of]['Insert'], 'id'>;

/** Another row may stand in the way of a new one, with the same name or day: that is a failure. */
function refuseOthers(table: Name, error: unknown): void {
  if (!String((error as Error).message).includes(`${table}_pkey`)) throw error;
}

/** Adds a row once, and gives its id. `what` tells it from others where its columns differ at every try. */
export const addOnce = <Of extends Name>(table: Of, row: NewRow<Of>, what: unknown = row): Promise<string> =>
  once(
    [table, what],
    async (id) => {
      const all = backend().from(table);
      done(await all.insert({ ...row, id } as never));
      return id;
    },
    (id, error) => {
      refuseOthers(table, error);
      return id;
    },
  );

/**
 * Adds a row once, and gives all of it. `what` names it by its file where its words may be corrected between two tries:
 * found with the old ones, it makes room.
 */
export const addRow = <Of extends Name>(
  table: Of,
  row: NewRow<Of>,
  what: unknown = row,
): Promise<Tables[Of]['Row']> =>
  once<Tables[Of]['Row']>(
    [table, what],
    async (id) => {
      const all = backend().from(table);
      return rows(
        await all
          .insert({ ...row, id } as never)
          .select()
          .single(),
      ) as never;
    },
    async (id, error) => {
      refuseOthers(table, error);
      const all = () => backend().from(table);
      const there = rows(await all().select().match({ id }).single()) as Tables[Of]['Row'];
      if (what === row || !Object.keys(changesIn<object>(there, row)).length) return there;
      done(await all().delete().match({ id }));
      return addRow(table, row, what);
    },
  );

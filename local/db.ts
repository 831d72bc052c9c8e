import { AsyncLocalStorage, AsyncResource } from 'node:async_hooks';
import { existsSync } from 'node:fs';
import { rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { Engine } from './engine/engine.ts';
import type { Claims, Db, Tx } from './host.ts';

export interface Database extends Db {
  /** Several statements at once, as the owner of the database. */
  run(sql: string): Promise<void>;
}

const text = (value: string) => `'${value.replaceAll("'", "''")}'`;

const begin = (claims: Claims | null) =>
  claims
    ? `begin; select set_config('request.jwt.claims', ${text(JSON.stringify(claims))}, true),
        set_config('role', ${text(claims.role)}, true)`
    : 'begin';

const roles: readonly string[] = ['anon', 'authenticated', 'service_role'];

/**
 * Opens the database in a folder; a new one is made where there is none. A statement that takes longer than
 * `patience` (in ms) is an error, like one that breaks the engine: the database is opened anew for the next one.
 */
export async function openDb(folder: string, patience = 30_000): Promise<Database> {
  if (!existsSync(join(folder, 'PG_VERSION'))) {
    // Made beside its place and moved there whole: a start that is cut off leaves no half database.
    const unfinished = `${folder}.new`;
    await rm(unfinished, { recursive: true, force: true });
    await (await Engine.start(unfinished)).close();
    await rm(folder, { recursive: true, force: true });
    await rename(unfinished, folder);
  }
  const listeners = new Map<string, Set<(payload: string) => void>>();
  const start = () =>
    Engine.start(folder, (channel, payload) => {
      for (const heard of listeners.get(channel) ?? []) heard(payload);
    });
  let engine = await start();
  let closed = false;
  let queue: Promise<void> = Promise.resolve();
  const within = new AsyncLocalStorage<boolean>();

  /** Work runs one after another, since there is only one connection. */
  async function inTurn<Result>(work: (engine: Engine) => Promise<Result>): Promise<Result> {
    const before = queue;
    let done = () => {};
    queue = new Promise((resolve) => {
      done = resolve;
    });
    await before;
    try {
      if (closed) throw new Error('The database is closed');
      if (engine.ended) {
        console.error('A statement ran away with the database: it is opened anew.');
        await engine.left;
        engine = await start();
        for (const channel of listeners.keys()) await engine.ask({ work: 'listen', channel });
      }
      return await work(engine);
    } finally {
      done();
    }
  }

  return {
    async as<Result>(claims: Claims | null, work: (tx: Tx) => Promise<Result>): Promise<Result> {
      if (within.getStore())
        throw new Error('A transaction is already open here: use it, or wait for its end.');
      if (claims && !roles.includes(claims.role)) throw new Error('Unknown role');
      return inTurn(async (engine) => {
        const tx: Tx = {
          query: (sql, values) => engine.ask({ work: 'query', sql, values }, patience),
        };
        // Not waited for: the engine does one thing after another.
        const begun = engine.ask({ work: 'run', sql: begin(claims) });
        begun.catch(() => {});
        try {
          const result = await within.run(true, () => work(tx));
          await begun;
          await engine.ask({ work: 'commit' }, patience);
          return result;
        } catch (error) {
          if (!engine.ended) await engine.ask({ work: 'run', sql: 'rollback' });
          throw error;
        }
      });
    },
    async listen(channel, heard) {
      const bound = AsyncResource.bind(heard);
      const others = listeners.get(channel);
      listeners.set(channel, new Set([...(others ?? []), bound]));
      if (!others) await inTurn((engine) => engine.ask({ work: 'listen', channel }));
      return async () => {
        listeners.get(channel)?.delete(bound);
      };
    },
    run: (sql) => inTurn((engine) => engine.ask({ work: 'run', sql })),
    close: () =>
      inTurn((engine) => {
        closed = true;
        return engine.close();
      }),
  };
}

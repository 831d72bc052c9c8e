import { createHash } from 'node:crypto';
import { constants } from 'node:fs';
import { access, cp, mkdir, mkdtemp, readdir, readFile, rename, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import { readMigrations } from './migrate.ts';
import { type HostOptions, prepareDb, type RunningHost, startHost } from './server.ts';

const cache = fileURLToPath(new URL('../.local/tests/', import.meta.url));

export interface TestHost extends RunningHost {
  /** The unmodified client library, with a session of its own that is kept in memory. */
  client(key?: string): SupabaseClient;
}

/** A host of its own for one test file: a copy of one prepared database, on a free port. */
export async function testHost(settings: HostOptions['settings'] = {}): Promise<TestHost> {
  const prepared = await prepare();
  const folder = await mkdtemp(join(cache, 'run-'));
  await cp(prepared, join(folder, 'database'), { recursive: true, mode: constants.COPYFILE_FICLONE });
  const host = await startHost({ folder, settings });
  const clients: SupabaseClient[] = [];
  return {
    ...host,
    client(key = host.keys.publishable) {
      const client = createClient(host.url, key, {
        auth: { persistSession: false, autoRefreshToken: false },
        // Node 20 has no socket of its own.
        realtime: { transport: WebSocket as never },
      });
      clients.push(client);
      return client;
    },
    async close() {
      await Promise.all(clients.map((client) => client.removeAllChannels()));
      await host.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}

const exists = (path: string) =>
  access(path).then(
    () => true,
    () => false,
  );

/** The migrated database that tests copy. One process makes it, the others wait. */
async function prepare(): Promise<string> {
  await mkdir(cache, { recursive: true });
  for (;;) {
    const ready = join(cache, await fingerprint());
    if (await exists(ready)) return ready;
    const lock = `${ready}.lock`;
    const mine = await mkdir(lock).then(
      () => true,
      () => false,
    );
    if (!mine) {
      await pause(50);
      // A lock this old has outlived its maker.
      if ((await age(lock)) > 60_000) await rm(lock, { recursive: true, force: true });
      continue;
    }
    try {
      if (await exists(ready)) return ready;
      await clearOld();
      const unfinished = await mkdtemp(join(cache, 'new-'));
      await (await prepareDb(join(unfinished, 'database'))).close();
      // A migration that was saved meanwhile would be kept under the wrong name.
      if (join(cache, await fingerprint()) === ready) await rename(join(unfinished, 'database'), ready);
      await rm(unfinished, { recursive: true, force: true });
    } finally {
      await rm(lock, { recursive: true, force: true });
    }
  }
}

async function fingerprint() {
  const hash = createHash('sha256').update(JSON.stringify(await readMigrations()));
  hash.update(await readFile(new URL('./auth/answer.ts', import.meta.url)));
  return hash.digest('hex').slice(0, 16);
}

const age = async (path: string) => {
  const found = await stat(path).catch(() => null);
  return found ? Date.now() - found.mtimeMs : 0;
};

/** Databases of earlier migrations, and what stopped tests have left behind. */
async function clearOld() {
  for (const name of await readdir(cache)) {
    const path = join(cache, name);
    if ((await age(path)) > 3_600_000) await rm(path, { recursive: true, force: true });
  }
}

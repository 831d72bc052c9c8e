import { execFile } from 'node:child_process';
import { createHash } from 'node:crypto';
import { access, mkdir, mkdtemp, readdir, rename, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import packages from '../package.json' with { type: 'json' };
import { authSchema } from './auth/schema.ts';
import { readMigrations } from './migrate.ts';
import { type HostOptions, prepareDb, type RunningHost, startHost } from './server.ts';

const cache = fileURLToPath(new URL('../.local/tests/', import.meta.url));

export interface TestHost extends RunningHost {
  /** The unmodified client library, with a session of its own that is kept in memory. */
  client(key?: string): SupabaseClient;
}

export const testClient = (url: string, key: string): SupabaseClient =>
  createClient(url, key, {
    auth: { persistSession: false, autoRefreshToken: false },
    // Node 20 has no socket of its own.
    realtime: { transport: WebSocket as never },
  });

/** A folder for a host, with a migrated database in it. */
export async function testFolder(): Promise<string> {
  const prepared = await prepare();
  await clearOld(/^run-/);
  const folder = await mkdtemp(join(cache, 'run-'));
  // Node's own way to copy a folder takes ten times as long.
  await promisify(execFile)('cp', ['-R', prepared, join(folder, 'database')]);
  return folder;
}

/** A host of its own for one test file: a copy of one prepared database, on a free port. */
export async function testHost(
  settings: HostOptions['settings'] = {},
  more: Pick<HostOptions, 'pages'> = {},
): Promise<TestHost> {
  const folder = await testFolder();
  const host = await startHost({ folder, settings, ...more });
  const clients: SupabaseClient[] = [];
  return {
    ...host,
    client(key = host.keys.publishable) {
      const client = testClient(host.url, key);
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

/** The migrated database that tests copy. */
async function prepare(): Promise<string> {
  for (;;) {
    const now = await fingerprint();
    const ready = await once(now, async (folder) => {
      await clearOld(/./);
      await (await prepareDb(folder)).close();
      // A migration that was saved meanwhile would be kept under the wrong name.
      return (await fingerprint()) === now;
    });
    if (ready) return ready;
  }
}

/** A folder that one process fills while the others wait; not kept when `fill` answers false. */
async function once(name: string, fill: (folder: string) => Promise<boolean>) {
  await mkdir(cache, { recursive: true });
  const ready = join(cache, name);
  const lock = `${ready}.lock`;
  while (!(await exists(ready))) {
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
    const unfinished = await mkdtemp(join(cache, 'new-'));
    try {
      if (await exists(ready)) break;
      if (!(await fill(join(unfinished, 'database')))) return '';
      await rename(join(unfinished, 'database'), ready);
    } finally {
      await rm(unfinished, { recursive: true, force: true });
      await rm(lock, { recursive: true, force: true });
    }
  }
  return ready;
}

async function fingerprint() {
  const parts = [await readMigrations(), authSchema, packages.devDependencies['@electric-sql/pglite']];
  const hash = createHash('sha256').update(JSON.stringify(parts));
  return hash.digest('hex').slice(0, 16);
}

const age = async (path: string) => {
  const found = await stat(path).catch(() => null);
  return found ? Date.now() - found.mtimeMs : 0;
};

/** What stopped tests have left behind, and databases of earlier migrations. */
async function clearOld(names: RegExp) {
  for (const name of (await readdir(cache)).filter((one) => names.test(one))) {
    const path = join(cache, name);
    if ((await age(path)) > 3_600_000) await rm(path, { recursive: true, force: true });
  }
}

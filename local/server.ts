import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { join } from 'node:path';
import { authSchema } from './auth/schema.ts';
import { type Database, openDb } from './db.ts';
import type { Host } from './host.ts';
import { readClaims, readKeys } from './keys.ts';
import { type Applied, migrate } from './migrate.ts';
import { startRealtime } from './realtime.ts';
import { serve } from './serve.ts';

export interface HostOptions {
  /** Outlives restarts: the database, stored objects, keys. */
  folder: string;
  /** None takes a free one. */
  port?: number;
  /** The machine's own address in the local network, to reach the host from a phone. */
  address?: string;
  /** Settings for server functions and for the host itself, as the hosted project's secrets. */
  settings?: Host['settings'];
  pages?: Host['pages'];
  /** Keep the database in memory only. */
  memory?: boolean;
}

export type RunningHost = Host & { db: Database; close(): Promise<void> };

/** Opens the database in a folder and brings it up to date. */
export async function prepareDb(folder?: string): Promise<Database> {
  const db = await openDb(folder);
  await migrate(db.run, (sql) => db.as(null, async (tx) => (await tx.query<Applied>(sql)).rows));
  await db.run(authSchema);
  return db;
}

export async function startHost(options: HostOptions): Promise<RunningHost> {
  const { folder, port = 0, address = '127.0.0.1', settings = {} } = options;
  await mkdir(folder, { recursive: true });
  let opened: (host: Host) => void = () => {};
  const host = new Promise<Host>((resolve) => {
    opened = resolve;
  });
  const server = createServer((request, response) => {
    host.then((ready) => serve(ready, request, response));
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, address, resolve);
  });
  try {
    const taken = (server.address() as AddressInfo).port;
    await claimFolder(folder, address, taken);
    const keys = await readKeys(folder, settings.LOCAL_PUBLISHABLE_KEY);
    const db = await prepareDb(options.memory ? undefined : join(folder, 'database'));
    const ready: Host & { db: Database } = {
      db,
      url: `http://${address}:${taken}`,
      folder,
      keys,
      settings,
      pages: options.pages,
      claims: (authorization) => readClaims(keys, authorization),
    };
    const live = await startRealtime(ready, server);
    opened(ready);
    return Object.assign(ready, {
      async close() {
        live.close();
        await stop(server);
        await db.close();
        await rm(join(folder, 'running.json'), { force: true });
      },
    });
  } catch (error) {
    await stop(server);
    throw error;
  }
}

/** Two processes in one database folder would destroy it. */
async function claimFolder(folder: string, address: string, port: number) {
  const file = join(folder, 'running.json');
  const other = await readFile(file, 'utf8').then(JSON.parse, () => null);
  // Whoever held this very port before is gone, since it could be taken again.
  if (other && other.port !== port && (await listens(other))) {
    throw new Error(`The backend already runs in this folder, on port ${other.port}.`);
  }
  await writeFile(file, JSON.stringify({ address, port, pid: process.pid }));
}

async function listens(other: { address: string; port: number; pid: number }) {
  try {
    process.kill(other.pid, 0);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ESRCH') return false;
  }
  return new Promise<boolean>((resolve) => {
    const socket = connect(other.port, other.address);
    const tell = (answer: boolean) => () => {
      socket.destroy();
      resolve(answer);
    };
    socket.once('connect', tell(true)).once('error', tell(false));
  });
}

async function stop(server: Server) {
  const closed = new Promise((resolve) => server.close(resolve));
  server.closeIdleConnections();
  const late = setTimeout(() => server.closeAllConnections(), 1000);
  await closed;
  clearTimeout(late);
}

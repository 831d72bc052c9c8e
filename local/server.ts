import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { basename, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { authSchema } from './auth/schema.ts';
import { type Database, openDb } from './db.ts';
import { endFunctions } from './functions.ts';
import type { Host } from './host.ts';
import { readClaims, readKeys } from './keys.ts';
import { type Applied, migrate } from './migrate.ts';
import { startLive } from './outside/live.ts';
import { startRealtime } from './realtime.ts';
import { startRooms } from './rooms.ts';
import { serve } from './serve.ts';

export interface HostOptions {
  /** Outlives restarts: the database, stored objects, keys. */
  folder: string;
  /** Without one a free port is taken. */
  port?: number;
  /** The machine's own address in the local network, to reach the host from a phone. */
  address?: string;
  /** Settings for server functions and for the host itself, as the hosted project's secrets. */
  settings?: Host['settings'];
  pages?: Host['pages'];
  /** Forget all that the folder holds. */
  fresh?: boolean;
}

export type RunningHost = Host & { db: Database; endFunctions(): void; close(): Promise<void> };

/** Opens the database in a folder and brings it up to date. */
export async function prepareDb(folder: string): Promise<Database> {
  const db = await openDb(folder);
  await migrate(db.run, (sql) => db.as(null, async (tx) => (await tx.query<Applied>(sql)).rows));
  await db.run(authSchema);
  return db;
}

export async function startHost(options: HostOptions): Promise<RunningHost> {
  const { folder, port = 0, address = '127.0.0.1', settings = {} } = options;
  await mkdir(folder, { recursive: true });
  await refuseSecond(folder);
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
    await claimFolder(folder, { address, port: taken, pid: process.pid });
    if (options.fresh) await clear(folder);
    const keys = await readKeys(folder, settings.LOCAL_PUBLISHABLE_KEY);
    const db = await prepareDb(join(folder, 'database'));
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
    const rooms = startRooms(ready, server);
    const voice = startLive(ready, server);
    opened(ready);
    return Object.assign(ready, {
      endFunctions: () => endFunctions(ready),
      async close() {
        endFunctions(ready);
        live.close();
        rooms.close();
        voice.close();
        await stop(server);
        await db.close();
        await rm(claimOf(folder), { force: true });
      },
    });
  } catch (error) {
    await stop(server);
    throw error;
  }
}

interface Running {
  address: string;
  port: number;
  pid: number;
}

const claimOf = (folder: string) => join(folder, 'running.json');
const readClaim = (folder: string): Promise<Running | null> =>
  readFile(claimOf(folder), 'utf8').then(JSON.parse, () => null);
const occupied = ({ address, port }: Running) =>
  new Error(
    `The backend already runs in this folder: open http://${address}:${port}, or end it before you start another.`,
  );

/** Two processes in one database folder would destroy it. */
async function refuseSecond(folder: string) {
  const other = await readClaim(folder);
  if (other && (await listens(other))) throw occupied(other);
}

async function claimFolder(folder: string, own: Running) {
  await writeFile(claimOf(folder), JSON.stringify(own));
  // Of two that start at the same moment, the one that wrote last stays.
  await pause(50);
  const last = await readClaim(folder);
  if (last && last.pid !== own.pid) throw occupied(last);
}

async function clear(folder: string) {
  const names = (await readdir(folder)).filter((name) => name !== basename(claimOf(folder)));
  await Promise.all(names.map((name) => rm(join(folder, name), { recursive: true, force: true })));
}

async function listens(other: Running) {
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

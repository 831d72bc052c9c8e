import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { join } from 'node:path';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { auth } from './auth/answer.ts';
import { authSchema } from './auth/schema.ts';
import { type Database, openDb } from './db.ts';
import { functions } from './functions.ts';
import { type Answer, type Host, Refused } from './host.ts';
import { readClaims, readKeys } from './keys.ts';
import { migrate } from './migrate.ts';
import { outside } from './outside.ts';
import { realtime, startRealtime } from './realtime.ts';
import { rest } from './rest/answer.ts';
import { storage } from './storage.ts';

export interface HostOptions {
  /** Outlives restarts: the database, stored objects, keys. */
  folder: string;
  /** None takes a free one. */
  port?: number;
  /** The machine's own address in the local network, to reach the host from a phone. */
  address?: string;
  /** Settings for server functions and for the host itself, as the hosted project's secrets. */
  settings?: Host['settings'];
  pages?: Answer;
  /** Keep the database in memory only. */
  memory?: boolean;
}

export type RunningHost = Host & { db: Database; close(): Promise<void> };

const answers: Record<string, Answer> = {
  '/rest/v1': rest,
  '/auth/v1': auth,
  '/storage/v1': storage,
  '/functions/v1': functions,
  '/realtime/v1': realtime,
  '/outside': outside,
};

/** Opens the database in a folder and brings it up to date. */
export async function prepareDb(folder?: string): Promise<Database> {
  const db = await openDb(folder);
  await migrate(db.run, (sql) => db.as(null, async (tx) => (await tx.query<{ version: string }>(sql)).rows));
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

async function serve(host: Host, incoming: IncomingMessage, outgoing: ServerResponse) {
  const gone = new AbortController();
  outgoing.once('close', () => gone.abort());
  outgoing.setHeader('access-control-allow-origin', incoming.headers.origin ?? '*');
  outgoing.setHeader('vary', 'origin');
  outgoing.setHeader(
    'access-control-expose-headers',
    '*, content-range, content-length, accept-ranges, etag',
  );
  try {
    const response =
      incoming.method === 'OPTIONS' ? preflight(incoming) : await answer(host, incoming, gone.signal);
    outgoing.statusCode = response.status;
    response.headers.forEach((value, name) => {
      if (name !== 'set-cookie') outgoing.setHeader(name, value);
    });
    if (response.body && incoming.method !== 'HEAD') {
      // A stream may have nothing to say for a while.
      outgoing.flushHeaders();
      await pipeline(Readable.fromWeb(response.body as never), outgoing);
    } else {
      await response.body?.cancel();
      outgoing.end();
    }
  } catch (error) {
    if (gone.signal.aborted) return;
    console.error(error);
    outgoing.destroy();
  }
}

const preflight = (incoming: IncomingMessage) =>
  new Response(null, {
    status: 204,
    headers: {
      'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
      'access-control-allow-headers': incoming.headers['access-control-request-headers'] ?? '*',
      'access-control-max-age': '3600',
    },
  });

async function answer(host: Host, incoming: IncomingMessage, signal: AbortSignal): Promise<Response> {
  try {
    const url = new URL(incoming.url ?? '/', host.url);
    const [prefix = ''] = /^\/\w+(\/v1)?/.exec(url.pathname) ?? [];
    const answerPart = Object.hasOwn(answers, prefix) ? answers[prefix] : host.pages;
    if (!answerPart) throw new Refused(404, 'Not found');
    const request = readRequest(incoming, url, signal);
    if (needsKey.test(url.pathname)) await checkKey(host, request);
    return await answerPart(request, url, host);
  } catch (error) {
    if (error instanceof Refused) {
      const { status, message, code = String(status), extra } = error;
      return Response.json({ code, message, details: null, hint: null, ...extra }, { status });
    }
    console.error(error);
    return Response.json(
      { code: '500', message: 'Internal error', details: null, hint: null },
      { status: 500 },
    );
  }
}

/** Pages that a browser opens come without the project's key. */
const needsKey = /^\/(rest|auth)\/v1(?!\/(authorize|callback|confirm)\b)/;

async function checkKey(host: Host, request: Request) {
  const key = request.headers.get('apikey');
  if (!key) throw new Refused(401, 'No API key found in request');
  await host.claims(`Bearer ${key}`).catch(() => {
    throw new Refused(401, 'Invalid API key');
  });
}

function readRequest(incoming: IncomingMessage, url: URL, signal: AbortSignal): Request {
  const headers = new Headers();
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (value !== undefined) headers.set(name, String(value));
  }
  const key = headers.get('apikey') ?? url.searchParams.get('apikey');
  if (key) {
    headers.set('apikey', key);
    if (!headers.has('authorization')) headers.set('authorization', `Bearer ${key}`);
  }
  const method = incoming.method ?? 'GET';
  const body =
    method === 'GET' || method === 'HEAD' ? undefined : (Readable.toWeb(incoming) as ReadableStream);
  return new Request(url, { method, headers, signal, body, duplex: 'half' } as RequestInit);
}

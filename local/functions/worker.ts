import { pathToFileURL } from 'node:url';
import { parentPort, workerData } from 'node:worker_threads';

/** What the thread of a server function is started with. */
export interface Start {
  file: string;
  env: Record<string, string | undefined>;
}

export interface Asked {
  id: number;
  url: string;
  method: string;
  headers: [string, string][];
  body: ReadableStream | null;
}

export type ToWorker = Asked | { left: number };
export type FromWorker =
  | 'ready'
  | { id: number; status: number; headers: [string, string][]; body: ReadableStream | null }
  | { id: number; failed: true };

type Handler = (request: Request, info: object) => Response | Promise<Response>;

const host = parentPort!;
const { file, env } = workerData as Start;
const running = new Map<number, AbortController>();
const tell = (message: FromWorker, move: ReadableStream[] = []) => host.postMessage(message, move as never);

async function answer(handler: Handler, { id, url, method, headers, body }: Asked) {
  const left = new AbortController();
  running.set(id, left);
  try {
    const init = { method, headers, body, duplex: 'half', signal: left.signal } as RequestInit;
    const response = await handler(new Request(url, init), {
      remoteAddr: { transport: 'tcp', hostname: '127.0.0.1', port: 0 },
    });
    const sent = response.body;
    tell({ id, status: response.status, headers: [...response.headers], body: sent }, sent ? [sent] : []);
  } catch (error) {
    console.error(error);
    tell({ id, failed: true });
  }
}

// One request's forgotten promise must not end the others.
process.on('unhandledRejection', (error) => console.error(error));

// The few members of the hosted runtime that the functions use.
Object.assign(globalThis, {
  Deno: {
    env: { get: (name: string) => env[name] },
    serve(handler: Handler) {
      host.on('message', (message: ToWorker) => {
        if ('left' in message) {
          running.get(message.left)?.abort();
          running.delete(message.left);
        } else void answer(handler, message);
      });
      tell('ready');
    },
  },
});

import(pathToFileURL(file).href).catch((error) => {
  // An error thrown outside of any promise ends the thread and reaches the host.
  setImmediate(() => {
    throw error;
  });
});

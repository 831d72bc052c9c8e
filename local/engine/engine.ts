import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { extensions } from '../migrate.ts';

export type Asked =
  | { work: 'query'; sql: string; values?: unknown[] }
  | { work: 'run'; sql: string }
  | { work: 'listen'; channel: string }
  | { work: 'commit' }
  | { work: 'close' };

type Told =
  { id: number; answer?: unknown; failure?: Error & { lost?: true } } | { channel: string; payload: string };

interface Waiting {
  resolve(answer: unknown): void;
  reject(error: Error): void;
}

let program: Promise<object> | undefined;

/** The database engine, read and compiled once for all databases of this process. */
function loadProgram() {
  program ??= (async () => {
    const folder = dirname(createRequire(import.meta.url).resolve('@electric-sql/pglite'));
    const [code, files] = await Promise.all([
      readFile(join(folder, 'pglite.wasm')),
      readFile(join(folder, 'pglite.data')),
    ]);
    return { pgliteWasmModule: await WebAssembly.compile(code), fsBundle: new Blob([files]) };
  })();
  return program;
}

/** What Postgres says when it ends a statement itself. */
const failure = (message: string, code: string) =>
  Object.assign(new Error(message), { severity: 'ERROR', code });

/**
 * The embedded Postgres in a thread of its own: a statement that never ends can be left there, and one that calls
 * itself without end finds the deep stack on which Postgres' own limit works.
 */
export class Engine {
  private readonly waiting = new Map<number, Waiting>();
  private next = 1;
  ended = false;
  /** Until then the folder is the thread's own. */
  left: Promise<unknown> = Promise.resolve();

  private constructor(
    private readonly worker: Worker,
    heard: (channel: string, payload: string) => void,
  ) {
    worker.on('message', (told: Told) => {
      if ('channel' in told) return heard(told.channel, told.payload);
      const { resolve, reject } = this.settle(told.id) ?? {};
      if (told.failure?.lost) this.end(failure('The statement broke the database engine', 'XX000'));
      if (told.failure) reject?.(Object.assign(new Error(told.failure.message), told.failure));
      else resolve?.(told.answer);
    });
    worker.on('error', (error) => this.end(error));
    worker.on('exit', () => this.end(failure('The database engine has ended', '57P01')));
  }

  static async start(folder: string, heard: (channel: string, payload: string) => void = () => {}) {
    const worker = new Worker(new URL('./thread.mjs', import.meta.url), {
      workerData: { folder, extensions: Object.keys(extensions), engine: await loadProgram() },
      resourceLimits: { stackSizeMb: 64 },
    });
    const engine = new Engine(worker, heard);
    await new Promise<unknown>((resolve, reject) => engine.waiting.set(0, { resolve, reject }));
    return engine;
  }

  /** With a limit, a statement that takes longer ends the engine. */
  async ask<Answer = void>(asked: Asked, limit?: number): Promise<Answer> {
    if (this.ended) throw failure('The database engine has ended', '57P01');
    const id = this.next++;
    const late = limit && setTimeout(() => this.end(tooLong()), limit);
    // The thread keeps the process alive only while somebody waits for it.
    this.worker.ref();
    this.worker.postMessage({ ...asked, id });
    try {
      return (await new Promise((resolve, reject) => this.waiting.set(id, { resolve, reject }))) as Answer;
    } finally {
      clearTimeout(late || undefined);
    }
  }

  private settle(id: number) {
    const waiting = this.waiting.get(id);
    this.waiting.delete(id);
    if (!this.waiting.size) this.worker.unref();
    return waiting;
  }

  private end(error: Error) {
    if (this.ended) return;
    this.ended = true;
    this.left = this.worker.terminate();
    for (const id of this.waiting.keys()) this.settle(id)?.reject(error);
  }

  async close() {
    if (!this.ended) await this.ask({ work: 'close' });
    this.end(failure('The database is closed', '57P01'));
    await this.left;
  }
}

const tooLong = () => failure('canceling statement due to statement timeout', '57014');

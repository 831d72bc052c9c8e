import { Worker } from 'node:worker_threads';
import type { FromWorker, Start, ToWorker } from './worker.ts';

type Waiting = { resolve(response: Response): void; reject(error: Error): void };

export class Stopped extends Error {}

/** One server function in a thread of its own, so that its loops and crashes stay there. */
export class Runner {
  readonly ready: Promise<void>;
  private readonly worker: Worker;
  private readonly waiting = new Map<number, Waiting>();
  private next = 1;
  stopped = false;

  constructor(start: Start) {
    this.worker = new Worker(new URL('./start.mjs', import.meta.url), { workerData: start });
    this.worker.unref();
    this.ready = new Promise((resolve, reject) => {
      this.worker.on('message', (message: FromWorker) => {
        if (message === 'ready') resolve();
        else this.hear(message);
      });
      this.worker.on('error', (error) => {
        console.error(error);
        reject(error);
      });
      this.worker.on('exit', () => {
        this.stopped = true;
        const ended = new Stopped('The function has ended');
        reject(ended);
        for (const one of this.waiting.values()) one.reject(ended);
      });
    });
    this.ready.catch(() => {});
  }

  private hear(message: Exclude<FromWorker, 'ready'>) {
    const waiting = this.waiting.get(message.id);
    this.waiting.delete(message.id);
    if ('failed' in message) return waiting?.reject(new Stopped('The function has failed'));
    waiting?.resolve(new Response(message.body, { status: message.status, headers: message.headers }));
  }

  async ask(request: Request, url: string): Promise<Response> {
    await this.ready;
    const id = this.next++;
    const { method, headers, body } = request;
    const message: ToWorker = { id, url, method, headers: [...headers], body };
    request.signal.addEventListener('abort', () => this.worker.postMessage({ left: id } satisfies ToWorker));
    return new Promise((resolve, reject) => {
      this.waiting.set(id, { resolve, reject });
      this.worker.postMessage(message, body ? [body as never] : []);
    });
  }

  stop() {
    this.stopped = true;
    void this.worker.terminate();
  }
}

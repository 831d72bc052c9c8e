import { BIBLE_DATA } from '../app.ts';
import { NativeObject } from './expoModules.ts';

interface Init {
  method: string;
  headers: [string, string][];
}

/** Sends the phone's requests from this machine. `count` hears of each that begins and ends. */
export function fetching(count: (change: 1 | -1) => void) {
  class NativeResponse extends NativeObject {
    answer = new Response();
    bytes = new Uint8Array();
    get status() {
      return this.answer.status;
    }
    get statusText() {
      return this.answer.statusText;
    }
    get url() {
      return this.answer.url;
    }
    get redirected() {
      return this.answer.redirected;
    }
    get _rawHeaders() {
      return [...this.answer.headers];
    }
    async startStreaming() {
      return this.bytes;
    }
    async arrayBuffer() {
      return this.bytes.buffer;
    }
    async text() {
      return new TextDecoder().decode(this.bytes);
    }
  }

  class NativeRequest extends NativeObject {
    private readonly stopping = new AbortController();

    constructor(private readonly response: NativeResponse) {
      super();
    }

    async start(url: string, { method, headers }: Init, body: Uint8Array<ArrayBuffer> | null) {
      if (BIBLE_DATA.test(url)) throw new Error('No network for this');
      count(1);
      try {
        this.response.answer = await fetch(url, { method, headers, body, signal: this.stopping.signal });
        this.response.bytes = new Uint8Array(await this.response.answer.arrayBuffer());
      } finally {
        count(-1);
      }
    }

    cancel() {
      this.stopping.abort();
    }
  }

  return { NativeRequest, NativeResponse };
}

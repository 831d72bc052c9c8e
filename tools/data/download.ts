import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Source } from './sources.ts';

const TRIES = 3;
const SILENCE = 30_000;
const LARGE = 5e6;

const sumOf = (data: string | Uint8Array) => createHash('sha256').update(data).digest('hex');

/** `DATA_MIRROR` names a server that holds the same files under their host's name. */
const mirrored = (address: string): string => {
  const mirror = process.env.DATA_MIRROR?.replace(/\/$/, '');
  return mirror ? address.replace('https:/', mirror) : address;
};

async function fetched(address: string, arrive: (bytes: number) => void): Promise<Buffer> {
  const stop = new AbortController();
  let timer: NodeJS.Timeout | undefined;
  const alive = () => {
    clearTimeout(timer);
    timer = setTimeout(() => stop.abort(new Error('no answer')), SILENCE);
  };
  try {
    alive();
    const answer = await fetch(address, { signal: stop.signal });
    if (!answer.ok || !answer.body) throw new Error(`${address} answered ${answer.status}`);
    const parts: Uint8Array[] = [];
    for await (const part of answer.body as unknown as AsyncIterable<Uint8Array>) {
      alive();
      arrive(part.length);
      parts.push(part);
    }
    return Buffer.concat(parts);
  } finally {
    clearTimeout(timer);
  }
}

/** Says what is coming, and of large files each quarter. */
function progress({ title, bytes }: Source, say: (line: string) => void): (bytes: number) => void {
  say(`${title}, ${(bytes / 1e6).toFixed(1)} MB`);
  let quarters = 0;
  let sum = 0;
  return (more) => {
    sum += more;
    if (bytes < LARGE || sum < ((quarters + 1) * bytes) / 4 || quarters === 3) return;
    quarters++;
    say(`${title}, ${quarters * 25} %`);
  };
}

/** Brings sources here. Whatever has arrived stays in the folder, so a run that was cut short goes on from there. */
export function downloads(folder: string, say: (line: string) => void, pause: number) {
  mkdirSync(folder, { recursive: true });
  let tries = TRIES;

  async function tried(address: string, arrive: (bytes: number) => void): Promise<Buffer> {
    for (let attempt = 1; ; attempt++) {
      try {
        const data = await fetched(address, arrive);
        tries = TRIES;
        return data;
      } catch (error) {
        if (attempt >= tries) {
          // After one failure the other downloads are tried once, so that a dead network is reported soon.
          tries = 1;
          throw error;
        }
        await new Promise((resolve) => setTimeout(resolve, attempt * pause));
      }
    }
  }

  return async (source: Source): Promise<Buffer> => {
    const { title, from, sha256 } = source;
    const files = from.map((address) => join(folder, sumOf(address)));
    const missing = [...files.entries()].filter(([, file]) => !existsSync(file));
    const arrive = missing.length ? progress(source, say) : () => {};
    for (const [i, file] of missing) {
      const data = await tried(mirrored(from[i]!), arrive).catch((error: Error & { cause?: Error }) => {
        throw new Error(`${title}: ${error.cause?.message || error.message}`);
      });
      writeFileSync(`${file}.part`, data);
      renameSync(`${file}.part`, file);
    }
    const data = Buffer.concat(files.map((file) => readFileSync(file)));
    if (sumOf(data) === sha256) return data;
    for (const file of files) rmSync(file);
    throw new Error(`${title}: what arrived is not the file that was chosen (${data.length} bytes)`);
  };
}

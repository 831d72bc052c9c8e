import { createWriteStream } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream } from 'node:stream/web';

/** A post that waits: for its small picture, its reused sound, or both. */
export interface Job {
  id: string;
  user_id: string;
  kind: 'image' | 'video';
  media_path: string;
  wants_sound: boolean;
  sound_path: string | null;
  /** Its author wants it in the feed. */
  community: boolean;
}

export interface Finished {
  thumb_path: string;
  media_path?: string;
  sound_of?: null;
  sound_pending?: false;
  community?: boolean;
}

/** What the worker needs of the backend: its plain HTTP interfaces, so that it runs without any package. */
export function store(url: string, key: string) {
  const files = `${url}/storage/v1/object`;
  const posts = `${url}/rest/v1/posts`;
  async function ask(method: string, address: string, body?: unknown, headers: Record<string, string> = {}) {
    const bytes = body instanceof Uint8Array;
    const answer = await fetch(address, {
      method,
      headers: {
        apikey: key,
        authorization: `Bearer ${key}`,
        ...(!bytes && body ? { 'content-type': 'application/json' } : null),
        ...headers,
      },
      body: bytes ? (body as Uint8Array<ArrayBuffer>) : body && JSON.stringify(body),
      signal: AbortSignal.timeout(120_000),
    } as RequestInit);
    if (!answer.ok) throw new Error(`${method} ${address}: ${answer.status} ${await answer.text()}`);
    return answer;
  }
  return {
    work: async (): Promise<Job[]> => (await ask('POST', `${url}/rest/v1/rpc/media_work`, {})).json(),
    async fetch(path: string, to: string): Promise<void> {
      const { body } = await ask('GET', `${files}/authenticated/posts/${encodeURI(path)}`);
      await pipeline(Readable.fromWeb(body as ReadableStream), createWriteStream(to));
    },
    async add(path: string, from: string, type: string): Promise<void> {
      await ask('POST', `${files}/posts/${encodeURI(path)}`, await readFile(from), { 'content-type': type });
    },
    async remove(...prefixes: string[]): Promise<void> {
      if (prefixes.length) await ask('DELETE', `${files}/posts`, { prefixes });
    },
    /** False when the post has gone, or another worker was quicker. */
    async finish({ id, media_path }: Job, done: Finished): Promise<boolean> {
      const row = `id=eq.${id}&media_path=eq.${encodeURIComponent(media_path)}&thumb_path=is.null&select=id`;
      const answer = await ask('PATCH', `${posts}?${row}`, done, { prefer: 'return=representation' });
      return (await answer.json()).length > 0;
    },
    async announce(id: string): Promise<void> {
      await ask('POST', `${url}/functions/v1/push`, { new_post: id });
    },
  };
}

export type Store = ReturnType<typeof store>;

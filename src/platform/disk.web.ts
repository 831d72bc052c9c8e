import { openTable } from '#/platform/idb';
import { mimeOf } from '#/platform/mime';

export type Place = 'document' | 'cache';

/** As bytes: a private window of Safari takes a blob and loses it. Earlier versions stored blobs. */
const bodies = openTable<ArrayBuffer | Blob>('halvo-files');
const sizes = openTable<number>('halvo-file-sizes');

// Screens ask for files without waiting, so names and sizes stand in memory, and texts once read or written.
const known = new Map<string, number>();
const texts = new Map<string, string>();
const addresses = new Map<string, string>();
let loading: Promise<void> | null = null;

const keyOf = (place: Place, path: string) => `${place}/${path}`;

function forget(key: string): void {
  texts.delete(key);
  const address = addresses.get(key);
  if (address) URL.revokeObjectURL(address);
  addresses.delete(key);
}

async function keep(key: string, body: Blob): Promise<void> {
  // The size comes second: a name that is listed always has its bytes.
  await bodies.change([[key, await body.arrayBuffer()]]);
  await sizes.change([[key, body.size]]);
  forget(key);
  known.set(key, body.size);
}

async function body(key: string): Promise<Blob> {
  const found = await bodies.get(key);
  if (!found) throw new Error('This file is no longer stored');
  return new Blob([found], { type: mimeOf(key) });
}

async function whole(response: Response, onProgress?: (share: number) => void): Promise<Blob> {
  const total = Number(response.headers.get('content-length'));
  if (!onProgress || !response.body || !(total > 0)) return response.blob();
  const reader = response.body.getReader();
  const parts: Uint8Array<ArrayBuffer>[] = [];
  let got = 0;
  for (;;) {
    const { done, value } = await reader.read();
    if (done) return new Blob(parts);
    parts.push(value);
    got += value.length;
    onProgress(Math.min(1, got / total));
  }
}

export const disk = {
  ready(): Promise<void> {
    loading ??= sizes.entries().then(
      (rows) => {
        for (const [key, size] of rows) if (!known.has(key)) known.set(key, size);
      },
      () => {},
    );
    return loading;
  },

  size: (place: Place, path: string): number => known.get(keyOf(place, path)) ?? -1,

  textNow: (place: Place, path: string): string | null => texts.get(keyOf(place, path)) ?? null,

  async text(place: Place, path: string): Promise<string> {
    const key = keyOf(place, path);
    const text = texts.get(key) ?? (await (await body(key)).text());
    texts.set(key, text);
    return text;
  },

  bytes: async (place: Place, path: string): Promise<Uint8Array> =>
    new Uint8Array(await (await body(keyOf(place, path))).arrayBuffer()),

  async write(place: Place, path: string, content: string | Uint8Array): Promise<void> {
    const key = keyOf(place, path);
    await keep(key, new Blob([content as BlobPart], { type: mimeOf(path) }));
    if (typeof content === 'string') texts.set(key, content);
  },

  async copy(uri: string, place: Place, path: string): Promise<void> {
    const source = await (await fetch(uri)).blob();
    await keep(keyOf(place, path), new Blob([source], { type: mimeOf(path) }));
  },

  async clear(place: Place): Promise<void> {
    const gone = [...known.keys()].filter((key) => key.startsWith(`${place}/`));
    await sizes.change([], gone);
    await bodies.change([], gone);
    for (const key of gone) {
      known.delete(key);
      forget(key);
    }
  },

  async remove(place: Place, path: string): Promise<void> {
    const key = keyOf(place, path);
    await sizes.change([], [key]);
    known.delete(key);
    forget(key);
    await bodies.change([], [key]);
  },

  async list(place: Place, folder: string): Promise<string[]> {
    const start = keyOf(place, folder ? `${folder}/` : '');
    return [...known.keys()]
      .filter((key) => key.startsWith(start) && !key.slice(start.length).includes('/'))
      .map((key) => key.slice(start.length));
  },

  async address(place: Place, path: string): Promise<string> {
    const key = keyOf(place, path);
    const stored = await body(key);
    const address = addresses.get(key) ?? URL.createObjectURL(stored);
    addresses.set(key, address);
    return address;
  },

  async fetch(
    url: string,
    place: Place,
    path: string,
    options: {
      headers?: Record<string, string>;
      onProgress?: (share: number) => void;
      accept: (size: number, bytes: () => Promise<Uint8Array>) => Promise<boolean>;
    },
  ): Promise<boolean> {
    const response = await fetch(url, { headers: options.headers });
    if (!response.ok) return false;
    const arrived = await whole(response, options.onProgress);
    if (!(await options.accept(arrived.size, async () => new Uint8Array(await arrived.arrayBuffer()))))
      return false;
    await keep(keyOf(place, path), new Blob([arrived], { type: mimeOf(path) }));
    return true;
  },
};

export async function readTextAt(uri: string): Promise<string> {
  const response = await fetch(uri);
  if (!response.ok) throw new Error(`HTTP ${response.status}`);
  return response.text();
}

export async function readAddress(uri: string): Promise<Uint8Array> {
  const response = await fetch(uri);
  return new Uint8Array(await response.arrayBuffer());
}

export const removeAddress = (uri: string): void => URL.revokeObjectURL(uri);

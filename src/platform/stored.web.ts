import { readAddress } from '#/platform/disk';
import { forgetPlace } from '#/platform/filmPlace';

export async function contentOf(uri: string, type: string): Promise<Blob | Uint8Array> {
  const bytes = await readAddress(uri);
  if (type.startsWith('video/'))
    forgetPlace({
      size: bytes.length,
      read: (at, length) => bytes.subarray(at, at + length),
      write: (at, part) => bytes.set(part, at),
    });
  return bytes;
}

/** A browser's files are sent like everything else. */
export const sendStored = (_url: string, _init: RequestInit, _still: number): Promise<Response> | null =>
  null;

import { File } from 'expo-file-system';
import { readAddress } from '#/platform/disk';
import { forgetPlace } from '#/platform/filmPlace';
import { stay } from '#/platform/staying';

/** Bytes that are sent before the member has left the app. */
const SOON = 2_000_000;
/** Milliseconds in which the message of a file follows, or the next file: an app that is away can't begin to stay. */
const NEXT = 5000;

/** What an upload is given. A phone sends a file from where it lies: a film would fill the scripts' memory, and hold them up. */
export async function contentOf(uri: string, type: string): Promise<Blob | Uint8Array> {
  if (!/^(file|content):/.test(uri)) return readAddress(uri);
  const file = new File(uri);
  if (type.startsWith('video/')) withoutPlace(file);
  return file;
}

/** Changes the file itself: pickers, the camera and `files` give copies, so the member's own film stays as it is. */
function withoutPlace(file: File): void {
  try {
    const film = file.open();
    forgetPlace({
      size: file.size,
      read(at, length) {
        film.offset = at;
        return film.readBytes(length);
      },
      write(at, part) {
        film.offset = at;
        film.writeBytes(part);
      },
    });
    film.close();
  } catch {
    // A film that can't be changed is sent as it is.
  }
}

/** Sends what `contentOf` gave, and fails when nothing has moved for `still` milliseconds; null for any other body. */
export function sendStored(url: string, init: RequestInit, still: number): Promise<Response> | null {
  const file: unknown = init.body;
  return file instanceof File ? send(url, file, init.headers, still) : null;
}

async function send(url: string, file: File, given: HeadersInit | undefined, still: number) {
  const headers: Record<string, string> = {};
  new Headers(given).forEach((value, name) => {
    headers[name] = value;
  });
  let timer: ReturnType<typeof setTimeout> | undefined;
  const moved = () => {
    clearTimeout(timer);
    timer = setTimeout(() => task.cancel(), still);
  };
  const task = file.createUploadTask(url, { headers, onProgress: moved });
  const leave = file.size > SOON ? stay('upload') : () => {};
  moved();
  try {
    const { body, status } = await task.uploadAsync();
    return new Response(body, { status });
  } catch {
    throw new TypeError('Network request failed');
  } finally {
    setTimeout(leave, NEXT);
    clearTimeout(timer);
  }
}

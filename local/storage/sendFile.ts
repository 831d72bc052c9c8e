import { open } from 'node:fs/promises';
import { Readable } from 'node:stream';
import { safeType } from './names.ts';
import { readRange } from './ranges.ts';

export interface Sent {
  type: string;
  cache: string;
  /** Changes whenever the bytes do. */
  tag?: string;
  /** Name to save under; set when the answer is a download. */
  saveAs?: string;
}

/** Streams a file or the part of it that was asked for; null when there is no such file. */
export async function sendFile(path: string, request: Request, sent: Sent): Promise<Response | null> {
  const file = await open(path).catch((error) => {
    if (['ENOENT', 'ENOTDIR', 'EISDIR', 'ENAMETOOLONG'].includes(error.code)) return null;
    throw error;
  });
  if (!file) return null;
  let streaming = false;
  try {
    const stat = await file.stat();
    if (!stat.isFile()) return null;
    const { size, mtime, mtimeMs } = stat;
    const tag = `"${sent.tag ?? `${size.toString(36)}-${Math.floor(mtimeMs).toString(36)}`}"`;
    const headers = new Headers({
      'content-type': safeType(sent.type),
      'x-content-type-options': 'nosniff',
      'cache-control': sent.cache,
      'last-modified': mtime.toUTCString(),
      'accept-ranges': 'bytes',
      etag: tag,
    });
    if (sent.saveAs !== undefined) {
      headers.set('content-disposition', `attachment; filename*=UTF-8''${encodeURIComponent(sent.saveAs)}`);
    }
    if (request.headers.get('if-none-match') === tag) return new Response(null, { status: 304, headers });

    const condition = request.headers.get('if-range');
    const asked = condition && condition !== tag ? null : request.headers.get('range');
    const range = readRange(asked, size);
    if (range === 'outside') {
      headers.set('content-range', `bytes */${size}`);
      return new Response(null, { status: 416, headers });
    }
    if (range) headers.set('content-range', `bytes ${range.start}-${range.end}/${size}`);
    const length = range ? range.end - range.start + 1 : size;
    headers.set('content-length', String(length));
    const status = range ? 206 : 200;
    if (request.method === 'HEAD' || length === 0) return new Response(null, { status, headers });

    streaming = true;
    const bytes = file.createReadStream(range ?? {});
    return new Response(Readable.toWeb(bytes) as ReadableStream, { status, headers });
  } finally {
    if (!streaming) await file.close();
  }
}

import { createWriteStream } from 'node:fs';
import { Readable, Transform } from 'node:stream';
import { finished, pipeline } from 'node:stream/promises';
import type { ReadableStream as NodeStream } from 'node:stream/web';
import busboy from 'busboy';

export interface Received {
  size: number;
  type: string;
  /** Seconds that readers may keep the object. */
  maxAge: string;
  metadata: string | null;
  tooLarge: boolean;
}

/** Counts what passes. Beyond the limit it swallows the rest: a sender that is cut off would see no answer. */
class Meter extends Transform {
  size = 0;
  constructor(readonly limit: number) {
    super();
  }
  override _transform(chunk: Buffer, _encoding: string, next: (error: null, data?: Buffer) => void) {
    this.size += chunk.length;
    if (this.size > this.limit) next(null);
    else next(null, chunk);
  }
}

const bodyOf = (request: Request) =>
  request.body ? Readable.fromWeb(request.body as NodeStream) : Readable.from([]);

/** Writes an uploaded body, sent as it is or as a form with one file, to `path`. Null: the form holds no file. */
export async function receive(request: Request, path: string, limit: number): Promise<Received | null> {
  const meter = new Meter(limit);
  const type = request.headers.get('content-type') ?? 'application/octet-stream';
  if (!/^multipart\/form-data/i.test(type)) {
    await pipeline(bodyOf(request), meter, createWriteStream(path));
    const metadata = request.headers.get('x-metadata');
    return {
      size: meter.size,
      type,
      maxAge: /max-age=(\d+)/.exec(request.headers.get('cache-control') ?? '')?.[1] ?? '3600',
      metadata: metadata && Buffer.from(metadata, 'base64').toString(),
      tooLarge: meter.size > limit,
    };
  }

  const fields = new Map<string, string>();
  let file: { type: string; written: Promise<void> } | undefined;
  const form = busboy({ headers: { 'content-type': type } });
  form.on('field', (name, value) => fields.set(name, value));
  form.on('file', (_name, bytes, { mimeType }) => {
    if (file) return bytes.resume();
    file = { type: mimeType, written: pipeline(bytes, meter, createWriteStream(path)) };
    // The form reports a broken body first; this keeps its file from failing unheard.
    file.written.catch(() => {});
  });
  bodyOf(request)
    .on('error', (error) => form.destroy(error))
    .pipe(form);
  await finished(form);
  if (!file) return null;
  await file.written;
  return {
    size: meter.size,
    type: file.type,
    maxAge: /^\d+$/.exec(fields.get('cacheControl') ?? '')?.[0] ?? '3600',
    metadata: fields.get('metadata') ?? null,
    tooLarge: meter.size > limit,
  };
}

import { basename } from 'node:path';
import type { Answer, Host } from './host.ts';
import { badRequest, noBucket, noObject, refusal, StorageFailure } from './storage/failures.ts';
import { checkLink, signLink } from './storage/links.ts';
import { type Listing, list } from './storage/list.ts';
import { typeOf } from './storage/names.ts';
import {
  bucketOf,
  checkedName,
  copy,
  fileOf,
  find,
  type Journey,
  move,
  remove,
  type Stored,
  upload,
} from './storage/objects.ts';
import { seededFile } from './storage/seeded.ts';
import { sendFile } from './storage/sendFile.ts';

const json = async (request: Request): Promise<Record<string, unknown>> => {
  const body = await request.json().catch(() => null);
  if (typeof body !== 'object' || body === null) throw badRequest('The body is not a JSON object');
  return body;
};

const texts = (value: unknown): string[] => {
  if (!Array.isArray(value) || !value.every((one) => typeof one === 'string')) {
    throw badRequest('A list of paths is needed');
  }
  return value;
};

async function send(host: Host, request: Request, url: URL, stored: Stored): Promise<Response> {
  const { mimetype, cacheControl } = stored.metadata;
  const download = url.searchParams.get('download');
  const answer = await sendFile(fileOf(host, stored.version), request, {
    type: mimetype,
    cache: cacheControl,
    tag: stored.version,
    saveAs: download === null ? undefined : download || basename(stored.name),
  });
  if (!answer) throw noObject();
  return answer;
}

async function sendPublic(host: Host, request: Request, url: URL, bucketId: string, name: string) {
  const bucket = await bucketOf(host, bucketId);
  if (!bucket.public) throw noBucket();
  const stored = await find(host, null, bucketId, name);
  if (stored) return send(host, request, url, stored);
  const path = seededFile(host, bucketId, name);
  const answer = path && (await sendFile(path, request, { type: typeOf(name), cache: 'max-age=3600' }));
  if (!answer) throw noObject();
  return answer;
}

const describe = ({ metadata, user_metadata, updated_at, ...stored }: Stored) => ({
  id: stored.id,
  name: stored.name,
  version: stored.version,
  bucket_id: stored.bucket_id,
  size: metadata.size,
  content_type: metadata.mimetype,
  cache_control: metadata.cacheControl,
  etag: metadata.eTag,
  metadata: user_metadata ?? {},
  last_modified: updated_at,
  created_at: stored.created_at,
});

async function read(host: Host, request: Request, url: URL, parts: string[]): Promise<Response> {
  const kinds = ['public', 'authenticated', 'sign', 'info'];
  const kind = kinds.includes(parts[0] ?? '') ? parts.shift() : 'authenticated';
  const open = kind === 'info' && ['public', 'authenticated'].includes(parts[0] ?? '') && parts.shift();
  const bucket = parts.shift() ?? '';
  const name = checkedName(parts.join('/'));
  if (kind === 'public') return sendPublic(host, request, url, bucket, name);
  if (kind === 'sign') {
    await checkLink(host, url.searchParams.get('token'), bucket, name);
    const stored = await find(host, null, bucket, name);
    if (!stored) throw noObject();
    return send(host, request, url, stored);
  }
  const isPublic = (await bucketOf(host, bucket)).public;
  if (open === 'public' && !isPublic) throw noBucket();
  const claims = isPublic ? null : await host.claims(request.headers.get('authorization'));
  const stored = await find(host, claims, bucket, name);
  if (!stored) throw noObject();
  return kind === 'info' ? Response.json(describe(stored)) : send(host, request, url, stored);
}

async function change(host: Host, request: Request, parts: string[]): Promise<unknown> {
  const claims = await host.claims(request.headers.get('authorization'));
  const [first = '', second = ''] = parts;
  if (request.method === 'DELETE' && parts.length === 1) {
    return remove(host, claims, first, texts((await json(request)).prefixes));
  }
  if (request.method === 'POST') {
    if (first === 'move' || first === 'copy') {
      const journey = (await json(request)) as unknown as Journey;
      return (first === 'move' ? move : copy)(host, claims, journey);
    }
    if (first === 'list') return list(host, claims, second, (await json(request)) as Listing);
    if (first === 'sign') {
      const { expiresIn, paths } = await json(request);
      const path = parts.slice(2).join('/');
      if (path) return { signedURL: await signLink(host, claims, second, path, expiresIn) };
      return Promise.all(
        texts(paths).map(async (one) => {
          try {
            return {
              error: null,
              path: one,
              signedURL: await signLink(host, claims, second, one, expiresIn),
            };
          } catch (error) {
            if (!(error instanceof StorageFailure)) throw error;
            return { error: error.message, path: one, signedURL: null };
          }
        }),
      );
    }
  }
  if (request.method === 'POST' || request.method === 'PUT') {
    const overwrite = request.method === 'PUT' || request.headers.get('x-upsert') === 'true';
    return upload(host, claims, first, parts.slice(1).join('/'), request, overwrite);
  }
  throw new StorageFailure(404, 'not_found', 'No such route');
}

/** The hosted project's file storage: rows and rights in `storage.objects`, bytes in the host's folder. */
export const storage: Answer = async (request, url, host) => {
  try {
    const [area, ...parts] = decodeURIComponent(url.pathname)
      .replace(/^\/storage\/v1/, '')
      .replace(/^\/+/, '')
      .split('/');
    if (area !== 'object') throw new StorageFailure(404, 'not_found', 'No such route');
    if (request.method === 'GET' || request.method === 'HEAD') return await read(host, request, url, parts);
    return Response.json(await change(host, request, parts));
  } catch (error) {
    // Whoever still sends a refused body would see a broken connection instead of the answer.
    if (request.body && !request.bodyUsed) await request.body.pipeTo(new WritableStream());
    if (error instanceof URIError) return refusal(badRequest('The address can not be read'));
    return refusal(error);
  }
};

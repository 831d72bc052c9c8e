import { randomUUID } from 'node:crypto';
import { constants } from 'node:fs';
import { copyFile, mkdir, rename, rm } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { Claims, Host, Tx } from '../host.ts';
import { badRequest, noBucket, noObject, StorageFailure } from './failures.ts';
import { allowsType, objectName } from './names.ts';
import { receive } from './receive.ts';

export interface Bucket {
  id: string;
  public: boolean;
  file_size_limit: number | null;
  allowed_mime_types: string[] | null;
}

export interface Stored {
  id: string;
  name: string;
  bucket_id: string;
  version: string;
  metadata: { size: number; mimetype: string; cacheControl: string; eTag: string; lastModified: string };
  user_metadata: unknown;
  created_at: string;
  updated_at: string;
}

const uuid = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/;

/** Where the bytes of one version lie. Versions are named here, so no name from outside reaches the disk. */
export function fileOf(host: Host, version: string): string {
  if (!uuid.test(version)) throw noObject();
  return join(host.folder, 'objects', version.slice(0, 2), version);
}

export const checkedName = (text: unknown): string => {
  const name = typeof text === 'string' ? objectName(text) : null;
  if (!name) throw new StorageFailure(400, 'InvalidKey', `Invalid key: ${text}`);
  return name;
};

export async function bucketOf(host: Host, id: unknown): Promise<Bucket> {
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<Bucket>(
      'select id, public, file_size_limit, allowed_mime_types from storage.buckets where id = $1',
      [String(id)],
    ),
  );
  if (!rows[0]) throw noBucket();
  return rows[0];
}

/** One object, if `claims` may see it; null reads as the owner of the database. */
export async function find(host: Host, claims: Claims | null, bucket: string, name: string) {
  const { rows } = await host.db.as(claims, (tx) =>
    tx.query<Stored>('select * from storage.objects where bucket_id = $1 and name = $2', [bucket, name]),
  );
  return rows[0] ?? null;
}

const checkLimits = (size: number, type: string, bucket: Bucket) => {
  if (size > (bucket.file_size_limit ?? Number.POSITIVE_INFINITY)) {
    throw new StorageFailure(413, 'Payload too large', 'The object exceeded the maximum allowed size');
  }
  if (!allowsType(bucket.allowed_mime_types, type)) {
    throw new StorageFailure(415, 'invalid_mime_type', `mime type ${type} is not supported`);
  }
};

interface Fresh {
  id: string;
  bucket: string;
  name: string;
  version: string;
  metadata: string;
  userMetadata: string | null;
}

/** Writes the row of an object as its uploader and answers the version that it replaces. */
async function record(tx: Tx, claims: Claims, object: Fresh, overwrite: boolean) {
  const { id, bucket, name, version, metadata, userMetadata } = object;
  const before = overwrite
    ? await tx.query<{ version: string }>(
        'select version from storage.objects where bucket_id = $1 and name = $2',
        [bucket, name],
      )
    : null;
  const owner = uuid.test(claims.sub ?? '') ? claims.sub : null;
  // No "returning": it would ask for the right to read, which an uploader need not have.
  await tx.query(
    `insert into storage.objects (id, bucket_id, name, version, metadata, user_metadata, owner, owner_id)
     values ($1, $2, $3, $4, $5::text::jsonb, $6::text::jsonb, $7::uuid, $8)
     ${overwrite ? replacing : ''}`,
    [id, bucket, name, version, metadata, userMetadata, owner, claims.sub ?? null],
  );
  return before?.rows[0]?.version;
}
const replacing = `on conflict (bucket_id, name) do update set version = excluded.version,
  metadata = excluded.metadata, user_metadata = excluded.user_metadata, owner = excluded.owner,
  owner_id = excluded.owner_id, updated_at = now()`;

class Rehearsed extends Error {}

/** Refuses an upload before its bytes are kept: the row is written as the caller and taken back. */
async function rehearse(host: Host, claims: Claims, object: Fresh, overwrite: boolean) {
  try {
    await host.db.as(claims, async (tx) => {
      await record(tx, claims, object, overwrite);
      throw new Rehearsed();
    });
  } catch (error) {
    if (!(error instanceof Rehearsed)) throw error;
  }
}

const describe = (size: number, mimetype: string, maxAge: string, version: string) =>
  JSON.stringify({
    eTag: `"${version}"`,
    size,
    mimetype,
    cacheControl: `max-age=${maxAge}`,
    lastModified: new Date().toISOString(),
    contentLength: size,
    httpStatusCode: 200,
  });

const asJson = (text: string | null) => {
  if (text === null) return null;
  try {
    return JSON.stringify(JSON.parse(text));
  } catch {
    throw badRequest('The metadata is not JSON');
  }
};

export async function upload(
  host: Host,
  claims: Claims,
  bucketId: string,
  objectPath: string,
  request: Request,
  overwrite: boolean,
) {
  const name = checkedName(objectPath);
  const bucket = await bucketOf(host, bucketId);
  const version = randomUUID();
  const fresh = { id: randomUUID(), bucket: bucket.id, name, version, metadata: '{}', userMetadata: null };
  await rehearse(host, claims, fresh, overwrite);

  const unfinished = join(host.folder, 'objects', 'unfinished', version);
  const path = fileOf(host, version);
  await mkdir(dirname(unfinished), { recursive: true });
  await mkdir(dirname(path), { recursive: true });
  try {
    const got = await receive(request, unfinished, bucket.file_size_limit ?? Number.POSITIVE_INFINITY);
    if (!got) throw badRequest('The form holds no file');
    checkLimits(got.size, got.type, bucket);
    await rename(unfinished, path);
    const metadata = describe(got.size, got.type, got.maxAge, version);
    const object = { ...fresh, metadata, userMetadata: asJson(got.metadata) };
    const replaced = await host.db.as(claims, (tx) => record(tx, claims, object, overwrite));
    if (replaced) await rm(fileOf(host, replaced), { force: true });
  } catch (error) {
    await rm(unfinished, { force: true });
    await rm(path, { force: true });
    throw error;
  }
  return { Id: fresh.id, Key: `${bucket.id}/${name}` };
}

export async function remove(host: Host, claims: Claims, bucket: string, names: string[]) {
  const { rows } = await host.db.as(claims, (tx) =>
    tx.query<Stored>(
      'delete from storage.objects where bucket_id = $1 and name = any ($2::text[]) returning *',
      [bucket, names],
    ),
  );
  for (const row of rows) await rm(fileOf(host, row.version), { force: true });
  return rows;
}

export interface Journey {
  bucketId: string;
  sourceKey: string;
  destinationBucket?: string;
  destinationKey: string;
}

async function arrival(host: Host, claims: Claims, journey: Journey) {
  const from = await find(host, claims, journey.bucketId, checkedName(journey.sourceKey));
  if (!from) throw noObject();
  const bucket = await bucketOf(host, journey.destinationBucket ?? journey.bucketId);
  checkLimits(from.metadata.size, from.metadata.mimetype, bucket);
  return { from, bucket: bucket.id, name: checkedName(journey.destinationKey) };
}

export async function move(host: Host, claims: Claims, journey: Journey) {
  const { from, bucket, name } = await arrival(host, claims, journey);
  const { count } = await host.db.as(claims, (tx) =>
    tx.query('update storage.objects set bucket_id = $2, name = $3, updated_at = now() where id = $1', [
      from.id,
      bucket,
      name,
    ]),
  );
  if (!count) throw noObject();
  return { message: 'Successfully moved' };
}

export async function copy(host: Host, claims: Claims, journey: Journey) {
  const { from, bucket, name } = await arrival(host, claims, journey);
  const version = randomUUID();
  const { size, mimetype, cacheControl } = from.metadata;
  const maxAge = cacheControl.replace('max-age=', '');
  const metadata = describe(size, mimetype, maxAge, version);
  const userMetadata = from.user_metadata === null ? null : JSON.stringify(from.user_metadata);
  const object = { id: randomUUID(), bucket, name, version, metadata, userMetadata };
  const path = fileOf(host, version);
  await mkdir(dirname(path), { recursive: true });
  try {
    await copyFile(fileOf(host, from.version), path, constants.COPYFILE_FICLONE);
    await host.db.as(claims, (tx) => record(tx, claims, object, false));
  } catch (error) {
    await rm(path, { force: true });
    throw error;
  }
  return { Id: object.id, Key: `${bucket}/${name}` };
}

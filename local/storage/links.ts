import { createHmac } from 'node:crypto';
import { jwtVerify, SignJWT } from 'jose';
import type { Claims, Host } from '../host.ts';
import { badRequest, noObject, StorageFailure } from './failures.ts';
import { checkedName, find } from './objects.ts';

// A key of their own: a link's token must never pass for a member's.
const keyOf = (host: Host) => createHmac('sha256', host.keys.secret).update('storage links').digest();

/** A link by which anybody reads one object until it expires; only for those who may read it themselves. */
export async function signLink(host: Host, claims: Claims, bucket: string, path: unknown, seconds: unknown) {
  if (!Number.isInteger(seconds) || (seconds as number) < 1) throw badRequest('expiresIn must be above 0');
  const name = checkedName(path);
  if (!(await find(host, claims, bucket, name))) throw noObject();
  const token = await new SignJWT({ url: `${bucket}/${name}` })
    .setProtectedHeader({ alg: 'HS256' })
    .setIssuedAt()
    .setExpirationTime(Math.floor(Date.now() / 1000) + (seconds as number))
    .sign(keyOf(host));
  return `/object/sign/${bucket}/${name}?token=${token}`;
}

export async function checkLink(host: Host, token: string | null, bucket: string, name: string) {
  const read = await jwtVerify(token ?? '', keyOf(host), { algorithms: ['HS256'] }).catch((error) => {
    throw new StorageFailure(400, 'InvalidJWT', error.message);
  });
  if (read.payload.url !== `${bucket}/${name}`)
    throw new StorageFailure(400, 'InvalidSignature', 'Invalid signature');
}

import { randomBytes } from 'node:crypto';
import { readFile, rename, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { errors, jwtVerify } from 'jose';
import { type Claims, type Host, Refused } from './host.ts';

/** Public by nature: a fixed one lets the app be built before the backend first starts. */
export const publishableKey = 'sb_publishable_MjGb4n60OMjj9Uyhiamub0V9rHdJ6LT';

const roles = ['anon', 'authenticated', 'service_role'];

/** The keys of a backend folder, made once. The signing secret and the service key are always its own. */
export async function readKeys(folder: string, publishable = publishableKey): Promise<Host['keys']> {
  const file = join(folder, 'keys.json');
  const text = await readFile(file, 'utf8').catch((error: NodeJS.ErrnoException) => {
    if (error.code !== 'ENOENT') throw error;
    return null;
  });
  const kept = text
    ? JSON.parse(text)
    : {
        service: `sb_secret_${randomBytes(24).toString('base64url')}`,
        secret: randomBytes(32).toString('hex'),
      };
  if (!text) {
    await writeFile(`${file}.new`, JSON.stringify(kept), { mode: 0o600 });
    await rename(`${file}.new`, file);
  }
  return { publishable, service: kept.service, secret: Buffer.from(kept.secret, 'hex') };
}

/** Whom a bearer token or key speaks for. No token at all is a guest: the gateway has checked the key by then. */
export async function readClaims(keys: Host['keys'], authorization: string | null): Promise<Claims> {
  const token = authorization?.replace(/^bearer\s+/i, '').trim();
  if (!token || token === keys.publishable) return { role: 'anon' };
  if (token === keys.service) return { role: 'service_role' };
  try {
    const { payload } = await jwtVerify<Claims>(token, keys.secret, {
      algorithms: ['HS256'],
      requiredClaims: ['exp', 'role'],
    });
    if (roles.includes(payload.role)) return payload;
  } catch (error) {
    if (error instanceof errors.JWTExpired) throw new Refused(401, 'JWT expired', 'PGRST303');
  }
  throw new Refused(401, 'Invalid token', 'PGRST301');
}

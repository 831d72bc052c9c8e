import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const derive = promisify(scrypt) as (
  password: string,
  salt: Buffer,
  length: number,
  options: ScryptOptions,
) => Promise<Buffer>;
const cost = { N: 16384, r: 8, p: 1 };

/** The form in which `auth.users.encrypted_password` keeps a password here. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const key = await derive(password.normalize('NFKC'), salt, 32, cost);
  return ['scrypt', salt.toString('base64url'), key.toString('base64url')].join('$');
}

const nobody = `scrypt$${'A'.repeat(22)}$${'A'.repeat(43)}`;

/** An account without a password takes as long to refuse as one with another password. */
export async function isPassword(password: string, hash: string | null | undefined): Promise<boolean> {
  const [, salt = '', key = ''] = (hash || nobody).split('$');
  const kept = Buffer.from(key, 'base64url');
  const given = await derive(password.normalize('NFKC'), Buffer.from(salt, 'base64url'), 32, cost);
  return kept.length === given.length && timingSafeEqual(kept, given) && Boolean(hash);
}

import { createHash, randomUUID } from 'node:crypto';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type JWTPayload, jwtVerify, SignJWT } from 'jose';
import { type Host, Refused } from '../host.ts';
import { type Account, findAccount } from './accounts.ts';
import { messagePage } from './pages.ts';

/** A note to this host itself, which travels through a browser and can't be changed there. */
export const signNote = (host: Host, purpose: string, note: JWTPayload, lifetime: string) =>
  new SignJWT(note)
    .setProtectedHeader({ alg: 'HS256' })
    .setAudience(purpose)
    .setExpirationTime(lifetime)
    .sign(host.keys.secret);

export async function readNote<Note>(host: Host, purpose: string, token: string | null): Promise<Note> {
  try {
    const options = { algorithms: ['HS256'], audience: purpose, requiredClaims: ['exp'] };
    return (await jwtVerify<Note>(token ?? '', host.keys.secret, options)).payload;
  } catch {
    throw new Refused(403, 'Email link is invalid or has expired', 'otp_expired');
  }
}

/** No mail leaves this machine: it is put into the host's folder, where a person or a test finds it. */
export async function mailConfirmation(host: Host, account: Account) {
  const token = await signNote(host, 'confirm', { sub: account.id, password: sealOf(account) }, '1 day');
  const mails = join(host.folder, 'mails');
  const file = join(mails, `${Date.now()}-${randomUUID()}.txt`);
  await mkdir(mails, { recursive: true });
  const link = `${host.url}/auth/v1/confirm?token=${token}`;
  await writeFile(file, `To: ${account.email}\nSubject: Confirm your account\n\n${link}\n`, { mode: 0o600 });
  console.info(`A mail that confirms an account was put into ${mails}`);
}

/** A link confirms the password that was chosen with it, and no later one. */
const sealOf = ({ encrypted_password }: Account) =>
  createHash('sha256')
    .update(encrypted_password ?? '')
    .digest('base64url');

export async function confirm(host: Host, { searchParams }: URL): Promise<Response> {
  const read = readNote<{ sub: string; password: string }>(host, 'confirm', searchParams.get('token'));
  const note = await read.catch(() => null);
  const isConfirmed =
    note &&
    (await host.db.as(null, async (tx) => {
      const account = await findAccount(tx, 'id', note.sub);
      if (!account || sealOf(account) !== note.password) return false;
      await tx.query(
        'update auth.users set email_confirmed_at = coalesce(email_confirmed_at, now()) where id = $1',
        [note.sub],
      );
      return true;
    }));
  if (isConfirmed) return messagePage('Your account is confirmed', 'Go back to the app and sign in.');
  return messagePage('This link no longer works', 'Create the account again to get a new one.', 403);
}

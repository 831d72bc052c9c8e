import { randomBytes, randomUUID } from 'node:crypto';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { type JWTPayload, jwtVerify, SignJWT } from 'jose';
import { type Host, Refused, type Tx } from '../host.ts';
import type { Account } from './accounts.ts';
import { isUsedUp, log } from './log.ts';
import { startSession } from './sessions.ts';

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

/** Only addresses of this host's own, and those that the settings name, hear how it went. */
export function mayReturnTo(host: Host, address: string): boolean {
  if (!URL.canParse(address)) return false;
  const { origin, pathname, protocol, host: place } = new URL(address);
  const own = new URL(host.url);
  const names = [own.host, `localhost:${own.port}`, `127.0.0.1:${own.port}`];
  const pages = ['/functions/v1/google-done', '/told.html'];
  if (protocol === 'http:' && names.includes(place) && pages.includes(pathname)) return true;
  const allowed = host.settings.AUTH_REDIRECTS?.split(',').map((one) => one.trim()) ?? [];
  return allowed.includes(`${origin === 'null' ? `${protocol}//${place}` : origin}${pathname}`);
}

const BETWEEN = 60;
const refuseMail = (message: string) => new Refused(429, message, 'over_email_send_rate_limit');

/** No mail leaves this machine: it is put into the host's folder, where a person or a test finds it. */
export async function mailConfirmation(host: Host, tx: Tx, account: Account, onward: string) {
  const since = (Date.now() - Date.parse(account.confirmation_sent_at ?? '1970')) / 1000;
  if (since < BETWEEN) {
    const seconds = Math.ceil(BETWEEN - since);
    throw refuseMail(`For security purposes, you can only request this after ${seconds} seconds.`);
  }
  if (await isUsedUp(tx, host.settings.MAILS_AN_HOUR, 'user_confirmation_requested', '1 hour')) {
    throw refuseMail('email rate limit exceeded');
  }
  const token = randomBytes(28).toString('hex');
  const query = new URLSearchParams({ token, type: 'signup', redirect_to: onward });
  const mails = join(host.folder, 'mails');
  const text = `To: ${account.email}\nSubject: Confirm your account\n\n${host.url}/auth/v1/verify?${query}\n`;
  try {
    await mkdir(mails, { recursive: true });
    await writeFile(join(mails, `${Date.now()}-${randomUUID()}.txt`), text, { mode: 0o600 });
  } catch {
    throw new Refused(500, 'Error sending confirmation email', 'unexpected_failure');
  }
  console.info(`A mail that confirms an account was put into ${mails}`);
  await log(tx, 'user_confirmation_requested', account);
  const { rows } = await tx.query<Account>(
    'update auth.users set confirmation_token = $2, confirmation_sent_at = now() where id = $1 returning *',
    [account.id, token],
  );
  return rows[0] as Account;
}

/** The link of the newest mail confirms its account once. Whoever presses it is signed in where it leads. */
export async function verify(host: Host, { searchParams: search }: URL): Promise<Response> {
  const wanted = search.get('redirect_to') ?? '';
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<Account>(
      `update auth.users set email_confirmed_at = now(), confirmation_token = null
       where confirmation_token = $1 and confirmation_sent_at > now() - interval '1 day' returning *`,
      [search.get('token')],
    ),
  );
  let said: Record<string, string> = {
    error: 'access_denied',
    error_code: 'otp_expired',
    error_description: 'Email link is invalid or has expired',
  };
  if (rows[0]) {
    const { access_token, refresh_token, expires_in } = await startSession(host, rows[0]);
    said = { access_token, refresh_token, expires_in: `${expires_in}`, token_type: 'bearer', type: 'signup' };
  }
  const location = `${mayReturnTo(host, wanted) ? wanted : host.url}#${new URLSearchParams(said)}`;
  return new Response(null, { status: 303, headers: { location } });
}

import { importPKCS8, SignJWT } from 'jose';
import * as v from 'valibot';
import type { Notice } from './notices.ts';
import type { Context } from './serve.ts';

const Account = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({
    project_id: v.string(),
    client_email: v.string(),
    private_key: v.string(),
    token_uri: v.optional(v.string(), 'https://oauth2.googleapis.com/token'),
  }),
);
type Account = v.InferOutput<typeof Account>;

/** The push service's account (`PUSH_ACCOUNT`, the JSON text of its key file), where the project has one. */
export function accountOf(context: Context): Account | null {
  const secret = context.setting('PUSH_ACCOUNT');
  if (!secret) return null;
  const account = v.safeParse(Account, secret);
  // Its own error would write the private key into the log.
  if (!account.success) throw new Error('PUSH_ACCOUNT is not the JSON text of a key file.');
  return account.output;
}

let pass: { account: string; text: string; until: number } | undefined;

/** The pass with which the account sends, good for an hour. */
async function passFor(account: Account, context: Context, signal: AbortSignal): Promise<string> {
  const now = Date.now();
  if (pass?.account === account.client_email && pass.until > now + 60_000) return pass.text;
  const signed = await new SignJWT({ scope: 'https://www.googleapis.com/auth/firebase.messaging' })
    .setProtectedHeader({ alg: 'RS256', typ: 'JWT' })
    .setIssuer(account.client_email)
    .setAudience(account.token_uri)
    .setIssuedAt()
    .setExpirationTime('1h')
    .sign(await importPKCS8(account.private_key, 'RS256'));
  const response = await context.fetch(account.token_uri, {
    method: 'POST',
    signal,
    body: new URLSearchParams({
      grant_type: 'urn:ietf:params:oauth:grant-type:jwt-bearer',
      assertion: signed,
    }),
  });
  if (!response.ok) throw new Error(`The push service refused the account: ${response.status}`);
  const granted = v.parse(
    v.object({ access_token: v.string(), expires_in: v.number() }),
    await response.json(),
  );
  pass = {
    account: account.client_email,
    text: granted.access_token,
    until: now + granted.expires_in * 1000,
  };
  return pass.text;
}

export interface Way {
  /** A notice takes the place of the one that a phone shows under the same tag. */
  tag: string;
  /** Phones may have rung already: a call rings on, everything else comes without a sound. */
  again: boolean;
  /** After so many seconds it is no longer worth delivering; the service's four weeks when null. */
  life: number | null;
}

export interface Answer {
  /** `unheard` surely didn't reach the phone and `unsure` may have: both are worth another try. */
  outcome: 'sent' | 'gone' | 'refused' | 'unheard' | 'unsure';
  reason?: string;
  /** The service wants so many seconds of rest. */
  pause?: number;
}

/** What the service's answer says about the phone. */
async function read(response: Response): Promise<Answer> {
  const { ok, status, headers } = response;
  // Read also when it says nothing new: only then the connection can carry the next one.
  const text = await response.text().catch(() => '');
  if (ok) return { outcome: 'sent' };
  if (status === 404 && text.includes('UNREGISTERED')) return { outcome: 'gone' };
  // Anybody can register a token that never was one: it would be tried for ever.
  if (status === 400 && /registration token|message\.token/.test(text)) return { outcome: 'gone' };
  if (status === 401) pass = undefined;
  const reason = `${status} ${text.slice(0, 300)}`;
  const pause = Number(headers.get('retry-after')) || undefined;
  if (status === 401 || status === 429 || status === 503) return { outcome: 'unheard', reason, pause };
  return { outcome: status >= 500 ? 'unsure' : 'refused', reason, pause };
}

/** Sends one notice to any number of phones, until the signal is set. Fails when the service doesn't take the account. */
export async function senderOf(
  { title, body, data, channel }: Notice,
  { tag, again, life }: Way,
  account: Account,
  context: Context,
  signal: AbortSignal,
): Promise<(phone: string) => Promise<Answer>> {
  const silent = again && channel !== 'incoming_calls';
  const message = {
    notification: { title, body },
    data,
    android: {
      priority: 'HIGH',
      ...(life === null ? {} : { ttl: `${life}s` }),
      notification: silent ? { tag, channel_id: 'no_sound' } : { tag, channel_id: channel, sound: 'default' },
    },
  };
  const headers = {
    authorization: `Bearer ${await passFor(account, context, signal)}`,
    'content-type': 'application/json',
  };
  const service = context.setting('PUSH_URL') ?? 'https://fcm.googleapis.com';
  const url = `${service}/v1/projects/${account.project_id}/messages:send`;
  return (token) =>
    context
      .fetch(url, {
        method: 'POST',
        headers,
        signal,
        body: JSON.stringify({ message: { token, ...message } }),
      })
      .then(read, (error): Answer => ({ outcome: 'unsure', reason: String(error) }));
}

import { importPKCS8, SignJWT } from 'jose';
import * as v from 'valibot';
import { inParallel } from './parallel.ts';
import type { Context } from './serve.ts';

/** The notification channels that the app makes on a phone. */
export type Channel = 'church_alerts' | 'private_msgs' | 'church_chat' | 'incoming_calls';

export interface Notice {
  title: string;
  body: string;
  /** What a tap opens. The push service takes texts only and keeps the key "from" for itself. */
  data: Record<string, string>;
  channel: Channel;
  /** After so many seconds it is no longer worth delivering; the service's four weeks when absent. */
  life?: number;
}

const Account = v.pipe(
  v.string(),
  v.parseJson(),
  v.object({ project_id: v.string(), client_email: v.string(), private_key: v.string() }),
);
type Account = v.InferOutput<typeof Account>;

const TOKENS = 'https://oauth2.googleapis.com/token';
const AT_ONCE = 40;

let pass: { account: string; text: string; until: number } | undefined;

async function passFor(account: Account, context: Context): Promise<string> {
  const now = Date.now();
  if (pass?.account === account.client_email && pass.until > now + 60_000) return pass.text;
  const signed = await new SignJWT({ scope: 'https://www.googleapis.com/auth/firebase.messaging' })
    .setProtectedHeader({ alg: 'RS256', typ: 'JWT' })
    .setIssuer(account.client_email)
    .setAudience(TOKENS)
    .setIssuedAt()
    .setExpirationTime('1h')
    .sign(await importPKCS8(account.private_key, 'RS256'));
  const response = await context.fetch(TOKENS, {
    method: 'POST',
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

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Sends to one phone; a busy service is asked three times. */
async function sendTo(token: string, notice: Notice, account: Account, context: Context) {
  const message = {
    token,
    notification: { title: notice.title, body: notice.body },
    data: notice.data,
    android: {
      priority: 'HIGH',
      ...(notice.life ? { ttl: `${notice.life}s` } : {}),
      notification: { channel_id: notice.channel, sound: 'default' },
    },
  };
  for (let attempt = 1; ; attempt++) {
    const authorization = `Bearer ${await passFor(account, context)}`;
    const response = await context
      .fetch(`https://fcm.googleapis.com/v1/projects/${account.project_id}/messages:send`, {
        method: 'POST',
        headers: { authorization, 'content-type': 'application/json' },
        body: JSON.stringify({ message }),
      })
      .catch((error) => {
        if (context.signal.aborted) throw error;
        return new Response(String(error), { status: 503 });
      });
    if (response.ok) return 'sent';
    const reason = await response.text();
    if (response.status === 404 && reason.includes('UNREGISTERED')) return 'gone';
    // Anybody can register a token that never was one: it would be tried for ever.
    if (response.status === 400 && /registration token|message\.token/.test(reason)) return 'gone';
    if (response.status === 401) pass = undefined;
    const again = response.status === 401 || response.status === 429 || response.status >= 500;
    if (!again || attempt === 3) {
      console.error(`A notice was not delivered: ${response.status} ${reason.slice(0, 300)}`);
      return 'failed';
    }
    const asked = Number(response.headers.get('retry-after'));
    await pause(Math.min(asked > 0 ? asked * 1000 : attempt * 500, 10_000));
  }
}

/**
 * Delivers a notice to phones. A project without the push service's account (`PUSH_ACCOUNT`, the JSON text of
 * its key file) keeps what it would have sent in the table `push_deliveries`.
 */
export async function deliver(tokens: string[], notice: Notice, context: Context): Promise<void> {
  const secret = context.setting('PUSH_ACCOUNT');
  if (!secret) {
    const { title, body, data, channel } = notice;
    const rows = tokens.map((token) => ({ token, title, body, data, channel }));
    for (let from = 0; from < rows.length; from += 500) {
      const { error } = await context.db.from('push_deliveries').insert(rows.slice(from, from + 500));
      if (error) throw error;
    }
    return;
  }
  const account = v.parse(Account, secret);
  await passFor(account, context); // once, before forty senders would ask for one each
  const gone: string[] = [];
  await inParallel(tokens, AT_ONCE, async (token) => {
    if ((await sendTo(token, notice, account, context)) === 'gone') gone.push(token);
  });
  for (let from = 0; from < gone.length; from += 25) {
    const { error } = await context.db
      .from('push_tokens')
      .delete()
      .in('token', gone.slice(from, from + 25));
    if (error) throw error;
  }
}

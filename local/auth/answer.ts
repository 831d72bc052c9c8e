import * as v from 'valibot';
import { type Answer, type Host, Refused } from '../host.ts';
import { addAccount, describeAccount, findAccount, readEmail, setAccount } from './accounts.ts';
import { administer } from './admin.ts';
import { authorize, callback, redeemCode, redeemIdToken } from './google.ts';
import { mailConfirmation, verify } from './links.ts';
import { isUsedUp } from './log.ts';
import { hashPassword, isPassword } from './passwords.ts';
import { endSessions, refreshSession, signedIn, startSession } from './sessions.ts';

const text = v.optional(v.string());
const bodySchema = v.object({
  email: text,
  password: text,
  data: v.nullish(v.record(v.string(), v.unknown())),
  refresh_token: text,
  auth_code: text,
  code_verifier: text,
  provider: text,
  id_token: text,
  nonce: text,
});
type Body = v.InferOutput<typeof bodySchema>;

async function readBody(request: Request): Promise<Body> {
  const sent = await request.text();
  try {
    // The database has no place for the zero character.
    if (!sent.includes('\\u0000')) return v.parse(bodySchema, JSON.parse(sent));
  } catch {}
  throw new Refused(400, 'Could not parse request body as JSON', 'bad_json');
}

const mustConfirm = (host: Host) => host.settings.CONFIRM_EMAIL === 'true';

function checkPassword(password = '') {
  if (Buffer.byteLength(password) > 72) {
    throw new Refused(400, 'Password cannot be longer than 72 characters', 'validation_failed');
  }
  if ([...password].length >= 6) return password;
  throw new Refused(422, 'Password should be at least 6 characters.', 'weak_password', {
    weak_password: { reasons: ['length'] },
  });
}

async function signUp(host: Host, body: Body, onward: string) {
  const email = readEmail(body.email);
  const password = await hashPassword(checkPassword(body.password));
  const confirmed = !mustConfirm(host);
  const data = { ...body.data, email, email_verified: confirmed, phone_verified: false };
  const account = await host.db.as(null, async (tx) => {
    const known = await findAccount(tx, 'email', email);
    if (known && confirmed) throw new Refused(422, 'User already registered', 'user_already_exists');
    if (known?.email_confirmed_at) return known;
    // Whoever signs up again before the address is confirmed may be somebody else: the account stays as it is.
    const account = known ?? (await addAccount(tx, { email, password, confirmed, provider: 'email', data }));
    return confirmed ? account : mailConfirmation(host, tx, account, onward);
  });
  if (confirmed) return startSession(host, account);
  if (!account.email_confirmed_at) return describeAccount(account);
  // Where addresses are confirmed, nobody learns from this answer who has an account.
  const now = new Date().toISOString();
  const times = { created_at: now, updated_at: now, confirmation_sent_at: now };
  const unknown = { id: crypto.randomUUID(), email_confirmed_at: null, last_sign_in_at: null };
  const stranger = { ...account, ...times, ...unknown, raw_user_meta_data: data };
  return { ...describeAccount(stranger), identities: [] };
}

async function signIn(host: Host, { email = '', password = '' }: Body) {
  const account = await host.db.as(null, async (tx) => {
    if (await isUsedUp(tx, host.settings.SIGN_INS_AT_ONCE, 'login', '5 minutes')) {
      throw new Refused(429, 'Request rate limit reached', 'over_request_rate_limit');
    }
    return findAccount(tx, 'email', email.trim().toLowerCase());
  });
  if (!(await isPassword(password, account?.encrypted_password)) || !account) {
    throw new Refused(400, 'Invalid login credentials', 'invalid_credentials');
  }
  if (!account.email_confirmed_at) throw new Refused(400, 'Email not confirmed', 'email_not_confirmed');
  return startSession(host, account);
}

async function grant(host: Host, kind: string | null, body: Body) {
  if (kind === 'password') return signIn(host, body);
  if (kind === 'refresh_token') return refreshSession(host, body.refresh_token ?? '');
  if (kind === 'pkce') {
    return startSession(host, await redeemCode(host, body.auth_code ?? '', body.code_verifier ?? ''));
  }
  if (kind === 'id_token' && body.provider === 'google') {
    return startSession(host, await redeemIdToken(host, body.id_token ?? '', body.nonce));
  }
  throw new Refused(400, 'unsupported_grant_type', 'validation_failed');
}

async function changeAccount(host: Host, request: Request) {
  const { account, claims, isFresh } = await host.db.as(null, (tx) => signedIn(host, request, tx));
  const { email, password, data } = await readBody(request);
  if (email !== undefined && email !== account.email) {
    throw new Refused(422, 'The address of an account is fixed', 'validation_failed');
  }
  if (password !== undefined && host.settings.SECURE_PASSWORD_CHANGE === 'true' && !isFresh) {
    throw new Refused(400, 'Password update requires reauthentication', 'reauthentication_needed');
  }
  const hash = password === undefined ? null : await hashPassword(checkPassword(password));
  if (password !== undefined && (await isPassword(password, account.encrypted_password))) {
    throw new Refused(422, 'New password should be different from the old password.', 'same_password');
  }
  return host.db.as(null, async (tx) => {
    if (hash) await endSessions(tx, claims, 'others');
    return describeAccount(await setAccount(tx, account.id, hash, data ?? {}));
  });
}

async function answer(request: Request, url: URL, host: Host): Promise<Response> {
  const path = `${request.method} ${url.pathname.slice('/auth/v1/'.length)}`;
  const administered = /^\w+ admin\/users(?:\/([\w-]+))?$/.exec(path);
  if (administered) {
    const claims = await host.claims(request.headers.get('authorization'));
    return Response.json(await administer(host, claims, request, administered[1]));
  }
  switch (path) {
    case 'POST signup':
      return Response.json(
        await signUp(host, await readBody(request), url.searchParams.get('redirect_to') ?? ''),
      );
    case 'POST token':
      return Response.json(await grant(host, url.searchParams.get('grant_type'), await readBody(request)));
    case 'GET settings':
      return Response.json({ mailer_autoconfirm: !mustConfirm(host), disable_signup: false });
    case 'GET user':
      return Response.json(
        describeAccount((await host.db.as(null, (tx) => signedIn(host, request, tx))).account),
      );
    case 'PUT user':
      return Response.json(await changeAccount(host, request));
    case 'POST logout':
      await host.db.as(null, async (tx) => {
        const { claims } = await signedIn(host, request, tx);
        await endSessions(tx, claims, url.searchParams.get('scope') ?? 'global');
      });
      return new Response(null, { status: 204 });
    case 'GET authorize':
      return authorize(host, url);
    case 'POST callback':
      return callback(host, request);
    case 'GET verify':
      return verify(host, url);
    default:
      throw new Refused(404, 'Not found', 'not_found');
  }
}

export const auth: Answer = async (request, url, host) => {
  try {
    return await answer(request, url, host);
  } catch (error) {
    if (!(error instanceof Refused)) throw error;
    const { status, message, code, extra } = error;
    return Response.json(
      { code, error_code: code, message, msg: message, ...extra },
      { status, headers: { 'x-supabase-api-version': '2024-01-01' } },
    );
  }
};

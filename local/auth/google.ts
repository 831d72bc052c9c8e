import { createHash } from 'node:crypto';
import { createRemoteJWKSet, jwtVerify } from 'jose';
import { type Host, Refused } from '../host.ts';
import { type Account, googleAccount, readEmail } from './accounts.ts';
import { mayReturnTo, readNote, signNote } from './links.ts';
import { choicePage, messagePage, type Person } from './pages.ts';

/** What has to outlast the visit to the page on which the account is chosen. */
interface Journey {
  redirect: string;
  challenge: string;
  method: string;
  [claim: string]: unknown;
}

const googlePeople = (host: Host) =>
  host.db.as(null, async (tx) => {
    const { rows } = await tx.query<Person>(
      `select coalesce(raw_user_meta_data ->> 'name', email) as name, email from auth.users
       where raw_app_meta_data ->> 'provider' = 'google' order by last_sign_in_at desc nulls last limit 5`,
    );
    return rows;
  });

export async function authorize(host: Host, { searchParams: search }: URL): Promise<Response> {
  const redirect = search.get('redirect_to') ?? '';
  const challenge = search.get('code_challenge') ?? '';
  const method = search.get('code_challenge_method')?.toLowerCase() ?? 'plain';
  if (search.get('provider') !== 'google') {
    throw new Refused(400, 'Unsupported provider: provider is not enabled', 'validation_failed');
  }
  if (!mayReturnTo(host, redirect)) {
    return messagePage(
      'This sign-in can’t continue',
      'The address to return to is not on the list of allowed ones.',
      400,
    );
  }
  if (!['plain', 's256'].includes(method) || !/^[\w.~-]{43,128}$/.test(challenge)) {
    throw new Refused(400, 'A code challenge of 43 to 128 characters is needed', 'validation_failed');
  }
  const journey: Journey = { redirect, challenge, method };
  return choicePage(await googlePeople(host), await signNote(host, 'google', journey, '5 minutes'));
}

/** The answer of the page on which the account was chosen. */
export async function callback(host: Host, request: Request): Promise<Response> {
  const form = new URLSearchParams(await request.text());
  const state = form.get('state') ?? '';
  const journey = await readNote<Journey>(host, 'google', state).catch(() => null);
  if (!journey) return messagePage('This sign-in took too long', 'Go back to the app and start again.', 400);
  const back = new URL(journey.redirect);
  const goBack = () => new Response(null, { status: 303, headers: { location: back.href } });
  if (form.has('cancel')) {
    back.searchParams.set('error', 'access_denied');
    back.searchParams.set('error_description', 'The sign-in was cancelled.');
    return goBack();
  }
  const again = async (problem: string) => choicePage(await googlePeople(host), state, problem);
  let email: string;
  try {
    email = readEmail(form.get('email') ?? '');
  } catch {
    return again('Enter a whole email address.');
  }
  const person = { id: `local:${email}`, email, name: form.get('name')?.trim().slice(0, 60) || undefined };
  // Nobody has proved here who they are, so the page opens no account that was made with a password.
  const account = await googleAccount(host, person, isGoogles);
  if (!account) return again('That email has an account with a password. Sign in with it in the app.');
  back.searchParams.set('code', await makeCode(host, account, journey));
  return goBack();
}

const isGoogles = ({ raw_app_meta_data }: Account) => raw_app_meta_data.provider === 'google';

const makeCode = (host: Host, account: Account, { challenge, method }: Journey) =>
  host.db.as(null, async (tx) => {
    await tx.query("delete from auth.sign_in_codes where created_at < now() - interval '5 minutes'");
    const { rows } = await tx.query<{ code: string }>(
      'insert into auth.sign_in_codes (user_id, challenge, challenge_method) values ($1, $2, $3) returning code',
      [account.id, challenge, method],
    );
    return rows[0]?.code ?? '';
  });

/** A code works once, for whoever holds the secret that its challenge was made of. */
export async function redeemCode(host: Host, code: string, verifier: string): Promise<Account> {
  const isCode = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/.test(code);
  const hashed = createHash('sha256').update(verifier).digest('base64url');
  const account = await host.db.as(null, async (tx) => {
    if (!isCode) return undefined;
    const { rows } = await tx.query<Account & { challenge: string; challenge_method: string }>(
      `select u.*, c.challenge, c.challenge_method from auth.sign_in_codes c join auth.users u on u.id = c.user_id
       where c.code = $1 and c.created_at > now() - interval '5 minutes'`,
      [code],
    );
    const [found] = rows;
    if (found && found.challenge !== (found.challenge_method === 's256' ? hashed : verifier)) {
      throw new Refused(
        400,
        'code challenge does not match previously saved code verifier',
        'bad_code_verifier',
      );
    }
    await tx.query('delete from auth.sign_in_codes where code = $1', [code]);
    return found;
  });
  if (!account)
    throw new Refused(404, 'invalid flow state, no valid flow state found', 'flow_state_not_found');
  return account;
}

const googleKeys = 'https://www.googleapis.com/oauth2/v3/certs';
const keySets = new Map<string, ReturnType<typeof createRemoteJWKSet>>();

/** The token that a phone's own Google sign-in hands over, checked with Google's public keys. */
export async function redeemIdToken(host: Host, token: string, nonce?: string): Promise<Account> {
  const { GOOGLE_WEB_CLIENT_ID: audience, GOOGLE_KEYS_URL: address = googleKeys } = host.settings;
  if (!audience) throw new Refused(400, 'Provider (issuer "google") is not enabled', 'provider_disabled');
  const keys = keySets.get(address) ?? createRemoteJWKSet(new URL(address));
  keySets.set(address, keys);
  const { payload } = await jwtVerify(token, keys, {
    audience,
    issuer: ['https://accounts.google.com', 'accounts.google.com'],
    requiredClaims: ['exp', 'sub', 'email'],
  }).catch(() => {
    throw new Refused(400, 'Bad ID token', 'bad_jwt');
  });
  const expected = nonce === undefined ? undefined : createHash('sha256').update(nonce).digest('hex');
  if (payload.nonce !== expected) throw new Refused(400, 'Nonces mismatch', 'validation_failed');
  if (payload.email_verified !== true)
    throw new Refused(400, 'The email is not verified', 'email_not_confirmed');
  const text = (value: unknown) => (typeof value === 'string' ? value : undefined);
  const person = {
    id: payload.sub as string,
    email: readEmail(text(payload.email)),
    name: text(payload.name),
    picture: text(payload.picture),
  };
  return (await googleAccount(host, person, () => true)) as Account;
}

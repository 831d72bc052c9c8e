import { createHash, randomBytes } from 'node:crypto';
import { readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { exportJWK, generateKeyPair, SignJWT } from 'jose';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { type TestHost, testHost } from '../testHost.ts';

let host: TestHost;
let google: Server;
let signGoogle: (claims: object) => Promise<string>;
const settings: Record<string, string> = {
  GOOGLE_WEB_CLIENT_ID: 'church',
  AUTH_REDIRECTS: 'https://church.example/back',
};

beforeAll(async () => {
  const { privateKey, publicKey } = await generateKeyPair('RS256');
  const keys = JSON.stringify({ keys: [{ ...(await exportJWK(publicKey)), kid: 'one', alg: 'RS256' }] });
  google = createServer((_, response) => response.setHeader('content-type', 'application/json').end(keys));
  await new Promise<void>((resolve) => google.listen(0, '127.0.0.1', resolve));
  signGoogle = (claims) =>
    new SignJWT({ email_verified: true, ...claims })
      .setProtectedHeader({ alg: 'RS256', kid: 'one' })
      .setIssuer('https://accounts.google.com')
      .setExpirationTime('1h')
      .sign(privateKey);
  settings.GOOGLE_KEYS_URL = `http://127.0.0.1:${(google.address() as AddressInfo).port}`;
  host = await testHost(settings);
});
afterAll(async () => {
  google.close();
  await host.close();
});

let people = 0;
async function member(password = 'secret1') {
  const client = host.client();
  const email = `member${++people}@example.org`;
  const { data, error } = await client.auth.signUp({
    email,
    password,
    options: { data: { name: 'Ann', phone: '07' } },
  });
  expect(error).toBeNull();
  return { client, email, password, session: data.session! };
}

it('signs up, out and in again', async () => {
  const { client, email, session } = await member();
  expect(session.user).toMatchObject({
    email,
    app_metadata: { provider: 'email' },
    user_metadata: { name: 'Ann', phone: '07' },
  });
  const profile = await client.from('profiles').select('name, phone').eq('id', session.user.id).single();
  expect(profile.data).toEqual({ name: 'Ann', phone: '07' });
  expect((await client.auth.signOut()).error).toBeNull();
  expect((await host.client().auth.getUser(session.access_token)).error?.name).toBe(
    'AuthSessionMissingError',
  );
  const again = await client.auth.signInWithPassword({
    email: ` ${email.toUpperCase()}`,
    password: 'secret1',
  });
  expect(again.data.user?.id).toBe(session.user.id);
  expect((await client.auth.getUser()).data.user?.email).toBe(email);
});

it('refuses with the words that the app knows', async () => {
  const { client, email } = await member();
  const other = host.client().auth;
  const refusals = [
    [await other.signUp({ email: email.toUpperCase(), password: 'secret2' }), 422, 'User already registered'],
    [
      await other.signUp({ email: 'new@example.org', password: '12345' }),
      422,
      'Password should be at least 6 characters.',
    ],
    [
      await other.signUp({ email: 'nobody', password: 'secret1' }),
      400,
      'Unable to validate email address: invalid format',
    ],
    [
      await other.signUp({ email: 'new@example,org', password: 'secret1' }),
      400,
      'Unable to validate email address: invalid format',
    ],
    [
      await other.signUp({ email: 'new@example.org', password: 'é'.repeat(37) }),
      400,
      'Password cannot be longer than 72 characters',
    ],
    [await other.signInWithPassword({ email, password: 'secret2' }), 400, 'Invalid login credentials'],
    [
      await other.signInWithPassword({ email: `' or ''='`, password: 'secret1' }),
      400,
      'Invalid login credentials',
    ],
    [
      await client.auth.updateUser({ password: 'secret1' }),
      422,
      'New password should be different from the old password.',
    ],
  ] as const;
  for (const [{ error }, status, message] of refusals) expect(error).toMatchObject({ status, message });
  await host.db.as(null, (tx) =>
    tx.query(`update auth.users set banned_until = now() + interval '1 day' where email = $1`, [email]),
  );
  expect((await other.signInWithPassword({ email, password: 'secret1' })).error?.message).toBe(
    'User is banned',
  );
});

it('changes password and data, and ends the other sessions then', async () => {
  const { client, email } = await member();
  const elsewhere = host.client();
  await elsewhere.auth.signInWithPassword({ email, password: 'secret1' });
  const { data } = await client.auth.updateUser({
    password: 'better1',
    data: { password_set: true, phone: null },
  });
  expect(data.user?.user_metadata).toMatchObject({ name: 'Ann', password_set: true });
  expect(data.user?.user_metadata).not.toHaveProperty('phone');
  expect((await elsewhere.auth.refreshSession()).error?.status).toBe(400);
  expect((await client.auth.refreshSession()).error).toBeNull();
  expect((await elsewhere.auth.signInWithPassword({ email, password: 'better1' })).error).toBeNull();
});

it('turns refresh tokens over, and ends a session whose old token comes back late', async () => {
  const { session } = await member();
  const refresh = (refresh_token: string) => host.client().auth.refreshSession({ refresh_token });
  const second = await refresh(session.refresh_token);
  expect(second.data.session?.refresh_token).not.toBe(session.refresh_token);
  // After a lost answer the same token leads on to the same session.
  const repeated = await refresh(session.refresh_token);
  expect(repeated.data.session?.refresh_token).toBe(second.data.session?.refresh_token);
  const third = await refresh(second.data.session!.refresh_token);
  expect((await refresh(session.refresh_token)).error).toBeNull();
  await host.db.as(null, (tx) =>
    tx.query("update auth.sessions set refreshed_at = now() - interval '1 minute'"),
  );
  expect((await refresh(session.refresh_token)).error?.message).toBe('Invalid Refresh Token: Already Used');
  expect((await refresh(third.data.session!.refresh_token)).error?.code).toBe('refresh_token_not_found');
  expect((await refresh(`${session.refresh_token.slice(0, -3)}abc`)).error?.code).toBe(
    'refresh_token_not_found',
  );
});

it('refuses forged, expired and foreign tokens everywhere', async () => {
  const { session } = await member();
  const sign = (secret: Uint8Array, expires: string, claims: object = {}, alg = 'HS256') =>
    new SignJWT({ role: 'authenticated', sub: session.user.id, ...claims })
      .setProtectedHeader({ alg })
      .setExpirationTime(expires)
      .sign(secret);
  const [head, body, seal] = session.access_token.split('.') as [string, string, string];
  const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
  const claims = JSON.parse(Buffer.from(body, 'base64url').toString());
  const tokens = {
    foreign: await sign(randomBytes(32), '1h'),
    expired: await sign(host.keys.secret, '-1s'),
    'another role': await sign(host.keys.secret, '1h', { role: 'postgres' }),
    changed: `${head}.${encode({ ...claims, role: 'service_role' })}.${seal}`,
    unsigned: `${encode({ alg: 'none' })}.${body}.`,
    'another project’s key': 'sb_publishable_0000000000000000000000000000000',
  };
  for (const [kind, token] of Object.entries(tokens)) {
    for (const path of ['/rest/v1/profiles', '/auth/v1/user']) {
      const ask = (apikey: string) =>
        fetch(host.url + path, { headers: { apikey, authorization: `Bearer ${token}` } });
      expect([kind, path, (await ask(host.keys.publishable)).status]).toEqual([kind, path, 401]);
      expect((await ask(token)).status).toBe(401);
    }
  }
  expect((await fetch(`${host.url}/rest/v1/profiles`)).status).toBe(401);
});

const verifier = randomBytes(48).toString('base64url');
const authorizeUrl = (query: Record<string, string>) =>
  `${host.url}/auth/v1/authorize?${new URLSearchParams({
    provider: 'google',
    redirect_to: `${host.url}/functions/v1/google-done?n=nonce`,
    code_challenge: createHash('sha256').update(verifier).digest('base64url'),
    code_challenge_method: 's256',
    ...query,
  })}`;

/** What a browser does on the page that stands in for Google's. */
async function choose(fields: Record<string, string>, query: Record<string, string> = {}) {
  const page = await (await fetch(authorizeUrl(query))).text();
  const state = /name="state" value="([^"]+)"/.exec(page)?.[1] ?? '';
  const answer = await fetch(`${host.url}/auth/v1/callback`, {
    method: 'POST',
    body: new URLSearchParams({ state, ...fields }),
    redirect: 'manual',
  });
  return { page, answer, back: new URL(answer.headers.get('location') ?? 'none:') };
}

const exchange = async (auth_code: string | null, code_verifier: string) => {
  const answer = await fetch(`${host.url}/auth/v1/token?grant_type=pkce`, {
    method: 'POST',
    headers: { apikey: host.keys.publishable, 'content-type': 'application/json' },
    body: JSON.stringify({ auth_code, code_verifier }),
  });
  return [answer.status, await answer.json()] as const;
};

it('signs in with the stand-in for Google’s page', async () => {
  const { back } = await choose({ name: '<b>Gus</b>', email: 'gus@example.org' });
  expect(back.href).toMatch(`${host.url}/functions/v1/google-done?n=nonce&code=`);
  const code = back.searchParams.get('code');
  expect(await exchange(code, 'x'.repeat(64))).toMatchObject([400, { error_code: 'bad_code_verifier' }]);
  const [, tokens] = await exchange(code, verifier);
  const client = host.client();
  const { data } = await client.auth.setSession(tokens);
  expect(data.user).toMatchObject({
    email: 'gus@example.org',
    app_metadata: { provider: 'google' },
    user_metadata: { full_name: '<b>Gus</b>' },
  });
  expect(await exchange(code, verifier)).toMatchObject([404, { msg: expect.any(String) }]);

  const again = await choose(
    { email: 'gus@example.org' },
    { code_challenge: verifier, code_challenge_method: 'plain' },
  );
  expect(again.page).toContain('&#60;b&#62;Gus');
  expect(await exchange(again.back.searchParams.get('code'), verifier)).toMatchObject([
    200,
    { user: { id: data.user?.id } },
  ]);
  expect((await choose({ cancel: '1' })).back.searchParams.get('error')).toBe('access_denied');
  const { email } = await member();
  expect((await choose({ name: 'Eve', email })).answer.status).toBe(400);
});

it('returns only to addresses that are allowed', async () => {
  const status = async (redirect_to: string) => (await fetch(authorizeUrl({ redirect_to }))).status;
  const port = new URL(host.url).port;
  expect(await status('https://church.example/back?any=query')).toBe(200);
  expect(await status(`http://localhost:${port}/functions/v1/google-done?n=1`)).toBe(200);
  for (const address of [
    'https://evil.example/functions/v1/google-done',
    'https://church.example/back/../other',
    'https://church.example.evil.example/back',
    `http://localhost:${port}@evil.example/functions/v1/google-done`,
    'javascript:alert(1)',
    '',
  ]) {
    expect([address, await status(address)]).toEqual([address, 400]);
  }
});

it('takes the token of a phone’s own Google sign-in', async () => {
  const claims = { aud: 'church', sub: '42', email: 'Hal@Example.org', name: 'Hal' };
  const signIn = async (change: object, nonce?: string) =>
    host.client().auth.signInWithIdToken({
      provider: 'google',
      token: await signGoogle({ ...claims, ...change }),
      nonce,
    });
  const first = await signIn({});
  expect(first.data.user).toMatchObject({ email: 'hal@example.org', user_metadata: { full_name: 'Hal' } });
  const nonce = createHash('sha256').update('once').digest('hex');
  const moved = await signIn({ email: 'new@example.org', nonce }, 'once');
  expect(moved.data.user?.id).toBe(first.data.user?.id);
  for (const change of [{ aud: 'other' }, { nonce }, { email_verified: false, sub: '43' }]) {
    expect((await signIn(change)).error?.status).toBe(400);
  }
});

describe('where addresses are confirmed', () => {
  let strict: TestHost;
  const settings: Record<string, string> = { CONFIRM_EMAIL: 'true' };
  beforeAll(async () => {
    strict = await testHost(settings);
  });
  afterAll(() => strict.close());

  const mails = () => join(strict.folder, 'mails');
  /** The links that were mailed, the newest last. */
  const links = async () => {
    const texts = (await readdir(mails())).sort().map((name) => readFile(join(mails(), name), 'utf8'));
    return (await Promise.all(texts)).map((text) => /http\S+/.exec(text)![0]);
  };
  /** What the link says behind the "#" of the page that it leads to. */
  const press = async (link: string) => {
    const { status, headers } = await fetch(link, { redirect: 'manual' });
    const [page, said] = headers.get('location')!.split('#');
    return { status, page, said: Object.fromEntries(new URLSearchParams(said)) };
  };
  const later = (column = 'confirmation_sent_at') =>
    strict.db.run(`update auth.users set ${column} = ${column} - interval '2 minutes'`);

  it('confirms once, by the newest link, the account that was made first', async () => {
    const { auth } = strict.client();
    const person = { email: 'ida@example.org', password: 'secret1' };
    const emailRedirectTo = `${strict.url}/told.html`;
    const first = await auth.signUp({ ...person, options: { data: { name: 'Ida' }, emailRedirectTo } });
    expect([first.error, first.data.session, first.data.user?.email]).toEqual([null, null, person.email]);
    expect((await auth.signInWithPassword(person)).error?.message).toBe('Email not confirmed');

    const again = { ...person, password: 'another', options: { data: { name: 'Eve' }, emailRedirectTo } };
    expect((await auth.signUp(again)).error).toMatchObject({
      status: 429,
      code: 'over_email_send_rate_limit',
    });
    await later();
    await later('created_at');
    const { data } = await auth.signUp(again);
    expect(data.user).toMatchObject({ id: first.data.user!.id, user_metadata: { name: 'Ida' } });
    expect(Date.parse(data.user!.confirmation_sent_at!)).toBeGreaterThan(
      Date.parse(data.user!.created_at) + 60_000,
    );

    const [old, newest] = (await links()) as [string, string];
    const used = { page: emailRedirectTo, said: { error_code: 'otp_expired' } };
    expect(await press(old)).toMatchObject(used);
    expect(await press(newest)).toMatchObject({ page: emailRedirectTo, said: { type: 'signup' } });
    expect(await press(newest)).toMatchObject(used);
    expect((await auth.signInWithPassword({ ...person, password: 'another' })).error?.code).toBe(
      'invalid_credentials',
    );
    expect((await auth.signInWithPassword(person)).error).toBeNull();
    const stranger = await strict.client().auth.signUp(again);
    expect([stranger.error, stranger.data.session, stranger.data.user?.identities]).toEqual([null, null, []]);
  });

  it('makes no account when the mail can’t be sent', async () => {
    const signUp = async (email: string) =>
      (await strict.client().auth.signUp({ email, password: 'secret1' })).error;
    settings.MAILS_AN_HOUR = '1';
    expect(await signUp('joe@example.org')).toMatchObject({
      status: 429,
      code: 'over_email_send_rate_limit',
    });
    delete settings.MAILS_AN_HOUR;
    await rename(mails(), `${mails()}-before`);
    await writeFile(mails(), 'no folder');
    expect(await signUp('joe@example.org')).toMatchObject({ status: 500 });
    await rm(mails());
    expect(await signUp('joe@example.org')).toBeNull();
  });
});

it('has the limits that its settings name', async () => {
  const { client, email } = await member();
  const change = (password: string) => client.auth.updateUser({ password });
  settings.SECURE_PASSWORD_CHANGE = 'true';
  expect((await change('secret2')).error).toBeNull();
  await host.db.run("update auth.sessions set created_at = now() - interval '2 days'");
  expect((await change('secret3')).error?.code).toBe('reauthentication_needed');
  settings.SIGN_INS_AT_ONCE = '1';
  const refused = await host.client().auth.signInWithPassword({ email, password: 'secret2' });
  expect(refused.error).toMatchObject({ status: 429, code: 'over_request_rate_limit' });
  for (const name of ['SECURE_PASSWORD_CHANGE', 'SIGN_INS_AT_ONCE']) delete settings[name];
});

import { afterAll, beforeAll, expect, test } from 'vitest';
import { openPlace, type Place } from './place.ts';

let place: Place;
beforeAll(async () => {
  place = await openPlace();
});
afterAll(() => place?.close());

test('whoever signs up must confirm the address: the setting "Confirm email"', async () => {
  const answer = await fetch(`${place.url}/auth/v1/settings`, { headers: { apikey: place.key } });
  expect(await answer.json()).toMatchObject({ mailer_autoconfirm: false });
});

test('refuses with the words that the app knows', async () => {
  const { client, email, password } = await place.member();
  const { auth } = place.client();
  const cases = [
    [await auth.signInWithPassword({ email, password: 'wrong' }), 400, 'Invalid login credentials'],
    [await auth.signInWithPassword({ email: 'x', password }), 400, 'Invalid login credentials'],
    [await client.auth.updateUser({ password: '12345' }), 422, 'Password should be at least 6 characters'],
    [await client.auth.updateUser({ password }), 422, 'New password should be different'],
  ] as const;
  for (const [{ error }, status, words] of cases) {
    expect(error).toMatchObject({ status, message: expect.stringContaining(words) });
  }
});

test('refuses an address that is none, and a password of more than 72 bytes', async () => {
  const { client } = await place.member();
  const { error } = await place.client().auth.signUp({ email: 'contract@example,org', password: 'secret1' });
  expect(error?.code).toMatch(/^(validation_failed|email_address_invalid)$/);
  expect((await client.auth.updateUser({ password: 'é'.repeat(37) })).error).not.toBeNull();
});

test('a session is renewed, knows its member, and ends', async () => {
  const { id, client, email, password } = await place.member();
  const { data } = await client.auth.getSession();
  const renewed = await client.auth.refreshSession();
  expect(renewed.data.session?.refresh_token).not.toBe(data.session?.refresh_token);
  const changed = await client.auth.updateUser({ data: { profile_setup: true } });
  expect(changed.data.user).toMatchObject({ id, email, user_metadata: { profile_setup: true } });

  const elsewhere = place.client();
  expect((await elsewhere.auth.signInWithPassword({ email, password })).error).toBeNull();
  expect((await client.auth.updateUser({ password: `${password}!` })).error).toBeNull();
  expect((await elsewhere.auth.refreshSession()).error?.status).toBe(400);

  const token = renewed.data.session!.access_token;
  expect((await client.auth.signOut()).error).toBeNull();
  expect((await place.client().auth.getUser(token)).error).not.toBeNull();
  const forged = await fetch(`${place.url}/rest/v1/notes`, {
    headers: { apikey: place.key, authorization: `Bearer ${token.slice(0, -4)}AAAA` },
  });
  expect(forged.status).toBe(401);
});

import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { AuthRetryableFetchError } from '@supabase/supabase-js';
import { Window } from 'happy-dom';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type TestHost, testHost } from '../../local/testHost';

const browser = vi.hoisted(() => ({ opened: [] as string[] }));
vi.mock('#/platform/links', () => ({ openUrl: async (url: string) => browser.opened.push(url) > 0 }));

const PICTURE = 'data:image/jpeg;base64,/9j/4AAQSkZJRgABAQAAAQABAAD/2Q==';
const PASSWORD = 'secret1';

let host: TestHost;
let app: Awaited<ReturnType<typeof load>>;
let renderHook: typeof import('@testing-library/react').renderHook;

/** The app's modules read the backend's address as they load. */
async function load() {
  const [account, backend, errors, enter, google, finish, kv, signIns, signOut] = await Promise.all([
    import('#/core/account'),
    import('#/core/backend'),
    import('#/core/errors'),
    import('#/account/enter'),
    import('#/account/google'),
    import('#/account/finish'),
    import('#/core/kv'),
    import('#/account/signIns'),
    import('#/core/signOut'),
  ]);
  return { ...account, ...backend, ...errors, ...enter, ...google, ...finish, ...kv, ...signIns, ...signOut };
}

beforeAll(async () => {
  host = await testHost({ CONFIRM_EMAIL: 'true' });
  const appSettings = { SUPABASE_URL: host.url, SUPABASE_ANON_KEY: host.keys.publishable };
  Object.assign(globalThis, { WebSocket, appSettings });
  app = await load();
  // Only the hook below needs a page; whatever was loaded before knows none.
  const window = new Window();
  Object.assign(globalThis, { window, document: window.document });
  ({ renderHook } = await import('@testing-library/react'));
  renderHook(() => app.useAccount());
  app.followSignIns();
  await vi.waitFor(() => expect(app.accountKnown()).toBe(true), 10_000);
});
afterAll(() => host.close());

const member = (name: string) => ({ name, phone: ' 07 ', email: `${name}@Example.org`, password: PASSWORD });
const signedIn = () => app.accountNow()?.user.email ?? null;
const confirm = () =>
  Promise.all(
    readdirSync(join(host.folder, 'mails')).map((name) =>
      fetch(readFileSync(join(host.folder, 'mails', name), 'utf8').match(/http\S+/)![0]),
    ),
  );

test('a family’s pictures, chosen at their sign-ups, wait each for its own member, and signing out needs no network', async () => {
  expect(await app.signUp(member('ruth'), PICTURE)).toBe('new');
  expect(await app.signUp(member('grace'), PICTURE)).toBe('new');
  await confirm();

  app.begun.set((now) => ({ ...now, ...member('grace') }));
  await app.signIn(member('ruth'));
  await vi.waitFor(() => expect(signedIn()).toBe('ruth@example.org'), 10_000);
  // What Grace had begun to fill in must not show once Ruth has signed out.
  expect(app.begun.get()).toMatchObject({ name: '', email: '' });
  await app.refreshAccount();
  expect(await app.kv.getJson('member-v1')).toMatchObject({ name: 'ruth', phone: '07' });
  const waiting = () => app.kv.getText('pending-avatar-v1:grace@example.org');
  expect(await waiting()).toMatch(/\.jpg$/);
  await vi.waitFor(() => expect(app.accountNow()?.profile.avatar_path).toMatch(/\.jpg$/), 10_000);

  const network = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  await app.signOut();
  await vi.waitFor(() => expect(signedIn()).toBeNull(), 10_000);
  await vi.waitFor(async () => expect(await app.kv.getJson('member-v1')).toBeNull(), 10_000);
  network.mockRestore();
  expect((await app.backend().auth.getSession()).data.session).toBeNull();

  await app.signIn(member('grace'));
  await vi.waitFor(() => expect(app.accountNow()?.profile.avatar_path).toMatch(/\.jpg$/), 10_000);
  await vi.waitFor(async () => expect(await waiting()).toBeNull());
  await app.signOut();
});

test('who signs up again before confirming keeps the first password, and is told so', async () => {
  const moved = (by: string) =>
    host.db.run(`update auth.users set created_at = created_at - interval '${by}',
      confirmation_sent_at = confirmation_sent_at - interval '${by}'`);
  expect(await app.signUp(member('moses'), null)).toBe('new');
  expect(await app.signUp(member('moses'), null)).toBe('before');
  await moved('1 hour');
  expect(await app.signUp({ ...member('moses'), password: 'another' }, null)).toBe('before');
  await confirm();
  await expect(app.signIn({ ...member('moses'), password: 'another' })).rejects.toThrow();
  await app.signIn(member('moses'));
  await app.signOut();
  await expect(app.signUp(member('moses'), null)).rejects.toThrow('already registered');
});

test('a sign-up that fails for its address or its mail says so', async () => {
  const refused = (email: string) => app.signUp({ ...member('joan'), email }, null);
  await expect(refused('joan@example,org')).rejects.toThrow('That email address does not work.');
  host.settings.MAILS_AN_HOUR = '0';
  await expect(refused('joan@example.org')).rejects.toThrow('could not be sent');
  delete host.settings.MAILS_AN_HOUR;
});

test('a sign-in with Google comes back from the browser, and a password of its own opens the account too', async () => {
  const { unmount } = renderHook(() => app.useGoogle(() => {}));
  // The page opens before anything is waited for: some browsers allow it only then.
  await vi.waitFor(() => {
    app.stopGoogle();
    browser.opened = [];
    app.startGoogle();
    expect(browser.opened).toHaveLength(1);
  });
  const page = await (await fetch(browser.opened[0]!)).text();
  const back = await fetch(`${host.url}/auth/v1/callback`, {
    method: 'POST',
    redirect: 'manual',
    body: new URLSearchParams({
      state: page.match(/name="state" value="([^"]+)/)![1]!,
      name: 'Daniel Okello',
      email: 'daniel@example.org',
    }),
  });
  const done = await fetch(back.headers.get('location')!, { redirect: 'manual' });
  // What the button "Yes, sign me in" sends, on the page that the browser ends at.
  const own = new URLSearchParams(new URL(done.headers.get('location')!).hash.slice(1)).get('own');
  await fetch(`${host.url}/functions/v1/google-done?${own}`);
  await vi.waitFor(() => expect(signedIn()).toBe('daniel@example.org'), 10_000);
  expect(await app.kv.getText('google-pending-v1')).toBeNull();
  unmount();
  expect(app.openSteps(app.accountNow()!.user)).toEqual({ password: true, profile: true });

  await app.setPassword(PASSWORD);
  // A second try, as after a lost answer, succeeds too.
  await app.setPassword(PASSWORD);
  await vi.waitFor(
    () => expect(app.openSteps(app.accountNow()!.user)).toEqual({ password: false, profile: true }),
    10_000,
  );
  await app.signOut();
  await app.signIn(member('daniel'));
  await vi.waitFor(() => expect(signedIn()).toBe('daniel@example.org'), 10_000);
});

test('a session outlives a busy backend, and nothing is asked in the name of a guest meanwhile', async () => {
  await app.signIn(member('daniel'));
  const read = () => app.backend().from('profiles').select('name').eq('name', 'Daniel Okello');

  const { data } = await app.backend().auth.getSession();
  await app.kv.setJson(app.SESSION_KEY, { ...data.session, expires_at: 1 });
  const network = vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('{}', { status: 429 }));
  expect((await read()).data).toEqual([{ name: 'Daniel Okello' }]);
  expect(network.mock.calls.filter(([url]) => String(url).includes('refresh_token'))).toHaveLength(2);
  network.mockRestore();

  const renewal = vi.spyOn(app.backend().auth, 'getSession');
  renewal.mockResolvedValue({ data: { session: null }, error: new AuthRetryableFetchError('offline', 0) });
  expect(app.isNetworkError((await read()).error)).toBe(true);
  const { callFunction } = await import('#/core/functions');
  expect(await callFunction('account', { action: 'delete' })).toEqual({ error: app.OFFLINE });
  renewal.mockRestore();
  expect((await read()).data).toEqual([{ name: 'Daniel Okello' }]);
  const broken = vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('{"ok":'));
  expect(await callFunction('account', { action: 'delete' })).toEqual({ error: app.OFFLINE });
  broken.mockRestore();
  const { store } = await import('#/platform/kv');
  // Another window may have renewed the session that this one knows: to renew it, too, would end it for both.
  const unreadable = vi
    .spyOn(store, 'get')
    .mockRejectedValue(new Error('The browser could not open its database'));
  await expect(app.backend().auth.getSession()).rejects.toThrow('could not open');
  unreadable.mockRestore();
  await app.signOut();
  expect((await read()).error?.code).toBe('42501');
});

test('what one member has begun never goes on in the name of the next, nor do they hear of it', async () => {
  const { addOnce } = await import('#/core/once');
  const { lateFailure, useAction } = await import('#/core/async');
  await app.signIn(member('ruth'));
  const send = globalThis.fetch;
  let answer = () => {};
  const late = new Promise<void>((resolve) => {
    answer = resolve;
  });
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const came = await send(...request);
    if (String(request[0]).includes('prayer_wall')) await late;
    return came;
  });
  const { result, unmount } = renderHook(() =>
    useAction(async () => {
      for (const body of ['First', 'Second']) await addOnce('prayer_wall', { body }).catch(() => {});
      await addOnce('prayer_wall', { body: 'Third' });
    }),
  );
  const all = result.current.go();
  const stored = async () => {
    const read = 'select w.body, p.name from prayer_wall w join profiles p on p.id = w.author';
    return (await host.db.as(null, (tx) => tx.query(read))).rows;
  };
  await vi.waitFor(async () => expect(await stored()).toHaveLength(1), 10_000);
  unmount();
  await app.signOut();
  await app.signIn(member('grace'));
  answer();
  await all;
  network.mockRestore();
  expect(await stored()).toEqual([{ body: 'First', name: 'ruth' }]);
  expect(lateFailure.get()).toBeNull();
  await app.signOut();
});

test('a phone without room to store the session still signs in and out, and one that can’t even read it', async () => {
  const { store } = await import('#/platform/kv');
  const refuse = (...calls: ('get' | 'set' | 'remove')[]) =>
    calls.map((call) => vi.spyOn(store, call).mockRejectedValue(new Error('QuotaExceededError')));
  // Whatever reads the session at that moment still finds the old one.
  const left = vi.fn(() => app.sessionStore.getItem(app.SESSION_KEY));
  app.onSignOut(left);
  const enter = async () => {
    await app.signIn(member('daniel'));
    await vi.waitFor(() => expect(signedIn()).toBe('daniel@example.org'), 10_000);
  };
  const leave = async () => {
    await app.signOut();
    await vi.waitFor(() => expect(signedIn()).toBeNull(), 10_000);
  };
  const full = refuse('set', 'remove');
  await enter();
  await leave();
  for (const call of full) call.mockRestore();

  for (const calls of [['set', 'remove'] as const, ['get', 'set', 'remove'] as const]) {
    await enter();
    const closed = refuse(...calls);
    await leave();
    for (const call of closed) call.mockRestore();
    expect(await store.get(app.SESSION_KEY)).toContain('daniel');
    await app.backend().from('profiles').select('name');
    expect(await store.get(app.SESSION_KEY)).toBeNull();
  }
  expect(left).toHaveBeenCalledTimes(3);
});

test('a member signs in on a phone whose clock is days ahead, and stays when it is set right', async () => {
  const asked = vi.spyOn(globalThis, 'fetch');
  const renewals = () => asked.mock.calls.filter(([url]) => String(url).includes('refresh_token')).length;
  const read = () => app.backend().from('profiles').select('name').eq('name', 'Daniel Okello');
  const { now } = Date;
  const clock = vi.spyOn(Date, 'now').mockImplementation(() => now() + 5 * 86_400_000);
  await app.signIn(member('daniel'));
  await vi.waitFor(() => expect(signedIn()).toBe('daniel@example.org'), 10_000);
  expect((await read()).data).toHaveLength(1);
  expect(renewals()).toBe(0);
  expect(Math.abs(app.backendNow() - now())).toBeLessThan(10_000);

  clock.mockRestore();
  expect((await read()).data).toHaveLength(1);
  expect(Math.abs(app.backendNow() - now())).toBeLessThan(10_000);
  expect((await read()).data).toHaveLength(1);
  expect(renewals()).toBe(1);
  asked.mockRestore();
  await app.signOut();
});

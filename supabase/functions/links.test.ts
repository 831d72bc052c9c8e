import { readFileSync } from 'node:fs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TestHost, testHost } from '../../local/testHost.ts';
import { callHandler } from './_shared/testCall.ts';
import { TOLD } from './_shared/told.ts';
import { googleDone } from './google-done/googleDone.ts';
import { updates } from './updates/updates.ts';

/** The two functions that browsers open as plain links. */
let host: TestHost;
beforeAll(async () => {
  host = await testHost();
}, 60_000);
afterAll(() => host?.close());

test('the newest app package is told and handed out', async () => {
  const get = (query: string) => callHandler(host, updates, { query });
  expect(await (await get('?apk=info&t=1')).json()).toEqual({});
  expect((await get('?apk=1')).status).toBe(404);
  await host.db.run(`insert into app_packages (version_code, path, size_mb, required) values
    (1290, 'app/old.apk', 80, true), (1300, 'app/halvo 1300.apk', 81.5, false)`);
  expect(await (await get('?apk=info&t=1')).json()).toEqual({
    versionCode: 1300,
    required: false,
    sizeMB: 81.5,
  });
  const file = await get('?apk=1');
  expect([file.status, file.headers.get('location')]).toEqual([
    302,
    '/storage/v1/object/public/app-updates/app/halvo%201300.apk',
  ]);
});

test('shared links lead to the app or the web address, and nowhere else', async () => {
  const chrome = 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 Chrome/126.0 Mobile Safari/537.36';
  const profile = 'profile/00000000-0000-4000-8000-00000000000A';
  const WEB_ORIGIN = 'https://church.test/';
  const cases: [open: string, browser: string, web: string, status: number, location: string | null][] = [
    [profile, 'Firefox', WEB_ORIGIN, 302, `https://church.test/?open=${profile}`],
    ['devotion%2F2025-03-02', 'Firefox', WEB_ORIGIN, 302, 'https://church.test/?open=devotion/2025-03-02'],
    ['checkin', 'Firefox', '', 200, null],
    [
      'post/9f1c-22',
      chrome,
      WEB_ORIGIN,
      302,
      'intent://open/post/9f1c-22#Intent;scheme=halvoorvane;package=org.halvoorvane.app;' +
        'S.browser_fallback_url=https%3A%2F%2Fchurch.test%2F%3Fopen%3Dpost%2F9f1c-22;end',
    ],
    ['checkin', `${chrome}; wv)`, WEB_ORIGIN, 302, 'https://church.test/?open=checkin'],
    ['checkins', chrome, WEB_ORIGIN, 302, 'https://church.test/told.html#nowhere'],
    ['post/a%23Intent;scheme=evil;end', chrome, WEB_ORIGIN, 302, 'https://church.test/told.html#nowhere'],
    ['//evil.test', 'Firefox', WEB_ORIGIN, 302, 'https://church.test/told.html#nowhere'],
    ['', 'Firefox', WEB_ORIGIN, 302, 'https://church.test/told.html#nowhere'],
    ['checkins', chrome, '', 404, null],
  ];
  for (const [open, browser, web, status, location] of cases) {
    const response = await callHandler(host, updates, {
      query: `?open=${open}`,
      headers: { 'user-agent': browser },
      settings: { WEB_ORIGIN: web },
    });
    expect([response.status, response.headers.get('location')], open).toEqual([status, location]);
  }
});

const nonce = (letter: string) => letter.repeat(48);
const take = async (of: string) =>
  (await callHandler(host, googleDone, { body: { take: of }, token: host.keys.publishable })).json();
const arrive = async (query: string) => {
  const response = await callHandler(host, googleDone, { query });
  return [response.status, await response.text()] as const;
};

test('a code waits for the phone that asked for it, and for ten minutes only', async () => {
  expect(await take(nonce('a'))).toEqual({});
  expect((await arrive(`?n=${nonce('a')}&code=one-1`))[0]).toBe(200);
  expect(await take(nonce('b'))).toEqual({});
  // An answer can get lost on the way.
  expect(await take(nonce('a'))).toEqual({ code: 'one-1' });
  expect(await take(nonce('a'))).toEqual({ code: 'one-1' });
  await arrive(`?n=${nonce('a')}&code=two-2`);
  expect(await take(nonce('a'))).toEqual({ code: 'two-2' });

  await host.db.run(`update google_codes set created_at = now() - interval '11 minutes'`);
  expect(await take(nonce('a'))).toEqual({});
  await arrive(`?n=${nonce('c')}&code=three`);
  const left = await host.db.as(null, (tx) => tx.query('select nonce from google_codes'));
  expect(left.rows).toEqual([{ nonce: nonce('c') }]);
});

test('a refusal by Google is told in our own words; anything incomplete is not kept', async () => {
  const [, page] = await arrive(`?n=${nonce('d')}&error=server_error&error_description=Call+0700+now`);
  expect(page).not.toContain('0700');
  expect(await take(nonce('d'))).toEqual({ error: 'Google sign-in did not finish. Try again.' });
  await arrive(`?n=${nonce('e')}&error=access_denied`);
  expect(await take(nonce('e'))).toEqual({ error: 'Google sign-in was cancelled.' });

  for (const query of ['', `?n=${nonce('f')}`, '?n=short&code=x', `?n=${nonce('f')}&code=%3Cscript%3E`]) {
    expect((await arrive(query))[0], query).toBe(400);
  }
  expect(await take(nonce('f'))).toEqual({});
  expect(await take('short')).toEqual({ error: 'bad' });
});

test("a browser is told the same on the church's own page as in bare text", async () => {
  const page = readFileSync(new URL('../../public/told.html', import.meta.url), 'utf8');
  for (const [name, [text]] of Object.entries(TOLD))
    expect(page).toContain(`<p hidden id="${name}">${text}</p>`);
  const response = await callHandler(host, googleDone, {
    query: `?n=${nonce('g')}&error=access_denied`,
    settings: { WEB_ORIGIN: 'https://church.test' },
  });
  expect(response.headers.get('location')).toBe('https://church.test/told.html#cancelled');
});

test('where the church has a page to ask on, a code waits until the sign-in was called their own', async () => {
  const settings = { WEB_ORIGIN: 'https://church.test/' };
  const visit = async (query: string) =>
    (await callHandler(host, googleDone, { query, settings })).headers.get('location')!;
  const [page, asked] = (await visit(`?n=${nonce('h')}&code=four`)).split('#');
  expect(page).toBe('https://church.test/told.html');
  expect(await take(nonce('h'))).toEqual({});
  for (const word of ['guessed', crypto.randomUUID()])
    expect(await visit(`?n=${nonce('h')}&word=${word}`)).toMatch(/#incomplete$/);
  expect(await take(nonce('h'))).toEqual({});
  // A second tap, or a browser that asks again after a lost answer, isn't told that it went wrong.
  for (const _ of [1, 2])
    expect(await visit(`?${new URLSearchParams(asked).get('own')}`)).toMatch(/#signed-in$/);
  expect(await take(nonce('h'))).toEqual({ code: 'four' });
});

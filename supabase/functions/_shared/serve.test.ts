import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { setFlagsFromString } from 'node:v8';
import { runInNewContext } from 'node:vm';
import * as v from 'valibot';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { testMember, tokenOf } from '../../../local/testMember.ts';
import { json, lines, Refused } from './answers.ts';
import { limit } from './limit.ts';
import { body, type Handler } from './serve.ts';
import { callHandler } from './testCall.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost({ SPOKEN_WORDS: 'Jesus wept' });
}, 60_000);
afterAll(() => host?.close());

const whoAsks: Handler = async (_, context) => json({ caller: await context.caller() });

test('the caller is known by a token that the auth service vouches for', async () => {
  const { id } = await testMember(host);
  await host.db.as(null, (tx) =>
    tx.query(`update profiles set name = 'Anna', is_admin = true, banned = true where id = $1`, [id]),
  );
  const good = await tokenOf(host, id);
  const anna = { caller: { id, name: 'Anna', leader: true, banned: true } };
  const ended = { error: 'Your sign-in has ended. Sign in again.' };
  const gone = '00000000-0000-4000-8000-000000000000';
  const cases: [string, string | undefined, number, object][] = [
    ['a member', good, 200, anna],
    ['no token', undefined, 200, { caller: null }],
    ['the publishable key', host.keys.publishable, 200, { caller: null }],
    ['a forged token', `${good.slice(0, -4)}AAAA`, 401, ended],
    ['an old token', await tokenOf(host, id, '-1m'), 401, ended],
    ['a member who is gone', await tokenOf(host, gone), 401, ended],
    ['the key of another project', 'sb_publishable_other', 401, ended],
  ];
  for (const [what, token, status, expected] of cases) {
    const response = await callHandler(host, whoAsks, { token });
    expect([response.status, await response.json()], what).toMatchObject([status, expected]);
  }
});

test('failures reach the caller as one sentence and nothing more', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const reads: Handler = async (request) => json(await body(request, v.object({ a: v.number() }), 20));
  const unknown = 'The app sent something the church server does not know.';
  const cases: [string, Handler, unknown, number, object][] = [
    [
      'its own refusal',
      () => Promise.reject(new Refused('Not today.', 403)),
      {},
      403,
      { error: 'Not today.' },
    ],
    [
      'a fault, thrown at once',
      () => {
        throw new Error('password=secret');
      },
      {},
      500,
      { error: 'Something went wrong. Try again.' },
    ],
    ['no member', async (_, context) => json(await context.member()), {}, 401, { error: 'Sign in first.' }],
    ['never ends', () => new Promise(() => {}), {}, 504, { error: 'That took too long. Try again.' }],
    ['a good body', reads, { a: 1 }, 200, { a: 1 }],
    ['no JSON', reads, '{a', 400, { error: unknown }],
    ['another form', reads, { a: 'x' }, 400, { error: unknown }],
    ['too long', reads, { a: 1, b: 'x'.repeat(20) }, 413, { error: 'That is too large to send.' }],
  ];
  for (const [what, handler, sent, status, expected] of cases) {
    const response = await callHandler(host, handler, { body: sent, seconds: 0.3 });
    expect([response.status, await response.json()], what).toEqual([status, expected]);
    expect(response.headers.get('access-control-allow-origin')).toBe('*');
  }
  log.mockRestore();
});

test('lines are whole JSON objects, each with its newline, also when the work breaks off', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const streams: Handler = (_, context) =>
    lines(context.signal, async (send) => {
      send({ t: 'Grace\nand peace' });
      throw new Error('the provider hung up');
    });
  const text = await (await callHandler(host, streams, { body: {} })).text();
  expect(text).toBe('{"t":"Grace\\nand peace"}\n{"error":"Something went wrong. Try again."}\n');

  const slow: Handler = (_, context) =>
    lines(context.signal, async (send) => {
      send({ t: 1 });
      await new Promise(() => {});
    });
  const cut = await callHandler(host, slow, { body: {}, seconds: 0.2 });
  // The limit holds, too, when memory is cleared before it is over.
  await new Promise(setImmediate);
  setFlagsFromString('--expose-gc');
  runInNewContext('gc')();
  expect(await cut.text()).toBe('{"t":1}\n{"error":"That took too long. Try again."}\n');
  log.mockRestore();
});

test('work for a reader who has left is told so', async () => {
  let left: AbortSignal | undefined;
  const response = lines(new AbortController().signal, async (send, signal) => {
    left = signal;
    send({ t: 1 });
    await new Promise(() => {});
  });
  const reader = response.body!.getReader();
  await reader.read();
  await reader.cancel();
  expect(left?.aborted).toBe(true);
});

test('an address that asks too often waits until the time is over, others do not', () => {
  const guard = limit(2, 10);
  guard('a', 100_000);
  guard('a', 101_000);
  expect(() => guard('a', 102_000)).toThrow('Too many requests');
  guard('b', 102_000);
  guard('a', 111_000);
});

test('the deploy tool is told of every function, and of no other', () => {
  const at = (path: string) => fileURLToPath(new URL(path, import.meta.url));
  const named = readFileSync(at('../../config.toml'), 'utf8').matchAll(
    /^\[functions\.(.+)\]\nverify_jwt = false\nimport_map/gm,
  );
  const folders = readdirSync(at('..')).filter((name) => existsSync(at(`../${name}/index.ts`)));
  expect([...named].map(([, name]) => name)).toEqual(folders);
});

test('each function starts on the host and answers as itself', async () => {
  const sent: [name: string, body: object, status: number, answer: object][] = [
    ['push', { private_prayer: true }, 401, { error: 'Sign in first.' }],
    ['bible', { action: 'chapter', code: 'AMP', book: 64, chapter: 1 }, 200, { copyright: /sample/i }],
    ['google-done', { take: 'a'.repeat(48) }, 200, {}],
    ['updates', {}, 404, { error: 'This link is not complete.' }],
    ['assistant', { mode: 'find', audio: 'AAAA', mime: 'audio/m4a' }, 200, { heard: 'Jesus wept' }],
  ];
  for (const [name, body, status, answer] of sent) {
    const response = await fetch(`${host.url}/functions/v1/${name}`, {
      method: 'POST',
      headers: { apikey: host.keys.publishable, authorization: `Bearer ${host.keys.publishable}` },
      body: JSON.stringify(body),
    });
    const read = await response.json();
    expect(response.status, name).toBe(status);
    for (const [key, value] of Object.entries(answer)) expect(read[key]).toMatch(value);
  }
});

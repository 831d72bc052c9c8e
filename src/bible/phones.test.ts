import { randomUUID } from 'node:crypto';
import { createClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { changeMarks } from '#/bible/markRules';
import { MARKS } from '#/bible/marks';
import type { LiveMark, Marks } from '#/bible/markTypes';
import { STREAK } from '#/bible/streak';
import { creditChapter } from '#/bible/streak/rules';
import type { Backend } from '#/core/backend';
import { memberDoc } from '#/core/memberDoc';
import { store } from '#/platform/kv';
import { type TestHost, testHost } from '../../local/testHost.ts';
import { testMember, tokenOf } from '../../local/testMember.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
});
afterAll(() => host.close());

const QUIET = 20;
const JOHN = '42:2:16';
const PSALM = '18:22:1';
const GENESIS = '0:0:1';

/** A phone with storage, network and sign-in of its own, and the real client of the local backend. */
function phone() {
  const name = randomUUID();
  let token = '';
  let member: string | null = null;
  const listeners = new Set<() => void>();
  /** Stands before every request: it throws as a dead network does, or answers in the backend's place. */
  const net = {
    before: async (_method: string): Promise<Response | undefined> => undefined,
    sent: [] as string[],
  };
  const client = createClient(host.url, host.keys.publishable, {
    accessToken: async () => token,
    realtime: { transport: WebSocket as never },
    global: {
      fetch: async (input, init) => {
        const method = init?.method ?? 'GET';
        const answer = await net.before(method);
        if (answer) return answer;
        net.sent.push(method);
        return fetch(input, init);
      },
    },
  }) as unknown as Backend;
  const members = {
    now: () => member,
    subscribe: (fn: () => void) => listeners.add(fn),
  };
  const tell = () => listeners.forEach((fn) => void fn());
  return {
    net,
    offline() {
      net.before = async () => {
        throw new TypeError('Failed to fetch');
      };
    },
    online() {
      net.before = async () => {};
    },
    async signIn(id: string | null) {
      token = id ? await tokenOf(host, id) : '';
      member = id;
      tell();
    },
    /** As after a return to the front, which looks at the session again. */
    tell,
    /** The app starts; what was in memory is gone. */
    async start() {
      listeners.clear();
      const doc = memberDoc<Marks>({ ...MARKS, quiet: QUIET, key: `${name}:marks` }, members, client);
      await doc.load();
      return {
        get: doc.get,
        mark: (key: string, mark: Partial<LiveMark> | null) =>
          doc.change((marks) => changeMarks(marks, [key], (now) => mark && { ...now, ...mark }, Date.now())),
      };
    },
    async startStreak() {
      const doc = memberDoc({ ...STREAK, quiet: QUIET, key: `${name}:streak` }, members, client);
      await doc.load();
      return doc;
    },
  };
}

async function rowOf(id: string, table: 'bible_marks' | 'bible_streaks' = 'bible_marks') {
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<{ data: Marks }>(`select data from ${table} where user_id = $1`, [id]),
  );
  return rows[0]?.data;
}
const newMember = async () => (await testMember(host)).id;
const soon = (check: () => unknown) => vi.waitFor(check, { timeout: 15_000, interval: 10 });
const rest = () => new Promise((resolve) => setTimeout(resolve, QUIET * 8));

test('two phones mark offline in turn; when they meet, nothing is lost and removals travel', async () => {
  const ann = await newMember();
  const [one, two] = [phone(), phone()];
  await one.signIn(ann);
  await two.signIn(ann);
  let first = await one.start();
  first.mark(JOHN, { color: 'gold' });
  first.mark(GENESIS, { mark: true });
  await soon(async () => expect(Object.keys((await rowOf(ann)) ?? {})).toHaveLength(2));

  one.offline();
  first.mark(PSALM, { note: 'from the first \u0000\ud83d' });
  first = await one.start();
  first.mark(JOHN, { fire: true });
  two.offline();
  const second = await two.start();
  second.mark(GENESIS, { title: 'from the second' });
  second.mark('0:0:2', { color: 'sky' });
  second.mark(GENESIS, null);
  await rest();

  two.online();
  two.tell();
  await soon(async () => expect(await rowOf(ann)).toHaveProperty('0:0:2'));
  one.online();
  one.tell();
  const all = {
    [JOHN]: { color: 'gold', fire: true },
    [PSALM]: { note: expect.stringContaining('from the first') },
    [GENESIS]: { del: true },
    '0:0:2': { color: 'sky' },
  };
  await soon(async () => expect(await rowOf(ann)).toMatchObject(all));
  expect(first.get()).toMatchObject(all);
  second.mark('0:0:3', { mark: true });
  await soon(() => expect(second.get()).toMatchObject(all));
});

test('who comes back sees what was written and removed elsewhere meanwhile', async () => {
  const ann = await newMember();
  const [one, two] = [phone(), phone()];
  for (const each of [one, two]) await each.signIn(ann);
  const [closed, first, second] = [await one.start(), await one.start(), await two.start()];
  await rest();
  second.mark(JOHN, { note: 'from the computer' });
  await soon(async () => expect(await rowOf(ann)).toHaveProperty(JOHN));
  one.tell();
  await soon(() => expect(first.get()).toMatchObject({ [JOHN]: { note: 'from the computer' } }));
  second.mark(JOHN, null);
  await soon(async () => expect(await rowOf(ann)).toMatchObject({ [JOHN]: { del: true } }));
  one.tell();
  await soon(() => expect(first.get()).toMatchObject({ [JOHN]: { del: true } }));

  // The same browser's other window was closed before it could send anything.
  one.offline();
  closed.mark(PSALM, { note: 'from a window' });
  await rest();
  one.tell();
  await soon(() => expect(first.get()).toMatchObject({ [PSALM]: { note: 'from a window' } }));

  // On most returns nothing is new, and next to nothing is asked.
  one.online();
  await soon(async () => {
    one.net.sent.length = 0;
    one.tell();
    await rest();
    expect(one.net.sent).toEqual(['GET']);
  });
});

test('two windows of one browser keep what each of them marks, also without an account', async () => {
  const browser = phone();
  const [one, two] = [await browser.start(), await browser.start()];
  one.mark(JOHN, { note: 'from the first' });
  await rest();
  two.mark(PSALM, { note: 'from the second' });
  await rest();
  one.mark(JOHN, null);
  await rest();
  expect((await browser.start()).get()).toMatchObject({
    [JOHN]: { del: true },
    [PSALM]: { note: 'from the second' },
  });
});

test('phones that write at the same moment keep what both wrote', async () => {
  const ann = await newMember();
  const phones = [phone(), phone(), phone()];
  const docs = [];
  for (const each of phones) {
    await each.signIn(ann);
    docs.push(await each.start());
  }
  await soon(async () => expect(await rowOf(ann)).toBeDefined());
  await rest();
  for (const [i, doc] of docs.entries()) doc.mark(`0:0:${i + 1}`, { mark: true });
  await soon(async () => expect(Object.keys((await rowOf(ann)) ?? {})).toHaveLength(3));
});

test('what could not be read is never written over', async () => {
  const ann = await newMember();
  const old = phone();
  await old.signIn(ann);
  (await old.start()).mark(JOHN, { note: 'years of notes' });
  await soon(async () => expect(await rowOf(ann)).toHaveProperty(JOHN));

  const fresh = phone();
  fresh.net.before = async (method) => {
    if (method === 'GET') return new Response('{"message": "out of order"}', { status: 500 });
  };
  await fresh.signIn(ann);
  const doc = await fresh.start();
  doc.mark(PSALM, { mark: true });
  await rest();
  expect(fresh.net.sent).toEqual([]);
  fresh.online();
  doc.mark(GENESIS, { mark: true });
  await soon(async () => expect(Object.keys((await rowOf(ann)) ?? {})).toHaveLength(3));

  const get = vi.spyOn(store, 'get').mockRejectedValue(new Error('storage is busy'));
  const again = await fresh.start();
  again.mark(JOHN, { fire: true });
  await rest();
  get.mockRestore();
  again.mark(PSALM, { fire: true });
  const all = { [JOHN]: { note: 'years of notes', fire: true }, [PSALM]: { mark: true, fire: true } };
  await soon(() => expect(again.get()).toMatchObject(all));
  expect((await fresh.start()).get()).toMatchObject(all);
});

test('another member of the phone neither gets nor overwrites anything', async () => {
  const [ann, ben] = [await newMember(), await newMember()];
  const shared = phone();
  let doc = await shared.start();
  doc.mark(JOHN, { note: 'before any sign-in' });
  await shared.signIn(ann);
  await soon(async () => expect(await rowOf(ann)).toHaveProperty(JOHN));

  shared.offline();
  doc.mark(PSALM, { note: 'private' });
  await shared.signIn(null);
  doc.mark(GENESIS, { mark: true });
  expect(Object.keys(doc.get())).toHaveLength(3);
  await rest();

  shared.online();
  await shared.signIn(ben);
  expect(doc.get()).toEqual({});
  doc.mark('1:0:1', { color: 'lime' });
  await soon(async () => expect(Object.keys((await rowOf(ben)) ?? {})).toEqual(['1:0:1']));
  expect(Object.keys((await rowOf(ann)) ?? {})).toEqual([JOHN]);

  doc = await shared.start();
  expect(Object.keys(doc.get())).toEqual(['1:0:1']);
  await shared.signIn(null);
  await shared.signIn(ann);
  await soon(async () => expect(Object.keys((await rowOf(ann)) ?? {})).toHaveLength(3));
  expect(Object.keys(doc.get()).sort()).toEqual([GENESIS, PSALM, JOHN].sort());
  expect(Object.keys((await rowOf(ben)) ?? {})).toEqual(['1:0:1']);
});

test("an answer that comes after the member has changed doesn't reach the next one", async () => {
  const [ann, ben] = [await newMember(), await newMember()];
  const old = phone();
  await old.signIn(ann);
  (await old.start()).mark(JOHN, { note: 'private' });
  await soon(async () => expect(await rowOf(ann)).toBeDefined());

  const slow = phone();
  let arrive = () => {};
  slow.net.before = () =>
    new Promise((resolve) => {
      arrive = () => resolve(undefined);
    });
  await slow.signIn(ann);
  const doc = await slow.start();
  const late = arrive;
  slow.online();
  await slow.signIn(ben);
  late();
  await soon(async () => expect(await rowOf(ben)).toEqual({}));
  expect(doc.get()).toEqual({});
});

test('a chapter read on a new phone before its first contact keeps the whole record', async () => {
  const ann = await newMember();
  const [old, fresh] = [phone(), phone()];
  const read = (chapter: string) => (record: typeof STREAK.empty) =>
    creditChapter(record, chapter, 60, new Date())?.record ?? record;
  await old.signIn(ann);
  const first = await old.startStreak();
  for (const chapter of ['0:0', '0:1', '0:2']) first.change(read(chapter));
  await soon(async () => expect(await rowOf(ann, 'bible_streaks')).toMatchObject({ read: { '0:2': /./ } }));

  const second = await fresh.startStreak();
  await fresh.signIn(ann);
  second.change(read('42:2'));
  await soon(async () =>
    expect(Object.keys((await rowOf(ann, 'bible_streaks'))?.read ?? {})).toHaveLength(4),
  );
  expect(Object.keys(second.get().read)).toHaveLength(4);
});

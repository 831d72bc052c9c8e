import type { RealtimeChannel } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { readFilter } from './realtime/filters.ts';
import { type TestHost, testHost } from './testHost.ts';
import { type TestMember, testMember, tokenOf } from './testMember.ts';

let host: TestHost;
let anna: TestMember;
let ben: TestMember;

beforeAll(async () => {
  host = await testHost();
  [anna, ben] = await Promise.all([testMember(host), testMember(host)]);
}, 60_000);
afterAll(async () => {
  await Promise.all([anna, ben].map((one) => one?.client.removeAllChannels()));
  await host?.close();
});

const joined = (channel: RealtimeChannel) =>
  new Promise<RealtimeChannel>((resolve, reject) =>
    channel.subscribe((status, error) => {
      if (status === 'SUBSCRIBED') resolve(channel);
      else reject(error ?? new Error(status));
    }),
  );
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

test('filters', () => {
  const types = new Map([
    ['name', 'text'],
    ['age', 'int8'],
    ['at', 'timestamptz'],
    ['done', 'bool'],
  ]);
  const row = { name: 'a,b', age: 10, at: '2026-01-02T03:00:00+00:00', done: false, other: 1 };
  const cases: [string, boolean | null][] = [
    ['age=eq.10', true],
    ['age=gt.9', true],
    ['age=lt.9', false],
    ['name=eq."a,b"', true],
    ['name=eq."a,b",age=neq.10', false],
    ['name=in.(c,"a,b")', true],
    ['name=in.(a,b)', false],
    ['at=eq.2026-01-02T06:00:00+03:00', true],
    ['done=eq.false', true],
    ['other=eq.1', null],
    ['age=constructor.1', null],
    ['age', null],
  ];
  for (const [filter, expected] of cases) {
    expect(readFilter(filter, types)?.(row) ?? null, filter).toBe(expected);
  }
  expect(readFilter('age=gt.1', types)!({ age: null })).toBe(false);
});

/** What the database tells on a channel, as texts. */
async function listen(who: { client: TestMember['client'] }, topic: string) {
  const heard: string[] = [];
  const channel = who.client.channel(topic, { config: { private: true } });
  channel.on('broadcast', { event: '*' }, ({ payload }) => {
    const { table, type, rows } = payload as {
      table: string;
      type: string;
      rows: { body?: string }[] | null;
    };
    heard.push(`${type} ${table} ${rows?.map((row) => row.body ?? Object.keys(row)) ?? 'many'}`);
  });
  await joined(channel);
  return { heard, channel };
}

const write = (from: TestMember, to: TestMember, body: string) =>
  host.db.as({ role: 'authenticated', sub: from.id }, (tx) =>
    tx.query("insert into direct_messages (recipient, kind, body) values ($1, 'text', $2)", [to.id, body]),
  );

test('a change that is taken back is never told', async () => {
  const { heard } = await listen(ben, `member-${ben.id}`);
  const taken = host.db.as({ role: 'authenticated', sub: anna.id }, async (tx) => {
    await tx.query("insert into direct_messages (recipient, kind, body) values ($1, 'text', 'never')", [
      ben.id,
    ]);
    throw new Error('taken back');
  });
  await expect(taken).rejects.toThrow('taken back');
  await write(anna, ben, 'kept');
  await expect.poll(() => heard).toEqual(['INSERT direct_messages kept']);
  const { rows } = await host.db.as(null, (tx) => tx.query('select from realtime.messages'));
  expect(rows).toHaveLength(0);
  await ben.client.removeAllChannels();
});

test('the church chat is told to all, guests too; what was deleted is told without its words', async () => {
  const guest = { client: host.client() };
  const { heard } = await listen(guest, 'church-chat');
  const forger = await listen(ben, 'church-chat');
  await forger.channel.send({ type: 'broadcast', event: 'changed', payload: { type: 'INSERT', rows: [] } });
  const messages = () => anna.client.from('messages');
  await messages().insert({ kind: 'text', body: 'Good morning' });
  await messages().update({ hidden: true }).eq('body', 'Good morning');
  await host.db.as(null, (tx) =>
    tx.query(
      `insert into messages (user_id, kind, body) select $1, 'text', 'Many' from generate_series(1, 51)`,
      [anna.id],
    ),
  );
  await expect.poll(() => heard).toHaveLength(3);
  expect(heard[0]).toBe('INSERT messages Good morning');
  expect(heard[1]).toMatch(/^UPDATE messages id,/);
  expect(heard[2]).toBe('INSERT messages many');
  await expect.poll(() => forger.heard).toEqual(heard);
  await ben.client.removeAllChannels();
});

test('nobody else hears who was in a group that is deleted', async () => {
  const [hers, his] = [await listen(anna, `member-${anna.id}`), await listen(ben, `member-${ben.id}`)];
  const { data: group } = await anna.client.rpc('create_group2', { gname: 'Two', people: [] });
  await anna.client.from('chat_groups').delete().eq('id', group);
  await expect.poll(() => hers.heard.at(-1)).toBe('DELETE chat_group_members id');
  expect(his.heard).toEqual([]);
});

test('a token that runs out, or is forged, ends private events until the next one', async () => {
  const { data: group } = await anna.client.rpc('create_group2', { gname: 'Two', people: [ben.id] });
  const say = (body: string) =>
    anna.client.from('chat_group_messages').insert({ group_id: group, kind: 'text', body });
  const client = host.client();
  await client.realtime.setAuth(await tokenOf(host, ben.id));
  const bodies: unknown[] = [];
  const channel = client.channel('short');
  const wish = { event: 'INSERT', schema: 'public', table: 'chat_group_messages' } as const;
  await joined(channel.on('postgres_changes', wish, (event) => bodies.push(event.new.body)));
  await say('in time');
  await expect.poll(() => bodies).toEqual(['in time']);
  await client.realtime.setAuth(await tokenOf(host, ben.id, '1s'));
  await pause(2000);
  await say('too late');
  await client.realtime.setAuth('forged');
  await say('forged');
  await pause(100);
  await client.realtime.setAuth(await tokenOf(host, ben.id));
  // The channel takes the token up a moment later.
  const again = async () => {
    await say('again');
    return bodies.at(-1);
  };
  await expect.poll(again, { interval: 200 }).toBe('again');
  expect(bodies.filter((body) => body !== 'again')).toEqual(['in time']);

  const stranger = host.client();
  await stranger.realtime.setAuth('forged');
  await expect(joined(stranger.channel('x'))).rejects.toThrow();
});

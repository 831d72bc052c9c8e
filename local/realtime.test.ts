import type { RealtimeChannel } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { readFilter } from './realtime/filters.ts';
import { type TestHost, testHost } from './testHost.ts';
import { type TestMember, testMember, tokenOf } from './testMember.ts';

let host: TestHost;
let anna: TestMember;
let ben: TestMember;
let cleo: TestMember;

beforeAll(async () => {
  host = await testHost();
  [anna, ben, cleo] = await Promise.all([testMember(host), testMember(host), testMember(host)]);
}, 60_000);
afterAll(async () => {
  await Promise.all([anna, ben, cleo].map((one) => one?.client.removeAllChannels()));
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

const write = (from: TestMember, to: TestMember, body: string) =>
  host.db.as({ role: 'authenticated', sub: from.id }, (tx) =>
    tx.query("insert into direct_messages (recipient, kind, body) values ($1, 'text', $2)", [to.id, body]),
  );

test('row events reach those who may read the row: once, in order, whole', async () => {
  const heard = new Map<TestMember, { eventType: string; new: Record<string, unknown>; old: object }[]>();
  for (const member of [anna, ben, cleo]) {
    heard.set(member, []);
    const channel = member.client.channel(`all-${member.id}`);
    channel.on('postgres_changes', { event: '*', schema: 'public', table: 'direct_messages' }, (event) =>
      heard.get(member)!.push(event),
    );
    await joined(channel);
  }
  const filtered: unknown[] = [];
  const toBen = {
    event: 'INSERT',
    schema: 'public',
    table: 'direct_messages',
    filter: `recipient=eq.${ben.id}`,
  };
  const inbox = anna.client
    .channel('inbox')
    .on('postgres_changes', toBen as never, (event) => filtered.push(event));
  await joined(inbox);

  await Promise.all(['one', 'two', 'three'].map((body) => write(anna, ben, body)));
  await write(ben, anna, 'four');
  await host.db.as({ role: 'authenticated', sub: ben.id }, (tx) =>
    tx.query("update direct_messages set read_at = now() where body = 'one'"),
  );
  await host.db.as({ role: 'authenticated', sub: anna.id }, (tx) =>
    tx.query("delete from direct_messages where body = 'one'"),
  );
  await expect(
    host.db.as({ role: 'authenticated', sub: anna.id }, async (tx) => {
      await tx.query("insert into direct_messages (recipient, kind, body) values ($1, 'text', 'never')", [
        ben.id,
      ]);
      throw new Error('taken back');
    }),
  ).rejects.toThrow('taken back');
  await write(anna, ben, 'last');
  await vi.waitFor(() => expect(heard.get(ben)!.at(-1)!.new.body).toBe('last'));

  const short = heard.get(ben)!.map((event) => `${event.eventType} ${event.new.body}`);
  expect(short).toEqual([
    'INSERT one',
    'INSERT two',
    'INSERT three',
    'INSERT four',
    'UPDATE one',
    'DELETE undefined',
    'INSERT last',
  ]);
  expect(heard.get(anna)).toEqual(heard.get(ben));
  expect(filtered).toHaveLength(4);
  const [first, , , , update, removal] = heard.get(ben)!;
  expect(first!.new).toMatchObject({ sender: anna.id, recipient: ben.id, forwarded: false, media_w: null });
  expect(first!.new.created_at).toMatch(/^\d{4}-\d\d-\d\dT[\d:.]+\+00:00$/);
  expect(update!.old).toEqual({ id: first!.new.id });
  expect(removal!.old).toEqual({ id: first!.new.id });
  // The third person learns no more than that something was deleted.
  expect(heard.get(cleo)!.map((event) => [event.eventType, event.new, event.old])).toEqual([
    ['DELETE', {}, { id: first!.new.id }],
  ]);
});

test('a token that runs out, or is forged, ends private events until the next one', async () => {
  const client = host.client();
  await client.realtime.setAuth(await tokenOf(host, ben.id, '2s'));
  const bodies: unknown[] = [];
  const channel = client.channel('short');
  const wish = { event: 'INSERT', schema: 'public', table: 'direct_messages' } as const;
  await joined(channel.on('postgres_changes', wish, (event) => bodies.push(event.new.body)));
  await write(anna, ben, 'in time');
  await vi.waitFor(() => expect(bodies).toEqual(['in time']));
  await pause(2000);
  await write(anna, ben, 'too late');
  await client.realtime.setAuth('forged');
  await write(anna, ben, 'forged');
  await pause(100);
  await client.realtime.setAuth(await tokenOf(host, ben.id));
  await pause(100);
  await write(anna, ben, 'again');
  await vi.waitFor(() => expect(bodies.at(-1)).toBe('again'));
  expect(bodies).toEqual(['in time', 'again']);

  const stranger = host.client();
  await stranger.realtime.setAuth('forged');
  await expect(joined(stranger.channel('x'))).rejects.toThrow();
});

// This version of the client keeps the earlier cards of one who tracks again; the newest is the last.
test('presence: who is there, who came, who left', async () => {
  const open = (member: TestMember) =>
    member.client.channel('online-members', { config: { presence: { key: member.id } } });
  const [first, second] = [open(anna), open(ben)];
  const present = (channel: RealtimeChannel) =>
    Object.fromEntries(
      Object.entries(channel.presenceState<{ name: string }>()).map(([key, cards]) => [
        key,
        cards.at(-1)!.name,
      ]),
    );
  await joined(first.on('presence', { event: 'sync' }, () => {}));
  await first.track({ name: 'Anna' });
  await joined(second.on('presence', { event: 'sync' }, () => {}));
  await vi.waitFor(() => expect(present(second)).toEqual({ [anna.id]: 'Anna' }));
  await second.track({ name: 'Ben' });
  await first.track({ name: 'Anna B.' });
  const both = { [anna.id]: 'Anna B.', [ben.id]: 'Ben' };
  await vi.waitFor(() => expect(present(first)).toEqual(both));
  await vi.waitFor(() => expect(present(second)).toEqual(both));
  await ben.client.removeChannel(second);
  await vi.waitFor(() => expect(present(first)).toEqual({ [anna.id]: 'Anna B.' }));
});

test('broadcast: to the others of the topic, to oneself only when asked, also without a socket', async () => {
  const heard: string[] = [];
  const listen = (member: TestMember, config: object) => {
    const channel = member.client.channel('typing-church', { config });
    channel.on('broadcast', { event: 'typing' }, ({ payload }) =>
      heard.push(`${member === anna ? 'a' : 'b'} ${payload.name}`),
    );
    return joined(channel);
  };
  const sender = await listen(anna, { broadcast: { ack: true } });
  const echoing = await listen(ben, { broadcast: { self: true } });
  expect(await sender.send({ type: 'broadcast', event: 'typing', payload: { name: 'Añna' } })).toBe('ok');
  await vi.waitFor(() => expect(heard).toEqual(['b Añna']));
  await echoing.send({ type: 'broadcast', event: 'typing', payload: { name: 'Ben' } });
  await vi.waitFor(() => expect(heard.slice(1).sort()).toEqual(['a Ben', 'b Ben']));

  const outside = cleo.client.channel('typing-church');
  expect(await outside.httpSend('typing', { name: 'Cleo' })).toEqual({ success: true });
  expect(await outside.send({ type: 'broadcast', event: 'typing', payload: { name: 'C.' } })).toBe('ok');
  await vi.waitFor(() => expect(heard.slice(3).sort()).toEqual(['a C.', 'a Cleo', 'b C.', 'b Cleo']));
});

test('who types in a private conversation is known to the two alone, until one blocks the other', async () => {
  const heard: string[] = [];
  const outside: string[] = [];
  const topic = `typing-dm-${[anna.id, ben.id].sort().join('-')}`;
  const open = ({ client }: Pick<TestMember, 'client'>, isPrivate = true) =>
    client
      .channel(topic, { config: { private: isPrivate } })
      .on('broadcast', { event: 'typing' }, ({ payload }) =>
        (isPrivate ? heard : outside).push(payload.name),
      );
  const say = (channel: RealtimeChannel, name: string) =>
    channel.send({ type: 'broadcast', event: 'typing', payload: { name } });

  const [hers, his] = [await joined(open(anna)), await joined(open(ben))];
  await say(hers, 'Anna');
  await vi.waitFor(() => expect(heard).toEqual(['Anna']));

  await expect(joined(open(cleo))).rejects.toThrow('permissions');
  await expect(joined(open({ client: host.client() }))).rejects.toThrow('permissions');
  await cleo.client.removeAllChannels();
  // A public channel of the same name is another room.
  const beside = await joined(open(cleo, false));
  expect(await beside.httpSend('typing', { name: 'Cleo' })).toEqual({ success: true });
  await say(hers, 'Anna again');
  await vi.waitFor(() => expect([heard, outside]).toEqual([['Anna', 'Anna again'], ['Cleo']]));

  await anna.client.from('blocks').insert({ blocked: ben.id });
  await ben.client.removeChannel(his);
  await expect(joined(open(ben))).rejects.toThrow('permissions');
});

import { randomUUID } from 'node:crypto';
import type { RealtimeChannel } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { joined, type Member, openPlace, type Place } from './place.ts';

let place: Place;
let anna: Member;
let ben: Member;
let cleo: Member;
/** Rooms of its own: nobody else's phone hears of these members. */
const room = randomUUID();

beforeAll(async () => {
  place = await openPlace();
  [anna, ben, cleo] = [await place.member(), await place.member(), await place.member()];
});
afterAll(() => place?.close());

const soon = (check: () => void) => vi.waitFor(check, { timeout: 10_000 });

test('row events reach those who may read the row: once, in order, whole', async () => {
  const group_id = (await anna.client.rpc('create_group2', { gname: 'Two', people: [ben.id] }))
    .data as string;
  const sent = new Set<unknown>();
  const write = async (from: Member, body: string) => {
    const row = { group_id, kind: 'text', body };
    const { data, error } = await from.client.from('chat_group_messages').insert(row).select('id').single();
    expect(error).toBeNull();
    sent.add(data!.id);
  };
  const heard = new Map<Member, { eventType: string; new: Record<string, unknown>; old: object }[]>();
  // Everybody hears that something was deleted, also what real members delete meanwhile.
  const isOurs = (old: { id?: unknown }) => old.id === undefined || sent.has(old.id);
  for (const member of [anna, ben, cleo]) {
    heard.set(member, []);
    const channel = member.client.channel(`all-${member.id}`);
    channel.on(
      'postgres_changes',
      { event: '*', schema: 'public', table: 'chat_group_messages' },
      (event) => {
        if (isOurs(event.old)) heard.get(member)!.push(event);
      },
    );
    await joined(channel);
  }
  const filtered: unknown[] = [];
  const byAnna = {
    event: 'INSERT',
    schema: 'public',
    table: 'chat_group_messages',
    filter: `sender=eq.${anna.id}`,
  };
  const hers = ben.client
    .channel('hers')
    .on('postgres_changes', byAnna as never, (event) => filtered.push(event));
  await joined(hers);

  for (const body of ['one', 'two', 'three']) await write(anna, body);
  await write(ben, 'four');
  const ours = () => place.server.from('chat_group_messages');
  await ours().update({ seconds: 1 }).eq('group_id', group_id).eq('body', 'one');
  await ours().delete().eq('group_id', group_id).eq('body', 'one');
  await write(anna, 'last');
  await soon(() => expect(heard.get(ben)!.at(-1)!.new.body).toBe('last'));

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
  expect(first!.new).toMatchObject({ sender: anna.id, group_id, media_w: null });
  expect(first!.new.created_at).toMatch(/^\d{4}-\d\d-\d\dT[\d:.]+\+00:00$/);
  expect(update!.old).toEqual({ id: first!.new.id });
  expect(removal!.old).toEqual({ id: first!.new.id });
  // The third person learns no more than that something was deleted.
  expect(heard.get(cleo)!.map((event) => [event.eventType, event.new, event.old])).toEqual([
    ['DELETE', {}, { id: first!.new.id }],
  ]);
});

test('what the database tells on a channel: once, in order, whole, and nobody else can speak there', async () => {
  interface Told {
    table: string;
    type: string;
    rows: Record<string, unknown>[];
  }
  const open = ({ client }: Pick<Member, 'client'>, topic: string) =>
    client.channel(topic, { config: { private: true } });
  const listen = async (member: Member) => {
    const heard: Told[] = [];
    const channel = open(member, `member-${member.id}`);
    // Every event: also one that should not be there.
    channel.on('broadcast', { event: '*' }, ({ payload }) => heard.push(payload as Told));
    return { heard, channel: await joined(channel) };
  };
  const [hers, his] = [await listen(anna), await listen(ben)];
  const guest = { client: place.client() };
  for (const topic of ['church-chat', 'church-reactions', 'guests']) await joined(open(guest, topic));
  await joined(open(anna, 'members'));
  for (const topic of ['members', `member-${anna.id}`]) {
    await expect(joined(open(guest, topic))).rejects.toThrow('permissions');
  }
  await expect(joined(open(cleo, `member-${anna.id}`))).rejects.toThrow('permissions');
  await cleo.client.removeAllChannels();

  await his.channel.send({ type: 'broadcast', event: 'changed', payload: { forged: true } });
  const also = place.client();
  await also.auth.signInWithPassword(ben);
  await joined(open({ client: also }, `member-${ben.id}`)).then((channel) =>
    channel.send({ type: 'broadcast', event: 'changed', payload: { forged: true } }),
  );

  const messages = () => anna.client.from('direct_messages');
  for (const body of ['one', 'two', 'three']) {
    expect((await messages().insert({ recipient: ben.id, kind: 'text', body })).error).toBeNull();
  }
  const readAt = new Date().toISOString();
  await ben.client.from('direct_messages').update({ read_at: readAt }).eq('sender', anna.id);
  await messages().delete().eq('body', 'one');
  await soon(() => expect(his.heard.at(-1)!.type).toBe('DELETE'));

  const short = his.heard.map(({ type, rows }) => `${type} ${rows.map(({ body }) => body).sort()}`);
  expect(short).toEqual(['INSERT one', 'INSERT two', 'INSERT three', 'UPDATE one,three,two', 'DELETE ']);
  const [first, , , , removal] = his.heard;
  const { data } = await messages().select().eq('body', 'two').single();
  expect(his.heard[1]!.rows).toEqual([{ ...data, read_at: null }]);
  expect(removal!.rows).toEqual([{ id: first!.rows[0]!.id }]);
  const without = ({ table, type, rows }: Told) => ({ table, type, rows });
  await soon(() => expect(hers.heard.map(without)).toEqual(his.heard.map(without)));
});

test('broadcast: to the others of the topic, to oneself only when asked, also without a socket', async () => {
  const heard: string[] = [];
  const listen = (member: Member, config: object) => {
    const channel = member.client.channel(`typing-${room}`, { config });
    channel.on('broadcast', { event: 'typing' }, ({ payload }) =>
      heard.push(`${member === anna ? 'a' : 'b'} ${payload.name}`),
    );
    return joined(channel);
  };
  const sender = await listen(anna, { broadcast: { ack: true } });
  const echoing = await listen(ben, { broadcast: { self: true } });
  expect(await sender.send({ type: 'broadcast', event: 'typing', payload: { name: 'Añna' } })).toBe('ok');
  await soon(() => expect(heard).toEqual(['b Añna']));
  await echoing.send({ type: 'broadcast', event: 'typing', payload: { name: 'Ben' } });
  await soon(() => expect(heard.slice(1).sort()).toEqual(['a Ben', 'b Ben']));

  const outside = cleo.client.channel(`typing-${room}`);
  expect(await outside.httpSend('typing', { name: 'Cleo' })).toEqual({ success: true });
  expect(await outside.send({ type: 'broadcast', event: 'typing', payload: { name: 'C.' } })).toBe('ok');
  await soon(() => expect(heard.slice(3).sort()).toEqual(['a C.', 'a Cleo', 'b C.', 'b Cleo']));
});

test('who types in a private conversation is known to the two alone, until one blocks the other', async () => {
  const heard: string[] = [];
  const outside: string[] = [];
  const topic = `typing-dm-${[anna.id, ben.id].sort().join('-')}`;
  const open = ({ client }: Pick<Member, 'client'>, isPrivate = true) =>
    client
      .channel(topic, { config: { private: isPrivate } })
      .on('broadcast', { event: 'typing' }, ({ payload }) =>
        (isPrivate ? heard : outside).push(payload.name),
      );
  const say = (channel: RealtimeChannel, name: string) =>
    channel.send({ type: 'broadcast', event: 'typing', payload: { name } });

  const [hers, his] = [await joined(open(anna)), await joined(open(ben))];
  await say(hers, 'Anna');
  await soon(() => expect(heard).toEqual(['Anna']));

  await expect(joined(open(cleo))).rejects.toThrow('permissions');
  await expect(joined(open({ client: place.client() }))).rejects.toThrow('permissions');
  await cleo.client.removeAllChannels();
  // A public channel of the same name is another room.
  const beside = await joined(open(cleo, false));
  expect(await beside.httpSend('typing', { name: 'Cleo' })).toEqual({ success: true });
  await say(hers, 'Anna again');
  await soon(() => expect([heard, outside]).toEqual([['Anna', 'Anna again'], ['Cleo']]));

  await anna.client.from('blocks').insert({ blocked: ben.id });
  await ben.client.removeChannel(his);
  await expect(joined(open(ben))).rejects.toThrow('permissions');
});

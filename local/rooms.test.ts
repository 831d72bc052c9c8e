import { RoomServiceClient } from 'livekit-server-sdk';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import type { FromPhone, FromRoom, Seat } from '../src/platform/room/wire.ts';
import { contextOf } from '../supabase/functions/_shared/serve.ts';
import { roomsOf } from '../supabase/functions/meeting/rooms.ts';
import { roomSettings } from './rooms.ts';
import { type TestHost, testHost } from './testHost.ts';

let host: TestHost;
let orders: ReturnType<typeof roomsOf>;
beforeAll(async () => {
  host = await testHost();
  const settings: Record<string, string> = roomSettings(host);
  orders = roomsOf(contextOf(new Request(host.url), (name) => settings[name], '', 60));
});
afterAll(() => host?.close());

/** A phone without pictures and sound: what it heard, by kind. */
function phone(first: FromPhone) {
  const socket = new WebSocket(`${host.url.replace('http', 'ws')}/rooms`);
  const heard: FromRoom[] = [];
  socket.on('message', (text) => heard.push(JSON.parse(String(text))));
  const closed = new Promise((resolve) => socket.on('close', resolve));
  const send = (message: FromPhone) => socket.send(JSON.stringify(message));
  socket.on('open', () => send(first));
  const all = <Kind extends string>(kind: Kind) =>
    heard.filter((one): one is Extract<FromRoom, Record<Kind, unknown>> => kind in one);
  const last = <Kind extends string>(kind: Kind) => all(kind).at(-1);
  return {
    send,
    closed,
    all,
    last,
    drop: () => socket.terminate(),
    /** Its network is gone, which closes nothing. */
    freeze: () => socket.pause(),
    people: () =>
      last('people')?.people.map(({ name, media }: Seat) => `${name}${media.mic ? ' speaks' : ''}`),
  };
}

async function enter(room: string, name: string, watches = false) {
  const { token } = await orders.enter(
    room,
    { identity: name, name, about: { role: 'member' }, watches },
    60,
  );
  const entered = phone({ join: token });
  // Of two who come at once, either may be the first.
  await expect.poll(() => entered.last('welcome')).toBeDefined();
  return entered;
}

const ON = { mic: true, cam: true, screen: false };

test('those in a room know of each other, and the server mutes, removes and closes', async () => {
  const ann = await enter('r', 'Ann');
  const ben = await enter('r', 'Ben');
  const tom = await enter('r', 'Tom', true);
  await expect.poll(ann.people).toEqual(['Ann', 'Ben', 'Tom']);
  ben.send({ media: ON });
  tom.send({ media: ON });
  await expect.poll(ann.people).toEqual(['Ann', 'Ben speaks', 'Tom']);

  tom.send({ topic: 'hand', data: { up: true } });
  await expect.poll(() => ann.last('topic')).toMatchObject({ topic: 'hand', data: { up: true } });
  const to = ann.last('people')!.people[1]!.session;
  ann.send({ to, signal: { offer: 'x' } });
  await expect.poll(() => ben.last('signal')).toMatchObject({ signal: { offer: 'x' } });
  expect(tom.last('signal')).toBeUndefined();

  await orders.muteOthers('r', 'Ann');
  await expect.poll(() => ben.last('mute')).toMatchObject({ mute: 'mic' });
  expect(ann.last('mute')).toBeUndefined();
  await orders.remove('r', 'Tom');
  await orders.remove('r', 'Tom');
  await expect.poll(() => tom.last('end')).toEqual({ end: 'removed' });
  await expect.poll(ann.people).toEqual(['Ann', 'Ben']);
  await orders.close('r');
  await orders.close('r');
  await expect.poll(() => ben.last('end')).toEqual({ end: 'deleted' });
});

test('a lost phone keeps its place and takes it up again; a second phone takes it over', async () => {
  const ann = await enter('s', 'Ann');
  const ben = await enter('s', 'Ben');
  await expect.poll(ann.people).toEqual(['Ann', 'Ben']);
  const { welcome, key } = ben.last('welcome')!;
  ben.drop();
  const again = phone({ back: key });
  await expect.poll(() => again.last('welcome')?.welcome).toBe(welcome);
  expect(ann.people()).toEqual(['Ann', 'Ben']);

  await enter('s', 'Ben');
  await expect.poll(() => again.last('end')).toEqual({ end: 'other' });
  await expect.poll(ann.people).toEqual(['Ann', 'Ben']);
  await orders.close('s');
});

test('a phone whose network is gone without a word leaves the room after a while', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  try {
    const ann = await enter('w', 'Ann');
    const ben = await enter('w', 'Ben');
    await expect.poll(ann.people).toEqual(['Ann', 'Ben']);
    ben.freeze();
    for (let ping = 0; ping < 12; ping += 1) {
      // Twice for each time that she is asked, so that her answer is there before the next.
      if (ping % 2 === 0) vi.advanceTimersByTime(10_000);
      ann.send({ ping });
      await expect.poll(() => ann.last('pong')?.pong).toBe(ping);
    }
    await expect.poll(ann.people).toEqual(['Ann']);
    await orders.close('w');
  } finally {
    vi.useRealTimers();
  }
});

test('nobody comes in without a pass, and a pass opens no closed room and gives no orders', async () => {
  const { token } = await orders.enter('t', { identity: 'Ann', name: 'Ann', about: { role: 'member' } }, 60);
  await orders.close('t');
  for (const join of [token, 'x.y.z', host.keys.publishable]) {
    const refused = phone({ join });
    await refused.closed;
    expect(refused.last('welcome')).toBeUndefined();
  }
  const { LIVEKIT_URL } = roomSettings(host);
  const thief = new RoomServiceClient(LIVEKIT_URL, 'local', 'a guess');
  await expect(thief.createRoom({ name: 'u' })).rejects.toMatchObject({ status: 401 });
});

test('nothing that was said while a connection was lost is missed or heard twice', async () => {
  const ann = await enter('v', 'Ann');
  const ben = await enter('v', 'Ben');
  await expect.poll(ann.people).toEqual(['Ann', 'Ben']);
  ben.send({ media: ON });
  await expect.poll(ann.people).toEqual(['Ann', 'Ben speaks']);
  const line = (n: number) => ({ topic: 'chat', data: `line ${n}` });
  ann.send({ ...line(1), n: 1 });
  await expect.poll(() => ben.last('topic')).toMatchObject({ ...line(1), n: 1 });
  const { key } = ben.last('welcome')!;
  ben.drop();
  ann.send({ ...line(2), n: 2 });
  await orders.muteOthers('v', 'Ann');
  const back = phone({ back: key, heard: 1 });
  await expect.poll(() => back.last('topic')).toMatchObject({ ...line(2), n: 2 });
  await expect.poll(() => back.last('mute')).toMatchObject({ mute: 'mic' });

  // Whether a message arrived is unknown to the one whose connection dropped after it: it is said again.
  const mine = ann.last('welcome')!.key;
  ann.drop();
  const again = phone({ back: mine, heard: 0 });
  await expect.poll(() => again.last('welcome')).toMatchObject({ heard: 2 });
  again.send({ ...line(2), n: 2 });
  again.send({ ...line(3), n: 3 });
  await expect.poll(() => back.last('topic')).toMatchObject(line(3));
  expect(back.all('topic').map(({ data }) => data)).toEqual(['line 2', 'line 3']);
  await orders.close('v');
});

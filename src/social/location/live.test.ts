import { createClient } from '@supabase/supabase-js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import type { Backend } from '#/core/backend';
import { kv } from '#/core/kv';
import type { Position } from '#/platform/location';
import { locationText } from '#/social/bodies';
import { liveKeeper } from '#/social/location/live';
import { isRunning, type LiveRow, later } from '#/social/location/useLive';
import { testHost } from '../../../local/testHost.ts';
import { testMember } from '../../../local/testMember.ts';

const START = Date.parse('2026-03-01T10:00:00Z');
const here: Position = { latitude: 0.33, longitude: 32.57, accuracy: 8 };

/** A phone without background work: the share is followed while the app is open. */
const phone = () => {
  let move: (position: Position) => void = () => {};
  const unwatch = vi.fn();
  return {
    hasLocation: () => true,
    startLocationTask: vi.fn(async () => false),
    stopLocationTask: vi.fn(async () => {}),
    watch: (fn: typeof move) => {
      move = fn;
      return unwatch;
    },
    move: (latitude: number) => move({ ...here, latitude }),
    unwatch,
  };
};

const kept = new Map<string, string>();
beforeEach(() => {
  kept.clear();
  vi.spyOn(kv, 'getText').mockImplementation(async (key) => kept.get(key) ?? null);
  vi.spyOn(kv, 'setText').mockImplementation(async (key, text) => void kept.set(key, text));
  vi.spyOn(kv, 'remove').mockImplementation(async (key) => void kept.delete(key));
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** The client library over a network that can fail; `log` holds what reached the backend. */
function backend() {
  const log: string[] = [];
  const net = { up: true, log };
  let rows = 0;
  const client = createClient('http://backend.test', 'key', {
    accessToken: async () => 'token',
    realtime: { transport: WebSocket as never },
    global: {
      fetch: async (url, init) => {
        if (!net.up) throw new TypeError('fetch failed');
        const { stopped_at, ends_at, lat } = JSON.parse(String(init?.body));
        if (init?.method === 'POST') {
          log.push(`start ${++rows} until ${ends_at.slice(11, 19)}`);
          return Response.json({ id: `row${rows}` });
        }
        const id = /id=eq\.(\w+)/.exec(String(url))![1]!;
        log.push(stopped_at ? `stop ${id} at ${stopped_at.slice(11, 19)}` : `move ${id} to ${lat}`);
        return Response.json([{ id }]);
      },
    },
  }) as unknown as Backend;
  return { net, client: () => client };
}

test('a share moves with the phone and ends by itself; a new one ends the one before', async () => {
  vi.useFakeTimers({ now: START });
  const { net, client } = backend();
  const device = phone();
  const keeper = liveKeeper(client, device);
  await keeper.startLive(60, here);
  await keeper.startLive(15, here);
  expect(keeper.mine.get()).toEqual({ id: 'row2', ends: '2026-03-01T10:15:00.000Z' });
  device.move(0.34);
  await vi.advanceTimersByTimeAsync(901_999);
  expect(keeper.mine.get()).not.toBeNull();
  await vi.advanceTimersByTimeAsync(1);
  expect(keeper.mine.get()).toBeNull();
  expect(net.log).toEqual([
    'start 1 until 11:00:00',
    'stop row1 at 10:00:00',
    'start 2 until 10:15:00',
    'move row2 to 0.34',
    'stop row2 at 10:15:02',
  ]);
  expect(device.unwatch).toHaveBeenCalledTimes(2);
  await keeper.pushPos(here);
  expect(net.log).toHaveLength(5);
});

test('a share that was called off before it stood is ended, and the next start waits for that', async () => {
  vi.useFakeTimers({ now: START });
  const { net, client } = backend();
  const keeper = liveKeeper(client, phone());
  const calledOff = keeper.startLive(60, here, () => net.log.length === 0);
  expect(await Promise.all([calledOff, keeper.startLive(15, here)])).toEqual([null, 'row2']);
  expect(keeper.mine.get()?.id).toBe('row2');
  expect(net.log).toEqual(['start 1 until 11:00:00', 'stop row1 at 10:00:00', 'start 2 until 10:15:00']);
});

test('a stop that found no network is told later, also by the next run of the app', async () => {
  vi.useFakeTimers({ now: START });
  const { net, client } = backend();
  const keeper = liveKeeper(client, phone());
  await keeper.startLive(60, here);
  net.up = false;
  await keeper.stopLive();
  expect(keeper.mine.get()).toBeNull();

  vi.clearAllTimers();
  vi.setSystemTime(START + 600_000);
  const next = liveKeeper(client, phone());
  await vi.advanceTimersByTimeAsync(4000);
  net.up = true;
  expect(net.log).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(2000);
  expect(net.log[1]).toBe('stop row1 at 10:00:00');
  await vi.advanceTimersByTimeAsync(3_600_000);
  await next.stopLive();
  expect(net.log).toHaveLength(2);
});

test.each([
  ['inside its time it goes on, moves, and still ends', 30, true],
  ['after its end it is only stopped', 61, false],
])('a share found at the start of the app: %s', async (_, minutes, goesOn) => {
  vi.useFakeTimers({ now: START });
  const { net, client } = backend();
  await liveKeeper(client, phone()).startLive(60, here);
  vi.clearAllTimers();
  vi.setSystemTime(START + minutes * 60_000);

  const device = phone();
  const keeper = liveKeeper(client, device);
  await vi.advanceTimersByTimeAsync(0);
  expect(keeper.mine.get() !== null).toBe(goesOn);
  device.move(0.34);
  await vi.advanceTimersByTimeAsync(0);
  expect(net.log[1]).toMatch(goesOn ? 'move row1 to 0.34' : /^stop row1/);
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(keeper.mine.get()).toBeNull();
  expect(net.log.at(-1)).toMatch(/^stop row1/);
});

test('without the location service no share starts', async () => {
  const { net, client } = backend();
  const keeper = liveKeeper(client, { ...phone(), hasLocation: () => false });
  await expect(keeper.startLive(15, here)).rejects.toThrow('Location is not available on this phone.');
  expect(net.log).toEqual([]);
});

test('answers and live changes that overtake each other leave the latest state', () => {
  const row = (updated: string, stopped_at: string | null = null): LiveRow => ({
    id: 'a',
    lat: 0,
    lng: 0,
    accuracy: null,
    ends_at: '2026-03-01T11:00:00Z',
    updated_at: updated,
    stopped_at,
  });
  const old = row('2026-03-01T10:00:00+00:00');
  const moved = row('2026-03-01T10:01:00Z');
  const stopped = row('2026-03-01T10:00:00Z', '2026-03-01T10:02:00Z');
  expect(later(moved, old)).toBe(moved);
  expect(later(old, moved)).toBe(moved);
  expect(later(stopped, moved)).toBe(stopped);
  expect(later(moved, stopped)).toBe(stopped);
  expect([moved, stopped].map((each) => isRunning(each, START))).toEqual([true, false]);
  expect(isRunning(moved, START + 3_600_000)).toBe(false);
});

test('only those who were sent a share follow it, until one blocks the other', async () => {
  const host = await testHost();
  try {
    const [ann, ben, cat] = await Promise.all([testMember(host), testMember(host), testMember(host)]);
    const device = phone();
    const keeper = liveKeeper(() => ann.client as unknown as Backend, device);
    const id = await keeper.startLive(15, here);
    const sees = async ({ client }: typeof ann) => {
      const { data, error } = await client.from('live_locations').select('lat, stopped_at').eq('id', id);
      if (error) throw error;
      return data[0] ?? null;
    };
    expect([await sees(ben), await sees(cat)]).toEqual([null, null]);

    const body = locationText({ title: 'Live location', lat: 0.33, lng: 32.57, liveId: id });
    const sent = await ann.client.from('direct_messages').insert({ recipient: ben.id, kind: 'text', body });
    expect(sent.error).toBeNull();
    device.move(0.34);
    await vi.waitFor(async () => expect(await sees(ben)).toEqual({ lat: 0.34, stopped_at: null }), 10_000);
    expect(await sees(cat)).toBeNull();

    await ann.client.from('blocks').insert({ blocked: ben.id });
    expect(await sees(ben)).toBeNull();
    await ann.client.from('blocks').delete().eq('blocked', ben.id);
    await keeper.stopLive();
    expect(await sees(ben)).toEqual({ lat: 0.34, stopped_at: expect.any(String) });
  } finally {
    await host.close();
  }
  // The backend may have to be prepared first.
}, 60_000);

test('a member who signs out ends the share while it may still be told', async () => {
  const { net, client } = backend();
  const keeper = liveKeeper(client, phone());
  await keeper.startLive(60, here);
  await keeper.leave('theirs');
  expect(net.log.at(-1)).toMatch(/^stop row1/);
});

test('a share that one window of a browser has begun can be stopped in each, and then ends in all', async () => {
  const { net, client } = backend();
  const [first, device] = [phone(), phone()];
  const [old, other] = [liveKeeper(client, first), liveKeeper(client, device)];
  await old.comeBack();
  await other.startLive(60, here);
  await old.comeBack();
  expect(old.mine.get()).toEqual(other.mine.get());
  // The window that has begun it may be closed.
  first.move(0.34);
  await vi.waitFor(() => expect(net.log[1]).toBe('move row1 to 0.34'));
  await old.stopLive();
  expect(net.log[2]).toMatch(/^stop row1/);
  await other.comeBack();
  expect(other.mine.get()).toBeNull();
  expect(device.unwatch).toHaveBeenCalled();

  await other.startLive(60, here);
  await old.leave('theirs');
  expect(net.log.at(-1)).toMatch(/^stop row2/);
  await old.startLive(15, here);
  // The window that slept hears of the sign-out when the next member shares already.
  await other.forget();
  await old.comeBack();
  expect(old.mine.get()?.id).toBe('row3');
  // A window that stays in front hears of a stop with the phone's next position.
  await other.stopLive();
  first.move(0.35);
  await vi.waitFor(() => expect(old.mine.get()).toBeNull());
});

test('on a full phone a share goes on when the member comes back, and once stopped it stays so', async () => {
  const { net, client } = backend();
  const keeper = liveKeeper(client, phone());
  const full = () => vi.spyOn(kv, 'setText').mockImplementation(async () => {});
  await keeper.startLive(60, here);
  await keeper.stopLive();
  const room = full();
  await keeper.startLive(60, here);
  await keeper.comeBack();
  expect(keeper.mine.get()?.id).toBe('row2');
  room.mockImplementation(async (key, text) => void kept.set(key, text));
  await keeper.startLive(60, here);
  full();
  await keeper.stopLive();
  await keeper.comeBack();
  expect(keeper.mine.get()).toBeNull();
  expect(net.log.at(-1)).toMatch(/^stop row3/);
});

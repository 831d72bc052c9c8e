// @vitest-environment happy-dom
import { createClient } from '@supabase/supabase-js';
import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import type { Read } from '#/core/kv';
import { store } from '#/platform/kv';
import { insertOnce, sendRow, usePending } from '#/social/outbox/outbox';
import {
  createOutbox,
  type OutboxItem,
  type Sender,
  type StoredRow,
  type Verdict,
} from '#/social/outbox/queue';
import { chance } from '../../../tests/chance';

/** A backend that stores each row id once, and a phone whose storage outlives the outbox. */
function world(random: () => number = () => 1) {
  const stored: { sender: string; row: StoredRow }[] = [];
  const state = { session: null as Sender | null, kept: null as string | null, online: true, dead: false };
  const insert = async (item: OutboxItem, sender: Sender): Promise<Verdict> => {
    const luck = random();
    if (state.dead) return new Promise(() => {});
    if (!state.online || luck < 0.2) return { state: 'later' };
    const known = stored.find(({ row }) => row.id === item.row.id);
    const data = known?.row ?? ({ ...item.row, created_at: 'now' } as StoredRow);
    if (!known) stored.push({ sender: sender.id, row: data });
    if (luck < 0.35) return { state: 'later' }; // Stored, but the answer was lost.
    if (luck < 0.4) throw new Error('the connection broke in the middle');
    return { state: 'stored', data };
  };
  const start = () =>
    createOutbox({
      sender: async () => state.session,
      insert,
      announce: () => {},
      read: async (): Promise<Read<OutboxItem[]>> =>
        state.kept ? { state: 'read', value: JSON.parse(state.kept) } : { state: 'absent' },
      write: async (next) => {
        state.kept = JSON.stringify(next(state.kept ? JSON.parse(state.kept) : []));
      },
    });
  return { stored, state, start };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([1, 7, 42])(
  '200 messages of two members on one bad network arrive once, in order, from the right one (seed %i)',
  async (seed) => {
    const next = chance(seed);
    const random = () => next(1000) / 1000;
    const { stored, state, start } = world(random);
    let outbox = start();
    const members = ['ann', 'ben'];
    for (let turn = 0; turn < 10; turn++) {
      const me = members[turn % 2]!;
      state.session = random() < 0.3 ? null : { id: me, token: me };
      state.online = random() < 0.5;
      for (let count = 0; count < 20; count++) {
        outbox.enqueue('church', 'messages', { body: `${me} ${turn * 20 + count}` }, me);
        if (random() < 0.2) await vi.advanceTimersByTimeAsync(3000 * random());
      }
      if (random() < 0.4) {
        // The app is closed and opened again; the old one's timers are gone with it.
        await vi.advanceTimersByTimeAsync(0);
        vi.clearAllTimers();
        outbox = start();
        await outbox.load();
      }
    }
    state.online = true;
    for (const me of members) {
      state.session = { id: me, token: me };
      outbox.plan(0);
      await vi.advanceTimersByTimeAsync(4000 * 400);
    }
    for (const me of members) {
      const bodies = stored.filter(({ sender }) => sender === me).map(({ row }) => row.body);
      const written = Array.from({ length: 200 }, (_, at) => at).filter(
        (at) => members[Math.floor(at / 20) % 2] === me,
      );
      expect(bodies).toEqual(written.map((at) => `${me} ${at}`));
    }
    expect(outbox.items.get()).toEqual([]);
  },
);

test('a refused message stays, marked, lets the others pass, and goes out again when asked', async () => {
  let refuse = true;
  const sent: unknown[] = [];
  const outbox = createOutbox({
    sender: async () => ({ id: 'ann', token: 't' }),
    insert: async (item) => {
      if (refuse && item.row.body === 'bad') return { state: 'refused', error: 'No.' };
      return { state: 'stored', data: { ...item.row, created_at: '' } as StoredRow };
    },
    announce: (item) => sent.push(item.row.body),
    read: async () => ({ state: 'absent' }),
    write: async () => {},
  });
  const bad = outbox.enqueue('dm:b', 'direct_messages', { body: 'bad' }, 'ann');
  outbox.enqueue('dm:b', 'direct_messages', { body: 'good' }, 'ann');
  await vi.advanceTimersByTimeAsync(3000);
  expect(sent).toEqual(['good']);
  expect(outbox.pendingFor('dm:b')).toMatchObject([
    { id: bad.tempId, body: 'bad', pending: true, failed: 'No.' },
  ]);
  refuse = false;
  outbox.retry(bad.tempId);
  await vi.advanceTimersByTimeAsync(100);
  expect(sent).toEqual(['good', 'bad']);
  expect(outbox.pendingFor('dm:b')).toEqual([]);
});

test('quick messages keep their order, and one still on its way goes out again after the app was closed', async () => {
  const { stored, state, start } = world();
  state.session = { id: 'ann', token: 'ann' };
  const bodies = () => stored.map(({ row }) => row.body);
  const outbox = start();
  await Promise.all(['one', 'two'].map((body) => outbox.send('dm:b', 'direct_messages', { body }, 'ann')));
  expect(bodies()).toEqual(['one', 'two']);

  state.dead = true;
  outbox.send('dm:b', 'direct_messages', { body: 'three' }, 'ann');
  await vi.advanceTimersByTimeAsync(3000);
  vi.clearAllTimers();
  state.dead = false;
  await start().load();
  await vi.advanceTimersByTimeAsync(3000);
  expect(bodies()).toEqual(['one', 'two', 'three']);
  expect(state.kept).toBe('[]');
});

test('two tabs of one browser keep each other’s messages', async () => {
  const { stored, state, start } = world();
  state.session = { id: 'ann', token: 'ann' };
  state.online = false;
  const tabs = [start(), start()];
  for (const [at, tab] of tabs.entries())
    await tab.send('dm:b', 'direct_messages', { body: `tab ${at}` }, 'ann');
  await vi.advanceTimersByTimeAsync(100);
  vi.clearAllTimers();
  state.online = true;
  await start().load();
  await vi.advanceTimersByTimeAsync(9000);
  expect(stored.map(({ row }) => row.body)).toEqual(['tab 0', 'tab 1']);
  expect(state.kept).toBe('[]');
});

test('what waits in a tab that was closed is sent by one that was open before, and by one alone', async () => {
  const { stored, state, start } = world();
  state.session = { id: 'ann', token: 'ann' };
  const before = [start(), start()];
  for (const tab of before) await tab.load();
  state.online = false;
  await start().send('dm:b', 'direct_messages', { body: 'from another tab' }, 'ann');
  vi.clearAllTimers();
  const comeBack = async () => {
    for (const tab of before) tab.plan(0);
    await vi.advanceTimersByTimeAsync(100);
  };
  state.online = true;
  // While it only sleeps, it sends its own.
  await comeBack();
  expect(stored).toEqual([]);
  state.online = false;
  state.kept = state.kept!.replace(/"run":"[^"]+"/, '"run":"closed"');
  await comeBack();
  expect(before.flatMap((tab) => tab.pendingFor('dm:b'))).toMatchObject([{ body: 'from another tab' }]);
  state.online = true;
  await vi.advanceTimersByTimeAsync(4000);
  expect(stored.map(({ row }) => row.body)).toEqual(['from another tab']);
  expect(state.kept).toBe('[]');
});

test('what was written in a tab that is closed by now goes out after what waited in this one before', async () => {
  const { stored, state, start } = world();
  state.session = { id: 'ann', token: 'ann' };
  state.online = false;
  const here = start();
  for (const [tab, body] of [
    [here, 'one'],
    [start(), 'two'],
  ] as const) {
    await tab.send('dm:b', 'direct_messages', { body }, 'ann');
    await vi.advanceTimersByTimeAsync(10);
  }
  vi.clearAllTimers();
  state.kept = state.kept!.replace(/"run":"[^"]+"/g, '"run":"closed"');
  here.plan(0);
  await vi.advanceTimersByTimeAsync(100);
  state.online = true;
  await vi.advanceTimersByTimeAsync(9000);
  expect(stored.map(({ row }) => row.body)).toEqual(['one', 'two']);
});

test('what could not be read is never written over', async () => {
  const write = vi.fn(async () => {});
  const outbox = createOutbox({
    sender: async () => null,
    insert: async () => ({ state: 'later' }),
    announce: () => {},
    read: async () => ({ state: 'unreadable' }),
    write,
  });
  outbox.enqueue('church', 'messages', { body: 'x' }, 'ann');
  await vi.advanceTimersByTimeAsync(5000);
  expect(write).not.toHaveBeenCalled();
  expect(outbox.pendingFor('church')).toHaveLength(1);
});

const never = (_: unknown, { signal }: RequestInit) =>
  new Promise((_, fail) => signal!.addEventListener('abort', () => fail(signal!.reason)));
test.each([
  ['never answers', never],
  ['answers with a page of its own', async () => new Response('<h1>Welcome</h1>')],
  ['answers with nothing', async () => new Response('')],
  [
    'knows the message, and then answers with nothing',
    async (_: unknown, { method }: RequestInit) =>
      method === 'POST' ? Response.json({ code: '23505' }, { status: 409 }) : new Response(''),
  ],
])('a network that %s is given up, and the message waits', async (_, answer) => {
  const client = createClient('http://dead.example', 'key', {
    global: { fetch: answer as typeof fetch },
    realtime: { transport: WebSocket as never },
  });
  const verdict = insertOnce(client, 'messages', { id: 'a' }, 'token');
  await vi.advanceTimersByTimeAsync(30_000);
  expect(await verdict).toEqual({ state: 'later' });
});

test('a message that waits says so when the phone can’t keep it', async () => {
  const lasts = vi.spyOn(store, 'lasts').mockReturnValue(true);
  const { result } = renderHook(() => usePending('church', 'ann'));
  const send = async (body: string) => {
    await act(() => sendRow('church', 'messages', { body }, 'ann'));
    return result.current.map(({ failed }) => failed);
  };
  expect(await send('one')).toEqual([undefined]);
  lasts.mockReturnValue(false);
  const unsafe = expect.stringContaining('only while the app stays open');
  expect(await send('two')).toEqual([unsafe, unsafe]);
});

// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

const world = vi.hoisted(() => ({
  read: async (_before?: string): Promise<unknown[]> => [],
  copy: null as unknown,
  kept: [] as unknown[],
  again: () => {},
}));
vi.mock('#/chat/rooms', () => ({ readMessages: (_: unknown, before?: string) => world.read(before) }));
vi.mock('#/core/listCache', () => ({
  readCache: async () => world.copy,
  writeCache: (_: string, rows: unknown) => void world.kept.push(rows),
}));
vi.mock('#/core/outbox', () => ({ usePending: () => [] }));
vi.mock('#/notices/catchUp', () => ({
  useCatchUp: (run: () => void) => {
    world.again = run;
  },
}));

import type { Room } from '#/chat/rooms';
import { useMessageList } from '#/chat/useMessageList';

const room: Room = { key: 'church', cache: 'church', table: 'messages', where: '', limit: 2 };
const row = (id: string, at: number) => ({ id, kind: 'text' as const, created_at: `2026-01-0${at}` });
const offline = async () => {
  throw new TypeError('Failed to fetch');
};

beforeEach(() => Object.assign(world, { copy: null, kept: [], read: async () => [] }));
afterEach(cleanup);

async function open(options: { since?: string } = {}) {
  const said: string[] = [];
  const hook = renderHook(() => useMessageList(room, 'me', { say: (text) => said.push(text), ...options }));
  await act(async () => {});
  const ids = () => hook.result.current.rows.map(({ id }) => id).join(' ');
  return { ...hook, said, ids, list: () => hook.result.current };
}

it('shows the copy without a network, keeps it, and reads the room once there is one', async () => {
  world.copy = [row('b', 2), row('a', 1)];
  world.read = offline;
  const { said, ids, list } = await open();
  expect([ids(), list().loading, world.kept]).toEqual(['b a', false, []]);
  expect(said).toEqual([expect.stringContaining('offline')]);

  world.read = async () => [row('c', 3), row('b', 2)];
  await act(async () => world.again());
  expect([ids(), said.at(-1)]).toEqual(['c b', '']);
  expect(world.kept).toHaveLength(1);
});

it('never replaces a copy that it could not read', async () => {
  world.read = offline;
  const { list } = await open();
  expect([list().loading, world.kept]).toEqual([false, []]);
});

it('never brings back a message that was deleted while it was read', async () => {
  const { list, ids } = await open();
  act(() => list().merge([row('b', 2), row('a', 1)]));
  act(() => list().drop('b'));
  act(() => list().merge([row('b', 2), row('a', 1)]));
  expect(ids()).toBe('a');
});

it('reads older pages up to the beginning, and lets go of them at the newest message', async () => {
  const all = [6, 5, 4, 3, 2, 1].map((at) => row(`m${at}`, at));
  const read = vi.fn(async (before = '2027') => all.filter((each) => each.created_at <= before).slice(0, 2));
  world.read = read;
  const { ids, list } = await open();
  for (let page = 0; page < 3; page++) await act(async () => list().older());
  expect(ids()).toBe('m6 m5 m4 m3 m2');
  for (let page = 0; page < 4; page++) await act(async () => list().older());
  expect(ids()).toBe('m6 m5 m4 m3 m2 m1');
  const asked = read.mock.calls.length;
  await act(async () => list().older());
  expect(read).toHaveBeenCalledTimes(asked);
  act(() => list().newest());
  expect(ids()).toBe('m6 m5');
  await act(async () => list().older());
  expect(ids()).toBe('m6 m5 m4');

  const cleared = await open({ since: '2026-01-05' });
  await act(async () => cleared.list().older());
  expect(cleared.ids()).toBe('m6 m5');
});

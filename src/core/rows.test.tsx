// @vitest-environment happy-dom
import { act, cleanup, configure, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { kv } from '#/core/kv';
import { changeRows, refreshRows, useRows } from '#/core/rows';
import { createStore } from '#/core/store';

const account = vi.hoisted(() => ({ me: null as unknown as ReturnType<typeof createStore<string>> }));
vi.mock('#/core/account', () => ({
  accountNow: () => ({ user: { id: account.me.get() } }),
  onAccount: () => () => {},
  useAccount: () => [{ user: { id: account.me.use() } }, true],
}));
const channel = vi.hoisted(() => ({ row: () => {}, status: (_: string) => {} }));
vi.mock('#/core/channel', () => ({
  useChannel: (_: string, __: unknown, row: () => void, status: () => void) => {
    Object.assign(channel, { row, status });
  },
}));
const leaving = vi.hoisted(() => ({ run: async () => {} }));
vi.mock('#/core/signOut', () => ({
  onSignOut: (run: () => Promise<void>) => {
    leaving.run = run;
  },
}));
account.me = createStore('ruth');
afterEach(cleanup);
// A busy machine needs more than the library's one second.
configure({ asyncUtilTimeout: 10_000 });

test('a member never sees the rows of another one, and a failure is not an empty list', async () => {
  let answer: () => Promise<string[]> = async () => ['of ruth'];
  const { result } = renderHook(() => useRows(['prayers'], () => answer(), { keep: true }));
  await waitFor(() => expect(result.current.data).toEqual(['of ruth']));
  answer = async () => {
    throw new Error('refused');
  };
  act(() => account.me.set('joan'));
  expect(result.current.data).toBeNull();
  await waitFor(() => expect(result.current.error).toBe('Something went wrong. Try again.'));
  expect(result.current.data).toBeNull();
  act(() => account.me.set('ruth'));
  expect(result.current.data).toEqual(['of ruth']);
});

test('live rows are read again when they change, together; a refused change is taken back', async () => {
  let reads = 0;
  const { result } = renderHook(() =>
    useRows(['events'], async () => [++reads], { live: [{ table: 'messages' }] }),
  );
  await waitFor(() => expect(result.current.data).toEqual([1]));
  act(() => channel.status('SUBSCRIBED'));
  for (let row = 0; row < 5; row++) channel.row();
  await waitFor(() => expect(result.current.data).toEqual([2]));
  expect(reads).toBe(2);

  let undo = () => {};
  act(() => {
    undo = changeRows<number[]>(['events'], (rows) => [...rows, 99]);
  });
  await waitFor(() => expect(result.current.data).toEqual([2, 99]));
  act(undo);
  await waitFor(() => expect(result.current.data).toEqual([3]));
  act(() => refreshRows(['events']));
  await waitFor(() => expect(result.current.data).toEqual([4]));
});

/** Rows whose reads are answered by hand, the oldest first. */
function answeredByHand(kind: string, options?: Parameters<typeof useRows>[2]) {
  const waiting: ((rows: string[] | Promise<never>) => void)[] = [];
  const read = () => new Promise<string[]>((resolve) => waiting.push(resolve));
  const hook = renderHook(({ of }) => useRows([kind, of], read, options), { initialProps: { of: 1 } });
  const shows = (rows: string[] | null) => waitFor(() => expect(hook.result.current.data).toEqual(rows));
  const answer = async (rows: string[]) => {
    await waitFor(() => expect(waiting).not.toHaveLength(0));
    await act(async () => waiting.shift()!(rows));
  };
  return { ...hook, key: [kind, 1] as const, waiting, shows, answer };
}

test('a change that is made while rows are read loses neither itself nor their answer', async () => {
  const { key, shows, answer } = answeredByHand('followers');
  const add = (name: string) => (names: string[]) => [...new Set([...names, name])];
  act(() => void changeRows(key, add('ruth'), []));
  await shows(['ruth']);
  await answer(['anna']);
  await shows(['anna', 'ruth']);

  act(() => refreshRows(key));
  act(() => void changeRows(key, add('joan')));
  await answer(['anna', 'ruth', 'moses']);
  await shows(['anna', 'ruth', 'moses', 'joan']);

  act(() => refreshRows(key));
  const takeBack = changeRows(key, add('peter'));
  await answer(['anna']);
  await shows(['anna', 'peter']);
  act(takeBack);
  await shows(['anna']);
});

test.each(['refreshRows', 'reload'])(
  '%s during the first read shows its rows, and reads once more',
  async (way) => {
    const { key, shows, answer, waiting, result } = answeredByHand(way);
    const again = way === 'reload' ? result.current.reload : () => refreshRows(key);
    act(again);
    act(again);
    await answer(['anna']);
    await shows(['anna']);
    await answer(['anna', 'ruth']);
    await shows(['anna', 'ruth']);
    expect(waiting).toEqual([]);
  },
);

test('a guest who pulls a list down asks for nothing that is kept for members', async () => {
  const { result, waiting } = answeredByHand('inbox', { when: false });
  await act(async () => result.current.reload());
  expect(waiting).toEqual([]);
});

test('rows that stay do so for another filter and after its failure, but not for another member', async () => {
  const { shows, answer, waiting, rerender, result } = answeredByHand('reports', { stays: true });
  await answer(['of this month']);
  await shows(['of this month']);
  rerender({ of: 2 });
  expect(result.current).toMatchObject({ data: ['of this month'], loading: true });
  await answer(['of this year']);
  await shows(['of this year']);
  rerender({ of: 3 });
  await act(async () => waiting.shift()!(Promise.reject(new Error('refused'))));
  await waitFor(() => expect(result.current.error).not.toBeNull());
  expect(result.current.data).toEqual(['of this year']);
  act(() => account.me.set('moses'));
  expect(result.current.data).toBeNull();
});

test('rows are read again as soon as others are listened for', async () => {
  let reads = 0;
  const { result, rerender } = renderHook(
    ({ filter }) => useRows(['groups'], async () => [++reads], { live: [{ table: 'messages', filter }] }),
    { initialProps: { filter: 'id=in.(a)' } },
  );
  await waitFor(() => expect(result.current.data).toEqual([1]));
  act(() => channel.status('SUBSCRIBED'));
  rerender({ filter: 'id=in.(a,b)' });
  act(() => channel.status('SUBSCRIBED'));
  await waitFor(() => expect(result.current.data).toEqual([2]));
});

test('a member who signs out leaves no copies on the phone; those of others stay', async () => {
  const copies = async () => (await kv.names()).filter((name) => name.startsWith('rows-v1:')).sort();
  for (const name of ['anna', 'annabel']) {
    act(() => account.me.set(name));
    const { result, unmount } = renderHook(() => useRows(['people'], async () => [name], { keep: true }));
    await waitFor(() => expect(result.current.data).toEqual([name]));
    unmount();
  }
  await waitFor(async () => expect(await copies()).toContain('rows-v1:["annabel","people"]'));
  act(() => account.me.set('anna'));
  await leaving.run();
  expect(await copies()).not.toContain('rows-v1:["anna","people"]');
  expect(await copies()).toContain('rows-v1:["annabel","people"]');
});

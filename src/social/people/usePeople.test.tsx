// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Rows } from '#/core/rows';
import type { Suggested } from '#/social/people/find';
import { usePeople } from '#/social/people/usePeople';

/** The backend, which answers when the test says so. */
const asked = vi.hoisted(
  () => new Map<string, { resolve(people: unknown): void; reject(why: Error): void }>(),
);
vi.mock('#/social/people/find', () => ({
  findPeople: (text: string) =>
    new Promise((resolve, reject) => {
      asked.set(text, { resolve, reject });
    }),
}));
vi.mock('#/core/account', () => ({
  accountNow: () => null,
  onAccount: () => () => {},
  useAccount: () => [null, true],
}));

const card = (name: string) => ({ id: name, name }) as Suggested;
const offered: Rows<Suggested[]> = {
  data: ['Ruth Akello', 'Joan'].map(card),
  error: null,
  loading: false,
  reload() {},
};

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  cleanup();
  asked.clear();
  vi.useRealTimers();
});

function search() {
  const hook = renderHook(({ text }) => usePeople(text, offered), { initialProps: { text: '' } });
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
  return {
    names: () => hook.result.current.data?.map(({ name }) => name) ?? null,
    state: () => hook.result.current,
    wait,
    async type(text: string) {
      hook.rerender({ text });
      await wait(0);
    },
    async answer(text: string, ...names: string[]) {
      asked.get(text)!.resolve(names.map(card));
      await wait(10);
    },
  };
}

test('one question a pause; an overtaken answer never shows, and fitting people stay meanwhile', async () => {
  const { names, state, type, wait, answer } = search();
  expect(names()).toEqual(['Ruth Akello', 'Joan']);
  await type('a');
  await type('ak');
  expect(names()).toEqual(['Ruth Akello']);
  await wait(300);
  expect([...asked.keys()]).toEqual(['ak']);

  await type('okello');
  await wait(300);
  await answer('ak', 'Akiiki');
  expect({ names: names(), loading: state().loading }).toEqual({ names: null, loading: true });
  await answer('okello', 'Ben Okello', 'Ann Okello');
  expect(names()).toEqual(['Ben Okello', 'Ann Okello']);
  await type('okello an');
  expect(names()).toEqual(['Ann Okello']);
  await type('');
  expect(names()).toEqual(['Ruth Akello', 'Joan']);
});

test('nobody found, and a failure that is no empty list', async () => {
  const { names, state, type, wait, answer } = search();
  await type('zz');
  await wait(300);
  await answer('zz');
  expect({ names: names(), error: state().error }).toEqual({ names: [], error: null });

  await type('joa');
  await wait(300);
  asked.get('joa')!.reject(new Error('refused'));
  await wait(10);
  expect({ names: names(), error: state().error }).toEqual({
    names: ['Joan'],
    error: 'Something went wrong. Try again.',
  });
  act(state().reload);
  await answer('joa', 'Joan', 'Joanna');
  expect({ names: names(), error: state().error }).toEqual({ names: ['Joan', 'Joanna'], error: null });
});

// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { createElement, type PropsWithChildren } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const shared = vi.hoisted(() => ({
  texts: new Map<string, string>(),
  account: null as object | null,
  listeners: [] as (() => void)[],
}));
vi.mock('#/platform/kv', () => ({
  store: {
    isShared: true,
    get: async (name: string) => shared.texts.get(name) ?? null,
    set: async (name: string, text: string) => void shared.texts.set(name, text),
    remove: async (name: string) => void shared.texts.delete(name),
  },
}));
vi.mock('#/core/account', () => ({
  accountKnown: () => true,
  accountNow: () => shared.account,
  onAccount: (run: () => void) => shared.listeners.push(run),
  useAccount: () => [shared.account, true],
}));

/** The browser's locks; those that windows hold until they close, the newest last. */
const held: string[] = [];
const locks = {
  async request(name: string, ...rest: unknown[]) {
    const run = rest.at(-1) as (lock: object | null) => unknown;
    const taken = held.includes(name);
    if (rest.length === 1 && name.startsWith('run ')) held.push(name);
    return run(taken ? null : {});
  },
};
Object.defineProperty(navigator, 'locks', { value: locks });

/** A window of the browser in which the conversation is open. */
async function openWindow() {
  vi.resetModules();
  const { useTyped } = await import('#/core/typed');
  const lock = held.at(-1)!;
  const hook = renderHook(() => useTyped('joan', true));
  const settle = () => act(() => vi.advanceTimersByTimeAsync(500));
  await settle();
  return {
    text: () => hook.result.current[0],
    async type(text: string) {
      act(() => hook.result.current[1](text));
      await settle();
    },
    close() {
      hook.unmount();
      held.splice(held.indexOf(lock), 1);
    },
  };
}

function signIn(id: string | null) {
  shared.account = id ? { user: { id } } : null;
  for (const tell of shared.listeners) tell();
}

beforeEach(() => {
  vi.useFakeTimers();
  signIn('ruth');
  shared.texts.clear();
  held.length = 0;
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test('each window keeps its own words, and what was sent never comes back', async () => {
  const one = await openWindow();
  await one.type('Half a sen');
  const two = await openWindow();
  expect(two.text()).toBe('');
  await two.type('See you');
  await two.type('');
  expect(one.text()).toBe('Half a sen');
  one.close();
  two.close();

  const again = await openWindow();
  expect(again.text()).toBe('Half a sen');
  await again.type('');
  again.close();
  expect((await openWindow()).text()).toBe('');
});

test('the words of two closed windows wait for one window each', async () => {
  const before = [await openWindow(), await openWindow()];
  await before[0]!.type('first');
  await before[1]!.type('second');
  for (const each of before) each.close();
  expect([(await openWindow()).text(), (await openWindow()).text()]).toEqual(['second', 'first']);
});

test('words that come back after their writer has signed out are not for the next member', async () => {
  const conversation = await openWindow();
  signIn(null);
  await conversation.type('Only for you');
  conversation.close();
  signIn('samuel');
  expect((await openWindow()).text()).toBe('');
});

test('what a guest has begun stays in its field when they sign in, and their name stays with it alone', async () => {
  const { useBegun, useTyped } = await import('#/core/typed');
  const as = (who: string | null) => {
    act(() => signIn(who));
    const form = renderHook(() => [useTyped('joining'), useBegun('joining: name', '')] as const);
    return {
      holds: () => form.result.current.map(([text]) => text),
      write(text: string, name: string) {
        act(() => form.result.current[0][1](text));
        act(() => form.result.current[1][1](name));
      },
    };
  };
  as(null).write('Pray for', 'Gideon');
  expect(as('ruth').holds()).toEqual(['Pray for', 'Gideon']);

  // Those of the next one don't run into hers, and aren't there for a third.
  as(null).write('For my exam', 'Samuel');
  expect(as('ruth').holds()).toEqual(['Pray for', 'Gideon']);
  expect(as(null).holds()).toEqual(['', '']);

  as(null).write('', 'Samuel');
  expect(as('samuel').holds()).toEqual(['', '']);
});

test('what a guest is sending is not there again for who signs in meanwhile, unless it fails', async () => {
  const { useSending, useTyped } = await import('#/core/typed');
  const field = () => renderHook(() => useTyped('request')).result.current;
  for (const [fails, left] of [
    [false, ''],
    [true, 'For him'],
  ] as const) {
    signIn(null);
    const [, type] = field();
    act(() => type('For him'));
    let answer = () => {};
    const send = renderHook(() =>
      useSending('request', async () => {
        await new Promise<void>((done) => {
          answer = done;
        });
        if (fails) throw new TypeError('Failed to fetch');
        type('');
      }),
    );
    act(() => void send.result.current.go());
    act(() => signIn('ruth'));
    expect(field()[0]).toBe('');
    await act(async () => answer());
    expect(field()[0]).toBe(left);
  }
});

test('words that an earlier version has kept are still there, and give way to new ones', async () => {
  const conversation = await openWindow();
  await conversation.type('x');
  const [name] = shared.texts.keys();
  conversation.close();
  shared.texts.set(name!, '"Half a sen"');
  const later = await openWindow();
  expect(later.text()).toBe('Half a sen');
  await later.type('');
  later.close();
  expect((await openWindow()).text()).toBe('');
});

test('who is called away from a sheet finds again what stood in it unsent, and who closes it doesn’t', async () => {
  const { useEntered } = await import('#/core/typed');
  const { MoveContext } = await import('#/core/navigation');
  const { startAt, go, call } = await import('#/shell/history');
  const write = async (
    text: string,
    leave: 'called' | 'called within the screen' | 'by a tap' | 'closed',
    sent?: string,
  ) => {
    let place = startAt('meet');
    const wrapper = ({ children }: PropsWithChildren) =>
      createElement(MoveContext, { value: place.move }, children);
    const sheet = renderHook(() => useEntered('post', ''), { wrapper });
    const [found] = sheet.result.current;
    if (sent) {
      act(() => sheet.result.current[1](sent));
      await act(() => sheet.result.current[2](async () => {}));
    }
    act(() => sheet.result.current[1](text));
    if (leave === 'called') call(place, 'chat');
    if (leave === 'by a tap') go(place, 'more', { section: 'help' });
    if (leave === 'called within the screen') {
      // The screen is drawn with its new target before it closes the sheet.
      place = call(place, 'meet', { join: 'a' });
      sheet.rerender();
    }
    sheet.unmount();
    return found;
  };
  expect(await write('Supper', 'called')).toBe('');
  expect(await write('Tea', 'called within the screen')).toBe('Supper');
  expect(await write('Breakfast', 'by a tap')).toBe('Tea');
  expect(await write('Lunch', 'closed')).toBe('');
  expect(await write('Dinner', 'called within the screen', 'Dinner')).toBe('');
  expect(await write('Another', 'called within the screen', 'Dinner')).toBe('');
  expect(await write('', 'closed')).toBe('Another');
});

test('to who leaves a form and comes back it is still being sent', async () => {
  const { useSending } = await import('#/core/typed');
  let answer = () => {};
  const send = () =>
    new Promise<void>((done) => {
      answer = done;
    });
  const first = renderHook(() => useSending('prayer', send));
  act(() => void first.result.current.go());
  first.unmount();
  const again = renderHook(() => useSending('prayer', send));
  expect(again.result.current.busy).toBe(true);
  await act(async () => answer());
  expect(again.result.current.busy).toBe(false);
});

import { expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => ({
  me: 'ann',
  told: (_: { user: { id: string } }) => {},
  kept: {} as Record<string, string[]>,
  say: (_: object) => {},
}));
vi.mock('#/core/account', () => ({
  accountNow: () => ({ user: { id: phone.me } }),
  onAccount: (fn: typeof phone.told) => {
    phone.told = fn;
  },
}));
vi.mock('#/core/kept', () => ({
  readKept: async () => ({ state: 'absent' }),
  changeKept: async (_: unknown, next: () => { text: string }[]) => {
    phone.kept[phone.me] = next().map(({ text }) => text);
  },
}));
vi.mock('#/core/functions', () => ({
  /** An answer goes on until somebody stops it. */
  streamFunction: (
    _: string,
    __: object,
    hear: (line: object) => void,
    ___: unknown,
    signal: AbortSignal,
  ) => {
    phone.say = hear;
    return new Promise((done) => signal.addEventListener('abort', () => done({ error: null })));
  },
  callFunction: async () => ({ data: null, error: 'Away' }),
}));

import { conversation } from '#/assistant/conversation';

const texts = () => conversation.now().turns.map(({ text }) => text);

test('the way back leads into the conversation that was left, and a start is empty', () => {
  conversation.open(undefined);
  void conversation.ask('First');
  const first = conversation.now().talk;
  conversation.open(undefined);
  expect(texts()).toEqual([]);
  void conversation.ask('Second');
  conversation.open(conversation.now().talk);
  expect(texts()).toEqual(['Second']);
  conversation.open(first);
  expect(texts()).toEqual(['First']);
});

test('what is being said to one member never reaches the next one on the phone', async () => {
  conversation.open(undefined);
  void conversation.ask('My secret');
  phone.say({ t: 'I hear you' });
  expect(texts()).toEqual(['My secret', 'I hear you']);
  phone.me = 'ben';
  phone.told({ user: { id: 'ben' } });
  await new Promise((done) => setTimeout(done, 1100));
  expect([texts(), phone.kept.ben]).toEqual([[], undefined]);
});

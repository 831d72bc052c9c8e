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

test('each opening starts empty, and a late answer still finds its question', () => {
  conversation.open();
  void conversation.ask('Who was Ruth?');
  conversation.open();
  expect(texts()).toEqual([]);
  phone.say({ t: 'She stayed' });
  conversation.goOn();
  expect(texts()).toEqual(['Who was Ruth?', 'She stayed']);
});

test('what is being said to one member never reaches the next one on the phone', async () => {
  conversation.open();
  void conversation.ask('My secret');
  phone.say({ t: 'I hear you' });
  expect(texts()).toEqual(['My secret', 'I hear you']);
  phone.me = 'ben';
  phone.told({ user: { id: 'ben' } });
  await new Promise((done) => setTimeout(done, 1100));
  expect([texts(), phone.kept.ben]).toEqual([[], undefined]);
});

import * as v from 'valibot';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Key } from '#/core/keys';

const phone = vi.hoisted(() => ({
  texts: new Map<string, string>(),
  broken: false,
  /** Holds the next answer about a value without an owner. */
  slow: null as Promise<void> | null,
  back: [] as (() => void)[],
}));
vi.mock('#/platform/appState', () => ({ onForeground: (fn: () => void) => phone.back.push(fn) }));
vi.mock('#/platform/kv', () => ({
  store: {
    isShared: true,
    get: async (name: string) => {
      if (phone.broken) throw new Error('disk');
      const text = phone.texts.get(name) ?? null;
      const { slow } = phone;
      if (slow && name === 'texts-v1') {
        phone.slow = null;
        await slow;
      }
      return text;
    },
    set: async (name: string, text: string) => void phone.texts.set(name, text),
    remove: async (name: string) => void phone.texts.delete(name),
  },
}));
const account = vi.hoisted(() => ({ me: null as string | null, tell: [] as (() => void)[] }));
vi.mock('#/core/account', () => ({
  accountKnown: () => true,
  accountNow: () => account.me && { user: { id: account.me } },
  onAccount: (fn: () => void) => account.tell.push(fn),
}));

const key: Key<string[]> = { name: 'texts-v1', owner: 'member', form: v.array(v.string()), empty: [] };
const signIn = (me: string | null) => {
  account.me = me;
  for (const tell of account.tell) tell();
};
let kept: typeof import('#/core/kept');
const read = async () => {
  const now = await kept.readKept(key);
  return now.state === 'read' ? now.value : now.state;
};

beforeEach(async () => {
  vi.resetModules();
  phone.texts.clear();
  phone.broken = false;
  phone.back = [];
  account.tell = [];
  account.me = null;
  kept = await import('#/core/kept');
});

test('each member of a phone finds only the own value; an old one goes to whoever signs in first', async () => {
  phone.texts.set('texts-v1', '["from before"]');
  signIn('ruth');
  expect(await read()).toEqual(['from before']);
  await kept.changeKept(key, (texts) => [...texts, 'PIN 4711']);
  signIn('joan');
  expect(await read()).toBe('absent');
  await kept.changeKept(key, () => ['mine']);
  signIn(null);
  expect(await read()).toBe('absent');
  signIn('ruth');
  expect(await read()).toEqual(['from before', 'PIN 4711']);
});

test('what a guest has left goes to the first who signs in, also beside a list of their own', async () => {
  const PRAYERS = '[{"id":1,"date":"","text":"guest"}]';
  phone.texts.set('texts-v1:ruth', '["hers"]').set('prayers-v1', PRAYERS);
  signIn(null);
  await kept.changeKept(key, () => ['guest']);
  signIn('ruth');
  expect(await read()).toEqual(['guest', 'hers']);
  await vi.waitFor(() => expect(phone.texts.get('prayers-v1:ruth')).toBe(PRAYERS));
  signIn('joan');
  expect(await read()).toBe('absent');
  expect(phone.texts.has('prayers-v1')).toBe(false);
});

test('nothing is written over what can’t be read, and the next one tries again', async () => {
  phone.texts.set('texts-v1:ruth', '["ten years"]');
  phone.broken = true;
  signIn('ruth');
  await expect(kept.changeKept(key, () => ['new'])).rejects.toThrow('couldn’t be saved');
  phone.broken = false;
  await kept.changeKept(key, (texts) => [...texts, 'new']);
  expect(phone.texts.get('texts-v1:ruth')).toBe('["ten years","new"]');
});

test('changes at once build on one another; a value of another form stays, a broken text gives way', async () => {
  signIn('ruth');
  await Promise.all(['a', 'b', 'c'].map((text) => kept.changeKept(key, (texts) => [...texts, text])));
  expect(await read()).toEqual(['a', 'b', 'c']);
  phone.texts.set('texts-v1:joan', '{"no": "list"}');
  signIn('joan');
  await expect(kept.changeKept(key, () => [])).rejects.toThrow();
  expect(phone.texts.get('texts-v1:joan')).toBe('{"no": "list"}');
  // No app will ever read this one.
  phone.texts.set('texts-v1:moses', '{broken');
  signIn('moses');
  await kept.changeKept(key, (texts) => [...texts, 'anew']);
  expect(phone.texts.get('texts-v1:moses')).toBe('["anew"]');
});

test('two windows of a browser keep what each of them adds', async () => {
  signIn('ruth');
  expect(await read()).toBe('absent');
  vi.resetModules();
  const other = await import('#/core/kept');
  expect(await other.readKept(key)).toEqual({ state: 'absent' });
  await kept.changeKept(key, (texts) => [...texts, 'from the first']);
  await other.changeKept(key, (texts) => [...texts, 'from the second']);
  await kept.changeKept(key, (texts) => [...texts, 'once more']);
  expect(await read()).toEqual(['from the first', 'from the second', 'once more']);
  expect(phone.texts.get('texts-v1:ruth')).toBe('["from the first","from the second","once more"]');
});

test('a window that comes back shows what another has stored, and keeps what it could not store itself', async () => {
  const comeBack = () => {
    for (const back of phone.back) back();
  };
  signIn('ruth');
  await kept.changeKept(key, () => ['half a rep']);
  phone.texts.set('texts-v1:ruth', '["half a report","the other half"]');
  comeBack();
  await vi.waitFor(async () => expect(await read()).toEqual(['half a report', 'the other half']));

  const full = vi.spyOn(phone.texts, 'set').mockImplementation(() => {
    throw new Error('disk');
  });
  await expect(kept.changeKept(key, (texts) => [...texts, 'more'])).rejects.toThrow('couldn’t be saved');
  full.mockRestore();
  comeBack();
  await kept.changeKept(key, (texts) => [...texts, 'at last']);
  expect(phone.texts.get('texts-v1:ruth')).toBe('["half a report","the other half","more","at last"]');
});

test('a value from before goes to a member once, and not over what another window has made of it', async () => {
  phone.texts.set('texts-v1', '["from before"]');
  account.me = 'ruth';
  let goOn = () => {};
  phone.slow = new Promise((resolve) => {
    goOn = resolve;
  });
  const late = read();
  await vi.waitFor(() => expect(phone.slow).toBeNull());
  vi.resetModules();
  const other = await import('#/core/kept');
  await other.changeKept(key, (texts) => [...texts, 'new']);
  goOn();
  expect(await late).toEqual(['from before', 'new']);
  expect(phone.texts.get('texts-v1:ruth')).toBe('["from before","new"]');
});

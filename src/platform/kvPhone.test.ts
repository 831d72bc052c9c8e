import { beforeEach, expect, test, vi } from 'vitest';
import { store } from '#/platform/kv.ts';

/** The rows of a phone's database, which reads none of more than 2 MB, nor others together with it. */
const rows = vi.hoisted(() => new Map<string, string>());
vi.mock('@react-native-async-storage/async-storage', () => {
  const read = (key: string) => {
    const text = rows.get(key) ?? null;
    if (text && Buffer.byteLength(text) > 2_000_000) throw new Error('Row too big to fit into CursorWindow');
    return text;
  };
  // Each row passes as UTF-8, in which half a sign doesn't last.
  const write = (key: string, text: string) => rows.set(key, Buffer.from(text).toString());
  return {
    default: {
      getItem: async (key: string) => read(key),
      setItem: async (key: string, text: string) => void write(key, text),
      removeItem: async (key: string) => void rows.delete(key),
      multiGet: async (keys: string[]) => keys.map((key) => [key, read(key)]),
      multiSet: async (pairs: [string, string][]) => {
        for (const [key, text] of pairs) write(key, text);
      },
      multiRemove: async (keys: string[]) => {
        for (const key of keys) rows.delete(key);
      },
      getAllKeys: async () => [...rows.keys()],
    },
  };
});
beforeEach(() => rows.clear());

test('a text of any length can be read again, and leaves nothing behind', async () => {
  const long = `x${'🙏'.repeat(900_000)}`;
  await store.set('note/a', 'short');
  await store.set('note/b', long);
  expect(await store.get('note/b')).toBe(long);
  expect(await store.under('note/')).toEqual([
    ['note/a', 'short'],
    ['note/b', long],
  ]);
  expect(await store.keys()).toEqual(['note/a', 'note/b']);

  // Written twice at once, the later text stands.
  await Promise.all([store.set('note/b', `${long}1`), store.set('note/b', `${long}2`)]);
  expect((await store.get('note/b'))!.endsWith('2')).toBe(true);
  await store.set('note/b', 'short again');
  expect([...rows]).toEqual([
    ['note/a', 'short'],
    ['note/b', 'short again'],
  ]);
  await store.set('note/a', long);
  await store.remove('note/a');
  expect([...rows.keys()]).toEqual(['note/b']);
});

test('a long text that an earlier run has stored leaves nothing behind, either', async () => {
  for (const change of ['set', 'remove'] as const) {
    await store.set('my note', 'x'.repeat(1_200_000));
    vi.resetModules();
    const later = await import('#/platform/kv.ts');
    await later.store[change]('my note', 'short');
    expect([...rows]).toEqual(change === 'set' ? [['my note', 'short']] : []);
  }
});

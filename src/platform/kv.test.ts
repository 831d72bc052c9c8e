import { forceCloseDatabase, IDBFactory, IDBKeyRange } from 'fake-indexeddb';
import { afterEach, expect, test, vi } from 'vitest';

async function started() {
  vi.resetModules();
  return (await import('#/platform/kv')).store;
}
afterEach(() => vi.unstubAllGlobals());

test('values outlive the run', async () => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('IDBKeyRange', IDBKeyRange);
  const before = await started();
  await before.set('a', '1');
  await before.set('b', '');
  await before.set('c', '3');
  await before.remove('c');

  const store = await started();
  expect(await store.get('a')).toBe('1');
  expect(store.lasts()).toBe(true);
  expect(await store.many(['b', 'c', 'a'])).toEqual({ a: '1', b: '', c: null });
  expect((await store.keys()).sort()).toEqual(['a', 'b']);
  await store.set('ab', '2');
  expect(await store.under('a')).toEqual([
    ['a', '1'],
    ['ab', '2'],
  ]);
});

test('without a database they last for the run', async () => {
  vi.stubGlobal('indexedDB', undefined);
  const store = await started();
  await store.set('a', '1');
  expect(await store.get('a')).toBe('1');
  expect(await store.get('b')).toBeNull();
  expect(store.lasts()).toBe(false);
  expect(await (await started()).get('a')).toBeNull();
});

test('a value that can not be read is not taken for an absent one', async () => {
  const factory = new IDBFactory();
  vi.stubGlobal('indexedDB', factory);
  const store = await started();
  await store.set('a', '1');
  const { IDBObjectStore } = await import('fake-indexeddb');
  const broken = vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(() => {
    throw new Error('disk');
  });
  await expect(store.get('a')).rejects.toThrow('disk');
  broken.mockRestore();
  expect(await store.get('a')).toBe('1');
});

/** A store with a value, its database, and what opens that. */
async function opened() {
  const factory = new IDBFactory();
  vi.stubGlobal('indexedDB', factory);
  const store = await started();
  const open = vi.spyOn(factory, 'open');
  await store.set('a', '1');
  return { store, open, db: open.mock.results[0]!.value.result as IDBDatabase };
}

test('a database that was closed and does not open again for a moment is not taken for none', async () => {
  const { store, open, db } = await opened();
  db.close();
  db.onclose?.(new Event('close'));
  open.mockImplementationOnce(() => {
    throw new Error('Connection lost');
  });
  await expect(store.get('a')).rejects.toThrow('could not open');
  expect(await store.get('a')).toBe('1');
});

test('what the browser never answers, as it has closed the database, ends', async () => {
  const { store, db } = await opened();
  const unanswered = { objectStore: () => ({ put: () => ({}) }) } as unknown as IDBTransaction;
  const begun = vi.spyOn(db, 'transaction').mockReturnValueOnce(unanswered);
  const change = expect(store.set('a', '2')).rejects.toThrow('could not store');
  await vi.waitFor(() => expect(begun).toHaveBeenCalled());
  forceCloseDatabase(db as never);
  await change;
  expect(await store.get('a')).toBe('1');
});

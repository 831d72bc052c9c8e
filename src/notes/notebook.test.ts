import { beforeEach, expect, it, vi } from 'vitest';
import type { Held } from '#/notes/book';
import type { Note } from '#/notes/note';
import { createNotebook } from '#/notes/notebook';
import { shelfOf } from '#/notes/shelf';
import type { Backup } from '#/notes/sync';
import { newNote } from '#/notes/templates';
import { store } from '#/platform/kv';

/** What the phone keeps. */
const kept = new Map<string, string>();
let broken = false;

beforeEach(() => {
  kept.clear();
  broken = false;
  vi.restoreAllMocks();
  vi.useFakeTimers();
  const answer = async <Value>(value: () => Value): Promise<Value> => {
    if (broken) throw new Error('disk');
    return value();
  };
  vi.spyOn(store, 'lasts').mockReturnValue(true);
  vi.spyOn(store, 'get').mockImplementation((key) => answer(() => kept.get(key) ?? null));
  vi.spyOn(store, 'set').mockImplementation((key, text) => answer(() => void kept.set(key, text)));
  vi.spyOn(store, 'remove').mockImplementation((key) => answer(() => void kept.delete(key)));
  vi.spyOn(store, 'keys').mockImplementation(() => answer(() => [...kept.keys()]));
  vi.spyOn(store, 'under').mockImplementation((prefix) =>
    answer(() => [...kept].filter(([key]) => key.startsWith(prefix))),
  );
});

/** A phone with a sign-in and a backup of its own for each member. */
function phone() {
  let member: string | null | undefined = null;
  const told = new Set<() => void>();
  const rows = new Map<string, Note>();
  const net = { on: true };
  /** What the backend says of accounts. */
  const isGone = vi.fn(async (_id: string): Promise<boolean | null> => false);
  const ask = async <Answer>(run: () => Answer): Promise<Answer> => {
    if (!net.on) throw new TypeError('Failed to fetch');
    return run();
  };
  const backup: Backup = {
    list: () =>
      ask(() => [...rows.values()].map(({ id, updatedAt, copy }): Held => ({ id, updatedAt, copy }))),
    fetch: (ids) => ask(() => ids.flatMap((id) => rows.get(id) ?? [])),
    keep: (changes) =>
      ask(() => {
        for (const { id, note } of changes) {
          if (note) rows.set(id, note);
          else rows.delete(id);
        }
        return [];
      }),
  };
  const notebook = createNotebook({
    shelfOf,
    backup,
    members: { now: () => member, subscribe: (fn) => told.add(fn), isGone },
    onReturn: () => {},
    clock: Date.now,
  });
  return {
    notebook,
    rows,
    net,
    isGone,
    titles: () => notebook.notes.get().list?.map((note) => note.title),
    async signIn(id: string | null) {
      member = id;
      for (const fn of told) fn();
      await vi.advanceTimersByTimeAsync(10);
    },
  };
}

const note = (title: string) => ({ ...newNote(), id: title, title });

it('shows the notes of a deleted account while nobody is signed in, and gives them to no other', async () => {
  const { notebook, titles, signIn, rows, isGone } = phone();
  kept.set('notes-v1:ann/left', JSON.stringify(note('left')));
  kept.set('notes-v1:joan/hers', JSON.stringify(note('hers')));
  // It opens without waiting for the answer, and asks again where none came.
  isGone.mockResolvedValueOnce(null);
  notebook.open();
  await vi.advanceTimersByTimeAsync(10);
  expect(titles()).toEqual([]);
  isGone.mockImplementation(async (id) => id === 'ann');
  notebook.open();
  await vi.advanceTimersByTimeAsync(10);
  expect(titles()).toEqual(['left']);
  expect(kept.has('notes-v1:ann/left')).toBe(false);

  const left = notebook.notes.get().list![0]!;
  notebook.save(note('guest'));
  await signIn('ben');
  // It was still open as Ben signed in.
  notebook.save({ ...left, body: 'more' }, { of: null });
  await vi.advanceTimersByTimeAsync(2000);
  expect([titles(), [...rows.keys()]]).toEqual([['guest'], ['guest']]);
  await signIn(null);
  expect(notebook.notes.get().list).toMatchObject([{ title: 'left', body: 'more' }]);
});

it('keeps each member’s notes apart, and gives a guest’s to the first who signs in', async () => {
  const { notebook, signIn, titles, rows } = phone();
  await notebook.ready();
  notebook.save(note('guest'));
  await notebook.kept();
  await signIn('ann');
  expect(titles()).toEqual(['guest']);
  notebook.save(note('ann’s'));
  await vi.advanceTimersByTimeAsync(2000);
  expect([...rows.keys()]).toEqual(['guest', 'ann’s']);
  expect(notebook.state.get()).toBe('backed-up');

  rows.clear();
  await signIn('ben');
  expect(titles()).toEqual([]);
  // Ann's note was still open as she left.
  notebook.save({ ...note('ann’s'), body: 'last words' }, { of: 'ann' });
  await signIn(null);
  expect([titles(), notebook.state.get()]).toEqual([[], 'local']);
  await signIn('ann');
  expect(notebook.notes.get().list?.find((each) => each.id === 'ann’s')?.body).toBe('last words');
});

it('shows what another phone has written as soon as the notebook is opened again', async () => {
  const { notebook, signIn, titles, rows } = phone();
  await signIn('ann');
  await notebook.ready();
  await vi.advanceTimersByTimeAsync(2000);
  rows.set('sermon', note('sermon'));
  notebook.open();
  await vi.advanceTimersByTimeAsync(10);
  expect(titles()).toEqual(['sermon']);
});

it('writes nothing over what it can’t read, and tells who wants to add to it', async () => {
  kept.set('notes-v1/a', JSON.stringify(note('a')));
  const { notebook, titles } = phone();
  broken = true;
  await expect(notebook.ready()).rejects.toThrow('can’t be read');
  broken = false;
  await notebook.ready();
  expect(titles()).toEqual(['a']);
});

it('writes over nothing that another window of the browser has stored', async () => {
  kept.set('notes-v1/a', JSON.stringify({ ...note('a'), body: 'base' }));
  const windows = [phone().notebook, phone().notebook];
  const [first] = (await Promise.all(windows.map((each) => each.ready())))[0]!;
  for (const [at, each] of windows.entries()) {
    each.save({ ...first!, body: `base, window ${at}` });
    await each.kept();
  }
  const bodies = [...kept]
    .filter(([key]) => key.startsWith('notes-v1/'))
    .map(([, text]) => JSON.parse(text).body);
  expect(bodies.sort()).toEqual(['base, window 0', 'base, window 1']);
  expect(windows[1]!.notes.get().list).toHaveLength(2);
});

it('forgets no removal that it could not read for a moment', async () => {
  kept.set('notes-deleted-v1', '[{"id":"old","over":["5"]}]');
  kept.set('notes-v1/a', JSON.stringify({ ...note('a'), synced: '5' }));
  vi.mocked(store.get).mockRejectedValueOnce(new Error('busy'));
  const { notebook } = phone();
  await expect(notebook.ready()).rejects.toThrow('can’t be read');
  await notebook.ready();
  notebook.removeForever(['a']);
  await notebook.kept();
  expect(JSON.parse(kept.get('notes-deleted-v1')!)).toMatchObject([{ id: 'old' }, { id: 'a' }]);
});

it('sets damaged notes apart and goes on with the others', async () => {
  kept.set('notes-v1/a', '{"half').set('notes-v1/b', JSON.stringify(note('b')));
  const { notebook, titles } = phone();
  await notebook.ready();
  expect(titles()).toEqual(['b']);
  expect(kept.get('damaged-notes-v1/a')).toBe('{"half');
});

it('stores with the next change what a full phone refused, and backs it up all the same', async () => {
  const { notebook, signIn, rows } = phone();
  await signIn('ann');
  await notebook.ready();
  broken = true;
  notebook.save(note('a'));
  await expect(notebook.kept()).rejects.toThrow();
  await vi.advanceTimersByTimeAsync(2000);
  expect([notebook.safe.get(), notebook.state.get(), ...rows.keys()]).toEqual([false, 'backed-up', 'a']);
  broken = false;
  notebook.save(note('b'));
  await notebook.kept();
  expect(notebook.safe.get()).toBe(true);
  expect([...kept.keys()].filter((key) => key.includes('/'))).toEqual(['notes-v1:ann/b', 'notes-v1:ann/a']);
});

it('opens in a browser that may store nothing, and says that its notes aren’t kept', async () => {
  const request = () => Promise.reject(new DOMException('The request was denied.', 'SecurityError'));
  vi.stubGlobal('navigator', { locks: { request } });
  vi.mocked(store.lasts).mockReturnValue(false);
  const { notebook, titles } = phone();
  await notebook.ready();
  notebook.save(note('a'));
  await notebook.kept();
  expect([titles(), notebook.safe.get()]).toEqual([['a'], false]);
  vi.unstubAllGlobals();
});

it('backs up by itself once the network is back, also what was removed', async () => {
  const { notebook, signIn, rows, net } = phone();
  await signIn('ann');
  await notebook.ready();
  notebook.save(note('a'));
  await vi.advanceTimersByTimeAsync(2000);
  net.on = false;
  notebook.removeForever(['a']);
  notebook.save(note('b'));
  await vi.advanceTimersByTimeAsync(2000);
  expect([notebook.state.get(), ...rows.keys()]).toEqual(['offline', 'a']);
  net.on = true;
  await vi.advanceTimersByTimeAsync(31_000);
  expect([notebook.state.get(), ...rows.keys()]).toEqual(['backed-up', 'b']);
  expect(kept.get('notes-deleted-v1:ann')).toBe('[]');
});

import { expect, it, vi } from 'vitest';
import { type Book, EMPTY, purgeTrash, removeNotes, saveNote, tidyAll } from '#/notes/book';
import type { Note } from '#/notes/note';
import { type Backup, sync } from '#/notes/sync';
import { newNote } from '#/notes/templates';
import { chance } from '../../tests/chance';
import { noteTable } from '../../tests/noteTable';

const DAY = 86_400_000;

/** A phone whose connection breaks off before or behind any request when `fails` says so. */
function phone(server: ReturnType<typeof noteTable>, fails: () => boolean) {
  let book: Book = EMPTY;
  const ask = async <Answer>(run: () => Answer): Promise<Answer> => {
    await null;
    if (fails()) throw new Error('offline');
    const answer = run();
    await null;
    if (fails()) throw new Error('offline');
    return answer;
  };
  const backup: Backup = {
    list: () => ask(server.list),
    fetch: (ids) => ask(() => server.fetch(ids)),
    keep: (changes) => ask(() => server.keep(changes)),
  };
  const change = async (next: (book: Book) => Book) => {
    book = next(book);
  };
  return {
    notes: () => book.notes,
    save(note: Note, now: number, over?: Note): Note {
      const next = saveNote(book, note, now, over);
      book = next.book;
      return next.saved;
    },
    remove: (ids: string[]) => {
      book = removeNotes(book, ids);
    },
    sync: (whole: boolean) => sync(backup, { get: () => book, change }, whole),
  };
}

const shown = (notes: readonly Note[]) =>
  notes
    .map(({ id, title, body, locked, trashedAt, updatedAt }) => ({
      id,
      title,
      body,
      locked,
      trashedAt,
      updatedAt,
    }))
    .sort((a, b) => (a.id < b.id ? -1 : 1));

const wordsOf = (notes: readonly Note[]): Set<string> =>
  new Set(notes.flatMap((note) => `${note.title} ${note.body}`.match(/w\d+/g) ?? []));

it('two phones in any order of turns end up with the same notes, every word and every lock', async () => {
  const dice = vi.spyOn(Math, 'random');
  for (let seed = 1; seed <= 1500; seed++) {
    const next = chance(seed);
    const roll = chance(-seed);
    dice.mockImplementation(() => roll(1e6) / 1e6);
    const server = noteTable();
    let poor = true;
    const phones = [0, 1].map(() => phone(server, () => poor && next(8) === 0));
    const written = new Set<string>();
    /** Taken out by a member who had them on screen. */
    const erased = new Set<string>();
    const locked = new Set<string>();
    let count = 0;
    const running: Promise<unknown>[] = [];
    /** A note that stays open on a phone, whatever comes in meanwhile. */
    const open = new Map<(typeof phones)[number], Note>();

    for (let step = 0; step < 40; step++) {
      const own = phones[next(2)]!;
      // In every other run time stands still, so that both phones write at the same moments.
      const passed = seed % 2 ? step * 1000 + next(900) - (own === phones[1] ? 7000 : 0) : 0;
      const now = 1_800_000_000_000 + passed;
      const note = own.notes()[next(own.notes().length || 1)];
      const word = `w${++count}`;
      const turn = next(10);
      if (!note || turn === 0) {
        own.save({ ...newNote(undefined, 'study', now), id: `n${count}`, body: word }, now);
        written.add(word);
      } else if (turn <= 3) {
        const from = (next(2) && open.get(own)) || note;
        open.set(own, own.save({ ...from, body: `${from.body} ${word}` }, now, from));
        written.add(word);
      } else if (turn === 4) {
        for (const each of wordsOf([{ ...note, title: '' }])) erased.add(each);
        own.save({ ...note, body: '' }, now);
      } else if (turn === 5 && next(2)) {
        own.save({ ...note, locked: true }, now);
        locked.add(note.id);
      } else if (turn === 5) own.save({ ...note, trashedAt: note.trashedAt ? null : now }, now);
      else if (turn === 6 && note.trashedAt) {
        for (const each of wordsOf([note])) erased.add(each);
        own.remove([note.id]);
        // Its lock may never have left this phone.
        locked.delete(note.id);
        open.delete(own);
      } else running.push(own.sync(next(3) > 0).catch(() => {}));
      if (next(2)) await Promise.all(running.splice(0));
    }
    await Promise.all(running);
    poor = false;
    for (const own of [...phones, ...phones, ...phones]) await own.sync(true);

    const [one, two] = phones.map((own) => shown(own.notes()));
    expect(two, `seed ${seed}`).toEqual(one);
    expect(shown([...server.rows.values()]), `seed ${seed}`).toEqual(one);
    const left = wordsOf(phones[0]!.notes());
    const lost = [...written].filter((word) => !left.has(word) && !erased.has(word));
    expect(lost, `seed ${seed}`).toEqual([]);
    const unlocked = phones[0]!.notes().filter((note) => locked.has(note.id) && !note.locked);
    expect(unlocked, `seed ${seed}`).toEqual([]);
  }
  dice.mockRestore();
});

it('makes no copy of a note that got a picture while its words were changed', () => {
  const own = phone(noteTable(), () => false);
  const note = own.save({ ...newNote(), body: 'grace peace' }, 5);
  own.save({ ...note, attachments: [{ type: 'image', uri: 'notes/a.jpg' }] }, 6, note);
  own.save({ ...note, body: 'grace and peace' }, 7, note);
  expect(own.notes()).toMatchObject([{ body: 'grace and peace', attachments: [{ uri: 'notes/a.jpg' }] }]);
});

it('lets a note that does not pass, up or down, hold up no other', async () => {
  const server = noteTable();
  const isHuge = (id: string) => id.startsWith('huge');
  const poor = { on: true };
  const passes = (ids: string[]) => {
    if (poor.on && ids.some(isHuge)) throw new Error('timed out');
  };
  const through = {
    ...server,
    fetch: (ids: readonly string[]) => {
      passes([...ids]);
      return server.fetch(ids);
    },
    keep(changes: Parameters<Backup['keep']>[0]) {
      passes(changes.map((change) => change.id));
      return server.keep(changes);
    },
  };
  const own = phone(through, () => false);
  const save = (id: string) => own.save({ ...newNote(), id, body: isHuge(id) ? 'w'.repeat(400_000) : id }, 5);
  save('removed');
  save('before');
  await own.sync(true);
  save('huge');
  save('after');
  own.save({ ...own.notes().find((note) => note.id === 'before')!, body: 'changed' }, 9);
  own.remove(['removed']);
  await expect(own.sync(false)).rejects.toThrow('timed out');
  expect([...server.rows.values()].map((note) => note.body).sort()).toEqual(['after', 'changed']);

  poor.on = false;
  await own.sync(false);
  poor.on = true;
  for (let count = 0; count < 60; count++) server.rows.set(`n${count}`, { ...newNote(), id: `n${count}` });
  const fresh = phone(through, () => false);
  fresh.save({ ...newNote(), id: 'written here', body: 'new' }, 5);
  await expect(fresh.sync(true)).rejects.toThrow('timed out');
  expect(fresh.notes().length).toBeGreaterThan(30);
  expect(server.rows.has('written here')).toBe(true);
});

it('takes notes out of the trash after 30 days, here and in the backup', async () => {
  const server = noteTable();
  const own = phone(server, () => false);
  const old = { ...newNote(), id: 'old', trashedAt: 1 };
  const fresh = { ...newNote(), id: 'fresh', trashedAt: 1 + DAY };
  own.save(old, 5);
  own.save(fresh, 5);
  await own.sync(true);
  const purged = purgeTrash({ notes: own.notes(), gone: [] }, 1 + 30 * DAY);
  expect(purged.notes.map((note) => note.id)).toEqual(['fresh']);
  expect(purged.gone.map((each) => each.id)).toEqual(['old']);
  expect(server.keep(purged.gone)).toEqual([]);
  expect([...server.rows.keys()]).toEqual(['fresh']);
});

it('tidies older texts once and hands over what it changed', () => {
  const note = newNote();
  const notes = [
    { ...note, id: 'a', fmt: 0, body: '• one', updatedAt: 5 },
    { ...note, id: 'b', fmt: 0, body: '- one', updatedAt: 5 },
    { ...note, id: 'c', body: '• one', updatedAt: 5 },
  ];
  const { book, before } = tidyAll({ notes, gone: [] }, 9000);
  expect(book.notes.map(({ body, fmt, updatedAt }) => [body, fmt, updatedAt])).toEqual([
    ['- one', 2, 9000],
    ['- one', 2, 5],
    ['• one', 2, 5],
  ]);
  expect(before).toEqual({ a: '• one' });
});

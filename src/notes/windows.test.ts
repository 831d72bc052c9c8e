import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createDraft, type Draft } from '#/notes/draft';
import type { Note } from '#/notes/note';
import { createNotebook } from '#/notes/notebook';
import { type Shelf, shelfOf } from '#/notes/shelf';
import { newNote } from '#/notes/templates';
import { store } from '#/platform/kv';
import { chance } from '../../tests/chance';
import { noteTable } from '../../tests/noteTable';

/** For a long run: `SEEDS=3000 npx vitest run src/notes/windows.test.ts`. */
const SEEDS = Number(process.env.SEEDS || 100);
/** These once lost words, or brought a note back. */
const FOUND = [551, 1611, 500_117];

const kept = new Map<string, string>();

beforeEach(() => {
  kept.clear();
  vi.useFakeTimers({ now: 1_800_000_000_000 });
  vi.spyOn(store, 'get').mockImplementation(async (key) => kept.get(key) ?? null);
  vi.spyOn(store, 'set').mockImplementation(async (key, text) => void kept.set(key, text));
  vi.spyOn(store, 'remove').mockImplementation(async (key) => void kept.delete(key));
  vi.spyOn(store, 'under').mockImplementation(async (prefix) =>
    [...kept].filter(([key]) => key.startsWith(prefix)),
  );
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const wordsOf = (notes: readonly Note[]) => notes.flatMap(({ body }) => body.match(/w\d+/g) ?? []);

const thingsOf = (note: Note) => [
  ...wordsOf([note]),
  ...note.attachments.map(({ uri }) => uri),
  ...(note.locked ? ['lock'] : []),
];

interface World {
  table: ReturnType<typeof noteTable>;
  next(below: number): number;
  /** Words that a phone has stored. */
  owed: Set<string>;
  /** Pictures that a phone has stored, each with its note and phone. */
  files: { uri: string; id: string; phone: number }[];
  /** Notes whose lock a phone has stored. */
  locked: Set<string>;
  /** Notes whose removal a phone has stored. */
  removed: Note[];
  poor: boolean;
}

/** One window of one phone's browser, which may be closed at any moment. */
function open(world: World, phone: number, member: string | null) {
  const { table, next, owed, files, locked, removed } = world;
  let isOpen = true;
  let tellReturn = () => {};
  /** What a closed window began still happens, or doesn't; it hears no answer and begins nothing more. */
  const call = async <Answer>(run: () => Answer, breaks = () => false): Promise<Awaited<Answer>> => {
    const way = async () => {
      await new Promise((go) => setTimeout(go, next(30)));
      if (!isOpen || breaks()) throw new TypeError('Failed to fetch');
    };
    await way();
    const answer = await run();
    await way();
    return answer;
  };
  const once = (stored: Promise<void>, then: () => void) =>
    stored.then(
      () => isOpen && then(),
      () => {},
    );
  const ask = <Answer>(run: () => Answer) => call(run, () => world.poor && next(5) === 0);
  const notebook = createNotebook({
    shelfOf(owner) {
      const shelf = shelfOf(`${owner}-${phone}`);
      const through = (value: unknown) =>
        typeof value === 'function' && value !== shelf.hurry
          ? (...args: unknown[]) => call(() => value(...args))
          : value;
      return Object.fromEntries(
        Object.entries(shelf).map(([name, value]) => [name, through(value)]),
      ) as unknown as Shelf;
    },
    backup: {
      list: () => ask(table.list),
      fetch: (ids) => ask(() => table.fetch(ids)),
      keep: (changes) => ask(() => table.keep(structuredClone(changes))),
    },
    members: { now: () => member, subscribe: () => {}, isGone: async () => false },
    onReturn: (fn) => {
      tellReturn = fn;
    },
    clock: Date.now,
  });
  notebook.open();
  let draft: Draft | null = null;
  const window = {
    phone,
    notebook,
    list: () => notebook.notes.get().list ?? [],
    edit(note: Note, isNew = false) {
      draft?.keep();
      draft = createDraft(note, isNew, (now, over) => {
        if (!isOpen) return now;
        const saved = notebook.save(now, { over, of: member });
        once(notebook.kept(), () => {
          for (const word of wordsOf([saved])) owed.add(word);
          for (const { uri } of saved.attachments) files.push({ uri, id: saved.id, phone });
          if (saved.locked) locked.add(saved.id);
        });
        return saved;
      });
    },
    draft: () => draft,
    type(word: string) {
      if (draft) draft.update({ body: `${draft.note.get().body} ${word}` });
    },
    attach(uri: string) {
      const attachments = draft?.note.get().attachments ?? [];
      draft?.update({ attachments: [...attachments, { type: 'image', uri }] });
    },
    /** The member comes back to this window, and sees what was written elsewhere. */
    return() {
      draft?.rest();
      tellReturn();
    },
    see() {
      const stored = window.list().find(({ id }) => id === draft?.note.get().id);
      if (stored && draft && !draft.touched()) draft.meet(stored);
    },
    remove(): Note | undefined {
      const note = draft && window.list().find(({ id }) => id === draft!.note.get().id);
      if (!note) return;
      draft!.forget();
      draft = null;
      notebook.removeForever([note.id]);
      once(notebook.kept(), () => removed.push(note));
      return note;
    },
    close() {
      isOpen = false;
    },
  };
  return window;
}

const shown = (notes: readonly Note[]) =>
  notes.map(({ id, title, body }) => `${id} ${title}: ${body}`).sort();

it.each([
  ['without an account, in two windows of one browser', null, 1],
  ['on two phones with two windows each', 'ann', 2],
])(
  'what was written %s is there at the end, and nothing deleted is',
  async (_, member, phones) => {
    for (const seed of [...FOUND, ...Array.from({ length: SEEDS }, (_, at) => at + 1)]) {
      kept.clear();
      const next = chance(seed);
      const dice = chance(-seed);
      vi.spyOn(Math, 'random').mockImplementation(() => dice(1e6) / 1e6);
      const world: World = {
        table: noteTable(),
        next,
        owed: new Set(),
        files: [],
        locked: new Set(),
        removed: [],
        poor: true,
      };
      const start = (phone: number) => open(world, phone, member);
      const windows = Array.from({ length: phones * 2 }, (_, at) => start(at % phones));
      await pass(500);
      const erased: Note[] = [];
      let count = 0;
      for (let step = 0; step < 40; step++) {
        const at = next(windows.length);
        const window = windows[at]!;
        // Nobody writes into a notebook that is still being read.
        const turn = window.notebook.notes.get().list ? next(14) : -1;
        const word = `w${++count}`;
        const list = window.list();
        if (turn < 0) {
          await pass(5);
          continue;
        }
        if (turn === 0 || (list.length === 0 && !window.draft()))
          window.edit({ ...newNote(), id: `n${count}`, title: `n${count}`, body: word }, true);
        else if (turn <= 2 && list.length > 0) window.edit(list[next(list.length)]!);
        else if (turn === 3) window.return();
        else if (turn === 4) {
          const note = window.remove();
          if (note) erased.push(note);
        } else if (turn === 5) {
          window.close();
          windows[at] = start(window.phone);
        } else if (turn === 6) window.attach(word);
        else if (turn === 7 && !window.draft()?.note.get().locked) window.draft()?.update({ locked: true });
        else window.type(word);
        window.see();
        await pass([0, 5, 30, 700, 4000][next(5)]!);
      }
      world.poor = false;
      for (let round = 0; round < 4; round++) {
        for (const window of windows) {
          window.draft()?.keep();
          window.return();
          await pass(3000);
        }
      }
      const all = [...windows, ...Array.from({ length: phones }, (_, phone) => start(phone))];
      await pass(5000);
      const [first, ...others] = all.map((window) => shown(window.list()));
      for (const other of others) expect(other, `seed ${seed}`).toEqual(first);
      const left = all[0]!.list();
      const words = new Set([...wordsOf(left), ...wordsOf(erased)]);
      expect(
        [...world.owed].filter((word) => !words.has(word)),
        `seed ${seed}: lost`,
      ).toEqual([]);
      const filesOn = (phone: number) =>
        all
          .find((window) => window.phone === phone)!
          .list()
          .flatMap((note) => note.attachments);
      const isErased = (id: string) => erased.some((note) => note.id.split('-')[0] === id.split('-')[0]);
      const lost = world.files.filter(
        ({ uri, id, phone }) => !isErased(id) && !filesOn(phone).some((file) => file.uri === uri),
      );
      expect(lost, `seed ${seed}: pictures lost`).toEqual([]);
      const unlocked = left.filter(({ id, locked }) => world.locked.has(id) && !locked && !isErased(id));
      expect(shown(unlocked), `seed ${seed}: unlocked`).toEqual([]);
      const back = world.removed.filter((gone) => {
        // A picture that was added meanwhile is a reason to stay, and shows on its own phone only.
        const copies = all.flatMap((window) => window.list()).filter(({ id }) => id === gone.id);
        return copies.length > 0 && copies.flatMap(thingsOf).every((thing) => thingsOf(gone).includes(thing));
      });
      expect(shown(back), `seed ${seed}: came back`).toEqual([]);
      for (const window of all) window.close();
      vi.clearAllTimers();
    }
  },
  120_000,
);

it.each([
  ['two windows of one browser', null, [0, 0]],
  ['two phones', 'ann', [0, 1]],
])(
  '%s that write in one note at the same time make one copy, not one at every pause',
  async (_, member, phones) => {
    const world: World = {
      table: noteTable(),
      next: () => 0,
      owed: new Set(),
      files: [],
      locked: new Set(),
      removed: [],
      poor: false,
    };
    kept.set(`notes-v1:${member}-0/n1`, JSON.stringify({ ...newNote(), id: 'n1', body: 'both' }));
    const windows: ReturnType<typeof open>[] = [];
    for (const phone of phones) {
      windows.push(open(world, phone, member));
      await pass(5000);
    }
    for (const window of windows) window.edit(window.list()[0]!);
    for (let word = 1; word <= 30; word++) {
      windows[word % 2]!.type(`w${word}`);
      await pass(word % 3 ? 800 : 4000);
    }
    for (const window of windows) {
      window.return();
      await pass(3000);
    }
    const texts = windows[0]!.list().map(({ body }) => wordsOf([{ body } as Note]).length);
    expect(texts).toEqual([15, 15]);
  },
);

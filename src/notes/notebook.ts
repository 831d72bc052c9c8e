import { accountKnown, accountNow, onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { supabase } from '#/core/backend';
import { createStore } from '#/core/store';
import { onForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';
import { type Book, EMPTY, type Gone, purgeTrash, removeNotes, saveNote, tidyAll } from './book';
import { backupOf } from './data';
import type { Note } from './note';
import { type Shelf, shelfOf } from './shelf';
import { type Backup, sync } from './sync';

/** "local": nobody is signed in, so the notes live on this phone only. */
export type SyncState = 'local' | 'syncing' | 'backed-up' | 'offline';

interface Members {
  /** Undefined while it isn't known who is signed in. */
  now(): string | null | undefined;
  subscribe(fn: () => void): unknown;
}
interface Parts {
  shelfOf(owner: string | null): Shelf;
  backup: Backup | null;
  members: Members;
  onReturn(fn: () => void): unknown;
  clock(): number;
}

const QUIET = 1500;
const AGAIN = 30_000;

/** One member's notebook at a time: in memory, on the phone, and in the backup. */
export function createNotebook({ shelfOf: shelf, backup, members, onReturn, clock }: Parts) {
  /** Null until it was read; `failed` when that couldn't be done. */
  const notes = createStore<{ list: readonly Note[] | null; failed: boolean }>({ list: null, failed: false });
  const state = createStore<SyncState>('local');

  let book: Book = EMPTY;
  let owner: string | null | undefined;
  let place: Shelf | null = null;
  /** Grows with every change of member; what began before it must not end in the next notebook. */
  let turn = 0;
  let opening: Promise<void> | null = null;
  let following = false;

  /** What the phone holds by now. */
  let stored = new Map<string, Note>();
  let storedGone: readonly Gone[] = [];
  let storing: Promise<void> | null = null;

  async function store(): Promise<void> {
    const mine = turn;
    const to = place!;
    for (let round = EMPTY; round !== book && mine === turn; ) {
      round = book;
      if (round.gone !== storedGone) {
        await to.putGone(round.gone);
        if (mine === turn) storedGone = round.gone;
      }
      const left = new Map(stored);
      for (const note of round.notes) {
        left.delete(note.id);
        if (mine !== turn || stored.get(note.id) === note) continue;
        await to.put(note);
        if (mine === turn) stored.set(note.id, note);
      }
      for (const id of left.keys()) {
        if (mine !== turn) break;
        await to.drop(id);
        if (mine === turn) stored.delete(id);
      }
    }
  }

  /** Ends when the phone holds the notebook as it is now; rejects when it couldn't. The next change tries again. */
  function kept(): Promise<void> {
    const before = storing;
    const mine = turn;
    const run = (before ?? Promise.resolve())
      .catch(() => {})
      .then(() => (mine === turn ? store() : undefined));
    storing = run;
    const end = () => {
      if (storing === run) storing = null;
    };
    run.then(end, end);
    return run;
  }

  function publish(next: Book): Promise<void> {
    book = next;
    notes.set({ list: next.notes, failed: false });
    return kept();
  }

  let timer: ReturnType<typeof setTimeout> | undefined;
  let running = false;
  let asked: 'no' | 'part' | 'whole' = 'no';

  function later(whole: boolean, wait = QUIET): void {
    if (whole || asked === 'no') asked = whole ? 'whole' : 'part';
    clearTimeout(timer);
    timer = setTimeout(run, wait);
  }

  async function run(): Promise<void> {
    clearTimeout(timer);
    if (running || asked === 'no' || !backup || !owner || !place) return;
    const mine = turn;
    const whole = asked === 'whole' || state.get() !== 'backed-up';
    asked = 'no';
    running = true;
    state.set('syncing');
    const mineStill = () => {
      if (mine !== turn) throw new Error('Another member signed in');
    };
    try {
      const open = {
        get: () => {
          mineStill();
          return book;
        },
        change: (next: (now: Book) => Book) => {
          mineStill();
          const changed = next(book);
          return changed === book ? Promise.resolve() : publish(changed);
        },
      };
      await sync(backup, open, whole);
      mineStill();
      state.set('backed-up');
      tidy();
    } catch {
      if (mine === turn) {
        state.set('offline');
        later(true, AGAIN);
      }
    } finally {
      running = false;
      if (asked !== 'no' && state.get() !== 'offline') later(false);
    }
  }

  /** Brings older texts up to date, also those that came from another phone. */
  function tidy(): void {
    const { book: next, before } = tidyAll(book, clock());
    if (next === book) return;
    if (Object.keys(before).length > 0) quietly(() => place!.putBefore(before));
    quietly(() => publish(next));
    later(false);
  }

  /** What somebody wrote here without an account goes to the first member who signs in. */
  async function adopt(mine: Book): Promise<Book> {
    const guest = shelf(null);
    const found = await guest.read();
    if (found.notes.length === 0) return mine;
    const has = new Set(mine.notes.map((note) => note.id));
    const added = found.notes.filter((note) => !has.has(note.id));
    for (const note of added) await place!.put(note);
    for (const note of found.notes) await guest.drop(note.id);
    return { ...mine, notes: [...added, ...mine.notes] };
  }

  async function read(): Promise<void> {
    const mine = ++turn;
    owner = members.now();
    notes.set({ list: null, failed: false });
    state.set('local');
    book = EMPTY;
    stored = new Map();
    place = null;
    if (owner === undefined) return;
    const own = shelf(owner);
    try {
      let found = await own.read();
      if (mine !== turn) return;
      place = own;
      if (owner) found = await adopt(found);
      if (mine !== turn) return;
      stored = new Map(found.notes.map((note) => [note.id, note]));
      storedGone = found.gone;
      quietly(() => publish(purgeTrash(found, clock())));
      tidy();
      if (owner) later(true, 0);
    } catch {
      if (mine !== turn) return;
      place = null;
      notes.set({ list: null, failed: true });
    }
  }

  function follow(): void {
    if (members.now() === owner && (place || opening)) return;
    opening = read().finally(() => {
      opening = null;
    });
  }

  const notebook = {
    notes,
    state,

    /** Reads the notebook, unless it is open; once more where that failed. */
    open(): void {
      if (!following) {
        following = true;
        members.subscribe(follow);
        onReturn(() => {
          if (owner && place) later(true, 0);
        });
      }
      if (!place && !opening) {
        owner = undefined;
        follow();
      }
    },

    /** The notes as soon as they are read; rejects when they can't be. */
    ready: (): Promise<readonly Note[]> =>
      new Promise((resolve, reject) => {
        notebook.open();
        const look = (): boolean => {
          const { list, failed } = notes.get();
          if (list) resolve(list);
          else if (failed) reject(new Spoken('Your notebook can’t be read right now. Try again.'));
          return list !== null || failed;
        };
        if (look()) return;
        const stop = notes.subscribe(() => look() && stop());
      }),

    /** Whose notebook is open. */
    owner: (): string | null | undefined => owner,

    /** Stores a note and gives it back as stored. `of`: whose it is, for one that was still open as they left. */
    save(note: Note, of = owner): Note {
      if (of === undefined) return note;
      if (of !== owner || !place) {
        quietly(async () => {
          const before = shelf(of);
          await before.put(saveNote(await before.read(), note, clock()).saved);
        });
        return note;
      }
      const { book: next, saved } = saveNote(book, note, clock());
      quietly(() => publish(next));
      later(false);
      return saved;
    },

    /** For who wants to know: rejects when the phone couldn't keep what was saved. */
    kept,

    removeForever(ids: readonly string[]): void {
      quietly(() => publish(removeNotes(book, ids)));
      later(false);
    },

    syncNow: (): void => later(true, 0),
  };
  return notebook;
}

/** The signed-in member's notebook. */
export const notebook = createNotebook({
  shelfOf,
  backup: supabase && backupOf(supabase),
  members: {
    now: () => (accountKnown() ? (accountNow()?.user.id ?? null) : undefined),
    subscribe: onAccount,
  },
  onReturn: onForeground,
  clock: Date.now,
});

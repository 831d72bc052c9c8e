import { accountGone, accountKnown, accountNow, onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { supabase } from '#/core/backend';
import { createStore } from '#/core/store';
import {
  type Base,
  type Book,
  EMPTY,
  type Gone,
  inherit,
  joinGone,
  purgeTrash,
  refresh,
  removeNotes,
  rescue,
  saveNote,
  saysNoMore,
  tidyAll,
} from '#/notes/book';
import { backupOf } from '#/notes/data';
import { markOf, type Note } from '#/notes/note';
import { ownersHere, type Shelf, shelfOf } from '#/notes/shelf';
import { type Backup, sync } from '#/notes/sync';
import { onForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';
import { store as texts } from '#/platform/kv';

/** "local": nobody is signed in, so the notes live on this phone only. */
export type SyncState = 'local' | 'syncing' | 'backed-up' | 'offline';

interface Members {
  /** Undefined while it isn't known who is signed in. */
  now(): string | null | undefined;
  subscribe(fn: () => void): unknown;
  /** Whether the account was deleted; null without an answer. */
  isGone(id: string): Promise<boolean | null>;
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

/** A notebook that was open in this run of the app, and what of it lies on the phone by now. */
interface Opened {
  shelf: Shelf;
  book: Book;
  stored: Map<string, Note>;
  /** What was removed here, as it was then: another window may have brought it to its place meanwhile. */
  removed: Map<string, Note>;
  storedGone: readonly Gone[];
}

/** One member's notebook at a time: in memory, on the phone, and in the backup. */
export function createNotebook({ shelfOf: shelf, backup, members, onReturn, clock }: Parts) {
  /** Null until it was read; `failed` when that couldn't be done. */
  const notes = createStore<{ list: readonly Note[] | null; failed: boolean }>({ list: null, failed: false });
  const state = createStore<SyncState>('local');
  /** False while the phone couldn't store the last changes. */
  const safe = createStore(true);

  let owner: string | null | undefined;
  let opened: Opened | null = null;
  /** Somebody may leave while their last words are still on their way to the phone. */
  const known = new Map<string | null, Opened>();
  /** Grows with every change of member; what began before it must not end in the next notebook. */
  let turn = 0;
  let opening: Promise<void> | null = null;
  let following = false;

  function take(to: Opened, next: Book): void {
    if (next === to.book) return;
    to.book = next;
    if (to === opened) notes.set({ list: next.notes, failed: false });
  }

  /** Stores a note, or its removal, where another window of the browser may have changed or removed it meanwhile. */
  async function storeNote(to: Opened, id: string): Promise<void> {
    const { shelf: place, stored } = to;
    const find = () => to.book.notes.find((each) => each.id === id);
    if (place.isShared) {
      const held = await place.get(id);
      const { book } = to;
      const note = find();
      const own = to.removed.get(id);
      const last = own && held && markOf(own) === markOf(held) ? own : stored.get(id);
      if (held) take(to, rescue(book, held, last));
      else if (note && last && saysNoMore(note, last))
        take(to, { ...book, notes: book.notes.filter((each) => each !== note) });
      // What is to be known of a removal is stored before it, and what lost its place before what has it now.
      if (to.book.gone !== book.gone || to.book.notes.length > book.notes.length) return;
    }
    const note = find();
    if (note) await place.put(note);
    else await place.drop(id);
    if (note) stored.set(id, note);
    else stored.delete(id);
  }

  async function store(to: Opened): Promise<void> {
    // A note that can't be stored must not keep the others from being stored.
    const failures: unknown[] = [];
    const attempt = (write: () => Promise<void>) => write().catch((error) => failures.push(error));
    for (let round = EMPTY; round !== to.book; ) {
      round = to.book;
      const { notes: all, gone } = round;
      if (gone !== to.storedGone) {
        await attempt(async () => {
          await to.shelf.changeGone((there) => joinGone(there, to.storedGone, gone));
          to.storedGone = gone;
        });
      }
      const left = new Set(to.stored.keys());
      const isNew = (note: Note) => !to.stored.has(note.id);
      for (const note of [...all.filter(isNew), ...all.filter((each) => !isNew(each))]) {
        left.delete(note.id);
        if (to.stored.get(note.id) !== note) await attempt(() => storeNote(to, note.id));
      }
      for (const id of left) await attempt(() => storeNote(to, id));
    }
    if (failures.length > 0) throw failures[0];
  }

  /** Takes in what other windows of the browser have stored and removed. */
  async function look(to: Opened): Promise<void> {
    if (!to.shelf.isShared) return;
    const there = await to.shelf.read();
    take(to, refresh(to.book, { notes: [...to.stored.values()], gone: to.storedGone }, there));
    to.storedGone = there.gone;
    const rows = new Map(there.notes.map((note) => [note.id, note]));
    const here = new Map(to.book.notes.map((note) => [note.id, note]));
    for (const id of to.stored.keys()) if (!here.has(id) && !rows.has(id)) to.stored.delete(id);
    for (const [id, note] of here) if (rows.get(id) === note) to.stored.set(id, note);
  }

  /** Ends when the phone holds the notebook as it is now; rejects when it couldn't. The next change tries again. */
  function kept(of = opened, looking = false): Promise<void> {
    if (!of) return Promise.resolve();
    const run = of.shelf.alone(async () => {
      if (looking) await look(of);
      await store(of);
    });
    const end = (works: boolean) => {
      if (of === opened) safe.set(works);
    };
    run.then(
      () => end(texts.lasts()),
      () => end(false),
    );
    return run;
  }

  function publish(next: Book): Promise<void> {
    opened!.book = next;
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
    if (running || asked === 'no' || !backup || !owner || !opened) return;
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
          return opened!.book;
        },
        async change(next: (now: Book) => Book) {
          mineStill();
          const changed = next(opened!.book);
          // What a full phone can't store is safe in the backup all the sooner.
          if (changed !== opened!.book) await publish(changed).catch(() => {});
        },
      };
      if (whole) await kept(opened, true).catch(() => {});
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
    const { shelf: place, book } = opened!;
    const { book: next, before } = tidyAll(book, clock());
    if (next === book) return;
    if (Object.keys(before).length > 0) quietly(() => place.putBefore(before));
    quietly(() => publish(next));
    later(false);
  }

  async function load(who: string | null): Promise<Opened> {
    const before = known.get(who);
    // Another window of the browser may have given a guest's notes to a member by now.
    if (before) await kept(before, true).catch(() => {});
    else {
      const place = shelf(who);
      // In one turn: what a closed page has left gets its place before another window can change or remove it.
      const read = await place.alone(async () => {
        const book = await place.read();
        const stored = new Map(book.notes.map((note) => [note.id, note]));
        const found = {
          shelf: place,
          book: await place.readLatest(book),
          stored,
          removed: new Map(),
          storedGone: book.gone,
        };
        await store(found).catch(() => {});
        return found;
      });
      if (!known.has(who)) known.set(who, read);
    }
    return known.get(who)!;
  }

  /** Moves notes into the open notebook. They leave their old place once they lie in the new one. */
  async function takeOver(from: Opened, moving: readonly Note[], as = moving): Promise<void> {
    if (moving.length === 0) return;
    from.book = { ...from.book, notes: from.book.notes.filter((note) => !moving.includes(note)) };
    try {
      await publish(inherit(opened!.book, as));
    } catch {
      take(from, inherit(from.book, moving));
      return;
    }
    await kept(from);
  }

  /** While nobody is signed in, the notes of deleted accounts show. The notebook doesn't wait for the answers. */
  async function takeOrphans(): Promise<void> {
    const mine = turn;
    for (const id of await ownersHere()) {
      if (!(await members.isGone(id))) continue;
      const from = await load(id);
      if (mine !== turn) return;
      const { notes: left } = from.book;
      const orphans = left.map((note) => ({ ...note, orphan: true, synced: undefined, sent: undefined }));
      await takeOver(from, left, orphans);
    }
  }

  async function read(): Promise<void> {
    const mine = ++turn;
    owner = members.now();
    notes.set({ list: null, failed: false });
    state.set('local');
    opened = null;
    if (owner === undefined) return;
    try {
      const [found, guest] = [await load(owner), await load(null)];
      if (mine !== turn) return;
      opened = found;
      // What somebody wrote here without an account goes to the first member who signs in.
      if (guest !== found)
        quietly(() =>
          takeOver(
            guest,
            guest.book.notes.filter((note) => !note.orphan),
          ),
        );
      else quietly(takeOrphans);
      quietly(() => publish(purgeTrash(found.book, clock())));
      tidy();
      if (owner) later(true, 0);
    } catch {
      if (mine === turn) notes.set({ list: null, failed: true });
    }
  }

  function follow(): void {
    if (members.now() === owner && (opened || opening)) return;
    opening = read().finally(() => {
      opening = null;
    });
  }

  const noteIn = (place: Opened | undefined, id: string) => place?.book.notes.find((note) => note.id === id);
  /** The notebook of `of` that a note belongs to. What a guest wrote has gone with the member who signed in. */
  function placeOf(of: string | null | undefined, id: string): Opened | undefined {
    const own = of === undefined ? undefined : known.get(of);
    return of === null && opened && !noteIn(own, id) ? opened : own;
  }

  const notebook = {
    notes,
    state,
    safe,

    /** Reads the notebook, once more where that failed. One that is open looks for what other phones have written. */
    open(): void {
      if (!following) {
        following = true;
        members.subscribe(follow);
        onReturn(() => {
          if (owner) later(true, 0);
          else quietly(() => kept(opened, true));
        });
      }
      if (!opened && !opening) {
        owner = undefined;
        follow();
      } else if (opened) {
        const book = purgeTrash(opened.book, clock());
        if (book !== opened.book) quietly(() => publish(book));
        if (owner) later(true, 0);
        else quietly(takeOrphans);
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

    /** A note as it is now; `of` whose it is, as they may have left. */
    find: (id: string, of = owner): Note | undefined => noteIn(placeOf(of, id), id),

    /**
     * Stores a note and gives it back as stored. For one that was open for a while, `over` is the copy that it was
     * written from, and `of` whose it is: they may have left meanwhile.
     */
    save(note: Note, { over, of = owner }: { over?: Base; of?: string | null } = {}): Note {
      const place = placeOf(of, note.id);
      if (!place) return note;
      const { book: next, saved } = saveNote(place.book, note, clock(), over);
      if (place.shelf.isShared)
        // What has lost its place to these words stands behind them, and goes first.
        for (const each of next.notes.filter((one) => !place.book.notes.includes(one)).reverse()) {
          const last = place.stored.get(each.id);
          quietly(() => place.shelf.hurry(each, last && markOf(last)));
        }
      if (place !== opened) {
        place.book = next;
        quietly(() => kept(place));
        return saved;
      }
      quietly(() => publish(next));
      later(false);
      return saved;
    },

    /** For who wants to know: rejects when the phone couldn't keep what was saved. */
    kept: () => kept(),

    removeForever(ids: readonly string[]): void {
      const { book, stored, removed } = opened!;
      for (const note of book.notes.filter((each) => ids.includes(each.id))) {
        removed.set(note.id, note);
        if (!stored.has(note.id)) stored.set(note.id, note);
      }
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
    isGone: accountGone,
  },
  onReturn: onForeground,
  clock: Date.now,
});

import { FORMAT_VERSION } from './blocks';
import { type Note, titleOf } from './note';
import { arrange } from './tidy';

/**
 * A notebook as one phone holds it, and what of it the backup still has to hear. Every change is a function from
 * one book to the next, so that any order of saves, answers and lost connections can be tried.
 */
export interface Book {
  notes: readonly Note[];
  gone: readonly Gone[];
}
/** A note removed for good on this phone; `over` are the copies that the backup may hold of it. */
export interface Gone {
  id: string;
  over: number[];
}
export const EMPTY: Book = { notes: [], gone: [] };

/** What the backup says it holds of a note, without the note. */
export interface Held {
  id: string;
  updatedAt: number;
}

/** For the backup: it takes a change only over one of these copies, or where it holds none. */
export interface Change {
  id: string;
  /** Absent: the note goes. */
  note?: Note;
  over: number[];
}

const TRASH_TIME = 30 * 86_400_000;

const byId = <Value extends { id: string }>(list: readonly Value[]): Map<string, Value> =>
  new Map(list.map((each) => [each.id, each]));

/** The copies of this phone that the backup may hold. */
const known = ({ synced, sent = [] }: Note): number[] => (synced === undefined ? sent : [synced, ...sent]);

/** A note's clock never goes back; `jump` keeps phones apart whose clocks are both behind it. */
const later = (now: number, before: number, jump = Math.random()): number =>
  Math.max(now, before + 1 + Math.floor(jump * 1000));

const holdsText = (note: Note, of: Note): boolean =>
  note.title.includes(of.title.trim()) && note.body.includes(of.body.trim());

/** What was locked in one copy is locked in the other too: no lock is lost to a phone that hadn't heard of it. */
const lockedLike = (note: Note, other: Note): Note =>
  other.locked && !note.locked ? { ...note, locked: true, updatedAt: later(0, note.updatedAt) } : note;

/** A text that lost its place to another becomes a note of its own, the same one on every phone. */
const setAside = (note: Note, kept: Note): Note =>
  lockedLike(
    {
      ...note,
      id: `${note.id.split('-')[0]}-${note.updatedAt.toString(36)}`,
      title: `${titleOf(note)} (other copy)`,
      // The files stay with the note that keeps its place.
      attachments: [],
      synced: undefined,
      sent: undefined,
    },
    kept,
  );

/**
 * Stores a note, in its place or in front. `over` is the `updatedAt` of the copy that it was written from: where
 * another has come in since, what only that one says becomes a note of its own.
 */
export function saveNote(book: Book, note: Note, now: number, over?: number): { book: Book; saved: Note } {
  const before = book.notes.find((each) => each.id === note.id);
  const written: Note = {
    ...note,
    synced: before?.synced,
    sent: before?.sent,
    updatedAt: before ? later(now, before.updatedAt) : now,
  };
  if (!before) return { book: { ...book, notes: [written, ...book.notes] }, saved: written };
  const isNews = over !== undefined && over !== before.updatedAt;
  const saved = isNews ? lockedLike(written, before) : written;
  const notes = book.notes.map((each) => (each === before ? saved : each));
  if (isNews && !holdsText(saved, before)) notes.push(setAside(before, saved));
  return { book: { ...book, notes }, saved };
}

/** Takes in the notes that somebody wrote here before they signed in. */
export function inherit(book: Book, notes: readonly Note[]): Book {
  const mine = byId(book.notes);
  const added = notes.flatMap((note) => {
    const own = mine.get(note.id);
    if (!own) return [note];
    return holdsText(own, note) ? [] : [setAside(note, own)];
  });
  return added.length > 0 ? { ...book, notes: [...added, ...book.notes] } : book;
}

/** Removes notes for good. */
export function removeNotes(book: Book, ids: readonly string[]): Book {
  const leaving = book.notes.filter((note) => ids.includes(note.id));
  if (leaving.length === 0) return book;
  const gone = leaving.map((note) => ({ id: note.id, over: known(note) }));
  return {
    notes: book.notes.filter((note) => !leaving.includes(note)),
    gone: [...book.gone, ...gone.filter((each) => each.over.length > 0)],
  };
}

export function purgeTrash(book: Book, now: number): Book {
  const old = book.notes.filter((note) => note.trashedAt && now - note.trashedAt >= TRASH_TIME);
  return removeNotes(
    book,
    old.map((note) => note.id),
  );
}

/** Brings texts of older forms up to date; `before` holds the texts that changed. */
export function tidyAll(book: Book, now: number): { book: Book; before: Record<string, string> } {
  const before: Record<string, string> = {};
  if (book.notes.every((note) => note.fmt >= FORMAT_VERSION)) return { book, before };
  const notes = book.notes.map((note) => {
    if (note.fmt >= FORMAT_VERSION) return note;
    const body = arrange(note.body);
    if (body === note.body) return { ...note, fmt: FORMAT_VERSION };
    before[note.id] = note.body;
    return { ...note, body, fmt: FORMAT_VERSION, updatedAt: later(now, note.updatedAt) };
  });
  return { book: { ...book, notes }, before };
}

/** What the backup has to hear. */
export function changesOf(book: Book): Change[] {
  const changed = book.notes.filter((note) => note.updatedAt !== note.synced);
  return [...book.gone, ...changed.map((note) => ({ id: note.id, note, over: known(note) }))];
}

/** Remembered before the changes leave, for an answer may get lost on its way back. */
export function sending(book: Book, changes: readonly Change[]): Book {
  const leaving = byId(changes);
  const notes = book.notes.map((note) => {
    const copy = leaving.get(note.id)?.note;
    if (!copy || known(note).includes(copy.updatedAt)) return note;
    return { ...note, sent: [...(note.sent ?? []), copy.updatedAt] };
  });
  return { ...book, notes };
}

/** The backup took these changes. Notes may have been changed or removed again since they left. */
export function taken(book: Book, changes: readonly Change[]): Book {
  const done = byId(changes);
  return {
    notes: book.notes.map((note) => {
      const copy = done.get(note.id)?.note;
      return copy ? { ...note, synced: copy.updatedAt, sent: undefined } : note;
    }),
    gone: book.gone.filter((each) => !changes.includes(each)),
  };
}

/** The notes to fetch: the backup holds a copy that this phone doesn't know. */
export function unseen(book: Book, held: readonly Held[]): string[] {
  const copies = new Map(book.gone.map((each) => [each.id, each.over]));
  for (const note of book.notes) copies.set(note.id, known(note));
  return held.filter(({ id, updatedAt }) => !copies.get(id)?.includes(updatedAt)).map((each) => each.id);
}

/** Joins a note with a copy of the backup that this phone didn't know; the second is a text without a place. */
function join(mine: Note, copy: Note): [Note, Note?] {
  // The files stay on the phone that made them.
  const theirs = { ...copy, attachments: mine.attachments, synced: copy.updatedAt, sent: undefined };
  if (mine.updatedAt === mine.synced) return [theirs];
  // Both were changed since they last met: the later one stays in its place.
  const ours = { ...mine, synced: copy.updatedAt, sent: undefined };
  const [kept, lost] = mine.updatedAt > copy.updatedAt ? [ours, copy] : [theirs, mine];
  const safe = lockedLike(kept, lost);
  return holdsText(kept, lost) ? [safe] : [safe, setAside(lost, kept)];
}

/**
 * Takes in what the backup holds: `held` is the whole list, `fetched` the notes that `unseen` named. What the list
 * lacks was removed for good on another phone; it stays here unless it lay in the trash.
 */
export function meet(book: Book, held: readonly Held[], fetched: readonly Note[]): Book {
  const there = byId(held);
  const copies = byId(fetched);
  const aside: Note[] = [];
  const notes = book.notes.flatMap((note) => {
    const copy = copies.get(note.id);
    if (copy && !known(note).includes(copy.updatedAt)) {
      const [kept, lost] = join(note, copy);
      if (lost) aside.push(lost);
      return [kept];
    }
    const at = there.get(note.id)?.updatedAt;
    if (at !== undefined) {
      const isNews = at !== note.synced && known(note).includes(at);
      return [isNews ? { ...note, synced: at, sent: undefined } : note];
    }
    if (known(note).length === 0) return [note];
    const isTrash = note.trashedAt !== null && note.updatedAt === note.synced;
    return isTrash ? [] : [{ ...note, synced: undefined, sent: undefined }];
  });

  const gone = book.gone.filter((each) => each.over.includes(there.get(each.id)?.updatedAt ?? -1));
  const has = new Set([...book.notes, ...gone].map((each) => each.id));
  for (const copy of [...fetched, ...aside]) {
    if (has.has(copy.id)) continue;
    has.add(copy.id);
    notes.push(aside.includes(copy) ? copy : { ...copy, synced: copy.updatedAt, sent: undefined });
  }
  return { notes, gone };
}

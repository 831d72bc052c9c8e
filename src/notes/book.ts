import { shortId } from '#/core/ids';
import { FORMAT_VERSION } from '#/notes/blocks';
import { type Copy, markOf, type Note, titleOf } from '#/notes/note';
import { arrange } from '#/notes/tidy';

/**
 * A notebook as one phone holds it, and what of it the backup still has to hear. Every change is a function from
 * one book to the next, so that any order of saves, answers and lost connections can be tried.
 */
export interface Book {
  notes: readonly Note[];
  gone: readonly Gone[];
}
/** A note removed for good on this phone; `over` are the marks of the copies that the backup may hold of it. */
export interface Gone {
  id: string;
  over: string[];
}
export const EMPTY: Book = { notes: [], gone: [] };

/** What the backup says it holds of a note, without the note. */
export interface Held extends Copy {
  id: string;
}

/** For the backup: it takes a change only over one of these copies, or where it holds none. */
export interface Change {
  id: string;
  /** The note as it is now; absent when it was removed. */
  note?: Note;
  over: string[];
}

const TRASH_TIME = 30 * 86_400_000;

const byId = <Value extends { id: string }>(list: readonly Value[]): Map<string, Value> =>
  new Map(list.map((each) => [each.id, each]));

/** The copies of this phone that the backup may hold. */
const known = ({ synced, sent = [] }: Note): string[] => (synced === undefined ? sent : [synced, ...sent]);

/** The note as a copy of its own. Its clock never goes back, whatever the phone's says. */
const asCopy = (note: Note, now: number, before = note.updatedAt): Note => ({
  ...note,
  updatedAt: Math.max(now, before + 1),
  copy: shortId(8),
});

const isChanged = (note: Note): boolean => markOf(note) !== note.synced;

const holdsText = (note: Note, of: Note): boolean =>
  note.title.includes(of.title.trim()) && note.body.includes(of.body.trim());

/** What was locked in one copy is locked in the other too: no lock is lost to a phone that hadn't heard of it. */
const lockedLike = (note: Note, other: Note): Note =>
  other.locked && !note.locked ? asCopy({ ...note, locked: true }, 0) : note;

/** A text that lost its place to another becomes a note of its own, the same one on every phone. */
const setAside = (note: Note, kept: Note): Note =>
  lockedLike(
    {
      ...note,
      id: `${note.id.split('-')[0]}-${note.updatedAt.toString(36)}${note.copy ?? ''}`,
      title: `${titleOf(note)} (other copy)`,
      // The files stay with the note that keeps its place.
      attachments: [],
      synced: undefined,
      sent: undefined,
    },
    kept,
  );

/**
 * Stores a note, in its place or in front. `over` is the mark of the copy that it was written from: where another has
 * come in since, what only that one says becomes a note of its own.
 */
export function saveNote(book: Book, note: Note, now: number, over?: string): { book: Book; saved: Note } {
  const before = book.notes.find((each) => each.id === note.id);
  const written = asCopy(
    { ...note, synced: before?.synced, sent: before?.sent },
    now,
    before?.updatedAt ?? 0,
  );
  if (!before) return { book: { ...book, notes: [written, ...book.notes] }, saved: written };
  const isNews = over !== undefined && over !== markOf(before);
  const saved = isNews ? lockedLike(written, before) : written;
  const notes = book.notes.map((each) => (each === before ? saved : each));
  if (isNews && !holdsText(saved, before)) notes.push(setAside(before, saved));
  return { book: { ...book, notes }, saved };
}

/** Saves the words of a copy that is about to be written over, for another window of the browser has stored it. */
export function rescue(book: Book, copy: Note): Book {
  const note = book.notes.find((each) => each.id === copy.id);
  return !note || holdsText(note, copy) ? book : { ...book, notes: [...book.notes, setAside(copy, note)] };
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
    return asCopy({ ...note, body, fmt: FORMAT_VERSION }, now);
  });
  return { book: { ...book, notes }, before };
}

/** What the backup has to hear. */
export function changesOf(book: Book): Change[] {
  const changed = book.notes.filter(isChanged);
  return [...book.gone, ...changed.map((note) => ({ id: note.id, note, over: known(note) }))];
}

/** Remembered before the changes leave, for an answer may get lost on its way back. */
export function sending(book: Book, changes: readonly Change[]): Book {
  const leaving = byId(changes);
  const notes = book.notes.map((note) => {
    const copy = leaving.get(note.id)?.note;
    if (!copy || known(note).includes(markOf(copy))) return note;
    return { ...note, sent: [...(note.sent ?? []), markOf(copy)] };
  });
  return { ...book, notes };
}

/** The backup took these changes. Notes may have been changed or removed again since they left. */
export function taken(book: Book, changes: readonly Change[]): Book {
  const done = byId(changes);
  return {
    notes: book.notes.map((note) => {
      const copy = done.get(note.id)?.note;
      return copy ? { ...note, synced: markOf(copy), sent: undefined } : note;
    }),
    gone: book.gone.filter((each) => !changes.includes(each)),
  };
}

/** The notes to fetch: the backup holds a copy that this phone doesn't know. */
export function unseen(book: Book, held: readonly Held[]): string[] {
  const copies = new Map(book.gone.map((each) => [each.id, each.over]));
  for (const note of book.notes) copies.set(note.id, known(note));
  return held.filter((each) => !copies.get(each.id)?.includes(markOf(each))).map((each) => each.id);
}

/** Joins a note with a copy of the backup that this phone didn't know; the second is a text without a place. */
function join(mine: Note, copy: Note): [Note, Note?] {
  // The files stay on the phone that made them.
  const theirs = { ...copy, attachments: mine.attachments, synced: markOf(copy), sent: undefined };
  if (!isChanged(mine)) return [theirs];
  // Both were changed since they last met: the later one stays in its place.
  const ours = { ...mine, synced: markOf(copy), sent: undefined };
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
  const markThere = (id: string) => (there.has(id) ? markOf(there.get(id)!) : undefined);
  const copies = byId(fetched);
  const aside: Note[] = [];
  const notes = book.notes.flatMap((note) => {
    const copy = copies.get(note.id);
    if (copy && !known(note).includes(markOf(copy))) {
      const [kept, lost] = join(note, copy);
      if (lost) aside.push(lost);
      return [kept];
    }
    const mark = markThere(note.id);
    if (mark) {
      const isNews = mark !== note.synced && known(note).includes(mark);
      return [isNews ? { ...note, synced: mark, sent: undefined } : note];
    }
    if (known(note).length === 0) return [note];
    const isTrash = note.trashedAt !== null && !isChanged(note);
    return isTrash ? [] : [{ ...note, synced: undefined, sent: undefined }];
  });

  const gone = book.gone.filter((each) => each.over.includes(markThere(each.id) ?? ''));
  const has = new Set([...book.notes, ...gone].map((each) => each.id));
  for (const copy of [...fetched, ...aside]) {
    if (has.has(copy.id)) continue;
    has.add(copy.id);
    notes.push(aside.includes(copy) ? copy : { ...copy, synced: markOf(copy), sent: undefined });
  }
  return { notes, gone };
}

import { shortId } from '#/core/ids';
import { FORMAT_VERSION } from '#/notes/blocks';
import { type Attachment, type Copy, markOf, type Note, readMark, titleOf } from '#/notes/note';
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
  /** This copy was the last: the note was removed for good. */
  removed?: boolean;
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

/** Whether a note says all that the other copy does, or that one only what both of them began with. */
const holdsText = (note: Note, of: Note, last?: Base): boolean =>
  (of.title === last?.title && of.body === last.body) ||
  (note.title.includes(of.title.trim()) && note.body.includes(of.body.trim()));

/** Whether a note has neither words nor files that the other copy lacks. */
export const saysNoMore = (note: Note, than: Note): boolean =>
  holdsText(than, note) && withFiles(than, note, undefined) === than;

/** What was locked in one copy is locked in the other too: no lock is lost to a phone that hadn't heard of it. */
const lockedLike = (note: Note, other: Note): Note =>
  other.locked && !note.locked ? asCopy({ ...note, locked: true }, 0) : note;

/** A copy from which two others were made; of one that a closed page has left, only its mark is known. */
export type Base = Copy & Partial<Pick<Note, 'title' | 'body' | 'attachments'>>;

/** What was added to the other copy since `last` is added to this one, too. */
function withFiles(note: Note, other: Note, last: Base | undefined): Note {
  const old = [...note.attachments, ...(last?.attachments ?? [])];
  const isNew = (file: Attachment) => !old.some((each) => each.uri === file.uri);
  const added = other.attachments.filter(isNew);
  return added.length > 0 ? asCopy({ ...note, attachments: [...note.attachments, ...added] }, 0) : note;
}

/** Where a copy goes that lost its place: behind the id of the note that it was. */
const originOf = (id: string): string => id.split('-')[0]!;
const asideId = (id: string, { updatedAt, copy = '' }: Copy): string =>
  `${originOf(id)}-${updatedAt.toString(36)}${copy}`;
const asideTitle = (note: Note): string => `${titleOf(note)} (other copy)`;

/** A text that lost its place to another becomes a note of its own, the same one on every phone. */
const setAside = (note: Note, kept: Note): Note =>
  lockedLike(
    {
      ...note,
      id: asideId(note.id, note),
      title: asideTitle(note),
      // The files stay with the note that keeps its place.
      attachments: [],
      synced: undefined,
      sent: undefined,
    },
    kept,
  );

/** The same copy is set aside once, however often it is met. */
const withAside = (notes: readonly Note[], aside: Note): readonly Note[] =>
  notes.some((each) => each.id === aside.id) ? notes : [...notes, aside];

/**
 * Stores a note, in its place or in front. `over` is the copy that it was written from: where another has come in
 * since, what only that one says becomes a note of its own.
 */
export function saveNote(book: Book, note: Note, now: number, over?: Base): { book: Book; saved: Note } {
  const before = book.notes.find((each) => each.id === note.id);
  const isOver = (each: Note) => over !== undefined && markOf(each) === markOf(over);
  const isNews = over !== undefined && !(before && isOver(before));
  const aside = isNews && book.notes.find((each) => isOver(each) && originOf(each.id) === originOf(note.id));
  if (aside) {
    // That copy has lost its place: whoever writes goes on there, and not in one more copy at every pause.
    const files = before?.attachments.map((each) => each.uri) ?? [];
    const attachments = note.attachments.filter((each) => !files.includes(each.uri));
    return saveNote(book, { ...note, id: aside.id, title: asideTitle(note), attachments }, now, over);
  }
  const written = asCopy(
    { ...note, synced: before?.synced, sent: before?.sent },
    now,
    before?.updatedAt ?? 0,
  );
  if (!before) return { book: { ...book, notes: [written, ...book.notes] }, saved: written };
  const saved = isNews ? withFiles(lockedLike(written, before), before, over) : written;
  const notes = book.notes.map((each) => (each === before ? saved : each));
  const isLost = isNews && !holdsText(saved, before, over);
  return { book: { ...book, notes: isLost ? withAside(notes, setAside(before, saved)) : notes }, saved };
}

/** A note that has the words of another copy may go over all that the other may. */
function knowing(note: Note, other: Note): Note {
  const more = known(other).filter((mark) => !known(note).includes(mark));
  return more.length > 0 ? { ...note, sent: [...(note.sent ?? []), ...more] } : note;
}

/**
 * Meets a note as it lies on the phone, where this window has left `last`. What another window has stored since keeps
 * its place, and what only this one's copy says becomes a note of its own.
 */
export function rescue(book: Book, held: Note, last: Base | undefined): Book {
  const { id } = held;
  const isLast = (note: Note) => last !== undefined && markOf(note) === markOf(last);
  const note = book.notes.find((each) => each.id === id);
  if (!note) {
    // Removed here by somebody who hadn't seen these words.
    if (!isLast(held)) return { ...book, notes: [...book.notes, held] };
    const over = book.gone.find((each) => each.id === id)?.over ?? [];
    if (known(held).every((mark) => over.includes(mark))) return book;
    const gone = { id, over: [...new Set([...over, ...known(held)])] };
    return { ...book, gone: [...book.gone.filter((each) => each.id !== id), gone] };
  }
  const keep = (kept: Note): Book =>
    kept === note ? book : { ...book, notes: book.notes.map((each) => (each === note ? kept : each)) };
  if (isLast(held)) return keep(knowing(note, held));
  if (isLast(note)) return keep(knowing(held, note));
  if (isChanged(note) && holdsText(note, held, last))
    return keep(withFiles(lockedLike(knowing(note, held), held), held, last));
  const whole = withFiles(lockedLike(held, note), note, last);
  // The backup has these words, and brings them again.
  if (!isChanged(note) || holdsText(held, note, last)) return keep(whole);
  return { ...book, notes: withAside(keep(whole).notes, setAside(note, held)) };
}

/** The notebook with what other windows of the browser have stored since `last`; what is changed here stays. */
export function refresh(book: Book, last: Book, there: Book): Book {
  const [before, rows] = [byId(last.notes), byId(there.notes)];
  const notes = book.notes.flatMap((note) => {
    if (before.get(note.id) !== note) return [note];
    const row = rows.get(note.id);
    if (!row) return [];
    return [markOf(row) === markOf(note) && row.synced === note.synced ? note : row];
  });
  const has = byId(notes);
  const added = there.notes.filter(({ id }) => !has.has(id) && !before.has(id));
  return { notes: [...added, ...notes], gone: joinGone(there.gone, last.gone, book.gone) };
}

/** The removals that are kept, with what changed here since `last`. */
export function joinGone(there: readonly Gone[], last: readonly Gone[], now: readonly Gone[]): Gone[] {
  const signs = (list: readonly Gone[]) => new Set(list.map((each) => JSON.stringify(each)));
  const [kept, before, after] = [signs(there), signs(last), signs(now)];
  const has = (set: Set<string>, each: Gone) => set.has(JSON.stringify(each));
  return [
    ...there.filter((each) => has(after, each) || !has(before, each)),
    ...now.filter((each) => !has(kept, each) && !has(before, each)),
  ];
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
  const sent = leaving.filter((note) => known(note).length > 0);
  const gone = sent.map((note) => ({ id: note.id, over: [...new Set([...known(note), markOf(note)])] }));
  return {
    notes: book.notes.filter((note) => !leaving.includes(note)),
    gone: [...book.gone, ...gone],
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
  return held
    .filter((each) => !each.removed && !copies.get(each.id)?.includes(markOf(each)))
    .map((each) => each.id);
}

/**
 * Joins a note with a copy of the backup that this phone didn't know; the second is a text without a place. `aside` is
 * the mark of an earlier copy of this phone that another one has set aside already: mine goes on there.
 */
function join(mine: Note, copy: Note, aside?: string): [Note, Note?] {
  // The files stay on the phone that made them.
  const theirs = { ...copy, attachments: mine.attachments, synced: markOf(copy), sent: undefined };
  if (!isChanged(mine)) return [theirs];
  // Both were changed since they last met: the later one stays in its place.
  const ours = { ...mine, synced: markOf(copy), sent: undefined };
  const isLater = aside === undefined && mine.updatedAt > copy.updatedAt;
  const [kept, lost] = isLater ? [ours, copy] : [theirs, mine];
  const safe = lockedLike(kept, lost);
  if (holdsText(kept, lost)) return [safe];
  const apart = setAside(lost, kept);
  return [safe, aside ? { ...apart, id: asideId(mine.id, readMark(aside)), synced: aside } : apart];
}

/**
 * Takes in what the backup holds: `held` is the whole list, `fetched` the notes that `unseen` named. What was removed
 * for good on another phone goes here too, unless somebody has changed it since; what the backup has lost stays.
 */
export function meet(book: Book, held: readonly Held[], fetched: readonly Note[]): Book {
  const there = byId(held.filter((each) => !each.removed));
  const removed = byId(held.filter((each) => each.removed));
  const markThere = (id: string) => (there.has(id) ? markOf(there.get(id)!) : undefined);
  const copies = byId(fetched);
  const own = byId(book.notes);
  const left = byId(book.gone);
  const aside = new Map<string, Note>();
  const asideOf = (note: Note) =>
    known(note).find((mark) => {
      const id = asideId(note.id, readMark(mark));
      const there = own.get(id) ?? copies.get(id);
      const isSame = there && markOf(there) === mark && markThere(id) === mark;
      return (
        isSame && id !== note.id && !left.has(id) && holdsText({ ...note, title: asideTitle(note) }, there)
      );
    });
  const notes = book.notes.flatMap((note) => {
    const copy = copies.get(note.id);
    if (copy && !known(note).includes(markOf(copy))) {
      const [kept, lost] = join(note, copy, asideOf(note));
      if (lost) aside.set(lost.id, lost);
      return [kept];
    }
    const mark = markThere(note.id);
    if (mark) {
      const isNews = mark !== note.synced && known(note).includes(mark);
      return [isNews ? { ...note, synced: mark, sent: undefined } : note];
    }
    if (known(note).length === 0) return [note];
    const last = removed.get(note.id);
    if (last && (!isChanged(note) || markOf(last) === markOf(note))) return [];
    return [{ ...note, synced: undefined, sent: undefined }];
  });

  const gone = book.gone.filter((each) => each.over.includes(markThere(each.id) ?? ''));
  const has = new Set([...book.notes, ...gone].map((each) => each.id));
  const add = (copy: Note) => {
    if (!has.has(copy.id)) notes.push(copy);
    has.add(copy.id);
  };
  for (const copy of aside.values()) add(copy);
  for (const copy of fetched) add({ ...copy, synced: markOf(copy), sent: undefined });
  const goesOn = (note: Note) => {
    const copy = aside.get(note.id);
    return copy?.synced === markOf(note) ? copy : note;
  };
  return { notes: aside.size > 0 ? notes.map(goesOn) : notes, gone };
}

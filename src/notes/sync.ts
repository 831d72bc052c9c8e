import { type Book, type Change, changesOf, type Held, meet, sending, taken, unseen } from '#/notes/book';
import type { Note } from '#/notes/note';

/** The member's notes in the backend. Every call throws when it didn't get its answer. */
export interface Backup {
  /** All that it holds, without the notes themselves. */
  list(): Promise<Held[]>;
  fetch(ids: readonly string[]): Promise<Note[]>;
  /** Answers the ids of the changes that it refused, for it holds another copy. */
  keep(changes: readonly Change[]): Promise<string[]>;
}

/** The notebook as it is at each moment: the member goes on writing while a sync waits for answers. */
export interface Open {
  get(): Book;
  /** Ends when the new book is stored. */
  change(next: (book: Book) => Book): Promise<void>;
}

const ROUNDS = 5;
/** Small parcels arrive on a poor connection, and what arrived needn't go again. */
const PARCEL = 300_000;
/** Notes to fetch at once. */
const HANDFUL = 25;

function parcels(changes: readonly Change[]): Change[][] {
  const made: Change[][] = [];
  let size = PARCEL;
  for (const change of changes) {
    const more = (change.note?.body.length ?? 0) + 500;
    if (size + more > PARCEL) {
      made.push([]);
      size = 0;
    }
    made.at(-1)!.push(change);
    size += more;
  }
  return made;
}

/**
 * Brings the notebook and its backup together. `whole` looks at everything that the backup holds; else only what
 * changed here goes up, and only where another phone was quicker the rest is looked at too.
 */
export async function sync(backup: Backup, book: Open, whole: boolean): Promise<void> {
  let look = whole;
  for (let round = 0; round < ROUNDS; round++) {
    const failures: unknown[] = [];
    // A note that doesn't pass, as a very long one on a poor connection, must not hold up all others.
    const attempt = (work: () => Promise<void>) => work().catch((error) => failures.push(error));
    if (look) {
      const held = await backup.list();
      const ids = unseen(book.get(), held);
      await book.change((now) => meet(now, held, []));
      for (let at = 0; at < ids.length; at += HANDFUL) {
        await attempt(async () => {
          const notes = await backup.fetch(ids.slice(at, at + HANDFUL));
          await book.change((now) => meet(now, held, notes));
        });
      }
    }
    look = false;
    for (const parcel of parcels(changesOf(book.get()))) {
      await attempt(async () => {
        await book.change((now) => sending(now, parcel));
        // Another window of the browser may have removed one.
        const here = new Set(book.get().notes.map((note) => note.id));
        const leaving = parcel.filter((change) => !change.note || here.has(change.id));
        const refused = await backup.keep(leaving);
        const done = leaving.filter((change) => !refused.includes(change.id));
        await book.change((now) => taken(now, done));
        look ||= refused.length > 0;
      });
    }
    if (failures.length > 0) throw failures[0];
    if (!look) return;
  }
  throw new Error('Other phones keep changing these notes');
}

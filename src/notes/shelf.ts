import { KEYS } from '#/core/keys';
import { readJson, writeJson } from '#/core/kv';
import { type Book, type Gone, rescue } from '#/notes/book';
import { markOf, type Note, readMark, readNote } from '#/notes/note';
import { alone } from '#/platform/alone';
import { store } from '#/platform/kv';

/**
 * Where a member's notebook lies on the phone; null is whoever uses it without an account. Each note is a row of its
 * own: saving one writes only that one, and a large notebook would be too long for a single row of the phone's store.
 */
export interface Shelf {
  /** The notebook with what a page wrote that was closed before it could store it in its place. */
  readLatest(book: Book): Promise<Book>;
  /** Runs one after the other, over all windows of a browser. */
  alone<Value>(run: () => Promise<Value>): Promise<Value>;
  /** Whether other windows of a browser may write here, too. */
  isShared: boolean;
  /** Rejects when it can't be read; what is damaged is set apart and never written over. */
  read(): Promise<Book>;
  /**
   * Stores a note at once, beside the others: a page that is being closed waits for no answers. `over` is the mark of
   * the copy that this window has stored before.
   */
  hurry(note: Note, over: string | undefined): Promise<void>;
  /** One note as it lies there now. */
  get(id: string): Promise<Note | null>;
  put(note: Note): Promise<void>;
  drop(id: string): Promise<void>;
  changeGone(next: (there: readonly Gone[]) => readonly Gone[]): Promise<void>;
  /** Texts as they were before they were tidied; the first copy of a note stays. */
  putBefore(texts: Record<string, string>): Promise<void>;
}

/** The members whose notes lie on this phone. */
export async function ownersHere(): Promise<string[]> {
  const start = `${KEYS.notes}:`;
  const rows = (await store.keys()).filter((key) => key.startsWith(start));
  return [...new Set(rows.map((key) => key.slice(start.length).split('/')[0]!))];
}

const isGone = (value: unknown): value is Gone => {
  const { id, over } = (value ?? {}) as Partial<Gone>;
  return typeof id === 'string' && Array.isArray(over);
};

function parse(text: string): Note | null {
  try {
    return readNote(JSON.parse(text));
  } catch {
    return null;
  }
}

export function shelfOf(owner: string | null): Shelf {
  const own = (key: string) => (owner ? `${key}:${owner}` : key);
  const rows = `${own(KEYS.notes)}/`;
  const latest = `${own(KEYS.notesLatest)}/`;
  const unreadable = () => new Error('The phone could not read this');
  const writing = async (done: Promise<boolean>) => {
    if (!(await done)) throw new Error('The phone could not store this');
  };

  /** Begun in the same moment: a page that is closed has done both or neither. */
  const settled = async (id: string, write: Promise<void>) => {
    await Promise.all([write, store.isShared && store.remove(latest + id)]);
  };

  const readGone = async (): Promise<readonly Gone[]> => {
    const gone = await readJson(own(KEYS.notesGone), (value) =>
      Array.isArray(value) ? value.filter(isGone) : [],
    );
    if (gone.state === 'unreadable') throw unreadable();
    return gone.state === 'read' ? gone.value : [];
  };

  return {
    alone: (run) => alone(rows, run),
    isShared: store.isShared,
    async read() {
      const gone = await readGone();
      const removed = new Map(gone.map((each) => [each.id, each.over]));
      const notes: Note[] = [];
      for (const [key, text] of await store.under(rows)) {
        const note = parse(text);
        // The app was closed while it removed this one.
        if (note && removed.get(note.id)?.includes(markOf(note))) await store.remove(key);
        else if (note) notes.push(note);
        else {
          await store.set(`damaged-${key}`, text);
          await store.remove(key);
        }
      }
      return { notes: notes.sort((a, b) => b.createdAt - a.createdAt), gone };
    },
    async readLatest(book) {
      let whole = book;
      for (const [, text] of store.isShared ? await store.under(latest) : []) {
        const { note: written, over } = JSON.parse(text);
        const note = readNote(written);
        if (!note) continue;
        const held = whole.notes.find((each) => each.id === note.id);
        const others = whole.notes.filter((each) => each !== held);
        const next = { ...whole, notes: [note, ...others] };
        whole = held ? rescue(next, held, over && readMark(over)) : next;
      }
      return whole;
    },
    hurry: (note, over) => store.set(latest + note.id, JSON.stringify({ note, over })),
    async get(id) {
      const text = await store.get(rows + id);
      return text === null ? null : parse(text);
    },
    put: (note) => settled(note.id, store.set(rows + note.id, JSON.stringify(note))),
    drop: (id) => settled(id, store.remove(rows + id)),
    changeGone: async (next) => writing(writeJson(own(KEYS.notesGone), next(await readGone()))),
    async putBefore(texts) {
      const key = own(KEYS.notesBefore);
      const before = await readJson(key, (value) => value as Record<string, string> | null);
      if (before.state === 'unreadable') throw unreadable();
      await writing(writeJson(key, { ...texts, ...(before.state === 'read' && before.value) }));
    },
  };
}

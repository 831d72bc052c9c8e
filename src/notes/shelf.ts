import { KEYS } from '#/core/keys';
import { readJson, writeJson } from '#/core/kv';
import type { Book, Gone } from '#/notes/book';
import { type Note, readNote } from '#/notes/note';
import { store } from '#/platform/kv';

/**
 * Where a member's notebook lies on the phone; null is whoever uses it without an account. Each note is a row of its
 * own: saving one writes only that one, and a large notebook would be too long for a single row of the phone's store.
 */
export interface Shelf {
  /** Rejects when it can't be read; what is damaged is set apart and never written over. */
  read(): Promise<Book>;
  /** One note as it lies there now. */
  get(id: string): Promise<Note | null>;
  put(note: Note): Promise<void>;
  drop(id: string): Promise<void>;
  putGone(gone: readonly Gone[]): Promise<void>;
  /** Texts as they were before they were tidied; the first copy of a note stays. */
  putBefore(texts: Record<string, string>): Promise<void>;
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
  const unreadable = () => new Error('The phone could not read this');
  const writing = async (done: Promise<boolean>) => {
    if (!(await done)) throw new Error('The phone could not store this');
  };

  return {
    async read() {
      const notes: Note[] = [];
      for (const [key, text] of await store.under(rows)) {
        const note = parse(text);
        if (note) notes.push(note);
        else {
          await store.set(`damaged-${key}`, text);
          await store.remove(key);
        }
      }
      const gone = await readJson(own(KEYS.notesGone), (value) =>
        Array.isArray(value) ? value.filter(isGone) : [],
      );
      if (gone.state === 'unreadable') throw unreadable();
      const left = gone.state === 'read' ? gone.value : [];
      const removed = new Set(left.map((each) => each.id));
      return {
        notes: notes.filter((note) => !removed.has(note.id)).sort((a, b) => b.createdAt - a.createdAt),
        gone: left,
      };
    },
    async get(id) {
      const text = await store.get(rows + id);
      return text === null ? null : parse(text);
    },
    put: (note) => store.set(rows + note.id, JSON.stringify(note)),
    drop: (id) => store.remove(rows + id),
    putGone: (gone) => writing(writeJson(own(KEYS.notesGone), gone)),
    async putBefore(texts) {
      const key = own(KEYS.notesBefore);
      const before = await readJson(key, (value) => value as Record<string, string> | null);
      if (before.state === 'unreadable') throw unreadable();
      await writing(writeJson(key, { ...texts, ...(before.state === 'read' && before.value) }));
    },
  };
}

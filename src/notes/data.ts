import { type Backend, rows } from '#/core/backend';
import type { Json } from '#/core/database';
import { hundreds } from '#/core/hundreds';
import type { Held } from '#/notes/book';
import { type Note, readMark, readNote } from '#/notes/note';
import type { Backup } from '#/notes/sync';

const PAGE = 1000;

/** The database refuses these inside JSON. */
const UNSTORABLE = /[\0\ud800-\udfff]/gu;

function sendable({ synced: _, sent: __, ...note }: Note): Json {
  const clean = (_key: string, value: unknown) =>
    typeof value === 'string' ? value.replace(UNSTORABLE, '') : value;
  return JSON.parse(JSON.stringify(note, clean));
}

/** The signed-in member's rows of `notes`. */
export const backupOf = (client: Backend): Backup => ({
  async list() {
    const held: Held[] = [];
    for (let last = ''; ; last = held.at(-1)!.id) {
      const page = rows(
        await client
          .from('notes')
          .select('id, updated_at, copy, removed')
          .gt('id', last)
          .order('id')
          .limit(PAGE),
      );
      held.push(
        ...page.map(({ id, updated_at, copy, removed }) => ({
          id,
          updatedAt: Date.parse(updated_at),
          copy: copy ?? undefined,
          removed: removed || undefined,
        })),
      );
      if (page.length < PAGE) return held;
    }
  },

  async fetch(ids) {
    const notes: Note[] = [];
    for (const some of hundreds(ids)) {
      const found = rows(await client.from('notes').select('id, data, updated_at').in('id', some));
      for (const row of found) {
        const note = readNote(row.data);
        if (note) notes.push({ ...note, id: row.id, updatedAt: Date.parse(row.updated_at) });
      }
    }
    return notes;
  },

  async keep(changes) {
    const sent = changes.map(({ id, note, over }) => ({
      id,
      over: over.map((mark) => new Date(readMark(mark).updatedAt).toISOString()),
      copies: over.map((mark) => readMark(mark).copy ?? null),
      ...(note && { data: sendable(note), updated_at: new Date(note.updatedAt).toISOString() }),
    }));
    return rows(await client.rpc('keep_notes', { changes: sent }));
  },
});

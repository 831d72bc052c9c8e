import { clip } from '#/core/format';
import { shortId } from '#/core/ids';
import { readJson, writeJson } from '#/core/kv';
import { Spoken } from '#/platform/errors';

const KEY = 'notes-v1';
const isList = (value: unknown): unknown[] | null => (Array.isArray(value) ? value : null);

/** Puts a text into the notebook, as its first note. Fails when the notebook can't be read or written. */
export async function addNoteFromText(title?: string | null, body?: string | null) {
  const now = Date.now();
  const note = {
    id: now.toString(36) + shortId(6),
    title: clip(title || 'From a chat', 80),
    body: body ?? '',
    fmt: 2,
    folder: 'personal',
    color: 'none',
    pinned: false,
    locked: false,
    archived: false,
    answered: null,
    trashedAt: null,
    attachments: [],
    createdAt: now,
    updatedAt: now,
  };
  const notes = await readJson(KEY, isList);
  // Writing over a notebook that can't be read would lose it.
  const kept = notes.state !== 'unreadable' && [note, ...(notes.state === 'read' ? notes.value : [])];
  if (!kept || !(await writeJson(KEY, kept))) throw new Spoken('It couldn’t be saved. Try again.');
  return note;
}

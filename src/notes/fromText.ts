import { clip } from '#/core/format';
import type { Note } from '#/notes/note';
import { notebook } from '#/notes/notebook';
import { newNote } from '#/notes/templates';

/** Puts a text into the member's notebook, as its first note. Fails when the notebook can't be read or written. */
export async function addNoteFromText(title?: string | null, body?: string | null): Promise<Note> {
  await notebook.ready();
  const note = notebook.save({ ...newNote(), title: clip(title || 'From a chat', 80), body: body ?? '' });
  await notebook.kept();
  return note;
}

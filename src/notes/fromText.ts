import { clip } from '#/core/format';
import type { Note } from './note';
import { notebook } from './notebook';
import { newNote } from './templates';

/** Puts a text into the member's notebook, as its first note. Fails when the notebook can't be read or written. */
export async function addNoteFromText(title?: string | null, body?: string | null): Promise<Note> {
  await notebook.ready();
  const note = notebook.save({ ...newNote(), title: clip(title || 'From a chat', 80), body: body ?? '' });
  await notebook.kept();
  return note;
}

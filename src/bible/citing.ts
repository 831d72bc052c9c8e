import { type CitingNote, citingNotes } from '#/core/citing';
import { splitRefs } from '#/core/scripture';

export interface NoteLink {
  id: string;
  title: string;
  folder?: string;
  updatedAt?: number;
}

/** By verse number; 0 holds the notes that cite the whole chapter. */
export type ChapterNotes = Record<number, NoteLink[]>;

/** The member's notes that are not in the trash; none while the notebook can't be read. */
export async function allNotes(): Promise<CitingNote[]> {
  const notes = await citingNotes().catch((): CitingNote[] => []);
  return notes.filter((note) => !note.trashedAt);
}

function versesCited(note: CitingNote, book: string, chapter: number): Set<number> {
  const verses = new Set<number>();
  for (const { ref } of splitRefs(`${note.title ?? ''}\n${note.body ?? ''}`)) {
    if (ref?.book !== book || ref.chapter !== chapter) continue;
    const first = ref.verse ?? 0;
    for (let verse = first; verse <= (ref.verseEnd ?? first); verse++) verses.add(verse);
  }
  return verses;
}

/** Notes by the verses they cite; the chapter counts from 1. */
export async function notesForChapter(book: string, chapter: number): Promise<ChapterNotes> {
  const found: ChapterNotes = {};
  for (const note of await allNotes()) {
    if (note.locked) continue;
    const { id, folder, updatedAt } = note;
    for (const verse of versesCited(note, book, chapter)) {
      found[verse] ??= [];
      found[verse].push({ id, title: note.title || 'Untitled note', folder, updatedAt });
    }
  }
  return found;
}

/** Whole notes, the last changed first. */
export async function recentNotes(count = 12): Promise<CitingNote[]> {
  const notes = (await allNotes()).filter((note) => !note.archived);
  return notes.sort((a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0)).slice(0, count);
}

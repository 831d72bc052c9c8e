import type { ChapterNotes, NoteLink } from '#/bible/citing';

/** The notes behind a selection, each once: those of its verses first, then those on the whole chapter. */
export function notesOf(notes: ChapterNotes, selection: readonly number[]): NoteLink[] {
  if (selection.length === 0) return [];
  const found = new Map<string, NoteLink>();
  for (const verse of [...selection, 0]) {
    for (const note of notes[verse] ?? []) if (!found.has(note.id)) found.set(note.id, note);
  }
  return [...found.values()];
}

function citedLine(verses: number[]): string {
  const single = verses.filter((verse) => verse > 0).sort((a, b) => a - b);
  if (single.length === 0) return 'Whole chapter';
  const more = single.length > 6 ? '…' : '';
  return `${single.length > 1 ? 'Verses' : 'Verse'} ${single.slice(0, 6).join(', ')}${more}`;
}

/** Every note that cites the chapter, the last changed first, with a line on what it cites. */
export function chapterNoteList(notes: ChapterNotes): (NoteLink & { cites: string })[] {
  const found = new Map<string, { note: NoteLink; verses: number[] }>();
  for (const [verse, links] of Object.entries(notes) as [string, NoteLink[]][]) {
    for (const note of links) {
      const entry = found.get(note.id) ?? { note, verses: [] };
      entry.verses.push(Number(verse));
      found.set(note.id, entry);
    }
  }
  return [...found.values()]
    .map(({ note, verses }) => ({ ...note, cites: citedLine(verses) }))
    .sort((a, b) => (b.updatedAt ?? 0) - (a.updatedAt ?? 0));
}

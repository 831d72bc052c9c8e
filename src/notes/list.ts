import { clip, findable } from '#/core/format';
import type { IconName } from '#/core/Icon';
import { readBlocks } from '#/notes/blocks';
import { checklistOf, FOLDERS, type Note, tagsOf } from '#/notes/note';
import { stripMarks } from '#/notes/plainText';

export interface NoteView {
  key: string;
  title: string;
  icon: IconName;
}
export const NOTE_VIEWS: readonly NoteView[] = [
  { key: 'all', title: 'All notes', icon: 'albums-outline' },
  { key: 'pinned', title: 'Pinned', icon: 'pin-outline' },
  ...FOLDERS,
  { key: 'archive', title: 'Archive', icon: 'archive-outline' },
  { key: 'trash', title: 'Trash', icon: 'trash-outline' },
];

export type SortKey = 'edited' | 'created' | 'title';
export const SORTS: Record<SortKey, { label: string; next: SortKey }> = {
  edited: { label: 'Edited', next: 'created' },
  created: { label: 'Created', next: 'title' },
  title: { label: 'A–Z', next: 'edited' },
};

/** What a list needs of a note again and again is worked out once for each copy of it. */
function once<Value>(work: (note: Note) => Value): (note: Note) => Value {
  const known = new WeakMap<Note, Value>();
  return (note) => {
    let value = known.get(note);
    if (value === undefined) {
      value = work(note);
      known.set(note, value);
    }
    return value;
  };
}

export const tagsFor = once(tagsOf);
export const checklistFor = once((note) => checklistOf(note.body));
const wordsFor = once((note) => findable(`${note.title} ${note.body}`));

/** No card shows more than this many letters. */
const SHOWN = 600;
export const previewFor = once((note) => {
  // Whole lines, for a mark ends anywhere in its line; but of an endless one only the beginning.
  const end = note.body.indexOf('\n', SHOWN);
  const start = note.body.slice(0, Math.min(end < 0 ? Infinity : end, 10 * SHOWN));
  return clip(stripMarks(start).replace(/\s+/g, ' ').trim(), SHOWN);
});

export interface Choice {
  view: string;
  tag: string | null;
  search: string;
  sort: SortKey;
}

export const isListed = (note: Note): boolean => !note.trashedAt && !note.archived;

function isInView(note: Note, view: string): boolean {
  if (view === 'trash') return Boolean(note.trashedAt);
  if (note.trashedAt || note.archived !== (view === 'archive')) return false;
  if (view === 'pinned') return note.pinned;
  return view === 'all' || view === 'archive' || note.folder === view;
}

const titles = new Intl.Collator();
const ORDERS: Record<SortKey, (a: Note, b: Note) => number> = {
  edited: (a, b) => b.updatedAt - a.updatedAt,
  created: (a, b) => b.createdAt - a.createdAt,
  title: (a, b) => titles.compare(a.title, b.title),
};

/** The notes to show, pinned ones first. A locked note never answers a search. */
export function visibleNotes(notes: readonly Note[], { view, tag, search, sort }: Choice): Note[] {
  const words = findable(search.trim());
  return notes
    .filter((note) => isInView(note, view))
    .filter((note) => !tag || tagsFor(note).includes(tag))
    .filter((note) => !words || (!note.locked && wordsFor(note).includes(words)))
    .sort((a, b) => Number(b.pinned) - Number(a.pinned) || ORDERS[sort](a, b));
}

const MOST_TAGS = 12;
/** The tags used most. Those of locked notes aren't told. */
export function topTags(notes: readonly Note[]): string[] {
  const counts = new Map<string, number>();
  for (const note of notes) {
    if (note.trashedAt || note.locked) continue;
    for (const tag of tagsFor(note)) counts.set(tag, (counts.get(tag) ?? 0) + 1);
  }
  return [...counts]
    .sort((a, b) => b[1] - a[1])
    .slice(0, MOST_TAGS)
    .map(([tag]) => tag);
}

export const columnsFor = (width: number, grid: boolean): number =>
  !grid ? 1 : width >= 900 ? 4 : width >= 600 ? 3 : 2;

/** A text as a quotation; one that begins with a heading or a list, as an answer of Veyla, stands as it is. */
export const quoted = (text: string): string => (readBlocks(text)[0]?.kind === 'line' ? `> ${text}` : text);

/** A note with a text of the Bible behind its last words. */
export const withVerse = (body: string, verse: string): string => {
  // Only empty lines go: an empty item keeps the blank that makes it one.
  const words = body.replace(/(\n[^\S\n]*)+$/, '').replace(/^[^\S\n]*$/, '');
  return `${words}\n\n${quoted(verse)}\n`;
};

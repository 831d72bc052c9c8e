import { expect, it } from 'vitest';
import { when } from '#/notes/dates';
import { type Choice, columnsFor, previewFor, topTags, visibleNotes, withVerse } from '#/notes/list';
import { checklistOf, type Note, plainText, tagsOf } from '#/notes/note';
import { newNote, TEMPLATES } from '#/notes/templates';

const note = (id: string, more: Partial<Note> = {}): Note => ({ ...newNote(), id, title: id, ...more });
const ids = (notes: Note[], choice: Partial<Choice>) =>
  visibleNotes(notes, { view: 'all', tag: null, search: '', sort: 'title', ...choice })
    .map((each) => each.id)
    .join('');

const NOTES = [
  note('a', { body: 'Grace doesn’t end #hope', updatedAt: 5, createdAt: 1 }),
  note('b', { pinned: true, folder: 'prayer', body: '#hope #Hope', updatedAt: 1, createdAt: 2 }),
  note('c', { locked: true, body: 'grace #secret #hope', updatedAt: 9, createdAt: 3 }),
  note('d', { archived: true, body: 'grace #old' }),
  note('e', { archived: true, trashedAt: 5, body: '#gone' }),
];

it.each<[string, Partial<Choice>, string]>([
  ['all', {}, 'bac'],
  ['the last edited first', { sort: 'edited' }, 'bca'],
  ['the newest first', { sort: 'created' }, 'bca'],
  ['pinned', { view: 'pinned' }, 'b'],
  ['a folder', { view: 'personal' }, 'ac'],
  ['the archive', { view: 'archive' }, 'd'],
  ['the trash', { view: 'trash' }, 'e'],
  ['a tag, also of locked notes', { tag: 'hope' }, 'bac'],
  ['a search, never of locked notes', { search: ' GRACE ' }, 'a'],
  ['a search with the other apostrophe', { search: "doesn't" }, 'a'],
  ['a search of blanks', { search: '  ' }, 'bac'],
])('shows %s', (_, choice, shown) => {
  expect(ids(NOTES, choice)).toBe(shown);
});

it('offers the tags used most, and none of locked notes', () => {
  expect(topTags(NOTES)).toEqual(['hope', 'old']);
});

it('reads what a card shows', () => {
  expect(tagsOf({ title: '#a #Faith', body: `x#no #faith #${'x'.repeat(40)}` })).toEqual([
    'faith',
    'x'.repeat(31),
  ]);
  expect(checklistOf('- [ ] a\n  - [x] b\n- [ ]')).toEqual({ done: 1, total: 2 });
  expect(plainText({ title: '', body: '- [x] Done\n---' })).toBe('Untitled\n\n☑ Done\n———');
  expect(previewFor(note('f', { body: '## One\n- **two**\n\n| a | b |' }))).toBe('One two a · b');
  expect(previewFor(note('g', { body: 'word '.repeat(20_000) })).length).toBeLessThan(700);
  expect(previewFor(note('h', { body: `## One\n**${'word '.repeat(140)}end**` }))).toMatch(/^One word word/);
  expect([599, 600, 899, 900].map((width) => columnsFor(width, true))).toEqual([2, 3, 3, 4]);
});

it('adds a verse behind the last words', () => {
  expect(withVerse('', 'v')).toBe('\n\n> v\n');
  expect(withVerse('one\n- [ ] \n  \n', 'v')).toBe('one\n- [ ] \n\n> v\n');
  expect(withVerse('one', '## Peace\nRest')).toBe('one\n\n## Peace\nRest\n');
});

it.each<[time: [number, number, number, number, number], shown: string]>([
  [[2026, 11, 25, 0, 7], 'Today 0:07'],
  [[2026, 11, 24, 23, 59], 'Yesterday'],
  [[2026, 11, 5, 9, 0], 'Dec 05'],
  [[2024, 2, 3, 9, 0], 'Mar 03 2024'],
  [[2026, 11, 27, 9, 0], 'Dec 27'],
])('dates %j', (time, shown) => {
  expect(when(+new Date(...time), +new Date(2026, 11, 25, 12))).toBe(shown);
});

it('starts notes with the date of the day', () => {
  const made = newNote(
    TEMPLATES.find((each) => each.key === 'journal'),
    undefined,
    +new Date(2026, 11, 6, 9),
  );
  expect(made).toMatchObject({ title: 'Sun Dec 06 2026', folder: 'journal', fmt: 2 });
  expect(newNote(TEMPLATES[0], 'prayer').folder).toBe('prayer');
  expect(newNote(TEMPLATES[4]).paper).toBe('lined');
});

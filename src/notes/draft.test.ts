import { beforeEach, expect, it, vi } from 'vitest';
import { createDraft } from '#/notes/draft';
import { newNote } from '#/notes/templates';

const saved: string[] = [];
beforeEach(() => {
  saved.length = 0;
  vi.useFakeTimers();
});
const open = (body: string, isNew = false) =>
  createDraft({ ...newNote(), body, updatedAt: 1 }, isNew, (note, over) => {
    saved.push(note.body);
    return { ...note, updatedAt: over.updatedAt + 1 };
  });

it('stores nothing of a note that was only read', () => {
  open('words').keep();
  expect(saved).toEqual([]);
});

it('stores an emptied note as empty, but no new one without words', () => {
  const old = open('words');
  old.update({ body: '' });
  old.keep();
  expect(saved).toEqual(['']);
  open(' \n', true).keep();
  expect(saved).toEqual(['']);
  open('> a verse', true).keep();
  expect(saved).toEqual(['', '> a verse']);
});

it('stores half a second after the last change, and at once when it closes', () => {
  const draft = open('');
  draft.update({ body: 'a' });
  vi.advanceTimersByTime(400);
  draft.update({ body: 'ab' });
  vi.advanceTimersByTime(499);
  expect(saved).toEqual([]);
  vi.advanceTimersByTime(1);
  draft.update({ body: 'abc' });
  draft.keep();
  vi.advanceTimersByTime(1000);
  expect(saved).toEqual(['ab', 'abc']);
});

it('stores what somebody writes who never pauses', () => {
  const draft = open('');
  for (let words = 1; words <= 15; words++) {
    draft.update({ body: 'w'.repeat(words) });
    vi.advanceTimersByTime(400);
  }
  expect(saved).toEqual(['w'.repeat(13)]);
});

it('hears nothing more of a note that is gone', () => {
  const draft = open('a');
  draft.update({ body: 'b' });
  draft.forget();
  draft.update({ body: 'c' });
  draft.keep();
  vi.advanceTimersByTime(1000);
  expect(saved).toEqual([]);
});

it('goes back over the last 41 rearrangements', () => {
  const draft = open('0');
  for (let count = 1; count <= 42; count++) draft.replace(String(count));
  let back = 0;
  while (draft.undo()) back++;
  expect([back, draft.note.get().body]).toEqual([41, '1']);
});

it('undoes a rearrangement without losing what was written since', () => {
  const draft = open('grace');
  draft.replace('# grace');
  expect([draft.undo(), draft.note.get().body, draft.undo()]).toEqual([true, 'grace', false]);
  draft.replace('- grace');
  draft.update({ body: '- grace\n- and peace' });
  const seen = [1, 2].map(() => draft.undo() && draft.note.get().body);
  expect(seen).toEqual(['grace', '- grace\n- and peace']);
});

it('shows another phone’s copy, but never in place of words that aren’t stored yet', () => {
  const draft = open('a');
  const copy = { ...draft.note.get(), body: 'b', updatedAt: 7 };
  expect([draft.meet(copy), draft.meet(copy), draft.note.get().body]).toEqual([true, false, 'b']);
  draft.update({ body: 'c' });
  expect(draft.meet({ ...copy, updatedAt: 9 })).toBe(false);
  draft.keep();
  expect(draft.meet({ ...copy, updatedAt: 8 })).toBe(false);
  expect(draft.note.get().body).toBe('c');
});

it('keeps a lock that another phone gave the note meanwhile', () => {
  const locks: boolean[] = [];
  const draft = createDraft({ ...newNote(), body: 'a' }, false, (note) => {
    locks.push(note.locked);
    return { ...note, locked: true };
  });
  for (const body of ['b', 'c']) {
    draft.update({ body });
    draft.keep();
  }
  expect([locks, draft.note.get().locked]).toEqual([[false, true], true]);
});

it('goes on after it was closed with the note as it is by then, and brings back none that was removed', () => {
  const draft = open('words', true);
  draft.keep();
  const since = { ...draft.note.get(), body: 'more words', updatedAt: 9 };
  draft.reopen(since);
  draft.update({ attachments: [{ type: 'image', uri: 'late.jpg' }] });
  draft.keep();
  draft.reopen(undefined);
  draft.update({ body: 'late' });
  draft.keep();
  expect(saved).toEqual(['words', 'more words']);
});

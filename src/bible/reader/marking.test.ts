import { beforeEach, expect, test, vi } from 'vitest';
import { live, snapshotMarks, updateMarks } from '#/bible/marks';
import { type LiveMark, markKey } from '#/bible/markTypes';
import { createMarking } from '#/bible/reader/marking';
import { firstState, type ReaderState } from '#/bible/reader/state';
import { createStore } from '#/core/store';

const TEXT = [
  'In the beginning',
  'The same was',
  'All things were made by him',
  'In him was life',
  'And',
  'x',
  'y',
];

let state: ReturnType<typeof createStore<ReaderState>>;
let marking: ReturnType<typeof createMarking>;
let chapter = 0;

beforeEach(() => {
  vi.useFakeTimers();
  chapter++;
  state = createStore<ReaderState>({ ...firstState(), book: 18, chapter });
  marking = createMarking(state, () => TEXT);
  return () => vi.useRealTimers();
});

const choose = (...selection: number[]) => state.set((now) => ({ ...now, selection }));
const key = (verse: number) => markKey(18, chapter, verse);
const mark = (verse: number): Partial<LiveMark> | null => {
  const found = live(snapshotMarks([key(verse)])[key(verse)] ?? undefined);
  if (!found) return null;
  const { at: _, titleAt: _title, noteAt: _note, ...rest } = found;
  return JSON.parse(JSON.stringify(rest));
};

test('colours go onto every selected verse, and undo gives back what was there', () => {
  updateMarks([key(3)], () => ({ color: 'sky', style: 'line' }));
  choose(5, 3);
  marking.paint('gold');
  expect([mark(3), mark(5)]).toEqual([
    { color: 'gold', style: 'fill' },
    { color: 'gold', style: 'fill' },
  ]);
  expect([state.get().selection, state.get().snack]).toEqual([[], { msg: 'Highlighted' }]);
  marking.doUndo();
  expect([mark(3), mark(5), state.get().snack]).toEqual([
    { color: 'sky', style: 'line' },
    null,
    { msg: 'Undone', done: true },
  ]);
  marking.doUndo();
  expect(mark(3)).toEqual({ color: 'sky', style: 'line' });
});

test('removing the only thing on a verse removes its mark', () => {
  choose(2);
  marking.paint('gold');
  choose(2);
  marking.paint();
  expect([mark(2), state.get().snack?.msg]).toEqual([null, 'Colour removed']);
});

test.each([
  ['setFire', 'fire', ['Verse set on fire', 'Fire put out']],
  ['bookmark', 'mark', ['Saved to My verses', 'Bookmark removed']],
] as const)('%s: on for all while one is without, then off for all', (run, field, notices) => {
  updateMarks([key(1)], () => ({ [field]: true }));
  const seen = notices.map(() => {
    choose(2, 1);
    marking[run]();
    return [state.get().snack?.msg, Boolean(mark(1)?.[field]), Boolean(mark(2)?.[field])];
  });
  expect(seen).toEqual([
    [notices[0], true, true],
    [notices[1], false, false],
  ]);
});

test('a tag stands on the first verse and keeps the widest range it was given', () => {
  const tag = (text: string) => {
    marking.startEdit('title');
    const ref = state.get().editor?.ref;
    marking.saveEdit(text);
    return [ref, mark(3)];
  };
  choose(4, 3, 5);
  expect(tag(' Creation ')).toEqual([`Psalms ${chapter + 1}:3-5`, { title: 'Creation', to: 5 }]);
  choose(3);
  expect(tag('Made')).toEqual([`Psalms ${chapter + 1}:3`, { title: 'Made', to: 5 }]);
  choose(3, 7);
  expect(tag('Both')).toEqual([`Psalms ${chapter + 1}:3,7`, { title: 'Both', to: 7 }]);
  choose(3);
  expect(tag('  ')).toEqual([`Psalms ${chapter + 1}:3`, null]);
  expect(state.get().snack?.msg).toBe('Tag removed');
});

test('a note that comes from elsewhere while its sheet stands open stays', () => {
  updateMarks([key(3)], () => ({ note: 'Made' }));
  const save = (typed: string) => {
    marking.startEdit('note', 3);
    updateMarks([key(3)], () => ({ note: 'By him' }));
    marking.saveEdit(typed);
    return mark(3)?.note;
  };
  expect(save('All things')).toBe('By him\nAll things');
  expect(save('By him\nAll things')).toBe('By him');
  expect(save('')).toBeUndefined();
});

test('chosen words are coloured by their characters', () => {
  state.set((now) => ({ ...now, words: { n: 3, start: 1, end: 2 }, underline: true }));
  expect(marking.wordsText()).toBe('things were');
  marking.paintWords('rose');
  expect(mark(3)).toEqual({ spans: [{ s: 4, e: 15, color: 'rose', style: 'line' }] });
  expect([state.get().words, state.get().snack?.msg]).toEqual([null, 'Words underlined']);
});

test('thirty changes can be undone; a notice lasts six seconds', () => {
  for (let i = 0; i < 31; i++) {
    choose(1 + (i % 7));
    marking.paint('gold');
  }
  expect(state.get().undo).toHaveLength(30);
  vi.advanceTimersByTime(5999);
  expect(state.get().snack).not.toBeNull();
  vi.advanceTimersByTime(1);
  expect(state.get().snack).toBeNull();
});

import { expect, test } from 'vitest';
import { changeMarks, checkMarks, live, mergeMarks, putBack, type Snapshot } from '#/bible/markRules';
import { colorOf, hsl } from '#/bible/marks';
import type { LiveMark, Marks } from '#/bible/markTypes';

const KEY = '42:2:16';
const removed = (at: number): Marks => ({ [KEY]: { del: true, at } });
const clear = () => null;
/** Without the times of the words. */
const plain = (marks: Marks) =>
  Object.fromEntries(
    Object.entries(marks).map(([key, { titleAt: _, noteAt: __, ...mark }]) => [key, mark] as const),
  );

test.each<[string, Marks, (mark: Partial<LiveMark>) => Partial<LiveMark> | null, Marks]>([
  ['a first mark', {}, () => ({ color: 'gold' }), { [KEY]: { color: 'gold', at: 100 } }],
  [
    'one more mark on the verse',
    { [KEY]: { note: 'kept', at: 1 } },
    (mark) => ({ ...mark, fire: true }),
    { [KEY]: { note: 'kept', fire: true, at: 100 } },
  ],
  ['removal of the only mark', { [KEY]: { color: 'gold', at: 1 } }, clear, removed(100)],
  ['removal where nothing was', {}, clear, {}],
  ['removal once more', removed(1), clear, removed(100)],
  [
    'a style and a range alone are no mark',
    { [KEY]: { color: 'sky', style: 'line', to: 18, at: 1 } },
    (mark) => ({ ...mark, color: undefined, spans: [] }),
    removed(100),
  ],
  [
    'a removed verse starts empty',
    removed(1),
    (mark) => ({ ...mark, mark: true }),
    { [KEY]: { mark: true, at: 100 } },
  ],
  [
    'a phone whose clock is behind still wins over what it changes',
    { [KEY]: { color: 'sky', at: 500 } },
    () => ({ color: 'rose' }),
    { [KEY]: { color: 'rose', at: 501 } },
  ],
])('changing marks: %s', (_, before, change, after) => {
  expect(plain(changeMarks(before, [KEY], change, 100))).toEqual(after);
});

test.each<[string, Marks, Snapshot, Marks]>([
  ['what was there', removed(5), { [KEY]: { color: 'sky', at: 1 } }, { [KEY]: { color: 'sky', at: 100 } }],
  ['nothing, over a mark', { [KEY]: { mark: true, at: 5 } }, { [KEY]: null }, removed(100)],
  ['nothing, over nothing', {}, { [KEY]: null }, {}],
])('undoing puts back %s', (_, now, snapshot, after) => {
  expect(plain(putBack(now, snapshot, 100))).toEqual(after);
});

test.each<[string, Marks, Marks, 'mine' | 'theirs']>([
  ['a later mark', { [KEY]: { mark: true, at: 1 } }, { [KEY]: { fire: true, at: 2 } }, 'theirs'],
  ['an equal time', { [KEY]: { mark: true, at: 2 } }, { [KEY]: { fire: true, at: 2 } }, 'mine'],
  ['a later removal', { [KEY]: { mark: true, at: 1 } }, removed(2), 'theirs'],
  ['an older removal', { [KEY]: { mark: true, at: 3 } }, removed(2), 'mine'],
  ['a verse that only they have', {}, { [KEY]: { fire: true, at: 0 } }, 'theirs'],
])('merging: %s', (_, mine, theirs, winner) => {
  expect(plain(mergeMarks(mine, theirs))).toEqual(winner === 'mine' ? mine : theirs);
});

test('a phone that had not seen the words of a verse takes none away, and those removed stay so', () => {
  const change = (marks: Marks, at: number, to: Partial<LiveMark>) =>
    changeMarks(marks, [KEY], (mark) => ({ ...mark, ...to }), at);
  const one = change(change({}, 1, { note: 'mine' }), 2, { mark: true });
  const other = change({}, 5, { color: 'gold' });
  const both = { color: 'gold', note: 'mine', at: 5 };
  expect(live(mergeMarks(one, other)[KEY])).toMatchObject(both);
  const met = mergeMarks(other, one);
  expect(live(met[KEY])).toMatchObject(both);

  const rewritten = change(met, 7, { note: 'rewritten' });
  const removed = change(met, 8, { note: undefined });
  const underlined = change(met, 9, { style: 'line' });
  expect(live(mergeMarks(underlined, rewritten)[KEY])).toMatchObject({ note: 'rewritten', style: 'line' });
  const left = mergeMarks(mergeMarks(rewritten, underlined), removed);
  expect(live(left[KEY])).toMatchObject({ style: 'line', note: undefined });
});

test('whoever clears a verse takes no words that their phone had not seen', () => {
  const change = (marks: Marks, at: number, to: Partial<LiveMark> | null) =>
    changeMarks(marks, [KEY], (mark) => to && { ...mark, ...to }, at);
  const noted = change({}, 1, { note: 'mine', mark: true });
  const cleared = change(change({}, 2, { color: 'gold' }), 5, null);
  for (const met of [mergeMarks(noted, cleared), mergeMarks(cleared, noted)]) {
    expect(live(met[KEY])).toMatchObject({ note: 'mine', at: 5 });
    expect(live(met[KEY])?.mark).toBeUndefined();
    // Cleared once it was seen, it stays so, whatever the verse gets next.
    const gone = change(met, 6, null);
    expect(live(mergeMarks(noted, gone)[KEY])).toBeNull();
    const coloured = change(gone, 7, { color: 'sky' });
    for (const again of [mergeMarks(noted, coloured), mergeMarks(coloured, noted)])
      expect(live(again[KEY])).toEqual({ color: 'sky', at: 7, noteAt: 6 });
  }
});

test('keeps the sound part of a stored document', () => {
  const sound = {
    spans: [{ a: 2, b: 99, color: 'gold', style: 'fill' }],
    later: 'from a newer build',
    at: 3,
  };
  expect(
    checkMarks({
      [KEY]: sound,
      '0:0:1': { title: 7, note: 'kept' },
      '0:0:2': 'no record',
      '66:0:1': { mark: true, at: 1 },
      '0:50:1': { mark: true, at: 1 },
      __proto__: { mark: true },
    }),
  ).toEqual({ [KEY]: sound, '0:0:1': { title: undefined, note: 'kept', at: 0 } });
  for (const none of [null, 'text', [1]]) expect(checkMarks(none)).toBeNull();
});

test('colours', () => {
  expect(colorOf('stone')).toMatchObject({ name: 'Coral', light: '#FF6F6166' });
  expect(colorOf('#a1b2c3')).toMatchObject({ name: 'My colour', light: '#a1b2c366', dark: '#a1b2c355' });
  for (const unknown of ['teal', '#fff', undefined]) expect(colorOf(unknown)).toBeUndefined();
  expect([hsl(45, 100, 58), hsl(0, 0, 70), hsl(240, 100, 50)]).toEqual(['#ffc929', '#b3b3b3', '#0000ff']);
});

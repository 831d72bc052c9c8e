import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Backend } from '#/core/backend';
import { backupOf } from '#/notes/data';
import { newNote } from '#/notes/templates';
import { type TestHost, testHost } from '../../local/testHost.ts';
import { testMember } from '../../local/testMember.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
});
afterAll(() => host.close());

const member = async () => backupOf((await testMember(host)).client as unknown as Backend);
const note = (id: string, body: string, updatedAt: number) => ({ ...newNote(), id, body, updatedAt });

it('takes a change only over a copy that its phone knew', async () => {
  const backup = await member();
  const first = note('a', 'one \0\ud800 ☀️', 1000);
  expect(await backup.keep([{ id: 'a', note: first, over: [] }])).toEqual([]);
  // The answer was lost: sent again, it goes over itself.
  expect(await backup.keep([{ id: 'a', note: first, over: ['1000'] }])).toEqual([]);
  const second = note('a', 'two', 2500);
  expect(await backup.keep([{ id: 'a', note: second, over: [] }])).toEqual(['a']);
  expect(await backup.keep([{ id: 'a', note: second, over: ['7', '1000'] }])).toEqual([]);
  expect(await backup.list()).toEqual([{ id: 'a', updatedAt: 2500 }]);
  expect(await backup.fetch(['a', 'b'])).toMatchObject([{ id: 'a', body: 'two', updatedAt: 2500 }]);

  expect(
    await backup.keep([
      { id: 'a', over: ['1000'] },
      { id: 'b', over: ['5'] },
    ]),
  ).toEqual(['a']);
  // Removed, and once more after a lost answer: other phones hear of it, and may bring back only what they changed.
  for (const _ of [1, 2]) expect(await backup.keep([{ id: 'a', over: ['2500'] }])).toEqual([]);
  expect(await backup.list()).toEqual([{ id: 'a', updatedAt: 2500, removed: true }]);
  expect(await backup.fetch(['a'])).toEqual([]);
  expect(await backup.keep([{ id: 'a', note: note('a', 'three', 3000), over: ['1000'] }])).toEqual([]);
  expect(await backup.list()).toEqual([{ id: 'a', updatedAt: 3000 }]);
});

it('tells copies apart that two phones wrote at the same moment', async () => {
  const backup = await member();
  const [mine, theirs] = ['mine', 'theirs'].map((copy) => ({ ...note('a', copy, 1000), copy }));
  expect(await backup.keep([{ id: 'a', note: theirs, over: [] }])).toEqual([]);
  expect(await backup.list()).toEqual([{ id: 'a', updatedAt: 1000, copy: 'theirs' }]);
  for (const over of [['1000'], ['1000 mine']]) {
    expect(await backup.keep([{ id: 'a', note: mine, over }])).toEqual(['a']);
    expect(await backup.keep([{ id: 'a', over }])).toEqual(['a']);
  }
  expect(await backup.keep([{ id: 'a', note: mine, over: ['1000', '1000 theirs'] }])).toEqual([]);
  // An older note has no copy, whatever its phone names beside it.
  expect(await backup.keep([{ id: 'b', note: note('b', '', 5), over: [] }])).toEqual([]);
  expect(await backup.keep([{ id: 'b', over: ['5'] }])).toEqual([]);
});

it('lists a large notebook whole, and nobody else’s', async () => {
  const [mine, other] = [await member(), await member()];
  const notes = Array.from({ length: 1003 }, (_, at) => note(`n${at}`, `text ${at}`, 1000 + at));
  notes[0]!.body = 'a whole book '.repeat(300_000);
  await mine.keep(notes.map((each) => ({ id: each.id, note: each, over: [] })));
  await other.keep([{ id: 'n7', note: note('n7', 'mine', 5), over: [] }]);
  expect(await mine.list()).toHaveLength(1003);
  expect(await mine.fetch(notes.map((each) => each.id))).toHaveLength(1003);
  expect(await other.fetch(['n7', 'n8'])).toMatchObject([{ body: 'mine' }]);
});

import { expect, test } from 'vitest';
import { notesForChapter, recentNotes } from '#/bible/citing';
import { type CitingNote, citeFrom } from '#/core/citing';

let stored: CitingNote[] | null = null;
citeFrom(async () => stored ?? Promise.reject(new Error('unreadable')));

test('notes stand under the verses they cite, once each', async () => {
  stored = [
    { id: 'a', title: 'On John 3:17', body: 'John 3:16-18, not 1 John 3:16', folder: 'study', updatedAt: 1 },
    { id: 'b', title: '', body: 'John 3', updatedAt: 5, archived: true },
    { id: 'locked', body: 'John 3:16', updatedAt: 4, locked: true },
    { id: 'gone', body: 'John 3:16', updatedAt: 9, trashedAt: 3 },
    { id: 'plain', updatedAt: 2 },
  ];
  const link = { id: 'a', title: 'On John 3:17', folder: 'study', updatedAt: 1 };
  expect(await notesForChapter('John', 3)).toEqual({
    0: [{ id: 'b', title: 'Untitled note', folder: undefined, updatedAt: 5 }],
    16: [link],
    17: [link],
    18: [link],
  });
  expect((await recentNotes(2)).map((note) => note.id)).toEqual(['locked', 'plain']);
});

test('without a readable notebook there are no notes', async () => {
  stored = null;
  expect(await notesForChapter('John', 3)).toEqual({});
  expect(await recentNotes()).toEqual([]);
});

import { expect, test } from 'vitest';
import type { Marks } from '#/bible/markTypes';
import { bookRows, type Testament } from '#/bible/widgets/bookList';
import { coloursIn, passes, savedVerses } from '#/bible/widgets/savedVerses';
import { BOOKS } from '#/core/books';

const drawn = (query: string, testament: Testament = 'ot') =>
  bookRows(query, testament).map((row) => {
    if (row.kind === 'book') return BOOKS[row.book]!.name;
    return row.kind === 'section' ? row.name.toUpperCase() : row.testament;
  });

test('a filter finds books by any part of their names, under their headings', () => {
  for (const query of ['1sam', '1 sam', ' 1 Sam '])
    expect(drawn(query)).toEqual(['ot', 'HISTORY', '1 Samuel']);
  expect(drawn('john')).toEqual([
    'nt',
    'THE GOSPELS',
    'John',
    'GENERAL LETTERS',
    '1 John',
    '2 John',
    '3 John',
  ]);
  expect(drawn('songofsolomon')).toContain('Song of Solomon');
  expect(drawn('xyz')).toEqual([]);
  const blank = drawn('  ', 'nt');
  expect(blank.slice(0, 2)).toEqual(['THE GOSPELS', 'Matthew']);
  expect(blank).toHaveLength(27 + 5);
});

test('marked verses are listed newest first and filtered by kind and colour', () => {
  const marks: Marks = {
    '0:0:1': { color: 'gold', at: 1 },
    '42:2:16': { title: 'Promise', fire: true, at: 3 },
    '18:22:1': { spans: [{ s: 0, e: 3, color: 'lilac', style: 'line' }], note: 'Sing it', at: 2 },
    '1:1:1': { del: true, at: 9 },
    '2:0:4': { color: '#12AB55', mark: true, at: 0 },
  };
  const verses = savedVerses(marks);
  const keys = (filter: string) => verses.filter((verse) => passes(verse, filter)).map(({ key }) => key);
  expect(keys('all')).toEqual(['42:2:16', '18:22:1', '0:0:1', '2:0:4']);
  expect(keys('notes')).toEqual(['42:2:16', '18:22:1']);
  expect(keys('marks')).toEqual(['2:0:4']);
  expect(keys('fire')).toEqual(['42:2:16']);
  expect(keys('lilac')).toEqual(['18:22:1']);
  expect(coloursIn(verses).map(({ colour, count }) => [colour.key, count])).toEqual([
    ['gold', 1],
    ['lilac', 1],
  ]);
});

import { expect, test } from 'vitest';
import { BOOK_INFO, bookInfo, lifeOf } from '#/bible/intros';
import { BOOKS } from '#/core/books';

const within = (text: string, from: number, to: number) => text.length >= from && text.length <= to;

test('every book is introduced, in texts that fit the header', () => {
  const intros = BOOKS.map((_, book) => bookInfo(book)!);
  expect(
    intros.filter(
      ({ author, about, bio }) => !(within(author, 4, 42) && within(about, 51, 111) && within(bio, 68, 154)),
    ),
  ).toEqual([]);
  // One life for each writer or group of writers, none of them idle.
  expect(new Set(intros.map((intro) => intro.bio)).size).toBe(36);
  expect(BOOK_INFO).toHaveLength(66);
  expect([bookInfo(66), bookInfo(-1)]).toEqual([null, null]);
});

test('a book by several writers tells of them all', () => {
  const [shared, alone] = [bookInfo(8)!, bookInfo(6)!];
  expect([shared.author.slice(0, 6), alone.author.slice(0, 6)]).toEqual(['Samuel', 'Samuel']);
  expect(shared.bio).toMatch(/Nathan/);
  expect(alone.bio).not.toMatch(/Nathan/);
  expect(lifeOf('Somebody else')).toBe('');
});

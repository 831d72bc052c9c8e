import { sectionOf } from '#/bible/sections';
import { BOOKS, FIRST_NEW } from '#/core/books';

export type Testament = 'ot' | 'nt';

export type BookRow =
  | { kind: 'testament'; testament: Testament }
  | { kind: 'section'; name: string }
  /** `book` counts from 0. */
  | { kind: 'book'; book: number };

export const testamentOf = (book: number): Testament => (book < FIRST_NEW ? 'ot' : 'nt');

const bare = (text: string): string => text.toLowerCase().replace(/\s/g, '');

export const isFilter = (query: string): boolean => bare(query) !== '';

/** The books that a filter finds, or those of one testament without one, under their headings. */
export function bookRows(query: string, testament: Testament): BookRow[] {
  const needle = bare(query);
  const rows: BookRow[] = [];
  let last: number | null = null;
  for (const [book, { name }] of BOOKS.entries()) {
    if (needle ? !bare(name).includes(needle) : testamentOf(book) !== testament) continue;
    if (needle && (last === null || testamentOf(last) !== testamentOf(book))) {
      rows.push({ kind: 'testament', testament: testamentOf(book) });
    }
    if (last === null || sectionOf(last) !== sectionOf(book)) {
      rows.push({ kind: 'section', name: sectionOf(book) });
    }
    rows.push({ kind: 'book', book });
    last = book;
  }
  return rows;
}

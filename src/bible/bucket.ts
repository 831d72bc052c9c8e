import { BOOKS } from '#/core/books';
import { SUPABASE_URL } from '#/core/settings';
import type { BucketJob } from '#/platform/files';

/** Public study data, read without a key. */
export const bucketUrl = (path: string): string => `${SUPABASE_URL}/storage/v1/object/public/bibles/${path}`;

/** One job for each chapter of the Bible; `make` gets the book from 0 and the chapter from 1. */
export const chapterJobs = (make: (book: number, chapter: number) => BucketJob): BucketJob[] =>
  BOOKS.flatMap((entry, book) => Array.from({ length: entry.chapters }, (_, i) => make(book, i + 1)));

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  value !== null && typeof value === 'object' && !Array.isArray(value);

/** Lists of rows by verse number. */
export const isByVerse = (value: unknown): boolean =>
  isRecord(value) && Object.values(value).every((rows) => Array.isArray(rows) && rows.every(Array.isArray));

import * as v from 'valibot';
import { BOOKS } from '#/core/books';

/** What was read on one day. */
export interface ReadingDay {
  /** How many chapters were read. */
  ch: number;
  /** Reading time in seconds. */
  sec: number;
  /** Those chapters in the order read, the last 60. */
  refs: string[];
}

/** Days are local calendar days, "YYYY-MM-DD"; chapters are "book:chapter", both counted from 0. */
export interface StreakRecord {
  days: Record<string, ReadingDay>;
  /** Each chapter with the day of its first reading. */
  read: Record<string, string>;
  /** How many grace days the member holds. */
  grace: number;
  /** Missed days that a grace day covers. */
  graced: Record<string, true>;
  /** Medals with the day on which they were earned. */
  medals: Record<string, string>;
  /** The longest streak reached in a year. */
  bestByYear: Record<string, number>;
  best: number;
  flags: {
    dawn?: boolean;
    night?: boolean;
    comeback?: boolean;
    /** The last streak length, a multiple of 7, that was reached. */
    graceAt?: number;
  };
  /** When this phone last changed the record. */
  at: number;
}

export const NEW_RECORD: StreakRecord = {
  days: {},
  read: {},
  grace: 1,
  graced: {},
  medals: {},
  bestByYear: {},
  best: 0,
  flags: {},
  at: 0,
};

export const chapterKey = (book: number, chapter: number): string => `${book}:${chapter}`;

/** How many chapters a run of books has, its last book included. */
export const chaptersIn = (first: number, last = first): number =>
  BOOKS.slice(first, last + 1).reduce((sum, { chapters }) => sum + chapters, 0);

export const TOTAL_CHAPTERS = chaptersIn(0, BOOKS.length - 1);

/** How many chapters of each book have been read. */
export function readByBook({ read }: StreakRecord): number[] {
  const counts = BOOKS.map(() => 0);
  for (const key of Object.keys(read)) counts[Number.parseInt(key, 10)]! += 1;
  return counts;
}

/** How many chapters of a run of books have been read. */
export const readIn = (record: StreakRecord, first: number, last = first): number =>
  readByBook(record)
    .slice(first, last + 1)
    .reduce((sum, count) => sum + count, 0);

const isDay = (key: string) => /^\d{4}-\d\d-\d\d$/.test(key);
const isYear = (key: string) => /^\d{4}$/.test(key);
function isChapter(key: string): boolean {
  const [, book, chapter] = /^(\d+):(\d+)$/.exec(key) ?? [];
  return Number(chapter) < (BOOKS[Number(book)]?.chapters ?? 0);
}

const count = v.pipe(v.number(), v.integer(), v.minValue(0));
const day = v.pipe(v.string(), v.check(isDay));

/** A map whose unsound entries are left out, so that one of them doesn't cost the others. */
const entries = <Schema extends v.GenericSchema>(isKey: (key: string) => boolean, schema: Schema) =>
  v.optional(
    v.pipe(
      v.record(v.string(), v.unknown()),
      v.transform((map) => {
        const sound: Record<string, v.InferOutput<Schema>> = {};
        for (const [key, value] of Object.entries(map)) {
          const parsed = v.safeParse(schema, value);
          if (parsed.success && isKey(key)) sound[key] = parsed.output;
        }
        return sound;
      }),
    ),
    {},
  );

const readingDay = v.object({
  ch: count,
  sec: v.fallback(v.number(), 0),
  refs: v.fallback(v.array(v.string()), []),
});

// Loose: what a newer build adds outlives its way through this one.
const Stored = v.looseObject({
  days: entries(isDay, readingDay),
  read: entries(isChapter, day),
  grace: v.optional(count, NEW_RECORD.grace),
  graced: entries(isDay, v.literal(true)),
  medals: entries(() => true, day),
  bestByYear: entries(isYear, count),
  best: v.optional(count, 0),
  flags: v.optional(
    v.looseObject({
      dawn: v.optional(v.boolean()),
      night: v.optional(v.boolean()),
      comeback: v.optional(v.boolean()),
      graceAt: v.optional(count),
    }),
    {},
  ),
  at: v.optional(v.number(), 0),
});

/** A stored or sent record; fields that it lacks are as in a new one. */
export function checkStreak(value: unknown): StreakRecord | null {
  const parsed = v.safeParse(Stored, value);
  return parsed.success ? parsed.output : null;
}

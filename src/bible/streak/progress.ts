import type { MedalDef } from '#/bible/streak/medals';
import { chapterKey, chaptersIn, readByBook, type StreakRecord, TOTAL_CHAPTERS } from '#/bible/streak/record';
import { readToday, streakOf } from '#/bible/streak/rules';
import { BOOKS, FIRST_NEW } from '#/core/books';
import { addDays, parseDay } from '#/core/format';
import { WEEKDAYS } from '#/core/months';

/** The seven days of a day's week, from Sunday. */
export function weekOf(day: string): string[] {
  const sunday = addDays(day, -parseDay(day).getDay());
  return WEEKDAYS.map((_, i) => addDays(sunday, i));
}

/** How strongly a day with chapters is coloured. */
export const depthOf = (chapters: number): number => (chapters >= 4 ? 1 : chapters >= 2 ? 0.72 : 0.45);

/** Per cent with one decimal. */
const shareRead = (chapters: number): number => Math.round((chapters / TOTAL_CHAPTERS) * 1000) / 10;

interface Part {
  name: string;
  read: number;
  total: number;
}

export interface Journey {
  chapters: number;
  share: number;
  days: number;
  minutes: number;
  testaments: [old: Part, new_: Part];
}

export function journeyOf(record: StreakRecord): Journey {
  const books = readByBook(record);
  const sum = (counts: number[]) => counts.reduce((all, count) => all + count, 0);
  const old = sum(books.slice(0, FIRST_NEW));
  const chapters = sum(books);
  const days = Object.values(record.days);
  return {
    chapters,
    share: shareRead(chapters),
    days: days.filter(({ ch }) => ch > 0).length,
    minutes: Math.round(days.reduce((seconds, { sec }) => seconds + sec, 0) / 60),
    testaments: [
      { name: 'Old Testament', read: old, total: chaptersIn(0, FIRST_NEW - 1) },
      { name: 'New Testament', read: chapters - old, total: chaptersIn(FIRST_NEW, BOOKS.length - 1) },
    ],
  };
}

export function statusOf(record: StreakRecord, today: string): string {
  if (readToday(record, today)) return 'Today is done. Your flame is burning. 🔥';
  const streak = streakOf(record, today);
  if (streak > 0) return `Read a chapter today to make it ${streak + 1}.`;
  return Object.keys(record.days).length > 0
    ? 'His mercies are new every morning. Start again today.'
    : 'Read your first chapter to light the flame.';
}

export function shareMessage(streak: number, { chapters, share }: Journey): string {
  const days = `${streak} day${streak === 1 ? '' : 's'}`;
  return `🔥 ${days} in the Word. ${chapters} chapters of the Bible read (${share}%) — Halvo Orvane app`;
}

/** Where to carry on in a book; a book read through starts again. */
export function nextChapter({ read }: StreakRecord, book: number): number {
  const { chapters } = BOOKS[book]!;
  for (let chapter = 0; chapter < chapters; chapter++) if (!read[chapterKey(book, chapter)]) return chapter;
  return 0;
}

/** How far a medal is, from 0 to 1; nothing where there is no way to say. */
export function medalProgress(medal: MedalDef, record: StreakRecord, streak: number): number | undefined {
  if (record.medals[medal.id]) return undefined;
  if (medal.kind === 'streak') return Math.min(1, streak / medal.days);
  if (medal.kind !== 'word' || !medal.prog) return undefined;
  const [done, needed] = medal.prog(record);
  return Math.min(1, done / needed);
}

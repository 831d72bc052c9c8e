import { useEffect } from 'react';
import { chapterKey, checkStreak, NEW_RECORD, type StreakRecord } from '#/bible/streak/record';
import { applyGrace, type ChapterCredit, creditChapter, mergeStreaks } from '#/bible/streak/rules';
import { useDay } from '#/core/clock';
import { dayKey } from '#/core/format';
import { KEYS } from '#/core/keys';
import { memberDoc } from '#/core/memberDoc';

export type { ChapterCredit };

export const STREAK = {
  table: 'bible_streaks' as const,
  key: KEYS.bibleStreak,
  quiet: 4000,
  empty: NEW_RECORD,
  check: checkStreak,
  merge: (mine: StreakRecord, theirs: StreakRecord): StreakRecord => ({
    ...applyGrace(mergeStreaks(mine, theirs)),
    at: Date.now(),
  }),
};

const doc = memberDoc<StreakRecord>(STREAK);
let loading: Promise<void> | undefined;

/** Missed days are covered by the grace days held: at the start, and when a day begins while the app is open. */
const coverMissed = () => doc.change((record) => applyGrace(record));

/** Reads the record once a run. */
export function loadStreak(): Promise<StreakRecord> {
  loading ??= doc.load().then(coverMissed);
  return loading.then(doc.get);
}

export function useStreak(): StreakRecord {
  useEffect(() => void loadStreak(), []);
  return doc.use();
}

/** Today's key, for who shows what was read today. */
export function useToday(): string {
  const day = useDay();
  useEffect(() => void loading?.then(coverMissed), [day]);
  return day;
}

/** Counts a chapter as read today; null when it already was. */
export function recordChapter(book: number, chapter: number, seconds = 0): ChapterCredit | null {
  const now = new Date();
  const key = chapterKey(book, chapter);
  const known = doc.place() !== null;
  if (known) coverMissed();
  const credit = creditChapter(doc.get(), key, seconds, now)?.credit ?? null;
  doc.change((record) => creditChapter(record, key, seconds, now)?.record ?? record);
  // Before the record has been read nobody knows how long the streak is: the chapter counts, without a celebration.
  return known ? credit : null;
}

/** Adds reading time to a day that already counts. */
export function addReadingTime(seconds: number): void {
  const today = dayKey();
  const at = Date.now();
  doc.change((record) => {
    const day = record.days[today];
    if (!day) return record;
    return { ...record, days: { ...record.days, [today]: { ...day, sec: day.sec + seconds } }, at };
  });
}

import { MEDALS, type MedalDef } from '#/bible/streak/medals';
import type { StreakRecord } from '#/bible/streak/record';
import { addDays, dayKey } from '#/core/format';

const MOST_REFS = 60;
const MOST_GRACE = 2;

export interface ChapterCredit {
  /** The first chapter of the day. */
  firstToday: boolean;
  /** Days in a row, this one included. */
  streak: number;
  /** Earned by this chapter. */
  medals: MedalDef[];
}

const isRead = ({ days }: StreakRecord, day: string) => (days[day]?.ch ?? 0) > 0;

export const readToday = (record: StreakRecord, day = dayKey()): boolean => isRead(record, day);

/** Days with chapters in a row. Until the member reads today, yesterday's streak stands. */
export function streakOf(record: StreakRecord, day = dayKey()): number {
  const holds = (key: string) => isRead(record, key) || record.graced[key] === true;
  let streak = 0;
  for (let key = holds(day) ? day : addDays(day, -1); holds(key); key = addDays(key, -1)) {
    if (isRead(record, key)) streak++;
  }
  return streak;
}

/** Covers the days missed since the last chapter, all of them or none. */
export function applyGrace(record: StreakRecord, today = dayKey()): StreakRecord {
  const last = Object.keys(record.days)
    .filter((day) => isRead(record, day))
    .sort()
    .at(-1);
  if (!last || last >= addDays(today, -1)) return record;
  const missed: string[] = [];
  for (let day = addDays(last, 1); day < today; day = addDays(day, 1)) {
    if (record.graced[day]) continue;
    missed.push(day);
    if (missed.length > record.grace) return record;
  }
  if (missed.length === 0) return record;
  const covered = Object.fromEntries(missed.map((day) => [day, true as const]));
  return { ...record, graced: { ...record.graced, ...covered }, grace: record.grace - missed.length };
}

/** What a new chapter brings: medals, best streaks, and a grace day for every seventh day. */
function award(record: StreakRecord, before: number, today: string): [StreakRecord, MedalDef[]] {
  const streak = streakOf(record, today);
  const earned = MEDALS.filter(
    (medal) =>
      !record.medals[medal.id] && (medal.kind === 'streak' ? streak >= medal.days : medal.test(record)),
  );
  const year = today.slice(0, 4);
  const next: StreakRecord = {
    ...record,
    medals: { ...record.medals, ...Object.fromEntries(earned.map(({ id }) => [id, today])) },
    bestByYear: { ...record.bestByYear, [year]: Math.max(record.bestByYear[year] ?? 0, streak) },
    best: Math.max(record.best, streak),
  };
  if (streak > 0 && streak % 7 === 0) {
    if (streak !== record.flags.graceAt && streak !== before) {
      next.grace = Math.min(MOST_GRACE, record.grace + 1);
    }
    next.flags = { ...record.flags, graceAt: streak };
  }
  return [next, earned];
}

/** Counts a chapter as read; null when it already was today. */
export function creditChapter(
  record: StreakRecord,
  chapter: string,
  seconds: number,
  now: Date,
): { record: StreakRecord; credit: ChapterCredit } | null {
  const today = dayKey(now);
  const day = record.days[today] ?? { ch: 0, sec: 0, refs: [] };
  if (day.refs.includes(chapter)) return null;
  const before = streakOf(record, today);
  const firstToday = day.ch === 0;
  const hour = now.getHours();
  const flags = { ...record.flags };
  if (hour < 6) flags.dawn = true;
  if (hour >= 22) flags.night = true;
  if (firstToday && before === 0 && Object.keys(record.days).length > 0) flags.comeback = true;
  const read: StreakRecord = {
    ...record,
    flags,
    days: {
      ...record.days,
      [today]: {
        ...day,
        ch: day.ch + 1,
        sec: day.sec + seconds,
        refs: [...day.refs, chapter].slice(-MOST_REFS),
      },
    },
    read: { [chapter]: today, ...record.read },
    at: now.getTime(),
  };
  const [next, medals] = award(read, before, today);
  return { record: next, credit: { firstToday, streak: streakOf(next, today), medals } };
}

const largest = (mine: Record<string, number>, theirs: Record<string, number>) => {
  const all = { ...theirs, ...mine };
  for (const key of Object.keys(all)) all[key] = Math.max(mine[key] ?? 0, theirs[key] ?? 0);
  return all;
};

/** Two phones' records of one member: nothing read on either is lost. */
export function mergeStreaks(mine: StreakRecord, theirs: StreakRecord): StreakRecord {
  const days = { ...theirs.days, ...mine.days };
  for (const [key, day] of Object.entries(mine.days)) {
    const other = theirs.days[key];
    if (other) days[key] = { ...day, ch: Math.max(day.ch, other.ch), sec: Math.max(day.sec, other.sec) };
  }
  return {
    ...theirs,
    ...mine,
    days,
    read: { ...theirs.read, ...mine.read },
    graced: { ...theirs.graced, ...mine.graced },
    medals: { ...theirs.medals, ...mine.medals },
    flags: { ...theirs.flags, ...mine.flags },
    best: Math.max(mine.best, theirs.best),
    bestByYear: largest(mine.bestByYear, theirs.bestByYear),
    grace: theirs.at > mine.at ? theirs.grace : mine.grace,
  };
}

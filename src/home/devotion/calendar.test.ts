import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { dayKey } from '#/core/format';
import { splitRefs } from '#/core/scripture';
import {
  calendarAt,
  isToday,
  monthToRead,
  streakOf,
  type Texts,
  todayIndex,
  verseOf,
  weekOf,
} from '#/home/devotion/calendar';
import { reminderFor } from '#/home/devotion/streak';

const folder = new URL('./year/', import.meta.url);
const months: Texts[] = readdirSync(folder)
  .sort()
  .map((name) => JSON.parse(readFileSync(new URL(name, folder), 'utf8')));
const texts: Texts = {
  weeks: months.flatMap(({ weeks }) => weeks),
  days: months.flatMap(({ days }) => days),
};

test.each([
  // the phone's date, the devotion shown, its week and number, the week's range
  ['2026-01-01', '2026-01-01', 1, 1, 'January 1 – January 7, 2026'],
  ['2026-04-15', '2026-04-15', 15, 105, 'April 9 – April 15, 2026'],
  ['2026-04-20', '2026-04-15', 15, 105, 'April 9 – April 15, 2026'],
  ['2026-04-23', '2026-04-23', 17, 113, 'April 23 – April 29, 2026'],
  ['2026-12-31', '2026-12-31', 53, 365, 'December 31, 2026'],
  ['2025-12-25', '2026-01-01', 1, 1, 'January 1 – January 7, 2026'],
  ['2027-01-01', '2027-01-01', 1, 1, 'January 1 – January 7, 2027'],
  ['2027-04-20', '2027-04-20', 16, 110, 'April 16 – April 22, 2027'],
  ['2028-02-29', '2028-02-28', 9, 59, 'February 26 – March 4, 2028'],
  ['2028-03-01', '2028-03-01', 9, 61, 'February 26 – March 4, 2028'],
  ['2028-12-31', '2028-12-31', 53, 366, 'December 31, 2028'],
])('on %s the devotion of %s is read', (today, date, week, number, range) => {
  const now = new Date(`${today}T00:30`);
  const calendar = calendarAt(texts, now);
  const day = calendar.days[todayIndex(calendar.days, now)]!;
  expect([day.date, day.week, day.day, weekOf(calendar, day)?.range]).toEqual([date, week, number, range]);
  expect(isToday(day, now)).toBe(today === date);
  // Home reads that month alone.
  const { days } = calendarAt(months[monthToRead(now)]!, now);
  expect(days[todayIndex(days, now)]).toEqual(day);
});

test('January can look back, and every text can be drawn', () => {
  const { days } = calendarAt(texts, new Date('2027-01-03T12:00'));
  expect(days).toHaveLength(358 + 365);
  expect(new Set(days.map(({ date }) => date)).size).toBe(days.length);
  const broken = texts.days.filter(
    (day) =>
      day.body.length < 3 ||
      !splitRefs(verseOf(day).reference).some(({ ref }) => ref) ||
      [day.title, day.confession, day.study, day.prayer, day.action].some((text) => !text.trim()),
  );
  expect(broken).toEqual([]);
});

test.each([
  [[], 0],
  [[0], 1],
  [[1, 2], 2],
  [[0, 2], 1],
  [[2, 3], 0],
])('read %o days ago: a streak of %i', (ago, streak) => {
  const now = new Date('2027-01-02T08:00');
  const read = new Set(ago.map((days) => dayKey(new Date(2027, 0, 2 - days, 12))));
  expect(streakOf(read, now)).toBe(streak);
});

test('a leap day, which has no text, ends no streak', () => {
  const read = new Set(['2028-02-27', '2028-02-28', '2028-03-01']);
  expect(['2028-02-29T20:00', '2028-03-01T20:00'].map((now) => streakOf(read, new Date(now)))).toEqual([
    2, 3,
  ]);
});

test.each([
  ['2026-05-03T12:00', ['2026-05-01', '2026-05-02'], '🔥 Keep your 2-day streak'],
  ['2026-05-03T18:55', [], '🔥 Today’s devotion is waiting'],
  ['2026-05-03T18:55:00.001', [], undefined],
  ['2026-05-03T12:00', ['2026-05-03'], undefined],
  ['2026-04-18T12:00', [], undefined],
  ['2028-02-29T12:00', [], undefined],
])('the evening of %s after reading %o', (now, read, title) => {
  expect(reminderFor(new Set(read), new Date(now))?.title).toBe(title);
});

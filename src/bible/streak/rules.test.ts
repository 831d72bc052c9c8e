import { expect, test } from 'vitest';
import { checkStreak, NEW_RECORD, type StreakRecord } from '#/bible/streak/record';
import { applyGrace, creditChapter, mergeStreaks, streakOf } from '#/bible/streak/rules';
import { BOOKS } from '#/core/books';
import { addDays } from '#/core/format';

const may = (day: number) => `2026-05-${String(day).padStart(2, '0')}`;
const at = (day: number, hour = 12, minute = 0) => new Date(2026, 4, day, hour, minute);

/** A record with a chapter on each of these days of May. */
const record = (read: number[], more: Partial<StreakRecord> = {}): StreakRecord => ({
  ...NEW_RECORD,
  days: Object.fromEntries(read.map((day) => [may(day), { ch: 1, sec: 60, refs: ['0:0'] }])),
  read: read.length > 0 ? { '0:0': may(read[0]!) } : {},
  ...more,
});
const graced = (...days: number[]) => Object.fromEntries(days.map((day) => [may(day), true as const]));
const credit = (before: StreakRecord, chapter: string, when: Date, seconds = 0) =>
  creditChapter(before, chapter, seconds, when)!;
const medalIds = (result: ReturnType<typeof credit>) => result.credit.medals.map(({ id }) => id);

test.each<[string, StreakRecord, number, number]>([
  ['nothing read', record([]), 4, 0],
  ['today still open', record([1, 2, 3]), 4, 3],
  ['today read too', record([1, 2, 3, 4]), 4, 4],
  ['a day missed', record([1, 2, 3]), 5, 0],
  ['the missed day covered', record([1, 2, 3], { graced: graced(4) }), 5, 3],
  ['a covered day between is not counted', record([1, 3], { graced: graced(2) }), 3, 2],
  ['a gap ends it', record([1, 3, 4]), 4, 2],
])('streak: %s', (_, given, today, streak) => {
  expect(streakOf(given, may(today))).toBe(streak);
});

test('a streak runs on through the change of year and of clocks', () => {
  let days = {};
  for (let day = '2025-09-01'; day <= '2026-04-10'; day = addDays(day, 1)) {
    days = { ...days, [day]: { ch: 1, sec: 0, refs: [] } };
  }
  expect(streakOf({ ...NEW_RECORD, days }, '2026-04-10')).toBe(222);
});

test.each<[string, StreakRecord, number, number[], number]>([
  ['two missed days, two held', record([3], { grace: 2 }), 6, [4, 5], 0],
  ['four missed days, two held: all are kept', record([3], { grace: 2 }), 8, [], 2],
  ['yesterday was read', record([3]), 4, [], 1],
  ['nothing was ever read', record([]), 4, [], 1],
  ['only what is not covered yet costs', record([3], { graced: graced(4) }), 6, [4, 5], 0],
])('grace days: %s', (_, given, today, covered, left) => {
  const after = applyGrace(given, may(today));
  expect(after.graced).toEqual(graced(...covered));
  expect(after.grace).toBe(left);
});

test('a chapter counts once a day; its first day stays', () => {
  const first = credit(record([]), '42:2', at(1), 90);
  expect(first.credit).toMatchObject({ firstToday: true, streak: 1 });
  expect(medalIds(first)).toEqual(['first']);
  expect(creditChapter(first.record, '42:2', 30, at(1))).toBeNull();

  const second = credit(first.record, '42:3', at(1), 30);
  expect(second.credit).toEqual({ firstToday: false, streak: 1, medals: [] });
  expect(second.record.days[may(1)]).toEqual({ ch: 2, sec: 120, refs: ['42:2', '42:3'] });

  const next = credit(second.record, '42:2', at(2));
  expect(next.credit.streak).toBe(2);
  expect(next.record.read['42:2']).toBe(may(1));
});

test('a day remembers its last 60 chapters and can be a deep dive', () => {
  let now = record([]);
  for (let i = 0; i < 61; i++) {
    const result = credit(now, `18:${i}`, at(1));
    expect(medalIds(result).includes('deep')).toBe(i === 9);
    now = result.record;
  }
  expect(now.days[may(1)]?.refs).toHaveLength(60);
  expect(credit(now, '18:0', at(1)).record.days[may(1)]?.ch).toBe(62);
});

test.each<[string, number[], Date, string[]]>([
  ['05:59', [], at(9, 5, 59), ['first', 'dawn']],
  ['06:00', [], at(9, 6), ['first']],
  ['21:59', [], at(9, 21, 59), ['first']],
  ['22:00', [], at(9, 22), ['first', 'night']],
  ['a first chapter after a break', [1], at(9), ['first', 'comeback']],
  ['a third day in a row', [7, 8], at(9), ['s3', 'first']],
])('medals of one chapter: %s', (_, read, when, ids) => {
  expect(medalIds(credit(record(read), '1:1', when))).toEqual(ids);
});

test('whole books earn their medals with their last chapter', () => {
  const gospels = BOOKS.slice(39, 43).flatMap(({ chapters }, book) =>
    Array.from({ length: chapters }, (_, chapter) => [`${book + 39}:${chapter}`, may(1)]),
  );
  const read = Object.fromEntries(gospels.filter(([key]) => key !== '42:20'));
  const medals = { first: may(1), book1: may(1), c50: may(1) };
  const before = record([1], { read, medals });
  expect(medalIds(credit(before, '0:0', at(2)))).toEqual([]);
  expect(medalIds(credit(before, '42:20', at(2)))).toEqual(['gospels']);
});

test.each<[string, number, Partial<StreakRecord>, number]>([
  ['the seventh day earns one', 7, { grace: 1 }, 2],
  ['two are the most', 14, { grace: 2 }, 2],
  ['other days earn none', 8, { grace: 1 }, 1],
  ['a length that earned before earns none', 7, { grace: 0, flags: { graceAt: 7 } }, 0],
])('grace for a streak: %s', (_, length, more, grace) => {
  const before = record(
    Array.from({ length: length - 1 }, (_day, i) => i + 1),
    more,
  );
  const first = credit(before, '5:0', at(length));
  expect(first.record.grace).toBe(grace);
  expect(credit(first.record, '5:1', at(length)).record.grace).toBe(grace);
  expect(first.record).toMatchObject({ best: length, bestByYear: { 2026: length } });
});

test('two phones of one member: everything read on either stays', () => {
  const mine = record([1, 2], { grace: 0, best: 5, bestByYear: { 2026: 5 }, flags: { dawn: true }, at: 10 });
  const theirs = record([2, 3], {
    read: { '0:0': may(3), '1:0': may(3) },
    medals: { first: may(3) },
    best: 4,
    bestByYear: { 2025: 9, 2026: 4 },
    flags: { night: true, graceAt: 7 },
    at: 20,
  });
  theirs.days[may(2)] = { ch: 5, sec: 10, refs: ['theirs'] };
  const merged = mergeStreaks(mine, theirs);
  expect(merged).toMatchObject({
    read: { '0:0': may(1), '1:0': may(3) },
    medals: { first: may(3) },
    best: 5,
    bestByYear: { 2025: 9, 2026: 5 },
    flags: { dawn: true, night: true, graceAt: 7 },
    grace: 1,
    at: 10,
  });
  expect(Object.keys(merged.days).sort()).toEqual([may(1), may(2), may(3)]);
  expect(merged.days[may(2)]).toEqual({ ch: 5, sec: 60, refs: ['0:0'] });
  expect(mergeStreaks({ ...mine, at: 20 }, theirs).grace).toBe(0);
});

test('reads stored records leniently, and refuses what is none', () => {
  expect(checkStreak({ best: 3, read: { '0:0': may(1), '0:50': may(1), '2:1': 'soon' } })).toEqual({
    ...NEW_RECORD,
    best: 3,
    read: { '0:0': may(1) },
  });
  for (const none of [null, 'text', { days: 'many' }]) expect(checkStreak(none)).toBeNull();
});

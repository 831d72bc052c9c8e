import { expect, test } from 'vitest';
import { groupAge, newsAge, prayerAge } from '#/church/ages';
import { birthdayWords, niceBirthday } from '#/church/birthdays/birthdays';
import { calendarLink, draftProblem, fromRow, newDraft, remindAt, trimmed } from '#/church/events/gatherings';
import type { EventRow } from '#/church/events/types';
import { findHelp, HELP_FAQ } from '#/church/help';
import { menuFor } from '#/church/menu';
import { feedOf, type Item, isLong, isNew } from '#/church/updates/feed';
import { rightsOf, type Standing } from '#/core/standing';

const row: EventRow = {
  id: 'e',
  title: 'Prayer night',
  date: '2026-11-22',
  start_time: '17:00:00',
  end_time: '19:00:00',
  place: 'The hall',
  area: null,
  note: null,
  time_label: null,
  created_at: '',
} as EventRow;

test.each([
  [{}, 'Sunday 22 November\u00a0· 5:00 PM', '5:00 PM – 7:00 PM EAT'],
  [{ end_time: null }, 'Sunday 22 November\u00a0· 5:00 PM', '5:00 PM EAT'],
  [{ start_time: null, end_time: null }, 'Sunday 22 November', undefined],
  [{ time_label: 'After sunset' }, 'Sunday 22 November\u00a0· 5:00 PM', 'After sunset'],
  [{ date: null, time_label: 'Every Friday' }, 'Every Friday', 'Every Friday'],
])('a gathering with %o is on %s', (change, when, time) => {
  expect(fromRow({ ...row, ...change })).toMatchObject({ when, time, where: 'The hall' });
});

test('reminders come an hour before, or not at all; a calendar gets a night that ends next morning', () => {
  const event = fromRow(row);
  expect(remindAt(event, new Date('2026-11-22T15:58'))?.getHours()).toBe(16);
  expect(remindAt(event, new Date('2026-11-22T16:10'))).toBeNull();
  expect(remindAt(fromRow({ ...row, start_time: null }), new Date('2026-11-01T00:00'))?.getHours()).toBe(8);
  const night = new URL(calendarLink(fromRow({ ...row, start_time: '21:00', end_time: '02:00' })));
  const [from, to] = night.searchParams.get('dates')!.split('/');
  expect(to! > from!).toBe(true);
  expect(from).toMatch(/^\d{8}T\d{6}Z$/);
});

test('a new gathering is the coming Sunday’s, and is checked before it is saved', () => {
  expect(newDraft(new Date('2026-11-16T10:00')).date).toBe('2026-11-22');
  expect(newDraft(new Date('2026-11-22T10:00')).date).toBe('2026-11-22');
  const now = new Date('2026-11-22T10:00');
  const draft = { ...newDraft(now), place: 'The hall' };
  expect(draftProblem(draft, now)).toBeNull();
  for (const date of ['22.11.2026', '2026-11-31', ''])
    expect(draftProblem({ ...draft, date })).toContain('2026-11-22');
  expect(draftProblem({ ...draft, end: '7 pm' })).toContain('17:00');
  expect(draftProblem(trimmed({ ...draft, place: '  ' }))).toBe('Add the place.');
  expect(draftProblem(trimmed({ ...draft, date: '2026-11-22 ', end: '19:00 ' }), now)).toBeNull();
  const night = { ...draft, start: '21:00', end: '02:00' };
  expect(draftProblem(night, new Date('2026-11-23T01:00'))).toBeNull();
  expect(draftProblem(night, new Date('2026-11-24T02:00'))).toMatch(/^That day is over/);
});

test.each([
  [null, null, false, false, []],
  [{ is_admin: true }, null, true, true, ['shepherds', 'leaders']],
  [{ is_admin: true, leader_only: true }, null, false, true, ['leaders']],
  [{ is_admin: false }, 'shepherd', false, true, ['shepherds']],
  [{ is_admin: false }, 'administrator', true, true, ['shepherds']],
  [{ is_admin: false }, null, false, false, []],
])('somebody with %o and the role %s', (profile, role, top, leader, rows) => {
  const standing = { account: profile && { user: {}, profile }, role } as Standing;
  const { isTop, isLeader } = rightsOf(standing);
  expect([isTop, isLeader]).toEqual([top, leader]);
  expect(menuFor(standing).flatMap(({ key }) => (/shepherds|leaders/.test(key) ? [key] : []))).toEqual(rows);
});

test('help is found in any letter case, in questions and answers', () => {
  expect(findHelp('  ')).toHaveLength(HELP_FAQ.length);
  expect(findHelp('PASSWORD').length).toBeGreaterThan(1);
  expect(findHelp('xyzzy')).toEqual([]);
});

test('updates: newest first, new is what others wrote since the last visit', () => {
  const item = (id: number, created_at: string, author: string | null = null): Item => ({
    id,
    kind: 'announcement',
    title: '',
    body: null,
    ref: null,
    created_at,
    author,
  });
  const many = Array.from({ length: 90 }, (_, at) => item(at, `2026-01-${10 + (at % 20)}`));
  const feed = feedOf(many, { ...item(0, '2027'), id: 'yt-1', kind: 'sermon' });
  expect(feed).toHaveLength(80);
  expect(feed[0]!.id).toBe('yt-1');
  expect(isNew(feed[0]!, '2026', 'me')).toBe(false);
  expect(isNew(item(1, '2027', 'me'), '2026', 'me')).toBe(false);
  expect(isNew(item(1, '2027', 'you'), '2026', 'me')).toBe(true);
  expect(isNew(item(1, '2027'), null)).toBe(false);
});

test.each([
  // What is new rounds down, what people write rounds to the nearest.
  [20, 'just now', 'just now', 'now'],
  [59, 'just now', '1 min ago', '1m'],
  [59 * 60, '59 min ago', '59 min ago', '59m'],
  [59 * 60 + 40, '59 min ago', '1 h ago', '1h'],
  [90 * 60, '1 h ago', '2 h ago', '2h'],
  [(23 * 60 + 40) * 60, '23 h ago', '1 day ago', '19. Mai'],
  [(6 * 24 + 11) * 3600, '6 d ago', '6 days ago', '14. Mai'],
  [(6 * 24 + 14) * 3600, '6 d ago', '13. Mai', '13. Mai'],
  [8 * 86_400, 'May 12', '12. Mai', '12. Mai'],
])('after %i seconds it is %s, %s or %s', (seconds, news, prayer, group) => {
  const now = new Date('2026-05-20T12:00').getTime();
  const then = new Date(now - seconds * 1000).toISOString();
  expect([newsAge(then, now), prayerAge(then, now), groupAge(then, now)]).toEqual([news, prayer, group]);
});

test('birthdays are told by first names', () => {
  const people = ['Ann Lee', 'Ben', 'Cy', 'Di'].map((name, at) => ({
    id: `${at}`,
    name,
    avatar_path: null,
    birthday: '03-07',
    in_days: 0,
  }));
  expect(birthdayWords(people, { id: '0', name: 'Ann Lee' })).toMatchObject({
    title: 'Happy birthday, Ann! 🎉',
    text: 'You share it with Ben, Cy and 1 more. Your church family loves you.',
  });
  expect(birthdayWords(people.slice(1, 3), null).title).toBe('It’s Ben and Cy’s birthday');
  expect([niceBirthday('03-07'), niceBirthday(null)]).toEqual(['7 Mar', '']);
});

test('an announcement opens further only where its row cuts it', () => {
  const news = { title: 'Two new groups', body: 'They have started in Nakawa and Banda. '.repeat(4) };
  expect([240, 700].map((across) => isLong(news, across))).toEqual([true, false]);
  expect(isLong({ title: 'Tea', body: 'At\n\nhalf\npast\nnine' }, 700)).toBe(true);
});

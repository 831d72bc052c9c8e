import { expect, test } from 'vitest';
import { byDay, type Duty, joinText, reminderOf, replan } from '#/church/serving/roster';

const duty = (id: string, day: string, change: Partial<Duty> = {}): Duty => ({
  id,
  day,
  ministry: 'media',
  user_id: 'me',
  role: null,
  status: 'on',
  name: 'Ann',
  avatar_path: null,
  ...change,
});

test('a reminder comes the evening before, is kept once planned, and goes with its duty', () => {
  const duties = [
    duty('kept', '2026-05-20'),
    duty('new', '2026-05-24'),
    duty('away', '2026-05-25', { status: 'swap' }),
    duty('tomorrow', '2026-05-11'),
  ];
  const { add, drop } = replan(
    duties,
    { kept: 'a', away: 'b', removed: 'c' },
    new Date('2026-05-10T17:59:30'),
  );
  expect(add).toEqual([{ duty: duties[1], at: new Date('2026-05-23T18:00') }]);
  expect(drop).toEqual(['away', 'removed']);
  expect(replan([duties[3]!], {}, new Date('2026-05-10T17:58')).add).toHaveLength(1);
});

test('reminders name the team, also one that the app doesn’t know', () => {
  expect(reminderOf(duty('a', '2026-05-24', { ministry: 'brass', role: 'Tuba' }))).toMatchObject({
    title: '🙌 You’re serving tomorrow: brass',
    body: 'Sonntag, 24. Mai · Tuba. Can’t make it? Open the app and tap “Can’t make it”.',
  });
});

test('the next six days are shown, each with its teams in their order', () => {
  const duties = ['01', '02', '03', '04', '05', '06', '07'].flatMap((day) => [
    duty(`a${day}`, `2026-05-${day}`, { ministry: 'sound' }),
    duty(`b${day}`, `2026-05-${day}`),
    duty(`c${day}`, `2026-05-${day}`, { ministry: 'sound' }),
  ]);
  const days = byDay(duties);
  expect(days.map(({ day }) => day.slice(-1)).join('')).toBe('123456');
  expect(days[0]!.teams.map(({ ministry, people }) => [ministry, people.length])).toEqual([
    ['sound', 2],
    ['media', 1],
  ]);
});

test('a wish to join names skills only when there are any', () => {
  const form = { name: ' Ann ', phone: '07', skills: ' ' };
  expect(joinText('Media', form).split('\n').slice(1)).toEqual(['Ministry: Media', 'Name: Ann', 'Phone: 07']);
  expect(joinText('Media', { ...form, skills: 'Cameras' })).toMatch(/\nAbout me: Cameras$/);
});

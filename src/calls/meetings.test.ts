import { expect, test } from 'vitest';
import { ageText, invitation, type Plan, scheduleRequest, timeLeft, whenText } from '#/calls/meetings';

const at = (hours: number, minutes = 0, day = 5) => new Date(2026, 5, day, hours, minutes);
const NOW = at(12).getTime();
const MINUTE = 60_000;
const inMinutes = (minutes: number) => new Date(NOW + minutes * MINUTE).toISOString();

test('times read as people say them', () => {
  expect(whenText(at(17))).toBe('Friday 5 June, 5:00 PM');
  expect([whenText(at(0)), whenText(at(12)), whenText(at(17, 9))].map((text) => text.slice(15))).toEqual([
    '12:00 AM',
    '12:00 PM',
    '5:09 PM',
  ]);
  const left: [minutes: number, text: string, soon: boolean][] = [
    [-1, 'Starting now', true],
    [0.4, 'In 0 min', true],
    [14.9, 'In 15 min', true],
    [15, 'In 15 min', false],
    [61, 'In 1 h 1 min', false],
    [24 * 60, 'Tomorrow', false],
    [35 * 60, 'Tomorrow', false],
    [37 * 60, 'In 2 days', false],
    [48 * 60, 'In 2 days', false],
  ];
  for (const [minutes, text, soon] of left) expect(timeLeft(inMinutes(minutes), NOW)).toEqual({ text, soon });
  const ages: [minutes: number, text: string][] = [
    [1, 'just started'],
    [-0.4, 'just started'],
    [-59, 'started 59 min ago'],
    [-125, 'started 2 h 5 min ago'],
  ];
  for (const [minutes, text] of ages) expect(ageText(inMinutes(minutes), NOW)).toBe(text);
});

test('an invitation says what, when at the church, and how to come in, without gaps', () => {
  const meeting = { id: 'm', title: 'Prayer', host_name: 'Ann', started_at: null };
  const planned = { ...meeting, scheduled_for: '2026-06-05T22:30:00Z', description: 'Bring a friend' };
  const home = { hours: 3, city: 'Kampala' };
  const lines = (one: Parameters<typeof invitation>[0]) => invitation(one, 'https://x', home).split('\n');
  expect(lines(planned).slice(0, 4)).toEqual([
    'You are invited to "Prayer" — a Halvo Orvane Fellowship online meeting.',
    '🗓 Saturday 6 June, 1:30 AM (Kampala time)',
    'Bring a friend',
    'Host: Ann',
  ]);
  expect(lines({ ...planned, started_at: 'now' })[1]).toBe('It is happening now.');
  expect(lines(meeting).slice(1)).toEqual([
    'Host: Ann',
    '',
    'Join from your phone or computer (no app needed):',
    'https://x',
    '',
    'Members with the Halvo Orvane app can also join from Meetings in the app.',
  ]);
});

test('a plan is checked before it is sent', () => {
  const plan: Plan = {
    title: ' Choir ',
    description: '',
    day: at(0),
    time: '17:00',
    everyone: true,
    people: ['x'],
  };
  expect(scheduleRequest(plan, NOW)).toEqual({
    title: 'Choir',
    description: '',
    scheduled_for: at(17).toISOString(),
    invite_all: true,
    invite: [],
  });
  const refused: [change: Partial<Plan>, why: RegExp][] = [
    [{ time: '24:00' }, /^Write the time/],
    [{ time: '7:60' }, /^Write the time/],
    [{ time: '7:5' }, /^Write the time/],
    [{ time: '6:00' }, /already passed/],
    [{ everyone: false, people: [] }, /at least one person/],
  ];
  for (const [change, why] of refused) expect(scheduleRequest({ ...plan, ...change }, NOW)).toMatch(why);
  expect(scheduleRequest({ ...plan, time: '6:00', day: at(0, 0, 6) }, NOW)).toBeTypeOf('object');
});

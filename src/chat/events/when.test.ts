import { expect, test } from 'vitest';
import { dayChoices, eventProblem, startOf, TIMES, timeText, whenLine } from '#/chat/events/when';

const now = new Date(2026, 1, 28, 18, 50);

test.each([
  [new Date(2026, 1, 28, 23, 59), 'Today\u00a0· 11:59 PM'],
  [new Date(2026, 2, 1, 19, 30), 'Tomorrow\u00a0· 7:30 PM'],
  [new Date(2026, 2, 14, 0, 15), 'Sat 14 Mar\u00a0· 12:15 AM'],
])('%s reads %s', (date, text) => {
  expect(whenLine(date.toISOString(), now)).toBe(text);
});

test('the choices of the form', () => {
  const days = dayChoices(now);
  expect(days).toHaveLength(30);
  expect(days.slice(0, 2)).toEqual([
    { key: '2026-02-28', label: 'Today', day: 28, month: 'FEB' },
    { key: '2026-03-01', label: 'Sun', day: 1, month: 'MAR' },
  ]);
  expect([TIMES[0], TIMES[13], TIMES.at(-1)].map((time) => timeText(time!))).toEqual([
    '6:00 AM',
    '12:30 PM',
    '10:30 PM',
  ]);
  expect(startOf('2026-03-01', 1170)).toEqual(new Date(2026, 2, 1, 19, 30));
});

test.each([
  ['  ', null, 'Give your event a name.'],
  ['Picnic', null, 'Choose a time.'],
  ['Picnic', 1080, 'Choose a time that is still ahead.'],
  ['Picnic', 1110, null],
])('%o at %s: %s', (title, minutes, problem) => {
  expect(eventProblem(title, '2026-02-28', minutes, now.getTime())).toBe(problem);
});

import { expect, test } from 'vitest';
import { greetingFor } from '#/home/greeting';

test.each([
  ['2026-01-01T09:00', ' Daniel Mark', 'sunny-outline', 'Rise and shine, Daniel'],
  ['2026-01-01T09:00', '', 'sunny-outline', 'New mercies this morning'],
  ['2026-01-04T04:59', 'Ruth', 'moon', 'Quiet hours, Ruth'],
  ['2026-01-04T05:00', '', 'sunny', 'Happy Sunday, friend'],
  ['2026-01-04T21:00', 'Ruth', 'moon-outline', 'Good evening, Ruth'],
])('at %s "%s" reads %s %s', (at, name, icon, line) => {
  expect(greetingFor(name, new Date(at))).toEqual({ icon, line });
});

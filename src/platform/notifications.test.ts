import { expect, test } from 'vitest';
import { nextTime } from '#/platform/notifications.web';

const now = new Date(2025, 0, 31, 9, 0);
test.each([
  ['today, still to come', { day: 31, hour: 9, minute: 1 }, new Date(2025, 0, 31, 9, 1)],
  [
    'this minute counts as past, and February has no 31st',
    { day: 31, hour: 9, minute: 0 },
    new Date(2025, 2, 31, 9),
  ],
  ['a birthday later this year', { month: 3, day: 2, hour: 8, minute: 0 }, new Date(2025, 2, 2, 8)],
  ['a birthday already past', { month: 1, day: 2, hour: 8, minute: 0 }, new Date(2026, 0, 2, 8)],
  ['a leap day', { month: 2, day: 29, hour: 8, minute: 0 }, new Date(2028, 1, 29, 8)],
])('%s', (_name, at, due) => expect(nextTime(at, now)).toEqual(due));

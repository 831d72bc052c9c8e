import { expect, test } from 'vitest';
import { alertsOf, changeOf, columnOf, complianceOf, type Figures } from '#/shepherds/overview/figures';

const weeks = (...came: number[]) => came.map((attendance) => ({ week: '2026-12-21', attendance, souls: 0 }));
const figures = (more: Partial<Figures>) =>
  ({ awaiting_me: 0, returned_to_me: 0, my_drafts: 0, weeks: [], ...more }) as Figures;

test.each([
  [[], null],
  [[40], null],
  [[0, 40], null],
  [[40, 34], -15],
  [[40, 40], 0],
  [[8, 9], 13],
])('after weeks of %j the change is %s', (came, change) => expect(changeOf(weeks(...came))).toBe(change));

test.each<[string, Partial<Figures>, string[]]>([
  ['nothing', {}, []],
  [
    'one of each',
    { awaiting_me: 1, returned_to_me: 1, my_drafts: 2 },
    [
      '1 report waiting for your approval',
      '1 report was returned to you for correction',
      'You have unsent drafts',
    ],
  ],
  [
    'drafts that are the returned ones',
    { returned_to_me: 2, my_drafts: 2 },
    ['2 reports were returned to you for correction'],
  ],
  ['a fall of 15%', { weeks: weeks(40, 34) }, ['Attendance is down 15% on last week']],
  ['a fall of 14%', { weeks: weeks(100, 86) }, []],
])('%s needs attention', (_, more, texts) =>
  expect(alertsOf(figures(more), null).map(({ text }) => text)).toEqual(texts),
);

test('people to care for need attention, too', () => {
  const alerts = alertsOf(figures({}), { needs_follow_up: 1, mine: 3 });
  expect(alerts.map(({ text }) => text)).toEqual([
    '1 person needs follow-up',
    '3 care tasks assigned to you',
  ]);
});

test('nobody due is all reported; a week without anybody leaves a trace', () => {
  expect([complianceOf({ due: 0, in: 0 }), complianceOf({ due: 8, in: 5 })]).toEqual([100, 63]);
  expect([columnOf(0, 50), columnOf(1, 50), columnOf(25, 50)]).toEqual([1.5, 4, 50]);
});

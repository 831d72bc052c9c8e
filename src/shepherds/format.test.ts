import { afterAll, beforeAll, expect, test } from 'vitest';
import { dayKey } from '#/core/format';
import { phoneDate } from '#/core/months';
import { fmt, niceDate, parseTime, showTime, ugx } from '#/shepherds/format';
import { collectionSum, filledFields, formOf, missingFields } from '#/shepherds/forms';
import { activityLabel } from '#/shepherds/kinds';
import {
  addMonths,
  type Days,
  type PeriodKey,
  periodFrom,
  periodLabel,
  periodRange,
} from '#/shepherds/periods';

const zone = process.env.TZ;
beforeAll(() => {
  process.env.TZ = 'Africa/Kampala';
});
afterAll(() => {
  process.env.TZ = zone;
});

test.each([
  ['', '0'],
  [null, '0'],
  ['many', '0'],
  [9999, '9,999'],
  [10_000, '10K'],
  [12_499, '12K'],
  [12_500, '13K'],
  [999_999, '1000K'],
  [1_000_000, '1.0M'],
  [1_150_000, '1.2M'],
  [1_250_000, '1.3M'],
  [-12.5, '-12.5'],
])('%s counts as %s', (value, text) => expect(fmt(value)).toBe(text));

test.each([
  ['150000', 'UGX 150,000'],
  [2500.5, 'UGX 2,501'],
  ['1,000', 'UGX 0'],
  [undefined, 'UGX 0'],
  [-10_000, 'UGX -10,000'],
])('%s shillings are %s', (amount, text) => expect(ugx(amount)).toBe(text));

test.each([
  ['7pm', '19:00', '7:00 PM'],
  ['7:30 PM', '19:30', '7:30 PM'],
  [' 19.05 ', '19:05', '7:05 PM'],
  ['12am', '00:00', '12:00 AM'],
  ['12 pm', '12:00', '12:00 PM'],
  ['0pm', '12:00', '12:00 PM'],
  ['13pm', '13:00', '1:00 PM'],
  ['24:00', null, ''],
  ['7:60', null, ''],
  ['930', null, ''],
  ['9:5', null, ''],
  ['', null, ''],
])('the time "%s" is %s, shown as "%s"', (typed, time, shown) => {
  expect(parseTime(typed)).toBe(time);
  expect(showTime(time && `${time}:00`)).toBe(shown);
});

test.each([
  ['quarter', '2026-05-31', ['2026-04-01', '2026-05-31']],
  ['week', '2026-12-20', ['2026-12-14', '2026-12-20']],
  ['week', '2026-12-14', ['2026-12-14', '2026-12-14']],
  ['month', '2026-02-28', ['2026-02-01', '2026-02-28']],
  ['year', '2026-01-01', ['2026-01-01', '2026-01-01']],
  ['custom', '2026-01-01', ['2025-01-01', '2025-02-01']],
  ['all', '2026-01-01', null],
])('%s on %s', (key, today, days) =>
  expect(periodRange(key, ['2025-01-01', '2025-02-01'], today)).toEqual(days),
);

test.each<[PeriodKey, string, string]>([
  ['week', '2026-12-27', '2026-12-27'],
  ['week', '2027-01-05', '2026-12-27'],
  ['month', '2027-02-01', '2026-12-31'],
  ['quarter', '2027-01-01', '2026-12-31'],
  ['custom', '2027-02-01', '2026-12-24'],
])('a %s that was begun to be published ends as it is called, also on %s', (key, today, last) => {
  const custom: Days = ['2026-12-21', '2026-12-24'];
  const [first] = periodRange(key, custom, '2026-12-22')!;
  expect(periodFrom(first, key, custom, today)).toEqual([first, last]);
});

test('days belong to the phone’s own calendar', () => {
  expect(dayKey(new Date('2026-12-19T21:30:00Z'))).toBe('2026-12-20');
  expect([niceDate('2026-12-20'), phoneDate('2026-12-19T21:30:00Z')]).toEqual([
    'So., 20. Dez. 2026',
    '20. Dez.',
  ]);
  expect([addMonths('2026-01-31', 1), addMonths('2028-03-31', -1)]).toEqual(['2026-03-03', '2028-03-02']);
});

test('what a report is about', () => {
  expect([
    activityLabel('oc', 'meeting'),
    activityLabel('oc', 'bible_study'),
    activityLabel('choir', ''),
  ]).toEqual(['OC meeting', 'bible study', 'meeting']);
});

test('a required figure of 0 is filled in, an empty one isn’t; notes stand apart from figures', () => {
  const form = formOf('oc');
  expect(missingFields(form, { attendance: 0 })).toEqual([]);
  expect(missingFields(form, { attendance: '' })).toEqual(['Total attendance']);
  expect(missingFields(formOf('department'), {})).toEqual(['Active volunteers']);
  const filled = filledFields(form[4]!, { new_ocs: 0, new_oc_people: 12_000, launch_details: 'x' }, {});
  expect(filled.map(({ key, value }) => [key, value])).toEqual([
    ['new_ocs', '0'],
    ['new_oc_people', '12K'],
  ]);
  expect(collectionSum({ tithes: '50000', offerings: 20_000, special: '' })).toBe(70_000);
});

test.each<[PeriodKey, string, string]>([
  ['month', '2026-12-20', 'Dezember 2026'],
  ['quarter', '2026-12-20', 'Q4 2026'],
  ['quarter', '2026-01-01', 'Q1 2026'],
  ['year', '2026-12-20', '2026'],
  ['week', '2026-12-20', 'Week of 14. Dez.'],
  ['custom', '2026-12-20', '1. Feb. – 3. März 2026'],
])('the %s of %s is called so', (key, today, name) =>
  expect(periodLabel(key, ['2026-02-01', '2026-03-03'], today)).toBe(name),
);

import * as v from 'valibot';
import { expect, test } from 'vitest';
import { member } from '#/core/keys';
import {
  type Draft,
  draftFor,
  joined,
  newDraft,
  pagesOf,
  problemOf,
  rowOf,
  withCame,
  withUnit,
} from '#/shepherds/report/draft';
import type { Report, Unit } from '#/shepherds/types';

const unit = (id: string, kind: string, more: Partial<Unit> = {}) =>
  ({ id, kind, name: id, active: true, shepherd_id: null, assistant_id: null, ...more }) as Unit;
const units = [unit('hill', 'oc'), unit('river', 'oc', { assistant_id: 'me' }), unit('street', 'outreach')];
const now = new Date('2026-12-20T20:00');
const fresh = newDraft({ me: 'me', units }, 'd', now);

test('a new report is of the own unit, today; one that exists keeps what it is about', () => {
  expect(fresh).toMatchObject({ unit: 'river', date: '2026-12-20', type: null });
  const report = {
    id: 'r',
    unit_id: 'hill',
    activity_date: '2026-12-01',
    activity_type: 'outreach',
    start_time: '19:00',
    end_time: null,
    data: { attendance: 4 },
    notes: {},
  } as Partial<Report> as Report;
  const old = newDraft({ me: 'me', units, report }, 'd', now);
  expect(old).toMatchObject({ unit: 'hill', date: '2026-12-01', start: '7:00 PM', end: '' });
  expect(rowOf(old, units[0]!)).toMatchObject({ p_type: 'outreach', p_start: '19:00', p_end: null });
});

test('reports that an earlier version has kept can be read', () => {
  const { listed, mark, ...earlier } = fresh;
  expect(v.parse(member.reportDrafts.form, [earlier])).toEqual([fresh]);
});

test('the pages of a report', () => {
  const titles = (kind?: string) => pagesOf(kind).map(({ title }) => title);
  expect([titles('oc').length, titles('oc')[1], titles('oc').at(-1)]).toEqual([
    9,
    'Who came',
    'Review & send',
  ]);
  expect([titles('service').length, titles('service').at(-2)]).toEqual([8, 'Collections']);
  expect(titles('outreach')).not.toContain('Who came');
});

const full: Draft = { ...fresh, figures: { attendance: 0 } };
test.each<[string, Partial<Draft>, boolean, boolean, RegExp | null]>([
  ['nothing filled in', { figures: { attendance: '' } }, true, false, /^Fill in: Total attendance$/],
  ['the same as a draft', { figures: {} }, false, false, null],
  ['a count of 0', {}, true, false, null],
  ['a time that is none', { start: 'at 9' }, false, false, /^Write the times/],
  ['an end at the start', { start: '19:00', end: '7 pm' }, true, false, /after the start/],
  ['a start alone', { start: '7.30pm' }, true, false, null],
  ['sent again without a word', { reason: ' ' }, true, true, /what you corrected/],
  ['kept again without a word', {}, false, true, null],
])('%s', (_, change, send, sentBefore, problem) => {
  const found = problemOf({ ...full, ...change }, units[1], sentBefore, send);
  if (problem) expect(found).toMatch(problem);
  else expect(found).toBeNull();
});

test('who came in one unit never counts in another, nor what only its form asks for', () => {
  const ticked = withCame({ ...fresh, figures: { attendance: 30, men: 4, souls: 2 } }, ['a', 'b', 'b'], []);
  expect(ticked.figures.attendance).toBe(2);
  expect(withUnit(ticked, 'river')).toBe(ticked);
  const moved = withUnit(ticked, 'street');
  expect(moved).toMatchObject({ came: null, figures: { men: 4, souls: 2 } });
  expect(rowOf(moved, units[2]!)).toMatchObject({ p_type: 'outreach', p_data: { souls: 2 } });
});

const report = (notes: Report['notes'], data: Report['data'] = { attendance: 4 }) =>
  ({ data, notes, start_time: null, end_time: null }) as Report;
test.each<[string, Partial<Draft>, Report, Partial<Draft>, boolean]>([
  [
    'other fields',
    { figures: { attendance: 5 }, start: '7 pm' },
    report({ targets: 'Visit.' }),
    { figures: { attendance: 5 }, notes: { targets: 'Visit.' }, start: '7 pm' },
    false,
  ],
  ['the same words', { notes: { targets: 'Pray.' } }, report({ targets: 'Pray.' }), {}, false],
  [
    'the same field',
    { notes: { targets: 'Pray.' } },
    report({ targets: 'Visit.' }),
    { notes: { targets: 'Pray.' } },
    true,
  ],
  ['who came, and how many', { came: ['ann'] }, report({}, { attendance: 9 }), {}, true],
])('two leaders have changed %s', (_, mine, there, fields, clash) => {
  const begun = report({});
  const draft = { ...fresh, figures: begun.data, notes: begun.notes, ...mine };
  expect(joined(draft, begun, there)).toMatchObject({ fields, clash });
});

test('what was typed comes back for the same report or unit only', () => {
  const drafts: Draft[] = [
    { ...fresh, id: '1' },
    { ...fresh, id: '2', report: 'r' },
    { ...fresh, id: '3', unit: 'hill' },
  ];
  const idOf = (report: string | null, of: string) => draftFor(drafts, { report, unit: of })?.id;
  expect([idOf(null, 'river'), idOf('r', 'river'), idOf(null, 'hill'), idOf('x', 'river')]).toEqual([
    '1',
    '2',
    '3',
    undefined,
  ]);
});

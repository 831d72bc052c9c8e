import { expect, test } from 'vitest';
import { changesOf, writerOf } from '#/shepherds/reports/history';
import { belongs, csvOf, fits, headline, type Known } from '#/shepherds/reports/list';
import type { Report, Unit } from '#/shepherds/types';

const unit = {
  id: 'u',
  name: 'Müller’s “Hill”',
  code: 'OC-007',
  area: 'Nakawa',
  shepherd_id: 'shep',
} as Unit;
const report = (more: Partial<Report>): Report =>
  ({
    id: 'r',
    unit_id: 'u',
    kind: 'oc',
    activity_type: 'meeting',
    activity_date: '2026-12-01',
    status: 'submitted',
    late: false,
    data: {},
    created_by: 'ann',
    reviewed_by: null,
    submitted_at: '2026-12-01T20:15:30+00:00',
    ...more,
  }) as Report;
const known = (me: string): Known => ({
  me,
  unitOf: ({ unit_id }) => (unit_id === 'u' ? unit : undefined),
  nameOf: (id) => (id === 'ann' ? 'Ann, the "elder"' : undefined),
  awaiting: new Set(['r']),
});

test.each<[string, Partial<Report>, string]>([
  ['boss', {}, 'pending all'],
  ['shep', { id: 'x' }, 'mine all'],
  ['ann', { id: 'x', unit_id: '?' }, 'mine all'],
  ['boss', { id: 'x', status: 'returned', reviewed_by: 'boss' }, 'returned all'],
])('%s finds %o under %s', (me, change, places) => {
  const at = (who: 'approve' | 'mine' | 'all', part: 'pending' | 'approved' | 'returned' = 'pending') =>
    belongs(report(change), who, part, known(me));
  const found = [
    at('approve') && 'pending',
    at('approve', 'approved') && 'approved',
    at('approve', 'returned') && 'returned',
    at('mine') && 'mine',
    at('all') && 'all',
  ];
  expect(found.filter(Boolean).join(' ')).toBe(places);
});

test.each<[string, string, boolean]>([
  ['oc-00', 'any', true],
  ['NAKAWA ', 'any', true],
  ['elder', 'submitted', true],
  ['oc meeting', 'late', false],
  ['river', 'any', false],
])('a search for "%s" among %s', (search, status, found) => {
  expect(fits(report({}), { kind: 'all', status: status as 'any', search }, known('x'))).toBe(found);
});

test('one figure says how large it was', () => {
  const of = (kind: string, data: Report['data']) => headline(report({ kind, data }));
  expect([
    of('oc', {}),
    of('outreach', { people_reached: 12_000 }),
    of('department', { volunteers: 7 }),
    of('department', { volunteers: 7, attendance: 0 }),
  ]).toEqual(['0 present', '12K reached', '7 volunteers', '0 present']);
});

test('a table has a column for every figure, and quotes what would break it', () => {
  const rows = [
    report({ data: { attendance: 4, place: 'Hill, top' } }),
    report({ unit_id: '?', late: true, data: { souls: 1 } }),
  ];
  expect(csvOf(rows, known('x')).split('\n')).toEqual([
    'Unit,Code,Kind,Activity,Date,Start,End,Status,Late,Submitted,Approved,Reported by,attendance,place,souls',
    'Müller’s “Hill”,OC-007,Orvane Community,OC meeting,2026-12-01,,,submitted,,2026-12-01 20:15,,"Ann, the ""elder""",4,"Hill, top",',
    ',,Orvane Community,OC meeting,2026-12-01,,,submitted,yes,2026-12-01 20:15,,"Ann, the ""elder""",,,1',
  ]);
});

test('the history tells what a step has changed, six things at most', () => {
  const after = Object.fromEntries(Array.from({ length: 9 }, (_, at) => [`key_${at}`, at]));
  const changes = changesOf({ before: { key_0: '0', key_1: 5 }, after });
  expect(changes).toHaveLength(6);
  expect(changes.slice(0, 2)).toEqual(['key 1: 5 → 1', 'key 2: – → 2']);
  expect(changesOf({ before: null, after })).toEqual([]);
});

test('whoever corrected the figures last has written them, not who began or returned them', () => {
  const log = [
    { action: 'submitted', actor: 'ann' },
    { action: 'corrected', actor: 'ben' },
    { action: 'returned', actor: 'lea' },
  ];
  expect([writerOf(log), writerOf([])]).toEqual(['ben', null]);
});

import { expect, test } from 'vitest';
import type { Unit } from '#/shepherds/types';
import { draftOf, linesOf, unitRow, unitsOf, usualAttendance } from '#/shepherds/units/unit';

const unit = (more: Partial<Unit>) =>
  ({ id: 'u', kind: 'oc', name: 'Hill', community_id: null, ...more }) as Unit;

test('units stand under their kind, in the order of the kinds', () => {
  const units = [unit({ id: 's', kind: 'service' }), unit({ id: 'a' }), unit({ id: 'b' })];
  const shown = (kind: 'oc' | 'embral' | null) =>
    linesOf(units, kind).map((line) => ('unit' in line ? line.unit.id : `${line.heading} ${line.count}`));
  expect(shown(null)).toEqual(['oc 2', 'a', 'b', 'service 1', 's']);
  expect([shown('oc'), shown('embral')]).toEqual([['oc 2', 'a', 'b'], []]);
});

test('only home groups that are no unit yet are taken over', () => {
  const group = { name: 'River', place: 'Banda', meets: null, leader_id: 'ann' };
  const groups = [
    { id: '1', ...group },
    { id: '2', ...group },
  ];
  expect(unitsOf(groups, [unit({ community_id: '1' }), unit({})])).toEqual([
    { kind: 'oc', name: 'River', area: 'Banda', meets: null, shepherd_id: 'ann', community_id: '2' },
  ]);
});

test('what a unit stores is within its bounds, and no more than the form holds', () => {
  const old = unit({
    id: 'x',
    code: 'OC-1',
    report_within_days: 5,
    parent_id: 'p',
    locked: true,
  } as Partial<Unit>);
  const stored = (more: object) => unitRow({ ...draftOf(old, 'oc'), ...more });
  expect(Object.keys(stored({}))).not.toContain('code');
  expect(
    [stored({}), stored({ days: '75' }), stored({ days: '' })].map((row) => row.report_within_days),
  ).toEqual([5, 60, 0]);
  expect(stored({ name: ' Hill ', area: '' })).toMatchObject({ name: 'Hill', area: null, parent_id: 'p' });
  expect(stored({ kind: 'embral' }).parent_id).toBeNull();
});

test('the usual attendance counts approved reports alone', () => {
  const report = (status: 'approved' | 'draft', attendance?: number) => ({
    status,
    data: { attendance } as never,
  });
  expect(usualAttendance([report('approved', 10), report('draft', 90), report('approved')])).toEqual({
    average: 5,
    reports: 2,
  });
  expect(usualAttendance([report('draft', 9)])).toBeNull();
});

import { num } from '#/shepherds/format';
import { isKind, KIND_ORDER, type Kind } from '#/shepherds/kinds';
import type { Report, Unit, UnitRow } from '#/shepherds/types';

/** A heading, or a unit under it. */
export type Line = { heading: Kind; count: number } | { unit: Unit };

/** The units by kind, in the order of the kinds. */
export function linesOf(units: readonly Unit[], kind: Kind | null): Line[] {
  return KIND_ORDER.filter((each) => kind === null || each === kind).flatMap((heading): Line[] => {
    const group = units.filter((unit) => unit.kind === heading);
    return group.length ? [{ heading, count: group.length }, ...group.map((unit) => ({ unit }))] : [];
  });
}

export interface HomeGroup {
  id: string;
  name: string;
  place: string | null;
  meets: string | null;
  leader_id: string | null;
}

/** The home groups of the church's own list that are no unit yet, as units. */
export function unitsOf(groups: readonly HomeGroup[], units: readonly Pick<Unit, 'community_id'>[]) {
  const here = new Set(units.map(({ community_id }) => community_id));
  return groups
    .filter(({ id }) => !here.has(id))
    .map(({ id, name, place, meets, leader_id }) => ({
      kind: 'oc',
      name,
      area: place,
      meets,
      shepherd_id: leader_id,
      community_id: id,
    }));
}

export const imported = (count: number): string =>
  count
    ? `Added ${count} Orvane ${count === 1 ? 'Community' : 'Communities'}.`
    : 'Every Orvane Community is already here.';

/** The approved ones among a unit's last reports, and how many came on average; null without any. */
export function usualAttendance(reports: readonly Pick<Report, 'status' | 'data'>[]) {
  const approved = reports.filter(({ status }) => status === 'approved');
  if (!approved.length) return null;
  const sum = approved.reduce((total, { data }) => total + num(data.attendance), 0);
  return { average: Math.round(sum / approved.length), reports: approved.length };
}

/** What the editor holds. */
export type UnitDraft = Pick<
  UnitRow,
  | 'name'
  | 'area'
  | 'venue'
  | 'meets'
  | 'launched_on'
  | 'shepherd_id'
  | 'assistant_id'
  | 'supervisor_id'
  | 'parent_id'
  | 'active'
> & { kind: Kind; days: string };

export const draftOf = (unit: Unit | undefined, kind: Kind): UnitDraft => ({
  name: '',
  area: null,
  venue: null,
  meets: null,
  launched_on: null,
  shepherd_id: null,
  assistant_id: null,
  supervisor_id: null,
  parent_id: null,
  active: true,
  ...unit,
  kind: unit && isKind(unit.kind) ? unit.kind : kind,
  days: String(unit?.report_within_days ?? 3),
});

/** The row to store. Only home groups come out of one another. */
export const unitRow = (draft: UnitDraft) => ({
  kind: draft.kind,
  name: draft.name.trim(),
  area: draft.area || null,
  venue: draft.venue || null,
  meets: draft.meets || null,
  launched_on: draft.launched_on,
  report_within_days: Math.min(60, num(draft.days)),
  shepherd_id: draft.shepherd_id,
  assistant_id: draft.assistant_id,
  supervisor_id: draft.supervisor_id,
  parent_id: draft.kind === 'oc' ? draft.parent_id : null,
  active: draft.active,
});

import { findable } from '#/core/format';
import { KINDS, type Kind } from '#/shepherds/kinds';
import { ours, type Unit } from '#/shepherds/types';

/** The three ministries that report most, on large doors. */
export const DOORS = [
  {
    kind: 'service',
    title: 'Church Services',
    text: 'Services, attendance, altar responses and ministry impact',
    icon: 'business',
    colors: ['#22356B', '#2E5AAC'],
  },
  {
    kind: 'embral',
    title: 'Embral Fellowships',
    text: 'Campus fellowship activities, outreach and growth',
    icon: 'flame',
    colors: ['#7A2A0B', '#E0661B'],
  },
  {
    kind: 'oc',
    title: 'Orvane Communities',
    text: 'OC meetings, discipleship, outreach and growth',
    icon: 'home',
    colors: ['#2A0631', '#7B1E83'],
  },
] as const;

export const OTHERS: [Kind, string][] = [
  ['foundation', 'Foundation School'],
  ['outreach', 'Outreach'],
  ['worship', 'Worship & Creative'],
  ['department', 'Departments'],
];

export const nameOfKind = (kind: Kind): string =>
  DOORS.find((door) => door.kind === kind)?.title ?? KINDS[kind].label;

/** Where a campus fellowship meets. */
const institutionOf = ({ area }: Unit): string => area || 'Other';

/** The universities and colleges to choose from first; none when there is only one. */
export function institutions(units: Unit[]): { name: string; count: number }[] {
  const counts = new Map<string, number>();
  for (const unit of units) {
    if (unit.kind === 'embral') counts.set(institutionOf(unit), (counts.get(institutionOf(unit)) ?? 0) + 1);
  }
  const names = [...counts.keys()].sort();
  return names.length > 1 ? names.map((name) => ({ name, count: counts.get(name)! })) : [];
}

/** The units of a kind that fit, the member's own first. */
export function unitsFor(
  units: Unit[],
  me: string,
  { kind, institution, search }: { kind: Kind; institution: string | null; search: string },
): Unit[] {
  const text = findable(search.trim());
  const found = units
    .filter(
      (unit) =>
        unit.kind === kind &&
        (institution === null || institutionOf(unit) === institution) &&
        findable(`${unit.name} ${unit.area ?? ''}`).includes(text),
    )
    .sort((a, b) => a.name.localeCompare(b.name));
  return [...found.filter((unit) => ours(unit, me)), ...found.filter((unit) => !ours(unit, me))];
}

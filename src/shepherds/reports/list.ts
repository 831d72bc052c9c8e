import { findable } from '#/core/format';
import { fmt, num } from '#/shepherds/format';
import { activityLabel, isKind, KINDS } from '#/shepherds/kinds';
import { ours, type Report, type ReportFilter, type Unit, type Whose } from '#/shepherds/types';

/** What stands in the queue of reports to approve: those that wait, and what became of the others. */
export type Part = 'pending' | 'approved' | 'returned';

/** What a report's row needs to know besides the report. */
export interface Known {
  me: string;
  unitOf(report: Report): Unit | undefined;
  nameOf(id: string | null): string | undefined;
  /** The reports that wait for my approval. */
  awaiting: ReadonlySet<string>;
}

export function belongs(report: Report, who: Whose, part: Part, { me, unitOf, awaiting }: Known): boolean {
  if (who === 'all') return true;
  if (who === 'mine') return report.created_by === me || ours(unitOf(report), me);
  if (part === 'pending') return awaiting.has(report.id);
  return report.reviewed_by === me && report.status === part;
}

type Narrow = Pick<ReportFilter, 'kind' | 'status'> & { search: string };

export function fits(report: Report, { kind, status, search }: Narrow, known: Known): boolean {
  if (kind !== 'all' && report.kind !== kind) return false;
  if (status !== 'any' && report.status !== status && !(status === 'late' && report.late)) return false;
  const text = findable(search.trim());
  if (!text) return true;
  const unit = known.unitOf(report);
  const words = [
    unit?.name,
    unit?.code,
    unit?.area,
    known.nameOf(report.created_by),
    activityLabel(report.kind, report.activity_type),
  ];
  return findable(words.map((word) => word ?? '').join(' ')).includes(text);
}

/** "12 present": the one figure that says how large it was. */
export function headline({ kind, data }: Report): string {
  const figure = fmt(data.attendance ?? data.people_reached ?? data.volunteers);
  if (kind === 'outreach') return `${figure} reached`;
  return `${figure} ${kind === 'department' && data.attendance === undefined ? 'volunteers' : 'present'}`;
}

export const soulsOf = ({ data }: Report): string | null =>
  num(data.souls) === 0 ? null : `${fmt(data.souls)} ${num(data.souls) === 1 ? 'soul' : 'souls'}`;

const HEAD = [
  'Unit',
  'Code',
  'Kind',
  'Activity',
  'Date',
  'Start',
  'End',
  'Status',
  'Late',
  'Submitted',
  'Approved',
  'Reported by',
];

const cell = (value: unknown): string => {
  const text = String(value ?? '');
  return /[",\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
};
const minute = (instant: string | null) => instant?.slice(0, 16).replace('T', ' ');

/** The reports as a table for spreadsheets: a line for each, a column for each figure that any of them has. */
export function csvOf(reports: Report[], { unitOf, nameOf }: Known): string {
  const figures = [...new Set(reports.flatMap(({ data }) => Object.keys(data)))];
  const lines = reports.map((report) => {
    const unit = unitOf(report);
    return [
      unit?.name,
      unit?.code,
      isKind(report.kind) ? KINDS[report.kind].label : '',
      activityLabel(report.kind, report.activity_type),
      report.activity_date,
      report.start_time,
      report.end_time,
      report.status,
      report.late ? 'yes' : '',
      minute(report.submitted_at),
      minute(report.approved_at),
      nameOf(report.created_by),
      ...figures.map((key) => report.data[key]),
    ];
  });
  return [[...HEAD, ...figures], ...lines].map((line) => line.map(cell).join(',')).join('\n');
}

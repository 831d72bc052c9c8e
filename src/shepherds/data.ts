import { backend, done, everyRow, rowOrNull, rows } from '#/core/backend';
import type { Database, Tables } from '#/core/database';
import { HUNDRED } from '#/core/hundreds';
import { refreshRows } from '#/core/rows';
import { telling } from '#/notices/push';
import { Spoken } from '#/platform/errors';
import { WHAT_CORRECTED } from '#/shepherds/forms';
import type { Days } from '#/shepherds/periods';
import type { Collection, Leader, Report, Unit } from '#/shepherds/types';

/** Something was changed: every page reads again. The keys of all rows of this area begin with "sc". */
export const areaChanged = (): void => refreshRows(['sc']);

/** What every page of the area shows: the units with their newest reports, who leads them, and who else wrote or reviewed. */
export const readArea = async () =>
  rows(await backend().rpc('sc_area')) as unknown as {
    units: Unit[];
    people: Leader[];
    named?: Pick<Leader, 'id' | 'name'>[];
  };

/** Null when there is none, or none that the member may see. */
export const readReport = async (id: string): Promise<Report | null> => {
  const report = backend().from('sc_reports').select('*').eq('id', id);
  return rowOrNull(await report.maybeSingle()) as Report | null;
};

/** The unit opens with a PIN that this phone hasn't shown, or that has changed since. */
export class PinNeeded extends Spoken {}
/** Somebody else has written there since it was read, at that time. */
export class ChangedSince extends Spoken {
  constructor(
    text: string,
    readonly at: string | null = null,
  ) {
    super(text);
  }
}

const REFUSALS: Record<string, string> = {
  'already approved': 'This report is approved already. Senior leadership can reopen it for correction.',
  'already sent': 'This report was sent already. Send it again to change it.',
  'someone else has reported this activity':
    'Somebody else has reported this activity already. Ask them, or choose another activity or day.',
  'the unit no longer meets': 'This unit no longer meets, so nothing can be reported for it.',
  'not allowed': 'This unit is no longer there, or no longer yours to report for.',
  'say what was corrected': WHAT_CORRECTED,
  'the date is in the future': 'The day is still to come. Report it when it has happened.',
};

/** Stores a report. What it is about (unit, day and activity) names it. */
export async function saveReport(
  row: Database['public']['Functions']['sc_save_activity']['Args'],
): Promise<Report> {
  const { data, error } = await backend().rpc('sc_save_activity', row);
  if (!error) return data as unknown as Report;
  if (error.message === 'PIN needed') throw new PinNeeded('This unit opens with its PIN.');
  if (error.message === 'changed since')
    throw new ChangedSince(
      'This report has been changed since you opened it. What you wrote is still here: look at that report first, or save once more to put yours in its place.',
      error.hint,
    );
  const said = REFUSALS[error.message];
  throw said ? new Spoken(said) : error;
}

/** The report of an activity, when there is one that the member may see. */
export async function reportOf(unit: string, date: string, type: string): Promise<Report | null> {
  const report = backend()
    .from('sc_reports')
    .select('*')
    .match({ unit_id: unit, activity_date: date, activity_type: type })
    // Somebody waits for the answer with a finger on the button.
    .retry(false);
  return rowOrNull(await report.maybeSingle()) as Report | null;
}

export async function readCame(report: string): Promise<string[]> {
  const came = await everyRow((from, to) =>
    backend()
      .from('sc_attendance')
      .select('person_id')
      .eq('report_id', report)
      .order('person_id')
      .range(from, to),
  );
  return came.map(({ person_id }) => person_id);
}

/** Those who came; of whoever else is on the list only the `listed` are taken from it. */
export async function saveCame(report: string, people: string[], listed: string[]): Promise<void> {
  done(await backend().rpc('sc_set_attendance', { p_report: report, p_people: people, p_listed: listed }));
}

/** Null when nothing was collected, or for a member who may not see it. */
export async function readCollection(report: string): Promise<Collection | null> {
  const collection = backend().from('sc_collections').select('*').eq('report_id', report);
  return rowOrNull(await collection.maybeSingle());
}

export async function saveCollection(report: string, lines: Record<string, string>): Promise<void> {
  done(await backend().rpc('sc_save_collection', { p_report: report, p: lines }));
}

export const canReview = async (unit: string): Promise<boolean> =>
  rows(await backend().rpc('sc_can_review', { unit }));

export async function unlock(unit: string, pin: string): Promise<boolean> {
  const answer = await backend().rpc('sc_unlock', { p_unit: unit, p_pin: pin });
  // The right one, too, is refused then.
  if (answer.error?.message === 'slow down')
    throw new Spoken('There were too many wrong PINs. Wait 10 minutes, and try again then.');
  return rows(answer);
}

/** So many reports are read at once. */
export const PAGE = 500;

const newestFirst = (a: Report, b: Report) =>
  b.activity_date.localeCompare(a.activity_date) || b.updated_at.localeCompare(a.updated_at);

/**
 * Which reports a member may read, in the words of a filter: those of the units that they are shown, and their own.
 * Row rights say the same, but the backend could only test them on all reports of the church. Null for whoever is shown
 * so many units that it tests few in vain.
 */
export const readableReports = (me: string, units: { id: string }[]): string | null =>
  units.length && units.length <= HUNDRED
    ? `created_by.eq.${me},unit_id.in.(${units.map(({ id }) => id)})`
    : null;

/** The newest reports of some days, or of all, and every one that waits for approval, however old. */
export async function readReports(readable: string | null, days: Days | null, pages = 1): Promise<Report[]> {
  const list = (from: number) => {
    const all = backend().from('sc_reports').select('*');
    const reports = (readable ? all.or(readable) : all)
      .order('activity_date', { ascending: false })
      .order('updated_at', { ascending: false })
      .order('id')
      .range(from, from + PAGE - 1);
    return days ? reports.gte('activity_date', days[0]).lte('activity_date', days[1]) : reports;
  };
  const answers = await Promise.all([
    list(0).eq('status', 'submitted'),
    ...Array.from({ length: pages }, (_, at) => list(at * PAGE)),
  ]);
  const found = new Map(answers.flatMap(rows).map((report) => [report.id, report as Report]));
  return [...found.values()].sort(newestFirst);
}

/** The ids of the reports that wait for the caller's approval. */
export async function readAwaiting(): Promise<string[]> {
  const waiting = await everyRow((from, to) => backend().rpc('sc_awaiting').order('id').range(from, to));
  return waiting.map(({ id }) => id);
}

export type LogEntry = Tables['sc_log']['Row'];

/** What has happened to a report, in its order. */
export const readLog = async (report: string): Promise<LogEntry[]> =>
  rows(await backend().from('sc_log').select('*').eq('report_id', report).order('at'));

const MEANWHILE = ['changed since', 'not awaiting approval', 'not approved'];

/** The answer to a decision. Nobody signs for what they haven't read, nor for what another leader has decided. */
function decided<Data>(answer: { data: Data; error: { message: string } | null }): NonNullable<Data> {
  if (MEANWHILE.includes(answer.error?.message ?? ''))
    throw new Spoken('This was changed while you read it. Look at it once more.');
  return rows(answer);
}

/** Approves a report as it was read, or returns it with what needs correcting. */
export async function review({ id, updated_at }: Report, approve: boolean, note: string): Promise<Report> {
  const args = { p_report: id, p_approve: approve, p_note: note, p_seen: updated_at };
  const reviewed = await telling({ sc_report: id }, async () =>
    decided(await backend().rpc('sc_review', args)),
  );
  return reviewed as unknown as Report;
}

export const reopen = async (report: string): Promise<Report> =>
  decided(
    await backend().rpc('sc_reopen', { p_report: report, p_note: 'Reopened for correction' }),
  ) as unknown as Report;

export const verifyCollection = async ({ report_id, updated_at }: Collection): Promise<Collection> =>
  decided(await backend().rpc('sc_verify_collection', { p_report: report_id, p_seen: updated_at }));

/** The row of a change; without one, somebody else has deleted it. */
export function changed<Row>(answer: { data: Row; error: unknown }): NonNullable<Row> {
  const row = rowOrNull(answer);
  if (!row) throw new Spoken('This was deleted meanwhile, or is no longer yours to change.');
  return row;
}

export const deleteReport = async (report: string): Promise<void> =>
  done(await backend().from('sc_reports').delete().eq('id', report));

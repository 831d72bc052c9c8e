import { dayKey } from '#/core/format';
import type { member } from '#/core/keys';
import { parseTime, showTime } from '#/shepherds/format';
import {
  type Figures,
  type FormPage,
  formOf,
  missingFields,
  type Notes,
  WHAT_CORRECTED,
} from '#/shepherds/forms';
import { activitiesOf } from '#/shepherds/kinds';
import { ours, type Report, type Unit } from '#/shepherds/types';

/**
 * A report as it is being written. The phone keeps it from the first change until all of it is stored.
 *
 * `report` is the one it goes on with, `base` when that was last changed. `came` are the ticked people, `listed` those on
 * the stored list as far as the author knows. `mark` names the form to the backend, and which try it is, once a save was
 * started: its answer may have been lost. `stored`: the report itself is there, and only what belongs to it is left.
 */
export type Draft = (typeof member.reportDrafts.empty)[number];

export interface Page extends FormPage {
  /** A page that has no fields of its own. */
  special?: 'came' | 'money' | 'review';
}

const TICKS = ['oc', 'embral', 'foundation'];

/** The pages of a unit's report form. */
export function pagesOf(kind: string | undefined): Page[] {
  const [first, ...rest] = formOf(kind);
  const came: Page = { title: 'Who came', icon: 'checkbox', fields: [], special: 'came' };
  const money: Page = { title: 'Collections', icon: 'wallet', fields: [], special: 'money' };
  return [
    first!,
    ...(kind && TICKS.includes(kind) ? [came] : []),
    ...rest,
    ...(kind === 'service' ? [money] : []),
    { title: 'Review & send', icon: 'paper-plane', fields: [], special: 'review' },
  ];
}

interface Start {
  me: string;
  units: Unit[];
  report?: Report;
  unit?: string;
}

/** A form that nobody has typed in. */
export function newDraft({ me, units, report, unit }: Start, id: string, now = new Date()): Draft {
  const own = units.find((each) => ours(each, me)) ?? units[0];
  return {
    id,
    report: report?.id ?? null,
    base: report?.updated_at ?? null,
    unit: report?.unit_id ?? unit ?? own?.id ?? null,
    date: report?.activity_date ?? dayKey(now),
    type: report?.activity_type ?? null,
    start: showTime(report?.start_time),
    end: showTime(report?.end_time),
    reason: '',
    figures: { ...report?.data },
    notes: { ...report?.notes },
    money: {},
    came: null,
    listed: null,
    mark: null,
    stored: null,
    at: now.getTime(),
  };
}

/** What was typed before and not stored: of the same report, or of a new one of the same unit. */
export const draftFor = (drafts: Draft[], start: Pick<Draft, 'report' | 'unit'>): Draft | undefined =>
  drafts.findLast(({ report, unit }) =>
    start.report ? report === start.report : report === null && unit === start.unit,
  );

/** Another unit has other people, and other figures. */
export function withUnit(draft: Draft, unit: string): Draft {
  if (unit === draft.unit) return draft;
  const { attendance, ...figures } = draft.figures;
  // A total that came from ticks goes with them.
  return { ...draft, unit, came: null, listed: null, figures: draft.came ? figures : draft.figures };
}

/** Ticks say how many were there. `before`: those on the stored list. */
export const withCame = (draft: Draft, came: string[], before: string[]): Draft => ({
  ...draft,
  came,
  listed: draft.came ? draft.listed : before,
  figures: { ...draft.figures, attendance: new Set(came).size },
});

/** The chosen activity, as far as the unit has it. */
export function typeOf(draft: Draft, unit: Unit | undefined): string {
  const types = Object.keys(activitiesOf(unit?.kind ?? ''));
  return draft.type && (draft.report || types.includes(draft.type)) ? draft.type : types[0]!;
}

/** What a report says, apart from what names it. */
export type Written = Pick<Report, 'start_time' | 'end_time' | 'data' | 'notes'>;

/** For whoever wrote without having read what was there: nothing that they left out was deleted. */
export const UNREAD: Written = { start_time: null, end_time: null, data: {}, notes: {} };

/**
 * A draft with what somebody else has written since, who had read `before`, wherever its author has left a field as it
 * was. `clash`: both have changed the same one, and the author's stands.
 */
export function joined(draft: Draft, before: Written, there: Written) {
  let clash = draft.came !== null && before.data.attendance !== there.data.attendance;
  const join = <Values extends Record<string, unknown>>(
    mine: Values,
    old: Values,
    theirs: Values,
  ): Values => {
    const all: Record<string, unknown> = { ...mine };
    for (const key of Object.keys({ ...old, ...theirs })) {
      const [own, was, other] = [mine, old, theirs].map((values) => String(values[key] ?? ''));
      if (other === was || other === own) continue;
      if (own === was) all[key] = theirs[key] ?? '';
      else clash = true;
    }
    return all as Values;
  };
  const times = (report: Written) => ({ start: showTime(report.start_time), end: showTime(report.end_time) });
  const { start, end } = draft;
  const fields = {
    ...join({ start, end }, times(before), times(there)),
    figures: join(draft.figures, before.data, there.data),
    notes: join(draft.notes, before.notes, there.notes),
  };
  return { fields, clash };
}

/** The report as the backend takes it. Of another unit's form that was open before, nothing is sent. */
export function rowOf(draft: Draft, unit: Unit) {
  const fields = formOf(unit.kind).flatMap((page) => page.fields);
  const own = new Set(fields.map(({ key }) => key));
  const kept = <Value extends Figures | Notes>(values: Value) =>
    Object.fromEntries(
      Object.entries(values).filter(
        ([key, value]) => value !== '' && (draft.report !== null || own.has(key)),
      ),
    );
  return {
    p_unit: unit.id,
    p_date: draft.date,
    p_type: typeOf(draft, unit),
    p_start: parseTime(draft.start),
    p_end: parseTime(draft.end),
    p_data: kept(draft.figures),
    p_notes: kept(draft.notes),
    p_reason: draft.reason.trim() || null,
  };
}

/** Why the report can't be saved as it is, as a sentence; null when it can. */
export function problemOf(
  draft: Draft,
  unit: Unit | undefined,
  sentBefore: boolean,
  send: boolean,
): string | null {
  if (!unit) return 'Choose the ministry unit first.';
  const missing = send ? missingFields(formOf(unit.kind), draft.figures) : [];
  if (missing.length) return `Fill in: ${missing.join(', ')}`;
  const [start, end] = [draft.start, draft.end].map((text) => (text.trim() ? parseTime(text) : ''));
  if (start === null || end === null) return 'Write the times like 7:00 PM or 19:00.';
  if (start && end && end <= start) return 'The end time must be after the start time.';
  if (send && sentBefore && !draft.reason.trim()) return WHAT_CORRECTED;
  return null;
}

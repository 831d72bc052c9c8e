import { plainError } from '#/core/errors';
import { pushFor } from '#/notices/push';
import { Spoken } from '#/platform/errors';
import { ChangedSince, readReport, reportOf, saveCame, saveCollection, saveReport } from '#/shepherds/data';
import { type Draft, nameOfActivity, rowOf } from '#/shepherds/report/draft';
import type { Report, Unit } from '#/shepherds/types';

/** What was written would take the place of a report that its author hasn't seen. */
export class AlreadyThere extends Spoken {
  constructor(
    readonly report: Report,
    text = 'There is a report of this activity on that day already.',
  ) {
    super(text);
  }
}

interface Job {
  draft: Draft;
  unit: Unit;
  /** For approval; otherwise it stays a draft. */
  send: boolean;
  pin: string | null;
  /** Hears how far it got: what is stored isn't stored twice. */
  step(got: Partial<Draft>): void;
}

/** Stores a report and what belongs to it. Throws a sentence when a part of it failed. */
export async function storeReport({ draft, unit, send, pin, step }: Job): Promise<Report> {
  const row = rowOf(draft, unit);
  const name = nameOfActivity(row);
  // A save whose answer was lost has left the report there: it is this one.
  if (!draft.report && draft.tried !== name) {
    const there = await reportOf(row.p_unit, row.p_date, row.p_type);
    if (there) throw new AlreadyThere(there);
  }
  step({ tried: name });

  const before = draft.stored?.sent === send ? await readReport(draft.stored.id) : null;
  const save = () =>
    saveReport({ ...row, p_submit: send, p_pin: pin, p_seen: draft.base }).catch(async (error) => {
      const there = error instanceof ChangedSince && draft.report && (await readReport(draft.report));
      if (!there) throw error;
      // Told once, the author decides.
      step({ base: there.updated_at });
      throw new AlreadyThere(there, error.message);
    });
  const saved = before ?? (await save());
  if (send && !before) pushFor({ sc_report: saved.id });
  step({ report: saved.id, base: saved.updated_at, stored: { id: saved.id, sent: send } });

  const part = (what: string) => (error: unknown) => {
    throw new Spoken(`Report saved, but ${what}: ${plainError(error)}`);
  };
  if (draft.came) await saveCame(saved.id, draft.came).catch(part('the list of who came was not'));
  if (unit.kind === 'service' && Object.keys(draft.money).length)
    await saveCollection(saved.id, draft.money).catch(part('the collections were not'));
  return saved;
}

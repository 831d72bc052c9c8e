import { plainError } from '#/core/errors';
import { pushFor } from '#/notices/push';
import { Spoken } from '#/platform/errors';
import {
  ChangedSince,
  readCame,
  readLog,
  readReport,
  reportOf,
  saveCame,
  saveCollection,
  saveReport,
} from '#/shepherds/data';
import { type Draft, joined, nameOfActivity, rowOf } from '#/shepherds/report/draft';
import { writerOf } from '#/shepherds/reports/history';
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

/** Drafts are for who writes them: not even the leaders over the unit read them, nor could they read their own there. */
const BEGUN =
  'Somebody has begun a report of this activity and not sent it. Ask them first, or send yours all the same: it takes its place.';

/** When a report was changed that isn't there yet. */
const NONE = '1970-01-01';

const sameList = (one: string[], other: string[]) => String([...one].sort()) === String([...other].sort());

interface Job {
  me: string;
  draft: Draft;
  unit: Unit;
  /** For approval; otherwise it stays a draft. */
  send: boolean;
  pin: string | null;
  /** Hears how far it got: what is stored isn't stored twice. */
  step(got: Partial<Draft>): void;
  /** The stored report that the draft was begun from. */
  begun?: Report;
  /** Hears what somebody else has written there since. */
  meet(begun: Report, there: Report): void;
}

/** Stores a report and what belongs to it. Throws a sentence when a part of it failed. */
export async function storeReport({ me, draft, unit, send, pin, step, begun, meet }: Job): Promise<Report> {
  const row = rowOf(draft, unit);
  const name = nameOfActivity(row);
  const there = draft.report ? null : await reportOf(row.p_unit, row.p_date, row.p_type);
  /** A save whose answer was lost has left it there: the author's own is this one, unless others wrote on. */
  const isOwn = async ({ id }: Report) => draft.tried === name && writerOf(await readLog(id)) === me;
  if (there && !(await isOwn(there))) throw new AlreadyThere(there);
  // Who was told of a draft that they may not read can send over it, and not save.
  const seen = (send || draft.report ? draft.base : null) ?? there?.updated_at ?? NONE;
  step({ tried: name });

  const before = draft.stored?.sent === send ? await readReport(draft.stored.id) : null;
  const save = (from: Draft, p_seen = seen) =>
    saveReport({ ...rowOf(from, unit), p_submit: send, p_pin: pin, p_seen });
  async function saveBoth(error: unknown): Promise<Report> {
    const now = error instanceof ChangedSince && draft.report && (await readReport(draft.report));
    if (!now && !there && error instanceof ChangedSince) {
      step({ base: error.at });
      throw new Spoken(BEGUN);
    }
    if (!now) throw error;
    const base = now.updated_at;
    step({ base });
    if (await isOwn(now)) return save(draft, base);
    const both = begun?.updated_at === draft.base ? joined(draft, begun, now) : null;
    if (both) meet(begun!, now);
    const tickedToo = draft.came && !sameList(await readCame(now.id), draft.listed ?? []);
    // Told once, the author decides.
    if (!both || both.clash || tickedToo) throw new AlreadyThere(now, (error as Error).message);
    return save({ ...draft, ...both.fields }, base);
  }
  const saved = before ?? (await save(draft).catch(saveBoth));
  if (send && !before) pushFor({ sc_report: saved.id });
  // What names it stays as it was sent, whatever was tapped meanwhile.
  const about = { unit: draft.unit, date: draft.date, type: draft.type };
  step({ ...about, report: saved.id, base: saved.updated_at, stored: { id: saved.id, sent: send } });

  const part = (what: string) => (error: unknown) => {
    throw new Spoken(`Report saved, but ${what}: ${plainError(error)}`);
  };
  if (draft.came) {
    await saveCame(saved.id, draft.came).catch(part('the list of who came was not'));
    step({ listed: draft.came });
  }
  if (unit.kind === 'service' && Object.keys(draft.money).length)
    await saveCollection(saved.id, draft.money).catch(part('the collections were not'));
  return saved;
}

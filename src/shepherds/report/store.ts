import { plainError } from '#/core/errors';
import { uuid } from '#/core/ids';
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
import { type Draft, joined, rowOf, UNREAD, type Written } from '#/shepherds/report/draft';
import { writings } from '#/shepherds/reports/history';
import { ours, type Report, type Unit } from '#/shepherds/types';

export const ALREADY_THERE = 'There is a report of this activity on that day already.';

/** What was written would take the place of a report that its author hasn't seen. */
export class AlreadyThere extends Spoken {
  constructor(
    readonly report: Report,
    text = ALREADY_THERE,
  ) {
    super(text);
  }
}

/** Drafts are for who writes them: not even the leaders over the unit read them, nor could they read their own there. */
const BEGUN =
  'Somebody has begun a report of this activity and not sent it. Ask them first, or send yours all the same: it takes its place.';

/** When a report was changed that isn't there yet. */
const NONE = '1970-01-01';

/** So many letters are the same in all marks of a form. The rest grows with each try, as the first may arrive last. */
const ALIKE = 24;
const nextMark = (mark: string): string =>
  mark.slice(0, ALIKE) + (parseInt(mark.slice(ALIKE), 16) + 1).toString(16).padStart(12, '0');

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
  /** Hears what somebody else has written there since, and what they had read. */
  meet(before: Written, there: Report): void;
}

/** Stores a report and what belongs to it. Throws a sentence when a part of it failed. */
export async function storeReport({ me, draft, unit, send, pin, step, begun, meet }: Job): Promise<Report> {
  const row = rowOf(draft, unit);
  const there = draft.report ? null : await reportOf(row.p_unit, row.p_date, row.p_type);
  const tried = draft.mark ?? uuid();
  const mark = nextMark(tried);
  const last = there && writings(await readLog(there.id)).at(-1)?.mark;
  // A save whose answer was lost has left it there, unless others wrote on, or the author did in another window.
  if (there && !(last?.startsWith(mark.slice(0, ALIKE)) && last < mark)) throw new AlreadyThere(there);
  // Who was told of a draft that they may not read can send over it, and not save.
  const seen = (send || draft.report ? draft.base : null) ?? there?.updated_at ?? NONE;
  step({ mark });

  let before = draft.stored?.sent === send ? await readReport(draft.stored.id) : null;
  if (send && before && ['draft', 'returned'].includes(before.status)) {
    // Returned since, it is sent anew, and its author says what was corrected.
    before = null;
    step({ stored: null });
  }
  const save = (from: Draft, p_seen = seen) =>
    saveReport({ ...rowOf(from, unit), p_submit: send, p_pin: pin, p_seen, p_mark: mark }).catch((error) => {
      // What was refused isn't there. Counted, the next try would take another window's report for its own.
      if (error instanceof Spoken) step({ mark: tried });
      throw error;
    });
  /** A draft is for who began it and the unit's shepherds: others send their report over it without having read it. */
  const readBy = async (now: Report): Promise<Written> => {
    const since = writings(await readLog(now.id)).filter(({ at }) => at > begun!.updated_at);
    const readers = [me, begun!.created_by];
    const unread = since.some(({ actor }) => !readers.includes(actor) && !ours(unit, actor ?? ''));
    return begun!.status === 'draft' && unread ? UNREAD : begun!;
  };
  async function saveBoth(error: unknown): Promise<Report> {
    const now = error instanceof ChangedSince && draft.report && (await readReport(draft.report));
    if (!now && !there && error instanceof ChangedSince) {
      step({ base: error.at });
      throw new Spoken(BEGUN);
    }
    if (!now) throw error;
    const read = begun?.updated_at === draft.base ? await readBy(now) : null;
    const listed = draft.came && (await readCame(now.id));
    const tickedToo = listed && !sameList(listed, draft.listed ?? []);
    // Not before all of it is read: the next save writes over what stood there then.
    const base = now.updated_at;
    step({ base, ...(listed && { listed }) });
    const both = read && joined(draft, read, now);
    if (both) meet(read, now);
    // Told once, the author decides.
    if (!both || both.clash || tickedToo) throw new AlreadyThere(now, (error as Error).message);
    step({ mark });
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
    // Also whom it names now: its answer may get lost, and somebody be unticked before it is sent again.
    const listed = [...new Set([...(draft.listed ?? []), ...draft.came])];
    step({ listed });
    await saveCame(saved.id, draft.came, listed).catch(part('the list of who came was not'));
    step({ listed: draft.came });
  }
  if (unit.kind === 'service' && Object.keys(draft.money).length)
    await saveCollection(saved.id, draft.money).catch(part('the collections were not'));
  return saved;
}

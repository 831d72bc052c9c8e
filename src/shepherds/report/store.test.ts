import { beforeEach, expect, test, vi } from 'vitest';

/** Stands in for the backend: what was asked of it, and what it refuses. */
const server = vi.hoisted(() => ({
  asked: [] as string[],
  fails: new Set<string>(),
  there: null as object | null,
  /** There is a draft that the author may not read. */
  hidden: false,
  /** Who wrote it last, in which form, and who is on its list. */
  writer: 'me',
  mark: null as string | null,
  came: [] as string[],
  /** When the report was changed last. */
  at: 'now',
  status: 'submitted',
  /** The notes that were stored last. */
  notes: {} as unknown,
}));
vi.mock('#/shepherds/data', async () => {
  const { Spoken } = await import('#/platform/errors');
  class ChangedSince extends Spoken {
    constructor(
      text: string,
      readonly at: string,
    ) {
      super(text);
    }
  }
  const answer = (name: string, value: () => unknown) => async () => {
    server.asked.push(name);
    if (server.fails.has(name)) throw new Error('Failed to fetch');
    return value();
  };
  const report = () => ({ id: 'r', updated_at: server.at, status: server.status, data: {}, notes: {} });
  const saveReport = answer('save', report);
  return {
    ChangedSince,
    reportOf: answer('look', () => server.there),
    readReport: answer('read', report),
    async saveReport({ p_seen, p_mark, p_notes }: Record<string, unknown>) {
      const saved = await saveReport();
      const own = server.mark?.slice(0, 24) === String(p_mark).slice(0, 24) && server.mark! < String(p_mark);
      if ((server.there || server.hidden) && p_seen !== server.at && !own)
        throw new ChangedSince('It has been changed.', server.at);
      server.notes = p_notes;
      return saved;
    },
    readLog: async () => [
      { action: 'submitted', actor: server.writer, mark: server.mark, at: server.at },
      { action: 'approved', actor: 'boss', mark: null, at: server.at },
    ],
    readCame: answer('list', () => server.came),
    saveCame: answer('came', () => undefined),
    saveCollection: answer('money', () => undefined),
  };
});
vi.mock('#/notices/push', () => ({ pushFor: () => server.asked.push('push') }));

import { type Draft, newDraft } from '#/shepherds/report/draft';
import { storeReport } from '#/shepherds/report/store';
import type { Report, Unit } from '#/shepherds/types';

const unit = { id: 'sunday', kind: 'service', active: true, assistant_id: 'ann' } as Unit;
const EMPTY = {
  ...{ id: 'r', updated_at: 'now', data: {}, notes: {} },
  ...{ start_time: null, end_time: null },
} as object as Report;
let draft: Draft;
let begun: Report | undefined;
beforeEach(() => {
  server.fails.clear();
  server.there = null;
  server.hidden = false;
  server.at = 'now';
  server.status = 'submitted';
  server.writer = 'me';
  server.mark = null;
  server.came = [];
  begun = undefined;
  draft = { ...newDraft({ me: 'me', units: [unit] }, 'd'), came: ['ann'], money: { tithes: '5000' } };
});

type Came = [asked: string, said: string];
/** One press of "Send for approval": what was asked, and the sentence that came of it. */
const send = (...fails: string[]): Promise<Came> => press(true, fails);
const save = (): Promise<Came> => press(false);
async function press(send: boolean, fails: string[] = []): Promise<Came> {
  server.asked = [];
  server.fails = new Set(fails);
  const step = (got: Partial<Draft>) => {
    draft = { ...draft, ...got };
  };
  const said = await storeReport({
    ...{ me: 'me', draft, unit, step, begun, send },
    pin: null,
    meet: () => {},
  }).then(
    () => '',
    (error: Error) => error.message,
  );
  return [server.asked.join(' '), said];
}

test('what is stored is not stored twice, and the overseer hears of it once', async () => {
  expect(await send('came')).toEqual([
    'look save push came',
    expect.stringMatching(/^Report saved, but the list of who came was not: No internet/),
  ]);
  expect(await send('money')).toEqual([
    'read came money',
    expect.stringMatching(/^Report saved, but the collections were not: No internet/),
  ]);
  expect(await send()).toEqual(['read came money', '']);
  // Its overseer has returned it before the rest came.
  server.status = 'returned';
  expect(await send()).toEqual(['read save push came money', '']);
});

test('a save whose answer was lost finds its own report, anybody else’s stays as it is', async () => {
  expect((await send('save'))[0]).toBe('look save');
  const theirs = ['look', 'There is a report of this activity on that day already.'];
  // It never arrived, and somebody else has reported the activity meanwhile.
  server.there = { id: 'r', updated_at: 'now' };
  server.mark = 'other';
  expect(await send()).toEqual(theirs);
  server.mark = draft.mark;
  const failed = draft;
  expect(await send()).toEqual(['look save push came money', '']);

  // Another window went on with the same draft, and was quicker.
  server.mark = draft.mark;
  draft = failed;
  expect(await send()).toEqual(theirs);

  draft = { ...draft, report: null, base: null, stored: null, mark: null };
  expect(await send()).toEqual(theirs);
});

test('a correction whose answer was lost gives way to what was written since, but not on another phone', async () => {
  draft = { ...draft, report: 'r', base: 'now' };
  server.there = {};
  expect((await send('save'))[0]).toBe('save');
  server.at = 'later';
  server.mark = 'other';
  const failed = draft;
  expect(await send()).toEqual(['save read list', 'It has been changed.']);
  draft = failed;
  server.mark = draft.mark;
  expect(await send()).toEqual(['save push came money', '']);
});

test('a try that was refused does not make another window’s report one’s own', async () => {
  draft = { ...draft, report: 'r', base: 'now' };
  server.there = {};
  await send('save');
  const older = draft;
  await send('save');
  server.mark = draft.mark;
  server.at = 'later';
  draft = older;
  // The network goes before the author has been told.
  expect((await send('list'))[0]).toBe('save read list');
  expect(await send()).toEqual(['save read list', 'It has been changed.']);
});

test('whoever has not read a draft deletes nothing of it', async () => {
  const notes = { testimonies: 'Ann was healed.' };
  begun = { ...EMPTY, status: 'draft', notes, created_by: 'beginner' };
  server.there = {};
  server.at = 'now, later';
  const mine = { ...draft, report: 'r', base: 'now', notes, came: null };
  for (const [writer, stored] of [
    ['coordinator', notes],
    ['ann', {}],
    ['beginner', {}],
  ] as const) {
    draft = mine;
    server.writer = writer;
    expect(await send()).toEqual(['save read save push money', '']);
    expect(server.notes).toEqual(stored);
  }
});

test('a report that somebody else has changed is written over only by an author who was told', async () => {
  await send();
  server.writer = 'ben';
  draft = { ...draft, notes: { testimonies: 'Ann was healed.' }, stored: null };
  server.there = {};
  server.at = 'later';
  expect(await send()).toEqual(['save read list', 'It has been changed.']);
  expect(draft.notes).toEqual({ testimonies: 'Ann was healed.' });
  expect(await send()).toEqual(['save push came money', '']);
});

test('whoever may not read the draft that is there may send over it, but not hide their own in it', async () => {
  server.hidden = true;
  const refused = ['look save', expect.stringMatching(/^Somebody has begun a report/)];
  expect(await save()).toEqual(refused);
  expect(await save()).toEqual(refused);
  expect(await send()).toEqual(['look save push came money', '']);
});

test('the list of who came is joined with nobody else’s unseen', async () => {
  server.there = {};
  server.at = 'later';
  begun = EMPTY;
  const mine = { ...draft, report: 'r', base: 'now', listed: ['ben', 'cora'] };
  server.came = ['cora', 'ben'];
  draft = mine;
  expect(await send()).toEqual(['save read list save push came money', '']);
  server.came = ['cora', 'dan'];
  draft = mine;
  // The network goes before all of that is known.
  expect((await send('list'))[0]).toBe('save read list');
  expect(await send()).toEqual(['save read list', 'It has been changed.']);
});

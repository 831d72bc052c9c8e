import { beforeEach, expect, test, vi } from 'vitest';

/** Stands in for the backend: what was asked of it, and what it refuses. */
const server = vi.hoisted(() => ({
  asked: [] as string[],
  fails: new Set<string>(),
  there: null as object | null,
  /** There is a draft that the author may not read. */
  hidden: false,
  /** Who wrote it last, and who is on its list. */
  writer: 'me',
  came: [] as string[],
  /** When the report was changed last. */
  at: 'now',
}));
vi.mock('#/shepherds/data', () => {
  class ChangedSince extends Error {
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
  const report = () => ({ id: 'r', updated_at: server.at, status: 'submitted', data: {}, notes: {} });
  const saveReport = answer('save', report);
  return {
    ChangedSince,
    reportOf: answer('look', () => server.there),
    readReport: answer('read', report),
    async saveReport({ p_seen }: { p_seen: string | null }) {
      const saved = await saveReport();
      if ((server.there || server.hidden) && p_seen !== server.at)
        throw new ChangedSince('It has been changed.', server.at);
      return saved;
    },
    readLog: async () => [{ action: 'submitted', actor: server.writer }],
    readCame: async () => server.came,
    saveCame: answer('came', () => undefined),
    saveCollection: answer('money', () => undefined),
  };
});
vi.mock('#/notices/push', () => ({ pushFor: () => server.asked.push('push') }));

import { type Draft, newDraft } from '#/shepherds/report/draft';
import { storeReport } from '#/shepherds/report/store';
import type { Report, Unit } from '#/shepherds/types';

const unit = { id: 'sunday', kind: 'service', active: true } as Unit;
let draft: Draft;
let begun: Report | undefined;
beforeEach(() => {
  server.fails.clear();
  server.there = null;
  server.hidden = false;
  server.at = 'now';
  server.writer = 'me';
  server.came = [];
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
});

test('a save whose answer was lost finds its own report, anybody else’s stays as it is', async () => {
  expect((await send('save'))[0]).toBe('look save');
  const theirs = ['look', 'There is a report of this activity on that day already.'];
  // It never arrived, and somebody else has reported the activity meanwhile.
  server.there = { id: 'r', updated_at: 'now' };
  server.writer = 'ben';
  expect(await send()).toEqual(theirs);
  server.writer = 'me';
  expect(await send()).toEqual(['look save push came money', '']);

  draft = { ...draft, report: null, base: null, stored: null, tried: null };
  expect(await send()).toEqual(theirs);
});

test('a correction whose answer was lost gives way to what its author has written since', async () => {
  draft = { ...draft, report: 'r', base: 'now' };
  server.there = {};
  expect((await send('save'))[0]).toBe('save');
  server.at = 'later';
  expect(await send()).toEqual(['save read save push came money', '']);
});

test('a report that somebody else has changed is written over only by an author who was told', async () => {
  await send();
  server.writer = 'ben';
  draft = { ...draft, notes: { testimonies: 'Ann was healed.' }, stored: null };
  server.there = {};
  server.at = 'later';
  expect(await send()).toEqual(['save read', 'It has been changed.']);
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
  begun = {
    id: 'r',
    updated_at: 'now',
    data: {},
    notes: {},
    start_time: null,
    end_time: null,
  } as object as Report;
  const mine = { ...draft, report: 'r', base: 'now', listed: ['ben', 'cora'] };
  server.came = ['cora', 'ben'];
  draft = mine;
  expect(await send()).toEqual(['save read save push came money', '']);
  server.came = ['cora', 'dan'];
  draft = mine;
  expect(await send()).toEqual(['save read', 'It has been changed.']);
  begun = undefined;
});

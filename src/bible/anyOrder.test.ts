import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { changeMarks, live } from '#/bible/markRules';
import { MARKS } from '#/bible/marks';
import type { LiveMark, Marks } from '#/bible/markTypes';
import type { Backend } from '#/core/backend';
import { memberDoc } from '#/core/memberDoc';
import { store } from '#/platform/kv';
import { chance } from '../../tests/chance';

/** For a long run: `SEEDS=3000 npx vitest run src/bible/anyOrder.test.ts`. */
const SEEDS = Number(process.env.SEEDS || 100);

const kept = new Map<string, string>();
const later = (ms: number) => new Promise((go) => setTimeout(go, ms));

beforeEach(() => {
  vi.useFakeTimers({ now: 1_800_000_000_000 });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

interface Row {
  user_id: string;
  data: Marks;
  updated_at: string;
}

/** The table of marks behind a network that loses questions and answers. */
function backend(rows: Map<string, Row>, next: (below: number) => number, poor: () => boolean): Backend {
  const ask = async (run: () => unknown) => {
    const way = async () => {
      await later(next(80));
      return poor() && next(4) === 0;
    };
    const lost = { data: null, error: { message: 'Failed to fetch' } };
    if (await way()) return lost;
    const answer = structuredClone(run());
    return (await way()) ? lost : answer;
  };
  const taken = (row: Row) => {
    rows.set(row.user_id, structuredClone(row));
    return { data: [row], error: null };
  };
  const table = {
    select: () => ({
      eq: (_: string, id: string) => {
        const read = (known?: string) => () =>
          ask(() => {
            const row = rows.get(id);
            return { data: row && row.updated_at !== known ? row : null, error: null };
          });
        return { maybeSingle: read(), neq: (_: string, known: string) => ({ maybeSingle: read(known) }) };
      },
    }),
    insert: (row: Row) => ({
      select: () =>
        ask(() => (rows.has(row.user_id) ? { data: null, error: { code: '23505' } } : taken(row))),
    }),
    update: (row: Row) => ({
      eq: () => ({
        eq: (_: string, over: string) => ({
          select: () =>
            ask(() => (rows.get(row.user_id)?.updated_at === over ? taken(row) : { data: [], error: null })),
        }),
      }),
    }),
  };
  return { from: () => table } as unknown as Backend;
}

it('verses marked on two phones with two windows each keep every word, whoever signs in between', async () => {
  for (let seed = 1; seed <= SEEDS; seed++) {
    kept.clear();
    const next = chance(seed);
    vi.spyOn(store, 'get').mockImplementation(async (key) => {
      await later(next(9));
      return kept.get(key) ?? null;
    });
    vi.spyOn(store, 'set').mockImplementation(async (key, text) => {
      await later(next(9));
      kept.set(key, text);
    });
    const rows = new Map<string, Row>();
    let poor = true;
    const members = [0, 1].map(() => ({ id: 'ann', told: new Set<() => void>() }));
    const open = async (phone: number) => {
      const member = members[phone]!;
      const seen = { now: () => member.id, subscribe: (fn: () => void) => member.told.add(fn) };
      const client = backend(rows, next, () => poor);
      const doc = memberDoc<Marks>({ ...MARKS, key: `marks-${seed}-${phone}` }, seen, client);
      const loading = doc.load();
      while (doc.place() === null) await vi.advanceTimersByTimeAsync(10);
      await loading;
      return { phone, doc };
    };
    const windows = [await open(0), await open(1), await open(0), await open(1)];
    /** The note on each verse, unless somebody who saw it took it away. */
    const owed = new Map<string, string>();
    for (let step = 1; step <= 40; step++) {
      const at = next(4);
      const { phone, doc } = windows[at]!;
      const turn = next(10);
      const now = Date.now();
      const mark = (verse: string, change: (now: Partial<LiveMark>) => Partial<LiveMark> | null) =>
        doc.change((marks) => changeMarks(marks, [verse], change, now));
      const verse = `0:0:${1 + next(4)}`;
      if (doc.place() === null) {
        // Nobody writes in the moment between two members.
      } else if (members[phone]!.id !== 'ann') {
        // Somebody else has the phone for a moment.
        if (turn < 5) mark(verse, () => ({ note: 'ben’s' }));
        else members[phone]!.id = 'ann';
        for (const tell of members[phone]!.told) tell();
      } else if (turn <= 3) {
        // Each window writes on a verse of its own: of two notes on one verse the later stands.
        const [own, word] = [`0:0:${1 + at}`, `w${step}`];
        mark(own, (now) => ({ ...now, note: word }));
        owed.set(own, word);
      } else if (turn <= 6)
        mark(verse, (now) => ({ ...now, color: ['gold', 'sky'][next(2)]!, fire: next(2) > 0 }));
      else if (turn === 7) {
        const note = live(doc.get()[verse])?.note;
        // Who takes an older note away takes the place for notes: that counts like writing one.
        if (note && note !== owed.get(verse)) continue;
        if (note) owed.delete(verse);
        mark(verse, () => null);
      } else if (turn === 8) {
        // Somebody else takes the phone, or the member comes back to it.
        if (next(2)) members[phone]!.id = 'ben';
        for (const tell of members[phone]!.told) tell();
      } else if (turn === 9) windows[at] = await open(phone);
      await vi.advanceTimersByTimeAsync([1, 1, 3, 50, 4000][next(5)]!);
    }
    poor = false;
    for (const member of members) member.id = 'ann';
    for (let round = 0; round < 4; round++) {
      for (const { told } of members) for (const tell of told) tell();
      await vi.advanceTimersByTimeAsync(5000);
    }
    for (const phone of [0, 1]) await open(phone).then(() => vi.advanceTimersByTimeAsync(5000));
    const [first, second] = [await open(0), await open(1)].map(({ doc }) => doc.get());
    expect(second, `seed ${seed}`).toEqual(first);
    expect(JSON.stringify(first), `seed ${seed}`).not.toContain('ben');
    const lost = [...owed].filter(([verse, word]) => live(first![verse])?.note !== word);
    expect(lost, `seed ${seed}`).toEqual([]);
    vi.clearAllTimers();
  }
}, 120_000);

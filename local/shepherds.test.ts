import { randomUUID } from 'node:crypto';
import type { SupabaseClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TestHost, testHost } from './testHost.ts';
import { testMember } from './testMember.ts';

/**
 * Four units: H is a home group whose shepherd, assistant and supervisor are `shepherd`, `helper` and `boss`, R another
 * one, C a campus fellowship, S a service.
 */
const UNITS = { H: 'oc', R: 'oc', C: 'embral', S: 'service' } as const;
type Letter = keyof typeof UNITS;
const LETTERS = Object.keys(UNITS) as Letter[];

const ROLES = {
  pastor: 'senior_pastor',
  director: 'director',
  ocs: 'oc_coordinator',
  boss: 'department_head',
  finance: 'finance',
  shepherd: 'oc_shepherd',
  helper: 'assistant',
  other: 'campus_shepherd',
  retired: 'oc_shepherd',
  member: null,
} as const;
type Who = keyof typeof ROLES;
const WHO = Object.keys(ROLES) as Who[];

let host: TestHost;
const clients = {} as Record<Who, SupabaseClient>;
const ids = {} as Record<Who | Letter, string>;
/** Stands for whoever wrote what others read and review. */
let author: string;

const owner = async <Row>(sql: string, values: unknown[] = []) =>
  (await host.db.as(null, (tx) => tx.query<Row>(sql, values))).rows;
const insert = async (sql: string, values: unknown[]) =>
  (await owner<{ id: string }>(`${sql} returning id`, values))[0]!.id;

let day = 0;
/** Each attempt has a report of its own, since many change it. */
const report = (unit: Letter, status: string) =>
  insert(
    `insert into sc_reports (unit_id, kind, activity_type, activity_date, status, created_by, data)
     values ($1, $2, 'meeting', church_day() - $3::integer, $4, $5, '{"attendance": 3}')`,
    [ids[unit], UNITS[unit], ++day, status, author],
  );
const person = (unit: Letter) =>
  insert(`insert into sc_people (unit_id, full_name, created_by) values ($1, 'Gus Guest', $2)`, [
    ids[unit],
    author,
  ]);
const note = async (unit: Letter, kind: string) =>
  insert(`insert into sc_care (person_id, kind, note, created_by) values ($1, $2, 'x', $3)`, [
    await person(unit),
    kind,
    author,
  ]);

beforeAll(async () => {
  host = await testHost();
  author = (await testMember(host)).id;
  for (const who of WHO) {
    const { id, client } = await testMember(host);
    [ids[who], clients[who]] = [id, client];
    if (ROLES[who])
      await owner('insert into sc_staff (user_id, role, active) values ($1, $2, $3)', [
        id,
        ROLES[who],
        who !== 'retired',
      ]);
  }
  const own = [ids.shepherd, ids.helper, ids.boss];
  for (const letter of LETTERS) {
    // The retired one is still named on the other home group.
    const leaders = letter === 'H' ? own : letter === 'R' ? [ids.retired, null, null] : [null, null, null];
    ids[letter] = await insert(
      'insert into sc_units (kind, name, shepherd_id, assistant_id, supervisor_id) values ($1, $2, $3, $4, $5)',
      [UNITS[letter], letter, ...leaders],
    );
  }
});
afterAll(() => host.close());

type Answer = { data: unknown; error: unknown };
type Action = (client: SupabaseClient, unit: Letter) => PromiseLike<Answer>;

const one = (client: SupabaseClient, table: string, id: string) =>
  client.from(table).select('id').eq('id', id);

/**
 * For which units each can do it. A line for an action, a column for each of
 * pastor, director, ocs, boss, finance, shepherd, helper, other, retired and member.
 */
const table: [what: string, may: string, action: Action][] = [
  ['see the unit', 'HRCS HRCS HRCS H HRCS H H - - -', (as, unit) => one(as, 'sc_units', ids[unit])],
  [
    'read a report that was sent',
    'HRCS HRCS HR H S H H - - -',
    async (as, unit) => one(as, 'sc_reports', await report(unit, 'submitted')),
  ],
  [
    'read a draft',
    'HRCS - - - - H H - - -',
    async (as, unit) => one(as, 'sc_reports', await report(unit, 'draft')),
  ],
  [
    'see its people',
    'HRCS HRCS HR H - H H - - -',
    async (as, unit) => one(as, 'sc_people', await person(unit)),
  ],
  [
    'read a note on a visit',
    'HRCS HRCS HR H - H H - - -',
    async (as, unit) => one(as, 'sc_care', await note(unit, 'visit')),
  ],
  [
    'read a note of pastoral counselling',
    'HRCS - - - - - - - - -',
    async (as, unit) => one(as, 'sc_care', await note(unit, 'counselling')),
  ],
  [
    'read a note on the safety of a child',
    'HRCS - - - - - - - - -',
    async (as, unit) => one(as, 'sc_care', await note(unit, 'safeguarding')),
  ],
  [
    'add a guest',
    'HRCS HRCS HR H - H H - - -',
    (as, unit) => as.from('sc_people').insert({ unit_id: ids[unit], full_name: 'New' }).select('id'),
  ],
  [
    'remove a person',
    'HRCS - - - - - - - - -',
    async (as, unit) =>
      as
        .from('sc_people')
        .delete()
        .eq('id', await person(unit))
        .select('id'),
  ],
  [
    'report',
    'HRCS HRCS HRCS H HRCS H H - - -',
    (as, unit) =>
      as.rpc('sc_save_activity', {
        p_unit: ids[unit],
        p_date: new Date(Date.now() - ++day * 86_400_000).toISOString().slice(0, 10),
        p_type: 'training',
        p_data: { attendance: 3 },
        p_submit: true,
      }),
  ],
  [
    'approve',
    'HRCS HRCS HR H - - - - - -',
    async (as, unit) => as.rpc('sc_review', { p_report: await report(unit, 'submitted'), p_approve: true }),
  ],
  [
    'reopen what is approved',
    'HRCS - - - - - - - - -',
    async (as, unit) => as.rpc('sc_reopen', { p_report: await report(unit, 'approved') }),
  ],
  [
    'delete a report',
    'HRCS - - - - - - - - -',
    async (as, unit) =>
      as
        .from('sc_reports')
        .delete()
        .eq('id', await report(unit, 'approved'))
        .select('id'),
  ],
  [
    'see what was collected',
    'HRCS - - - HRCS - - - - -',
    async (as, unit) => {
      const id = await report(unit, 'submitted');
      await owner('insert into sc_collections (report_id, tithes) values ($1, 5000)', [id]);
      return as.from('sc_collections').select('tithes').eq('report_id', id);
    },
  ],
  [
    'verify it',
    'HRCS - - - HRCS - - - - -',
    async (as, unit) => {
      const id = await report(unit, 'submitted');
      await owner('insert into sc_collections (report_id, tithes) values ($1, 5000)', [id]);
      return as.rpc('sc_verify_collection', { p_report: id });
    },
  ],
  [
    'rename the unit',
    'HRCS HRCS HRCS - - - - - - -',
    (as, unit) => as.from('sc_units').update({ venue: 'x' }).eq('id', ids[unit]).select('id'),
  ],
  [
    'name its leader',
    'HRCS HRCS HR - - - - - - -',
    async (as, unit) => {
      const answer = await as
        .from('sc_units')
        .update({ assistant_id: author })
        .eq('id', ids[unit])
        .select('id');
      await owner('update sc_units set assistant_id = $2 where id = $1', [
        ids[unit],
        unit === 'H' ? ids.helper : null,
      ]);
      return answer;
    },
  ],
  [
    'name the leader of a new one of its kind',
    'HRCS HRCS HR - - - - - - -',
    async (as, unit) => {
      const answer = await as
        .from('sc_units')
        .insert({ kind: UNITS[unit], name: 'New', shepherd_id: author })
        .select('id');
      await owner(`delete from sc_units where name = 'New'`);
      return answer;
    },
  ],
  [
    'set its PIN',
    'HRCS HRCS HRCS - - - - - - -',
    async (as, unit) => {
      const answer = await as.rpc('sc_set_pin', { p_unit: ids[unit], p_pin: '1234' });
      await owner('delete from private.sc_pins');
      return answer;
    },
  ],
];

test.each(table)('who may %s', async (_, may, action) => {
  const found: string[] = [];
  for (const who of WHO) {
    let units = '';
    for (const unit of LETTERS) {
      const { data, error } = await action(clients[who], unit);
      if (!error && (Array.isArray(data) ? data.length : data)) units += unit;
    }
    found.push(units || '-');
  }
  expect(found.join(' ')).toBe(may);
});

test('a locked unit takes a report only after its PIN; guessing it ends soon', async () => {
  const shepherd = clients.shepherd;
  const save = (p_pin: string | null) =>
    shepherd.rpc('sc_save_activity', { p_unit: ids.H, p_date: '2026-01-01', p_type: 'meeting', p_pin });
  await clients.ocs.rpc('sc_set_pin', { p_unit: ids.H, p_pin: '4711' });
  // Right, but never shown to the one who counts the tries.
  expect((await save('4711')).error?.message).toBe('PIN needed');
  expect((await shepherd.rpc('sc_unlock', { p_unit: ids.H, p_pin: '4711' })).data).toBe(true);
  expect((await save('4711')).error).toBeNull();

  const guess = () => shepherd.rpc('sc_unlock', { p_unit: ids.H, p_pin: '0000' });
  for (let tries = 0; tries < 5; tries++) expect((await guess()).data).toBe(false);
  expect((await guess()).error?.message).toBe('slow down');
  expect((await clients.boss.rpc('sc_can_review', { unit: ids.H })).data).toBe(true);
  await clients.ocs.rpc('sc_set_pin', { p_unit: ids.H, p_pin: '' });
  expect((await save(null)).error).toBeNull();
});

test('nobody writes over, approves or verifies what they have not seen', async () => {
  const save = (who: Who, testimonies: string, p_seen: string | null, p_submit = false, p_mark?: string) =>
    clients[who].rpc('sc_save_activity', {
      p_unit: ids.H,
      p_date: '2026-01-02',
      p_type: 'meeting',
      p_data: { attendance: 3 },
      p_notes: { testimonies },
      ...{ p_seen, p_submit, p_mark },
    });
  const begun = (await save('shepherd', 'Ann came.', null)).data;
  const other = (await save('helper', 'Ann came. Ben was healed.', begun.updated_at)).data;
  expect((await save('shepherd', 'Ann came, and Joy.', begun.updated_at)).error?.message).toBe(
    'changed since',
  );
  // The answer to this one got lost, so the phone asks again.
  expect((await save('helper', 'Ann came. Ben was healed.', begun.updated_at)).error).toBeNull();
  // Whoever has counted the same may have listed other people.
  expect((await save('shepherd', 'Ann came. Ben was healed.', begun.updated_at)).error?.message).toBe(
    'changed since',
  );
  // Two phones of one shepherd, the first of which has lost its answer
  const form = randomUUID().slice(0, -1);
  const [one, next, two] = [`${form}1`, `${form}2`, randomUUID()];
  const write = (words: string, mark: string) => save('helper', words, other.updated_at, false, mark);
  expect((await write('Ann came. Ben sang.', one)).error).toBeNull();
  expect((await write('Joy came.', two)).error?.message).toBe('changed since');
  // The form is open in a second window, too, which counts on from the same mark.
  expect((await write('Ann came. Ben sang. We prayed.', one)).error?.message).toBe('changed since');
  expect((await write('Ann came. Ben sang, and Joy.', next)).error).toBeNull();
  // It was sent before, and arrives now.
  expect((await write('Ann came.', one)).error?.message).toBe('changed since');

  const sent = (await save('shepherd', 'Ann and Joy came. Ben was healed.', null, true)).data;
  // Nor does anybody untick them.
  const [ann, joy] = [await person('H'), await person('H')];
  const list = async (who: Who, p_people: string[], p_listed: string[]) => {
    await clients[who].rpc('sc_set_attendance', { p_report: sent.id, p_people, p_listed });
    const came = await owner<{ person_id: string }>(
      'select person_id from sc_attendance where report_id = $1',
      [sent.id],
    );
    return new Set(came.map(({ person_id }) => person_id));
  };
  await list('shepherd', [ann], []);
  expect(await list('boss', [joy], [])).toEqual(new Set([ann, joy]));
  expect(await list('shepherd', [joy], [ann, joy])).toEqual(new Set([joy]));

  const review = (p_seen: string) =>
    clients.boss.rpc('sc_review', { p_report: sent.id, p_approve: true, p_seen });
  expect((await review(other.updated_at)).error?.message).toBe('changed since');
  expect((await review(sent.updated_at)).data).toMatchObject({ status: 'approved' });

  const service = await report('S', 'submitted');
  const [money] = await owner<{ updated_at: string }>(
    'insert into sc_collections (report_id, tithes) values ($1, 5000) returning updated_at::text',
    [service],
  );
  const verify = () =>
    clients.finance.rpc('sc_verify_collection', { p_report: service, p_seen: money!.updated_at });
  await owner(`update sc_collections set tithes = 500, updated_at = now() + interval '1 second'`);
  expect((await verify()).error?.message).toBe('changed since');
});

test('what comes again after a lost answer is neither refused, nor noted, nor told twice', async () => {
  const send = (more = {}) =>
    clients.shepherd.rpc('sc_save_activity', {
      ...{ p_unit: ids.H, p_date: '2026-01-03', p_type: 'meeting', p_start: '19:00' },
      ...{ p_data: { attendance: 3 }, p_submit: true, ...more },
    });
  const steps = async (id: string) =>
    (await owner<{ action: string }>('select action from sc_log where report_id = $1 order by id', [id])).map(
      ({ action }) => action,
    );
  const sent = (await send()).data;
  expect((await send({ p_seen: '1970-01-01' })).data).toEqual(sent);
  expect(await steps(sent.id)).toEqual(['submitted']);
  // Another leader has corrected the time, and nothing else.
  const seen = { p_start: '18:00', p_seen: sent.updated_at };
  expect((await send(seen)).data.start_time).toBe('18:00');
  expect((await send({ p_seen: sent.updated_at })).error?.message).toBe('changed since');

  const approve = (who: Who) => clients[who].rpc('sc_review', { p_report: sent.id, p_approve: true });
  expect((await approve('boss')).data.status).toBe('approved');
  expect((await approve('ocs')).error?.message).toBe('not awaiting approval');
  expect((await send(seen)).data.status).toBe('approved');
  expect((await send()).error?.message).toBe('already approved');
  expect(await steps(sent.id)).toEqual(['submitted', 'corrected', 'approved']);
});

test('collections that were verified stay so until a line of them changes', async () => {
  const service = (
    await clients.finance.rpc('sc_save_activity', {
      ...{
        p_unit: ids.S,
        p_date: '2026-01-04',
        p_type: 'meeting',
        p_data: { attendance: 3 },
        p_submit: true,
      },
    })
  ).data.id;
  // It comes late over a poor network, as the report has been approved already.
  await clients.pastor.rpc('sc_review', { p_report: service, p_approve: true });
  const record = (tithes: string) =>
    clients.finance.rpc('sc_save_collection', { p_report: service, p: { tithes } });
  const verify = async () => (await clients.finance.rpc('sc_verify_collection', { p_report: service })).data;
  expect((await record('5000')).error).toBeNull();
  const verified = await verify();
  expect(verified.verified_at).toBeTruthy();
  await record('5000');
  expect(await verify()).toEqual(verified);
  await record('6000');
  expect((await verify()).verified_at).not.toBe(verified.verified_at);
  await owner(`update sc_reports set approved_at = now() - interval '2 days' where id = $1`, [service]);
  expect((await record('7000')).error?.code).toBe('42501');
});

test('of two changes the later one is newer, though its transaction began first', async () => {
  const times = await host.db.as({ sub: ids.shepherd, role: 'authenticated' }, async (tx) => {
    const found: string[] = [];
    for (const attendance of [3, 4]) {
      const { rows } = await tx.query<{ at: string }>(
        `select updated_at::text as at from sc_save_activity($1, '2026-01-05', 'meeting', p_data => $2)`,
        [ids.H, JSON.stringify({ attendance })],
      );
      found.push(rows[0]!.at);
    }
    return found;
  });
  expect(times[1]! > times[0]!).toBe(true);
});

test('the area comes in one answer, with what its reader may see', async () => {
  const area = async (who: Who) =>
    (await clients[who].rpc('sc_area')).data as { units: { name: string }[]; named: { id: string }[] };
  expect((await area('shepherd')).units.map(({ name }) => name)).toEqual(['H']);
  expect((await area('pastor')).units).toHaveLength(4);
  expect((await area('member')).units).toEqual([]);
  // The author leads nothing, and is named only to those who read a report of theirs.
  await report('H', 'submitted');
  const names = async (who: Who) => (await area(who)).named.some(({ id }) => id === author);
  expect(await Promise.all((['shepherd', 'retired', 'member'] as const).map(names))).toEqual([
    true,
    false,
    false,
  ]);
});

test('a confidential note stays between its author and senior leadership, whoever is asked to act on it', async () => {
  const about = await person('H');
  const wrote = await clients.shepherd.from('sc_care').insert(
    ['counselling', 'safeguarding'].map((kind) => ({
      person_id: about,
      kind,
      note: 'A child is not safe at home',
      status: 'open',
      assigned_to: ids.helper,
    })),
  );
  expect(wrote.error).toBeNull();
  const touch = (as: SupabaseClient) =>
    as.from('sc_care').update({ status: 'done' }).eq('person_id', about).select('note');
  const reach: string[] = [];
  for (const who of WHO) {
    const { data } = await clients[who].from('sc_care').select('note').eq('person_id', about);
    const changed = await touch(clients[who]);
    if (data?.length || changed.data?.length) reach.push(`${who} ${data?.length} ${changed.data?.length}`);
  }
  expect(reach).toEqual(['pastor 2 2', 'shepherd 2 2']);
});

test('the people come in one answer: counted whole, listed as wanted, with how often they came', async () => {
  type List = { counts: { people: number }[]; people: { full_name: string; came: number }[] };
  const list = async (who: Who, args: object = {}) =>
    (await clients[who].rpc('sc_list_people', args)).data as unknown as List;
  const names = ({ people }: List) => people.map(({ full_name }) => full_name);
  const zoe = await insert(
    `insert into sc_people (unit_id, full_name, phone, consent, category, status)
     values ($1, 'Zoë O’Chan', '0600 123', true, 'convert', 'inactive')`,
    [ids.H],
  );
  for (const status of ['approved', 'submitted'])
    await owner('insert into sc_attendance (report_id, person_id) values ($1, $2)', [
      await report('H', status),
      zoe,
    ]);

  const found = await list('shepherd', { p_search: "ZOË O'CH", p_categories: ['convert'] });
  expect(found.people).toMatchObject([{ full_name: 'Zoë O’Chan', came: 2 }]);
  const all = await list('shepherd', { p_most: 10_000 });
  const sum = (counts: List['counts']) => counts.reduce((total, { people }) => total + people, 0);
  expect(sum(found.counts)).toBe(all.people.length);
  expect(names(await list('shepherd', { p_search: '600 1' }))).toEqual(['Zoë O’Chan']);
  expect(names(await list('shepherd', { p_search: '%' }))).toEqual([]);
  expect(await list('finance')).toEqual({ counts: [], people: [] });
  // Nor may finance read the reports of the unit in which somebody waits for their visit.
  await owner(`insert into sc_care (person_id, kind, status, assigned_to) values ($1, 'visit', 'open', $2)`, [
    zoe,
    ids.finance,
  ]);
  expect((await list('finance', { p_ids: [zoe] })).people).toMatchObject([{ came: 2 }]);
});

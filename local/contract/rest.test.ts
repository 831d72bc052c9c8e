import type { SupabaseClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Member, openPlace, type Place } from './place.ts';

let place: Place;
let anna: Member;
let ben: Member;
let db: SupabaseClient;

// Private notes: nobody else sees them.
const stored = [
  {
    id: 'Seeds',
    data: { pages: 120, tags: ['garden', 'new'], size: { high: 20 } },
    updated_at: '2020-05-01T00:00:00+00:00',
  },
  { id: 'Bread, salt', data: { pages: 80, size: { high: 9 } }, updated_at: '2021-01-31T00:00:00+00:00' },
  { id: '100% "wool"', data: { kind: 'x,y' }, updated_at: '2026-01-02T01:04:05.6+00:00' },
  { id: 'a.b(c)\\d', data: { tags: ['new'] }, updated_at: '2019-12-31T00:00:00+00:00' },
];
const [seeds, bread, wool, odd] = stored.map(({ id }) => id) as [string, string, string, string];

beforeAll(async () => {
  place = await openPlace();
  [anna, ben] = [await place.member(), await place.member()];
  db = anna.client;
  const { error } = await db.from('notes').insert(stored);
  expect(error).toBeNull();
});
afterAll(() => place?.close());

const notes = () => db.from('notes').select('id');
type Find = (query: ReturnType<typeof notes>) => PromiseLike<{ data: { id: string }[] | null }>;

test.each<[string, string[], Find]>([
  ['eq', [bread], (q) => q.eq('id', bread)],
  ['neq', [bread, odd, wool], (q) => q.neq('id', seeds)],
  [
    'two on one column',
    [bread, seeds],
    (q) => q.gte('updated_at', '2020-05-01').lt('updated_at', '2022-01-01'),
  ],
  ['a moment', [wool], (q) => q.eq('updated_at', '2026-01-02T01:04:05.600Z')],
  ['like', [wool], (q) => q.like('id', '%"wool"')],
  ['ilike with stars', [seeds], (q) => q.filter('id', 'ilike', 's*S')],
  ['like any', [bread, seeds], (q) => q.likeAnyOf('id', ['See%', 'Bread%'])],
  ['match', [bread, seeds], (q) => q.filter('id', 'match', '^(S|B)')],
  ['is null', [odd, wool], (q) => q.is('data->pages', null)],
  ['not is null', [bread, seeds], (q) => q.not('data->pages', 'is', null)],
  ['in', [bread, seeds], (q) => q.in('id', [bread, seeds, '(x)'])],
  ['in with nothing', [], (q) => q.in('id', [])],
  ['not in', [odd, wool], (q) => q.not('id', 'in', '("Bread, salt",Seeds)')],
  ['json contains', [seeds], (q) => q.contains('data', { size: { high: 20 } })],
  ['json text', [bread], (q) => q.eq('data->size->>high', '9')],
  ['json list item', [odd], (q) => q.eq('data->tags->>0', 'new')],
  ['or', [seeds, wool], (q) => q.or('id.eq.Seeds,data->>kind.eq."x,y"')],
  [
    'nested',
    [bread, odd],
    (q) => q.or('and(id.like.B%,id.neq.x),and(data->pages.is.null,not.or(id.like."100%",id.eq.x))'),
  ],
  ['quoted in or', [bread, wool], (q) => q.or('id.eq."Bread, salt",id.like."%\\"wool\\""')],
  ['json in or', [wool], (q) => q.or('data.cs.{"kind":"x,y"},id.eq.x')],
  ['match with several', [seeds], (q) => q.match({ id: seeds, 'data->>pages': '120' })],
])('filters: %s', async (_, expected, find) => {
  const { data, ...rest } = await find(notes());
  expect(data, JSON.stringify(rest)).not.toBeNull();
  expect(data!.map(({ id }) => id).sort()).toEqual([...expected].sort());
});

test('orders, pages, counts and shows values as JSON has them', async () => {
  const page = await db
    .from('notes')
    .select('id, high:data->size->high, updated_at', { count: 'exact' })
    .order('updated_at', { ascending: false })
    .range(0, 1);
  expect([page.status, page.count, page.data]).toEqual([
    206,
    4,
    [
      { id: wool, high: null, updated_at: '2026-01-02T01:04:05.6+00:00' },
      { id: bread, high: 9, updated_at: '2021-01-31T00:00:00+00:00' },
    ],
  ]);
  const counted = await db.from('notes').select('id', { count: 'exact', head: true });
  expect([counted.data, counted.count]).toEqual([null, 4]);
  expect((await notes().eq('id', 'none').maybeSingle()).data).toBeNull();
  expect((await db.from('notes').select('id, updated_at').eq('id', bread).csv()).data).toMatch(
    /^id,updated_at\n"Bread, salt",/,
  );
});

test('stores, merges, changes and deletes', async () => {
  const own = () => ben.client.from('notes');
  const note = (id: string, text: string) => ({ id, data: { text }, updated_at: stored[0]!.updated_at });
  const added = await own().insert(note('a', 'one')).select('id, user_id').single();
  expect([added.status, added.data]).toEqual([201, { id: 'a', user_id: ben.id }]);
  expect((await own().upsert([note('a', 'two'), note('b', 'two')])).error).toBeNull();
  await own().upsert([note('a', 'no'), note('c', 'three')], { ignoreDuplicates: true });
  const texts = await own().select('id, text:data->>text').order('id');
  expect(texts.data).toEqual([
    { id: 'a', text: 'two' },
    { id: 'b', text: 'two' },
    { id: 'c', text: 'three' },
  ]);
  const changed = await own().update({ data: {} }).eq('id', 'a').select('data');
  expect(changed.data).toEqual([{ data: {} }]);
  expect((await own().update({ data: [] }).eq('id', 'none')).status).toBe(204);
  const gone = await own().delete({ count: 'exact' }).in('id', ['a', 'b']);
  expect([gone.status, gone.count]).toEqual([204, 2]);
});

test('calls procedures', async () => {
  const calls: [name: string, given: object | undefined, answer: unknown][] = [
    ['username_free', { u: 'nobody.has.this' }, true],
    ['sc_role', undefined, null],
    ['my_conversations', undefined, []],
    ['last_seen', { ids: [ben.id] }, []],
    ['mark_group_read', { g: ben.id }, null],
  ];
  for (const [name, given, answer] of calls) {
    const { data, error } = await db.rpc(name, given);
    expect([name, error, data]).toEqual([name, null, answer]);
  }
});

test('refuses with the codes that the app reads, and keeps the rights of the schema', async () => {
  const guest = place.client();
  const note = { id: seeds, data: {}, updated_at: stored[0]!.updated_at };
  const cases: [PromiseLike<{ error: unknown; status: number }>, number, string][] = [
    [guest.from('notes').select(), 401, '42501'],
    [db.from('notes').insert({ ...note, user_id: ben.id }), 403, '42501'],
    [db.from('notes').insert(note), 409, '23505'],
    [db.from('notes').insert({ id: 'x' }), 400, '23502'],
    [db.from('notes').insert({ ...note, id: 'x'.repeat(61) }), 400, '23514'],
    [db.from('notes').select().eq('updated_at', 'x'), 400, '22007'],
    [db.from('notes').select('nothing'), 400, '42703'],
    [db.from('notes').insert({ nothing: 1 }), 400, 'PGRST204'],
    [db.from('nowhere').select(), 404, 'PGRST205'],
    [db.rpc('nothing'), 404, 'PGRST202'],
    [db.from('notes').select().single(), 406, 'PGRST116'],
    [db.from('notes').select().or('id.eq'), 400, 'PGRST100'],
    [db.from('notes').update({ data: {} }), 400, '21000'],
    [db.from('notes').delete(), 400, '21000'],
    [db.from('profiles').update({ is_admin: true }).eq('id', anna.id), 403, '42501'],
    [db.from('messages').insert({ kind: 'text', user_id: ben.id }), 403, '42501'],
    [db.rpc('sc_set_live_public', { p_on: true }), 403, '42501'],
    [db.rpc('notice', { about: 'x', caller: ben.id, subject: 1 }), 403, '42501'],
  ];
  for (const [at, [query, status, code]] of cases.entries()) {
    const answer = await query;
    expect([at, answer.status, answer.error]).toMatchObject([at, status, { code }]);
  }
  expect((await ben.client.from('notes').select().eq('user_id', anna.id)).data).toEqual([]);
  expect((await ben.client.from('profiles').select().eq('id', anna.id)).data).toEqual([]);
  expect((await guest.from('member_cards').select().eq('id', anna.id)).data).toEqual([]);
  expect((await guest.from('messages').select('id').limit(1)).error).toBeNull();
});

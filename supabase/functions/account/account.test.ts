import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { tokenOf } from '../../../local/testMember.ts';
import { callHandler } from '../_shared/testCall.ts';
import { account } from './account.ts';

const ANNA = '00000000-0000-4000-8000-000000000001';
const BEN = '00000000-0000-4000-8000-000000000002';
const id = (n: number) => `00000000-0000-4000-9000-00000000000${n}`;

/** Anna has written, given and led in every area of the church, and Ben has answered her. */
const church = `
  insert into auth.users (id, email, email_confirmed_at, raw_user_meta_data) values
    ('${ANNA}', 'anna@example.org', now(), '{"name": "Anna Nakato", "phone": "0700 555"}'),
    ('${BEN}', 'ben@example.org', now(), '{"name": "Ben"}');
  insert into auth.sessions (id, user_id) select id, id from auth.users;

  insert into follows (follower, following) values ('${ANNA}', '${BEN}'), ('${BEN}', '${ANNA}');
  insert into blocks (blocker, blocked) values ('${ANNA}', '${BEN}'), ('${BEN}', '${ANNA}');
  insert into private.member_seen values ('${ANNA}', now());
  insert into private.written values ('${ANNA}', 'messages', now(), 1);
  insert into push_tokens (token, user_id, platform) values ('phone', '${ANNA}', 'android');
  insert into notes (user_id, id, data, updated_at) values ('${ANNA}', 'n', '{}', now());
  insert into bible_marks (user_id, data) values ('${ANNA}', '{}');
  insert into bible_streaks (user_id, data) values ('${ANNA}', '{}');
  insert into assistant_use (user_id) values ('${ANNA}');

  insert into messages (id, user_id, kind, body) values ('${id(1)}', '${ANNA}', 'text', 'All');
  insert into messages (id, user_id, kind, body, reply_to) values ('${id(2)}', '${BEN}', 'text', 'Yes', '${id(1)}');
  update messages set pinned_at = now(), pinner = '${ANNA}', pinned_by = 'Anna Nakato' where id = '${id(2)}';
  insert into message_reactions values ('${id(2)}', '${ANNA}', '🙏');
  insert into reports (message_id, reporter) values ('${id(2)}', '${ANNA}');
  insert into direct_messages (id, sender, recipient, kind, body) values
    ('${id(1)}', '${ANNA}', '${BEN}', 'text', 'Hello'), ('${id(2)}', '${BEN}', '${ANNA}', 'text', 'Hi');
  insert into dm_reactions values ('${id(2)}', '${ANNA}', '🙏');
  insert into chat_reports (reporter, reported) values ('${ANNA}', '${BEN}'), ('${BEN}', '${ANNA}');
  insert into chat_mutes (user_id, target) values ('${ANNA}', 'church');
  insert into church_reads (user_id, read_at) values ('${ANNA}', now());
  insert into live_locations (user_id, lat, lng, ends_at) values ('${ANNA}', 0.3, 32.6, now());
  insert into chat_groups (id, name, created_by) values ('${id(1)}', 'Choir', '${ANNA}');
  insert into chat_group_members (group_id, user_id) values ('${id(1)}', '${ANNA}'), ('${id(1)}', '${BEN}');
  insert into chat_group_messages (id, group_id, sender, kind, body) values
    ('${id(1)}', '${id(1)}', '${ANNA}', 'text', 'Sing');
  insert into chat_group_messages (group_id, sender, kind, body, reply_to) values
    ('${id(1)}', '${BEN}', 'text', 'When?', '${id(1)}');
  insert into person_events (user_id, title, starts_at) values ('${ANNA}', 'Party', now());
  insert into calls (caller, callee) values ('${ANNA}', '${BEN}'), ('${BEN}', '${ANNA}');
  insert into meetings (id, title, host_id, host_name) values
    ('${id(1)}', 'Elders', '${ANNA}', 'Anna Nakato'), ('${id(2)}', 'Choir', '${BEN}', 'Ben');
  insert into meeting_removed (meeting_id, identity) values ('${id(2)}', '${ANNA}'), ('${id(2)}', '${BEN}');
  insert into push_announced (subject) values ('follow:${BEN}:${ANNA}'), ('dm:${id(1)}');
  insert into meeting_invites (meeting_id, user_id, invited_by) values
    ('${id(2)}', '${ANNA}', '${BEN}'), ('${id(2)}', '${BEN}', '${ANNA}');

  insert into posts (id, user_id, kind, media_path) values
    ('${id(1)}', '${ANNA}', 'video', '${ANNA}/a'), ('${id(2)}', '${BEN}', 'video', '${BEN}/b');
  insert into post_likes (post_id, user_id, kind) values ('${id(2)}', '${ANNA}', 'fire');
  insert into post_saves (post_id, user_id) values ('${id(2)}', '${ANNA}');
  insert into post_comments (id, post_id, user_id, body) values
    ('${id(1)}', '${id(2)}', '${ANNA}', 'Nice'), ('${id(2)}', '${id(2)}', '${BEN}', 'Thanks');
  insert into post_comment_likes (comment_id, user_id) values ('${id(2)}', '${ANNA}');
  insert into stories (id, user_id, kind, caption) values
    ('${id(1)}', '${ANNA}', 'text', 'Today'), ('${id(2)}', '${BEN}', 'text', 'Too');
  insert into story_views (story_id, user_id) values ('${id(2)}', '${ANNA}');
  insert into community_messages (id, sender, recipient, body) values
    ('${id(1)}', '${ANNA}', '${BEN}', 'Look'), ('${id(2)}', '${BEN}', '${ANNA}', 'Seen');
  insert into community_messages (sender, recipient, kind, body, post_id) values
    ('${BEN}', '${BEN}', 'post', '🎬 Anna Nakato''s video: "Look"', '${id(1)}');

  insert into updates (kind, title, author) values ('announcement', 'News', '${ANNA}');
  insert into orvane_communities (id, name, leader_id) values ('${id(1)}', 'Hill', '${ANNA}');
  insert into community_members (user_id, community_id) values ('${ANNA}', '${id(1)}');
  insert into community_board (community_id, author, body) values ('${id(1)}', '${ANNA}', 'See you');
  insert into prayer_wall (id, author, body) values ('${id(1)}', '${ANNA}', 'Pray'), ('${id(2)}', '${BEN}', 'Too');
  insert into prayer_wall_prayed (post_id, user_id) values ('${id(2)}', '${ANNA}');
  insert into private_prayers (user_id, body, prayed_by) values
    ('${ANNA}', 'In private', null), ('${BEN}', 'Please', '${ANNA}');
  insert into attendance (user_id, day) values ('${ANNA}', church_day());
  insert into serve_roster (ministry, day, user_id) values ('ushers', church_day(), '${ANNA}');
  insert into problem_reports (user_id, body) values ('${ANNA}', 'It broke');
  insert into gifts (tx_ref, user_id, amount, name, email, phone, status, paid_at)
    values ('a', '${ANNA}', 500, 'Anna Nakato', 'anna@example.org', '0700 555', 'paid', now());

  insert into sc_staff (user_id, role, supervisor_id, appointed_by) values
    ('${ANNA}', 'finance', null, null), ('${BEN}', 'oc_shepherd', '${ANNA}', '${ANNA}');
  insert into sc_units (id, kind, name, shepherd_id, assistant_id, supervisor_id)
    values ('${id(1)}', 'oc', 'Hill', '${ANNA}', '${ANNA}', '${ANNA}');
  insert into private.sc_pin_tries (unit_id, user_id) values ('${id(1)}', '${ANNA}');
  insert into sc_reports (id, unit_id, kind, activity_type, activity_date, status, created_by, reviewed_by)
    values ('${id(1)}', '${id(1)}', 'oc', 'meeting', church_day(), 'approved', '${ANNA}', '${ANNA}');
  insert into sc_collections (report_id, tithes, verified_by) values ('${id(1)}', 5000, '${ANNA}');
  insert into sc_log (report_id, action, actor) values ('${id(1)}', 'approved', '${ANNA}');
  insert into sc_people (id, unit_id, full_name, assigned_to, created_by)
    values ('${id(1)}', '${id(1)}', 'Gus Guest', '${ANNA}', '${ANNA}');
  insert into sc_care (person_id, kind, assigned_to, created_by) values ('${id(1)}', 'visit', '${ANNA}', '${ANNA}');
  insert into sc_milestones (title, created_by) values ('Ten years', '${ANNA}');
  insert into sc_highlights (label, metrics, from_date, to_date, published_by)
    values ('May', '{}', church_day(), church_day(), '${ANNA}');`;

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
  await host.db.run(church);
}, 60_000);
afterAll(() => host?.close());

const ask = async (body: object, who: string | null) => {
  const token = who ? await tokenOf(host, who) : undefined;
  const response = await callHandler(host, account, { body, token });
  return [response.status, await response.json()];
};

/** Tables with something of Anna in them, whether they refer to her or not. */
async function traces(): Promise<string[]> {
  const { rows } = await query(`select format('%I.%I', table_schema, table_name) as name
    from information_schema.tables
    where table_schema in ('public', 'private', 'auth', 'storage') and table_type = 'BASE TABLE' order by 1`);
  const found: string[] = [];
  for (const { name } of rows) {
    const named = `select from ${name} t where t::text ~ '${ANNA}|Anna|anna@|0700 555' limit 1`;
    if ((await query(named)).rows.length) found.push(name as string);
  }
  return found;
}

const query = (sql: string) => host.db.as(null, (tx) => tx.query<Record<string, unknown>>(sql));

test('every column that names a member names Anna', async () => {
  const { rows } = await query(`select conrelid::regclass::text as table, attname as column
    from pg_constraint join pg_attribute on attrelid = conrelid and attnum = conkey[1]
    where contype = 'f' and confrelid = 'public.profiles'::regclass`);
  const without: unknown[] = [];
  for (const { table, column } of rows) {
    const found = await query(`select from ${table} where ${column} = '${ANNA}' limit 1`);
    if (!found.rows.length) without.push(`${table}.${column}`);
  }
  expect(without).toEqual([]);
});

test('an account goes with all its rows and files, and nobody else’s', async () => {
  const files = host.client(host.keys.service).storage;
  const { rows: buckets } =
    await query(`select distinct on (id) id, coalesce(allowed_mime_types[1], 'text/plain') as type
    from storage.buckets where id not in ('teachings', 'bibles', 'app-updates')`);
  expect(buckets.length).toBeGreaterThan(4);
  for (const { id: bucket, type } of buckets) {
    for (const path of [`${ANNA}/1.jpg`, `${ANNA}/more/2.jpg`, `${BEN}/1.jpg`]) {
      const file = new Blob(['x'], { type: String(type).replace('*', 'mp4') });
      expect((await files.from(String(bucket)).upload(path, file)).error).toBeNull();
    }
  }

  expect((await traces()).length).toBeGreaterThan(50);
  const sure = { action: 'delete', confirm: 'DELETE' };
  expect(await ask(sure, null)).toMatchObject([401, { error: expect.any(String) }]);
  expect(await ask({ ...sure, confirm: 'delete' }, ANNA)).toEqual([
    200,
    { error: 'Type DELETE to confirm.' },
  ]);
  expect(await ask({ ...sure, id: BEN }, ANNA)).toEqual([200, { ok: true }]);

  expect(await traces()).toEqual([]);
  const { rows } = await query(`select
      (select array_agg(email) from auth.users) as users,
      (select array_agg(distinct name) from storage.objects) as files,
      (select count(*)::int from storage.objects) as count,
      (select array_agg(body order by body) from messages) as church,
      (select array_agg(body) from chat_group_messages) as choir,
      (select array_agg(body) from private_prayers) as prayers,
      (select array_agg(amount::int) from gifts) as gifts,
      (select array_agg(subject) from push_announced) as announced,
      (select array_agg(identity) from meeting_removed) as removed,
      (select array_agg(status) from sc_reports) as reports,
      (select array_agg(full_name) from sc_people) as people`);
  expect(rows[0]).toEqual({
    users: ['ben@example.org'],
    files: [`${BEN}/1.jpg`],
    count: buckets.length,
    church: ['Yes'],
    choir: ['When?'],
    prayers: ['Please'],
    gifts: [500],
    announced: [`dm:${id(1)}`],
    removed: [BEN],
    reports: ['approved'],
    people: ['Gus Guest'],
  });
});

test('the sign-in service deletes an account with no rights but its own', async () => {
  const log = `select from auth.audit_log_entries where payload::text ~ '${BEN}|ben@'`;
  await host.db.run(`
    insert into auth.audit_log_entries (id, payload) values
      (gen_random_uuid(), '{"action": "login", "actor_id": "${BEN}"}'),
      (gen_random_uuid(), '{"action": "user_invited", "traits": {"user_email": "ben@example.org"}}');
    create role sign_in_service;
    grant usage on schema auth to sign_in_service;
    grant all on all tables in schema auth to sign_in_service;`);
  expect((await query(log)).rows).toHaveLength(2);
  await host.db.run(
    `begin; set local role sign_in_service; delete from auth.users where id = '${BEN}'; commit;`,
  );
  expect((await query(log)).rows).toHaveLength(0);
});

/** How soon the leaders' administration of a large church answers, after five years of reports. */
import { testHost } from '../testHost.ts';
import { type TestMember, testMember } from '../testMember.ts';

const units = 600;
const reports = 150_000;
const people = 40_000;
/** Milliseconds for all that a tab asks. */
const most = 500;

const fill = (pastor: string, shepherd: string) => `
  insert into auth.users (id, email, email_confirmed_at)
  select gen_random_uuid(), n || '@example.org', now() from generate_series(1, ${units}) n;
  insert into sc_staff (user_id, role) values ('${pastor}', 'senior_pastor'), ('${shepherd}', 'oc_shepherd');
  insert into sc_staff (user_id, role) select id, 'oc_shepherd' from profiles on conflict do nothing;
  insert into sc_units (kind, name, shepherd_id)
  select (array['oc', 'oc', 'oc', 'embral', 'service'])[1 + n % 5], 'Unit ' || n, p.id
  from (select id, row_number() over (order by id) as n from profiles where id <> '${pastor}') p where n <= ${units};
  alter table sc_reports disable trigger user;
  insert into sc_reports (unit_id, kind, activity_type, activity_date, status, created_by, submitted_at, data, notes)
  select u.id, u.kind, 'meeting', church_day() - 7 * week, case when week = 0 then 'submitted' else 'approved' end,
    u.shepherd_id, now() - 7 * week * interval '1 day',
    '{"attendance": 12, "men": 5, "women": 7, "first_time": 1, "souls": 1, "people_reached": 9, "volunteers": 3}',
    '{"testimonies": "A good evening. Two came for the first time and stayed to talk."}'
  from sc_units u, generate_series(0, ${reports / units - 1}) week;
  insert into sc_people (unit_id, full_name, status)
  select u.id, 'Person ' || n, case when n % 9 = 0 then 'needs_follow_up' else 'active' end
  from sc_units u, generate_series(1, ${Math.round(people / units)}) n;
  insert into sc_attendance (report_id, person_id)
  select r.id, p.id from sc_reports r join sc_people p on p.unit_id = r.unit_id
  where r.activity_date > church_day() - 60 and p.full_name < 'Person 2';
  analyze;`;

const day = (ago: number) => new Date(Date.now() - ago * 86_400_000).toISOString().slice(0, 10);

type Ask = (as: TestMember['client']) => PromiseLike<{ data: unknown; error: unknown }>;
const list: Ask = (as) =>
  as
    .from('sc_reports')
    .select('*')
    .order('activity_date', { ascending: false })
    .order('updated_at', { ascending: false })
    .order('id')
    .range(0, 499);
const asks: [what: string, ask: Ask][] = [
  ['units and leaders', (as) => as.rpc('sc_area')],
  ['the newest reports', list],
  ['what waits for approval', (as) => as.rpc('sc_awaiting')],
  [
    'the dashboard of a month',
    (as) => as.rpc('sc_dashboard', { p_from: day(30), p_to: day(0), p_kind: null }),
  ],
  [
    'the dashboard of a year',
    (as) => as.rpc('sc_dashboard', { p_from: day(365), p_to: day(0), p_kind: null }),
  ],
  [
    'the people',
    (as) => as.from('sc_people').select('*').order('updated_at', { ascending: false }).limit(500),
  ],
  ['follow-ups', (as) => as.rpc('sc_follow_ups')],
  ['the leaders', (as) => as.rpc('sc_directory')],
  ['public figures of a year', (as) => as.rpc('sc_public_range', { p_from: day(365), p_to: day(0) })],
];

async function main() {
  const host = await testHost();
  const [pastor, shepherd] = [await testMember(host), await testMember(host)];
  await host.db.run(fill(pastor.id, shepherd.id));
  let held = true;
  for (const [what, ask] of asks) {
    const times: string[] = [];
    for (const [who, { client }] of Object.entries({ pastor, shepherd })) {
      if (who === 'shepherd' && what.startsWith('public')) continue;
      const taken: number[] = [];
      for (let i = 0; i < 5; i++) {
        const start = performance.now();
        const { data, error } = await ask(client);
        if (error || !data) throw new Error(`${what}: ${JSON.stringify(error)}`);
        taken.push(performance.now() - start);
      }
      const middle = taken.sort((a, b) => a - b)[2]!;
      held &&= middle <= most;
      times.push(`${who} ${middle.toFixed(0)} ms${middle > most ? ' TOO SLOW' : ''}`);
    }
    console.log(`${what}: ${times.join(', ')} (at most ${most} ms)`);
  }
  await host.close();
  process.exit(held ? 0 : 1);
}

main();

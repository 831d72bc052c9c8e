/** The leaders' administration of a large church, after five years of reports. */
const units = 600;
const reports = 150_000;
const people = 40_000;

/** Fills a backend with it. The leaders of its units are made up; `pastor` and `shepherd` are members. */
export const largeChurch = (pastor: string, shepherd: string) => `
  insert into auth.users (id, email, email_confirmed_at)
  select gen_random_uuid(), n || '@example.org', now() from generate_series(1, ${units}) n;
  insert into sc_staff (user_id, role) values ('${pastor}', 'senior_pastor'), ('${shepherd}', 'oc_shepherd') on conflict do nothing;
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
  from sc_units u, generate_series(0, ${reports / units - 1}) week where u.name like 'Unit %';
  insert into sc_people (unit_id, full_name, status)
  select u.id, 'Person ' || n, case when n % 9 = 0 then 'needs_follow_up' else 'active' end
  from sc_units u, generate_series(1, ${Math.round(people / units)}) n where u.name like 'Unit %';
  insert into sc_attendance (report_id, person_id)
  select r.id, p.id from sc_reports r join sc_people p on p.unit_id = r.unit_id
  where r.activity_date > church_day() - 60 and p.full_name < 'Person 2'
  on conflict do nothing;
  analyze;`;

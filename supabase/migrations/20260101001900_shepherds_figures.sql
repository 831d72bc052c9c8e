-- The overview of the leaders' administration. A church has many years of reports: each one of the asked days is read
-- once, and no other.

-- A count that is missing or can't be read is 0.
create function private.sc_number(value jsonb) returns numeric
language sql immutable set search_path = '' as $$
  select case when value #>> '{}' ~ '^\d{1,12}(\.\d+)?$' then (value #>> '{}')::numeric else 0 end
$$;
grant execute on function private.sc_number to authenticated;

-- Written figures are numbers already; only a text has to be looked at. The overview asks for every figure of every
-- report, so this becomes a part of its query. A fixed search path would forbid that; a body of this form needs none,
-- though the advisor in the project's dashboard asks for one.
create function private.sc_count(data jsonb, key text) returns numeric
language sql immutable
return case jsonb_typeof(data -> key)
  when 'number' then (data -> key)::numeric when 'string' then private.sc_number(data -> key) else 0 end;
grant execute on function private.sc_count to authenticated;

-- How many different people came to some reports, and how many of these say who came. The caller names only reports
-- that may be read: asking again for each of their people takes longer than all the rest.
create function private.sc_came(reports uuid[]) returns table (people bigint, listed bigint)
language sql stable security definer set search_path = '' as $$
  select count(c.person_id), cardinality(reports) - coalesce(sum(c.times) filter (where c.person_id is null), 0)::bigint
  from (
    select list.person_id, count(*) as times
    from unnest(reports) r (id)
    -- "offset 0" keeps Postgres from reading all lists that there are. A report without one counts as nobody's.
    left join lateral (select a.person_id from public.sc_attendance a where a.report_id = r.id offset 0) list on true
    group by 1
  ) c
$$;
grant execute on function private.sc_came to authenticated;

-- Runs with the caller's own rights, which narrows it to what the caller may read.
create function public.sc_dashboard(p_from date, p_to date, p_kind text default null) returns jsonb
language sql stable set search_path = '' as $$
  with units as materialized (
    select * from public.sc_units u
    where u.active and (p_kind is null or u.kind = p_kind) and u.id in (select private.sc_scope_units())
  ), counted as materialized (
    select r.id, r.kind,
      private.sc_count(r.data, 'attendance') as attendance,
      private.sc_count(r.data, 'souls') as souls,
      private.sc_count(r.data, 'first_time') as first_time,
      private.sc_count(r.data, 'baptisms') as baptisms,
      private.sc_count(r.data, 'foundation_done') as foundation_done,
      private.sc_count(r.data, 'volunteers') as volunteers,
      private.sc_count(r.data, 'integrated') as integrated,
      private.sc_count(r.data, 'people_reached') as people_reached,
      private.sc_count(r.data, 'recommitments') as recommitments
    from public.sc_reports r
    where r.status = 'approved' and r.activity_date between p_from and p_to and (p_kind is null or r.kind = p_kind)
  ), due as (
    select u.id, u.kind, u.name, newest.day as last,
      u.id in (select r.unit_id from public.sc_reports r where r.submitted_at > now() - interval '7 days') as sent
    from units u
    left join lateral (
      select r.activity_date as day from public.sc_reports r
      where r.unit_id = u.id and r.submitted_at is not null
      order by r.activity_date desc limit 1
    ) newest on true
    where u.kind in ('oc', 'embral')
  ), unsent as (
    select r.status
    from public.sc_reports r left join public.sc_units u on u.id = r.unit_id
    where r.status in ('draft', 'returned') and auth.uid() in (r.created_by, u.shepherd_id, u.assistant_id)
  ), money as (
    select c.* from public.sc_collections c join counted r on r.id = c.report_id
  ), came as (
    select * from private.sc_came(array(select c.id from counted c))
  ), first_week as (
    select date_trunc('week', public.church_day()::timestamp)::date - 77 as day
  ), weekly as (
    select (r.activity_date - f.day) / 7 as week,
      sum(private.sc_count(r.data, 'attendance')) as attendance, sum(private.sc_count(r.data, 'souls')) as souls
    from first_week f join public.sc_reports r
      on r.activity_date >= f.day and r.activity_date < f.day + 84
    where r.status = 'approved' and (p_kind is null or r.kind = p_kind)
    group by 1
  )
  select jsonb_build_object(
    'totals', (
      select jsonb_strip_nulls(jsonb_build_object(
        'attendance', nullif(sum(c.attendance), 0), 'souls', nullif(sum(c.souls), 0),
        'first_time', nullif(sum(c.first_time), 0), 'baptisms', nullif(sum(c.baptisms), 0),
        'foundation_done', nullif(sum(c.foundation_done), 0), 'volunteers', nullif(sum(c.volunteers), 0),
        'integrated', nullif(sum(c.integrated), 0), 'people_reached', nullif(sum(c.people_reached), 0),
        'recommitments', nullif(sum(c.recommitments), 0)))
      from counted c),
    'by_kind', (
      select coalesce(jsonb_object_agg(k.kind, jsonb_build_object('attendance', k.total)), '{}')
      from (select c.kind, sum(c.attendance) as total from counted c group by c.kind) k),
    'units', (
      select coalesce(jsonb_object_agg(k.kind, k.total), '{}')
      from (select u.kind, count(*) as total from units u group by u.kind) k),
    'weeks', (
      select jsonb_agg(jsonb_build_object(
        'week', f.day + 7 * n, 'attendance', coalesce(w.attendance, 0), 'souls', coalesce(w.souls, 0)) order by n)
      from first_week f cross join generate_series(0, 11) n left join weekly w on w.week = n),
    'compliance', (
      select jsonb_build_object('due', count(*), 'in', count(*) filter (where d.sent)) from due d),
    'overdue', (
      select coalesce(jsonb_agg(
        jsonb_build_object('id', d.id, 'kind', d.kind, 'name', d.name, 'last', d.last)
        order by d.last nulls first, d.name), '[]')
      from due d where not d.sent),
    'awaiting_me', (select count(*) from public.sc_awaiting()),
    'returned_to_me', (select count(*) from unsent where status = 'returned'),
    'my_drafts', (select count(*) from unsent),  -- with the returned ones: the phone compares the two
    'reports', (select count(*) from counted),
    'unique_people', (select people from came),
    'listed_reports', (select listed from came),
    'new_oc_units', (
      select count(*) from units u
      where u.kind = 'oc' and coalesce(u.launched_on, public.church_day(u.created_at)) between p_from and p_to),
    'new_campus_units', (
      select count(*) from units u
      where u.kind = 'embral' and coalesce(u.launched_on, public.church_day(u.created_at)) between p_from and p_to),
    'collections', case when private.sc_is_finance() then (
      select coalesce(sum(
        coalesce(m.tithes, 0) + coalesce(m.offerings, 0) + coalesce(m.special, 0)
        + coalesce(m.missions, 0) + coalesce(m.designated, 0)), 0)
      from money m) end,
    'collections_unverified', (select count(*) from money m where m.verified_at is null))
$$;
grant execute on function public.sc_dashboard to authenticated;

-- Every leader, with what they serve and have reported
create function public.sc_directory() returns table (
  user_id uuid, name text, avatar_path text, role text, title text, ministry text, supervisor_id uuid,
  supervisor_name text, active boolean, units bigint, submitted_30 bigint, outstanding bigint
)
language sql stable security definer set search_path = '' as $$
  with served as (
    select leader.id as leader, count(*) as units,
      count(*) filter (where u.kind in ('oc', 'embral') and not exists (
        select from public.sc_reports r
        where r.unit_id = u.id and r.submitted_at > now() - interval '7 days')) as outstanding
    from public.sc_units u
    cross join lateral (select u.shepherd_id as id union select u.assistant_id) leader
    where u.active
    group by leader.id
  ), written as (
    select r.created_by as leader, count(*) as reports
    from public.sc_reports r where r.submitted_at > now() - interval '30 days'
    group by r.created_by
  )
  select s.user_id, p.name, p.avatar_path, s.role, s.title, s.ministry, s.supervisor_id, above.name, s.active,
    coalesce(served.units, 0), coalesce(written.reports, 0), coalesce(served.outstanding, 0)
  from public.sc_staff s
  join public.profiles p on p.id = s.user_id
  left join public.profiles above on above.id = s.supervisor_id
  left join served on served.leader = s.user_id
  left join written on written.leader = s.user_id
  where private.sc_access()
  order by p.name
$$;
comment on function public.sc_directory is
  'May be null: avatar_path, title, ministry, supervisor_id, supervisor_name.';
grant execute on function public.sc_directory to authenticated;

-- What the leaders' administration shows on every page, in one answer: a phone on a poor network asks once.
-- Runs with the caller's own rights.
create function public.sc_area() returns jsonb
language sql stable set search_path = '' as $$
  with leaders as (
    select c.id, c.name, c.avatar_path
    from public.member_cards c
    where c.is_admin or c.id in (
      select s.user_id from public.sc_staff s
      union
      select leader from public.sc_units u, unnest(array[u.shepherd_id, u.assistant_id, u.supervisor_id]) leader)
  ),
  -- Those whose reports the caller may read: finance reads the services.
  reporting as (
    select u.id from public.sc_units u where u.kind = 'service' or u.id in (select private.sc_scope_units())
  ),
  -- Some 5,000 of the newest reports, unit by unit: sorting those of the whole church would try the rights on each.
  signed as (
    select distinct r.created_by, r.reviewed_by
    from reporting u, lateral (
      select r.created_by, r.reviewed_by from public.sc_reports r where r.unit_id = u.id
      order by r.activity_date desc limit (select 1 + 5000 / greatest(count(*), 1) from reporting)
    ) r
  )
  select jsonb_build_object(
    'units', (
      select coalesce(jsonb_agg(
        to_jsonb(u) || jsonb_build_object('locked', coalesce(l.locked, false), 'latest', newest.report)
        order by u.kind, u.name), '[]')
      from public.sc_units u
      left join public.sc_unit_locks() l on l.unit_id = u.id
      left join lateral (
        select jsonb_build_object('id', r.id, 'status', r.status, 'activity_date', r.activity_date) as report
        from public.sc_reports r where r.unit_id = u.id
        order by r.activity_date desc limit 1
      ) newest on true),
    'people', (select coalesce(jsonb_agg(l), '[]') from leaders l),
    'named', (
      select coalesce(jsonb_agg(jsonb_build_object('id', c.id, 'name', c.name)), '[]')
      from public.member_cards c
      where c.id = any (array(
        select unnest(array[s.created_by, s.reviewed_by]) from signed s
        except
        select l.id from leaders l))))
$$;
grant execute on function public.sc_area to authenticated;

-- The figures of a church with many years of reports: each report of the asked days is read once, and no other.

create index sc_reports_sent on public.sc_reports (submitted_at, unit_id);

-- Written figures are numbers already; only a text has to be looked at.
create function private.sc_count(data jsonb, key text) returns numeric
language sql immutable as $$
  select case jsonb_typeof(data -> key)
    when 'number' then (data -> key)::numeric when 'string' then private.sc_number(data -> key) else 0 end
$$;
grant execute on function private.sc_count to authenticated;

-- How many different people came to some reports, and how many of these say who came. The caller names only reports
-- that may be read: asking again for each of their people takes longer than all the rest.
create function private.sc_came(reports uuid[]) returns table (people bigint, listed bigint)
language sql stable security definer
set search_path = ''
set enable_nestloop = off  -- nobody can guess how many reports come in
as $$
  select count(distinct a.person_id), count(distinct a.report_id)
  from public.sc_attendance a join unnest(reports) r (id) on r.id = a.report_id
$$;
grant execute on function private.sc_came to authenticated;

-- Runs with the caller's own rights, which narrows it to what the caller may read.
create or replace function public.sc_dashboard(p_from date, p_to date, p_kind text default null) returns jsonb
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

create or replace function private.sc_public_figures(first_day date, last_day date) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'souls', coalesce(sum(private.sc_count(r.data, 'souls')), 0),
    'baptisms', coalesce(sum(private.sc_count(r.data, 'baptisms')), 0),
    'first_time', coalesce(sum(private.sc_count(r.data, 'first_time')), 0),
    'foundation_done', coalesce(sum(private.sc_count(r.data, 'foundation_done')), 0),
    'volunteers', coalesce(sum(private.sc_count(r.data, 'volunteers')), 0),
    'people_reached', coalesce(sum(private.sc_count(r.data, 'people_reached')), 0),
    'attendance', coalesce(sum(private.sc_count(r.data, 'attendance')), 0),
    'new_ocs', coalesce(sum(private.sc_count(r.data, 'new_ocs')), 0),
    'outreaches', count(*) filter (where r.activity_type in ('outreach', 'campus_outreach')),
    'ocs', (select count(*) from public.sc_units u where u.active and u.kind = 'oc'),
    'campuses', (select count(*) from public.sc_units u where u.active and u.kind = 'embral'),
    'from', first_day,
    'updated', max(r.updated_at))
  from public.sc_reports r
  where r.status = 'approved' and r.activity_date between first_day and last_day
$$;

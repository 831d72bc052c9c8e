-- The people that units care for, in one answer: how many there are of each standing, and the newest of those asked
-- for, each with how often they came.

-- The caller names only people that may be read: asking again for each of their reports takes longer than all the rest.
create function private.sc_times(people uuid[]) returns table (person_id uuid, times bigint)
language sql stable security definer set search_path = '' as $$
  select a.person_id, count(*) from public.sc_attendance a where a.person_id = any (people) group by 1
$$;
grant execute on function private.sc_times to authenticated;
drop function public.sc_visits;

-- Runs with the caller's own rights.
create function public.sc_list_people(
  p_statuses text[] default null, p_categories text[] default null, p_unit uuid default null,
  p_search text default null, p_most integer default 500
) returns jsonb
language sql stable set search_path = '' as $$
  with found as materialized (
    select * from public.sc_people p
    where (p_statuses is null or p.status = any (p_statuses))
      and (p_categories is null or p.category = any (p_categories))
      and (p_unit is null or p.unit_id = p_unit)
      and (coalesce(p_search, '') = '' or strpos(lower(p.full_name), lower(p_search)) > 0
        or strpos(p.phone, p_search) > 0)
    order by p.updated_at desc, p.id
    limit least(p_most, 10000)
  ), came as (
    select * from private.sc_times(array(select f.id from found f))
  )
  select jsonb_build_object(
    'counts', (
      select coalesce(jsonb_agg(to_jsonb(c)), '[]')
      from (select p.status, p.category, count(*) as people from public.sc_people p group by 1, 2) c),
    'people', (
      select coalesce(jsonb_agg(
        to_jsonb(f) || jsonb_build_object('came', coalesce(c.times, 0)) order by f.updated_at desc, f.id), '[]')
      from found f left join came c on c.person_id = f.id))
$$;
grant execute on function public.sc_list_people to authenticated;

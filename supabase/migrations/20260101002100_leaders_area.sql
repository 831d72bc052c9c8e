-- What the leaders' administration shows on every page, in one answer: a phone on a poor network asks once.
-- Runs with the caller's own rights.
create function public.sc_area() returns jsonb
language sql stable set search_path = '' as $$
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
    'people', (
      select coalesce(jsonb_agg(jsonb_build_object('id', c.id, 'name', c.name, 'avatar_path', c.avatar_path)), '[]')
      from public.member_cards c
      where c.is_admin or c.id in (
        select s.user_id from public.sc_staff s
        union
        select leader from public.sc_units u, unnest(array[u.shepherd_id, u.assistant_id, u.supervisor_id]) leader)))
$$;
grant execute on function public.sc_area to authenticated;

-- Whoever is named on a unit sees its people, on a new unit too. A home group that is taken over from the church's
-- own list comes with the leader it has there.
create or replace function private.guard_unit_leaders() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is null or pg_trigger_depth() > 1 or new.kind = any (private.sc_kinds()) then
    return new;
  end if;
  if tg_op = 'UPDATE' then
    if (new.shepherd_id, new.assistant_id, new.supervisor_id)
      is distinct from (old.shepherd_id, old.assistant_id, old.supervisor_id)
    then
      perform private.refuse();
    end if;
  elsif new.assistant_id is not null or new.supervisor_id is not null or new.shepherd_id is not null
    and not exists (
      select from public.orvane_communities c where c.id = new.community_id and c.leader_id = new.shepherd_id)
  then
    perform private.refuse();
  end if;
  return new;
end
$$;
create trigger leaders_of_new before insert on public.sc_units
  for each row execute function private.guard_unit_leaders();

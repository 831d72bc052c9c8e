-- The people whom the units care for: who they are, when they came, what was done for them

create table public.sc_people (
  id              uuid primary key default gen_random_uuid(),
  unit_id         uuid not null references public.sc_units (id) on delete cascade,
  full_name       text not null check (btrim(full_name) <> '' and char_length(full_name) <= 200),
  phone           text check (phone ~ '^[0-9+ ]+$' and char_length(phone) <= 40),
  gender          text check (gender in ('male', 'female')),
  category        text not null default 'first_time'
    check (category in ('member', 'first_time', 'returning', 'convert', 'student', 'leader')),
  status          text not null default 'new'
    check (status in ('new', 'needs_follow_up', 'active', 'integrated', 'inactive', 'moved')),
  consent         boolean not null default false,
  note            text check (char_length(note) <= 10000),
  baptized        boolean not null default false,
  foundation_done boolean not null default false,
  assigned_to     uuid references public.profiles (id) on delete set null,
  first_seen      date not null default public.church_day(),
  created_by      uuid default auth.uid() references public.profiles (id) on delete set null,
  updated_at      timestamptz not null default now(),
  check (phone is null or consent)
);
create index sc_people_newest on public.sc_people (updated_at desc);
create index sc_people_unit on public.sc_people (unit_id, full_name);
create index sc_people_assigned on public.sc_people (assigned_to);
create index sc_people_author on public.sc_people (created_by);

-- Whoever follows a person up doesn't move them into a unit that isn't theirs.
create function private.guard_person_unit() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and new.unit_id <> old.unit_id and new.unit_id not in (select private.sc_scope_units()) then
    perform private.refuse();
  end if;
  return new;
end
$$;
create trigger unit before update of unit_id on public.sc_people
  for each row execute function private.guard_person_unit();

create function private.touch() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.updated_at := now();
  return new;
end
$$;
create trigger touch before update on public.sc_people
  for each row execute function private.touch();
create trigger remove before delete on public.sc_people
  for each row execute function private.guard_top_delete();

alter table public.sc_people enable row level security;
grant select, delete on public.sc_people to authenticated;
grant insert (
  id, unit_id, full_name, phone, gender, category, status, consent, note, baptized, foundation_done
), update (
  unit_id, full_name, phone, gender, category, status, consent, note, baptized, foundation_done, assigned_to
) on public.sc_people to authenticated;
create policy care on public.sc_people for all to authenticated
  using (
    unit_id in (select private.sc_scope_units())
    or assigned_to = (select auth.uid()) and (select private.sc_access()));

-- Who may be registered already: the same name, or a phone number that ends in the same nine digits
create function public.sc_similar_people(p_name text, p_phone text default null) returns table (
  full_name text, unit_name text, same_phone boolean
)
language sql stable security definer set search_path = '' as $$
  select p.full_name, u.name, coalesce(known.number = wanted.number, false)
  from public.sc_people p
  join public.sc_units u on u.id = p.unit_id
  cross join lateral (select substring(regexp_replace(p.phone, '\D', '', 'g') from '\d{9}$') as number) known
  cross join (
    select lower(regexp_replace(btrim(p_name), '\s+', ' ', 'g')) as name,
      substring(regexp_replace(p_phone, '\D', '', 'g') from '\d{9}$') as number
  ) wanted
  where private.sc_access()
    and (lower(regexp_replace(btrim(p.full_name), '\s+', ' ', 'g')) = wanted.name or known.number = wanted.number)
  order by 3 desc, 1
  limit 5
$$;
grant execute on function public.sc_similar_people to authenticated;


-- Who came to what was reported

create table public.sc_attendance (
  report_id uuid references public.sc_reports (id) on delete cascade,
  person_id uuid references public.sc_people (id) on delete cascade,
  primary key (report_id, person_id)
);
create index sc_attendance_person on public.sc_attendance (person_id);

alter table public.sc_attendance enable row level security;
grant select on public.sc_attendance to authenticated;
create policy read on public.sc_attendance for select to authenticated
  using (exists (select from public.sc_reports r where r.id = report_id));

-- `p_listed` are those whom the caller knows to be on the list: nobody else is taken from it. Whoever sends a report over a
-- draft that they may not read hasn't seen who was ticked there.
create function public.sc_set_attendance(p_report uuid, p_people uuid[], p_listed uuid[] default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  report public.sc_reports := private.sc_writable(p_report);
begin
  delete from public.sc_attendance a
  where a.report_id = report.id and a.person_id <> all (coalesce(p_people, '{}'))
    and (p_listed is null or a.person_id = any (p_listed));
  insert into public.sc_attendance (report_id, person_id)
  select report.id, p.id from public.sc_people p where p.id = any (p_people) and p.unit_id = report.unit_id
  on conflict do nothing;
end
$$;
grant execute on function public.sc_set_attendance to authenticated;

-- The caller names only people that may be read: asking again for each of their reports takes longer than all the rest.
create function private.sc_times(people uuid[]) returns table (person_id uuid, times bigint)
language sql stable security definer set search_path = '' as $$
  select a.person_id, count(*) from public.sc_attendance a where a.person_id = any (people) group by 1
$$;
grant execute on function private.sc_times to authenticated;

-- The people that units care for, in one answer: how many there are of each standing, and the newest of those asked
-- for, each with how often they came. Runs with the caller's own rights.
create function public.sc_list_people(
  p_statuses text[] default null, p_categories text[] default null, p_unit uuid default null,
  p_search text default null, p_most integer default 500, p_ids uuid[] default null
) returns jsonb
language sql stable set search_path = '' as $$
  with found as materialized (
    select * from public.sc_people p
    where (p_statuses is null or p.status = any (p_statuses))
      and (p_categories is null or p.category = any (p_categories))
      and (p_unit is null or p.unit_id = p_unit)
      and (coalesce(p_search, '') = ''
        -- Keyboards write different apostrophes.
        or strpos(translate(lower(p.full_name), '‘’', ''''''), translate(lower(p_search), '‘’', '''''')) > 0
        or strpos(p.phone, p_search) > 0)
      and (p_ids is null or p.id = any (p_ids))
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


-- Care

create table public.sc_care (
  id           uuid primary key default gen_random_uuid(),
  person_id    uuid not null references public.sc_people (id) on delete cascade,
  kind         text not null check (kind in (
    'call', 'message', 'visit', 'prayer', 'practical', 'referral', 'counselling', 'safeguarding', 'other')),
  note         text check (char_length(note) <= 10000),
  status       text not null default 'done' check (status in ('open', 'done')),
  due_on       date,
  assigned_to  uuid references public.profiles (id) on delete set null,
  created_by   uuid default auth.uid() references public.profiles (id) on delete set null,
  created_at   timestamptz not null default now(),
  confidential boolean not null generated always as (kind in ('counselling', 'safeguarding')) stored
);
create index sc_care_person on public.sc_care (person_id, created_at desc);
create index sc_care_assigned on public.sc_care (assigned_to, status);
create index sc_care_author on public.sc_care (created_by);

create trigger remove before delete on public.sc_care
  for each row execute function private.guard_top_delete();

alter table public.sc_care enable row level security;
grant select, delete, insert (id, person_id, kind, note, status, due_on, assigned_to), update (status)
  on public.sc_care to authenticated;
create policy care on public.sc_care for all to authenticated
  using (
    exists (select from public.sc_people p where p.id = person_id)
    and (not confidential or created_by = (select auth.uid()) or (select private.sc_is_top())));

-- Whom the caller was asked to care for: a task would wait unseen with a leader of another unit.
create function private.sc_entrusted() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select c.person_id from public.sc_care c
  where c.assigned_to = auth.uid() and not c.confidential and private.sc_access()
$$;
grant execute on function private.sc_entrusted to authenticated;
create policy entrusted on public.sc_people for all to authenticated
  using (id in (select private.sc_entrusted()));

-- Runs with the caller's own rights.
create function public.sc_follow_ups() returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'needs_follow_up', (select count(*) from public.sc_people p where p.status in ('new', 'needs_follow_up')),
    'mine', (select count(*) from public.sc_care c where c.status = 'open' and c.assigned_to = auth.uid()))
$$;
grant execute on function public.sc_follow_ups to authenticated;

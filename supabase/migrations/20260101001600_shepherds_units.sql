-- The administration of the church's home groups and ministries: their leaders, the units and who may do what.
-- Screens of the administration read tables and write plain rows; reports, collections, PINs, appointments and
-- publications change through procedures alone.


-- Leaders and units

create table public.sc_staff (
  user_id       uuid primary key references public.profiles (id) on delete cascade,
  role          text not null check (role in (
    'senior_pastor', 'administrator', 'director', 'oc_coordinator', 'embral_coordinator', 'service_coordinator',
    'department_head', 'finance', 'oc_shepherd', 'campus_shepherd', 'assistant')),
  title         text check (char_length(title) <= 100),
  ministry      text check (char_length(ministry) <= 100),
  supervisor_id uuid references public.profiles (id) on delete set null check (supervisor_id <> user_id),
  active        boolean not null default true,
  appointed_by  uuid references public.profiles (id) on delete set null,
  updated_at    timestamptz not null default now()
);
create index sc_staff_supervisor on public.sc_staff (supervisor_id);
create index sc_staff_appointer on public.sc_staff (appointed_by);

create table public.sc_units (
  id                 uuid primary key default gen_random_uuid(),
  code               text not null unique default '' check (char_length(code) <= 20),
  kind               text not null
    check (kind in ('oc', 'embral', 'service', 'foundation', 'outreach', 'worship', 'department')),
  name               text not null check (btrim(name) <> '' and char_length(name) <= 200),
  area               text check (char_length(area) <= 200),
  venue              text check (char_length(venue) <= 300),
  meets              text check (char_length(meets) <= 300),
  shepherd_id        uuid references public.profiles (id) on delete set null,
  assistant_id       uuid references public.profiles (id) on delete set null,
  supervisor_id      uuid references public.profiles (id) on delete set null,
  parent_id          uuid references public.sc_units (id) on delete set null check (parent_id <> id),
  community_id       uuid unique references public.orvane_communities (id) on delete set null,
  launched_on        date,
  active             boolean not null default true,
  report_within_days integer not null default 3 check (report_within_days between 0 and 60),
  created_at         timestamptz not null default now()
);
create index sc_units_list on public.sc_units (kind, name);
create index sc_units_shepherd on public.sc_units (shepherd_id);
create index sc_units_assistant on public.sc_units (assistant_id);
create index sc_units_supervisor on public.sc_units (supervisor_id);
create index sc_units_parent on public.sc_units (parent_id);


-- Who may do what. A leader who stood down or was stopped has no role, though units may still name them.

create function public.sc_role() returns text
language sql stable security definer set search_path = '' as $$
  select s.role from public.sc_staff s where s.user_id = auth.uid() and s.active and not private.is_stopped()
$$;
comment on function public.sc_role is 'May be null.';

create function private.sc_is_top() returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(public.sc_role() in ('senior_pastor', 'administrator'), false) or exists (
    select from public.profiles p where p.id = auth.uid() and p.is_admin and not p.leader_only and not p.banned)
$$;
create function private.sc_access() returns boolean
language sql stable security definer set search_path = '' as $$
  select public.sc_role() is not null or private.sc_is_top()
$$;
create function private.sc_is_finance() returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(public.sc_role() = 'finance', false) or private.sc_is_top()
$$;
create function private.sc_can_manage() returns boolean
language sql stable security definer set search_path = '' as $$
  select private.sc_is_top() or coalesce(
    public.sc_role() in ('director', 'oc_coordinator', 'embral_coordinator', 'service_coordinator'), false)
$$;

-- The kinds of unit that the caller oversees as a whole
create function private.sc_kinds() returns text[]
language sql stable security definer set search_path = '' as $$
  select case
    when private.sc_is_top() or public.sc_role() = 'director' then
      array['oc', 'embral', 'service', 'foundation', 'outreach', 'worship', 'department']
    when public.sc_role() like '%\_coordinator' then array[split_part(public.sc_role(), '_', 1)]
    else '{}'
  end
$$;

-- The units that the caller serves or oversees, also through the leaders under them
create function private.sc_scope_units() returns setof uuid
language sql stable security definer set search_path = '' as $$
  with recursive team (id) as (
    select auth.uid() where private.sc_access()
    union
    select s.user_id from team join public.sc_staff s on s.supervisor_id = team.id
  )
  select u.id from public.sc_units u
  where u.kind = any ((select private.sc_kinds())::text[])
    or u.shepherd_id in (select t.id from team t)
    or u.assistant_id in (select t.id from team t)
    or u.supervisor_id in (select t.id from team t)
$$;

-- The units that the caller is shown, and may write a report for
create function private.sc_listed_units() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select u.id from public.sc_units u where private.sc_can_manage() or private.sc_is_finance()
  union
  select private.sc_scope_units()
$$;

create function private.sc_own_units() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select u.id from public.sc_units u where auth.uid() in (u.shepherd_id, u.assistant_id)
$$;

create function private.sc_reviewed_units() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select u.id from public.sc_units u
  where (select private.sc_access())
    and (u.supervisor_id = auth.uid() or u.kind = any ((select private.sc_kinds())::text[]))
$$;

create function public.sc_can_review(unit uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.sc_reviewed_units() u (id) where u.id = unit)
$$;

grant execute on function private.sc_is_top, private.sc_access, private.sc_is_finance, private.sc_can_manage,
  private.sc_scope_units, private.sc_listed_units, private.sc_own_units to authenticated;
grant execute on function public.sc_role, public.sc_can_review to authenticated;


-- Appointments

alter table public.sc_staff enable row level security;
grant select on public.sc_staff to authenticated;
create policy read on public.sc_staff for select to authenticated using ((select private.sc_access()));

create function public.sc_set_staff(
  p_user uuid, p_role text, p_title text default null, p_ministry text default null,
  p_supervisor uuid default null, p_active boolean default true
) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.sc_is_top() then
    perform private.refuse();
  end if;
  insert into public.sc_staff (user_id, role, title, ministry, supervisor_id, active, appointed_by)
  values (p_user, p_role, nullif(btrim(p_title), ''), nullif(btrim(p_ministry), ''), p_supervisor, p_active, auth.uid())
  on conflict (user_id) do update set
    role = excluded.role, title = excluded.title, ministry = excluded.ministry, active = excluded.active,
    supervisor_id = excluded.supervisor_id, appointed_by = excluded.appointed_by, updated_at = now();
end
$$;
grant execute on function public.sc_set_staff to authenticated;


-- Units

create sequence private.sc_unit_number;

create function private.fill_unit() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' then
    new.code := case new.kind
      when 'oc' then 'OC' when 'embral' then 'EM' when 'service' then 'SV' when 'foundation' then 'FS'
      when 'outreach' then 'EV' when 'worship' then 'WC' else 'DP'
    end || '-' || to_char(nextval('private.sc_unit_number'), 'FM99999000');
  else
    new.code := old.code;
    new.kind := old.kind;  -- its reports are of that kind
  end if;
  return new;
end
$$;
create trigger fill before insert or update on public.sc_units
  for each row execute function private.fill_unit();

-- Whoever is named on a unit sees its people: only those who oversee its ministry name its leaders, on a new unit too.
-- A home group that is taken over from the church's own list comes with the leader it has there.
create function private.guard_unit_leaders() returns trigger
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
create trigger leaders before update on public.sc_units
  for each row execute function private.guard_unit_leaders();
create trigger leaders_of_new before insert on public.sc_units
  for each row execute function private.guard_unit_leaders();

create function private.guard_top_delete() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1 and not private.sc_is_top() then
    perform private.refuse();
  end if;
  return old;
end
$$;
create trigger remove before delete on public.sc_units
  for each row execute function private.guard_top_delete();

alter table public.sc_units enable row level security;
grant select, delete on public.sc_units to authenticated;
grant insert (
  id, kind, name, area, venue, meets, shepherd_id, assistant_id, supervisor_id, parent_id, community_id,
  launched_on, active, report_within_days
), update (
  kind, name, area, venue, meets, shepherd_id, assistant_id, supervisor_id, parent_id,
  launched_on, active, report_within_days
) on public.sc_units to authenticated;
-- A unit that is just being added can't be looked up yet: its maker needs the first half.
create policy read on public.sc_units for select to authenticated
  using ((select private.sc_can_manage()) or id in (select private.sc_listed_units()));
create policy add on public.sc_units for insert to authenticated
  with check ((select private.sc_can_manage()));
create policy change on public.sc_units for update to authenticated
  using (true) with check ((select private.sc_can_manage()));
create policy remove on public.sc_units for delete to authenticated using (true);


-- PINs of units

-- Nobody reads these two but the procedures.
create table private.sc_pins (
  unit_id  uuid primary key references public.sc_units (id) on delete cascade,
  pin_hash text not null,
  set_at   timestamptz not null default now()
);
create table private.sc_pin_tries (
  unit_id     uuid references public.sc_units (id) on delete cascade,
  user_id     uuid references public.profiles (id) on delete cascade,
  fails       integer not null default 0,
  last_fail   timestamptz,
  unlocked_at timestamptz,
  primary key (unit_id, user_id)
);
create index sc_pin_tries_user on private.sc_pin_tries (user_id);

create function public.sc_unit_locks() returns table (unit_id uuid, locked boolean)
language sql stable security definer set search_path = '' as $$
  select u.id, p.unit_id is not null
  from public.sc_units u left join private.sc_pins p on p.unit_id = u.id
  where u.id in (select private.sc_listed_units())
$$;

create function public.sc_set_pin(p_unit uuid, p_pin text default null) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  if not private.sc_can_manage() then
    perform private.refuse();
  end if;
  delete from private.sc_pin_tries t where t.unit_id = p_unit;
  if coalesce(p_pin, '') = '' then
    delete from private.sc_pins p where p.unit_id = p_unit;
    return false;
  end if;
  if p_pin !~ '^\d{4,8}$' then
    raise exception 'a PIN has 4 to 8 digits';
  end if;
  insert into private.sc_pins (unit_id, pin_hash)
  values (p_unit, extensions.crypt(p_pin, extensions.gen_salt('bf', 8)))
  on conflict (unit_id) do update set pin_hash = excluded.pin_hash, set_at = now();
  return true;
end
$$;

-- Five wrong tries in ten minutes lock the unit for the caller. A wrong try answers false and raises nothing,
-- since an error would undo its own count.
create function public.sc_unlock(p_unit uuid, p_pin text) returns boolean
language plpgsql security definer set search_path = '' as $$
declare
  stored text;
  tries  private.sc_pin_tries;
  again  boolean;
begin
  if p_unit not in (select private.sc_listed_units()) then
    perform private.refuse();
  end if;
  select p.pin_hash into stored from private.sc_pins p where p.unit_id = p_unit;
  if stored is null then
    return true;
  end if;
  insert into private.sc_pin_tries (unit_id, user_id) values (p_unit, auth.uid()) on conflict do nothing;
  select * into tries from private.sc_pin_tries t where t.unit_id = p_unit and t.user_id = auth.uid() for update;
  again := coalesce(tries.last_fail > now() - interval '10 minutes', false);
  if again and tries.fails >= 5 then
    raise exception 'slow down';
  end if;
  if stored = extensions.crypt(coalesce(p_pin, ''), stored) then
    update private.sc_pin_tries t set fails = 0, unlocked_at = now()
    where t.unit_id = p_unit and t.user_id = auth.uid();
    return true;
  end if;
  update private.sc_pin_tries t set fails = case when again then t.fails + 1 else 1 end, last_fail = now()
  where t.unit_id = p_unit and t.user_id = auth.uid();
  return false;
end
$$;

-- A PIN counts only after it opened the unit through sc_unlock: saving would be a way to guess uncounted.
create function private.sc_unlocked(unit uuid, pin text) returns boolean
language sql stable security definer set search_path = '' as $$
  select not exists (select from private.sc_pins p where p.unit_id = unit)
    or public.sc_can_review(unit)
    or exists (
      select from private.sc_pins p join private.sc_pin_tries t on t.unit_id = p.unit_id
      where p.unit_id = unit and t.user_id = auth.uid()
        and t.unlocked_at >= p.set_at and t.unlocked_at > now() - interval '12 hours'
        and p.pin_hash = extensions.crypt(coalesce(pin, ''), p.pin_hash))
$$;
grant execute on function public.sc_unit_locks, public.sc_set_pin, public.sc_unlock to authenticated;

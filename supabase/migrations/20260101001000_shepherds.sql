-- The administration of the church's home groups and ministries: units, their reports, people and figures.
-- Screens read tables and write plain rows; reports, collections, PINs, appointments and publications
-- change through the procedures alone.


-- Tables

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

create table public.sc_reports (
  id            uuid primary key default gen_random_uuid(),
  unit_id       uuid not null references public.sc_units (id) on delete cascade,
  kind          text not null check (char_length(kind) <= 20),
  activity_type text not null check (char_length(activity_type) <= 40),
  activity_date date not null,
  start_time    text check (start_time ~ '^([01]\d|2[0-3]):[0-5]\d$'),
  end_time      text check (end_time ~ '^([01]\d|2[0-3]):[0-5]\d$'),
  status        text not null default 'draft' check (status in ('draft', 'submitted', 'approved', 'returned')),
  late          boolean not null default false,
  data          jsonb not null default '{}' check (octet_length(data::text) <= 50000),
  notes         jsonb not null default '{}' check (octet_length(notes::text) <= 200000),
  review_note   text check (char_length(review_note) <= 5000),
  reviewed_by   uuid references public.profiles (id) on delete set null,
  created_by    uuid references public.profiles (id) on delete set null,
  submitted_at  timestamptz,
  approved_at   timestamptz,
  created_at    timestamptz not null default now(),
  updated_at    timestamptz not null default now(),
  unique (unit_id, activity_date, activity_type),
  check (end_time > start_time)
);
create index sc_reports_newest on public.sc_reports (activity_date desc, updated_at desc);
create index sc_reports_status on public.sc_reports (status, activity_date);
create index sc_reports_author on public.sc_reports (created_by, submitted_at);
create index sc_reports_reviewer on public.sc_reports (reviewed_by);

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

create table public.sc_attendance (
  report_id uuid references public.sc_reports (id) on delete cascade,
  person_id uuid references public.sc_people (id) on delete cascade,
  primary key (report_id, person_id)
);
create index sc_attendance_person on public.sc_attendance (person_id);

create table public.sc_collections (
  report_id      uuid primary key references public.sc_reports (id) on delete cascade,
  tithes         bigint check (tithes >= 0),
  offerings      bigint check (offerings >= 0),
  special        bigint check (special >= 0),
  missions       bigint check (missions >= 0),
  designated     bigint check (designated >= 0),
  banked         bigint check (banked >= 0),
  counted_by     text check (char_length(counted_by) <= 200),
  handed_over_by text check (char_length(handed_over_by) <= 200),
  variance_note  text check (char_length(variance_note) <= 5000),
  verified_at    timestamptz,
  verified_by    uuid references public.profiles (id) on delete set null,
  updated_at     timestamptz not null default now()
);
comment on table public.sc_collections is 'Whole UGX.';
create index sc_collections_verifier on public.sc_collections (verified_by);

-- Read by all who read the report: amounts of money never stand here.
create table public.sc_log (
  id        bigint generated always as identity primary key,
  report_id uuid not null references public.sc_reports (id) on delete cascade,
  action    text not null check (char_length(action) <= 40),
  actor     uuid references public.profiles (id) on delete set null,
  at        timestamptz not null default clock_timestamp(),
  note      text check (char_length(note) <= 5000),
  before    jsonb check (octet_length(before::text) <= 250000),
  after     jsonb check (octet_length(after::text) <= 250000)
);
create index sc_log_report on public.sc_log (report_id, at);
create index sc_log_actor on public.sc_log (actor);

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

create table public.sc_settings (
  id          integer primary key default 1 check (id = 1),
  live_public boolean not null default false
);
insert into public.sc_settings default values;

create table public.sc_highlights (
  id           uuid primary key default gen_random_uuid(),
  label        text not null check (btrim(label) <> '' and char_length(label) <= 200),
  metrics      jsonb not null check (octet_length(metrics::text) <= 10000),
  from_date    date not null,
  to_date      date not null,
  published_at timestamptz not null default now(),
  published_by uuid references public.profiles (id) on delete set null,
  check (to_date >= from_date)
);
create index sc_highlights_newest on public.sc_highlights (published_at desc);

create table public.sc_milestones (
  id          uuid primary key default gen_random_uuid(),
  kind        text not null default 'milestone'
    check (kind in ('launch', 'baptism', 'graduation', 'outreach', 'testimony', 'milestone')),
  title       text not null check (btrim(title) <> '' and char_length(title) <= 300),
  body        text check (char_length(body) <= 10000),
  figure      bigint check (figure >= 0),
  consent     boolean not null default false,
  status      text not null default 'pending' check (status in ('pending', 'published')),
  happened_on date not null default public.church_day(),
  created_by  uuid default auth.uid() references public.profiles (id) on delete set null,
  created_at  timestamptz not null default now()
);
create index sc_milestones_newest on public.sc_milestones (happened_on desc);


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


-- Generated values and guards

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

-- Whoever is named on a unit sees its people: only those who oversee its ministry name its leaders.
create function private.guard_unit_leaders() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1 and old.kind <> all (private.sc_kinds())
    and (new.shepherd_id, new.assistant_id, new.supervisor_id)
      is distinct from (old.shepherd_id, old.assistant_id, old.supervisor_id)
  then
    perform private.refuse();
  end if;
  return new;
end
$$;
create trigger leaders before update on public.sc_units
  for each row execute function private.guard_unit_leaders();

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
create trigger remove before delete on public.sc_reports
  for each row execute function private.guard_top_delete();
create trigger remove before delete on public.sc_people
  for each row execute function private.guard_top_delete();
create trigger remove before delete on public.sc_care
  for each row execute function private.guard_top_delete();
create trigger remove before delete on public.sc_highlights
  for each row execute function private.guard_top_delete();
create trigger remove before delete on public.sc_milestones
  for each row execute function private.guard_top_delete();


-- Row rights

alter table public.sc_staff enable row level security;
grant select on public.sc_staff to authenticated;
create policy read on public.sc_staff for select to authenticated using ((select private.sc_access()));

alter table public.sc_units enable row level security;
grant select, delete on public.sc_units to authenticated;
grant insert (
  kind, name, area, venue, meets, shepherd_id, assistant_id, supervisor_id, parent_id, community_id,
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

-- Drafts are for their author, the unit's own shepherds and top leaders; finance sees services.
alter table public.sc_reports enable row level security;
grant select, delete on public.sc_reports to authenticated;
create policy read on public.sc_reports for select to authenticated
  using ((select private.sc_access()) and (
    created_by = (select auth.uid())
    or kind = 'service' and status <> 'draft' and (select private.sc_is_finance())
    or unit_id in (select private.sc_scope_units()) and (
      status <> 'draft' or (select private.sc_is_top()) or unit_id in (select private.sc_own_units()))));
create policy remove on public.sc_reports for delete to authenticated using (true);

alter table public.sc_attendance enable row level security;
alter table public.sc_log enable row level security;
alter table public.sc_collections enable row level security;
grant select on public.sc_attendance, public.sc_log, public.sc_collections to authenticated;
create policy read on public.sc_attendance for select to authenticated
  using (exists (select from public.sc_reports r where r.id = report_id));
create policy read on public.sc_log for select to authenticated
  using (exists (select from public.sc_reports r where r.id = report_id));
create policy read on public.sc_collections for select to authenticated
  using ((select private.sc_is_finance()));

alter table public.sc_people enable row level security;
grant select, delete on public.sc_people to authenticated;
grant insert (
  unit_id, full_name, phone, gender, category, status, consent, note, baptized, foundation_done
), update (
  unit_id, full_name, phone, gender, category, status, consent, note, baptized, foundation_done, assigned_to
) on public.sc_people to authenticated;
create policy care on public.sc_people for all to authenticated
  using (
    unit_id in (select private.sc_scope_units())
    or assigned_to = (select auth.uid()) and (select private.sc_access()));

alter table public.sc_care enable row level security;
grant select, delete, insert (person_id, kind, note, status, due_on, assigned_to), update (status)
  on public.sc_care to authenticated;
create policy care on public.sc_care for all to authenticated
  using (
    exists (select from public.sc_people p where p.id = person_id)
    and (not confidential or created_by = (select auth.uid()) or (select private.sc_is_top())));

-- What the whole church sees, guests too
alter table public.sc_settings enable row level security;
alter table public.sc_highlights enable row level security;
alter table public.sc_milestones enable row level security;
grant select on public.sc_settings, public.sc_highlights, public.sc_milestones to anon, authenticated;
grant delete on public.sc_highlights, public.sc_milestones to authenticated;
grant insert (kind, title, body, figure, consent) on public.sc_milestones to authenticated;
create policy read on public.sc_settings for select to anon, authenticated using (true);
create policy read on public.sc_highlights for select to anon, authenticated using (true);
create policy remove on public.sc_highlights for delete to authenticated using (true);
create policy read on public.sc_milestones for select to anon, authenticated using (status = 'published');
create policy read_proposed on public.sc_milestones for select to authenticated
  using (created_by = (select auth.uid()) or (select private.sc_is_top()));
create policy add on public.sc_milestones for insert to authenticated
  with check ((select public.is_admin()) or (select public.sc_role()) is not null);
create policy remove on public.sc_milestones for delete to authenticated using (true);


-- Unit PINs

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


-- Reports

-- The author, the unit's shepherd and assistant, and whoever reviews the unit
create function private.sc_has_say(report public.sc_reports) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(report.created_by = auth.uid(), false)
    or report.unit_id in (select private.sc_own_units())
    or public.sc_can_review(report.unit_id)
$$;

-- Numbers within the form's bounds and texts of a fair length; everything else is dropped.
create function private.sc_clean(fields jsonb, longest integer) returns jsonb
language sql immutable set search_path = '' as $$
  select coalesce(jsonb_object_agg(f.key, case jsonb_typeof(f.value)
      when 'number' then to_jsonb(least(greatest(f.value::numeric, 0), 1000000))
      else to_jsonb(left(f.value #>> '{}', longest)) end), '{}')
  from jsonb_each(case when jsonb_typeof(fields) = 'object' then fields else '{}' end) f
  where jsonb_typeof(f.value) in ('number', 'string') and f.value #>> '{}' <> '' and f.key ~ '^[a-z_]{1,40}$'
$$;

-- Unit, date and activity type name the report. A report of a top leader needs no approval.
create function public.sc_save_activity(
  p_unit uuid, p_date date, p_type text, p_start text default null, p_end text default null,
  p_data jsonb default '{}', p_notes jsonb default '{}', p_submit boolean default false,
  p_pin text default null, p_reason text default null
) returns public.sc_reports
language plpgsql security definer set search_path = '' as $$
declare
  unit    public.sc_units;
  old     public.sc_reports;
  saved   public.sc_reports;
  figures jsonb := private.sc_clean(p_data, 300);
  texts   jsonb := private.sc_clean(p_notes, 5000);
  reason  text := nullif(btrim(p_reason), '');
  top     boolean := private.sc_is_top();
  step    text;
begin
  p_submit := coalesce(p_submit, false);
  select * into unit from public.sc_units u
  where u.id = p_unit and u.id in (select private.sc_listed_units());
  if not found then
    perform private.refuse();
  end if;
  if not unit.active then
    raise exception 'the unit no longer meets';
  end if;
  if not private.sc_unlocked(p_unit, p_pin) then
    raise exception 'PIN needed' using hint = 'pin';
  end if;
  if p_type !~ '^[a-z_]{1,40}$' then
    raise exception 'unknown activity type';
  end if;
  if p_date > (now() at time zone 'Etc/GMT-14')::date then  -- no phone on earth is further ahead
    raise exception 'the date is in the future';
  end if;
  if p_submit and not figures ? (case unit.kind
    when 'outreach' then 'people_reached' when 'department' then 'volunteers' else 'attendance' end)
  then
    raise exception 'the required figure is missing';
  end if;

  insert into public.sc_reports (unit_id, kind, activity_type, activity_date, created_by)
  values (p_unit, unit.kind, p_type, p_date, auth.uid())
  on conflict (unit_id, activity_date, activity_type) do nothing
  returning * into saved;
  if saved.id is not null then
    step := case when p_submit then 'submitted' else 'drafted' end;
  else
    select * into old from public.sc_reports r
    where r.unit_id = p_unit and r.activity_date = p_date and r.activity_type = p_type
    for update;
    if not private.sc_has_say(old) then
      raise exception 'someone else has reported this activity';
    end if;
    if old.status = 'approved'
      and not (p_submit and top and old.created_by = auth.uid() and old.reviewed_by is null)
    then
      raise exception 'already approved';
    end if;
    if old.status = 'submitted' and not p_submit then
      raise exception 'already sent';
    end if;
    if p_submit and old.submitted_at is not null and old.status in ('draft', 'returned') and reason is null then
      raise exception 'say what was corrected';
    end if;
    step := case
      when not p_submit then 'edited'
      when old.submitted_at is null then 'submitted'
      when old.status in ('draft', 'returned') then 'resubmitted'
      else 'corrected' end;
  end if;

  update public.sc_reports r set
    start_time = p_start, end_time = p_end, data = figures, notes = texts, updated_at = now(),
    status = case when not p_submit then 'draft' when top then 'approved' else 'submitted' end,
    late = case when p_submit and r.submitted_at is null
      then public.church_day() > p_date + unit.report_within_days else r.late end,
    submitted_at = case when p_submit then coalesce(r.submitted_at, now()) else r.submitted_at end,
    approved_at = case when p_submit and top then now() end,
    reviewed_by = case when p_submit and top then null else r.reviewed_by end
  where r.id = coalesce(saved.id, old.id)
  returning * into saved;
  insert into public.sc_log (report_id, action, actor, note, before, after)
  values (saved.id, step, auth.uid(), reason, old.data || old.notes,
    case when old.id is not null then figures || texts end);
  if saved.status = 'approved' then
    insert into public.sc_log (report_id, action, actor) values (saved.id, 'approved', auth.uid());
  end if;
  return saved;
end
$$;

-- The form saves who came and what was collected after the report itself, which may be approved by then.
create function private.sc_writable(report uuid) returns public.sc_reports
language plpgsql stable security definer set search_path = '' as $$
declare
  found_report public.sc_reports;
begin
  select * into found_report from public.sc_reports r where r.id = report;
  if found_report.id is null or not private.sc_access() or not private.sc_has_say(found_report)
    or found_report.status = 'approved' and found_report.reviewed_by is not null
  then
    perform private.refuse();
  end if;
  return found_report;
end
$$;

create function public.sc_set_attendance(p_report uuid, p_people uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
declare
  report public.sc_reports := private.sc_writable(p_report);
begin
  delete from public.sc_attendance a
  where a.report_id = report.id and a.person_id <> all (coalesce(p_people, '{}'));
  insert into public.sc_attendance (report_id, person_id)
  select report.id, p.id from public.sc_people p where p.id = any (p_people) and p.unit_id = report.unit_id
  on conflict do nothing;
end
$$;

-- Lines that aren't sent stay as they are, an empty text clears one. A change has to be verified anew.
create function public.sc_save_collection(p_report uuid, p jsonb) returns void
language plpgsql security definer set search_path = '' as $$
declare
  report  public.sc_reports := private.sc_writable(p_report);
  amounts constant text[] := array['tithes', 'offerings', 'special', 'missions', 'designated', 'banked'];
  texts   constant text[] := array['counted_by', 'handed_over_by', 'variance_note'];
  lines   jsonb;
  kept    public.sc_collections;
begin
  if report.kind <> 'service' then
    raise exception 'only a service has collections';
  end if;
  select jsonb_object_agg(l.key, nullif(btrim(l.value), '')) into lines
  from jsonb_each_text(p) l where l.key = any (amounts || texts);
  if exists (select from jsonb_each_text(lines) l where l.key = any (amounts) and l.value !~ '^\d{1,15}$') then
    raise exception 'not an amount';
  end if;
  insert into public.sc_collections (report_id) values (report.id) on conflict do nothing;
  select * into kept from public.sc_collections c where c.report_id = report.id for update;
  kept := jsonb_populate_record(kept, coalesce(lines, '{}'));
  update public.sc_collections c set
    tithes = kept.tithes, offerings = kept.offerings, special = kept.special, missions = kept.missions,
    designated = kept.designated, banked = kept.banked, counted_by = kept.counted_by,
    handed_over_by = kept.handed_over_by, variance_note = kept.variance_note,
    verified_at = null, verified_by = null, updated_at = now()
  where c.report_id = report.id;
  insert into public.sc_log (report_id, action, actor) values (report.id, 'collections recorded', auth.uid());
end
$$;

create function public.sc_verify_collection(p_report uuid) returns public.sc_collections
language plpgsql security definer set search_path = '' as $$
declare
  verified public.sc_collections;
begin
  if not private.sc_is_finance() then
    perform private.refuse();
  end if;
  update public.sc_collections c set verified_at = now(), verified_by = auth.uid()
  where c.report_id = p_report
  returning * into strict verified;
  insert into public.sc_log (report_id, action, actor) values (p_report, 'collections verified', auth.uid());
  return verified;
end
$$;

-- Whether the caller began the report or wrote its figures last
create function private.sc_is_own(report public.sc_reports) returns boolean
language sql stable security definer set search_path = '' as $$
  select report.created_by is not distinct from auth.uid() or coalesce((
    select l.actor = auth.uid() from public.sc_log l
    where l.report_id = report.id and l.action in ('drafted', 'edited', 'submitted', 'resubmitted', 'corrected')
    order by l.id desc limit 1), false)
$$;

-- Nobody reviews figures of their own.
create function public.sc_review(p_report uuid, p_approve boolean, p_note text default null)
returns public.sc_reports
language plpgsql security definer set search_path = '' as $$
declare
  report public.sc_reports;
  remark text := nullif(btrim(p_note), '');
begin
  select * into report from public.sc_reports r where r.id = p_report for update;
  if report.id is null or private.sc_is_own(report)
    or not public.sc_can_review(report.unit_id)
  then
    perform private.refuse();
  end if;
  if report.status <> 'submitted' then
    raise exception 'not awaiting approval';
  end if;
  if not p_approve and remark is null then
    raise exception 'a note is needed';
  end if;
  update public.sc_reports r set
    status = case when p_approve then 'approved' else 'returned' end,
    approved_at = case when p_approve then now() end,
    review_note = remark, reviewed_by = auth.uid(), updated_at = now()
  where r.id = report.id
  returning * into report;
  insert into public.sc_log (report_id, action, actor, note) values (report.id, report.status, auth.uid(), remark);
  return report;
end
$$;

create function public.sc_reopen(p_report uuid, p_note text default null) returns public.sc_reports
language plpgsql security definer set search_path = '' as $$
declare
  report public.sc_reports;
begin
  if not private.sc_is_top() then
    perform private.refuse();
  end if;
  update public.sc_reports r set
    status = 'returned', approved_at = null, review_note = nullif(btrim(p_note), ''),
    reviewed_by = auth.uid(), updated_at = now()
  where r.id = p_report and r.status = 'approved'
  returning * into report;
  if not found then
    raise exception 'not approved';
  end if;
  insert into public.sc_log (report_id, action, actor, note)
  values (report.id, 'reopened', auth.uid(), report.review_note);
  return report;
end
$$;

create function public.sc_awaiting() returns table (id uuid)
language sql stable security definer set search_path = '' as $$
  select r.id from public.sc_reports r
  where r.status = 'submitted' and r.unit_id in (select private.sc_reviewed_units()) and not private.sc_is_own(r)
$$;

grant execute on function public.sc_unit_locks, public.sc_set_pin, public.sc_unlock, public.sc_save_activity,
  public.sc_set_attendance, public.sc_save_collection, public.sc_verify_collection, public.sc_review,
  public.sc_reopen, public.sc_awaiting to authenticated;


-- Figures. These three run with the caller's own rights, which narrows them to what the caller may read.

-- A count that is missing or can't be read is 0.
create function private.sc_number(value jsonb) returns numeric
language sql immutable set search_path = '' as $$
  select case when value #>> '{}' ~ '^\d{1,12}(\.\d+)?$' then (value #>> '{}')::numeric else 0 end
$$;
grant execute on function private.sc_number to authenticated;

create function public.sc_dashboard(p_from date, p_to date, p_kind text default null) returns jsonb
language sql stable set search_path = '' as $$
  with units as (
    select * from public.sc_units u
    where u.active and (p_kind is null or u.kind = p_kind) and u.id in (select private.sc_scope_units())
  ), reports as materialized (
    select * from public.sc_reports r where p_kind is null or r.kind = p_kind
  ), approved as (
    select * from reports r where r.status = 'approved'
  ), counted as (
    select * from approved r where r.activity_date between p_from and p_to
  ), due as (
    select u.id, u.kind, u.name,
      max(r.activity_date) as last,
      coalesce(bool_or(r.submitted_at > now() - interval '7 days'), false) as sent
    from units u left join reports r on r.unit_id = u.id and r.submitted_at is not null
    where u.kind in ('oc', 'embral')
    group by u.id, u.kind, u.name
  ), unsent as (
    select r.status
    from public.sc_reports r left join public.sc_units u on u.id = r.unit_id
    where r.status in ('draft', 'returned') and auth.uid() in (r.created_by, u.shepherd_id, u.assistant_id)
  ), money as (
    select c.* from public.sc_collections c join counted r on r.id = c.report_id
  ), came as (
    select a.* from public.sc_attendance a join counted r on r.id = a.report_id
  ), weeks as (
    select week::date as first,
      coalesce(sum(private.sc_number(r.data -> 'attendance')), 0) as attendance,
      coalesce(sum(private.sc_number(r.data -> 'souls')), 0) as souls
    from date_trunc('week', public.church_day()::timestamp) this_week,
      generate_series(this_week - interval '11 weeks', this_week, interval '1 week') week
      left join approved r on r.activity_date >= week::date and r.activity_date < week::date + 7
    group by week
  )
  select jsonb_build_object(
    'totals', (
      select coalesce(jsonb_object_agg(t.key, t.total), '{}')
      from (
        select f.key, sum(private.sc_number(f.value)) as total
        from counted r, jsonb_each(r.data) f
        group by f.key
      ) t
      where t.total > 0),
    'by_kind', (
      select coalesce(jsonb_object_agg(k.kind, jsonb_build_object('attendance', k.total)), '{}')
      from (
        select r.kind, sum(private.sc_number(r.data -> 'attendance')) as total from counted r group by r.kind
      ) k),
    'units', (
      select coalesce(jsonb_object_agg(k.kind, k.total), '{}')
      from (select u.kind, count(*) as total from units u group by u.kind) k),
    'weeks', (
      select jsonb_agg(
        jsonb_build_object('week', w.first, 'attendance', w.attendance, 'souls', w.souls) order by w.first)
      from weeks w),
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
    'unique_people', (select count(distinct person_id) from came),
    'listed_reports', (select count(distinct report_id) from came),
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

create function public.sc_follow_ups() returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'needs_follow_up', (select count(*) from public.sc_people p where p.status in ('new', 'needs_follow_up')),
    'mine', (select count(*) from public.sc_care c where c.status = 'open' and c.assigned_to = auth.uid()))
$$;

create function public.sc_visits(p_people uuid[]) returns table (person_id uuid, times bigint)
language sql stable set search_path = '' as $$
  select a.person_id, count(*) from public.sc_attendance a where a.person_id = any (p_people) group by 1
$$;
grant execute on function public.sc_dashboard, public.sc_follow_ups, public.sc_visits to authenticated;


-- What the church is told

create function private.sc_public_figures(first_day date, last_day date) returns jsonb
language sql stable security definer set search_path = '' as $$
  with counted as (
    select * from public.sc_reports r
    where r.status = 'approved' and r.activity_date between first_day and last_day
  )
  select
    (select jsonb_object_agg(k.key, (select coalesce(sum(private.sc_number(r.data -> k.key)), 0) from counted r))
      from unnest(array['souls', 'baptisms', 'first_time', 'foundation_done', 'volunteers', 'people_reached',
        'attendance', 'new_ocs']) k (key))
    || jsonb_build_object(
      'outreaches', (select count(*) from counted r where r.activity_type in ('outreach', 'campus_outreach')),
      'ocs', (select count(*) from public.sc_units u where u.active and u.kind = 'oc'),
      'campuses', (select count(*) from public.sc_units u where u.active and u.kind = 'embral'),
      'from', first_day,
      'updated', (select max(r.updated_at) from counted r))
$$;

-- While live figures are off, only published ones show.
create function public.sc_public_range(p_from date, p_to date) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if not (select s.live_public from public.sc_settings s) and not private.sc_is_top() then
    raise exception 'live figures are off' using errcode = 'insufficient_privilege';
  end if;
  return private.sc_public_figures(p_from, p_to);
end
$$;

create function public.sc_public_totals(p_period text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select public.sc_public_range(
    date_trunc(
      case when p_period in ('week', 'quarter', 'year') then p_period else 'month' end,
      public.church_day()::timestamp)::date,
    public.church_day())
$$;
grant execute on function public.sc_public_range, public.sc_public_totals to anon, authenticated;

create function public.sc_publish(p_label text, p_from date, p_to date) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.sc_is_top() then
    perform private.refuse();
  end if;
  insert into public.sc_highlights (label, metrics, from_date, to_date, published_by)
  values (btrim(p_label), private.sc_public_figures(p_from, p_to), p_from, p_to, auth.uid());
end
$$;

create function public.sc_set_live_public(p_on boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.sc_is_top() then
    perform private.refuse();
  end if;
  update public.sc_settings s set live_public = p_on where s.id = 1;
end
$$;

-- A testimony needs the consent of the person whose it is.
create function public.sc_publish_milestone(p_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.sc_is_top() then
    perform private.refuse();
  end if;
  update public.sc_milestones m set status = 'published'
  where m.id = p_id and (m.kind <> 'testimony' or m.consent);
  if not found then
    raise exception 'this milestone can''t be published';
  end if;
end
$$;
grant execute on function public.sc_publish, public.sc_set_live_public, public.sc_publish_milestone
  to authenticated;


-- People and leaders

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
grant execute on function public.sc_similar_people, public.sc_directory, public.sc_set_staff to authenticated;

-- What the units report of their gatherings, what was collected there, and who approves it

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
create index sc_reports_sent on public.sc_reports (submitted_at, unit_id);
create index sc_reports_author on public.sc_reports (created_by, submitted_at);
create index sc_reports_reviewer on public.sc_reports (reviewed_by);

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
  after     jsonb check (octet_length(after::text) <= 250000),
  -- Which form wrote it, and in which of its tries
  mark      uuid
);
create index sc_log_report on public.sc_log (report_id, at);
create index sc_log_actor on public.sc_log (actor);

create trigger remove before delete on public.sc_reports
  for each row execute function private.guard_top_delete();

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

alter table public.sc_log enable row level security;
alter table public.sc_collections enable row level security;
grant select on public.sc_log, public.sc_collections to authenticated;
create policy read on public.sc_log for select to authenticated
  using (exists (select from public.sc_reports r where r.id = report_id));
create policy read on public.sc_collections for select to authenticated
  using ((select private.sc_is_finance()));


-- Writing and reviewing

-- The author, the unit's shepherd and assistant, and whoever reviews the unit
create function private.sc_has_say(report public.sc_reports) returns boolean
language sql stable security definer set search_path = '' as $$
  select coalesce(report.created_by = auth.uid(), false)
    or report.unit_id in (select private.sc_own_units())
    or public.sc_can_review(report.unit_id)
$$;

-- Who wrote the figures as they stand, and what they said about it
create function private.sc_last_written(report uuid) returns public.sc_log
language sql stable security definer set search_path = '' as $$
  select l from public.sc_log l
  where l.report_id = report and l.action in ('drafted', 'edited', 'submitted', 'resubmitted', 'corrected')
  order by l.id desc limit 1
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

-- Unit, date and activity type name the report. A report of a top leader needs no approval. `p_seen` is when the report
-- that the caller goes on with was last changed: nobody's words are written over unseen, not even the caller's from
-- another phone. `p_mark` names the form, which may write over what it has stored itself: that answer was lost. The mark's
-- last 12 digits grow with each try, as the first may arrive last. Of two who change it at the same moment the second
-- waits, though its transaction may have begun first: only the clock says what is newer.
create function public.sc_save_activity(
  p_unit uuid, p_date date, p_type text, p_start text default null, p_end text default null,
  p_data jsonb default '{}', p_notes jsonb default '{}', p_submit boolean default false,
  p_pin text default null, p_reason text default null, p_seen timestamptz default null, p_mark uuid default null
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
  last    public.sc_log;
  same    boolean;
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
    last := private.sc_last_written(old.id);
    same := (old.start_time, old.end_time, old.data, old.notes) is not distinct from (p_start, p_end, figures, texts);
    -- Asked again by whoever didn't get the first answer
    if same and (last.actor, last.note) is not distinct from (auth.uid(), reason)
      and (p_submit and old.status in ('submitted', 'approved') or not p_submit and old.status = 'draft')
    then
      return old;
    end if;
    if old.status = 'approved'
      and not (p_submit and top and old.created_by = auth.uid() and old.reviewed_by is null)
    then
      raise exception 'already approved';
    end if;
    if old.status = 'submitted' and not p_submit then
      raise exception 'already sent';
    end if;
    -- With the same figures, somebody else may have listed other people. With the same mark, the author has gone on in
    -- another window.
    if old.updated_at <> p_seen
      and (left(last.mark::text, 24) = left(p_mark::text, 24) and last.mark < p_mark) is not true
      and (not same or last.actor is distinct from auth.uid())
    then
      -- Who reviews the unit may not read its drafts, and names one by this when they decide to write over it.
      raise exception 'changed since' using hint = old.updated_at::text;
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
    start_time = p_start, end_time = p_end, data = figures, notes = texts, updated_at = clock_timestamp(),
    status = case when not p_submit then 'draft' when top then 'approved' else 'submitted' end,
    late = case when p_submit and r.submitted_at is null
      then public.church_day() > p_date + unit.report_within_days else r.late end,
    submitted_at = case when p_submit then coalesce(r.submitted_at, now()) else r.submitted_at end,
    approved_at = case when p_submit and top then now() end,
    reviewed_by = case when p_submit and top then null else r.reviewed_by end
  where r.id = coalesce(saved.id, old.id)
  returning * into saved;
  insert into public.sc_log (report_id, action, actor, note, before, after, mark)
  values (saved.id, step, auth.uid(), reason, old.data || old.notes,
    case when old.id is not null then figures || texts end, p_mark);
  if saved.status = 'approved' then
    insert into public.sc_log (report_id, action, actor) values (saved.id, 'approved', auth.uid());
  end if;
  return saved;
end
$$;

-- The form saves who came and what was collected after the report itself. On a poor network they come late, and the
-- report may be approved by then: for a day it still takes them.
create function private.sc_writable(report uuid) returns public.sc_reports
language plpgsql security definer set search_path = '' as $$
declare
  found_report public.sc_reports;
begin
  select * into found_report from public.sc_reports r where r.id = report for update;
  if found_report.id is null or not private.sc_access() or not private.sc_has_say(found_report)
    or found_report.reviewed_by is not null and found_report.approved_at < now() - interval '1 day'
  then
    perform private.refuse();
  end if;
  return found_report;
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
  old     public.sc_collections;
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
  select * into old from public.sc_collections c where c.report_id = report.id for update;
  kept := jsonb_populate_record(old, coalesce(lines, '{}'));
  if kept is not distinct from old then
    return;
  end if;
  update public.sc_collections c set
    tithes = kept.tithes, offerings = kept.offerings, special = kept.special, missions = kept.missions,
    designated = kept.designated, banked = kept.banked, counted_by = kept.counted_by,
    handed_over_by = kept.handed_over_by, variance_note = kept.variance_note,
    verified_at = null, verified_by = null, updated_at = clock_timestamp()
  where c.report_id = report.id;
  insert into public.sc_log (report_id, action, actor) values (report.id, 'collections recorded', auth.uid());
end
$$;

create function public.sc_verify_collection(p_report uuid, p_seen timestamptz default null)
returns public.sc_collections
language plpgsql security definer set search_path = '' as $$
declare
  verified public.sc_collections;
begin
  if not private.sc_is_finance() then
    perform private.refuse();
  end if;
  update public.sc_collections c set verified_at = now(), verified_by = auth.uid()
  where c.report_id = p_report and c.updated_at = coalesce(p_seen, c.updated_at) and c.verified_at is null
  returning * into verified;
  if not found then
    -- Asked again, or by two at the same moment
    select * into verified from public.sc_collections c where c.report_id = p_report and c.verified_at is not null;
    if not found then
      raise exception 'changed since';
    end if;
    return verified;
  end if;
  insert into public.sc_log (report_id, action, actor) values (p_report, 'collections verified', auth.uid());
  return verified;
end
$$;

-- Whether the caller began the report or wrote its figures last
create function private.sc_is_own(report public.sc_reports) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return coalesce(report.created_by = auth.uid(), false)
    or coalesce((private.sc_last_written(report.id)).actor = auth.uid(), false);
end
$$;

-- Nobody reviews figures of their own, nor any that were changed since `p_seen`.
create function public.sc_review(
  p_report uuid, p_approve boolean, p_note text default null, p_seen timestamptz default null
) returns public.sc_reports
language plpgsql security definer set search_path = '' as $$
declare
  report public.sc_reports;
  remark text := nullif(btrim(p_note), '');
  answer text := case when p_approve then 'approved' else 'returned' end;
begin
  select * into report from public.sc_reports r where r.id = p_report for update;
  if report.id is null or private.sc_is_own(report)
    or not public.sc_can_review(report.unit_id)
  then
    perform private.refuse();
  end if;
  -- Asked again by whoever didn't get the first answer
  if (report.status, report.reviewed_by, report.review_note) is not distinct from (answer, auth.uid(), remark) then
    return report;
  end if;
  if report.status <> 'submitted' then
    raise exception 'not awaiting approval';
  end if;
  if report.updated_at <> p_seen then
    raise exception 'changed since';
  end if;
  if not p_approve and remark is null then
    raise exception 'a note is needed';
  end if;
  update public.sc_reports r set
    status = answer,
    approved_at = case when p_approve then now() end,
    review_note = remark, reviewed_by = auth.uid(), updated_at = clock_timestamp()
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
    reviewed_by = auth.uid(), updated_at = clock_timestamp()
  where r.id = p_report and r.status = 'approved'
  returning * into report;
  if not found then
    select * into report from public.sc_reports r
    where r.id = p_report and r.status = 'returned' and r.reviewed_by = auth.uid();
    if not found then
      raise exception 'not approved';
    end if;
    return report;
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

grant execute on function public.sc_save_activity, public.sc_save_collection, public.sc_verify_collection,
  public.sc_review, public.sc_reopen, public.sc_awaiting to authenticated;

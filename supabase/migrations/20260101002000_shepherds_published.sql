-- What the church is told of its home groups and ministries: figures and milestones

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
create index sc_highlights_publisher on public.sc_highlights (published_by);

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
create index sc_milestones_author on public.sc_milestones (created_by);

create trigger remove before delete on public.sc_highlights
  for each row execute function private.guard_top_delete();
create trigger remove before delete on public.sc_milestones
  for each row execute function private.guard_top_delete();

-- What the whole church sees, guests too
alter table public.sc_settings enable row level security;
alter table public.sc_highlights enable row level security;
alter table public.sc_milestones enable row level security;
grant select on public.sc_settings, public.sc_highlights, public.sc_milestones to anon, authenticated;
grant delete on public.sc_highlights, public.sc_milestones to authenticated;
grant insert (id, kind, title, body, figure, consent) on public.sc_milestones to authenticated;
create policy read on public.sc_settings for select to anon, authenticated using (true);
create policy read on public.sc_highlights for select to anon, authenticated using (true);
create policy remove on public.sc_highlights for delete to authenticated using (true);
create policy read on public.sc_milestones for select to anon, authenticated using (status = 'published');
create policy read_proposed on public.sc_milestones for select to authenticated
  using (created_by = (select auth.uid()) or (select private.sc_is_top()));
create policy add on public.sc_milestones for insert to authenticated
  with check ((select public.is_admin()) or (select public.sc_role()) is not null);
create policy remove on public.sc_milestones for delete to authenticated using (true);

create function private.sc_public_figures(first_day date, last_day date) returns jsonb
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

create function public.sc_publish(p_label text, p_from date, p_to date, p_id uuid default null) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.sc_is_top() then
    perform private.refuse();
  end if;
  insert into public.sc_highlights (id, label, metrics, from_date, to_date, published_by)
  values (coalesce(p_id, gen_random_uuid()), btrim(p_label), private.sc_public_figures(p_from, p_to),
    p_from, p_to, auth.uid());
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

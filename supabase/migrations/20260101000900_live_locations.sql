-- Live locations: seen by whoever may read a message of the sharer that names the share, until one blocks the other

create table public.live_locations (
  id         uuid primary key default gen_random_uuid(),
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  lat        double precision not null check (lat between -90 and 90),
  lng        double precision not null check (lng between -180 and 180),
  accuracy   double precision,
  ends_at    timestamptz not null,
  updated_at timestamptz not null default now(),
  stopped_at timestamptz,
  created_at timestamptz not null default now(),
  check (ends_at <= created_at + interval '9 hours')
);
comment on column public.live_locations.ends_at is 'At most 8 hours on; the ninth is for clocks that go wrong.';
create index live_locations_user on public.live_locations (user_id);
create trigger a_guard before insert on public.live_locations
  for each row execute function private.guard_writer('10');

create function private.sees_live(live uuid, owner uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return owner = auth.uid() or not private.blocked(owner) and (
    exists (
      select from public.direct_messages m
      where m.live_id = live and m.sender = owner and m.recipient = auth.uid())
    or exists (
      select from public.chat_group_messages m join public.chat_group_members me using (group_id)
      where m.live_id = live and m.sender = owner and me.user_id = auth.uid())
    or exists (select from public.messages m where m.live_id = live and m.user_id = owner));
end
$$;
grant execute on function private.sees_live to authenticated;

-- A share that has ended never moves again. A repeated stop is no error: its first answer may have been lost.
create function private.guard_live() returns trigger
language plpgsql set search_path = '' as $$
begin
  if old.stopped_at is not null and new.stopped_at is distinct from old.stopped_at then
    return old;
  end if;
  if old.stopped_at is not null or old.ends_at <= now() and new.stopped_at is null then
    raise exception 'this share has ended';
  end if;
  return new;
end
$$;
create trigger guard before update on public.live_locations
  for each row execute function private.guard_live();

alter table public.live_locations enable row level security;
grant select, insert (lat, lng, accuracy, ends_at), update (lat, lng, accuracy, updated_at, stopped_at)
  on public.live_locations to authenticated;
create policy read on public.live_locations for select to authenticated
  using (private.sees_live(id, user_id));
create policy add on public.live_locations for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy change on public.live_locations for update to authenticated
  using (private.sees_live(id, user_id)) with check (user_id = (select auth.uid()));

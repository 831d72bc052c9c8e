-- Events of a single member, for those who follow or have talked with them

create table public.person_events (
  id         uuid primary key default gen_random_uuid(),
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  title      text not null check (btrim(title) <> '' and char_length(title) <= 80),
  place      text check (char_length(place) <= 120),
  details    text check (char_length(details) <= 600),
  starts_at  timestamptz not null,
  created_at timestamptz not null default now()
);
create index person_events_start on public.person_events (starts_at);
create index person_events_user on public.person_events (user_id, created_at);

create function private.people_i_know() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select known.id
  from (
    select f.following as id from public.follows f where f.follower = auth.uid()
    union
    select private.my_partners()
  ) known
  where known.id not in (select private.blocked_with(auth.uid()))
$$;
grant execute on function private.people_i_know to authenticated;

create trigger guard before insert on public.person_events
  for each row execute function private.guard_writer();
create trigger remove before delete on public.person_events
  for each row execute function private.guard_delete('user_id');

alter table public.person_events enable row level security;
grant select, delete, insert (id, title, place, details, starts_at) on public.person_events to authenticated;
create policy read on public.person_events for select to authenticated
  using (user_id = (select auth.uid()) or user_id in (select private.people_i_know()));
create policy add on public.person_events for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy remove on public.person_events for delete to authenticated
  using (user_id = (select auth.uid()) or user_id in (select private.people_i_know()));

-- Calls, meetings and lives. The server function "meeting" alone writes these tables: it also opens the rooms.

create table public.calls (
  id          uuid primary key default gen_random_uuid(),
  caller      uuid not null references public.profiles (id) on delete cascade,
  callee      uuid not null references public.profiles (id) on delete cascade,
  status      text not null default 'ringing'
    check (status in ('ringing', 'answered', 'declined', 'ended', 'missed')),
  video       boolean not null default false,
  created_at  timestamptz not null default now(),
  ringing_at  timestamptz,
  answered_at timestamptz,
  ended_at    timestamptz,
  check (caller <> callee)
);
create index calls_ringing on public.calls (callee, created_at desc) where status = 'ringing';
create index calls_caller on public.calls (caller, created_at desc);

alter table public.calls enable row level security;
grant select on public.calls to authenticated;
create policy read on public.calls for select to authenticated
  using ((select auth.uid()) in (caller, callee));


create table public.meetings (
  id            uuid primary key default gen_random_uuid(),
  kind          text not null default 'meeting' check (kind in ('meeting', 'live')),
  title         text not null check (char_length(title) between 1 and 80),
  description   text check (char_length(description) <= 500),
  host_id       uuid not null references public.profiles (id) on delete cascade,
  host_name     text not null check (char_length(host_name) <= 60),
  scheduled_for timestamptz,
  started_at    timestamptz,
  ended_at      timestamptz,
  invite_all    boolean not null default true,
  created_at    timestamptz not null default now()
);
create index meetings_running on public.meetings (kind, started_at desc) where ended_at is null;
create index meetings_upcoming on public.meetings (scheduled_for) where ended_at is null and started_at is null;
create index meetings_host on public.meetings (host_id);

create table public.meeting_invites (
  meeting_id uuid not null references public.meetings (id) on delete cascade,
  user_id    uuid not null references public.profiles (id) on delete cascade,
  invited_by uuid references public.profiles (id) on delete set null,
  created_at timestamptz not null default now(),
  primary key (meeting_id, user_id)
);
create index meeting_invites_user on public.meeting_invites (user_id);

-- Whoever was removed stays out; guests of the join page have an identity but no account.
create table public.meeting_removed (
  meeting_id uuid not null references public.meetings (id) on delete cascade,
  identity   text not null,
  primary key (meeting_id, identity)
);

create function private.my_invitations() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select i.meeting_id from public.meeting_invites i where i.user_id = auth.uid()
$$;
grant execute on function private.my_invitations to authenticated;

alter table public.meetings enable row level security;
alter table public.meeting_invites enable row level security;
alter table public.meeting_removed enable row level security;
grant select on public.meetings to authenticated;
create policy read on public.meetings for select to authenticated
  using (
    invite_all
    or host_id = (select auth.uid())
    or (select public.is_admin())
    or id in (select private.my_invitations()));

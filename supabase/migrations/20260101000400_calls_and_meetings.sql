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
  answered_on uuid,  -- the phone that answered, or its own call to the other: a member's others can't take this one from it
  ended_at    timestamptz,
  check (caller <> callee)
);
create index calls_ringing on public.calls (callee, created_at desc) where status = 'ringing';
create index calls_caller on public.calls (caller, created_at desc);

alter table public.calls enable row level security;
grant select on public.calls to authenticated;
create policy read on public.calls for select to authenticated
  using ((select auth.uid()) in (caller, callee));

-- What two members do at the same moment about calls between them happens one after the other.
create function private.in_turn(one uuid, other uuid) returns void
language sql set search_path = '' as $$
  select pg_advisory_xact_lock(hashtextextended(least(one, other)::text || greatest(one, other), 0))
$$;

-- Rings a member; for the server function alone. The phone names each call, so that a request that is repeated because its
-- answer was lost finds its own again, also when that is over; whoever rings somebody who is ringing them has answered.
-- Without a name, as earlier versions of the app ask, the same call of a moment ago is meant. `fresh` says that the other
-- is still to be told. Null for two members of whom one has blocked the other.
create function public.ring(caller uuid, callee uuid, with_video boolean, id uuid default null) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  found public.calls;
begin
  perform private.in_turn(caller, callee);
  if public.blocked_between(caller, callee) then
    return null;
  end if;
  select c.* into found from public.calls c
  where c.id = ring.id and c.caller = ring.caller
    or c.caller = ring.callee and c.callee = ring.caller and c.created_at > now() - interval '60 seconds'
      and (c.status = 'ringing' or c.answered_on = ring.id or ring.id is null and c.status = 'answered')
    or ring.id is null and c.caller = ring.caller and c.callee = ring.callee and c.video = with_video
      and c.created_at > now() - interval '40 seconds' and c.status in ('ringing', 'answered')
  order by c.caller = ring.caller desc, c.created_at desc limit 1;
  if found.id is not null then
    if found.status = 'ringing' and found.callee = ring.caller then
      update public.calls c set status = 'answered', answered_at = now(), answered_on = ring.id
      where c.id = found.id returning c.* into found;
    end if;
    return jsonb_build_object('call', to_jsonb(found), 'fresh', false);
  end if;
  update public.calls c set status = 'missed', ended_at = now()
  where c.status = 'ringing' and c.caller = ring.caller and c.callee = ring.callee;
  insert into public.calls (id, caller, callee, video)
  values (coalesce(ring.id, gen_random_uuid()), ring.caller, ring.callee, with_video)
  returning * into found;
  return jsonb_build_object('call', to_jsonb(found), 'fresh', true);
end
$$;
comment on function public.ring is 'May be null.';

-- For whoever hangs up before their phone knows whether it rings: the request for that may come later than this one, and
-- finds its call over. A call from the other side that it has answered rings again.
create function public.unring(id uuid, caller uuid, callee uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.in_turn(caller, callee);
  insert into public.calls (id, caller, callee, status, ended_at)
  select unring.id, unring.caller, p.id, 'missed', now()
  from public.profiles p where p.id = unring.callee and p.id <> unring.caller
  on conflict do nothing;
  update public.calls c set status = 'ringing', answered_at = null, answered_on = null
  where c.caller = unring.callee and c.callee = unring.caller and c.status = 'answered' and c.answered_on = unring.id;
end
$$;

-- Lets the phones of the member ring who is called, as `private.tell` does, as long as a call rings.
create function public.call_news(call uuid) returns jsonb
language sql security definer set search_path = '' as $$
  select private.tell(
    case when c.video then 'video_call' else 'voice_call' end,
    jsonb_build_object('id', c.id, 'name', p.name), array[c.callee], c.caller, '1 minute')
  from public.calls c join public.profiles p on p.id = c.caller
  where c.id = call
$$;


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

-- Makes a meeting or live, which begins once its host is in; for the server function alone. A request that is repeated
-- because its answer was lost finds what it has made: a second one would tell everybody twice and part them. `fresh` says
-- that the others are still to be told of a plan. `people` are those whom the host is about to invite.
create function public.make_meeting(
  kind text, title text, host uuid, host_name text,
  description text default null, planned timestamptz default null, invite_all boolean default true,
  people uuid[] default '{}'
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  found public.meetings;
begin
  -- Of two requests at the same moment the second waits here.
  perform pg_advisory_xact_lock(hashtextextended(host::text, 0));
  select m.* into found from public.meetings m, lateral (
    select array(select i.user_id from public.meeting_invites i where i.meeting_id = m.id and i.invited_by = host) as ids
  ) invited
  where m.host_id = host and m.kind = make_meeting.kind and m.title = make_meeting.title
    and m.scheduled_for is not distinct from planned
    and m.description is not distinct from make_meeting.description and m.invite_all = make_meeting.invite_all
    -- Who is missing can still be invited, but nobody's invitation is taken back.
    and (m.invite_all or invited.ids <@ people)
    and m.ended_at is null
    -- A plan can wait until the network is back.
    and m.created_at > now() - case when planned is null then interval '2 minutes' else interval '1 hour' end
  order by cardinality(invited.ids) desc limit 1;
  if found.id is not null then
    return jsonb_build_object('meeting', to_jsonb(found), 'fresh', false);
  end if;
  insert into public.meetings (
    kind, title, description, host_id, host_name, scheduled_for, invite_all)
  values (
    make_meeting.kind, make_meeting.title, make_meeting.description, host, make_meeting.host_name,
    planned, make_meeting.invite_all)
  returning * into found;
  return jsonb_build_object('meeting', to_jsonb(found), 'fresh', true);
end
$$;

create table public.meeting_invites (
  meeting_id uuid not null references public.meetings (id) on delete cascade,
  user_id    uuid not null references public.profiles (id) on delete cascade,
  invited_by uuid references public.profiles (id) on delete set null,
  told_at    timestamptz not null default now(),
  primary key (meeting_id, user_id)
);
create index meeting_invites_user on public.meeting_invites (user_id);
create index meeting_invites_inviter on public.meeting_invites (invited_by);

-- Whoever was removed stays out; guests of the join page have an identity but no account.
create table public.meeting_removed (
  meeting_id uuid not null references public.meetings (id) on delete cascade,
  identity   text not null,
  primary key (meeting_id, identity)
);

create function private.my_invitations() returns setof uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
    select i.meeting_id from public.meeting_invites i where i.user_id = auth.uid();
end
$$;
grant execute on function private.my_invitations to authenticated;

alter table public.meetings enable row level security;
alter table public.meeting_invites enable row level security;
alter table public.meeting_removed enable row level security;
grant select on public.meetings to authenticated;
-- A live is its host's own, like a post: who was blocked neither finds it nor writes to it. A meeting is everybody's.
create policy read on public.meetings for select to authenticated
  using (
    host_id = (select auth.uid())
    or (select public.is_admin())
    or (invite_all or id in (select private.my_invitations())) and (kind = 'meeting' or not private.blocked(host_id)));

-- What a member is in a meeting or live: its host, a church leader, a member, or null for somebody who may not come in
create function public.meeting_role(meeting uuid, member uuid) returns text
language sql stable security definer set search_path = '' as $$
  select case
    when exists (
      select from public.meeting_removed r where r.meeting_id = m.id and r.identity = member::text) then null
    when m.host_id = member then 'host'
    when p.is_admin and not p.banned then 'leader'
    when m.kind = 'live' and public.blocked_between(m.host_id, member) then null
    when m.invite_all or exists (
      select from public.meeting_invites i where i.meeting_id = m.id and i.user_id = member) then 'member'
  end
  from public.meetings m join public.profiles p on p.id = member
  where m.id = meeting
$$;
comment on function public.meeting_role is 'May be null.';

-- Puts people on a meeting's list. Answers how many were `invited`, and who of them is `fresh` there: they are still to be
-- told. Asked `again`, so is who was told long enough ago that it is no repeat after a lost answer. Nobody learns from the
-- number who has blocked them.
create function public.invite_to_meeting(
  meeting uuid, inviter uuid, people uuid[], again boolean default false
) returns jsonb
language sql volatile security definer set search_path = '' as $$
  with invited as (
    select p.id from public.profiles p where p.id = any (people) and p.id <> inviter
  ), added as (
    insert into public.meeting_invites as known (meeting_id, user_id, invited_by)
    select meeting, i.id, inviter from invited i where not public.blocked_between(i.id, inviter)
    on conflict (meeting_id, user_id) do update set told_at = now()
      where again and known.told_at < now() - interval '2 minutes'
    returning user_id
  ), forgiven as (
    delete from public.meeting_removed r using invited i
    where r.meeting_id = meeting and r.identity = i.id::text
      and public.meeting_role(meeting, inviter) in ('host', 'leader')
    returning i.id
  )
  select jsonb_build_object(
    'invited', (select count(*) from invited),
    'fresh', array(select a.user_id from added a union select f.id from forgiven f))
$$;

-- Tells everybody whom a meeting concerns, or some of them, as `private.tell` does.
create function public.meeting_news(meeting uuid, about text, teller uuid, people uuid[] default null) returns jsonb
language sql security definer set search_path = '' as $$
  select private.tell(
    about,
    jsonb_build_object(
      'id', m.id, 'title', m.title, 'host', m.host_name, 'started', m.started_at,
      'name', (select p.name from public.profiles p where p.id = teller),
      'when', to_char(m.scheduled_for at time zone c.time_zone, 'FMDay FMDD FMMonth, FMHH12:MI AM')
        || ' (' || translate(regexp_replace(c.time_zone, '.*/', ''), '_', ' ') || ' time)'),
    array(
      select p.id from public.profiles p
      where p.id not in (select private.blocked_with(teller))
        and (people is null or p.id = any (people))
        and (m.invite_all or p.id = m.host_id or p.id in (
          select i.user_id from public.meeting_invites i where i.meeting_id = m.id))),
    teller)
  from public.meetings m, private.church c
  where m.id = meeting
$$;

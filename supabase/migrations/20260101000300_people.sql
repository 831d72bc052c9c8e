-- Who has blocked whom, who follows whom, who was here when


-- Blocks: nobody learns that they are blocked

create table public.blocks (
  blocker    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  blocked    uuid not null references public.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  primary key (blocker, blocked),
  check (blocker <> blocked)
);
create index blocks_blocked on public.blocks (blocked);

alter table public.blocks enable row level security;
grant select, delete, insert (blocker, blocked) on public.blocks to authenticated;
create policy own on public.blocks for all to authenticated
  using (blocker = (select auth.uid())) with check (blocker = (select auth.uid()));

-- For the server functions: a member who asked this about others could find out who blocked them.
create function public.blocked_between(a uuid, b uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.blocks x
    where (x.blocker = a and x.blocked = b) or (x.blocker = b and x.blocked = a))
$$;

-- Everybody whom a member has blocked or is blocked by, for a look at many people
create function private.blocked_with(member uuid) returns setof uuid
language sql stable security definer set search_path = '' as $$
  select b.blocked from public.blocks b where b.blocker = member
  union all
  select b.blocker from public.blocks b where b.blocked = member
$$;

-- Either way between the caller and somebody else
create function private.blocked(other uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select public.blocked_between(auth.uid(), other)
$$;
grant execute on function private.blocked to authenticated;


-- Follows

create table public.follows (
  follower   uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  following  uuid not null references public.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  primary key (follower, following)
);
create index follows_following on public.follows (following, created_at desc);
create trigger a_guard before insert on public.follows
  for each row execute function private.guard_writer();

alter table public.follows enable row level security;
grant select, delete, insert (following) on public.follows to authenticated;
create policy read on public.follows for select to authenticated using (true);
create policy add on public.follows for insert to authenticated
  with check (follower = (select auth.uid()) and not private.blocked(following));
create policy remove on public.follows for delete to authenticated
  using (follower = (select auth.uid()));

create function private.follows(a uuid, b uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.follows f where f.follower = a and f.following = b)
$$;

-- Whose posts and stories the caller doesn't see: blocked either way, or private and not followed.
-- Row rights ask for this list once a query instead of asking about each row's author.
create function private.hidden_people() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select hidden.id
  from (
    select private.blocked_with(auth.uid()) as id
    union all
    select p.id from public.profiles p
    where p.is_private and p.id <> (select auth.uid())
      and not exists (select from public.follows f where f.follower = auth.uid() and f.following = p.id)
  ) hidden
  where not public.is_admin()
$$;
grant execute on function private.hidden_people to authenticated;


-- Last seen

create table private.member_seen (
  user_id      uuid primary key references public.profiles (id) on delete cascade,
  last_seen_at timestamptz not null
);

create function public.touch_seen() returns void
language sql security definer set search_path = '' as $$
  insert into private.member_seen (user_id, last_seen_at)
  select p.id, now() from public.profiles p where p.id = auth.uid()
  on conflict (user_id) do update set last_seen_at = excluded.last_seen_at
$$;
grant execute on function public.touch_seen to authenticated;

-- Silent where one has blocked the other: phones take a member without an answer for away.
create function public.last_seen(ids uuid[]) returns table (id uuid, last_seen_at timestamptz)
language sql stable security definer set search_path = '' as $$
  select s.user_id, s.last_seen_at from private.member_seen s
  where s.user_id = any (ids) and not private.blocked(s.user_id)
$$;
grant execute on function public.last_seen to authenticated;


-- Whom a mention means: a username, else a name written as one word, else a first name.
-- Several people of that name are nobody, so that a tap never opens the wrong one.
create function public.find_member(tag text) returns uuid
language sql stable security definer set search_path = '' as $$
  with wanted as (
    select lower(regexp_replace(left(tag, 30), '[^A-Za-z0-9_.]', '', 'g')) as word
  ), hits as (
    select p.id, case
      when p.username = w.word then 1
      when lower(regexp_replace(p.name, '[^A-Za-z0-9_.]', '', 'g')) = w.word then 2
      when lower(regexp_replace(split_part(btrim(p.name), ' ', 1), '[^A-Za-z0-9_.]', '', 'g')) = w.word then 3
    end as rank
    from public.profiles p, wanted w
    where w.word <> ''
  ), best as (
    select h.id from hits h where h.rank = (select min(rank) from hits)
  )
  select case when count(*) = 1 then (array_agg(b.id))[1] end from best b
$$;
comment on function public.find_member is 'May be null.';
grant execute on function public.find_member to authenticated;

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
-- What is asked about one row after another stands in plpgsql, which keeps its plan.
create function public.blocked_between(a uuid, b uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select from public.blocks x where x.blocker = a and x.blocked = b)
    or exists (select from public.blocks x where x.blocker = b and x.blocked = a);
end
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
language plpgsql stable security definer set search_path = '' as $$
begin
  return public.blocked_between(auth.uid(), other);
end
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
-- Asked about each author in turn: a list of all private members would grow with the church.
create function private.hides(author uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
declare
  me uuid := auth.uid();
begin
  return (public.blocked_between(me, author)
      or author <> me and exists (select from public.profiles p where p.id = author and p.is_private)
        and not exists (select from public.follows f where f.follower = me and f.following = author))
    and not public.is_admin();
end
$$;
grant execute on function private.hides to authenticated;


-- Who is here, and who was when

create table private.member_seen (
  user_id      uuid primary key references public.profiles (id) on delete cascade,
  last_seen_at timestamptz not null
);
create index member_seen_newest on private.member_seen (last_seen_at);

-- Phones on which nobody is signed in. Each writes to the place on which its key falls: strangers can't fill the table.
create unlogged table private.guest_seen (
  place        integer primary key,
  last_seen_at timestamptz not null
);
create index guest_seen_newest on private.guest_seen (last_seen_at);

-- Whoever was seen later than this counts as being here.
create function private.here_since() returns timestamptz
language sql stable set search_path = '' as $$ select now() - interval '90 seconds' $$;

-- How many are here, as it was last counted
create unlogged table private.here (
  one        boolean primary key default true check (one),
  people     integer not null,
  counted_at timestamptz not null
);

-- The more are here, the longer a count holds: counting costs the same, however many phones ask.
create function private.count_here() returns integer
language plpgsql security definer set search_path = '' as $$
declare
  counted integer;
begin
  select h.people into counted from private.here h
  where h.counted_at > now() - h.people * interval '1 millisecond';
  if not found then
    counted := (select count(*) from private.member_seen s where s.last_seen_at > private.here_since())
      + (select count(*) from private.guest_seen s where s.last_seen_at > private.here_since());
    insert into private.here (people, counted_at) values (counted, now())
    on conflict (one) do update set people = excluded.people, counted_at = excluded.counted_at;
  end if;
  return counted;
end
$$;

-- Every phone that shows the app calls this each minute, and learns how many are here. Who it is, its session says;
-- `guest` is the key of a phone on which nobody is signed in.
create function public.touch_seen(guest text default null) returns integer
language plpgsql security definer set search_path = '' as $$
begin
  -- Nobody waits for the disk: a sign of life that a crash loses is no loss.
  perform set_config('synchronous_commit', 'off', true);
  if auth.uid() is null then
    insert into private.guest_seen (place, last_seen_at) values (hashtext(guest) & 32767, now())
    on conflict (place) do update set last_seen_at = excluded.last_seen_at;
  else
    insert into private.member_seen (user_id, last_seen_at)
    select p.id, now() from public.profiles p where p.id = auth.uid()
    on conflict (user_id) do update set last_seen_at = excluded.last_seen_at;
    delete from private.guest_seen g where g.place = hashtext(guest) & 32767;
  end if;
  return private.count_here();
end
$$;
grant execute on function public.touch_seen to anon, authenticated;

-- Silent where one has blocked the other: phones take a member without an answer for away.
create function public.last_seen(ids uuid[]) returns table (id uuid, last_seen_at timestamptz, online boolean)
language sql stable security definer set search_path = '' as $$
  select s.user_id, s.last_seen_at, s.last_seen_at > private.here_since()
  from private.member_seen s
  where s.user_id = any (ids) and s.user_id not in (select private.blocked_with(auth.uid()))
$$;
grant execute on function public.last_seen to authenticated;

-- The first hundred of the members who are here, each with how many there are
create function public.online_people() returns table (
  id uuid, name text, avatar_path text, is_verified boolean, members integer, guests integer)
language sql stable security definer set search_path = '' as $$
  select p.id, p.name, p.avatar_path, p.is_verified, (count(*) over ())::integer,
    (select count(*) from private.guest_seen g where g.last_seen_at > private.here_since())::integer
  from private.member_seen s join public.profiles p on p.id = s.user_id
  where s.last_seen_at > private.here_since() and p.id not in (select private.blocked_with(auth.uid()))
  order by p.is_verified desc, lower(p.name), p.id
  limit 100
$$;
comment on function public.online_people is 'May be null: avatar_path.';
grant execute on function public.online_people to authenticated;


-- Finding members

create function public.newest_members() returns table (
  id uuid, name text, username text, avatar_path text, is_verified boolean, role_title text, bio text, following boolean
)
language sql stable security definer set search_path = '' as $$
  select p.id, p.name, p.username, p.avatar_path, p.is_verified, p.role_title, p.bio, private.follows(auth.uid(), p.id)
  from public.profiles p
  where p.id <> auth.uid()
  order by p.created_at desc
  limit 200
$$;
comment on function public.newest_members is 'May be null: username, avatar_path, role_title, bio.';

-- By parts of their name or username, in any order: first whose name begins so, then whose words do, then the others.
-- One or two letters are looked for at the beginning of words only. Nothing typed finds the first members by name.
create function public.member_search(q text) returns table (
  id uuid, name text, username text, avatar_path text, is_verified boolean, role_title text, bio text, following boolean
)
language plpgsql stable security definer set search_path = '' as $$
declare
  most  constant integer := 50;
  typed constant text := ' ' || btrim(private.plain(left(q, 60)));
  parts constant text[] := array(
    select case when char_length(part) < 3 then '% ' else '%' end || regexp_replace(part, '([%_\\])', '\\\1', 'g') || '%'
    from regexp_split_to_table(typed, '\s+') part
    where part ~ '[^[:punct:]]'
    order by char_length(part) desc);
begin
  -- Signs that names are searched without leave nothing: that is nobody's name.
  if typed = ' ' and btrim(q) <> '' then
    return;
  end if;
  return query
    with first as (
      select * from public.profiles p
      where p.words >= typed and p.words < typed || chr(1114111)
      order by p.words
      limit most
    ), others as (
      -- The two longest parts are looked up in the index, which can't take a list of them.
      select * from public.profiles p
      where (select count(*) from first) < most
        and p.words like parts[1] and p.words like coalesce(parts[2], parts[1]) and p.words like all (parts)
        and not starts_with(p.words, typed)
      limit 500
    )
    select p.id, p.name, p.username, p.avatar_path, p.is_verified, p.role_title, p.bio,
      private.follows(auth.uid(), p.id)
    from (table first union all table others) p
    order by starts_with(p.words, typed) desc, strpos(p.words, typed) > 0 desc, p.words
    limit most;
end
$$;
comment on function public.member_search is 'May be null: username, avatar_path, role_title, bio.';
grant execute on function public.newest_members, public.member_search to authenticated;

-- A name as a mention writes it
create function private.tag(name text) returns text
language sql immutable set search_path = '' as $$
  select lower(regexp_replace(name, '[^A-Za-z0-9_.]', '', 'g'))
$$;
grant execute on function private.tag to authenticated, service_role;
create index profiles_tag on public.profiles (private.tag(name));
create index profiles_first_tag on public.profiles (private.tag(split_part(btrim(name), ' ', 1)));

-- Whom a mention means: a username, else a name written as one word, else a first name.
-- Several people of that name are nobody, so that a tap never opens the wrong one.
create function public.find_member(tag text) returns uuid
language sql stable security definer set search_path = '' as $$
  with wanted as (
    select nullif(private.tag(left(find_member.tag, 30)), '') as word
  ), hits as (
    select 1 as rank, p.id from public.profiles p, wanted w where lower(p.username) = w.word
    union all
    (select 2, p.id from public.profiles p, wanted w where private.tag(p.name) = w.word limit 2)
    union all
    (select 3, p.id from public.profiles p, wanted w
    where private.tag(split_part(btrim(p.name), ' ', 1)) = w.word limit 2)
  ), best as (
    select h.id from hits h where h.rank = (select min(rank) from hits)
  )
  select case when count(*) = 1 then (array_agg(b.id))[1] end from best b
$$;
comment on function public.find_member is 'May be null.';
grant execute on function public.find_member to authenticated;

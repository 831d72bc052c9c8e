-- Events, announcements, home groups, prayer, attendance, birthdays, serving, problem reports


-- Events of the church; one without a date is a standing gathering

create table public.events (
  id         uuid primary key default gen_random_uuid(),
  title      text not null check (char_length(title) <= 200),
  date       date,
  start_time time,
  end_time   time,
  place      text check (char_length(place) <= 200),
  area       text check (char_length(area) <= 200),
  note       text check (char_length(note) <= 4000),
  time_label text check (char_length(time_label) <= 200)
);

create trigger remove before delete on public.events
  for each row execute function private.guard_delete();

alter table public.events enable row level security;
grant select on public.events to anon, authenticated;
grant insert, delete on public.events to authenticated;
create policy read on public.events for select to anon, authenticated using (true);
create policy add on public.events for insert to authenticated with check ((select public.is_admin()));
create policy remove on public.events for delete to authenticated using (true);


-- Announcements. The server function "meeting" adds those of meetings, the trigger below new members.

create table public.updates (
  id         bigint generated always as identity primary key,
  kind       text not null check (kind in ('announcement', 'meeting_started', 'meeting_ended', 'new_member')),
  title      text not null check (char_length(title) <= 120),
  body       text check (char_length(body) <= 1000),
  author     uuid default auth.uid() references public.profiles (id) on delete set null,
  ref        text check (char_length(ref) <= 60),
  created_at timestamptz not null default now()
);
comment on column public.updates.ref is 'The meeting''s id, or the new member''s; an announcement has one of its own.';
create index updates_newest on public.updates (created_at desc);
create index updates_author on public.updates (author);
create unique index updates_new_member on public.updates (ref) where kind = 'new_member';
create unique index updates_announcement on public.updates (ref) where kind = 'announcement';

create trigger remove before delete on public.updates
  for each row execute function private.guard_delete();

alter table public.updates enable row level security;
grant select on public.updates to anon, authenticated;
grant delete, insert (kind, title, body, ref) on public.updates to authenticated;
-- News of a meeting carry its id, which is all that a guest needs to come in, and news of new members name everybody
-- who ever joined: neither is for strangers.
create policy read on public.updates for select to authenticated using (true);
create policy read_signed_out on public.updates for select to anon using (kind = 'announcement');
create policy add on public.updates for insert to authenticated
  with check (kind = 'announcement' and (select public.is_admin()));
create policy remove on public.updates for delete to authenticated using (true);

-- A member is welcomed once, as soon as they have a name. News that name them, those of their meetings too, go with
-- their account.
create function private.welcome_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'DELETE' then
    delete from public.updates u where u.author = old.id and u.kind <> 'announcement';
    return old;
  end if;
  insert into public.updates (kind, title, body, author, ref)
  values ('new_member', new.name || ' joined the family', 'Say hello and make them feel at home.', new.id, new.id)
  on conflict do nothing;
  return new;
end
$$;
create trigger welcome after insert on public.profiles
  for each row when (new.name <> 'Member') execute function private.welcome_member();
create trigger welcome_named after update of name on public.profiles
  for each row when (old.name = 'Member' and new.name <> 'Member') execute function private.welcome_member();
create trigger forget before delete on public.profiles
  for each row execute function private.welcome_member();


-- Home groups. A member belongs to one at most, which the primary key of community_members says.

create table public.orvane_communities (
  id         uuid primary key default gen_random_uuid(),
  name       text not null check (char_length(name) <= 60),
  place      text check (char_length(place) <= 80),
  meets      text check (char_length(meets) <= 80),
  about      text check (char_length(about) <= 300),
  leader_id  uuid references public.profiles (id) on delete set null,
  created_at timestamptz not null default now()
);
create index orvane_communities_leader on public.orvane_communities (leader_id);

create table public.community_members (
  user_id      uuid primary key default auth.uid() references public.profiles (id) on delete cascade,
  community_id uuid not null references public.orvane_communities (id) on delete cascade,
  created_at   timestamptz not null default now()
);
create index community_members_community on public.community_members (community_id);
create trigger a_guard before insert on public.community_members
  for each row execute function private.guard_writer();

create table public.community_board (
  id           uuid primary key default gen_random_uuid(),
  community_id uuid not null references public.orvane_communities (id) on delete cascade,
  author       uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  body         text not null check (char_length(body) <= 1000),
  created_at   timestamptz not null default now()
);
create index community_board_newest on public.community_board (community_id, created_at desc);
create index community_board_author on public.community_board (author, created_at);

-- Leaders belong everywhere.
create function private.in_community(cid uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select public.is_admin() or exists (
    select from public.community_members m where m.user_id = auth.uid() and m.community_id = cid)
$$;
grant execute on function private.in_community to authenticated;

create trigger guard before insert on public.community_board
  for each row execute function private.guard_writer();
create trigger remove before delete on public.community_board
  for each row execute function private.guard_delete('author', 'leader');

alter table public.orvane_communities enable row level security;
alter table public.community_members enable row level security;
alter table public.community_board enable row level security;
grant select on public.orvane_communities to anon, authenticated;
grant insert (id, name, place, meets, about) on public.orvane_communities to authenticated;
grant select, delete, insert (user_id, community_id), update (user_id, community_id)
  on public.community_members to authenticated;
grant select, delete, insert (id, community_id, body) on public.community_board to authenticated;
create policy read on public.orvane_communities for select to anon, authenticated using (true);
create policy add on public.orvane_communities for insert to authenticated
  with check ((select public.is_admin()));
create policy own on public.community_members for all to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy read on public.community_board for select to authenticated
  using (private.in_community(community_id));
create policy add on public.community_board for insert to authenticated
  with check (author = (select auth.uid()) and private.in_community(community_id));
create policy remove on public.community_board for delete to authenticated
  using (private.in_community(community_id));

create function public.communities_list() returns table (
  id uuid, name text, place text, meets text, about text, leader_id uuid, leader_name text,
  members bigint, mine boolean
)
language sql stable security definer set search_path = '' as $$
  select c.id, c.name, c.place, c.meets, c.about, c.leader_id, leader.name,
    coalesce(m.number, 0), coalesce(m.mine, false)
  from public.orvane_communities c
  left join public.profiles leader on leader.id = c.leader_id
  left join (
    select x.community_id, count(*) as number, bool_or(x.user_id = (select auth.uid())) as mine
    from public.community_members x group by x.community_id
  ) m on m.community_id = c.id
  order by c.name
$$;
comment on function public.communities_list is 'May be null: place, meets, about, leader_id, leader_name.';

create function public.community_board_list(cid uuid) returns table (
  id uuid, name text, avatar_path text, body text, created_at timestamptz, mine boolean
)
language sql stable security definer set search_path = '' as $$
  select b.id, p.name, p.avatar_path, b.body, b.created_at, b.author = auth.uid()
  from public.community_board b join public.profiles p on p.id = b.author
  where b.community_id = cid and private.in_community(cid)
  order by b.created_at desc
  limit 200
$$;
comment on function public.community_board_list is 'May be null: avatar_path.';

-- Phone numbers are for leaders only.
create function public.community_people(cid uuid) returns table (id uuid, name text, avatar_path text, phone text)
language sql stable security definer set search_path = '' as $$
  select p.id, p.name, p.avatar_path, case when public.is_admin() then p.phone end
  from public.community_members m join public.profiles p on p.id = m.user_id
  where m.community_id = cid and private.in_community(cid)
  order by p.name
$$;
comment on function public.community_people is 'May be null: avatar_path, phone.';

grant execute on function public.communities_list to anon, authenticated;
grant execute on function public.community_board_list, public.community_people to authenticated;


-- The prayer wall. Members read it through prayer_wall_list, which keeps the names of anonymous posts.

create table public.prayer_wall (
  id          uuid primary key default gen_random_uuid(),
  author      uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  body        text not null check (char_length(body) <= 600),
  anonymous   boolean not null default false,
  kind        text check (kind in ('prayer', 'praise', 'hope', 'pink')),
  board_slot  smallint check (board_slot between 0 and 20),
  tilt        double precision not null default 0 check (tilt between -0.2 and 0.2),
  prayed      integer not null default 0,
  answered    boolean not null default false,
  answered_at timestamptz,
  testimony   text check (char_length(testimony) <= 600),
  hidden      boolean not null default false,
  created_at  timestamptz not null default now()
);
create index prayer_wall_newest on public.prayer_wall (created_at desc);
create index prayer_wall_author on public.prayer_wall (author, created_at);

create table public.prayer_wall_prayed (
  post_id    uuid not null references public.prayer_wall (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  primary key (post_id, user_id)
);
create index prayer_wall_prayed_user on public.prayer_wall_prayed (user_id);
create trigger a_guard before insert on public.prayer_wall_prayed
  for each row execute function private.guard_writer();

create function private.count_prayers() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op = 'INSERT' then
    update public.prayer_wall w set prayed = w.prayed + 1 where w.id = new.post_id;
  else
    update public.prayer_wall w set prayed = w.prayed - 1 where w.id = old.post_id;
  end if;
  return null;
end
$$;
create trigger count after insert or delete on public.prayer_wall_prayed
  for each row execute function private.count_prayers();

-- Leaders hide a post, its author tells how it was answered, either stamps it as answered.
create function private.guard_prayer() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1
    and (new.hidden <> old.hidden and not public.is_admin()
      or new.testimony is distinct from old.testimony and old.author <> auth.uid())
  then
    perform private.refuse();
  end if;
  return new;
end
$$;
create trigger guard before insert on public.prayer_wall
  for each row execute function private.guard_writer();

-- What the phone sends again under the same id was stored before, and only its answer was lost. Meanwhile its author may
-- have chosen to hide their name, or another place on the board. The first try can also arrive last: a name that was
-- hidden stays so.
create function private.take_prayer_again() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.prayer_wall w
  set anonymous = w.anonymous or new.anonymous, kind = new.kind, board_slot = new.board_slot, tilt = new.tilt
  where w.id = new.id and w.author = new.author and w.body = new.body;
  if found then
    return null;
  end if;
  return new;
end
$$;
create trigger stored before insert on public.prayer_wall
  for each row execute function private.take_prayer_again();
create trigger stopped before update of testimony on public.prayer_wall
  for each statement execute function private.refuse_stopped();
create trigger change before update on public.prayer_wall
  for each row execute function private.guard_prayer();
create trigger remove before delete on public.prayer_wall
  for each row execute function private.guard_delete('author', 'leader');

alter table public.prayer_wall enable row level security;
alter table public.prayer_wall_prayed enable row level security;
grant select (id, answered, created_at), delete on public.prayer_wall to authenticated;
grant insert (id, body, anonymous, kind, board_slot, tilt) on public.prayer_wall to authenticated;
grant update (hidden, answered, answered_at, testimony) on public.prayer_wall to authenticated;
grant insert (post_id) on public.prayer_wall_prayed to authenticated;
create policy read on public.prayer_wall for select to authenticated
  using (not hidden or author = (select auth.uid()) or (select public.is_admin()));
create policy add on public.prayer_wall for insert to authenticated
  with check (author = (select auth.uid()));
create policy change on public.prayer_wall for update to authenticated
  using (true) with check (author = (select auth.uid()) or (select public.is_admin()));
create policy remove on public.prayer_wall for delete to authenticated using (true);
create policy add on public.prayer_wall_prayed for insert to authenticated
  with check (user_id = (select auth.uid()) and exists (select from public.prayer_wall w where w.id = post_id));

create function public.prayer_wall_list(lim integer, answered_only boolean) returns table (
  id uuid, body text, anonymous boolean, name text, avatar_path text, created_at timestamptz, hidden boolean,
  answered boolean, answered_at timestamptz, testimony text, board_slot smallint, kind text,
  tilt double precision, prayed integer, i_prayed boolean, mine boolean
)
language sql stable security definer set search_path = '' as $$
  select w.id, w.body, w.anonymous,
    case when not w.anonymous or w.author = auth.uid() then p.name end,
    case when not w.anonymous or w.author = auth.uid() then p.avatar_path end,
    w.created_at, w.hidden, w.answered, w.answered_at, w.testimony, w.board_slot, w.kind, w.tilt, w.prayed,
    exists (select from public.prayer_wall_prayed m where m.post_id = w.id and m.user_id = auth.uid()),
    w.author = auth.uid()
  from public.prayer_wall w join public.profiles p on p.id = w.author
  where (w.answered or not coalesce(answered_only, false))
    and (not w.hidden or w.author = auth.uid() or public.is_admin())
  order by w.created_at desc, w.id
  limit least(greatest(lim, 0), 200)
$$;
comment on function public.prayer_wall_list is
  'May be null: name, avatar_path, answered_at, testimony, board_slot, kind.';
grant execute on function public.prayer_wall_list to authenticated;


-- Private requests: anybody sends one, only leaders read them. Those of members are read apart from those that anybody on
-- the internet can send. Whoever keeps their name private is still known to be a member, but not which one.

create table public.private_prayers (
  id          uuid primary key default gen_random_uuid(),
  user_id     uuid references public.profiles (id) on delete set null,
  from_member boolean not null default (auth.uid() is not null),
  anon        boolean not null default false,
  body        text not null check (char_length(body) <= 20000),
  name        text check (char_length(name) <= 60),
  phone       text check (char_length(phone) <= 200),
  prayed_by   uuid references public.profiles (id) on delete set null,
  prayed_at   timestamptz,
  created_at  timestamptz not null default now()
);
create index private_prayers_standing on public.private_prayers (from_member, created_at desc);
create index private_prayers_user on public.private_prayers (user_id);
create index private_prayers_prayed_by on public.private_prayers (prayed_by);

-- "Keep my name private" holds towards the leaders too.
create function private.keep_name() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.user_id := null;
  new.name := null;
  new.phone := null;
  return new;
end
$$;
create trigger a_guard before insert on public.private_prayers
  for each row execute function private.guard_writer('30');
create trigger keep_name before insert or update of anon on public.private_prayers
  for each row when (new.anon) execute function private.keep_name();

-- As on the prayer wall: sent again it is the same request, and carries a name only if none of its tries hid it.
create function private.take_request_again() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.private_prayers p
  set anon = p.anon or new.anon, user_id = new.user_id, name = new.name, phone = new.phone
  where p.id = new.id and p.body = new.body and (new.user_id is null or new.user_id = auth.uid());
  if found then
    return null;
  end if;
  return new;
end
$$;
create trigger stored before insert on public.private_prayers
  for each row execute function private.take_request_again();

alter table public.private_prayers enable row level security;
grant insert (id, user_id, anon, body, name, phone) on public.private_prayers to anon, authenticated;
grant select, update (prayed_by, prayed_at) on public.private_prayers to authenticated;
create policy add on public.private_prayers for insert to anon, authenticated
  with check (user_id is null or user_id = (select auth.uid()));
create policy read on public.private_prayers for select to authenticated using ((select public.is_admin()));
create policy change on public.private_prayers for update to authenticated
  using ((select public.is_admin())) with check (prayed_by = (select auth.uid()));


-- Check-in: once a day, which the primary key says

create table public.attendance (
  user_id    uuid not null references public.profiles (id) on delete cascade,
  day        date not null default public.church_day(),
  created_at timestamptz not null default now(),
  primary key (user_id, day)
);
create index attendance_day on public.attendance (day);

alter table public.attendance enable row level security;
grant insert (user_id) on public.attendance to authenticated;
create policy add on public.attendance for insert to authenticated with check (user_id = (select auth.uid()));

create function public.attendance_days(n integer) returns table (day date, people bigint)
language sql stable security definer set search_path = '' as $$
  select a.day, count(*)
  from public.attendance a
  where public.is_admin() and a.day > (select public.church_day()) - n
  group by a.day
  order by a.day desc
$$;

-- Who came in the last ten weeks, but not in the last three
create function public.attendance_missing() returns table (
  id uuid, name text, avatar_path text, phone text, last_day date, times bigint
)
language sql stable security definer set search_path = '' as $$
  select p.id, p.name, p.avatar_path, p.phone, max(a.day), count(*)
  from public.attendance a join public.profiles p on p.id = a.user_id
  where public.is_admin() and a.day > (select public.church_day()) - 70
  group by p.id
  having max(a.day) <= (select public.church_day()) - 21
  order by max(a.day) desc, p.name
$$;
comment on function public.attendance_missing is 'May be null: avatar_path, phone.';
grant execute on function public.attendance_days, public.attendance_missing to authenticated;


-- Birthdays from today on. Guests learn of today's only. One of 29 February falls on the 28th in other years.
create function public.birthdays_soon(days integer) returns table (
  id uuid, name text, avatar_path text, birthday text, in_days integer
)
language sql stable security definer set search_path = '' as $$
  with ahead as (
    select n, public.church_day() + n as day
    from generate_series(0, case when auth.uid() is null then 0 else least(greatest(days, 0), 31) end) n
  )
  select p.id, p.name, p.avatar_path, p.birthday, a.n
  from ahead a
  cross join lateral (
    select to_char(a.day, 'MM-DD') as birthday
    union all
    select '02-29' where to_char(a.day, 'MM-DD') = '02-28' and extract(day from a.day + 1) = 1
  ) celebrated
  join public.profiles p on p.birthday = celebrated.birthday
  order by 5, p.name
$$;
comment on function public.birthdays_soon is 'May be null: avatar_path.';
grant execute on function public.birthdays_soon to anon, authenticated;


-- Serving teams

create table public.serve_roster (
  id         uuid primary key default gen_random_uuid(),
  ministry   text not null check (char_length(ministry) <= 60),
  day        date not null,
  user_id    uuid not null references public.profiles (id) on delete cascade,
  role       text check (char_length(role) <= 60),
  status     text not null default 'on' check (status in ('on', 'swap')),
  created_at timestamptz not null default now(),
  unique (ministry, day, user_id)
);
create index serve_roster_day on public.serve_roster (day);
create index serve_roster_user on public.serve_roster (user_id);

create trigger remove before delete on public.serve_roster
  for each row execute function private.guard_delete();

alter table public.serve_roster enable row level security;
grant select, delete, insert (id, ministry, day, user_id, role), update (status)
  on public.serve_roster to authenticated;
create policy read on public.serve_roster for select to authenticated using (true);
create policy add on public.serve_roster for insert to authenticated with check ((select public.is_admin()));
create policy change on public.serve_roster for update to authenticated
  using (true) with check (user_id = (select auth.uid()) or (select public.is_admin()));
create policy remove on public.serve_roster for delete to authenticated using (true);

create function public.roster_list(days integer) returns table (
  id uuid, ministry text, day date, user_id uuid, role text, status text, name text, avatar_path text
)
language sql stable security definer set search_path = '' as $$
  select r.id, r.ministry, r.day, r.user_id, r.role, r.status, p.name, p.avatar_path
  from public.serve_roster r join public.profiles p on p.id = r.user_id
  where r.day >= (select public.church_day()) and r.day < (select public.church_day()) + days
  order by r.day, r.ministry, r.created_at
$$;
comment on function public.roster_list is 'May be null: role, avatar_path.';

grant execute on function public.roster_list to authenticated;


-- Problems with the app

create table public.problem_reports (
  id         uuid primary key default gen_random_uuid(),
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  body       text not null check (char_length(body) <= 2000),
  area       text check (char_length(area) <= 60),
  shot_path  text check (char_length(shot_path) <= 300),
  info       text check (char_length(info) <= 300),
  fixed_at   timestamptz,
  reply      text check (char_length(reply) <= 600),
  created_at timestamptz not null default now()
);
create index problem_reports_user on public.problem_reports (user_id, created_at desc);
create index problem_reports_newest on public.problem_reports (created_at desc);
create trigger a_guard before insert on public.problem_reports
  for each row execute function private.guard_writer('10');

alter table public.problem_reports enable row level security;
grant select, insert (id, body, area, shot_path, info), update (fixed_at, reply)
  on public.problem_reports to authenticated;
create policy read on public.problem_reports for select to authenticated
  using (user_id = (select auth.uid()) or (select public.is_admin()));
-- A leader's phone asks for the picture with the leader's sign-in. Another name would send it anywhere in the backend,
-- to the sign-out too.
create policy add on public.problem_reports for insert to authenticated
  with check (user_id = (select auth.uid()) and coalesce(private.is_own_file(shot_path), true));
create policy change on public.problem_reports for update to authenticated
  using (user_id = (select auth.uid()) or (select public.is_admin()))
  with check ((select public.is_admin()));

-- Nothing is open unless it is opened by name: every table and function below grants what it needs.
alter default privileges in schema public revoke all on tables from anon, authenticated;
alter default privileges in schema public revoke all on sequences from anon, authenticated;
alter default privileges in schema public revoke execute on functions from anon, authenticated;
alter default privileges revoke execute on functions from public;
alter default privileges in schema public grant all on tables to service_role;
alter default privileges in schema public grant all on sequences to service_role;
alter default privileges in schema public grant execute on functions to service_role;

create extension if not exists pg_trgm with schema extensions;  -- finds words inside texts by an index

-- Helpers of row rights and triggers; the gateway doesn't show this schema.
create schema private;
grant usage on schema private to anon, authenticated, service_role;

-- The church's time zone, which decides what "today" is for the whole backend. It is named after a city, as notices name
-- the church's clock.
create table private.church (
  only_row  boolean primary key default true check (only_row),
  time_zone text not null default 'Africa/Kampala'
);
insert into private.church default values;

-- In plpgsql, which keeps its plan: lists ask for every row.
create function public.church_day(at timestamptz default now()) returns date
language plpgsql stable security definer set search_path = '' as $$
begin
  return (select (church_day.at at time zone c.time_zone)::date from private.church c);
end
$$;
grant execute on function public.church_day to anon, authenticated;


-- Members

-- Letters as people type them: small, without accents, a hyphen as a blank.
create function private.plain(name text) returns text
language sql immutable set search_path = '' as $$
  select lower(translate(regexp_replace(normalize(name, nfd), '[\u0300-\u036f]', '', 'g'), '-’''', ' '))
$$;
grant execute on function private.plain to authenticated, service_role;

create table public.profiles (
  id              uuid primary key references auth.users (id) on delete cascade,
  name            text not null default 'Member' check (char_length(name) <= 60),
  phone           text check (char_length(phone) <= 200),
  username        text check (username ~ '^[a-z0-9_.]{3,24}$'),
  bio             text check (char_length(bio) <= 300),
  life_verse      text check (char_length(life_verse) <= 300),
  role_title      text check (char_length(role_title) <= 40),
  birthday        text check (birthday ~ '^(0[1-9]|1[0-2])-(0[1-9]|[12][0-9]|3[01])$'),
  avatar_path     text check (starts_with(avatar_path, id || '/') and char_length(avatar_path) <= 300),
  cover_path      text check (starts_with(cover_path, id || '/') and char_length(cover_path) <= 300),
  is_private      boolean not null default false,
  show_liked      boolean not null default false,
  allow_downloads boolean not null default true,
  allow_comments  text not null default 'everyone' check (allow_comments in ('everyone', 'followers', 'none')),
  allow_messages  text not null default 'everyone' check (allow_messages in ('everyone', 'following', 'none')),
  notify_prefs    jsonb not null default '{}'
    check (jsonb_typeof(notify_prefs) = 'object' and octet_length(notify_prefs::text) <= 2000),
  is_admin        boolean not null default false,
  leader_only     boolean not null default false,
  is_verified     boolean not null default false,
  banned          boolean not null default false,
  created_at      timestamptz not null default now(),
  -- What members are found by. A blank before each word lets its beginning be looked for.
  words           text collate "C" not null generated always as (
    ' ' || private.plain(name) || coalesce(' ' || username || ' @' || username, '')) stored,
  -- Phones ask the backend for these files: a path must lead nowhere else.
  check (concat(avatar_path, cover_path) !~ '\.\.|[^\w./-]')
);
comment on column public.profiles.birthday is 'MM-DD';
comment on column public.profiles.is_admin is 'A church leader. Set by SQL only.';
comment on column public.profiles.leader_only is 'With is_admin: a leader who is not a top administrator. Set by SQL only.';
comment on column public.profiles.banned is 'Stopped from posting: writes nothing that others see. Set by SQL only.';

create unique index profiles_username on public.profiles (lower(username));
create index profiles_name on public.profiles (name);
create index profiles_words on public.profiles (words);
create index profiles_parts_of_words on public.profiles using gin (words extensions.gin_trgm_ops);
create index profiles_birthday on public.profiles (birthday);
create index profiles_newest on public.profiles (created_at desc);

-- A leader who was stopped is none until then.
-- Row rights are asked anew for everybody who hears of a changed row: what they call there stands in plpgsql, which
-- keeps its plan, while Postgres plans a function in SQL at every call.
create function public.is_admin() returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return exists (select from public.profiles p where p.id = auth.uid() and p.is_admin and not p.banned);
end
$$;
grant execute on function public.is_admin to anon, authenticated;

create function private.is_stopped() returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.profiles p where p.id = auth.uid() and p.banned)
$$;
grant execute on function private.is_stopped to authenticated;

-- Row rights alone answer "0 rows" to a write that they refuse, which looks like success on the phone.
-- Where a member can see a row but not write it, a trigger says so with this error. So the policies that allow every
-- change (`using (true)`), of which the advisor in the project's dashboard warns, are meant: triggers refuse behind them.
create function private.refuse() returns void
language plpgsql set search_path = '' as $$
begin
  raise exception 'not allowed' using errcode = 'insufficient_privilege';
end
$$;

create function private.guard_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.role_title is distinct from old.role_title and auth.uid() is not null and not public.is_admin() then
    perform private.refuse();
  end if;
  return new;
end
$$;
create trigger guard before update on public.profiles
  for each row execute function private.guard_profile();

-- Names and descriptions are words to others, too. The phone looks for the word "banned".
create function private.refuse_stopped() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if pg_trigger_depth() = 1 and private.is_stopped() then
    raise exception 'banned';
  end if;
  return null;
end
$$;
create trigger stopped
  before update of name, username, bio, life_verse, role_title, avatar_path, cover_path on public.profiles
  for each statement execute function private.refuse_stopped();

alter table public.profiles enable row level security;
grant select on public.profiles to authenticated;
grant update (
  name, phone, username, bio, life_verse, role_title, birthday, avatar_path, cover_path,
  is_private, show_liked, allow_downloads, allow_comments, allow_messages, notify_prefs
) on public.profiles to authenticated;
create policy read on public.profiles for select to authenticated
  using (id = (select auth.uid()) or (select public.is_admin()));
create policy change on public.profiles for update to authenticated
  using (id = (select auth.uid()) or (select public.is_admin()))
  with check (id = (select auth.uid()));

-- Every account has a profile as soon as its address is confirmed. Before that a sign-up is nobody: anyone can
-- make one with an invented address, and a profile is shown to the whole church.
create function private.profile_name(given jsonb) returns text
language sql immutable set search_path = '' as $$
  select coalesce(
    nullif(left(btrim(given ->> 'name'), 60), ''),
    nullif(left(btrim(given ->> 'full_name'), 60), ''),
    'Member')
$$;

create function private.add_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if new.email_confirmed_at is null then
    return null;
  end if;
  insert into public.profiles (id, name, phone)
  values (
    new.id,
    private.profile_name(new.raw_user_meta_data),
    nullif(left(btrim(new.raw_user_meta_data ->> 'phone'), 200), ''))
  on conflict (id) do nothing;
  return null;
end
$$;
create trigger add_profile after insert or update of email_confirmed_at on auth.users
  for each row execute function private.add_profile();

-- The sign-in service keeps a log of what members did there, with their address: it goes when they go. This runs with
-- the rights of whoever deletes, which is the service's own role, and the log belongs to that.
create function private.forget_account() returns trigger
language plpgsql set search_path = '' as $$
begin
  delete from auth.audit_log_entries e
  where old.id::text in (e.payload ->> 'actor_id', e.payload -> 'traits' ->> 'user_id')
    or old.email in (e.payload ->> 'actor_username', e.payload -> 'traits' ->> 'user_email');
  return null;
end
$$;
create trigger forget after delete on auth.users
  for each row execute function private.forget_account();

-- Accounts that are older than this schema
insert into public.profiles (id, name, created_at)
select u.id, private.profile_name(u.raw_user_meta_data), u.created_at
from auth.users u where u.email_confirmed_at is not null;

create function public.username_free(u text) returns boolean
language sql stable security definer set search_path = '' as $$
  select not exists (
    select from public.profiles p where lower(p.username) = lower(u) and p.id is distinct from auth.uid())
$$;
grant execute on function public.username_free to anon, authenticated;

-- For a phone that holds what the member wrote: there may be no sign-in left to ask with.
create function public.account_gone(member uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select not exists (select from public.profiles p where p.id = member)
$$;
grant execute on function public.account_gone to anon, authenticated;


-- Guards of everything that members post

-- How often each member wrote to a table in the current minute. The rows themselves can't tell: deleted ones would
-- make room for more. Strangers share one count.
create unlogged table private.written (
  who    uuid references public.profiles (id) on delete cascade,
  place  text not null,
  minute timestamptz not null,
  times  integer not null,
  unique nulls not distinct (who, place)
);

-- The phone looks for the words "slow down".
create function private.count_write(place text, most integer) returns void
language plpgsql security definer set search_path = '' as $$
declare
  so_far integer;
begin
  insert into private.written as w (who, place, minute, times)
  values (auth.uid(), count_write.place, date_trunc('minute', now()), 1)
  on conflict on constraint written_who_place_key do update
    set minute = excluded.minute, times = case when w.minute = excluded.minute then w.times + 1 else 1 end
  returning w.times into so_far;
  if so_far > most then
    raise exception 'slow down';
  end if;
end
$$;

-- Before each row that others will see. Argument: how many a minute; without one many, since one forward can write
-- many rows.
create function private.guard_writer() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.role() in ('anon', 'authenticated') and pg_trigger_depth() = 1 then
    if private.is_stopped() then
      raise exception 'banned';
    end if;
    perform private.count_write(tg_table_name, case when tg_nargs = 0 then 120 else tg_argv[0]::integer end);
  end if;
  return new;
end
$$;

-- Who may delete a row that they can see. Arguments: none = leaders; 'owner_column' = its owner;
-- 'owner_column', 'leader' = either. Deletes that follow from another one (of an account, of a group) pass.
create function private.guard_delete() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1
    and (tg_nargs = 0 or to_jsonb(old) ->> tg_argv[0] is distinct from auth.uid()::text)
    and (tg_nargs = 1 or not public.is_admin())
  then
    perform private.refuse();
  end if;
  return old;
end
$$;

-- Whether a file stands in the caller's own folder. "../" leads out of it as soon as the name becomes part of an
-- address, and others ask for such addresses: the media worker, which may read everything, and a leader's phone with
-- the leader's sign-in. Addresses know more ways to write it, "%2e%2e/" and dots with a tab between them among others,
-- so only the signs of which the app makes names are taken.
create function private.is_own_file(path text) returns boolean
language sql stable set search_path = '' as $$
  select starts_with(path, auth.uid() || '/') and path !~ '\.\.|[^\w./-]'
$$;
grant execute on function private.is_own_file to authenticated;


-- Crash reports, which phones also send signed out

create table public.app_errors (
  id         bigint generated always as identity primary key,
  kind       text not null check (char_length(kind) <= 40),
  message    text check (char_length(message) <= 2000),
  stack      text check (char_length(stack) <= 8000),
  info       text check (char_length(info) <= 300),
  created_at timestamptz not null default now()
);
create index app_errors_newest on public.app_errors (created_at desc);

create function private.guard_errors() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if (select count(*) from public.app_errors e where e.created_at > now() - interval '1 minute') >= 300 then
    raise exception 'slow down';
  end if;
  return new;
end
$$;
create trigger guard before insert on public.app_errors
  for each row execute function private.guard_errors();

alter table public.app_errors enable row level security;
grant insert (kind, message, stack, info) on public.app_errors to anon, authenticated;
create policy add on public.app_errors for insert to anon, authenticated with check (true);


-- Push notices

create table public.push_tokens (
  token      text primary key check (char_length(token) <= 4096),
  user_id    uuid references public.profiles (id) on delete set null,
  platform   text not null check (char_length(platform) <= 40),
  updated_at timestamptz not null default now()
);
comment on column public.push_tokens.user_id is 'Null for a phone on which nobody is signed in.';
create index push_tokens_user on public.push_tokens (user_id, updated_at);

-- A phone has one token: whoever registers it last owns it. Only new ones count as writing, and those of strangers
-- that weren't heard of for two months make room.
create function private.keep_token(token text, platform text, owner uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update public.push_tokens t set platform = keep_token.platform, user_id = owner, updated_at = now()
  where t.token = keep_token.token;
  if found then
    return;
  end if;
  perform private.count_write('push_tokens', case when auth.uid() is null then 120 else 10 end);
  delete from public.push_tokens t where t.user_id is null and t.updated_at < now() - interval '2 months';
  insert into public.push_tokens (token, platform, user_id) values (keep_token.token, keep_token.platform, owner)
  on conflict on constraint push_tokens_pkey do update
    set platform = excluded.platform, user_id = excluded.user_id, updated_at = now();
end
$$;
create function public.register_push_token(t text, p text) returns void
language sql security definer set search_path = '' as $$ select private.keep_token(t, p, auth.uid()) $$;
create function public.register_guest_token(t text, p text) returns void
language sql security definer set search_path = '' as $$ select private.keep_token(t, p, null) $$;
grant execute on function public.register_push_token to authenticated;
grant execute on function public.register_guest_token to anon, authenticated;

-- The subjects that were announced, since a phone may ask twice after a lost answer
create table public.push_announced (
  subject    text primary key,
  created_at timestamptz not null default now()
);

-- What would have gone to phones, one row each, where the push service isn't set up
create table public.push_deliveries (
  id         bigint generated always as identity primary key,
  token      text not null,
  title      text not null,
  body       text not null,
  data       jsonb not null,
  channel    text not null,
  created_at timestamptz not null default now()
);
create index push_deliveries_token on public.push_deliveries (token, id);

-- Phones that are still to hear of a notice, in the parts in which they are sent to. A function may end at any moment:
-- whoever takes a part has half a minute for it, then it belongs to the next one who asks.
create table private.push_parts (
  id         bigint generated always as identity primary key,
  notice     uuid not null,
  about      text not null,   -- what the words are, and what they are made of: see the functions' notices.ts
  facts      jsonb not null,
  phones     text[] not null,
  owners     uuid[],          -- who had each phone; null where it doesn't matter who has it
  life       interval,        -- null: as long as the push service keeps it
  created_at timestamptz not null default now(),
  due        timestamptz not null default now(),  -- may be taken from then on
  tries      smallint not null default 0,
  heard      boolean not null default false       -- these phones may have heard already
);
create index push_parts_notice on private.push_parts (notice, due);

-- Takes a part of a notice. When all that is left is in other hands, it says in how many seconds that may change; null
-- when nothing is left.
create function private.take_part(told uuid) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  part private.push_parts;
begin
  select * into part from private.push_parts p
  where p.notice = told and p.due <= now()
  order by p.due, p.id limit 1
  for update skip locked;
  if not found then
    return (
      select jsonb_build_object('notice', told, 'wait', extract(epoch from min(p.due) - now()))
      from private.push_parts p where p.notice = told having count(*) > 0);
  end if;
  if part.created_at + coalesce(part.life, '1 day') < now() then
    delete from private.push_parts p where p.notice = told;
    return null;
  end if;
  update private.push_parts p set due = now() + interval '30 seconds', tries = p.tries + 1, heard = true
  where p.id = part.id;
  return jsonb_build_object(
    'id', part.id, 'notice', told, 'about', part.about, 'facts', part.facts, 'tries', part.tries, 'heard', part.heard,
    'life', floor(extract(epoch from part.created_at + part.life - now())),
    'more', (select count(*) from private.push_parts p where p.notice = told and p.due <= now()),
    'phones', case when part.owners is null then to_jsonb(part.phones) else (
      select coalesce(jsonb_agg(t.token), '[]')
      from unnest(part.phones, part.owners) had (token, owner)
      join public.push_tokens t on t.token = had.token and t.user_id = had.owner) end);
end
$$;

-- Takes a part of the oldest notice that nobody works on any more, if there is one.
create function private.take_left_part() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  part jsonb;
begin
  -- One request at a time looks, and finds what the one before it has taken.
  if pg_try_advisory_xact_lock(hashtext('push_parts')) then
    select private.take_part(p.notice) into part
    from (
      select x.notice from private.push_parts x
      group by x.notice having max(x.due) <= now() order by min(x.id) limit 1) p;
  end if;
  return part;
end
$$;

-- Makes a notice for the phones of these people (null: every phone, also those on which nobody is signed in), but not
-- for the teller's own. Answers the parts that the caller is to send: the first of this notice, and one of an older
-- notice that nobody works on any more.
create function private.tell(about text, facts jsonb, people uuid[], teller uuid, life interval default null)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  told uuid := gen_random_uuid();
begin
  insert into private.push_parts (notice, about, facts, life, phones, owners)
  select told, tell.about, tell.facts, tell.life, array_agg(p.token),
    case when people is not null then array_agg(p.user_id) end
  from (
    select t.token, t.user_id, (row_number() over () - 1) / 50 as part
    from (
      select t.token, t.user_id from public.push_tokens t where people is null
      union all
      select t.token, t.user_id from public.push_tokens t where people is not null and t.user_id = any (people)) t
    where t.user_id is distinct from teller) p
  group by p.part;
  return jsonb_path_query_array(
    jsonb_build_array(private.take_part(told), private.take_left_part()), '$[*] ? (@ != null)');
end
$$;

-- The server functions ask for the next part of a notice, and say how the last one went: which phones are gone, which
-- surely heard nothing yet, which may have, and after how many seconds to try these again. Whoever has time to spare
-- goes on with other notices when nothing of this one is left.
create function public.next_part(
  notice uuid, done bigint default null, gone text[] default '{}', unheard text[] default '{}',
  unsure text[] default '{}', pause integer default 0, enough boolean default false, spare boolean default false)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  part private.push_parts;
begin
  delete from private.push_parts p where p.id = done returning * into part;
  -- Whoever was too slow has lost the part to somebody else, who knows better by now.
  if found then
    insert into private.push_parts (notice, about, facts, life, created_at, tries, due, heard, phones, owners)
    select part.notice, part.about, part.facts, part.life, part.created_at, part.tries,
      now() + make_interval(secs => pause), again.heard, array_agg(had.token),
      case when part.owners is not null then array_agg(had.owner) end
    from (values (unheard, false), (unsure, true)) again (phones, heard)
    join unnest(part.phones, part.owners) had (token, owner) on had.token = any (again.phones)
    group by again.heard;
    delete from public.push_tokens t where t.token = any (gone);
  end if;
  return case when not enough then
    coalesce(private.take_part(next_part.notice), case when spare then private.take_left_part() end) end;
end
$$;
comment on function public.next_part is 'May be null.';


-- Google sign-in through a browser: the code waits here for the phone that asked for it.
-- Whoever sends somebody else the link of a sign-in must not get their code: it is handed over once the one who chose
-- the Google account has said that the sign-in is their own, by a word that only their browser knows.

create table public.google_codes (
  nonce      text primary key check (nonce ~ '^[A-Za-z0-9_-]{48}$'),
  code       text,
  error      text,
  word       text,
  created_at timestamptz not null default now()
);


-- The app's own installable packages, newest version first

create table public.app_packages (
  version_code integer primary key,
  path         text not null,
  size_mb      numeric(6, 1) not null,
  sha256       text,
  required     boolean not null default false,
  created_at   timestamptz not null default now()
);
comment on column public.app_packages.path is 'Object path in the bucket app-updates.';

-- Only the server functions reach these; row rights without a rule let nobody else in.
alter table public.push_tokens enable row level security;
alter table public.push_announced enable row level security;
alter table public.push_deliveries enable row level security;
alter table public.google_codes enable row level security;
alter table public.app_packages enable row level security;

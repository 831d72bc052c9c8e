-- Stories: others see them for a day, their author for ever

create table public.stories (
  id            uuid primary key default gen_random_uuid(),
  user_id       uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  kind          text not null check (kind in ('text', 'image', 'video')),
  media_path    text check (char_length(media_path) <= 300),
  caption       text check (char_length(caption) <= 300),
  bg            text check (char_length(bg) <= 20),
  seconds       integer,
  music_path    text check (char_length(music_path) <= 300),
  music_name    text check (char_length(music_name) <= 120),
  music_start   double precision,
  music_seconds integer,
  created_at    timestamptz not null default now()
);
create index stories_user on public.stories (user_id, created_at desc);
create index stories_newest on public.stories (created_at desc);

create table public.story_views (
  story_id uuid not null references public.stories (id) on delete cascade,
  user_id  uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  seen_at  timestamptz not null default now(),
  primary key (story_id, user_id)
);
create index story_views_user on public.story_views (user_id);

create trigger guard before insert on public.stories
  for each row execute function private.guard_writer();
create trigger remove before delete on public.stories
  for each row execute function private.guard_delete('user_id', 'leader');

alter table public.stories enable row level security;
alter table public.story_views enable row level security;
grant select, delete on public.stories to authenticated;
grant insert (id, kind, media_path, caption, bg, seconds, music_path, music_name, music_start, music_seconds)
  on public.stories to authenticated;
grant select, insert (story_id) on public.story_views to authenticated;
create policy read on public.stories for select to authenticated
  using (
    user_id = (select auth.uid())
    or created_at > now() - interval '1 day' and not private.hides(user_id));
create policy add on public.stories for insert to authenticated
  with check (
    user_id = (select auth.uid())
    and coalesce(private.is_own_file(media_path), true)
    and coalesce(private.is_own_file(music_path), true));
create policy remove on public.stories for delete to authenticated
  using (
    user_id = (select auth.uid())
    or created_at > now() - interval '1 day' and not private.hides(user_id));
create policy read on public.story_views for select to authenticated
  using (
    user_id = (select auth.uid())
    or exists (select from public.stories s where s.id = story_id and s.user_id = (select auth.uid())));
create policy add on public.story_views for insert to authenticated
  with check (user_id = (select auth.uid()) and exists (select from public.stories s where s.id = story_id));

-- People with a story of the last day: the caller first, then whoever has something new, then those seen to the end.
-- From the newest story on it looks at no more of them than it answers.
create function public.story_rail(most integer default 60) returns table (
  user_id uuid, name text, username text, avatar_path text, unseen bigint
)
language sql stable security definer set search_path = '' as $$
  with asked as materialized (
    select auth.uid() as me, now() - interval '1 day' as since
  ), others as not materialized (
    select s.user_id as id, s.created_at, (
      select count(*) from public.stories x
      where x.user_id = s.user_id and x.created_at > (select a.since from asked a) and not exists (
        select from public.story_views v where v.story_id = x.id and v.user_id = (select a.me from asked a))) as unseen
    from public.stories s
    where s.created_at > (select a.since from asked a) and s.user_id <> (select a.me from asked a)
      and not exists (
        select from public.stories newer
        where newer.user_id = s.user_id and (newer.created_at, newer.id) > (s.created_at, s.id))
      and not private.hides(s.user_id)
  ), found as (
    (select 1 as part, s.user_id as id, s.created_at, 0 as unseen
      from public.stories s
      where s.user_id = (select a.me from asked a) and s.created_at > (select a.since from asked a)
      order by s.created_at desc limit 1)
    union all
    (select 2, o.* from others o where o.unseen > 0 order by o.created_at desc limit most)
    union all
    (select 3, o.* from others o where o.unseen = 0 order by o.created_at desc limit most)
    limit most
  )
  select p.id, p.name, p.username, p.avatar_path, f.unseen
  from found f join public.profiles p on p.id = f.id
  order by f.part, f.created_at desc
$$;
comment on function public.story_rail is 'May be null: username, avatar_path.';
grant execute on function public.story_rail to authenticated;

-- The short-video feed: posts, what others do with them, and what its screens read


-- Posts

create table public.posts (
  id             uuid primary key default gen_random_uuid(),
  user_id        uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  kind           text not null check (kind in ('video', 'image')),
  media_path     text not null check (char_length(media_path) <= 300),
  thumb_path     text check (char_length(thumb_path) <= 300),
  w              integer,
  h              integer,
  seconds        integer,
  caption        text check (char_length(caption) <= 500),
  community      boolean not null default false,
  want_community boolean not null default false,
  sound_of       uuid references public.posts (id) on delete set null,
  sound_pending  boolean not null default false,
  views          integer not null default 0,
  created_at     timestamptz not null default now(),
  check (not community or kind = 'video' and not sound_pending)
);
comment on column public.posts.community is 'Shown in the feed, not only on its author''s page.';
comment on column public.posts.thumb_path is 'Made by the media worker; "x" where none could be made.';
comment on column public.posts.sound_pending is
  'Waits for the media worker to lay the sound of sound_of on it; then community becomes want_community.';
create index posts_feed on public.posts (created_at desc) where community;
create index posts_newest on public.posts (created_at desc);
create index posts_words on public.posts using gin (lower(caption) extensions.gin_trgm_ops);
create index posts_user on public.posts (user_id, created_at desc);
create index posts_sound on public.posts (sound_of, created_at) where sound_of is not null;
create index posts_unfinished on public.posts (created_at) where sound_pending or thumb_path is null;

-- Whoever takes the sound of a video that took it itself takes it from where it came.
create function private.fill_sound() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.sound_of := coalesce((select p.sound_of from public.posts p where p.id = new.sound_of), new.sound_of);
  return new;
end
$$;

-- Only sounds that everybody may hear can be given on: a private member's stay theirs.
create function private.may_use_sound(taker uuid, post uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.posts p join public.profiles author on author.id = p.user_id
    where p.id = post and p.kind = 'video' and not p.sound_pending and (
      author.id = taker
      or p.community and not author.is_private and not exists (
        select from public.blocks b where (b.blocker, b.blocked) in ((taker, author.id), (author.id, taker)))))
$$;
grant execute on function private.may_use_sound to authenticated;

create trigger fill before insert on public.posts
  for each row when (new.sound_of is not null) execute function private.fill_sound();
create trigger guard before insert on public.posts
  for each row execute function private.guard_writer();
create trigger remove before delete on public.posts
  for each row execute function private.guard_delete('user_id', 'leader');

alter table public.posts enable row level security;
grant select, delete on public.posts to authenticated;
grant insert (
  id, kind, media_path, w, h, seconds, caption, community, want_community, sound_of, sound_pending
)
  on public.posts to authenticated;
create policy read on public.posts for select to authenticated
  using (
    user_id = (select auth.uid())
    or not sound_pending and not private.hides(user_id));
create policy add on public.posts for insert to authenticated
  with check (
    user_id = (select auth.uid())
    -- The media worker reads and replaces this file: it must be the author's own.
    and private.is_own_file(media_path)
    and case
      when sound_pending then kind = 'video' and private.may_use_sound(user_id, sound_of)
      else sound_of is null
    end);
create policy remove on public.posts for delete to authenticated
  using (user_id = (select auth.uid()) or not private.hides(user_id));


-- The media worker makes small pictures of posts and lays reused sounds on videos.

create table private.media_worker (
  only_row boolean primary key default true check (only_row),
  seen_at  timestamptz not null
);

-- What waits for it. A sound that may no longer be used is missing: its video goes out silent.
-- Members take turns: one with many posts whose files never came would keep everybody else's waiting.
create function public.media_work() returns table (
  id uuid, user_id uuid, kind text, media_path text, wants_sound boolean, sound_path text, community boolean
)
language sql security definer set search_path = '' as $$
  insert into private.media_worker (seen_at) values (now())
  on conflict (only_row) do update set seen_at = excluded.seen_at
  where media_worker.seen_at < now() - interval '1 minute';

  select p.id, p.user_id, p.kind, p.media_path, p.sound_pending, sound.media_path, p.want_community
  from public.posts p
  left join public.posts sound on sound.id = p.sound_of and private.may_use_sound(p.user_id, p.sound_of)
  where p.sound_pending or p.thumb_path is null
  order by row_number() over (partition by p.user_id order by p.created_at desc), p.created_at desc
  limit 50
$$;
comment on function public.media_work is 'May be null: sound_path.';

-- Whether a video can get another's sound now
create function public.sounds_ready() returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.media_worker w where w.seen_at > now() - interval '10 minutes')
$$;
grant execute on function public.sounds_ready to authenticated;


-- Reactions and saves: a member reads their own; the procedures below give the counts.
-- The rights of posts apply inside these rules: who can't see a post can't find it.

-- Whose post it is stands beside all that others do with it, so that an index finds a member's news, however much they
-- have posted.
create function private.fill_post_owner() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.post_owner := (select p.user_id from public.posts p where p.id = new.post_id);
  return new;
end
$$;

create table public.post_likes (
  post_id    uuid not null references public.posts (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  post_owner uuid,
  kind       text not null default 'heart' check (kind in ('heart', 'amen', 'pray', 'fire', 'praise')),
  created_at timestamptz not null default now(),
  primary key (post_id, user_id)
);
create index post_likes_user on public.post_likes (user_id, created_at desc);
create index post_likes_kind on public.post_likes (post_id, kind);
create index post_likes_news on public.post_likes (post_owner, created_at desc);
create trigger a_guard before insert on public.post_likes
  for each row execute function private.guard_writer();
create trigger b_fill before insert or update of post_id on public.post_likes
  for each row execute function private.fill_post_owner();

create table public.post_saves (
  post_id    uuid not null references public.posts (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  post_owner uuid,
  created_at timestamptz not null default now(),
  primary key (post_id, user_id)
);
create index post_saves_user on public.post_saves (user_id, created_at desc);
create index post_saves_news on public.post_saves (post_owner, created_at desc);
create trigger b_fill before insert on public.post_saves
  for each row execute function private.fill_post_owner();

alter table public.post_likes enable row level security;
alter table public.post_saves enable row level security;
grant select, delete, insert (post_id, user_id, kind), update (post_id, user_id, kind)
  on public.post_likes to authenticated;
grant select, delete, insert (post_id) on public.post_saves to authenticated;
create policy own on public.post_likes for all to authenticated
  using (user_id = (select auth.uid()))
  with check (user_id = (select auth.uid()) and exists (select from public.posts p where p.id = post_id));
create policy own on public.post_saves for all to authenticated
  using (user_id = (select auth.uid()))
  with check (user_id = (select auth.uid()) and exists (select from public.posts p where p.id = post_id));


-- Comments

create table public.post_comments (
  id         uuid primary key default gen_random_uuid(),
  post_id    uuid not null references public.posts (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  post_owner uuid,
  kind       text not null default 'text' check (kind in ('text', 'image', 'voice')),
  body       text not null check (char_length(body) <= 500),
  media_path text check (char_length(media_path) <= 300),
  seconds    integer,
  reply_to   uuid,
  created_at timestamptz not null default now(),
  unique (id, post_id),
  -- An answer belongs to the post of the comment that it answers.
  foreign key (reply_to, post_id) references public.post_comments (id, post_id) on delete cascade
);
create index post_comments_post on public.post_comments (post_id, created_at);
create index post_comments_user on public.post_comments (user_id, created_at);
create index post_comments_news on public.post_comments (post_owner, created_at desc);
create index post_comments_reply on public.post_comments (reply_to, post_id) where reply_to is not null;

create table public.post_comment_likes (
  comment_id uuid not null references public.post_comments (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  primary key (comment_id, user_id)
);
create index post_comment_likes_user on public.post_comment_likes (user_id);
create trigger a_guard before insert on public.post_comment_likes
  for each row execute function private.guard_writer();

create function private.may_comment(post uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.posts p join public.profiles author on author.id = p.user_id
    where p.id = post and (
      author.id = auth.uid()
      or author.allow_comments = 'everyone'
      or author.allow_comments = 'followers' and private.follows(auth.uid(), author.id)))
$$;
grant execute on function private.may_comment to authenticated;

-- By its writer, the post's author or a leader
create function private.guard_comment_delete() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1 and old.user_id <> auth.uid() and not public.is_admin()
    and not exists (select from public.posts p where p.id = old.post_id and p.user_id = auth.uid())
  then
    perform private.refuse();
  end if;
  return old;
end
$$;
create trigger a_guard before insert on public.post_comments
  for each row execute function private.guard_writer();
create trigger b_fill before insert on public.post_comments
  for each row execute function private.fill_post_owner();
create trigger remove before delete on public.post_comments
  for each row execute function private.guard_comment_delete();

alter table public.post_comments enable row level security;
alter table public.post_comment_likes enable row level security;
grant select, delete, insert (id, post_id, kind, body, media_path, seconds, reply_to)
  on public.post_comments to authenticated;
grant select, delete, insert (comment_id) on public.post_comment_likes to authenticated;
-- Whoever was blocked neither reads, likes nor answers them.
create policy read on public.post_comments for select to authenticated
  using (exists (select from public.posts p where p.id = post_id) and not private.blocked(user_id));
create policy add on public.post_comments for insert to authenticated
  with check (
    user_id = (select auth.uid())
    and exists (select from public.posts p where p.id = post_id)
    -- The member may have changed while the file was on its way.
    and coalesce(private.is_own_file(media_path), true)
    and private.may_comment(post_id));
create policy remove on public.post_comments for delete to authenticated
  using (exists (select from public.posts p where p.id = post_id));
create policy own on public.post_comment_likes for all to authenticated
  using (user_id = (select auth.uid()))
  with check (
    user_id = (select auth.uid()) and exists (select from public.post_comments c where c.id = comment_id));


-- What the feed's screens read

create type public.feed_post as (
  id             uuid,
  user_id        uuid,
  kind           text,
  media_path     text,
  thumb_path     text,
  w              integer,
  h              integer,
  seconds        integer,
  caption        text,
  community      boolean,
  want_community boolean,
  sound_of       uuid,
  sound_pending  boolean,
  created_at     timestamptz,
  name           text,
  username       text,
  avatar_path    text,
  is_verified    boolean,
  has_story      boolean,
  following      boolean,
  my_reaction    text,
  reactions      jsonb,
  likes          bigint,
  liked          boolean,
  comments       bigint,
  views          integer,
  sound_by       text
);
comment on type public.feed_post is
  'May be null: thumb_path, w, h, seconds, caption, sound_of, username, avatar_path, my_reaction, sound_by.';

-- The posts among these that the caller may see, in the order of the ids
create function public.posts_by_ids(ids uuid[]) returns setof public.feed_post
language sql stable security definer set search_path = '' as $$
  select p.id, p.user_id, p.kind, p.media_path, p.thumb_path, p.w, p.h, p.seconds, p.caption,
    p.community, p.want_community, p.sound_of, p.sound_pending, p.created_at,
    author.name, author.username, author.avatar_path, author.is_verified,
    exists (
      select from public.stories s where s.user_id = p.user_id and s.created_at > now() - interval '1 day'),
    private.follows(auth.uid(), p.user_id),
    mine.kind, coalesce(liked.by_kind, '{}'), coalesce(liked.total, 0), mine.kind is not null,
    (select count(*) from public.post_comments c where c.post_id = p.id), p.views,
    (select by.name from public.posts s join public.profiles by on by.id = s.user_id where s.id = p.sound_of)
  from unnest(ids) with ordinality wanted (id, place)
  join public.posts p on p.id = wanted.id
  join public.profiles author on author.id = p.user_id
  left join public.post_likes mine on mine.post_id = p.id and mine.user_id = auth.uid()
  left join lateral (
    select jsonb_object_agg(k.kind, k.number) as by_kind, sum(k.number)::bigint as total
    from (select l.kind, count(*) as number from public.post_likes l where l.post_id = p.id group by 1) k
  ) liked on true
  where p.user_id = auth.uid()
    or not p.sound_pending and not private.hides(p.user_id)
  order by wanted.place
$$;

-- "foryou": the feed; "following": the same by people whom the caller follows; "user": all posts of one member.
-- Each is a query of its own, which reads no more posts than it answers: only the asked one runs.
create function public.post_feed2(
  mode text default 'foryou', of_user uuid default null, before timestamptz default null, lim integer default 8
) returns setof public.feed_post
language sql stable security definer set search_path = '' as $$
  with asked as (
    select coalesce(post_feed2.before, 'infinity') as before, least(greatest(lim, 1), 100) as most
  )
  select * from public.posts_by_ids(array(
    select found.id
    from (
      (select p.id, p.created_at
        from public.posts p
        where mode = 'user' and p.user_id = of_user and p.created_at < (select a.before from asked a)
          and (p.user_id = auth.uid()
            or not p.sound_pending and not private.hides(p.user_id))
        order by p.created_at desc
        limit (select a.most from asked a))
      union all
      (select newest.id, newest.created_at
        -- Nobody else can have written one of the newest posts than those who wrote last.
        from (
          select f.following as id
          from public.follows f
          cross join lateral (
            select p.created_at
            from public.posts p
            where p.user_id = f.following and p.community and p.created_at < (select a.before from asked a)
            order by p.created_at desc
            limit 1
          ) last
          where mode = 'following' and f.follower = auth.uid() and not private.hides(f.following)
          order by last.created_at desc
          limit (select a.most from asked a)
        ) author
        cross join lateral (
          select p.id, p.created_at
          from public.posts p
          where p.user_id = author.id and p.community and p.created_at < (select a.before from asked a)
          order by p.created_at desc
          limit (select a.most from asked a)
        ) newest)
      union all
      (select p.id, p.created_at
        from public.posts p
        where mode is distinct from 'user' and mode is distinct from 'following'
          and p.community and p.created_at < (select a.before from asked a)
          and not private.hides(p.user_id)
        order by p.created_at desc
        limit (select a.most from asked a))
    ) found
    order by found.created_at desc
    limit (select a.most from asked a)))
$$;

-- Captions and authors, as plain text: a typed % or _ is only a character. For an apostrophe any may stand: keyboards
-- write different ones.
create function public.post_search(q text, lim integer default 60) returns setof public.feed_post
language plpgsql stable security definer set search_path = '' as $$
declare
  words text := lower(btrim(q));
  found uuid[];
begin
  if coalesce(words, '') = '' then
    return;
  end if;
  -- Planned anew for every search: words that many have written are found soonest among the newest posts, rare ones
  -- by the index of the captions.
  execute $query$
    select array(
      select hit.id
      from (
        (select p.id, p.created_at
          from public.posts p
          where lower(p.caption) like $2
            and (p.user_id = $4 or not p.sound_pending and not private.hides(p.user_id))
          order by p.created_at desc
          limit $3)
        union
        (select newest.id, newest.created_at
          from public.member_search($1) author
          cross join lateral (
            select p.id, p.created_at
            from public.posts p
            where p.user_id = author.id and (p.user_id = $4 or not p.sound_pending)
            order by p.created_at desc
            limit $3
          ) newest
          where not private.hides(author.id))
      ) hit
      order by hit.created_at desc
      limit $3)
    $query$
    into found
    using words, '%' || translate(regexp_replace(words, '([\\%_])', '\\\1', 'g'), '‘’''', '___') || '%',
      least(greatest(lim, 1), 100), auth.uid();
  return query select * from public.posts_by_ids(found);
end
$$;

create function public.post_extras(ids uuid[]) returns table (id uuid, saves bigint, saved boolean)
language sql stable security definer set search_path = '' as $$
  select wanted.id, count(s.user_id), coalesce(bool_or(s.user_id = auth.uid()), false)
  from unnest(ids) wanted (id) left join public.post_saves s on s.post_id = wanted.id
  group by 1
$$;

create function public.post_viewed(p uuid) returns void
language sql security definer set search_path = '' as $$
  update public.posts x set views = x.views + 1 where x.id = p
$$;

create function public.post_comments_of(p uuid) returns table (
  id uuid, post_id uuid, user_id uuid, body text, kind text, media_path text, seconds integer, reply_to uuid,
  created_at timestamptz, name text, username text, avatar_path text, hearts bigint, hearted boolean
)
language sql stable security definer set search_path = '' as $$
  select c.id, c.post_id, c.user_id, c.body, c.kind, c.media_path, c.seconds, c.reply_to,
    c.created_at, writer.name, writer.username, writer.avatar_path,
    count(h.user_id), coalesce(bool_or(h.user_id = auth.uid()), false)
  from public.posts x
  join public.post_comments c on c.post_id = x.id
  join public.profiles writer on writer.id = c.user_id
  left join public.post_comment_likes h on h.comment_id = c.id
  where x.id = p
    and (x.user_id = auth.uid() or not private.hides(x.user_id))
    and not exists (
      select from public.blocks b
      where (b.blocker, b.blocked) in ((auth.uid(), c.user_id), (c.user_id, auth.uid())))
  group by c.id, writer.id
  order by c.created_at
$$;
comment on function public.post_comments_of is
  'May be null: media_path, seconds, reply_to, username, avatar_path.';

-- What others did with the caller's posts, and who follows them: the newest of each kind, and of these the newest
create function public.community_activity(lim integer default 80) returns table (
  kind text, who uuid, name text, avatar_path text, detail text, post_id uuid, thumb_path text, at timestamptz
)
language sql stable security definer set search_path = '' as $$
  with asked as (
    select auth.uid() as me, least(greatest(lim, 1), 200) as most
  ), left_out as (
    select auth.uid() as member
    union all
    select private.blocked_with(auth.uid())
  ), newest as (
    (select 'react' as kind, l.user_id as who, l.kind as detail, l.post_id, l.created_at
      from public.post_likes l
      where l.post_owner = (select a.me from asked a) and l.user_id not in (select o.member from left_out o)
      order by l.created_at desc
      limit (select a.most from asked a))
    union all
    (select 'comment', c.user_id, c.body, c.post_id, c.created_at
      from public.post_comments c
      where c.post_owner = (select a.me from asked a) and c.user_id not in (select o.member from left_out o)
      order by c.created_at desc
      limit (select a.most from asked a))
    union all
    (select 'save', s.user_id, null, s.post_id, s.created_at
      from public.post_saves s
      where s.post_owner = (select a.me from asked a) and s.user_id not in (select o.member from left_out o)
      order by s.created_at desc
      limit (select a.most from asked a))
    union all
    (select 'follow', f.follower, null, null, f.created_at
      from public.follows f
      where f.following = (select a.me from asked a) and f.follower not in (select o.member from left_out o)
      order by f.created_at desc
      limit (select a.most from asked a))
    order by created_at desc
    limit (select a.most from asked a)
  )
  select n.kind, n.who, p.name, p.avatar_path, n.detail, n.post_id, post.thumb_path, n.created_at
  from newest n
  join public.profiles p on p.id = n.who
  left join public.posts post on post.id = n.post_id
  order by n.created_at desc
$$;
comment on function public.community_activity is 'May be null: avatar_path, detail, post_id, thumb_path.';

grant execute on function public.posts_by_ids, public.post_feed2, public.post_search, public.post_extras,
  public.post_viewed, public.post_comments_of, public.community_activity to authenticated;

-- The feed's private messages, apart from the chat's

create table public.community_messages (
  id            uuid primary key default gen_random_uuid(),
  sender        uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  recipient     uuid not null references public.profiles (id) on delete cascade,
  kind          text not null default 'text' check (kind in ('text', 'image', 'video', 'post')),
  body          text not null check (char_length(body) <= 2000),
  post_id       uuid,
  media_path    text check (char_length(media_path) <= 300),
  reply_to      uuid references public.community_messages (id) on delete set null,
  reply_name    text check (char_length(reply_name) <= 80),
  reply_preview text check (char_length(reply_preview) <= 200),
  read_at       timestamptz,
  created_at    timestamptz not null default now()
);
comment on column public.community_messages.post_id is
  'No foreign key: the thread tells of a shared video that was removed.';
create index community_messages_pair on public.community_messages (sender, recipient, created_at desc, id desc);
create index community_messages_sender on public.community_messages (sender, created_at);
create index community_messages_heard on public.community_messages (recipient, sender, created_at desc, id desc);
create index community_messages_unread on public.community_messages (recipient, sender) where read_at is null;
create index community_messages_post on public.community_messages (post_id) where post_id is not null;
create index community_messages_reply on public.community_messages (reply_to) where reply_to is not null;

create function private.may_write_to(who uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select not private.blocked(who) and exists (
    select from public.profiles p
    where p.id = who and (
      p.allow_messages = 'everyone'
      or p.allow_messages = 'following' and private.follows(who, auth.uid())))
$$;
grant execute on function private.may_write_to to authenticated;

-- The words of a quote come from the quoted message, or they could be put into anybody's mouth.
create function private.fill_community_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select m.id, p.name, case
    when m.kind = 'image' then 'Photo'
    when m.kind = 'video' then 'Video'
    when m.kind = 'post' then 'Shared video'
    when btrim(m.body) ~ '^\[\[sticker:[a-z]+\]\]$' then 'Sticker'
    else left(m.body, 200) end
  into new.reply_to, new.reply_name, new.reply_preview
  from public.community_messages m join public.profiles p on p.id = m.sender
  where m.id = new.reply_to
    and (m.sender, m.recipient) in ((new.sender, new.recipient), (new.recipient, new.sender));
  return new;
end
$$;

-- A shared video arrives with its author's name and words. They go when it does.
create function private.forget_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.community_messages m set body = '🎬 Video' where m.post_id = old.id;
  return null;
end
$$;
create trigger forget after delete on public.posts
  for each row execute function private.forget_post();

create trigger a_guard before insert on public.community_messages
  for each row execute function private.guard_writer();
create trigger b_fill before insert on public.community_messages
  for each row execute function private.fill_community_message();

alter table public.community_messages enable row level security;
grant select, update (read_at) on public.community_messages to authenticated;
grant insert (id, recipient, kind, body, post_id, media_path, reply_to, reply_name, reply_preview)
  on public.community_messages to authenticated;
create policy read on public.community_messages for select to authenticated
  using ((select auth.uid()) in (sender, recipient));
create policy add on public.community_messages for insert to authenticated
  with check (
    sender = (select auth.uid())
    -- The member may have changed while the file was on its way.
    and coalesce(private.is_own_file(media_path), true)
    and private.may_write_to(recipient));
create policy change on public.community_messages for update to authenticated
  using ((select auth.uid()) in (sender, recipient)) with check (recipient = (select auth.uid()));

create function public.community_inbox() returns table (
  partner uuid, name text, avatar_path text, is_verified boolean, has_story boolean, unread bigint,
  last_body text, last_kind text, last_mine boolean, last_at timestamptz
)
language sql stable security definer set search_path = '' as $$
  -- From partner to partner in the indexes, like private.my_partners.
  with recursive told (who) as (
    (select m.recipient from public.community_messages m where m.sender = auth.uid() order by m.recipient limit 1)
    union all
    select (
      select m.recipient from public.community_messages m
      where m.sender = auth.uid() and m.recipient > t.who
      order by m.recipient limit 1)
    from told t where t.who is not null
  ), heard (who) as (
    (select m.sender from public.community_messages m where m.recipient = auth.uid() order by m.sender limit 1)
    union all
    select (
      select m.sender from public.community_messages m
      where m.recipient = auth.uid() and m.sender > h.who
      order by m.sender limit 1)
    from heard h where h.who is not null
  )
  select p.id, p.name, p.avatar_path, p.is_verified,
    exists (select from public.stories s where s.user_id = p.id and s.created_at > now() - interval '1 day')
      and not private.hides(p.id),
    (select count(*) from public.community_messages m
      where m.recipient = auth.uid() and m.sender = p.id and m.read_at is null),
    newest.body, newest.kind, newest.sender = auth.uid(), newest.created_at
  from (select t.who from told t union select h.who from heard h) partner
  join public.profiles p on p.id = partner.who
  cross join lateral (
    (select m.* from public.community_messages m
      where m.sender = auth.uid() and m.recipient = p.id order by m.created_at desc, m.id desc limit 1)
    union all
    (select m.* from public.community_messages m
      where m.sender = p.id and m.recipient = auth.uid() order by m.created_at desc, m.id desc limit 1)
    order by created_at desc, id desc limit 1
  ) newest
  order by newest.created_at desc
$$;
comment on function public.community_inbox is 'May be null: avatar_path.';
grant execute on function public.community_inbox to authenticated;

-- The church chat, direct messages and private groups.
--
-- The phone may send a message's id, so that a repeat after a lost answer is known as the same message.
-- It never sends who wrote it or when, nor the words of a quote: those come from the quoted message.


-- What the three kinds of message share

-- The id that a live location's message carries on a line of its own
create function private.live_id(body text) returns uuid
language sql immutable set search_path = '' as $$
  select substring(body from E'\nlive:([0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12})')::uuid
$$;
grant execute on function private.live_id to authenticated, service_role;

-- One line for a quoted message, in the words that the app uses for its previews
create function private.message_line(kind text, body text, media_path text, media_name text) returns text
language sql immutable set search_path = '' as $$
  select case
    when kind = 'voice' then '🎤 Voice note'
    when kind = 'image' then case when media_path ilike '%.gif' then '🎞️ GIF' else '📷 Picture' end
    when kind = 'video' then '🎬 Video'
    when kind = 'audio' then '🎵 ' || coalesce(nullif(media_name, ''), 'Audio')
    when kind = 'file' then '📄 ' || coalesce(nullif(media_name, ''), 'Document')
    when body ~* '^📍.*https?://' then
      case when body ~ E'\nlive:' or split_part(body, E'\n', 1) ~* 'live location' then '📍 Live location'
        else '📍 Location' end
    else coalesce(
      (select s.emoji || ' Sticker'
        from (values
          ('amen', '🙌'), ('hallelujah', '🎉'), ('praying', '🙏'), ('blessed', '✨'), ('jesus', '❤️'),
          ('fire', '🔥'), ('glory', '👑'), ('sunday', '⛪'), ('godbless', '🕊️'), ('thankyou', '🤍'),
          ('wow', '😮'), ('lol', '😂'), ('welcome', '🤗'), ('strong', '💪'), ('peace', '🌿'), ('word', '📖')
        ) s (id, emoji)
        where btrim(body) = '[[sticker:' || s.id || ']]'),
      left(body, 200),
      '')
  end
$$;

-- The words of a message that is gone don't live on in the messages that quote it.
create function private.drop_quote() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.reply_name := null;
  new.reply_preview := null;
  return new;
end
$$;


-- The church chat: everybody reads it, guests too

create table public.messages (
  id            uuid primary key default gen_random_uuid(),
  user_id       uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  name          text check (char_length(name) <= 60),
  avatar_path   text check (char_length(avatar_path) <= 300),
  kind          text not null check (kind in ('text', 'image', 'video', 'voice', 'audio', 'file')),
  body          text check (char_length(body) <= 4000),
  media_path    text check (char_length(media_path) <= 300),
  media_w       integer,
  media_h       integer,
  seconds       integer,
  audio_path    text check (char_length(audio_path) <= 300),
  media_name    text check (char_length(media_name) <= 120),
  reply_to      uuid references public.messages (id) on delete set null,
  reply_name    text check (char_length(reply_name) <= 60),
  reply_preview text check (char_length(reply_preview) <= 300),
  pinned_at     timestamptz,
  pinned_by     text check (char_length(pinned_by) <= 60),
  hidden        boolean not null default false,
  live_id       uuid generated always as (private.live_id(body)) stored,
  created_at    timestamptz not null default now()
);
create index messages_newest on public.messages (created_at desc) where not hidden;
create index messages_user on public.messages (user_id, created_at);
create index messages_reply on public.messages (reply_to) where reply_to is not null;
create index messages_live on public.messages (live_id) where live_id is not null;

create function private.fill_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select p.name, p.avatar_path into new.name, new.avatar_path
  from public.profiles p where p.id = new.user_id;
  select m.id, p.name, private.message_line(m.kind, m.body, m.media_path, m.media_name)
  into new.reply_to, new.reply_name, new.reply_preview
  from public.messages m join public.profiles p on p.id = m.user_id
  where m.id = new.reply_to and not m.hidden;
  return new;
end
$$;

-- A hidden message stays readable, or the phones that show it would never hear of it; its content goes.
create function private.change_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1 then
    if not public.is_admin() and (old.user_id <> auth.uid() or new.pinned_at is distinct from old.pinned_at)
      or old.hidden and not new.hidden
    then
      perform private.refuse();
    end if;
    -- Every phone hears of each row that is written, also of one that stays as it was.
    if (new.hidden, new.pinned_at) is not distinct from (old.hidden, old.pinned_at) then
      return null;
    end if;
    if new.pinned_at is distinct from old.pinned_at then
      new.pinned_by := (select p.name from public.profiles p where new.pinned_at is not null and p.id = auth.uid());
    end if;
  end if;
  if new.hidden then
    new.body := null;
    new.media_path := null;
    new.audio_path := null;
    new.media_name := null;
    new.reply_to := null;
    new.reply_name := null;
    new.reply_preview := null;
    new.pinned_at := null;
    new.pinned_by := null;
  end if;
  return new;
end
$$;

create function private.unquote_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.messages m set reply_to = null where m.reply_to = new.id;
  return null;
end
$$;

create trigger a_guard before insert on public.messages
  for each row execute function private.guard_writer();
create trigger b_fill before insert on public.messages
  for each row execute function private.fill_message();
create trigger change before update on public.messages
  for each row execute function private.change_message();
create trigger drop_quote before update of reply_to on public.messages
  for each row when (new.reply_to is null) execute function private.drop_quote();
create trigger unquote after update of hidden on public.messages
  for each row when (new.hidden and not old.hidden) execute function private.unquote_message();

alter table public.messages enable row level security;
grant select on public.messages to anon, authenticated;
grant insert (id, kind, body, media_path, media_w, media_h, seconds, audio_path, media_name, reply_to)
  on public.messages to authenticated;
grant update (pinned_at, hidden) on public.messages to authenticated;
create policy read on public.messages for select to anon, authenticated using (true);
create policy add on public.messages for insert to authenticated with check (user_id = (select auth.uid()));
create policy change on public.messages for update to authenticated using (true);

-- What everybody may know of a member. Runs with its owner's rights, so it shows all rows of a closed table.
-- Guests read the church chat and need the names and pictures of those who wrote there; a register of all who
-- believe is not theirs to take.
create view public.member_cards as
  select id, name, username, avatar_path, cover_path, bio, life_verse, role_title, is_admin, is_verified,
    is_private, show_liked, allow_comments, allow_downloads, created_at
  from public.profiles
  where current_user <> 'anon'
  union all
  select p.id, p.name, null, p.avatar_path, null, null, null, null, false, p.is_verified,
    true, false, 'none', false, null
  from public.profiles p
  where current_user = 'anon' and exists (select from public.messages m where m.user_id = p.id and not m.hidden);
comment on view public.member_cards is
  'May be null: username, avatar_path, cover_path, bio, life_verse, role_title, created_at.';
grant select on public.member_cards to anon, authenticated;

-- Live deletions name only the primary key: it has to say whose reaction went from which message.
-- Letters are refused, or somebody who was blocked could still write in reactions.
create table public.message_reactions (
  message_id uuid not null references public.messages (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  emoji      text not null check (char_length(emoji) <= 16 and emoji !~ '[A-Za-z]'),
  primary key (message_id, user_id)
);
create index message_reactions_user on public.message_reactions (user_id);
create trigger a_guard before insert or update on public.message_reactions
  for each row execute function private.guard_writer();

alter table public.message_reactions enable row level security;
grant select on public.message_reactions to anon, authenticated;
grant insert, update, delete on public.message_reactions to authenticated;
create policy read on public.message_reactions for select to anon, authenticated using (true);
create policy own on public.message_reactions for all to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- Reported messages. The report keeps the text, since hiding a message empties it.
create table public.reports (
  id         uuid primary key default gen_random_uuid(),
  message_id uuid not null references public.messages (id) on delete cascade,
  reporter   uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  snapshot   jsonb check (octet_length(snapshot::text) <= 50000),
  created_at timestamptz not null default now(),
  unique (message_id, reporter)
);
create index reports_reporter on public.reports (reporter);

create function private.keep_reported() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.snapshot := (select to_jsonb(m) from public.messages m where m.id = new.message_id);
  return new;
end
$$;
create trigger a_guard before insert on public.reports
  for each row execute function private.guard_writer('30');
create trigger keep before insert on public.reports
  for each row execute function private.keep_reported();

alter table public.reports enable row level security;
grant select, insert (message_id) on public.reports to authenticated;
create policy read on public.reports for select to authenticated using ((select public.is_admin()));
create policy add on public.reports for insert to authenticated with check (reporter = (select auth.uid()));


-- Direct messages

create table public.direct_messages (
  id            uuid primary key default gen_random_uuid(),
  sender        uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  recipient     uuid not null references public.profiles (id) on delete cascade,
  kind          text not null check (kind in ('text', 'image', 'video', 'voice', 'audio', 'file')),
  body          text check (char_length(body) <= 4000),
  media_path    text check (char_length(media_path) <= 300),
  media_w       integer,
  media_h       integer,
  seconds       integer,
  audio_path    text check (char_length(audio_path) <= 300),
  media_name    text check (char_length(media_name) <= 120),
  reply_to      uuid references public.direct_messages (id) on delete set null,
  reply_name    text check (char_length(reply_name) <= 60),
  reply_preview text check (char_length(reply_preview) <= 300),
  forwarded     boolean not null default false,
  story_id      uuid,
  story_preview text check (char_length(story_preview) <= 300),
  story_thumb   text check (char_length(story_thumb) <= 300),
  read_at       timestamptz,
  pinned_at     timestamptz,
  edited_at     timestamptz,
  live_id       uuid generated always as (private.live_id(body)) stored,
  created_at    timestamptz not null default now()
);
create index direct_messages_pair on public.direct_messages (sender, recipient, created_at desc, id desc);
create index direct_messages_sender on public.direct_messages (sender, created_at);
create index direct_messages_heard on public.direct_messages (recipient, sender, created_at desc, id desc);
create index direct_messages_unread on public.direct_messages (recipient, sender) where read_at is null;
create index direct_messages_reply on public.direct_messages (reply_to) where reply_to is not null;
create index direct_messages_live on public.direct_messages (live_id) where live_id is not null;
create index direct_messages_story on public.direct_messages (story_id) where story_id is not null;

-- Only a message of the same conversation can be quoted, or its id would be enough to read it.
create function private.fill_direct_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select m.id, p.name, private.message_line(m.kind, m.body, m.media_path, m.media_name)
  into new.reply_to, new.reply_name, new.reply_preview
  from public.direct_messages m join public.profiles p on p.id = m.sender
  where m.id = new.reply_to
    and (m.sender, m.recipient) in ((new.sender, new.recipient), (new.recipient, new.sender));
  return new;
end
$$;

create trigger a_guard before insert on public.direct_messages
  for each row execute function private.guard_writer();
create trigger b_fill before insert on public.direct_messages
  for each row execute function private.fill_direct_message();
create trigger drop_quote before update of reply_to on public.direct_messages
  for each row when (new.reply_to is null) execute function private.drop_quote();
create trigger remove before delete on public.direct_messages
  for each row execute function private.guard_delete('sender');

alter table public.direct_messages enable row level security;
grant select, delete on public.direct_messages to authenticated;
grant insert (
  id, recipient, kind, body, media_path, media_w, media_h, seconds, audio_path, media_name, reply_to,
  forwarded, story_id
) on public.direct_messages to authenticated;
grant update (read_at) on public.direct_messages to authenticated;
create policy read on public.direct_messages for select to authenticated
  using ((select auth.uid()) in (sender, recipient));
create policy add on public.direct_messages for insert to authenticated
  with check (sender = (select auth.uid()) and not private.blocked(recipient));
create policy change on public.direct_messages for update to authenticated
  using ((select auth.uid()) in (sender, recipient)) with check (recipient = (select auth.uid()));
create policy remove on public.direct_messages for delete to authenticated
  using ((select auth.uid()) in (sender, recipient));

create table public.dm_reactions (
  message_id uuid not null references public.direct_messages (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  emoji      text not null check (char_length(emoji) <= 16 and emoji !~ '[A-Za-z]'),
  primary key (message_id, user_id)
);
create index dm_reactions_user on public.dm_reactions (user_id);
create trigger a_guard before insert or update on public.dm_reactions
  for each row execute function private.guard_writer();

-- The rights of direct_messages apply inside these two: who can't read a message can't find it.
-- A block stops reactions as it stops messages.
alter table public.dm_reactions enable row level security;
grant select, insert, update, delete on public.dm_reactions to authenticated;
create policy read on public.dm_reactions for select to authenticated
  using (exists (select from public.direct_messages m where m.id = message_id));
create policy own on public.dm_reactions for all to authenticated
  using (user_id = (select auth.uid()))
  with check (
    user_id = (select auth.uid()) and exists (
      select from public.direct_messages m
      where m.id = message_id and not private.blocked(m.sender) and not private.blocked(m.recipient)));

create table public.chat_mutes (
  user_id uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  target  text not null check (char_length(target) <= 60),
  until   timestamptz,
  primary key (user_id, target)
);
comment on column public.chat_mutes.target is 'A member''s id, or "g:" and a group''s id.';

alter table public.chat_mutes enable row level security;
grant select, insert, update, delete on public.chat_mutes to authenticated;
create policy own on public.chat_mutes for all to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- Reported people. The messages are the reporter's own account of them: compare with direct_messages.
create table public.chat_reports (
  id            uuid primary key default gen_random_uuid(),
  reporter      uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  reported      uuid not null references public.profiles (id) on delete cascade,
  reason        text check (char_length(reason) <= 200),
  last_messages jsonb not null default '[]' check (octet_length(last_messages::text) <= 200000),
  created_at    timestamptz not null default now()
);
create index chat_reports_newest on public.chat_reports (created_at desc);
create index chat_reports_reporter on public.chat_reports (reporter);
create index chat_reports_reported on public.chat_reports (reported);
create trigger a_guard before insert on public.chat_reports
  for each row execute function private.guard_writer('10');

alter table public.chat_reports enable row level security;
grant select, insert (reported, reason, last_messages) on public.chat_reports to authenticated;
create policy read on public.chat_reports for select to authenticated using ((select public.is_admin()));
create policy add on public.chat_reports for insert to authenticated
  with check (reporter = (select auth.uid()));

create function public.pin_dm(mid uuid, pin boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  update public.direct_messages m set pinned_at = case when pin then now() end
  where m.id = mid and auth.uid() in (m.sender, m.recipient)
    and not private.blocked(m.sender) and not private.blocked(m.recipient);
  if not found then
    perform private.refuse();
  end if;
end
$$;
grant execute on function public.pin_dm to authenticated;

-- New words are a new message to whoever reads them, so a block or a ban stops them as well.
create function public.edit_dm(mid uuid, new_body text) returns public.direct_messages
language plpgsql security definer set search_path = '' as $$
declare
  edited public.direct_messages;
begin
  if private.is_stopped() then
    raise exception 'banned';
  end if;
  update public.direct_messages m set body = left(new_body, 2000), edited_at = now()
  where m.id = mid and m.sender = auth.uid() and m.kind = 'text' and btrim(new_body) <> ''
    and not private.blocked(m.recipient)
  returning m.* into edited;
  if not found then
    perform private.refuse();
  end if;
  return edited;
end
$$;
grant execute on function public.edit_dm to authenticated;

-- Everybody with whom the caller has exchanged messages. Steps from one partner to the next in the indexes, so that
-- it takes as long as there are partners, however much was written.
create function private.my_partners() returns setof uuid
language sql stable security definer set search_path = '' as $$
  with recursive told (who) as (
    (select m.recipient from public.direct_messages m where m.sender = auth.uid() order by m.recipient limit 1)
    union all
    select (
      select m.recipient from public.direct_messages m
      where m.sender = auth.uid() and m.recipient > t.who
      order by m.recipient limit 1)
    from told t where t.who is not null
  ), heard (who) as (
    (select m.sender from public.direct_messages m where m.recipient = auth.uid() order by m.sender limit 1)
    union all
    select (
      select m.sender from public.direct_messages m
      where m.recipient = auth.uid() and m.sender > h.who
      order by m.sender limit 1)
    from heard h where h.who is not null
  )
  select t.who from told t where t.who is not null
  union
  select h.who from heard h where h.who is not null
$$;

create function public.my_conversations() returns table (
  partner uuid, name text, avatar_path text, verified boolean, unread bigint,
  last_kind text, last_body text, last_mine boolean, last_read boolean, last_at timestamptz
)
language sql stable security definer set search_path = '' as $$
  select p.id, p.name, p.avatar_path, p.is_verified,
    (select count(*) from public.direct_messages m
      where m.recipient = auth.uid() and m.sender = p.id and m.read_at is null),
    newest.kind, newest.body, newest.sender = auth.uid(),
    newest.sender = auth.uid() and newest.read_at is not null, newest.created_at
  from private.my_partners() partner (id)
  join public.profiles p on p.id = partner.id
  cross join lateral (
    (select m.* from public.direct_messages m
      where m.sender = auth.uid() and m.recipient = p.id order by m.created_at desc, m.id desc limit 1)
    union all
    (select m.* from public.direct_messages m
      where m.sender = p.id and m.recipient = auth.uid() order by m.created_at desc, m.id desc limit 1)
    order by created_at desc, id desc limit 1
  ) newest
  order by newest.created_at desc
$$;
comment on function public.my_conversations is 'May be null: avatar_path, last_body.';
grant execute on function public.my_conversations to authenticated;


-- Private groups

create table public.chat_groups (
  id               uuid primary key default gen_random_uuid(),
  name             text not null check (btrim(name) <> '' and char_length(name) <= 60),
  about            text check (char_length(about) <= 300),
  photo_path       text check (char_length(photo_path) <= 300),
  only_admins_send boolean not null default false,
  only_admins_edit boolean not null default true,
  members_can_add  boolean not null default false,
  created_by       uuid references public.profiles (id) on delete set null,
  created_at       timestamptz not null default now()
);
create index chat_groups_created_by on public.chat_groups (created_by);

create table public.chat_group_members (
  group_id     uuid not null references public.chat_groups (id) on delete cascade,
  user_id      uuid not null references public.profiles (id) on delete cascade,
  role         text not null default 'member' check (role in ('admin', 'member')),
  joined_at    timestamptz not null default now(),
  last_read_at timestamptz not null default now(),
  primary key (group_id, user_id)
);
create index chat_group_members_user on public.chat_group_members (user_id);

create table public.chat_group_messages (
  id            uuid primary key default gen_random_uuid(),
  group_id      uuid not null references public.chat_groups (id) on delete cascade,
  sender        uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  kind          text not null check (kind in ('text', 'image', 'video', 'voice', 'audio', 'file')),
  body          text check (char_length(body) <= 4000),
  media_path    text check (char_length(media_path) <= 300),
  media_w       integer,
  media_h       integer,
  seconds       integer,
  audio_path    text check (char_length(audio_path) <= 300),
  media_name    text check (char_length(media_name) <= 120),
  reply_to      uuid references public.chat_group_messages (id) on delete set null,
  reply_name    text check (char_length(reply_name) <= 60),
  reply_preview text check (char_length(reply_preview) <= 300),
  live_id       uuid generated always as (private.live_id(body)) stored,
  created_at    timestamptz not null default now()
);
create index chat_group_messages_group on public.chat_group_messages (group_id, created_at desc);
create index chat_group_messages_sender on public.chat_group_messages (sender, created_at);
create index chat_group_messages_reply on public.chat_group_messages (reply_to) where reply_to is not null;
create index chat_group_messages_live on public.chat_group_messages (live_id) where live_id is not null;

create function private.my_group_ids() returns setof uuid
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
    select m.group_id from public.chat_group_members m where m.user_id = auth.uid();
end
$$;
create function private.is_group_admin(g uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.chat_group_members m where m.group_id = g and m.user_id = auth.uid() and m.role = 'admin')
$$;
create function private.may_write_in(g uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.chat_group_members m join public.chat_groups c on c.id = m.group_id
    where m.group_id = g and m.user_id = auth.uid() and (m.role = 'admin' or not c.only_admins_send))
$$;
grant execute on function private.my_group_ids, private.may_write_in to authenticated;

create function private.fill_group_message() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select m.id, p.name, private.message_line(m.kind, m.body, m.media_path, m.media_name)
  into new.reply_to, new.reply_name, new.reply_preview
  from public.chat_group_messages m join public.profiles p on p.id = m.sender
  where m.id = new.reply_to and m.group_id = new.group_id;
  return new;
end
$$;

-- Admins do everything. Where the group lets them, members change its name, photo and description.
create function private.guard_group() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1 and not private.is_group_admin(old.id) then
    if tg_op = 'DELETE' or old.only_admins_edit
      or (new.only_admins_send, new.only_admins_edit, new.members_can_add)
        is distinct from (old.only_admins_send, old.only_admins_edit, old.members_can_add)
    then
      perform private.refuse();
    end if;
  end if;
  if tg_op = 'DELETE' then
    return old;
  end if;
  return new;
end
$$;

create function private.guard_group_member() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if auth.uid() is not null and pg_trigger_depth() = 1
    and old.user_id <> auth.uid() and not private.is_group_admin(old.group_id)
  then
    perform private.refuse();
  end if;
  return old;
end
$$;

-- The last one out takes the group along; when the last admin leaves, the longest-standing member follows.
create function private.after_leaving() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if not exists (select from public.chat_group_members m where m.group_id = old.group_id) then
    delete from public.chat_groups g where g.id = old.group_id;
  elsif not exists (
    select from public.chat_group_members m where m.group_id = old.group_id and m.role = 'admin')
  then
    update public.chat_group_members m set role = 'admin'
    where m.group_id = old.group_id and m.user_id = (
      select x.user_id from public.chat_group_members x where x.group_id = old.group_id
      order by x.joined_at, x.user_id limit 1);
  end if;
  return null;
end
$$;

-- Its name and description are words too.
create trigger a_guard before insert on public.chat_groups
  for each row execute function private.guard_writer();
create trigger stopped before update of name, about, photo_path on public.chat_groups
  for each statement execute function private.refuse_stopped();
create trigger stopped before insert on public.chat_group_members
  for each statement execute function private.refuse_stopped();
create trigger guard before update or delete on public.chat_groups
  for each row execute function private.guard_group();
create trigger guard before delete on public.chat_group_members
  for each row execute function private.guard_group_member();
create trigger leaving after delete on public.chat_group_members
  for each row execute function private.after_leaving();
create trigger a_guard before insert on public.chat_group_messages
  for each row execute function private.guard_writer();
create trigger b_fill before insert on public.chat_group_messages
  for each row execute function private.fill_group_message();
create trigger drop_quote before update of reply_to on public.chat_group_messages
  for each row when (new.reply_to is null) execute function private.drop_quote();

alter table public.chat_groups enable row level security;
alter table public.chat_group_members enable row level security;
alter table public.chat_group_messages enable row level security;
grant select, delete on public.chat_groups, public.chat_group_members to authenticated;
grant update (name, about, photo_path, only_admins_send, only_admins_edit, members_can_add)
  on public.chat_groups to authenticated;
grant select on public.chat_group_messages to authenticated;
grant insert (id, group_id, kind, body, media_path, media_w, media_h, seconds, audio_path, media_name, reply_to)
  on public.chat_group_messages to authenticated;
create policy read on public.chat_groups for select to authenticated
  using (id in (select private.my_group_ids()));
create policy change on public.chat_groups for update to authenticated
  using (id in (select private.my_group_ids()));
create policy remove on public.chat_groups for delete to authenticated
  using (id in (select private.my_group_ids()));
create policy read on public.chat_group_members for select to authenticated
  using (group_id in (select private.my_group_ids()));
create policy remove on public.chat_group_members for delete to authenticated
  using (group_id in (select private.my_group_ids()));
create policy read on public.chat_group_messages for select to authenticated
  using (group_id in (select private.my_group_ids()));
create policy add on public.chat_group_messages for insert to authenticated
  with check (sender = (select auth.uid()) and private.may_write_in(group_id));

-- Skips those who are in already, and whoever the caller has blocked or is blocked by.
-- Only leaders gather more than 100: one message to a group rings the phone of everybody in it.
create function private.put_in_group(g uuid, people uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.chat_group_members (group_id, user_id)
  select g, p.id from public.profiles p where p.id = any (people) and not private.blocked(p.id)
  on conflict do nothing;
  if not public.is_admin() and (select count(*) from public.chat_group_members m where m.group_id = g) > 100 then
    raise exception 'only leaders make groups of more than 100'
      using errcode = 'insufficient_privilege';
  end if;
end
$$;

create function public.create_group2(
  gname text, people uuid[], gabout text default null, gphoto text default null,
  admins_send boolean default false, admins_edit boolean default true, can_add boolean default false
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  made uuid;
begin
  insert into public.chat_groups (
    name, about, photo_path, only_admins_send, only_admins_edit, members_can_add, created_by)
  values (btrim(gname), nullif(btrim(gabout), ''), gphoto, admins_send, admins_edit, can_add, auth.uid())
  returning id into made;
  insert into public.chat_group_members (group_id, user_id, role) values (made, auth.uid(), 'admin');
  perform private.put_in_group(made, people);
  return made;
end
$$;

create function public.add_group_members(g uuid, people uuid[]) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.is_group_admin(g) and not exists (
    select from public.chat_group_members m join public.chat_groups c on c.id = m.group_id
    where m.group_id = g and m.user_id = auth.uid() and c.members_can_add)
  then
    perform private.refuse();
  end if;
  perform private.put_in_group(g, people);
end
$$;

-- A group always keeps an admin.
create function public.make_group_admin(g uuid, who uuid, admin boolean) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.is_group_admin(g) or admin is not true and not exists (
    select from public.chat_group_members m where m.group_id = g and m.role = 'admin' and m.user_id <> who)
  then
    perform private.refuse();
  end if;
  update public.chat_group_members m set role = case when admin then 'admin' else 'member' end
  where m.group_id = g and m.user_id = who;
end
$$;

create function public.mark_group_read(g uuid) returns void
language sql security definer set search_path = '' as $$
  update public.chat_group_members m set last_read_at = now() where m.group_id = g and m.user_id = auth.uid()
$$;

create function public.my_groups() returns table (
  id uuid, name text, about text, photo_path text,
  only_admins_send boolean, only_admins_edit boolean, members_can_add boolean, members bigint,
  last_at timestamptz, last_kind text, last_body text, last_mine boolean, last_name text, unread bigint
)
language sql stable security definer set search_path = '' as $$
  select g.id, g.name, g.about, g.photo_path, g.only_admins_send, g.only_admins_edit, g.members_can_add,
    (select count(*) from public.chat_group_members x where x.group_id = g.id),
    coalesce(l.created_at, g.created_at), l.kind, l.body, l.sender = auth.uid(), l.name,
    (select count(*) from public.chat_group_messages u
      where u.group_id = g.id and u.sender <> auth.uid() and u.created_at > me.last_read_at)
  from public.chat_group_members me
  join public.chat_groups g on g.id = me.group_id
  left join lateral (
    select m.*, p.name
    from public.chat_group_messages m join public.profiles p on p.id = m.sender
    where m.group_id = g.id
    order by m.created_at desc limit 1
  ) l on true
  where me.user_id = auth.uid()
  order by 9 desc
$$;
comment on function public.my_groups is
  'May be null: about, photo_path, last_kind, last_body, last_mine, last_name.';

grant execute on function public.create_group2, public.add_group_members, public.make_group_admin,
  public.mark_group_read, public.my_groups to authenticated;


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
grant select, delete, insert (title, place, details, starts_at) on public.person_events to authenticated;
create policy read on public.person_events for select to authenticated
  using (user_id = (select auth.uid()) or user_id in (select private.people_i_know()));
create policy add on public.person_events for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy remove on public.person_events for delete to authenticated
  using (user_id = (select auth.uid()) or user_id in (select private.people_i_know()));


-- Live locations: seen by whoever may read a message of the sharer that names the share, until one blocks the other

create table public.live_locations (
  id         uuid primary key default gen_random_uuid(),
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  lat        double precision not null check (lat between -90 and 90),
  lng        double precision not null check (lng between -180 and 180),
  accuracy   double precision,
  ends_at    timestamptz not null,
  updated_at timestamptz not null default now(),
  stopped_at timestamptz,
  created_at timestamptz not null default now(),
  check (ends_at <= created_at + interval '9 hours')
);
comment on column public.live_locations.ends_at is 'At most 8 hours on; the ninth is for clocks that go wrong.';
create index live_locations_user on public.live_locations (user_id);
create trigger a_guard before insert on public.live_locations
  for each row execute function private.guard_writer('10');

create function private.sees_live(live uuid, owner uuid) returns boolean
language plpgsql stable security definer set search_path = '' as $$
begin
  return owner = auth.uid() or not private.blocked(owner) and (
    exists (
      select from public.direct_messages m
      where m.live_id = live and m.sender = owner and m.recipient = auth.uid())
    or exists (
      select from public.chat_group_messages m join public.chat_group_members me using (group_id)
      where m.live_id = live and m.sender = owner and me.user_id = auth.uid())
    or exists (select from public.messages m where m.live_id = live and m.user_id = owner));
end
$$;
grant execute on function private.sees_live to authenticated;

-- A share that has ended never moves again. A repeated stop is no error: its first answer may have been lost.
create function private.guard_live() returns trigger
language plpgsql set search_path = '' as $$
begin
  if old.stopped_at is not null and new.stopped_at is distinct from old.stopped_at then
    return old;
  end if;
  if old.stopped_at is not null or old.ends_at <= now() and new.stopped_at is null then
    raise exception 'this share has ended';
  end if;
  return new;
end
$$;
create trigger guard before update on public.live_locations
  for each row execute function private.guard_live();

alter table public.live_locations enable row level security;
grant select, insert (lat, lng, accuracy, ends_at), update (lat, lng, accuracy, updated_at, stopped_at)
  on public.live_locations to authenticated;
create policy read on public.live_locations for select to authenticated
  using (private.sees_live(id, user_id));
create policy add on public.live_locations for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy change on public.live_locations for update to authenticated
  using (private.sees_live(id, user_id)) with check (user_id = (select auth.uid()));

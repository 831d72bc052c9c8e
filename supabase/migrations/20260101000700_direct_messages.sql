-- Direct messages

create table public.direct_messages (
  id            uuid primary key default gen_random_uuid(),
  sender        uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  recipient     uuid not null references public.profiles (id) on delete cascade,
  kind          text not null check (kind in ('text', 'image', 'video', 'voice', 'audio', 'file')),
  body          text check (char_length(body) <= 2000),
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
  story_id      uuid references public.stories (id) on delete set null,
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

-- Answers to a story are direct messages to its author, which show what they answer.
create function private.fill_story_answer() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select s.id, s.caption, case when s.kind = 'image' then s.media_path end
  into new.story_id, new.story_preview, new.story_thumb
  from public.stories s
  where s.id = new.story_id and s.user_id = new.recipient and s.created_at > now() - interval '1 day'
    and not private.hides(s.user_id);
  return new;
end
$$;

create trigger a_guard before insert on public.direct_messages
  for each row execute function private.guard_writer();
create trigger b_fill before insert on public.direct_messages
  for each row execute function private.fill_direct_message();
create trigger c_story before insert on public.direct_messages
  for each row when (new.story_id is not null) execute function private.fill_story_answer();
create trigger drop_quote before update of reply_to on public.direct_messages
  for each row when (new.reply_to is null) execute function private.drop_quote();
-- A deleted story is gone for everyone: filled anew, its answers tell nothing of it.
create trigger drop_story before update of story_id on public.direct_messages
  for each row when (new.story_id is null) execute function private.fill_story_answer();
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
  emoji      text not null constraint emoji check (private.is_emoji(emoji)),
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
  update public.direct_messages m set body = new_body, edited_at = now()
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
language sql stable security definer set search_path = '' rows 50 as $$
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

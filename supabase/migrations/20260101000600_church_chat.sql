-- The church chat, and what it shares with direct messages and groups.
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

-- A reaction is one emoji: as free text, letters of any script would pass words by a block or a stop.
create function private.is_emoji(given text) returns boolean
language sql immutable set search_path = '' as $$
  with part (start, next, tone) as (values (
    '[©®‼⁉™ℹ\u2190-\u21FF\u2300-\u23FF\u24C2\u25A0-\u2775\u2794-\u27BF\u2900-\u2BFF〰〽㊗㊙\U0001F004\U0001F0CF'
      || '\U0001F170-\U0001F19A\U0001F201-\U0001F251\U0001F300-\U0001FAFF]',
    '[\u2190-\u21FF\u2600-\u2775\u2794-\u27BF\u2B00-\u2BFF\U0001F300-\U0001FAFF]',
    '[\uFE0F\U0001F3FB-\U0001F3FF]{0,2}'))
  select given ~ concat(
    '^(?:', start, tone, '(?:\u200D', next, tone, '){0,4}',
    '|[0-9#*]\uFE0F?\u20E3',  -- keys
    '|[\U0001F1E6-\U0001F1FF]{2}|\U0001F3F4[\U000E0061-\U000E007F]{3,6}',  -- flags
    ')$')
  from part
$$;
grant execute on function private.is_emoji to authenticated, service_role;


-- The church chat: everybody reads it, guests too

create table public.messages (
  id            uuid primary key default gen_random_uuid(),
  user_id       uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  name          text check (char_length(name) <= 60),
  avatar_path   text check (char_length(avatar_path) <= 300),
  kind          text not null check (kind in ('text', 'image', 'video', 'voice', 'audio', 'file')),
  body          text check (char_length(body) <= 2000),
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
  pinner        uuid references public.profiles (id) on delete set null,
  pinned_by     text check (char_length(pinned_by) <= 60),
  hidden        boolean not null default false,
  live_id       uuid generated always as (private.live_id(body)) stored,
  created_at    timestamptz not null default now()
);
create index messages_newest on public.messages (created_at desc) where not hidden;
create index messages_user on public.messages (user_id, created_at);
create index messages_reply on public.messages (reply_to) where reply_to is not null;
create index messages_pinner on public.messages (pinner) where pinner is not null;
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
      new.pinner := case when new.pinned_at is not null then auth.uid() end;
      new.pinned_by := (select p.name from public.profiles p where p.id = new.pinner);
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
    new.pinner := null;
  end if;
  -- The name goes with the account, too.
  if new.pinner is null then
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

-- When a member last read the church chat on any of their phones
create table public.church_reads (
  user_id uuid primary key references public.profiles (id) on delete cascade,
  read_at timestamptz not null
);
alter table public.church_reads enable row level security;

create function public.mark_church_read() returns void
language sql security definer set search_path = '' as $$
  insert into public.church_reads (user_id, read_at) values (auth.uid(), now())
  on conflict (user_id) do update set read_at = excluded.read_at
$$;
grant execute on function public.mark_church_read to authenticated;

-- The newest of the messages that a phone counts as unread. `since` is when it was last read on that phone.
create function public.new_in_church(since timestamptz) returns setof uuid
language sql stable security definer set search_path = '' as $$
  select m.id from public.messages m
  where not m.hidden and m.user_id is distinct from auth.uid()
    and m.created_at > greatest(since, (select r.read_at from public.church_reads r where r.user_id = auth.uid()))
  order by m.created_at desc limit 100
$$;
grant execute on function public.new_in_church to anon, authenticated;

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
create table public.message_reactions (
  message_id uuid not null references public.messages (id) on delete cascade,
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  emoji      text not null constraint emoji check (private.is_emoji(emoji)),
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

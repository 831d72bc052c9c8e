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

-- Every phone may hear of deletions, which name the primary key: it must not say who left which group, or who was in
-- one that is deleted.
create table public.chat_group_members (
  id           uuid primary key default gen_random_uuid(),
  group_id     uuid not null references public.chat_groups (id) on delete cascade,
  user_id      uuid not null references public.profiles (id) on delete cascade,
  role         text not null default 'member' check (role in ('admin', 'member')),
  joined_at    timestamptz not null default now(),
  last_read_at timestamptz not null default now(),
  unique (group_id, user_id)
);
create index chat_group_members_user on public.chat_group_members (user_id);

create table public.chat_group_messages (
  id            uuid primary key default gen_random_uuid(),
  group_id      uuid not null references public.chat_groups (id) on delete cascade,
  sender        uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  kind          text not null check (kind in ('text', 'image', 'video', 'voice', 'audio', 'file')),
  body          text check (char_length(body) <= 2000),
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
  -- One after the other: two admins who leave at once would each count on the other.
  perform from public.chat_groups g where g.id = old.group_id for update;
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
    raise exception 'only leaders make groups of more than 100';
  end if;
end
$$;

-- The phone may name the group, so that it isn't made twice after a lost answer.
create function public.create_group2(
  gname text, people uuid[], gabout text default null, gphoto text default null,
  admins_send boolean default false, admins_edit boolean default true, can_add boolean default false,
  gid uuid default null
) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  made constant uuid := coalesce(gid, gen_random_uuid());
begin
  insert into public.chat_groups (
    id, name, about, photo_path, only_admins_send, only_admins_edit, members_can_add, created_by)
  values (made, btrim(gname), nullif(btrim(gabout), ''), gphoto, admins_send, admins_edit, can_add, auth.uid());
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
  perform from public.chat_groups c where c.id = g for update;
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

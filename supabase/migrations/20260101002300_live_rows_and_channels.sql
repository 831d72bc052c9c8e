-- Live rows: who hears what changes while they look at it.

-- For these tables row rights decide: of every changed row it is asked for each listening phone whether it may hear of
-- it. That is right for what few phones show at a time. A deletion names only the primary key, which is all that the
-- app reads of it.
alter publication supabase_realtime add table
  public.chat_group_messages,
  public.live_locations,
  public.meetings;


-- What every open phone listens for is told instead: once, on a channel whose listeners were checked when they joined.

-- The channels on which a changed row is told. Members know all news of the church, guests only the announcements.
create function private.listeners(of_table text, changed jsonb) returns text[]
language sql stable security definer set search_path = '' as $$
  select case of_table
    when 'messages' then array['church-chat']
    when 'message_reactions' then array['church-reactions']
    when 'events' then array['members', 'guests']
    when 'updates' then array['members', case changed ->> 'kind' when 'announcement' then 'guests' end]
    when 'direct_messages' then array['member-' || (changed ->> 'sender'), 'member-' || (changed ->> 'recipient')]
    when 'community_messages' then array['member-' || (changed ->> 'sender'), 'member-' || (changed ->> 'recipient')]
    when 'dm_reactions' then (
      select array['member-' || m.sender, 'member-' || m.recipient]
      from public.direct_messages m where m.id = (changed ->> 'message_id')::uuid)
    when 'calls' then array['member-' || (changed ->> 'caller'), 'member-' || (changed ->> 'callee')]
    when 'blocks' then array['member-' || (changed ->> 'blocker')]
    when 'church_reads' then array['member-' || (changed ->> 'user_id')]
    when 'chat_group_members' then array['member-' || (changed ->> 'user_id')]
  end
$$;

-- Of a deleted row only its key is told, which the trigger names. Of many rows at once it is only told that they have
-- changed: whoever listens reads again what they show.
create function private.tell_channels() returns trigger
language plpgsql security definer set search_path = '' set timezone = 'UTC' as $$
declare
  many boolean := exists (select from changed offset 50);
begin
  perform realtime.send(
    jsonb_build_object('table', tg_table_name, 'type', tg_op, 'rows', told.some), 'changed', told.channel, true)
  from (
    select channel, jsonb_agg(
      case when tg_op = 'DELETE' then (select jsonb_object_agg(key, each.one -> key) from unnest(tg_argv) key)
      else each.one end) filter (where not many) as some
    from (select to_jsonb(c) as one from changed c) each, unnest(private.listeners(tg_table_name, each.one)) channel
    where channel is not null
    group by channel
  ) told;
  return null;
end
$$;

-- Tells a table's changes on the channels that `private.listeners` names for it.
create procedure private.tell_changes(of_table regclass)
language plpgsql set search_path = '' as $$
declare
  key text := (
    select string_agg(quote_literal(a.attname), ', ')
    from pg_constraint c join pg_attribute a on a.attrelid = c.conrelid and a.attnum = any (c.conkey)
    where c.contype = 'p' and c.conrelid = of_table);
begin
  execute format('create trigger tell_new after insert on %s referencing new table as changed
    for each statement execute function private.tell_channels()', of_table);
  execute format('create trigger tell_changed after update on %s referencing new table as changed
    for each statement execute function private.tell_channels()', of_table);
  execute format('create trigger tell_gone after delete on %s referencing old table as changed
    for each statement execute function private.tell_channels(%s)', of_table, key);
end
$$;
call private.tell_changes('public.messages');
call private.tell_changes('public.message_reactions');
call private.tell_changes('public.events');
call private.tell_changes('public.updates');
call private.tell_changes('public.direct_messages');
call private.tell_changes('public.dm_reactions');
call private.tell_changes('public.community_messages');
call private.tell_changes('public.calls');
call private.tell_changes('public.blocks');
call private.tell_changes('public.church_reads');
call private.tell_changes('public.chat_group_members');

create policy "everybody hears the church chat" on realtime.messages for select to anon, authenticated
  using ((select realtime.topic()) in ('church-chat', 'church-reactions', 'guests'));
create policy "members hear the church, and what is theirs" on realtime.messages for select to authenticated
  using ((select realtime.topic()) in ('members', 'member-' || (select auth.uid())));


-- Who types in a private conversation concerns the two, whose ids are in the channel's name, and nobody once one has
-- blocked the other.
create function private.is_my_talk(topic text) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from regexp_match(topic, '^typing-[cd]m-(.{36})-(.{36})$') pair
    where auth.uid()::text = any (pair) and not exists (
      select from public.blocks b
      where auth.uid() in (b.blocker, b.blocked) and b.blocker::text = any (pair) and b.blocked::text = any (pair)))
$$;
grant execute on function private.is_my_talk to authenticated;

create policy "members hear each other type" on realtime.messages for select to authenticated
  using ((select realtime.topic()) = 'typing-church' or private.is_my_talk((select realtime.topic())));
create policy "members tell each other that they type" on realtime.messages for insert to authenticated
  with check (private.is_my_talk((select realtime.topic())));

-- In the church chat the backend tells it: among all members anybody could claim to be another.
create function public.type_in_church(stop boolean) returns void
language sql security definer set search_path = '' as $$
  select realtime.send(jsonb_build_object('id', auth.uid(), 'stop', stop), 'typing', 'typing-church', true)
$$;
grant execute on function public.type_in_church to authenticated;

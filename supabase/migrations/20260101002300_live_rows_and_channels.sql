-- Rows that phones hear of while they change. Row rights decide who hears what;
-- a deletion names only the primary key, which is all that the app reads of it.

alter publication supabase_realtime add table
  public.messages,
  public.message_reactions,
  public.direct_messages,
  public.dm_reactions,
  public.chat_group_members,  -- whoever is taken into a group sees it at once, not only after its next message
  public.chat_group_messages,
  public.live_locations,
  public.community_messages,
  public.calls,
  public.meetings,
  public.events,
  public.updates;


-- Who types in the church chat concerns members only. In a private conversation it concerns the two, whose ids are in
-- the channel's name, and nobody once one has blocked the other.
create function private.is_my_talk(topic text) returns boolean
language sql stable security definer set search_path = '' as $$
  select topic = 'typing-church' or exists (
    select from regexp_match(topic, '^typing-[cd]m-(.{36})-(.{36})$') pair
    where auth.uid()::text = any (pair) and not exists (
      select from public.blocks b
      where auth.uid() in (b.blocker, b.blocked) and b.blocker::text = any (pair) and b.blocked::text = any (pair)))
$$;
grant execute on function private.is_my_talk to authenticated;

create policy "members hear each other type" on realtime.messages for select to authenticated
  using (private.is_my_talk((select realtime.topic())));
create policy "members tell each other that they type" on realtime.messages for insert to authenticated
  with check (private.is_my_talk((select realtime.topic())));

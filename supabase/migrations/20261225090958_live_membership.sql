-- Whoever is taken into a group sees it at once, not only after its next message.
alter publication supabase_realtime add table public.chat_group_members;

-- Every phone may hear of deletions, which name the primary key: it must not say who left which group, or who was in
-- one that is deleted.
alter table public.chat_group_members
  drop constraint chat_group_members_pkey,
  add column id uuid primary key default gen_random_uuid(),
  add unique (group_id, user_id);

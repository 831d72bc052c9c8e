-- Private requests of members stand apart from those that anybody on the internet can send. Whoever keeps their name
-- private is still known to be a member, but not which one.
alter table public.private_prayers add column from_member boolean not null default (auth.uid() is not null);
update public.private_prayers set from_member = true where user_id is not null;
create index private_prayers_standing on public.private_prayers (from_member, created_at desc);
drop index public.private_prayers_newest;

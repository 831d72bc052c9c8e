-- What comes to nothing costs the church money all the same. Forty of them a day are given back: silence could be sent
-- to be listened to without an end.
alter table public.assistant_use add column returned integer not null default 0;
create or replace function public.return_question(member uuid) returns void
language sql security definer set search_path = '' as $$
  update public.assistant_use set asked = asked - 1, returned = returned + 1
  where user_id = member and day = public.church_day() and asked > 0 and returned < 40
$$;

-- The private backup of each member's notebook. Two members can use one phone, whose notes keep their ids:
-- a note is known by its owner and its id.

create table public.notes (
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  id         text not null check (char_length(id) <= 60),
  data       jsonb not null,
  updated_at timestamptz not null,
  primary key (user_id, id)
);

alter table public.notes enable row level security;
grant select, insert, update, delete on public.notes to authenticated;
create policy own on public.notes for all to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));


-- How many questions each member asked the assistant today

create table public.assistant_use (
  user_id uuid not null references public.profiles (id) on delete cascade,
  day     date not null default public.church_day(),
  asked   integer not null default 0,
  primary key (user_id, day)
);
alter table public.assistant_use enable row level security;

-- Counts one question and answers what is left of the day's allowance; null when nothing was left.
create function public.count_question(member uuid, allowance integer) returns integer
language sql security definer set search_path = '' as $$
  insert into public.assistant_use as used (user_id, asked)
  select member, 1 where allowance > 0
  on conflict (user_id, day) do update set asked = used.asked + 1 where used.asked < allowance
  returning allowance - used.asked
$$;
comment on function public.count_question is 'May be null.';

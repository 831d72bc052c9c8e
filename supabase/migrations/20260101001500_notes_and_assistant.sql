-- The private backup of each member's notebook. Two members can use one phone, whose notes keep their ids:
-- a note is known by its owner and its id. Two phones can write the same note at the same moment: `copy` tells apart
-- what the time doesn't. Notes of older apps lack it. Of a note that was removed for good only the signs of its last
-- copy stay, so that no other phone brings it back.

create table public.notes (
  user_id    uuid not null default auth.uid() references public.profiles (id) on delete cascade,
  id         text not null check (char_length(id) <= 60),
  data       jsonb not null check (octet_length(data::text) <= 5000000),
  updated_at timestamptz not null,
  copy       text generated always as (data ->> 'copy') stored check (char_length(copy) <= 20),
  removed    boolean not null generated always as (data ? 'removed') stored,
  primary key (user_id, id)
);

alter table public.notes enable row level security;
grant select, insert, update, delete on public.notes to authenticated;
create policy own on public.notes for all to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- Takes changes of a phone: each a note, or an id without one to remove it. A change holds only over what the
-- phone knew, so that two phones never undo each other unseen: `over` has the times, `copies` the `copy` of each.
-- Answers the ids that were refused.
create function public.keep_notes(changes jsonb) returns setof text
language plpgsql set search_path = '' as $$
declare
  change record;
begin
  for change in
    select * from jsonb_to_recordset(changes)
      as each (id text, data jsonb, updated_at timestamptz, "over" timestamptz[], copies text[])
  loop
    if change.data is null then
      update public.notes as held set data = jsonb_build_object('removed', true, 'copy', copy)
      where user_id = (select auth.uid()) and id = change.id and exists (
        select from unnest(change."over", change.copies) as known (at, copy)
        where at = held.updated_at and known.copy is not distinct from held.copy);
      continue when found or not exists (
        select from public.notes where user_id = (select auth.uid()) and id = change.id and not removed);
    else
      insert into public.notes as held (id, data, updated_at)
      values (change.id, change.data, change.updated_at)
      on conflict (user_id, id) do update set data = excluded.data, updated_at = excluded.updated_at
      where held.removed or exists (
        select from unnest(change."over", change.copies) as known (at, copy)
        where at = held.updated_at and known.copy is not distinct from held.copy);
      continue when found;
    end if;
    return next change.id;
  end loop;
end
$$;
grant execute on function public.keep_notes to authenticated;


-- How many questions each member asked the assistant today

create table public.assistant_use (
  user_id  uuid not null references public.profiles (id) on delete cascade,
  day      date not null default public.church_day(),
  asked    integer not null default 0,
  returned integer not null default 0,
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

-- A question that the assistant could not answer is given back to the member's day. What comes to nothing costs the
-- church money all the same: forty a day are given back, or silence could be sent to be listened to without an end.
create function public.return_question(member uuid) returns void
language sql security definer set search_path = '' as $$
  update public.assistant_use set asked = asked - 1, returned = returned + 1
  where user_id = member and day = public.church_day() and asked > 0 and returned < 40
$$;

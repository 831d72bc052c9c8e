-- Two phones can write the same note at the same moment: `copy` tells apart what the time doesn't. Notes of older apps
-- lack it.
alter table public.notes add copy text generated always as (data ->> 'copy') stored
  check (char_length(copy) <= 20);

-- As before, but a phone may name the `copy` of each time that it knew in `over`.
create or replace function public.keep_notes(changes jsonb) returns setof text
language plpgsql set search_path = '' as $$
declare
  change record;
begin
  for change in
    select * from jsonb_to_recordset(changes)
      as each (id text, data jsonb, updated_at timestamptz, "over" timestamptz[], copies text[])
  loop
    if change.data is null then
      delete from public.notes as held
      where user_id = (select auth.uid()) and id = change.id and exists (
        select from unnest(change."over", change.copies) as known (at, copy)
        where at = held.updated_at and (change.copies is null or known.copy is not distinct from held.copy));
      continue when found or not exists (
        select from public.notes where user_id = (select auth.uid()) and id = change.id);
    else
      insert into public.notes as held (id, data, updated_at)
      values (change.id, change.data, change.updated_at)
      on conflict (user_id, id) do update set data = excluded.data, updated_at = excluded.updated_at
      where exists (
        select from unnest(change."over", change.copies) as known (at, copy)
        where at = held.updated_at and (change.copies is null or known.copy is not distinct from held.copy));
      continue when found;
    end if;
    return next change.id;
  end loop;
end
$$;

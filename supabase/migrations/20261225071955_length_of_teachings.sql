-- The phone that uploads a recording measures it.
grant insert (seconds) on public.teachings to authenticated;
alter table public.teachings add constraint seconds_of_a_recording check (seconds > 0);

-- News of a meeting carry its id, which is all that a guest needs to come in: whoever reads them without an account
-- would hear the whole church.
alter policy read on public.updates to authenticated;
create policy read_signed_out on public.updates for select to anon using (kind <> 'meeting_started');

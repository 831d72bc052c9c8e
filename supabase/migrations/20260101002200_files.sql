-- Stored files: every bucket, who reads it and who writes to it.
-- Public buckets are read by plain links; uploads never replace a file that is there.

insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
  ('avatars', 'avatars', true, null, array['image/jpeg']),
  ('posts', 'posts', true, 52428800, array['image/jpeg', 'image/gif', 'video/*', 'audio/*']),
  ('chat-media', 'chat-media', true, 31457280, array[
    'image/jpeg', 'image/gif', 'video/*', 'audio/*', 'text/plain', 'text/csv',
    'application/pdf', 'application/zip', 'application/epub+zip', 'application/octet-stream',
    'application/msword', 'application/vnd.ms-excel', 'application/vnd.ms-powerpoint',
    'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    'application/vnd.openxmlformats-officedocument.presentationml.presentation']),
  ('voice-notes', 'voice-notes', true, 20971520, array['audio/*']),
  ('reports', 'reports', false, null, array['image/jpeg']),
  ('teachings', 'teachings', true, 52428800, null),
  ('bibles', 'bibles', true, null, null),
  ('app-updates', 'app-updates', true, null, null)
on conflict (id) do nothing;

-- bibles and app-updates have no rule: only the church's own scripts fill them.
-- A sign-in holds for a while after its account was deleted: what is stored then would stay for ever.
create policy "members add files to their own folder" on storage.objects for insert to authenticated
  with check (
    bucket_id in ('avatars', 'posts', 'chat-media', 'voice-notes', 'reports')
    and (storage.foldername(name))[1] = (select auth.uid())::text
    and (select exists (select from public.profiles p where p.id = auth.uid() and not p.banned)));
create policy "reporters and leaders see pictures of problems" on storage.objects for select to authenticated
  using (
    bucket_id = 'reports'
    and ((storage.foldername(name))[1] = (select auth.uid())::text or (select public.is_admin())));
create policy "leaders keep the teachings" on storage.objects for all to authenticated
  using (bucket_id = 'teachings' and (select public.is_admin()))
  with check (bucket_id = 'teachings' and (select public.is_admin()));

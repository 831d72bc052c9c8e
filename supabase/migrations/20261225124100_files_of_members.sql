-- A sign-in holds for a while after its account was deleted: what is stored then would stay for ever.
alter policy "members add files to their own folder" on storage.objects
  with check (
    bucket_id in ('avatars', 'posts', 'chat-media', 'voice-notes', 'reports')
    and (storage.foldername(name))[1] = (select auth.uid())::text
    and (select exists (select from public.profiles p where p.id = auth.uid() and not p.banned)));

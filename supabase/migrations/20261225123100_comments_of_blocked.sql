-- As the app shows them: whoever was blocked could still read, like and answer them by the table.
alter policy read on public.post_comments
  using (exists (select from public.posts p where p.id = post_id) and not private.blocked(user_id));

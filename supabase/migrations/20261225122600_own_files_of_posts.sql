-- "../" leads out of the folder as soon as the name becomes part of an address: the media worker, which may read
-- everything, would copy anybody's private picture.
create function private.is_own_file(path text) returns boolean
language sql stable set search_path = '' as $$
  select starts_with(path, auth.uid() || '/') and strpos(path, '..') = 0
$$;
grant execute on function private.is_own_file to authenticated;

alter policy add on public.posts
  with check (
    user_id = (select auth.uid())
    -- The media worker reads and replaces this file: it must be the author's own.
    and private.is_own_file(media_path)
    and case
      when sound_pending then kind = 'video' and private.may_use_sound(user_id, sound_of)
      else sound_of is null
    end);

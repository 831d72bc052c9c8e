-- Members take turns: one with many posts whose files never came kept everybody else's waiting.
create or replace function public.media_work() returns table (
  id uuid, user_id uuid, kind text, media_path text, wants_sound boolean, sound_path text, community boolean
)
language sql security definer set search_path = '' as $$
  insert into private.media_worker (seen_at) values (now())
  on conflict (only_row) do update set seen_at = excluded.seen_at
  where media_worker.seen_at < now() - interval '1 minute';

  select p.id, p.user_id, p.kind, p.media_path, p.sound_pending, sound.media_path, p.want_community
  from public.posts p
  left join public.posts sound on sound.id = p.sound_of and private.may_use_sound(p.user_id, p.sound_of)
  where p.sound_pending or p.thumb_path is null
  order by row_number() over (partition by p.user_id order by p.created_at desc), p.created_at desc
  limit 50
$$;

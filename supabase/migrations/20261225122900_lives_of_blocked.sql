-- A live is its host's own, like a post: who was blocked neither finds it nor writes to it. A meeting is everybody's.
alter policy read on public.meetings
  using (
    host_id = (select auth.uid())
    or (select public.is_admin())
    or (invite_all or id in (select private.my_invitations())) and (kind = 'meeting' or not private.blocked(host_id)));

create or replace function public.meeting_role(meeting uuid, member uuid) returns text
language sql stable security definer set search_path = '' as $$
  select case
    when exists (
      select from public.meeting_removed r where r.meeting_id = m.id and r.identity = member::text) then null
    when m.host_id = member then 'host'
    when p.is_admin and not p.banned then 'leader'
    when m.kind = 'live' and public.blocked_between(m.host_id, member) then null
    when m.invite_all or exists (
      select from public.meeting_invites i where i.meeting_id = m.id and i.user_id = member) then 'member'
  end
  from public.meetings m join public.profiles p on p.id = member
  where m.id = meeting
$$;

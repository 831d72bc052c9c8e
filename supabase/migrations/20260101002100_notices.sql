-- Who hears of a change. The server function `push` asks `notice` right after a member has stored something;
-- the words are written there, the rights are here. Nothing of this file is open to clients.

create type private.notice as (
  subject text,    -- names the change, so that it is announced once; empty where people are counted one by one
  people  uuid[],  -- null: every phone, also those on which nobody is signed in
  facts   jsonb    -- what the words are made of; the caller's name and id (`who`) are added to them
);

-- Rows are announced right after they are stored; a phone that was offline may be late.
create function private.is_news(at timestamptz) returns boolean
language sql stable set search_path = '' as $$ select at > now() - interval '1 day' $$;

-- Of these people, those who want to hear of what the caller does. `pref` is a key of profiles.notify_prefs.
create function private.who_hears(people uuid[], pref text default null) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select coalesce(array_agg(p.id), '{}')
  from public.profiles p
  where p.id = any (people) and p.id <> (select auth.uid())
    and p.id not in (select private.blocked_with(auth.uid()))
    and coalesce(p.notify_prefs -> pref <> 'false', true)
$$;

create function private.my_followers() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select private.who_hears(array(select f.follower from public.follows f where f.following = auth.uid()))
$$;

create function private.leaders() returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array(select p.id from public.profiles p where p.is_admin and p.id <> auth.uid())
$$;

create function private.not_muted(people uuid[], chat text) returns uuid[]
language sql stable security definer set search_path = '' as $$
  select array(
    select id from unnest(people) id
    where not exists (
      select from public.chat_mutes m
      where m.user_id = id and m.target = chat and (m.until is null or m.until > now())))
$$;


-- Each function answers nothing when the caller may not announce the subject.

-- Conversations

create function private.notice_direct_message(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'dm:' || m.id,
    private.not_muted(private.who_hears(array[m.recipient], 'messages'), m.sender::text),
    jsonb_build_object('text', private.message_line(m.kind, m.body, m.media_path, m.media_name))
  from public.direct_messages m
  where m.id = notice_direct_message.id and m.sender = auth.uid() and private.is_news(m.created_at)
$$;

create function private.notice_group_message(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'group:' || m.id,
    private.not_muted(
      private.who_hears(
        array(select x.user_id from public.chat_group_members x where x.group_id = g.id), 'messages'),
      'g:' || g.id),
    jsonb_build_object(
      'id', g.id, 'group', g.name, 'text', private.message_line(m.kind, m.body, m.media_path, m.media_name))
  from public.chat_group_messages m join public.chat_groups g on g.id = m.group_id
  where m.id = notice_group_message.id and m.sender = auth.uid() and private.is_news(m.created_at)
$$;

create function private.notice_community_message(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'cm:' || m.id,
    private.who_hears(array[m.recipient], 'messages'),
    jsonb_build_object('text', private.message_line(m.kind, m.body, m.media_path, null))
  from public.community_messages m
  where m.id = notice_community_message.id and m.sender = auth.uid() and private.is_news(m.created_at)
$$;

-- Whoever sees the event: followers, and people who have exchanged messages with its author
create function private.notice_person_event(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'person-event:' || e.id,
    private.who_hears(array(
      select f.follower from public.follows f where f.following = auth.uid()
      union select private.my_partners())),
    jsonb_build_object(
      'id', e.id, 'title', e.title, 'place', e.place,
      'day', to_char(public.church_day(e.starts_at), 'FMDay FMDD FMMonth'))
  from public.person_events e
  where e.id = notice_person_event.id and e.user_id = auth.uid() and private.is_news(e.created_at)
$$;


-- Community

create function private.notice_post(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'post:' || p.id,
    private.my_followers(),
    jsonb_build_object('post', p.id, 'kind', p.kind, 'text', p.caption)
  from public.posts p
  where p.id = notice_post.id and p.user_id = auth.uid() and not p.sound_pending
    and private.is_news(p.created_at)
$$;

create function private.notice_reaction(post uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'react:' || p.id || ':' || l.user_id,
    private.who_hears(array[p.user_id]),
    jsonb_build_object('post', p.id, 'kind', p.kind, 'text', p.caption)
  from public.posts p join public.post_likes l on l.post_id = p.id and l.user_id = auth.uid()
  where p.id = notice_reaction.post and private.is_news(l.created_at)
$$;

create function private.notice_comment(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'comment:' || c.id,
    private.who_hears(array[p.user_id, answered.user_id], 'comments'),
    jsonb_build_object('post', p.id, 'text', case c.kind
      when 'image' then '📷 Picture'
      when 'voice' then '🎤 Voice note'
      else c.body end)
  from public.post_comments c
  join public.posts p on p.id = c.post_id
  left join public.post_comments answered on answered.id = c.reply_to
  where c.id = notice_comment.id and c.user_id = auth.uid() and private.is_news(c.created_at)
$$;

create function private.notice_follow(member uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'follow:' || f.following || ':' || f.follower, private.who_hears(array[f.following], 'follows'), '{}'::jsonb
  from public.follows f
  where f.following = notice_follow.member and f.follower = auth.uid() and private.is_news(f.created_at)
$$;

create function private.notice_story(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'story:' || s.id, private.my_followers(), jsonb_build_object('text', s.caption)
  from public.stories s
  where s.id = notice_story.id and s.user_id = auth.uid() and private.is_news(s.created_at)
$$;


-- Church life

create function private.notice_update(id bigint) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'update:' || u.id, null::uuid[], jsonb_build_object('title', u.title, 'text', u.body)
  from public.updates u
  where u.id = notice_update.id and u.kind = 'announcement' and public.is_admin()
    and private.is_news(u.created_at)
$$;

create function private.notice_event(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'event:' || e.id, array(select p.id from public.profiles p),
    jsonb_build_object(
      'title', e.title, 'place', e.place,
      'day', to_char(e.date, 'FMDay FMDD FMMonth'), 'time', to_char(e.start_time, 'FMHH24:MI'))
  from public.events e
  where e.id = notice_event.id and public.is_admin() and coalesce(e.date >= public.church_day(), true)
$$;

create function private.notice_prayed(post uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'prayed:' || w.id || ':' || m.user_id,
    private.who_hears(array[w.author]),
    jsonb_build_object('text', w.body)
  from public.prayer_wall w join public.prayer_wall_prayed m on m.post_id = w.id and m.user_id = auth.uid()
  where w.id = notice_prayed.post and private.is_news(m.created_at)
$$;

-- Requests without a name don't keep their sender: whoever knows the id has made it. Earlier versions of the app name
-- none: any new one that no leader heard of will do.
create function private.notice_private_prayer(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'private-prayer:' || r.id, private.leaders(), '{}'::jsonb
  from public.private_prayers r
  where (r.user_id = auth.uid() or r.user_id is null) and private.is_news(r.created_at)
    and coalesce(
      r.id = notice_private_prayer.id,
      not exists (select from public.push_announced a where a.subject = 'private-prayer:' || r.id))
  order by r.user_id is null, r.created_at
  limit 1
$$;

create function private.notice_problem(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'problem:' || r.id, private.leaders(), jsonb_build_object('area', r.area, 'text', r.body)
  from public.problem_reports r
  where r.id = notice_problem.id and r.user_id = auth.uid() and private.is_news(r.created_at)
$$;

-- The request brings the team and the day in the words of the app; the member must really be on the roster.
create function private.notice_roster(asked jsonb) returns private.notice
language sql stable security definer set search_path = '' as $$
  select concat_ws(':', 'roster', r.user_id, asked ->> 'team', asked ->> 'day'),
    array[r.user_id],
    jsonb_build_object('team', asked ->> 'team', 'day', asked ->> 'day')
  from public.serve_roster r
  where r.user_id = (asked ->> 'user')::uuid and public.is_admin() and r.user_id <> auth.uid()
    and private.is_news(r.created_at)
  limit 1
$$;

create function private.notice_teaching(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'teaching:' || t.id, array(select p.id from public.profiles p),
    jsonb_build_object('kind', t.kind, 'title', t.title, 'speaker', t.speaker)
  from public.teachings t
  where t.id = notice_teaching.id and public.is_admin() and private.is_news(t.created_at)
$$;


-- The home-group network

-- After sending: whoever reviews the unit. After a review: its author and the unit's leaders.
create function private.notice_report(id uuid) returns private.notice
language sql stable security definer set search_path = '' as $$
  with report as (
    select r.id, r.status, r.kind, r.activity_date, r.review_note, r.created_by,
      u.name as unit, u.shepherd_id, u.assistant_id, u.supervisor_id,
      -- The caller's own last step names the change: a returned report may be sent, and announced, again.
      (select max(l.id) from public.sc_log l
        where l.report_id = r.id and l.actor = auth.uid() and private.is_news(l.at)
          and case r.status
            when 'submitted' then l.action in ('submitted', 'resubmitted', 'corrected') else l.action = r.status end
      ) as step
    from public.sc_reports r join public.sc_units u on u.id = r.unit_id
    where r.id = notice_report.id and r.status <> 'draft'
  ), coordinators as (
    select array_agg(s.user_id) as people
    from public.sc_staff s, report r where s.active and s.role = r.kind || '_coordinator'
  ), top as (
    select array(
      select s.user_id from public.sc_staff s where s.active and s.role in ('senior_pastor', 'administrator')
      union select p.id from public.profiles p where p.is_admin and not p.leader_only) as people
  )
  select 'sc-report:' || r.id || ':' || r.step,
    array(
      select distinct person from unnest(
        case
          when r.status <> 'submitted' then array[r.created_by, r.shepherd_id, r.assistant_id]
          when r.supervisor_id is not null then array[r.supervisor_id]
          else coalesce(c.people, t.people) end) person
      where person <> auth.uid()),
    jsonb_build_object(
      'id', r.id, 'status', r.status, 'unit', r.unit,
      'day', to_char(r.activity_date, 'FMDay FMDD FMMonth'),
      'text', case when r.status = 'returned' then r.review_note end)
  from report r, coordinators c, top t
  where r.step is not null
$$;

-- Everybody named on a unit hears of it once, however often the unit is saved.
create function private.notice_unit(id uuid) returns private.notice
language sql volatile security definer set search_path = '' as $$
  with unit as (
    select u.id, u.name, array[u.shepherd_id, u.assistant_id, u.supervisor_id] as leaders
    from public.sc_units u where u.id = notice_unit.id and private.sc_can_manage()
  ), told as (
    insert into public.push_announced (subject)
    select distinct 'sc-unit:' || u.id || ':' || person
    from unit u, unnest(u.leaders) person where person <> auth.uid()
    on conflict do nothing
    returning subject
  )
  select '',
    array(select right(t.subject, 36)::uuid from told t),
    jsonb_build_object('unit', u.name)
  from unit u
$$;

-- Published figures ("h-", days and label) and milestones ("m-", id), in the words that stand in the database
create function private.notice_published(publication text) returns private.notice
language sql stable security definer set search_path = '' as $$
  select 'sc-published:' || publication, null::uuid[], p.facts
  from (
    select jsonb_build_object(
      'title', '🙌 ' || h.label || ': celebrating God’s goodness',
      'text', 'See the souls won, baptisms and new communities in the app.') as facts
    from public.sc_highlights h
    where publication = concat_ws('-', 'h', h.from_date, h.to_date, h.label)
    union all
    select jsonb_build_object(
      'title', '🎉 ' || m.title,
      'text', coalesce(nullif(m.body, ''), 'Celebrating God’s goodness at Halvo Orvane.'))
    from public.sc_milestones m
    where publication = 'm-' || m.id and m.status = 'published'
  ) p
  where private.sc_is_top()
  limit 1
$$;


-- Null when the caller may not announce the subject; else what `private.tell` answers.
-- A caller of null is the church's own server, which announces a post once its video is finished.
create function public.notice(about text, caller uuid, subject jsonb) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  named text := subject #>> '{}';
  told  private.notice;
begin
  if caller is null then
    if about <> 'new_post' then
      return null;
    end if;
    select p.user_id into caller from public.posts p where p.id = named::uuid;
  end if;
  -- All rights ask for the signed-in member; here that is the one whose request the function has checked.
  perform set_config(
    'request.jwt.claims', jsonb_build_object('sub', caller, 'role', 'authenticated')::text, true);
  told := case about
    when 'dm_id' then private.notice_direct_message(named::uuid)
    when 'group_msg' then private.notice_group_message(named::uuid)
    when 'cm_id' then private.notice_community_message(named::uuid)
    when 'person_event' then private.notice_person_event(named::uuid)
    when 'new_post' then private.notice_post(named::uuid)
    when 'react' then private.notice_reaction(named::uuid)
    when 'comment_id' then private.notice_comment(named::uuid)
    when 'follow' then private.notice_follow(named::uuid)
    when 'story' then private.notice_story(named::uuid)
    when 'update_id' then private.notice_update(named::bigint)
    when 'event' then private.notice_event(named::uuid)
    when 'prayed' then private.notice_prayed(named::uuid)
    when 'private_prayer' then private.notice_private_prayer(nullif(named, 'true')::uuid)
    when 'problem' then private.notice_problem(named::uuid)
    when 'roster' then private.notice_roster(subject)
    when 'teaching' then private.notice_teaching(named::uuid)
    when 'sc_report' then private.notice_report(named::uuid)
    when 'sc_unit' then private.notice_unit(named::uuid)
    when 'sc_published' then private.notice_published(named)
  end;
  if told.subject is null then
    return null;
  end if;
  -- Of two requests at the same moment the second waits here, and then finds the subject taken.
  if told.subject <> '' then
    insert into public.push_announced (subject) values (told.subject) on conflict do nothing;
    if not found then
      told.people := '{}';
    end if;
  end if;
  return private.tell(
    about,
    told.facts || jsonb_build_object(
      'who', caller, 'name', (select p.name from public.profiles p where p.id = caller)),
    told.people, caller);
end
$$;
comment on function public.notice is 'May be null.';

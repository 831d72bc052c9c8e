import { createHash } from 'node:crypto';

/** How much a church has gathered over the years. */
export interface Size {
  members: number;
  /** In the church chat, between members and in groups. */
  messages: number;
  posts: number;
  /** Reports of the leaders' administration. */
  reports: number;
}

export const LARGE: Size = { members: 50_000, messages: 2_500_000, posts: 500_000, reports: 150_000 };

/** The same church with a part of everything. */
export const partOf = (size: Size, share: number): Size => ({
  members: Math.round(size.members * share),
  messages: Math.round(size.messages * share),
  posts: Math.round(size.posts * share),
  reports: Math.round(size.reports * share),
});

/**
 * Members by number, from 1 on. What those below 1 have of their own is the same in a church of any size, so that a
 * query of theirs that takes longer in a larger church reads what isn't theirs.
 */
const member = (number: string | number) => `md5('member ' || ${number})::uuid`;

/** Somebody: most things are done by few people. */
const somebody = ({ members }: Pick<Size, 'members'>) => member(`1 + floor(${members} * random() ^ 2)::int`);
const anybody = ({ members }: Pick<Size, 'members'>) => member(`1 + floor(${members} * random())::int`);

/** Any time of the last three years. */
const ANY_TIME = `now() - random() * interval '3 years'`;

/** Who asks: somebody who has written and posted for years, a leader of all units, one of a unit who oversees another. */
export const BUSY = 0;
export const PASTOR = -1;
export const SHEPHERD = -2;

export const idOf = (number: number): string =>
  createHash('md5')
    .update(`member ${number}`)
    .digest('hex')
    .replace(/(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');

/** One of 640,000 names, since few in a church are called alike. */
const NAME = `initcap((array['ab', 'de', 'mi', 'jo', 'sa', 'ka', 'ru', 'na', 'el', 'da'])[1 + floor(random() * 10)::int]
  || (array['ra', 'vi', 'ni', 'sh', 'mu', 'el', 'be', 'th', 'na', 'ri'])[1 + floor(random() * 10)::int]
  || (array['', 'a', 'el', 'ah', 'n', 'ka', 'o', 'te'])[1 + floor(random() * 8)::int])`;

const people = (size: Pick<Size, 'members'>) => `
  insert into auth.users (id, email, email_confirmed_at)
  select ${member('n')}, n || '@example.org', now() from generate_series(${SHEPHERD}, ${size.members}) n;
  insert into profiles (id, name, username, birthday, is_private, is_admin, created_at)
  select ${member('n')}, ${NAME} || ' ' || ${NAME}, case when n % 3 > 0 then 'user' || n + 2 end,
    to_char(date '2000-01-01' + n % 366, 'MM-DD'), n % 20 = 7, n = ${PASTOR}, ${ANY_TIME}
  from generate_series(${SHEPHERD}, ${size.members}) n;
  insert into private.member_seen
  select id, case when random() < 0.05 then now() + interval '1 hour' else ${ANY_TIME} end from profiles
  on conflict do nothing;
  insert into blocks (blocker, blocked)
  select ${somebody(size)}, ${anybody(size)} from generate_series(1, ${size.members / 10})
  on conflict do nothing;
  insert into follows (follower, following, created_at)
  select ${anybody(size)}, ${somebody(size)}, ${ANY_TIME} from generate_series(1, ${size.members * 10})
  union all
  select ${member('n')}, ${member(BUSY)}, ${ANY_TIME} from generate_series(1, 800) n
  union all
  select ${member(BUSY)}, ${member('n')}, ${ANY_TIME} from generate_series(1, 300) n
  on conflict do nothing;`;

const sundays = ({ members }: Pick<Size, 'members'>) => `
  insert into attendance (user_id, day)
  select ${member('n')}, church_day() - 7 * week from generate_series(1, ${members}) n, generate_series(1, 52) week
  where random() < 0.2;`;

/** The church is divided into as many, however large it is. */
const HOME_GROUPS = 300;

const homeGroups = ({ members }: Pick<Size, 'members'>) => `
  insert into orvane_communities (id, name, leader_id)
  select md5('home group ' || n)::uuid, 'Home group ' || n, ${member('n')} from generate_series(1, ${HOME_GROUPS}) n;
  insert into community_members (user_id, community_id)
  select ${member('n')}, md5('home group ' || 1 + abs(n) % ${HOME_GROUPS})::uuid from generate_series(${SHEPHERD}, ${members}) n;`;

const GROUP_MESSAGES = 150;

const messages = (size: Size) => {
  const [church, direct, grouped, feed] = [0.2, 0.56, 0.16, 0.08].map((share) =>
    Math.round(size.messages * share),
  ) as [number, number, number, number];
  const groups = Math.ceil(grouped / GROUP_MESSAGES);
  /** Conversations by their two members; the first are the longest. */
  const talks = (table: string, all: number, own: number, ownLength: number) => `
    create temp table talks as
    select n, ${somebody(size)} as a, ${anybody(size)} as b from generate_series(1, ${Math.ceil(all / 15)}) n;
    create unique index on talks (n);
    insert into ${table} (sender, recipient, kind, body, created_at, read_at)
    select case when turn then a else b end, case when turn then b else a end, 'text', 'Message ' || m, at,
      case when random() < 0.97 then at end
    from (
      select 1 + floor(${Math.ceil(all / 15)} * random() ^ 2)::int as n, m, random() < 0.5 as turn, ${ANY_TIME} as at
      from generate_series(1, ${all}) m offset 0
    ) written join talks using (n) where a <> b
    union all
    select case when m % 2 = 0 then ${member(BUSY)} else ${member('n')} end,
      case when m % 2 = 0 then ${member('n')} else ${member(BUSY)} end, 'text', 'Message ' || m,
      now() - m * interval '5 hours', case when m > 1 then now() end
    from generate_series(1, ${own}) n, generate_series(1, case n when 1 then 5000 else ${ownLength} end) m;
    drop table talks;`;
  return `
    insert into messages (user_id, name, kind, body, created_at)
    select ${somebody(size)}, 'Somebody', 'text', 'Message ' || n, ${ANY_TIME} from generate_series(1, ${church}) n;
    insert into message_reactions (message_id, user_id, emoji)
    select m.id, ${anybody(size)}, '🙏' from messages m, generate_series(1, 2) where random() < 0.3
    on conflict do nothing;
    ${talks('direct_messages', direct, 300, 60)}
    ${talks('community_messages', feed, 100, 20)}
    insert into chat_groups (id, name, created_at)
    select md5('group ' || n)::uuid, 'Group ' || n, now() - interval '3 years' from generate_series(1, ${groups}) n;
    insert into chat_group_members (group_id, user_id, last_read_at)
    select md5('group ' || n)::uuid, ${anybody(size)}, ${ANY_TIME}
    from generate_series(1, ${groups}) n, generate_series(1, 40)
    union all
    select md5('group ' || n)::uuid, ${member(BUSY)}, now() - interval '1 week' from generate_series(1, 50) n
    on conflict do nothing;
    insert into chat_group_messages (group_id, sender, kind, body, created_at)
    select md5('group ' || 1 + n % ${groups})::uuid, ${anybody(size)}, 'text', 'Message ' || n, ${ANY_TIME}
    from generate_series(1, ${grouped}) n;`;
};

const posts = (size: Size) => `
  insert into posts (id, user_id, kind, media_path, thumb_path, caption, community, created_at)
  select md5('post ' || n)::uuid, ${somebody(size)}, 'video', 'post.mp4', 'x',
    ${NAME} || ' ' || ${NAME} || ' ' || ${NAME}, n % 10 > 0, ${ANY_TIME}
  from generate_series(1, ${size.posts}) n
  union all
  select md5('post ' || n)::uuid, ${member(BUSY)}, 'video', 'post.mp4', 'x', 'A good word', true, ${ANY_TIME}
  from generate_series(-2999, 0) n;
  create temp table shown as
  select md5('post ' || 1 + floor(${size.posts} * random() ^ 2)::int)::uuid as id, ${somebody(size)} as who,
    ${ANY_TIME} as at, n % 10 as deed
  from generate_series(1, ${size.posts * 4}) n
  union all
  select md5('post ' || -floor(3000 * random() ^ 2)::int)::uuid, ${anybody(size)}, ${ANY_TIME}, n % 10
  from generate_series(1, 150000) n;
  insert into post_likes (post_id, user_id, post_owner, created_at)
  select id, who, p.user_id, at from shown join posts p using (id) where deed < 7
  on conflict do nothing;
  insert into post_comments (post_id, user_id, post_owner, body, created_at)
  select id, who, p.user_id, 'Amen', at from shown join posts p using (id) where deed in (7, 8);
  insert into post_saves (post_id, user_id, post_owner, created_at)
  select id, who, p.user_id, at from shown join posts p using (id) where deed = 9
  on conflict do nothing;
  drop table shown;
  insert into stories (user_id, kind, caption, bg, created_at)
  select ${member('n')}, 'text', 'Today', '1', now() - random() * interval '23 hours'
  from generate_series(1, ${Math.round(size.members * 0.04)}) n, generate_series(1, 2)
  union all
  select ${somebody(size)}, 'text', 'Long ago', '1', ${ANY_TIME} from generate_series(1, ${size.members * 2});
  insert into story_views (story_id, user_id)
  select s.id, ${anybody(size)} from stories s, generate_series(1, 5)
  union all
  (select s.id, ${member(BUSY)} from stories s where s.created_at > now() - interval '1 day' order by s.id limit 40)
  on conflict do nothing;`;

/** The leaders' administration: each unit has reported every week. */
const reports = ({ reports }: Pick<Size, 'reports'>) => {
  const units = Math.max(Math.round(reports / 250), 1);
  return `
    insert into sc_staff (user_id, role)
    select ${member('n')}, case n when ${PASTOR} then 'senior_pastor' else 'oc_shepherd' end
    from generate_series(${SHEPHERD}, ${units}) n where n <> ${BUSY};
    insert into sc_units (id, code, kind, name, shepherd_id, supervisor_id)
    select md5('unit ' || n)::uuid, 'U' || n, (array['oc', 'oc', 'oc', 'embral', 'service'])[1 + n % 5], 'Unit ' || n,
      ${member(`case n when 1 then ${SHEPHERD} else n end`)}, case n when 2 then ${member(SHEPHERD)} end
    from generate_series(1, ${units}) n;
    insert into sc_reports (unit_id, kind, activity_type, activity_date, status, created_by, submitted_at, data, notes)
    select u.id, u.kind, 'meeting', church_day() - 7 * week, case when week = 0 then 'submitted' else 'approved' end,
      u.shepherd_id, now() - 7 * week * interval '1 day',
      '{"attendance": 12, "men": 5, "women": 7, "first_time": 1, "souls": 1, "people_reached": 9, "volunteers": 3}',
      '{"testimonies": "A good evening. Two came for the first time and stayed to talk."}'
    from sc_units u, generate_series(0, 249) week where u.name like 'Unit %';
    insert into sc_people (unit_id, full_name, status)
    select u.id, 'Person ' || n, case when n % 9 = 0 then 'needs_follow_up' else 'active' end
    from sc_units u, generate_series(1, 65) n where u.name like 'Unit %';
    insert into sc_attendance (report_id, person_id)
    select r.id, p.id from sc_reports r join sc_people p on p.unit_id = r.unit_id
    where p.full_name < 'Person 2'
    order by r.activity_date, r.id  -- a list is written in one go
    on conflict do nothing;`;
};

/** Fills an empty backend as its owner. Triggers rest meanwhile: they would take most of the time. */
const filled = (...parts: string[]) => `
  set session_replication_role = replica;
  select setseed(0.5);
  ${parts.join('\n')}
  set session_replication_role = default;
  analyze;`;

export const church = (size: Size) =>
  filled(...[people, sundays, homeGroups, messages, posts, reports].map((part) => part(size)));

/** Only what the leaders' administration shows. */
export const administration = (size: Pick<Size, 'reports'>) =>
  filled(people({ members: 1000 }), reports(size));

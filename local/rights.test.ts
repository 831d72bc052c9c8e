import type { PGlite } from '@electric-sql/pglite';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { ALL, QUICK } from '../src/chat/actions/emojis.ts';
import { openMigrated } from './migrate.ts';

/** `@name` in SQL is the id that belongs to the name. */
const ids = (sql: string) =>
  sql.replaceAll(/(?<!')@(\w+)/g, (_, name: string) => {
    const hex = Buffer.from(name.padEnd(16, '.')).toString('hex');
    return `'${hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')}'`;
  });

/**
 * ann and ben talk with each other; cat is any other member. lea is a church leader, top an administrator,
 * fin keeps the finances, ben shepherds a home group. sam was stopped from posting; ann has blocked bob.
 */
const people = ['guest', 'ann', 'ben', 'cat', 'lea', 'top', 'fin', 'sam', 'bob'] as const;

const church = `
  insert into auth.users (id, email, email_confirmed_at, raw_user_meta_data)
  select id::uuid, name || '@example.org', now(), jsonb_build_object('name', name, 'phone', '0700 ' || name)
  from (values (@ann, 'ann'), (@ben, 'ben'), (@cat, 'cat'), (@lea, 'lea'), (@top, 'top'), (@fin, 'fin'),
    (@sam, 'sam'), (@bob, 'bob'), (@max, 'max')) v (id, name);
  update profiles set is_admin = true, leader_only = id = @lea where id in (@lea, @top);
  update profiles set banned = true where id = @sam;
  update profiles set is_private = true, allow_comments = 'followers', allow_messages = 'following' where id = @ann;
  insert into blocks (blocker, blocked) values (@ann, @bob);
  insert into follows (follower, following) values (@ben, @ann), (@ann, @ben);
  insert into private.member_seen (user_id, last_seen_at) values (@ann, now());

  insert into messages (id, user_id, kind, body) values (@hello, @ann, 'text', 'Hello all');
  insert into direct_messages (id, sender, recipient, kind, body, created_at) values
    (@secret, @ann, @ben, 'text', 'Our secret', now() - interval '2 minutes'),
    (@answer, @ben, @ann, 'text', 'Kept', now() - interval '1 minute'),
    (@before, @bob, @ann, 'text', 'Before the block', now() - interval '1 hour');
  insert into dm_reactions values (@secret, @ben, '❤️');
  insert into live_locations (id, user_id, lat, lng, ends_at) values (@walk, @ann, 0.3, 32.6, now() + interval '1 hour');
  insert into direct_messages (sender, recipient, kind, body)
    values (@ann, @ben, 'text', E'📍 Live location\\nhttps://maps.example\\nlive:' || @walk);
  insert into chat_groups (id, name, created_by) values (@choir, 'Choir', @ann);
  insert into chat_group_members (group_id, user_id, role) values (@choir, @ann, 'admin'), (@choir, @ben, 'member');
  insert into chat_group_messages (id, group_id, sender, kind, body) values (@song, @choir, @ann, 'text', 'A new song');
  insert into person_events (id, user_id, title, starts_at) values (@party, @ann, 'Party', now() + interval '1 day');
  insert into calls (id, caller, callee) values (@call, @ann, @ben);
  insert into meetings (id, title, host_id, host_name, invite_all) values (@elders, 'Elders', @ann, 'ann', false);
  insert into meeting_invites (meeting_id, user_id) values (@elders, @ben);
  insert into meetings (id, kind, title, host_id, host_name) values (@live, 'live', 'A song', @ann, 'ann');

  insert into posts (id, user_id, kind, media_path, community) values (@clip, @ann, 'video', 'clip', true);
  insert into post_comments (id, post_id, user_id, body) values (@nice, @clip, @ben, 'Nice');
  insert into stories (id, user_id, kind, caption) values (@today, @ann, 'text', 'Today');
  insert into story_views (story_id, user_id) values (@today, @ben);
  insert into community_messages (id, sender, recipient, body) values (@hi, @ben, @ann, 'Hi');

  insert into updates (kind, title, author, ref) values
    ('announcement', 'News', null, null), ('meeting_started', 'ann started a meeting', @ann, @elders);
  insert into events (id, title) values (@picnic, 'Picnic');
  insert into orvane_communities (id, name) values (@hill, 'Hill');
  insert into community_members (user_id, community_id) values (@ann, @hill), (@ben, @hill);
  insert into community_board (id, community_id, author, body) values (@board, @hill, @ann, 'See you');
  insert into prayer_wall (id, author, body, anonymous) values (@pray, @ann, 'Pray for me', true);
  insert into private_prayers (id, user_id, body) values (@plea, @ann, 'In private');
  insert into attendance (user_id, day) values (@ann, church_day() - 30);
  insert into serve_roster (id, ministry, day, user_id) values (@duty, 'ushers', church_day(), @ann);
  insert into problem_reports (id, user_id, body) values (@bug, @ann, 'It broke');
  insert into teachings (id, kind, title, file_path) values (@talk, 'audio', 'Talk', 'audio/1.mp3');
  insert into gifts (tx_ref, user_id, amount) values ('a', @ann, 1000);
  insert into notes (user_id, id, data, updated_at) values (@ann, 'n1', '{}', now());
  insert into bible_marks (user_id, data) values (@ann, '{}');

  insert into sc_staff (user_id, role) values (@ben, 'oc_shepherd'), (@fin, 'finance');
  insert into sc_units (id, kind, name, shepherd_id) values (@unit, 'oc', 'Hill', @ben), (@sunday, 'service', 'Sunday', null);
  insert into sc_reports (id, unit_id, kind, activity_type, activity_date, status, created_by) values
    (@draft, @unit, 'oc', 'meeting', church_day(), 'draft', @ben),
    (@sent, @unit, 'oc', 'outreach', church_day(), 'submitted', @ben),
    (@service, @sunday, 'service', 'sunday', church_day(), 'approved', @top);
  insert into sc_collections (report_id, tithes) values (@service, 5000);
  insert into sc_people (id, unit_id, full_name, phone, consent) values (@guest1, @unit, 'Gus Guest', '0700', true);
  insert into sc_care (id, person_id, kind, note, created_by) values
    (@visit, @guest1, 'visit', 'Went well', @ben), (@listen, @guest1, 'counselling', 'Confidential', @top);
  insert into sc_milestones (id, title, created_by) values (@proposed, 'Ten years', @ben);

  insert into storage.objects (bucket_id, name) values ('reports', @ann || '/1.jpg'), ('chat-media', @ann || '/1.jpg');
`;

/** So many more accounts, and a group of all of them. */
function crowd(size: number) {
  return `insert into auth.users (id, email, email_confirmed_at)
    select gen_random_uuid(), n || '@crowd', now() from generate_series(1, ${size}) n`;
}
const gather = `select create_group2('x', array(select c.id from member_cards c where c.name = 'Member'))`;

/**
 * Who may do what: "+" it is done, "=" it was done before, "0" there is nothing to see or change, "-" an error
 * refuses it.
 * A member who could see a row is refused with an error, never with "0": the phone takes that for success.
 */
const rights: [what: string, sql: string, outcome: string][] = [
  // Members                                                                     guest ann ben cat lea top fin sam bob
  ['read a card', `select from member_cards where id = @ann`, '+ + + + + + + + +'],
  ['find a member by name', `select from member_search('ann')`, '- + + + + + + + +'],
  ['see the newest members', `select from newest_members()`, '- + + + + + + + +'],
  ['read one of a member who never wrote', `select from member_cards where id = @max`, '0 + + + + + + + +'],
  [
    'learn more than name and picture',
    `select from member_cards where id = @ann and created_at is not null`,
    '0 + + + + + + + +',
  ],
  ['read a profile with its phone number', `select phone from profiles where id = @ann`, '- + 0 0 + + 0 0 0'],
  ['change a name', `update profiles set name = 'x' where id = @ann`, '- + 0 0 - - 0 - 0'],
  ['change the own name', `update profiles set name = 'x' where id = auth.uid()`, '- + + + + + + - +'],
  ['become a leader', `update profiles set is_admin = true where id = auth.uid()`, '- - - - - - - - -'],
  ['become verified', `update profiles set is_verified = true where id = auth.uid()`, '- - - - - - - - -'],
  ['lift a stop', `update profiles set banned = false where id = auth.uid()`, '- - - - - - - - -'],
  ['take a title', `update profiles set role_title = 'Elder' where id = auth.uid()`, '- - - - + + - - -'],
  ['read accounts', `select from auth.users`, '- - - - - - - - -'],
  ['block', `insert into blocks (blocked) values (@max)`, '- + + + + + + + +'],
  ['learn of a block', `select from blocks where blocked = auth.uid()`, '- 0 0 0 0 0 0 0 0'],
  ['ask who blocked whom', `select blocked_between(@ann, @bob)`, '- - - - - - - - -'],
  ['see when a member was there', `select from last_seen(array[@ann]::uuid[])`, '- + + + + + + + 0'],
  ['see who is there', `select from online_people() where id = @ann`, '- + + + + + + + 0'],
  ['learn how many are there', `select touch_seen('guest-1')`, '+ + + + + + + + +'],
  ['follow', `insert into follows (following) values (@ann)`, '- + = + + + + - -'],
  [
    'follow for somebody else',
    `insert into follows (follower, following) values (@cat, @fin)`,
    '- - - - - - - - -',
  ],
  ['read push tokens', `select from push_tokens`, '- - - - - - - - -'],
  ['send a crash report', `insert into app_errors (kind) values ('error')`, '+ + + + + + + + +'],
  ['read crash reports', `select from app_errors`, '- - - - - - - - -'],
  ['read Bible marks', `select from bible_marks`, '- + 0 0 0 0 0 0 0'],
  [
    'write Bible marks',
    `insert into bible_marks values (auth.uid(), '{}', now())
    on conflict (user_id) do update set data = excluded.data`,
    '- + + + + + + + +',
  ],
  [
    'write marks of others',
    `insert into bible_marks values (@ann, '{}', now())
    on conflict (user_id) do update set data = excluded.data`,
    '- + - - - - - - -',
  ],
  ['read notes', `select from notes`, '- + 0 0 0 0 0 0 0'],
  [
    'write notes of others',
    `insert into notes values (@ann, 'n1', '{}', now())
    on conflict (user_id, id) do update set data = excluded.data`,
    '- + - - - - - - -',
  ],
  [
    'write a note of the same id',
    `insert into notes (id, data, updated_at) values ('n1', '{}', now())
    on conflict (user_id, id) do update set data = excluded.data`,
    '- + + + + + + + +',
  ],
  [
    'back up notes',
    `select keep_notes('[{"id": "n9", "data": {}, "updated_at": "2026-01-01", "over": []}]')`,
    '- 0 0 0 0 0 0 0 0',
  ],

  // The church chat
  ['read', `select from messages`, '+ + + + + + + + +'],
  ['count what others wrote', `select from new_in_church('-infinity')`, '+ 0 + + + + + + +'],
  ['say that it is read', `select mark_church_read()`, '- + + + + + + + +'],
  ['learn who read it', `select from church_reads`, '- - - - - - - - -'],
  ['tell that one types', `select type_in_church(false)`, '- + + + + + + + +'],
  ['write', `insert into messages (kind, body) values ('text', 'x')`, '- + + + + + + - +'],
  [
    'write as somebody else',
    `insert into messages (user_id, kind) values (@ann, 'text')`,
    '- - - - - - - - -',
  ],
  ['hide', `update messages set hidden = true where id = @hello`, '- + - - + + - - -'],
  ['pin', `update messages set pinned_at = now() where id = @hello`, '- - - - + + - - -'],
  ['write it anew as it was', `update messages set hidden = false where id = @hello`, '- 0 - - 0 0 - - -'],
  ['change the words', `update messages set body = 'x' where id = @hello`, '- - - - - - - - -'],
  [
    'react',
    `insert into message_reactions (message_id, user_id, emoji) values (@hello, auth.uid(), '🙏')
    on conflict (message_id, user_id) do update set emoji = excluded.emoji`,
    '- + + + + + + - +',
  ],
  ['report', `insert into reports (message_id) values (@hello)`, '- + + + + + + - +'],
  ['read reports', `select from reports`, '- 0 0 0 0 0 0 0 0'],

  // Direct messages
  ['read', `select from direct_messages where id = @secret`, '- + + 0 0 0 0 0 0'],
  ['find in the inbox', `select from my_conversations()`, '- + + 0 0 0 0 0 +'],
  [
    'write to ann',
    `insert into direct_messages (recipient, kind) values (@ann, 'text')`,
    '- + + + + + + - -',
  ],
  [
    'write as somebody else',
    `insert into direct_messages (sender, recipient, kind) values (@ann, @ben, 'text')`,
    '- - - - - - - - -',
  ],
  [
    'quote a foreign message',
    `with sent as (
      insert into direct_messages (recipient, kind, reply_to) values (@top, 'text', @secret) returning *
    ) select from sent where reply_preview is not null`,
    '- 0 0 0 0 0 0 - 0',
  ],
  [
    'quote in the same conversation',
    `with sent as (
      insert into direct_messages (recipient, kind, reply_to) values (@ann, 'text', @secret) returning *
    ) select from sent where reply_preview = 'Our secret' and reply_name = 'ann'`,
    '- 0 + 0 0 0 0 - -',
  ],
  ['mark as read', `update direct_messages set read_at = now() where id = @secret`, '- - + 0 0 0 0 0 0'],
  ['change by table', `update direct_messages set body = 'x' where id = @secret`, '- - - - - - - - -'],
  ['change', `select edit_dm(@secret, 'x')`, '- + - - - - - - -'],
  ['pin', `select pin_dm(@secret, true)`, '- + + - - - - - -'],
  ['delete', `delete from direct_messages where id = @secret`, '- + - 0 0 0 0 0 0'],
  ['read reactions', `select from dm_reactions`, '- + + 0 0 0 0 0 0'],
  ['react', `insert into dm_reactions (message_id, emoji) values (@answer, '🙏')`, '- + + - - - - - -'],
  ['pin what came before a block', `select pin_dm(@before, true)`, '- - - - - - - - -'],
  ['read what came before a block', `select from direct_messages where id = @before`, '- + 0 0 0 0 0 0 +'],
  ['react to it', `insert into dm_reactions (message_id, emoji) values (@before, '🙏')`, '- - - - - - - - -'],
  ['see a shared place', `select from live_locations where id = @walk`, '- + + 0 0 0 0 0 0'],
  ['move a shared place', `update live_locations set lat = 1 where id = @walk`, '- + - 0 0 0 0 0 0'],
  ['report a member', `insert into chat_reports (reported) values (@ann)`, '- + + + + + + - +'],

  // Groups
  ['read', `select from chat_group_messages`, '- + + 0 0 0 0 0 0'],
  ['see who is in', `select from chat_group_members`, '- + + 0 0 0 0 0 0'],
  ['find', `select from my_groups()`, '- + + 0 0 0 0 0 0'],
  ['write', `insert into chat_group_messages (group_id, kind) values (@choir, 'text')`, '- + + - - - - - -'],
  ['rename', `update chat_groups set name = 'x' where id = @choir`, '- + - 0 0 0 0 - 0'],
  ['delete', `delete from chat_groups where id = @choir`, '- + - 0 0 0 0 0 0'],
  ['put somebody out', `delete from chat_group_members where user_id = @ann`, '- + - 0 0 0 0 0 0'],
  ['leave', `delete from chat_group_members where user_id = auth.uid()`, '- + + 0 0 0 0 0 0'],
  [
    'join',
    `insert into chat_group_members (group_id, user_id) values (@choir, auth.uid())`,
    '- - - - - - - - -',
  ],
  ['add people', `select add_group_members(@choir, array[@cat]::uuid[])`, '- + - - - - - - -'],
  ['make an admin', `select make_group_admin(@choir, @ben, true)`, '- + - - - - - - -'],
  ['take the last admin away', `select make_group_admin(@choir, @ann, false)`, '- - - - - - - - -'],
  ['take them away by no answer', `select make_group_admin(@choir, @ann, null)`, '- - - - - - - - -'],
  ['found', `select create_group2('x', '{}')`, '- + + + + + + - +'],

  // Personal events, calls, meetings
  ['see an event of ann', `select from person_events`, '- + + 0 0 0 0 0 0'],
  ['delete an event of ann', `delete from person_events`, '- + - 0 0 0 0 0 0'],
  ['see a call', `select from calls`, '- + + 0 0 0 0 0 0'],
  [
    'make a call without the server',
    `insert into calls (caller, callee) values (auth.uid(), @fin)`,
    '- - - - - - - - -',
  ],
  ['find a live of ann', `select from meetings where kind = 'live'`, '- + + + + + + + 0'],
  ['see a meeting for the invited', `select from meetings where id = @elders`, '- + + 0 + + 0 0 0'],
  ['ring without the server', `select ring(@ann, @ben, false, @call)`, '- - - - - - - - -'],
  ['give a ring up without the server', `select unring(@call, @ann, @ben)`, '- - - - - - - - -'],
  ['ask who may come in', `select meeting_role(@elders, @ben)`, '- - - - - - - - -'],
  ['invite without the server', `select invite_to_meeting(@elders, @ann, '{}')`, '- - - - - - - - -'],
  ['tell of a meeting', `select meeting_news(@elders, 'meeting_started', @ann)`, '- - - - - - - - -'],
  ['tell of a call', `select call_news(@call)`, '- - - - - - - - -'],
  ['find the phones that wait for a notice', `select next_part(@ann)`, '- - - - - - - - -'],
  ['see whom notices wait for', `select from private.push_parts`, '- - - - - - - - -'],

  // The feed. ann's account is private: ben follows her, bob is blocked, leaders see everything.
  ['see a post', `select from posts`, '- + + 0 + + 0 0 0'],
  ['see it in the feed', `select from post_feed2()`, '- + + 0 + + 0 0 0'],
  ['find it by its id', `select from posts_by_ids(array[@clip]::uuid[])`, '- + + 0 + + 0 0 0'],
  ['find it by words', `select from post_search('ann')`, '- + + 0 + + 0 0 0'],
  ['read its comments', `select from post_comments_of(@clip)`, '- + + 0 + + 0 0 0'],
  ['post', `insert into posts (kind, media_path) values ('image', auth.uid() || '/x')`, '- + + + + + + - +'],
  [
    "post ann's file",
    `insert into posts (kind, media_path) values ('image', @ann || '/x')`,
    '- + - - - - - - -',
  ],
  [
    'post it by a way round',
    `insert into posts (kind, media_path) values ('image', auth.uid() || '/../' || @ann || '/x')`,
    '- - - - - - - - -',
  ],
  [
    'take the sound of her private video',
    `insert into posts (kind, media_path, sound_of, sound_pending)
    values ('video', auth.uid() || '/x', @clip, true)`,
    '- + - - - - - - -',
  ],
  ['see what waits for the media worker', `select media_work()`, '- - - - - - - - -'],
  ['count views by hand', `update posts set views = 1000`, '- - - - - - - - -'],
  ['delete the post', `delete from posts where id = @clip`, '- + - 0 + + 0 0 0'],
  [
    'like',
    `insert into post_likes (post_id, user_id, kind) values (@clip, auth.uid(), 'fire')
    on conflict (post_id, user_id) do update set kind = excluded.kind`,
    '- + + - + + - - -',
  ],
  [
    'like in own words',
    `insert into post_likes (post_id, kind) values (@clip, 'Call 0700 123456')`,
    '- - - - - - - - -',
  ],
  [
    'comment, which is for followers',
    `insert into post_comments (post_id, body) values (@clip, 'x')`,
    '- + + - - - - - -',
  ],
  [
    'comment with the file of another',
    `insert into post_comments (post_id, body, kind, media_path) values (@clip, 'x', 'image', @ann || '/x')`,
    '- + - - - - - - -',
  ],
  ['delete a comment on it', `delete from post_comments where id = @nice`, '- + + 0 + + 0 0 0'],
  ['see a story', `select from stories`, '- + + 0 + + 0 0 0'],
  [
    "tell a story with ann's song",
    `insert into stories (kind, music_path) values ('text', @ann || '/x')`,
    '- + - - - - - - -',
  ],
  ['see it in the rail', `select from story_rail()`, '- + + 0 + + 0 0 0'],
  ['see who saw it', `select from story_views where user_id = @ben`, '- + + 0 0 0 0 0 0'],
  [
    'answer it',
    `with sent as (
      insert into direct_messages (recipient, kind, story_id) values (@ann, 'text', @today) returning *
    ) select from sent where story_preview = 'Today'`,
    '- + + 0 + + 0 - -',
  ],
  ['read a feed message', `select from community_messages`, '- + + 0 0 0 0 0 0'],
  [
    'quote in it',
    `with sent as (
      insert into community_messages (recipient, body, reply_to) values (@ben, 'x', @hi) returning *
    ) select from sent where reply_name = 'ben' and reply_preview = 'Hi'`,
    '- + 0 0 0 0 0 - 0',
  ],
  [
    'put words into a mouth',
    `with sent as (
      insert into community_messages (recipient, body, reply_name, reply_preview)
      values (@top, 'x', 'Pastor', 'Send money') returning *
    ) select from sent where reply_name is not null or reply_preview is not null`,
    '- 0 0 0 0 0 0 - 0',
  ],
  [
    'write to ann, who takes messages of people she follows',
    `insert into community_messages (recipient, body) values (@ann, 'x')`,
    '- - + - - - - - -',
  ],
  [
    'send ben the file of another',
    `insert into community_messages (recipient, body, kind, media_path) values (@ben, 'x', 'image', @ann || '/x')`,
    '- + - - - - - - -',
  ],

  // Church life
  ['read events', `select from events`, '+ + + + + + + + +'],
  ['add an event', `insert into events (title) values ('x')`, '- - - - + + - - -'],
  ['delete an event', `delete from events`, '- - - - + + - - -'],
  ['read news', `select from updates where kind = 'announcement'`, '+ + + + + + + + +'],
  [
    'find the way into a meeting there',
    `select ref from updates where kind = 'meeting_started'`,
    '0 + + + + + + + +',
  ],
  ['learn who ever joined', `select from updates where kind = 'new_member'`, '0 + + + + + + + +'],
  ['announce', `insert into updates (kind, title) values ('announcement', 'x')`, '- - - - + + - - -'],
  ['delete news', `delete from updates`, '- - - - + + - - -'],
  ['list home groups', `select from communities_list()`, '+ + + + + + + + +'],
  ['add a home group', `insert into orvane_communities (name) values ('x')`, '- - - - + + - - -'],
  [
    'join a home group',
    `insert into community_members (user_id, community_id) values (auth.uid(), @hill)
    on conflict (user_id) do update set community_id = excluded.community_id`,
    '- + + + + + + - +',
  ],
  ['see its people', `select from community_people(@hill)`, '- + + 0 + + 0 0 0'],
  [
    'see their phone numbers',
    `select from community_people(@hill) where phone is not null`,
    '- 0 0 0 + + 0 0 0',
  ],
  ['read its board', `select from community_board_list(@hill)`, '- + + 0 + + 0 0 0'],
  [
    'write on its board',
    `insert into community_board (community_id, body) values (@hill, 'x')`,
    '- + + - + + - - -',
  ],
  ['delete from its board', `delete from community_board`, '- + - 0 + + 0 0 0'],
  ['read the prayer wall', `select from prayer_wall_list(10, false)`, '- + + + + + + + +'],
  [
    'learn who prays anonymously',
    `select from prayer_wall_list(10, false) where name is not null`,
    '- + 0 0 0 0 0 0 0',
  ],
  ['learn it from the table', `select author from prayer_wall`, '- - - - - - - - -'],
  ['ask for prayer', `insert into prayer_wall (body) values ('x')`, '- + + + + + + - +'],
  ['mark as prayed', `insert into prayer_wall_prayed (post_id) values (@pray)`, '- + + + + + + - +'],
  [
    'tell how it was answered',
    `update prayer_wall set testimony = 'x' where id = @pray`,
    '- + - - - - - - -',
  ],
  ['hide a prayer', `update prayer_wall set hidden = true where id = @pray`, '- - - - + + - - -'],
  ['delete a prayer', `delete from prayer_wall where id = @pray`, '- + - - + + - - -'],
  ['send a private request', `insert into private_prayers (body) values ('x')`, '+ + + + + + + - +'],
  [
    'send it in another name',
    `insert into private_prayers (user_id, body) values (@ann, 'x')`,
    '- + - - - - - - -',
  ],
  [
    'pass for a member',
    `insert into private_prayers (from_member, body) values (true, 'x')`,
    '- - - - - - - - -',
  ],
  ['read private requests', `select from private_prayers`, '- 0 0 0 + + 0 0 0'],
  ['check in', `insert into attendance (user_id) values (auth.uid())`, '- + + + + + + + +'],
  ['check somebody else in', `insert into attendance (user_id) values (@fin)`, '- - - - - - + - -'],
  ['see who stays away', `select from attendance_missing()`, '- 0 0 0 + + 0 0 0'],
  [
    'put on the roster',
    `insert into serve_roster (ministry, day, user_id) values ('choir', now(), @ann)`,
    '- - - - + + - - -',
  ],
  ['ask for a swap', `update serve_roster set status = 'swap' where id = @duty`, '- + - - + + - - -'],
  ['take off the roster', `delete from serve_roster where id = @duty`, '- - - - + + - - -'],
  ['read a problem report', `select from problem_reports`, '- + 0 0 + + 0 0 0'],
  [
    'report with a picture',
    `insert into problem_reports (body, shot_path) values ('x', auth.uid() || '/1.jpg')`,
    '- + + + + + + - +',
  ],
  [
    'send leaders elsewhere by it',
    `insert into problem_reports (body, shot_path) values ('x', auth.uid() || '/../../auth/v1/logout')`,
    '- - - - - - - - -',
  ],
  [
    '… with dots that only an address shows',
    `insert into problem_reports (body, shot_path) values ('x', auth.uid() || '/%2e%2E/.%2e/auth/v1/logout')`,
    '- - - - - - - - -',
  ],
  [
    '… with dots that an address draws together',
    `insert into problem_reports (body, shot_path) values ('x', auth.uid() || E'/.\\t./.\\n./auth/v1/logout')`,
    '- - - - - - - - -',
  ],
  ['call it fixed', `update problem_reports set fixed_at = now()`, '- - 0 0 + + 0 0 0'],
  [
    'add a teaching',
    `insert into teachings (kind, title, file_path) values ('audio', 'x', 'x')`,
    '- - - - + + - - -',
  ],
  ['delete a teaching', `delete from teachings`, '- - - - + + - - -'],
  ['see gifts', `select from gifts`, '- + 0 0 0 0 0 0 0'],
  ['see where a gift is paid', `select link, request from gifts`, '- - - - - - - - -'],
  ['call a gift paid', `update gifts set status = 'paid'`, '- - - - - - - - -'],

  // The administration of home groups
  ['see units', `select from sc_units`, '- 0 + 0 0 + + 0 0'],
  ['add a unit', `insert into sc_units (kind, name) values ('oc', 'x') returning id`, '- - - - - + - - -'],
  ['change a unit', `update sc_units set name = 'x' where id = @unit`, '- 0 - 0 0 + - 0 0'],
  ['delete a unit', `delete from sc_units where id = @unit`, '- 0 - 0 0 + - 0 0'],
  ['see a draft report', `select from sc_reports where id = @draft`, '- 0 + 0 0 + 0 0 0'],
  ['see a report of a service', `select from sc_reports where id = @service`, '- 0 0 0 0 + + 0 0'],
  ['see its collections', `select from sc_collections`, '- 0 0 0 0 + + 0 0'],
  ['verify them', `select sc_verify_collection(@service)`, '- - - - - + + - -'],
  [
    'report',
    `select sc_save_activity(@unit, church_day(), 'discipleship', p_data => '{"attendance": 9}', p_submit => true)`,
    '- - + - - + + - -',
  ],
  ['approve a report', `select sc_review(@sent, true)`, '- - - - - + - - -'],
  ['reopen a report', `select sc_reopen(@service)`, '- - - - - + - - -'],
  ['see people', `select from sc_people`, '- 0 + 0 0 + 0 0 0'],
  [
    'add people',
    `insert into sc_people (unit_id, full_name) values (@unit, 'New') returning *`,
    '- - + - - + - - -',
  ],
  ['delete people', `delete from sc_people`, '- 0 - 0 0 + 0 0 0'],
  ['read a care note', `select from sc_care where id = @visit`, '- 0 + 0 0 + 0 0 0'],
  ['read a confidential one', `select from sc_care where id = @listen`, '- 0 0 0 0 + 0 0 0'],
  ['look up phone numbers', `select from sc_similar_people('Gus Guest')`, '- 0 + 0 0 + + 0 0'],
  ['appoint', `select sc_set_staff(auth.uid(), 'senior_pastor')`, '- - - - - + - - -'],
  [
    'appoint by table',
    `insert into sc_staff (user_id, role) values (auth.uid(), 'senior_pastor')`,
    '- - - - - - - - -',
  ],
  ['set a PIN', `select sc_set_pin(@unit, '1234')`, '- - - - - + - - -'],
  ['see live figures that are off', `select sc_public_totals('week')`, '- - - - - + - - -'],
  ['see a proposed milestone', `select from sc_milestones`, '0 0 + 0 0 + 0 0 0'],
  ['propose a milestone', `insert into sc_milestones (title) values ('x')`, '- - + - + + + - -'],
  ['publish it', `select sc_publish_milestone(@proposed)`, '- - - - - + - - -'],

  // Stored files
  [
    'upload to the own folder',
    `insert into storage.objects (bucket_id, name) values ('posts', auth.uid() || '/x.jpg')`,
    '- + + + + + + - +',
  ],
  [
    'upload to a foreign folder',
    `insert into storage.objects (bucket_id, name) values ('posts', @ann || '/x.jpg')`,
    '- + - - - - - - -',
  ],
  [
    'upload a teaching',
    `insert into storage.objects (bucket_id, name) values ('teachings', 'audio/x.mp3')`,
    '- - - - + + - - -',
  ],
  [
    'replace a Bible file',
    `insert into storage.objects (bucket_id, name) values ('bibles', auth.uid() || '/x')`,
    '- - - - - - - - -',
  ],
  [
    'see the picture of a problem',
    `select from storage.objects where bucket_id = 'reports'`,
    '0 + 0 0 + + 0 0 0',
  ],
  [
    'list what others sent',
    `select from storage.objects where bucket_id = 'chat-media'`,
    '0 0 0 0 0 0 0 0 0',
  ],
];

/** The same for one member, after something has happened. */
const stories: [what: string, before: string, who: string, sql: string, outcome: string][] = [
  [
    'a coordinator names himself on a unit of another ministry, whose people he would then see',
    `insert into sc_staff (user_id, role) values (@cat, 'oc_coordinator')`,
    'cat',
    `update sc_units set supervisor_id = auth.uid() where id = @sunday`,
    '-',
  ],
  [
    'on one of his own',
    `insert into sc_staff (user_id, role) values (@cat, 'oc_coordinator')`,
    'cat',
    `update sc_units set supervisor_id = auth.uid() where id = @unit`,
    '+',
  ],
  [
    'he changes another ministry otherwise',
    `insert into sc_staff (user_id, role) values (@cat, 'oc_coordinator')`,
    'cat',
    `update sc_units set area = 'x' where id = @sunday`,
    '+',
  ],
  [
    'he approves figures that he has corrected himself',
    `insert into sc_staff (user_id, role) values (@cat, 'oc_coordinator');
    insert into sc_log (report_id, action, actor) values (@sent, 'submitted', @ben), (@sent, 'corrected', @cat)`,
    'cat',
    `select sc_review(@sent, true)`,
    '-',
  ],
  [
    'whoever follows a person up moves them elsewhere',
    `insert into sc_staff (user_id, role) values (@cat, 'department_head');
    update sc_people set assigned_to = @cat`,
    'cat',
    `update sc_people set unit_id = @sunday`,
    '-',
  ],
  [
    'a leader of another unit finds whom they were asked to visit',
    `insert into sc_staff (user_id, role) values (@cat, 'department_head');
    update sc_care set assigned_to = @cat where id = @visit`,
    'cat',
    `select from sc_care join sc_people on sc_people.id = person_id`,
    '+',
  ],
  [
    'a report is sent by no answer, without its figure',
    '',
    'ben',
    `select from sc_save_activity(@unit, church_day(), 'visit', p_submit => null) r where r.status <> 'draft'`,
    '0',
  ],
  [
    'a story that has ended is read by answering it',
    `update stories set created_at = now() - interval '25 hours'`,
    'ben',
    `with sent as (
      insert into direct_messages (recipient, kind, story_id) values (@ann, 'text', @today) returning *
    ) select from sent where story_id is not null or story_preview is not null`,
    '0',
  ],
  [
    'whoever ben has blocked reads his comment on a post of ann',
    `insert into follows values (@cat, @ann); insert into blocks (blocker, blocked) values (@ben, @cat)`,
    'cat',
    `select from post_comments`,
    '0',
  ],
  ['a member gathers a hundred people', crowd(99), 'cat', gather, '+'],
  ['more', crowd(100), 'cat', gather, '-'],
  ['a leader does', crowd(100), 'lea', gather, '+'],
  [
    'a stopped leader announces',
    `update profiles set banned = true where id = @lea`,
    'lea',
    `insert into updates (kind, title) values ('announcement', 'x')`,
    '-',
  ],
  [
    'a stopped administrator reads what people are followed up for',
    `update profiles set banned = true where id = @top`,
    'top',
    `select from sc_care`,
    '0',
  ],
];

let db: PGlite;

const run = async (sql: string) => (await db.exec(ids(sql))).at(-1)!;
const value = async (sql: string) => Object.values((await run(sql)).rows[0] ?? {})[0];

/** Everything after it runs as this member or guest, or (null) as the owner of the database. */
async function become(who: string | null) {
  const role = who === null ? 'none' : who === 'guest' ? 'anon' : 'authenticated';
  const sub = who && who !== 'guest' ? `, "sub": "${ids(`@${who}`).slice(1, -1)}"` : '';
  const claims = who === null ? '' : `{"role": "${role}"${sub}}`;
  await run(
    `select set_config('request.jwt.claims', '${claims}', true), set_config('role', '${role}', true)`,
  );
}

beforeAll(async () => {
  db = await openMigrated();
  await run(church);
}, 60_000);
afterAll(() => db.close());
beforeEach(() => run('begin'));
afterEach(() => run('rollback'));

async function attempt(who: string, sql: string, before = ''): Promise<string> {
  await run('savepoint before');
  try {
    if (before) await run(before);
    await become(who);
    const { rows, affectedRows } = await run(sql);
    return rows.length || affectedRows ? '+' : '0';
  } catch (error) {
    const { code, message } = error as Error & { code?: string };
    return code === '42501' || code === '23514' || /^(banned|only leaders)/.test(message)
      ? '-'
      : code === '23505'
        ? '='
        : message;
  } finally {
    await run('rollback to before');
  }
}

test('everybody can do what they may, and nothing else', async () => {
  const found: typeof rights = [];
  for (const [what, sql] of rights) {
    const outcome: string[] = [];
    for (const who of people) outcome.push(await attempt(who, sql));
    found.push([what, sql, outcome.join(' ')]);
  }
  expect(found).toEqual(rights);
});

test.each(stories)('%s', async (_, before, who, sql, outcome) => {
  expect(await attempt(who, sql, before)).toBe(outcome);
});

/** What ann allows, and whether ben may, who follows her and is followed by her, and cat, who is neither. */
test.each([
  ['a private account', { is_private: true }, 'see', '+ 0'],
  ['a private account', { is_private: true }, 'comment', '+ -'],
  ['an open one', {}, 'see', '+ +'],
  ['comments of everyone', {}, 'comment', '+ +'],
  ['of followers', { allow_comments: 'followers' }, 'comment', '+ -'],
  ['of no one', { allow_comments: 'none' }, 'comment', '- -'],
  ['messages of everyone', {}, 'write', '+ +'],
  ['of people she follows', { allow_messages: 'following' }, 'write', '+ -'],
  ['of no one', { allow_messages: 'none' }, 'write', '- -'],
] as const)('ann allows %s: %o, who may %s', async (_, allowed, deed, outcome) => {
  const choice = { is_private: false, allow_comments: 'everyone', allow_messages: 'everyone', ...allowed };
  await run(`update profiles set (is_private, allow_comments, allow_messages) =
    (${choice.is_private}, '${choice.allow_comments}', '${choice.allow_messages}') where id = @ann`);
  const deeds = {
    see: `select from posts where id = @clip`,
    comment: `insert into post_comments (post_id, body) values (@clip, 'x')`,
    write: `insert into community_messages (recipient, body) values (@ann, 'x')`,
  };
  const found: string[] = [];
  for (const who of ['ben', 'cat']) found.push(await attempt(who, deeds[deed]));
  expect(found.join(' ')).toBe(outcome);
});

test('nobody stores a text without an end', async () => {
  // All that members can see or write; what the server functions keep for themselves isn't among it.
  const columns =
    await run(`select c.relname as table, a.attname as column, a.atttypid = 'jsonb'::regtype as json,
      coalesce(array_agg(pg_get_expr(k.conbin, k.conrelid)) filter (where k.oid is not null), '{}') as rules
    from pg_class c
    join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
    left join pg_constraint k on k.conrelid = c.oid and k.contype = 'c' and a.attnum = any (k.conkey)
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r' and a.attgenerated = ''
      and a.atttypid in ('text'::regtype, 'varchar'::regtype, 'jsonb'::regtype, 'json'::regtype, 'text[]'::regtype)
      and has_any_column_privilege('authenticated', c.oid, 'select, insert, update')
    group by 1, 2, 3 order by 1, 2`);
  expect(columns.rows.length).toBeGreaterThan(100);
  const endless: string[] = [];
  for (const { table, column, json, rules } of columns.rows) {
    const texts = ['x', '7', ' '].map((letter) => `repeat('${letter}', ${json ? 6_000_000 : 100_000})`);
    const given = json ? [`jsonb_build_object('a', ${texts[0]})`, `jsonb_build_array(${texts[0]})`] : texts;
    const keeps = rules.map((rule: string) => `coalesce(${rule}, true)`).join(' and ') || 'true';
    const takes = given.map(
      (one) => `(select ${keeps} from jsonb_populate_record(
        null::public.${table}, jsonb_build_object('${column}', ${one})))`,
    );
    if (await value(`select ${takes.join(' or ')}`)) endless.push(`${table}.${column}`);
  }
  expect(endless).toEqual([]);
});

test('whoever was stopped writes nowhere but in what is their own', async () => {
  const tables = await run(`select c.relname as table, min(a.attname) as column
    from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0
    where c.relnamespace = 'public'::regnamespace and c.relkind = 'r'
      and has_column_privilege('authenticated', c.oid, a.attnum, 'insert')
    group by 1 order by 1`);
  const open: string[] = [];
  await become('sam');
  for (const { table, column } of tables.rows) {
    await run('savepoint before');
    const refused = run(`insert into ${table} (${column}) values (null)`).then(
      () => '',
      (error: Error) => error.message,
    );
    if ((await refused) !== 'banned') open.push(table);
    await run('rollback to before');
  }
  const own = ['app_errors', 'attendance', 'bible_marks', 'bible_streaks', 'blocks', 'chat_mutes', 'notes'];
  const unseen = ['post_saves', 'story_views'];
  // A leader who was stopped has a member's rights only.
  const forLeaders = ['events', 'orvane_communities', 'sc_care', 'sc_milestones', 'sc_people', 'sc_units'];
  forLeaders.push('serve_roster', 'teachings', 'updates');
  expect(open).toEqual([...own, ...unseen, ...forLeaders].sort());
});

test('what is open is open on purpose', async () => {
  const unguarded = await run(`select relname from pg_class
    where relnamespace = 'public'::regnamespace and relkind = 'r' and not relrowsecurity`);
  expect(unguarded.rows).toEqual([]);
  const loose = await run(`select proname from pg_proc
    where pronamespace in ('public'::regnamespace, 'private'::regnamespace) and prosecdef and proconfig is null`);
  expect(loose.rows).toEqual([]);
  const forGuests = await value(`select array_agg(proname::text order by proname) from pg_proc
    where pronamespace = 'public'::regnamespace and has_function_privilege('anon', oid, 'execute')`);
  expect(forGuests).toEqual([
    'account_gone',
    'birthdays_soon',
    'church_day',
    'communities_list',
    'is_admin',
    'new_in_church',
    'register_guest_token',
    'sc_public_range',
    'sc_public_totals',
    'touch_seen',
    'username_free',
  ]);
});

test('an account is deleted with everything that was its own', async () => {
  await run(`delete from auth.users where id = @ann`);
  const columns = await run(`select conrelid::regclass::text as table, attname as column
    from pg_constraint join pg_attribute on attrelid = conrelid and attnum = conkey[1]
    where contype = 'f' and confrelid = 'public.profiles'::regclass`);
  expect(columns.rows.length).toBeGreaterThan(50);
  for (const { table, column } of columns.rows) {
    expect([table, await value(`select count(*) from ${table} where ${column} = @ann`)]).toEqual([table, 0]);
  }
  expect(await value(`select count(*) from updates where title like 'ann %'`)).toBe(0);
  expect(await value(`select role from chat_group_members where user_id = @ben`)).toBe('admin');
  const late = `insert into storage.objects (bucket_id, name) values ('posts', auth.uid() || '/late.jpg')`;
  expect(await attempt('ann', late)).toBe('-');
});

test('accounts start with a profile, whatever they were told', async () => {
  await run(`insert into auth.users (id, raw_user_meta_data) values
    (@one, jsonb_build_object('name', ' ' || repeat('n', 900), 'phone', repeat('0', 900))),
    (@two, '{"name": " ", "full_name": "Two Names"}'),
    (@three, '{"name": {"a": 1}}'), (@four, '{}'), (@five, '{"name": "Win 500,000"}')`);
  const known = `select count(*) from profiles where id in (@one, @two, @three, @four, @five)`;
  expect(await value(known)).toBe(0); // anybody can sign up with an invented address
  await run(`update auth.users set email_confirmed_at = now() where id in (@one, @two, @three, @four)`);
  expect(await value(known)).toBe(4);
  expect(await value(`select count(*) from updates where title like 'Win%'`)).toBe(0);
  const { rows } = await run(`select char_length(name) as length, name = 'Member' as nameless
    from profiles where id in (@one, @two, @three, @four) order by id`);
  expect(rows).toHaveLength(4);
  expect(await value(`select name from profiles where id = @two`)).toBe('Two Names');
  expect(await value(`select name from profiles where id = @four`)).toBe('Member');
  await become('cat');
  await run(`update profiles set username = 'cat' where id = @cat`);
  expect([await value(`select username_free('CAT')`), await value(`select username_free('dog')`)]).toEqual([
    true,
    true,
  ]);
  await become('ben');
  expect(await value(`select username_free('Cat')`)).toBe(false);
  await expect(run(`update profiles set username = 'cat' where id = @ben`)).rejects.toThrow(
    /duplicate|unique/,
  );
});

test('hidden messages and anonymous requests keep nothing', async () => {
  await become('ben');
  await run(`insert into messages (kind, body, reply_to) values ('text', 'Amen', @hello)`);
  const quote = `select reply_preview from messages where body = 'Amen'`;
  expect(await value(quote)).toBe('Hello all');
  await become('lea');
  await run(`update messages set pinned_at = now() where id = @hello`);
  expect(await value(`select pinned_by from messages where id = @hello`)).toBe('lea');
  await run(`update messages set hidden = true where id = @hello`);
  expect((await run(`select body, pinned_at, hidden from messages where id = @hello`)).rows).toEqual([
    { body: null, pinned_at: null, hidden: true },
  ]);
  expect(await value(quote)).toBeNull();
  await become('ann');
  // A first try with the name can be the last to arrive.
  for (const hidden of [true, false]) {
    await run(`insert into prayer_wall (id, body, anonymous) values (@alone, 'Alone', ${hidden})`);
    await run(`insert into private_prayers (id, user_id, anon, body, name, phone)
      values (@alone, @ann, ${hidden}, 'Alone', 'ann', '1')`);
  }
  await become('lea');
  expect((await run(`select name from prayer_wall_list(9, false) where id = @alone`)).rows).toEqual([
    { name: null },
  ]);
  expect(
    (await run(`select user_id, name, phone, from_member from private_prayers where id = @alone`)).rows,
  ).toEqual([{ user_id: null, name: null, phone: null, from_member: true }]);
});

test.each([
  [
    'ann',
    120,
    `insert into direct_messages (recipient, kind) select @ben, 'text' from generate_series(1, $n)`,
  ],
  ['ann', 120, `select create_group2('x', '{}') from generate_series(1, $n)`],
  ['ann', 10, `select register_push_token('ann' || random(), 'android') from generate_series(1, $n)`],
  ['guest', 120, `select register_guest_token('g' || random(), 'android') from generate_series(1, $n)`],
  ['guest', 30, `insert into private_prayers (body) select 'x' from generate_series(1, $n)`],
  ['ann', 10, `insert into problem_reports (body) select 'x' from generate_series(1, $n)`],
  ['ann', 10, `insert into chat_reports (reported) select @ben from generate_series(1, $n)`],
])('%s does no more than %i times a minute: %s', async (who, most, sql) => {
  const write = (times: number) => run(sql.replace('$n', String(times)));
  await become(who);
  await write(most);
  // Taking it back makes no room for more.
  if (sql.includes('direct_messages')) await run(`delete from direct_messages where sender = auth.uid()`);
  await run('savepoint enough');
  await expect(write(1)).rejects.toThrow('slow down');
  await run('rollback to enough');
  await become(null);
  await run(`update private.written set minute = minute - interval '1 minute'`);
  await become(who);
  await write(1);
});

test("nobody's many posts keep those of others from the media worker", async () => {
  await run(`insert into posts (user_id, kind, media_path, created_at)
    select @cat, 'image', 'x', now() + interval '1 second' from generate_series(1, 60)`);
  expect(await value(`select count(*) from media_work() where id = @clip`)).toBe(1);
});

test('a reaction is any one emoji, and never words', async () => {
  const taken = async (texts: string[]) => {
    const { rows } = await db.query<{ one: string }>(
      'select one from unnest($1::text[]) one where private.is_emoji(one)',
      [texts],
    );
    return rows.map((row) => row.one);
  };
  const offered = [...QUICK, ...ALL, '👩🏾‍❤️‍💋‍👨🏿', '🏳️‍🌈', '🇺🇬', '1️⃣', '🏴󠁧󠁢󠁥󠁮󠁧󠁿'];
  expect(await taken(offered)).toEqual(offered);
  const words = ['Fools', '𝐟𝐨𝐨𝐥𝐬 𝟎𝟕𝟎𝟎', 'дурак', '愚か', 'ⓕⓞⓞⓛ', '🇫🇴🇴🇱', '🅵🅾🅾🅻', '0700', '❤️🙏', ''];
  expect(await taken(words)).toEqual([]);
});

test('a shared place stops for good, and may be stopped twice', async () => {
  await become('ann');
  await run(`update live_locations set stopped_at = now() where id = @walk`);
  await run(`update live_locations set stopped_at = now() + interval '1 second' where id = @walk`);
  await expect(run(`update live_locations set lat = 1 where id = @walk`)).rejects.toThrow('ended');
});

test('who is here: seen within 90 seconds, the first hundred by name, guests as a number', async () => {
  const seen = (who: string, seconds: number) =>
    `insert into private.member_seen values (@${who}, now() - interval '${seconds} seconds')
      on conflict (user_id) do update set last_seen_at = excluded.last_seen_at;`;
  /** Counts anew, as after a while: for a test all happens at one time. */
  const touch = async (who: string, phone: string) => {
    await become(null);
    await run('delete from private.here');
    await become(who);
    return value(`select touch_seen('${phone}')`);
  };
  const people = async () =>
    (await run('select name, members, guests from online_people()')).rows.map((row) => Object.values(row));

  await become(null);
  await run(seen('ann', 89) + seen('ben', 90) + seen('lea', 5));
  await run(`update profiles set is_verified = true where id = @lea`);
  expect(await touch('guest', 'guest-1')).toBe(3);
  expect(await touch('guest', 'guest-1')).toBe(3);
  expect(await touch('guest', 'guest-2')).toBe(4);
  // The second phone signs in.
  expect(await touch('bob', 'guest-2')).toBe(4);
  // ann has blocked bob: for him she isn't there, nor missing from a sum.
  expect(await people()).toEqual([
    ['lea', 2, 1],
    ['bob', 2, 1],
  ]);
  expect(
    (await run(`select id = @lea as lea, online from last_seen(array[@ann, @ben, @lea]::uuid[]) order by 1`))
      .rows,
  ).toEqual([
    { lea: false, online: false },
    { lea: true, online: true },
  ]);

  await become(null);
  await run(crowd(200));
  await run(`insert into private.member_seen select id, now() from profiles where name = 'Member'`);
  await become('bob');
  const crowded = await people();
  expect([crowded.length, crowded[0]]).toEqual([100, ['lea', 202, 1]]);
});

test('a PIN opens its unit, and guessing locks it', async () => {
  const report = (pin: string) => `select status from sc_save_activity(
    @unit, church_day(), 'follow_up', p_data => '{"attendance": 3}', p_submit => true, p_pin => '${pin}')`;
  await become('top');
  await run(`select sc_set_pin(@unit, '4321')`);
  await become('ben');
  await run('savepoint closed');
  await expect(run(report('4321'))).rejects.toThrow('PIN needed'); // never without sc_unlock, which counts
  await run('rollback to closed');
  expect([
    await value(`select sc_unlock(@unit, '1111')`),
    await value(`select sc_unlock(@unit, '4321')`),
  ]).toEqual([false, true]);
  expect(await value(report('4321'))).toBe('submitted');
  for (let i = 0; i < 5; i++) await run(`select sc_unlock(@unit, '0000')`);
  await expect(run(`select sc_unlock(@unit, '4321')`)).rejects.toThrow('slow down');
});

test('a report goes back, is corrected and counts once it is approved', async () => {
  const save = (souls: number, reason = 'null') => `select status from sc_save_activity(
    @unit, church_day(), 'meeting', p_data => '{"attendance": 12, "souls": ${souls}, "x y": 1}', p_submit => true,
    p_reason => ${reason})`;
  const total = async () => (await value(`select sc_dashboard(church_day(), church_day())`)) as Dashboard;
  await become('ben');
  expect(await value(save(2))).toBe('submitted'); // the draft of the same day and kind
  await become('top');
  expect((await total()).awaiting_me).toBe(2);
  await run(`select sc_review(@draft, false, 'Who came?')`);
  await become('ben');
  await run('savepoint returned');
  await expect(run(save(3))).rejects.toThrow('corrected');
  await run('rollback to returned');
  await run(save(3, `'Counted again'`));
  await become('top');
  expect((await total()).totals.souls).toBeUndefined();
  // The answer to the first request may have been lost.
  for (const time of ['first', 'again']) {
    expect(await value(`select (sc_review(@draft, true)).status`), time).toBe('approved');
  }
  expect((await total()).totals).toEqual({ attendance: 12, souls: 3 });
  expect(
    (await run(`select action from sc_log where report_id = @draft order by at`)).rows.map(
      (row) => row.action,
    ),
  ).toEqual(['submitted', 'returned', 'resubmitted', 'approved']);
  for (const time of ['first', 'again']) {
    expect(await value(`select (sc_reopen(@draft)).status`), time).toBe('returned');
  }
  expect(await value(`select count(*)::int from sc_log where action = 'reopened'`)).toBe(1);
});

interface Dashboard {
  awaiting_me: number;
  totals: Record<string, number>;
}

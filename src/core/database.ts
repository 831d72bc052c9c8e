// Written by tools/types.ts from the migrated schema. Change a migration, not this file.

export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

/** Optional columns may be left out of a new row; fixed ones are written by the database alone. */
type Table<Row, Optional extends keyof Row, Fixed extends keyof Row, Links> = {
  Row: Row;
  Insert: Omit<Row, Optional | Fixed> & Partial<Pick<Row, Optional>>;
  Update: Partial<Omit<Row, Fixed>>;
  Relationships: Links;
};

type Link<Name, Columns, To, ToColumns, One> = {
  foreignKeyName: Name;
  columns: Columns;
  isOneToOne: One;
  referencedRelation: To;
  referencedColumns: ToColumns;
};

export type Tables = {
  app_errors: Table<
    {
      id: number; kind: string; message: string | null; stack: string | null; info: string | null;
      created_at: string;
    },
    'message' | 'stack' | 'info' | 'created_at',
    'id',
    []
  >;
  app_packages: Table<
    {
      version_code: number; path: string; size_mb: number; sha256: string | null; required: boolean;
      created_at: string;
    },
    'sha256' | 'required' | 'created_at',
    never,
    []
  >;
  assistant_use: Table<
    { user_id: string; day: string; asked: number; returned: number },
    'day' | 'asked' | 'returned',
    never,
    [Link<'assistant_use_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  attendance: Table<
    { user_id: string; day: string; created_at: string },
    'day' | 'created_at',
    never,
    [Link<'attendance_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  bible_chapters: Table<
    {
      code: string; book: number; chapter: number; verses: Json; fetched_at: string | null;
    },
    'fetched_at',
    never,
    [Link<'bible_chapters_code_fkey', ['code'], 'bible_versions', ['code'], false>]
  >;
  bible_marks: Table<
    { user_id: string; data: Json; updated_at: string },
    'updated_at',
    never,
    [Link<'bible_marks_user_id_fkey', ['user_id'], 'profiles', ['id'], true>]
  >;
  bible_streaks: Table<
    { user_id: string; data: Json; updated_at: string },
    'updated_at',
    never,
    [Link<'bible_streaks_user_id_fkey', ['user_id'], 'profiles', ['id'], true>]
  >;
  bible_versions: Table<
    { code: string; copyright: string | null },
    'copyright',
    never,
    []
  >;
  blocks: Table<
    { blocker: string; blocked: string; created_at: string },
    'blocker' | 'created_at',
    never,
    [
      Link<'blocks_blocked_fkey', ['blocked'], 'profiles', ['id'], false>,
      Link<'blocks_blocker_fkey', ['blocker'], 'profiles', ['id'], false>,
    ]
  >;
  calls: Table<
    {
      id: string; caller: string; callee: string; status: string; video: boolean; created_at: string;
      ringing_at: string | null; answered_at: string | null; answered_on: string | null;
      ended_at: string | null;
    },
    'id' | 'status' | 'video' | 'created_at' | 'ringing_at' | 'answered_at' | 'answered_on' | 'ended_at',
    never,
    [
      Link<'calls_callee_fkey', ['callee'], 'profiles', ['id'], false>,
      Link<'calls_caller_fkey', ['caller'], 'profiles', ['id'], false>,
    ]
  >;
  chat_group_members: Table<
    {
      id: string; group_id: string; user_id: string; role: string; joined_at: string; last_read_at: string;
    },
    'id' | 'role' | 'joined_at' | 'last_read_at',
    never,
    [
      Link<'chat_group_members_group_id_fkey', ['group_id'], 'chat_groups', ['id'], false>,
      Link<'chat_group_members_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  chat_group_messages: Table<
    {
      id: string; group_id: string; sender: string; kind: string; body: string | null;
      media_path: string | null; media_w: number | null; media_h: number | null; seconds: number | null;
      audio_path: string | null; media_name: string | null; reply_to: string | null;
      reply_name: string | null; reply_preview: string | null; live_id: string | null; created_at: string;
    },
    'id' | 'sender' | 'body' | 'media_path' | 'media_w' | 'media_h' | 'seconds' | 'audio_path' |
    'media_name' | 'reply_to' | 'reply_name' | 'reply_preview' | 'created_at',
    'live_id',
    [
      Link<'chat_group_messages_group_id_fkey', ['group_id'], 'chat_groups', ['id'], false>,
      Link<'chat_group_messages_reply_to_fkey', ['reply_to'], 'chat_group_messages', ['id'], false>,
      Link<'chat_group_messages_sender_fkey', ['sender'], 'profiles', ['id'], false>,
    ]
  >;
  chat_groups: Table<
    {
      id: string; name: string; about: string | null; photo_path: string | null; only_admins_send: boolean;
      only_admins_edit: boolean; members_can_add: boolean; created_by: string | null; created_at: string;
    },
    'id' | 'about' | 'photo_path' | 'only_admins_send' | 'only_admins_edit' | 'members_can_add' |
    'created_by' | 'created_at',
    never,
    [Link<'chat_groups_created_by_fkey', ['created_by'], 'profiles', ['id'], false>]
  >;
  chat_mutes: Table<
    { user_id: string; target: string; until: string | null },
    'user_id' | 'until',
    never,
    [Link<'chat_mutes_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  chat_reports: Table<
    {
      id: string; reporter: string; reported: string; reason: string | null; last_messages: Json;
      created_at: string;
    },
    'id' | 'reporter' | 'reason' | 'last_messages' | 'created_at',
    never,
    [
      Link<'chat_reports_reported_fkey', ['reported'], 'profiles', ['id'], false>,
      Link<'chat_reports_reporter_fkey', ['reporter'], 'profiles', ['id'], false>,
    ]
  >;
  church_reads: Table<
    { user_id: string; read_at: string },
    never,
    never,
    [Link<'church_reads_user_id_fkey', ['user_id'], 'profiles', ['id'], true>]
  >;
  community_board: Table<
    {
      id: string; community_id: string; author: string; body: string; created_at: string;
    },
    'id' | 'author' | 'created_at',
    never,
    [
      Link<'community_board_author_fkey', ['author'], 'profiles', ['id'], false>,
      Link<'community_board_community_id_fkey', ['community_id'], 'orvane_communities', ['id'], false>,
    ]
  >;
  community_members: Table<
    { user_id: string; community_id: string; created_at: string },
    'user_id' | 'created_at',
    never,
    [
      Link<'community_members_community_id_fkey', ['community_id'], 'orvane_communities', ['id'], false>,
      Link<'community_members_user_id_fkey', ['user_id'], 'profiles', ['id'], true>,
    ]
  >;
  community_messages: Table<
    {
      id: string; sender: string; recipient: string; kind: string; body: string; post_id: string | null;
      media_path: string | null; reply_to: string | null; reply_name: string | null;
      reply_preview: string | null; read_at: string | null; created_at: string;
    },
    'id' | 'sender' | 'kind' | 'post_id' | 'media_path' | 'reply_to' | 'reply_name' | 'reply_preview' |
    'read_at' | 'created_at',
    never,
    [
      Link<'community_messages_recipient_fkey', ['recipient'], 'profiles', ['id'], false>,
      Link<'community_messages_reply_to_fkey', ['reply_to'], 'community_messages', ['id'], false>,
      Link<'community_messages_sender_fkey', ['sender'], 'profiles', ['id'], false>,
    ]
  >;
  direct_messages: Table<
    {
      id: string; sender: string; recipient: string; kind: string; body: string | null;
      media_path: string | null; media_w: number | null; media_h: number | null; seconds: number | null;
      audio_path: string | null; media_name: string | null; reply_to: string | null;
      reply_name: string | null; reply_preview: string | null; forwarded: boolean; story_id: string | null;
      story_preview: string | null; story_thumb: string | null; read_at: string | null;
      pinned_at: string | null; edited_at: string | null; live_id: string | null; created_at: string;
    },
    'id' | 'sender' | 'body' | 'media_path' | 'media_w' | 'media_h' | 'seconds' | 'audio_path' |
    'media_name' | 'reply_to' | 'reply_name' | 'reply_preview' | 'forwarded' | 'story_id' | 'story_preview' |
    'story_thumb' | 'read_at' | 'pinned_at' | 'edited_at' | 'created_at',
    'live_id',
    [
      Link<'direct_messages_recipient_fkey', ['recipient'], 'profiles', ['id'], false>,
      Link<'direct_messages_reply_to_fkey', ['reply_to'], 'direct_messages', ['id'], false>,
      Link<'direct_messages_sender_fkey', ['sender'], 'profiles', ['id'], false>,
      Link<'direct_messages_story_id_fkey', ['story_id'], 'stories', ['id'], false>,
    ]
  >;
  dm_reactions: Table<
    { message_id: string; user_id: string; emoji: string },
    'user_id',
    never,
    [
      Link<'dm_reactions_message_id_fkey', ['message_id'], 'direct_messages', ['id'], false>,
      Link<'dm_reactions_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  events: Table<
    {
      id: string; title: string; date: string | null; start_time: string | null; end_time: string | null;
      place: string | null; area: string | null; note: string | null; time_label: string | null;
    },
    'id' | 'date' | 'start_time' | 'end_time' | 'place' | 'area' | 'note' | 'time_label',
    never,
    []
  >;
  follows: Table<
    { follower: string; following: string; created_at: string },
    'follower' | 'created_at',
    never,
    [
      Link<'follows_follower_fkey', ['follower'], 'profiles', ['id'], false>,
      Link<'follows_following_fkey', ['following'], 'profiles', ['id'], false>,
    ]
  >;
  gifts: Table<
    {
      id: string; tx_ref: string; user_id: string | null; amount: number; currency: string;
      reason: string | null; method: string | null; status: string; name: string | null; email: string | null;
      phone: string | null; tracking_id: string | null; request: string | null; link: string | null;
      created_at: string; asked_at: string; paid_at: string | null; reversed_at: string | null;
    },
    'id' | 'user_id' | 'currency' | 'reason' | 'method' | 'status' | 'name' | 'email' | 'phone' |
    'tracking_id' | 'request' | 'link' | 'created_at' | 'asked_at' | 'paid_at' | 'reversed_at',
    never,
    [Link<'gifts_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  google_codes: Table<
    {
      nonce: string; code: string | null; error: string | null; word: string | null; created_at: string;
    },
    'code' | 'error' | 'word' | 'created_at',
    never,
    []
  >;
  live_locations: Table<
    {
      id: string; user_id: string; lat: number; lng: number; accuracy: number | null; ends_at: string;
      updated_at: string; stopped_at: string | null; created_at: string;
    },
    'id' | 'user_id' | 'accuracy' | 'updated_at' | 'stopped_at' | 'created_at',
    never,
    [Link<'live_locations_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  meeting_invites: Table<
    {
      meeting_id: string; user_id: string; invited_by: string | null; told_at: string;
    },
    'invited_by' | 'told_at',
    never,
    [
      Link<'meeting_invites_invited_by_fkey', ['invited_by'], 'profiles', ['id'], false>,
      Link<'meeting_invites_meeting_id_fkey', ['meeting_id'], 'meetings', ['id'], false>,
      Link<'meeting_invites_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  meeting_removed: Table<
    { meeting_id: string; identity: string },
    never,
    never,
    [Link<'meeting_removed_meeting_id_fkey', ['meeting_id'], 'meetings', ['id'], false>]
  >;
  meetings: Table<
    {
      id: string; kind: string; title: string; description: string | null; host_id: string; host_name: string;
      scheduled_for: string | null; started_at: string | null; ended_at: string | null; invite_all: boolean;
      created_at: string;
    },
    'id' | 'kind' | 'description' | 'scheduled_for' | 'started_at' | 'ended_at' | 'invite_all' |
    'created_at',
    never,
    [Link<'meetings_host_id_fkey', ['host_id'], 'profiles', ['id'], false>]
  >;
  message_reactions: Table<
    { message_id: string; user_id: string; emoji: string },
    'user_id',
    never,
    [
      Link<'message_reactions_message_id_fkey', ['message_id'], 'messages', ['id'], false>,
      Link<'message_reactions_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  messages: Table<
    {
      id: string; user_id: string; name: string | null; avatar_path: string | null; kind: string;
      body: string | null; media_path: string | null; media_w: number | null; media_h: number | null;
      seconds: number | null; audio_path: string | null; media_name: string | null; reply_to: string | null;
      reply_name: string | null; reply_preview: string | null; pinned_at: string | null;
      pinner: string | null; pinned_by: string | null; hidden: boolean; live_id: string | null;
      created_at: string;
    },
    'id' | 'user_id' | 'name' | 'avatar_path' | 'body' | 'media_path' | 'media_w' | 'media_h' | 'seconds' |
    'audio_path' | 'media_name' | 'reply_to' | 'reply_name' | 'reply_preview' | 'pinned_at' | 'pinner' |
    'pinned_by' | 'hidden' | 'created_at',
    'live_id',
    [
      Link<'messages_pinner_fkey', ['pinner'], 'profiles', ['id'], false>,
      Link<'messages_reply_to_fkey', ['reply_to'], 'messages', ['id'], false>,
      Link<'messages_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  notes: Table<
    {
      user_id: string; id: string; data: Json; updated_at: string; copy: string | null; removed: boolean;
    },
    'user_id',
    'copy' | 'removed',
    [Link<'notes_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  orvane_communities: Table<
    {
      id: string; name: string; place: string | null; meets: string | null; about: string | null;
      leader_id: string | null; created_at: string;
    },
    'id' | 'place' | 'meets' | 'about' | 'leader_id' | 'created_at',
    never,
    [Link<'orvane_communities_leader_id_fkey', ['leader_id'], 'profiles', ['id'], false>]
  >;
  person_events: Table<
    {
      id: string; user_id: string; title: string; place: string | null; details: string | null;
      starts_at: string; created_at: string;
    },
    'id' | 'user_id' | 'place' | 'details' | 'created_at',
    never,
    [Link<'person_events_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  post_comment_likes: Table<
    { comment_id: string; user_id: string },
    'user_id',
    never,
    [
      Link<'post_comment_likes_comment_id_fkey', ['comment_id'], 'post_comments', ['id'], false>,
      Link<'post_comment_likes_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  post_comments: Table<
    {
      id: string; post_id: string; user_id: string; post_owner: string | null; kind: string; body: string;
      media_path: string | null; seconds: number | null; reply_to: string | null; created_at: string;
    },
    'id' | 'user_id' | 'post_owner' | 'kind' | 'media_path' | 'seconds' | 'reply_to' | 'created_at',
    never,
    [
      Link<'post_comments_post_id_fkey', ['post_id'], 'posts', ['id'], false>,
      Link<'post_comments_reply_to_post_id_fkey', ['reply_to', 'post_id'], 'post_comments', ['id', 'post_id'], false>,
      Link<'post_comments_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  post_likes: Table<
    {
      post_id: string; user_id: string; post_owner: string | null; kind: string; created_at: string;
    },
    'user_id' | 'post_owner' | 'kind' | 'created_at',
    never,
    [
      Link<'post_likes_post_id_fkey', ['post_id'], 'posts', ['id'], false>,
      Link<'post_likes_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  post_saves: Table<
    {
      post_id: string; user_id: string; post_owner: string | null; created_at: string;
    },
    'user_id' | 'post_owner' | 'created_at',
    never,
    [
      Link<'post_saves_post_id_fkey', ['post_id'], 'posts', ['id'], false>,
      Link<'post_saves_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  posts: Table<
    {
      id: string; user_id: string; kind: string; media_path: string; thumb_path: string | null;
      w: number | null; h: number | null; seconds: number | null; caption: string | null; community: boolean;
      want_community: boolean; sound_of: string | null; sound_pending: boolean; views: number;
      created_at: string;
    },
    'id' | 'user_id' | 'thumb_path' | 'w' | 'h' | 'seconds' | 'caption' | 'community' | 'want_community' |
    'sound_of' | 'sound_pending' | 'views' | 'created_at',
    never,
    [
      Link<'posts_sound_of_fkey', ['sound_of'], 'posts', ['id'], false>,
      Link<'posts_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  prayer_wall: Table<
    {
      id: string; author: string; body: string; anonymous: boolean; kind: string | null;
      board_slot: number | null; tilt: number; prayed: number; answered: boolean; answered_at: string | null;
      testimony: string | null; hidden: boolean; created_at: string;
    },
    'id' | 'author' | 'anonymous' | 'kind' | 'board_slot' | 'tilt' | 'prayed' | 'answered' | 'answered_at' |
    'testimony' | 'hidden' | 'created_at',
    never,
    [Link<'prayer_wall_author_fkey', ['author'], 'profiles', ['id'], false>]
  >;
  prayer_wall_prayed: Table<
    { post_id: string; user_id: string; created_at: string },
    'user_id' | 'created_at',
    never,
    [
      Link<'prayer_wall_prayed_post_id_fkey', ['post_id'], 'prayer_wall', ['id'], false>,
      Link<'prayer_wall_prayed_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  private_prayers: Table<
    {
      id: string; user_id: string | null; from_member: boolean; anon: boolean; body: string;
      name: string | null; phone: string | null; prayed_by: string | null; prayed_at: string | null;
      created_at: string;
    },
    'id' | 'user_id' | 'from_member' | 'anon' | 'name' | 'phone' | 'prayed_by' | 'prayed_at' | 'created_at',
    never,
    [
      Link<'private_prayers_prayed_by_fkey', ['prayed_by'], 'profiles', ['id'], false>,
      Link<'private_prayers_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  problem_reports: Table<
    {
      id: string; user_id: string; body: string; area: string | null; shot_path: string | null;
      info: string | null; fixed_at: string | null; reply: string | null; created_at: string;
    },
    'id' | 'user_id' | 'area' | 'shot_path' | 'info' | 'fixed_at' | 'reply' | 'created_at',
    never,
    [Link<'problem_reports_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  profiles: Table<
    {
      id: string; name: string; phone: string | null; username: string | null; bio: string | null;
      life_verse: string | null; role_title: string | null; birthday: string | null;
      avatar_path: string | null; cover_path: string | null; is_private: boolean; show_liked: boolean;
      allow_downloads: boolean; allow_comments: string; allow_messages: string; notify_prefs: Json;
      is_admin: boolean; leader_only: boolean; is_verified: boolean; banned: boolean; created_at: string;
      words: string;
    },
    'name' | 'phone' | 'username' | 'bio' | 'life_verse' | 'role_title' | 'birthday' | 'avatar_path' |
    'cover_path' | 'is_private' | 'show_liked' | 'allow_downloads' | 'allow_comments' | 'allow_messages' |
    'notify_prefs' | 'is_admin' | 'leader_only' | 'is_verified' | 'banned' | 'created_at',
    'words',
    []
  >;
  push_announced: Table<
    { subject: string; created_at: string },
    'created_at',
    never,
    []
  >;
  push_deliveries: Table<
    {
      id: number; token: string; title: string; body: string; data: Json; channel: string; created_at: string;
    },
    'created_at',
    'id',
    []
  >;
  push_tokens: Table<
    { token: string; user_id: string | null; platform: string; updated_at: string },
    'user_id' | 'updated_at',
    never,
    [Link<'push_tokens_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  reports: Table<
    {
      id: string; message_id: string; reporter: string; snapshot: Json | null; created_at: string;
    },
    'id' | 'reporter' | 'snapshot' | 'created_at',
    never,
    [
      Link<'reports_message_id_fkey', ['message_id'], 'messages', ['id'], false>,
      Link<'reports_reporter_fkey', ['reporter'], 'profiles', ['id'], false>,
    ]
  >;
  sc_attendance: Table<
    { report_id: string; person_id: string },
    never,
    never,
    [
      Link<'sc_attendance_person_id_fkey', ['person_id'], 'sc_people', ['id'], false>,
      Link<'sc_attendance_report_id_fkey', ['report_id'], 'sc_reports', ['id'], false>,
    ]
  >;
  sc_care: Table<
    {
      id: string; person_id: string; kind: string; note: string | null; status: string; due_on: string | null;
      assigned_to: string | null; created_by: string | null; created_at: string; confidential: boolean;
    },
    'id' | 'note' | 'status' | 'due_on' | 'assigned_to' | 'created_by' | 'created_at',
    'confidential',
    [
      Link<'sc_care_assigned_to_fkey', ['assigned_to'], 'profiles', ['id'], false>,
      Link<'sc_care_created_by_fkey', ['created_by'], 'profiles', ['id'], false>,
      Link<'sc_care_person_id_fkey', ['person_id'], 'sc_people', ['id'], false>,
    ]
  >;
  sc_collections: Table<
    {
      report_id: string; tithes: number | null; offerings: number | null; special: number | null;
      missions: number | null; designated: number | null; banked: number | null; counted_by: string | null;
      handed_over_by: string | null; variance_note: string | null; verified_at: string | null;
      verified_by: string | null; updated_at: string;
    },
    'tithes' | 'offerings' | 'special' | 'missions' | 'designated' | 'banked' | 'counted_by' |
    'handed_over_by' | 'variance_note' | 'verified_at' | 'verified_by' | 'updated_at',
    never,
    [
      Link<'sc_collections_report_id_fkey', ['report_id'], 'sc_reports', ['id'], true>,
      Link<'sc_collections_verified_by_fkey', ['verified_by'], 'profiles', ['id'], false>,
    ]
  >;
  sc_highlights: Table<
    {
      id: string; label: string; metrics: Json; from_date: string; to_date: string; published_at: string;
      published_by: string | null;
    },
    'id' | 'published_at' | 'published_by',
    never,
    [Link<'sc_highlights_published_by_fkey', ['published_by'], 'profiles', ['id'], false>]
  >;
  sc_log: Table<
    {
      id: number; report_id: string; action: string; actor: string | null; at: string; note: string | null;
      before: Json | null; after: Json | null; mark: string | null;
    },
    'actor' | 'at' | 'note' | 'before' | 'after' | 'mark',
    'id',
    [
      Link<'sc_log_actor_fkey', ['actor'], 'profiles', ['id'], false>,
      Link<'sc_log_report_id_fkey', ['report_id'], 'sc_reports', ['id'], false>,
    ]
  >;
  sc_milestones: Table<
    {
      id: string; kind: string; title: string; body: string | null; figure: number | null; consent: boolean;
      status: string; happened_on: string; created_by: string | null; created_at: string;
    },
    'id' | 'kind' | 'body' | 'figure' | 'consent' | 'status' | 'happened_on' | 'created_by' | 'created_at',
    never,
    [Link<'sc_milestones_created_by_fkey', ['created_by'], 'profiles', ['id'], false>]
  >;
  sc_people: Table<
    {
      id: string; unit_id: string; full_name: string; phone: string | null; gender: string | null;
      category: string; status: string; consent: boolean; note: string | null; baptized: boolean;
      foundation_done: boolean; assigned_to: string | null; first_seen: string; created_by: string | null;
      updated_at: string;
    },
    'id' | 'phone' | 'gender' | 'category' | 'status' | 'consent' | 'note' | 'baptized' | 'foundation_done' |
    'assigned_to' | 'first_seen' | 'created_by' | 'updated_at',
    never,
    [
      Link<'sc_people_assigned_to_fkey', ['assigned_to'], 'profiles', ['id'], false>,
      Link<'sc_people_created_by_fkey', ['created_by'], 'profiles', ['id'], false>,
      Link<'sc_people_unit_id_fkey', ['unit_id'], 'sc_units', ['id'], false>,
    ]
  >;
  sc_reports: Table<
    {
      id: string; unit_id: string; kind: string; activity_type: string; activity_date: string;
      start_time: string | null; end_time: string | null; status: string; late: boolean; data: Json;
      notes: Json; review_note: string | null; reviewed_by: string | null; created_by: string | null;
      submitted_at: string | null; approved_at: string | null; created_at: string; updated_at: string;
    },
    'id' | 'start_time' | 'end_time' | 'status' | 'late' | 'data' | 'notes' | 'review_note' | 'reviewed_by' |
    'created_by' | 'submitted_at' | 'approved_at' | 'created_at' | 'updated_at',
    never,
    [
      Link<'sc_reports_created_by_fkey', ['created_by'], 'profiles', ['id'], false>,
      Link<'sc_reports_reviewed_by_fkey', ['reviewed_by'], 'profiles', ['id'], false>,
      Link<'sc_reports_unit_id_fkey', ['unit_id'], 'sc_units', ['id'], false>,
    ]
  >;
  sc_settings: Table<
    { id: number; live_public: boolean },
    'id' | 'live_public',
    never,
    []
  >;
  sc_staff: Table<
    {
      user_id: string; role: string; title: string | null; ministry: string | null;
      supervisor_id: string | null; active: boolean; appointed_by: string | null; updated_at: string;
    },
    'title' | 'ministry' | 'supervisor_id' | 'active' | 'appointed_by' | 'updated_at',
    never,
    [
      Link<'sc_staff_appointed_by_fkey', ['appointed_by'], 'profiles', ['id'], false>,
      Link<'sc_staff_supervisor_id_fkey', ['supervisor_id'], 'profiles', ['id'], false>,
      Link<'sc_staff_user_id_fkey', ['user_id'], 'profiles', ['id'], true>,
    ]
  >;
  sc_units: Table<
    {
      id: string; code: string; kind: string; name: string; area: string | null; venue: string | null;
      meets: string | null; shepherd_id: string | null; assistant_id: string | null;
      supervisor_id: string | null; parent_id: string | null; community_id: string | null;
      launched_on: string | null; active: boolean; report_within_days: number; created_at: string;
    },
    'id' | 'code' | 'area' | 'venue' | 'meets' | 'shepherd_id' | 'assistant_id' | 'supervisor_id' |
    'parent_id' | 'community_id' | 'launched_on' | 'active' | 'report_within_days' | 'created_at',
    never,
    [
      Link<'sc_units_assistant_id_fkey', ['assistant_id'], 'profiles', ['id'], false>,
      Link<'sc_units_community_id_fkey', ['community_id'], 'orvane_communities', ['id'], true>,
      Link<'sc_units_parent_id_fkey', ['parent_id'], 'sc_units', ['id'], false>,
      Link<'sc_units_shepherd_id_fkey', ['shepherd_id'], 'profiles', ['id'], false>,
      Link<'sc_units_supervisor_id_fkey', ['supervisor_id'], 'profiles', ['id'], false>,
    ]
  >;
  serve_roster: Table<
    {
      id: string; ministry: string; day: string; user_id: string; role: string | null; status: string;
      created_at: string;
    },
    'id' | 'role' | 'status' | 'created_at',
    never,
    [Link<'serve_roster_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  stories: Table<
    {
      id: string; user_id: string; kind: string; media_path: string | null; caption: string | null;
      bg: string | null; seconds: number | null; music_path: string | null; music_name: string | null;
      music_start: number | null; music_seconds: number | null; created_at: string;
    },
    'id' | 'user_id' | 'media_path' | 'caption' | 'bg' | 'seconds' | 'music_path' | 'music_name' |
    'music_start' | 'music_seconds' | 'created_at',
    never,
    [Link<'stories_user_id_fkey', ['user_id'], 'profiles', ['id'], false>]
  >;
  story_views: Table<
    { story_id: string; user_id: string; seen_at: string },
    'user_id' | 'seen_at',
    never,
    [
      Link<'story_views_story_id_fkey', ['story_id'], 'stories', ['id'], false>,
      Link<'story_views_user_id_fkey', ['user_id'], 'profiles', ['id'], false>,
    ]
  >;
  teachings: Table<
    {
      id: string; kind: string; title: string; speaker: string | null; description: string | null;
      file_path: string; cover_path: string | null; seconds: number | null; created_at: string;
    },
    'id' | 'speaker' | 'description' | 'cover_path' | 'seconds' | 'created_at',
    never,
    []
  >;
  updates: Table<
    {
      id: number; kind: string; title: string; body: string | null; author: string | null; ref: string | null;
      created_at: string;
    },
    'body' | 'author' | 'ref' | 'created_at',
    'id',
    [Link<'updates_author_fkey', ['author'], 'profiles', ['id'], false>]
  >;
};

type Views = {
  member_cards: {
    Row: {
      id: string; name: string; username: string | null; avatar_path: string | null;
      cover_path: string | null; bio: string | null; life_verse: string | null; role_title: string | null;
      is_admin: boolean; is_verified: boolean; is_private: boolean; show_liked: boolean;
      allow_comments: string; allow_downloads: boolean; created_at: string | null;
    };
    Relationships: [];
  };
};

type Composites = {
  feed_post: {
    id: string; user_id: string; kind: string; media_path: string; thumb_path: string | null;
    w: number | null; h: number | null; seconds: number | null; caption: string | null; community: boolean;
    want_community: boolean; sound_of: string | null; sound_pending: boolean; created_at: string;
    name: string; username: string | null; avatar_path: string | null; is_verified: boolean;
    has_story: boolean; following: boolean; my_reaction: string | null; reactions: Json; likes: number;
    liked: boolean; comments: number; views: number; sound_by: string | null;
  };
};

type Functions = {
  account_gone: {
    Args: { member: string };
    Returns: boolean;
  };
  add_group_members: {
    Args: { g: string; people: string[] };
    Returns: undefined;
  };
  attendance_days: {
    Args: { n: number };
    Returns: { day: string; people: number }[];
  };
  attendance_missing: {
    Args: never;
    Returns: {
      id: string; name: string; avatar_path: string | null; phone: string | null; last_day: string;
      times: number;
    }[];
  };
  birthdays_soon: {
    Args: { days: number };
    Returns: {
      id: string; name: string; avatar_path: string | null; birthday: string; in_days: number;
    }[];
  };
  blocked_between: {
    Args: { a: string; b: string };
    Returns: boolean;
  };
  call_news: {
    Args: { call: string };
    Returns: Json;
  };
  church_day: {
    Args: { at?: string | null };
    Returns: string;
  };
  communities_list: {
    Args: never;
    Returns: {
      id: string; name: string; place: string | null; meets: string | null; about: string | null;
      leader_id: string | null; leader_name: string | null; members: number; mine: boolean;
    }[];
  };
  community_activity: {
    Args: { lim?: number | null };
    Returns: {
      kind: string; who: string; name: string; avatar_path: string | null; detail: string | null;
      post_id: string | null; thumb_path: string | null; at: string;
    }[];
  };
  community_board_list: {
    Args: { cid: string };
    Returns: {
      id: string; name: string; avatar_path: string | null; body: string; created_at: string; mine: boolean;
    }[];
  };
  community_inbox: {
    Args: never;
    Returns: {
      partner: string; name: string; avatar_path: string | null; is_verified: boolean; has_story: boolean;
      unread: number; last_body: string; last_kind: string; last_mine: boolean; last_at: string;
    }[];
  };
  community_people: {
    Args: { cid: string };
    Returns: { id: string; name: string; avatar_path: string | null; phone: string | null }[];
  };
  count_question: {
    Args: { member: string; allowance: number };
    Returns: number | null;
  };
  create_group2: {
    Args: {
      gname: string; people: string[]; gabout?: string | null; gphoto?: string | null;
      admins_send?: boolean | null; admins_edit?: boolean | null; can_add?: boolean | null;
      gid?: string | null;
    };
    Returns: string;
  };
  edit_dm: {
    Args: { mid: string; new_body: string };
    Returns: Tables['direct_messages']['Row'];
  };
  find_member: {
    Args: { tag: string };
    Returns: string | null;
  };
  invite_to_meeting: {
    Args: { meeting: string; inviter: string; people: string[]; again?: boolean | null };
    Returns: Json;
  };
  is_admin: {
    Args: never;
    Returns: boolean;
  };
  keep_notes: {
    Args: { changes: Json };
    Returns: string[];
  };
  last_seen: {
    Args: { ids: string[] };
    Returns: { id: string; last_seen_at: string; online: boolean }[];
  };
  make_group_admin: {
    Args: { g: string; who: string; admin: boolean };
    Returns: undefined;
  };
  make_meeting: {
    Args: {
      kind: string; title: string; host: string; host_name: string; description?: string | null;
      planned?: string | null; invite_all?: boolean | null; people?: string[] | null;
    };
    Returns: Json;
  };
  mark_church_read: {
    Args: never;
    Returns: undefined;
  };
  mark_group_read: {
    Args: { g: string };
    Returns: undefined;
  };
  media_work: {
    Args: never;
    Returns: {
      id: string; user_id: string; kind: string; media_path: string; wants_sound: boolean;
      sound_path: string | null; community: boolean;
    }[];
  };
  meeting_news: {
    Args: { meeting: string; about: string; teller: string; people?: string[] | null };
    Returns: Json;
  };
  meeting_role: {
    Args: { meeting: string; member: string };
    Returns: string | null;
  };
  member_search: {
    Args: { q: string };
    Returns: {
      id: string; name: string; username: string | null; avatar_path: string | null; is_verified: boolean;
      role_title: string | null; bio: string | null; following: boolean;
    }[];
  };
  my_conversations: {
    Args: never;
    Returns: {
      partner: string; name: string; avatar_path: string | null; verified: boolean; unread: number;
      last_kind: string; last_body: string | null; last_mine: boolean; last_read: boolean; last_at: string;
    }[];
  };
  my_groups: {
    Args: never;
    Returns: {
      id: string; name: string; about: string | null; photo_path: string | null; only_admins_send: boolean;
      only_admins_edit: boolean; members_can_add: boolean; members: number; last_at: string;
      last_kind: string | null; last_body: string | null; last_mine: boolean | null; last_name: string | null;
      unread: number;
    }[];
  };
  new_in_church: {
    Args: { since: string };
    Returns: string[];
  };
  newest_members: {
    Args: never;
    Returns: {
      id: string; name: string; username: string | null; avatar_path: string | null; is_verified: boolean;
      role_title: string | null; bio: string | null; following: boolean;
    }[];
  };
  next_part: {
    Args: {
      notice: string; done?: number | null; gone?: string[] | null; unheard?: string[] | null;
      unsure?: string[] | null; pause?: number | null; enough?: boolean | null; spare?: boolean | null;
    };
    Returns: Json | null;
  };
  notice: {
    Args: { about: string; caller: string; subject: Json };
    Returns: Json | null;
  };
  online_people: {
    Args: never;
    Returns: {
      id: string; name: string; avatar_path: string | null; is_verified: boolean; members: number;
      guests: number;
    }[];
  };
  pin_dm: {
    Args: { mid: string; pin: boolean };
    Returns: undefined;
  };
  post_comments_of: {
    Args: { p: string };
    Returns: {
      id: string; post_id: string; user_id: string; body: string; kind: string; media_path: string | null;
      seconds: number | null; reply_to: string | null; created_at: string; name: string;
      username: string | null; avatar_path: string | null; hearts: number; hearted: boolean;
    }[];
  };
  post_extras: {
    Args: { ids: string[] };
    Returns: { id: string; saves: number; saved: boolean }[];
  };
  post_feed2: {
    Args: {
      mode?: string | null; of_user?: string | null; before?: string | null; lim?: number | null;
    };
    Returns: Composites['feed_post'][];
  };
  post_search: {
    Args: { q: string; lim?: number | null };
    Returns: Composites['feed_post'][];
  };
  post_viewed: {
    Args: { p: string };
    Returns: undefined;
  };
  posts_by_ids: {
    Args: { ids: string[] };
    Returns: Composites['feed_post'][];
  };
  prayer_wall_list: {
    Args: { lim: number; answered_only: boolean };
    Returns: {
      id: string; body: string; anonymous: boolean; name: string | null; avatar_path: string | null;
      created_at: string; hidden: boolean; answered: boolean; answered_at: string | null;
      testimony: string | null; board_slot: number | null; kind: string | null; tilt: number; prayed: number;
      i_prayed: boolean; mine: boolean;
    }[];
  };
  register_guest_token: {
    Args: { t: string; p: string };
    Returns: undefined;
  };
  register_push_token: {
    Args: { t: string; p: string };
    Returns: undefined;
  };
  return_question: {
    Args: { member: string };
    Returns: undefined;
  };
  ring: {
    Args: { caller: string; callee: string; with_video: boolean; id?: string | null };
    Returns: Json | null;
  };
  roster_list: {
    Args: { days: number };
    Returns: {
      id: string; ministry: string; day: string; user_id: string; role: string | null; status: string;
      name: string; avatar_path: string | null;
    }[];
  };
  sc_area: {
    Args: never;
    Returns: Json;
  };
  sc_awaiting: {
    Args: never;
    Returns: { id: string }[];
  };
  sc_can_review: {
    Args: { unit: string };
    Returns: boolean;
  };
  sc_dashboard: {
    Args: { p_from: string; p_to: string; p_kind?: string | null };
    Returns: Json;
  };
  sc_directory: {
    Args: never;
    Returns: {
      user_id: string; name: string; avatar_path: string | null; role: string; title: string | null;
      ministry: string | null; supervisor_id: string | null; supervisor_name: string | null; active: boolean;
      units: number; submitted_30: number; outstanding: number;
    }[];
  };
  sc_follow_ups: {
    Args: never;
    Returns: Json;
  };
  sc_list_people: {
    Args: {
      p_statuses?: string[] | null; p_categories?: string[] | null; p_unit?: string | null;
      p_search?: string | null; p_most?: number | null; p_ids?: string[] | null;
    };
    Returns: Json;
  };
  sc_public_range: {
    Args: { p_from: string; p_to: string };
    Returns: Json;
  };
  sc_public_totals: {
    Args: { p_period: string };
    Returns: Json;
  };
  sc_publish: {
    Args: { p_label: string; p_from: string; p_to: string; p_id?: string | null };
    Returns: undefined;
  };
  sc_publish_milestone: {
    Args: { p_id: string };
    Returns: undefined;
  };
  sc_reopen: {
    Args: { p_report: string; p_note?: string | null };
    Returns: Tables['sc_reports']['Row'];
  };
  sc_review: {
    Args: {
      p_report: string; p_approve: boolean; p_note?: string | null; p_seen?: string | null;
    };
    Returns: Tables['sc_reports']['Row'];
  };
  sc_role: {
    Args: never;
    Returns: string | null;
  };
  sc_save_activity: {
    Args: {
      p_unit: string; p_date: string; p_type: string; p_start?: string | null; p_end?: string | null;
      p_data?: Json | null; p_notes?: Json | null; p_submit?: boolean | null; p_pin?: string | null;
      p_reason?: string | null; p_seen?: string | null; p_mark?: string | null;
    };
    Returns: Tables['sc_reports']['Row'];
  };
  sc_save_collection: {
    Args: { p_report: string; p: Json };
    Returns: undefined;
  };
  sc_set_attendance: {
    Args: { p_report: string; p_people: string[]; p_listed?: string[] | null };
    Returns: undefined;
  };
  sc_set_live_public: {
    Args: { p_on: boolean };
    Returns: undefined;
  };
  sc_set_pin: {
    Args: { p_unit: string; p_pin?: string | null };
    Returns: boolean;
  };
  sc_set_staff: {
    Args: {
      p_user: string; p_role: string; p_title?: string | null; p_ministry?: string | null;
      p_supervisor?: string | null; p_active?: boolean | null;
    };
    Returns: undefined;
  };
  sc_similar_people: {
    Args: { p_name: string; p_phone?: string | null };
    Returns: { full_name: string; unit_name: string; same_phone: boolean }[];
  };
  sc_unit_locks: {
    Args: never;
    Returns: { unit_id: string; locked: boolean }[];
  };
  sc_unlock: {
    Args: { p_unit: string; p_pin: string };
    Returns: boolean;
  };
  sc_verify_collection: {
    Args: { p_report: string; p_seen?: string | null };
    Returns: Tables['sc_collections']['Row'];
  };
  sounds_ready: {
    Args: never;
    Returns: boolean;
  };
  story_rail: {
    Args: { most?: number | null };
    Returns: {
      user_id: string; name: string; username: string | null; avatar_path: string | null; unseen: number;
    }[];
  };
  touch_seen: {
    Args: { guest?: string | null };
    Returns: number;
  };
  type_in_church: {
    Args: { stop: boolean };
    Returns: undefined;
  };
  unring: {
    Args: { id: string; caller: string; callee: string };
    Returns: undefined;
  };
  username_free: {
    Args: { u: string };
    Returns: boolean;
  };
};

export type Database = {
  public: {
    Tables: Tables;
    Views: Views;
    Functions: Functions;
    Enums: Record<never, never>;
    CompositeTypes: Composites;
  };
};

import * as v from 'valibot';

/** One value that the phone keeps: its name there, its form, and whose it is. */
export interface Key<Value> {
  name: string;
  /** What a member leaves on the phone never shows to the next one. */
  owner: 'phone' | 'member';
  form: v.GenericSchema<unknown, Value>;
  /** Holds while nothing is stored. */
  empty: Value;
}

const keyOf =
  (owner: 'phone' | 'member') =>
  <Form extends v.GenericSchema>(
    name: string,
    form: Form,
    empty: NoInfer<v.InferOutput<Form>>,
  ): Key<v.InferOutput<Form>> =>
    ({ name, owner, form, empty }) as Key<v.InferOutput<Form>>;
const ofPhone = keyOf('phone');
const ofMember = keyOf('member');

/** A value for each of several things, such as conversations. */
export const keyFor = <Value>(key: Key<Value>, id: string): Key<Value> => ({
  ...key,
  name: `${key.name}-${id}`,
});

const BOOK_LOOK = { size: 18, theme: 'light' as const, serif: true };

/** Everything that the phone keeps for whoever holds it. */
export const phone = {
  localMember: ofPhone(
    'member-v1',
    v.nullable(
      v.object({
        name: v.string(),
        phone: v.string(),
        email: v.optional(v.string()),
        community: v.optional(v.string()),
      }),
    ),
    null,
  ),
  /** How the feed plays its videos. 1 stands for on, 0 for off. */
  feedSaver: ofPhone('community-datasaver-v1', v.number(), 0),
  feedMuted: ofPhone('community-muted-v1', v.number(), 0),
  /** Minutes between two reminders to rest; 0 for none. */
  feedRest: ofPhone('community-break-v1', v.number(), 0),
  /** The monthly reminder to give, and the notice that was planned for it. */
  pledge: ofPhone(
    'pledge-v1',
    v.nullable(
      v.object({
        day: v.number(),
        amount: v.number(),
        what: v.optional(v.string()),
        id: v.optional(v.string()),
      }),
    ),
    null,
  ),
  /** Where the pen that opens the notebook was left, and in an area of which size. */
  penPlace: ofPhone(
    'pen-pos-v1',
    v.nullable(
      v.object({ x: v.number(), y: v.number(), w: v.optional(v.number()), h: v.optional(v.number()) }),
    ),
    null,
  ),
  /** Who joins meetings by their links: a person without an account. */
  guest: ofPhone('meeting-guest-v1', v.object({ id: v.string(), name: v.string() }), { id: '', name: '' }),
  /** Recordings saved to be heard without a network, by the teaching's id. */
  offlineTeachings: ofPhone(
    'offline-teachings-v1',
    v.record(v.string(), v.object({ path: v.string(), title: v.string(), bytes: v.number() })),
    {},
  ),
  /** How the member likes videos: the quality asked for, and whether they fill the screen. */
  player: ofPhone('player-prefs-v1', v.object({ quality: v.string(), fill: v.boolean() }), {
    quality: 'hd720',
    fill: false,
  }),
  /** How built-in books are drawn; a field that can't be used falls back to the usual one. */
  bookLook: ofPhone(
    'book_reader_settings_v1',
    v.fallback(
      v.object({
        size: v.fallback(v.pipe(v.number(), v.integer(), v.minValue(14), v.maxValue(28)), BOOK_LOOK.size),
        theme: v.fallback(v.picklist(['light', 'sepia', 'night']), BOOK_LOOK.theme),
        serif: v.fallback(v.boolean(), BOOK_LOOK.serif),
      }),
      BOOK_LOOK,
    ),
    BOOK_LOOK,
  ),
};

/** Everything that belongs to one member: read and written with `kept`, each member has an own value. */
export const member = {
  /** Up to when a conversation was cleared on this phone; one for each. */
  chatCleared: ofMember('chat-cleared', v.nullable(v.string()), null),
  /** The partners whose conversations the member wants at hand. */
  favourites: ofMember('dm_favourites_v1', v.array(v.string()), []),
  /** The messages of a conversation that are to be found again. */
  starred: ofMember(
    'starred',
    v.array(
      v.object({
        id: v.string(),
        at: v.string(),
        /** Its author; empty when there is none to name. */
        name: v.string(),
        kind: v.picklist(['text', 'image', 'video', 'voice', 'audio', 'file']),
        body: v.nullish(v.string()),
        media_name: v.nullish(v.string()),
        media_path: v.nullish(v.string()),
      }),
    ),
    [],
  ),
  /** When the news about the member's own posts was last looked at. */
  activitySeen: ofMember('community-activity-seen-v1', v.number(), 0),
  /** The newest turns of the conversation with Veyla. */
  veylaTalk: ofMember(
    'rozu-history-v1',
    v.array(v.object({ id: v.string(), role: v.picklist(['user', 'model']), text: v.string() })),
    [],
  ),
  /** Words in the field of a conversation that were not sent yet, by the run in which they were typed. */
  unsentWords: ofMember(
    'unsent-words-v1',
    v.union([
      v.record(v.string(), v.string()),
      // Earlier versions kept one text for all windows.
      v.pipe(
        v.string(),
        v.transform((text): Record<string, string> => (text ? { earlier: text } : {})),
      ),
    ]),
    {},
  ),
  /** Words about verses that were typed, but not saved yet, by the tag or note that they are for. */
  verseWords: ofMember(
    'verse-words-v1',
    v.union([
      // Earlier versions kept the last ones alone.
      v.pipe(
        v.object({ place: v.string(), text: v.string() }),
        v.transform(({ place, text }): Record<string, string> => ({ [place]: text })),
      ),
      v.record(v.string(), v.string()),
    ]),
    {},
  ),
  /** On which days the devotion was read. */
  devotionDays: ofMember('devo-days-v1', v.array(v.string()), []),
  /** Ids of the notices planned before gatherings. */
  eventReminders: ofMember('event-reminders-v1', v.record(v.string(), v.string()), {}),
  /** Ids of the notices planned on the evenings before duties. */
  serveReminders: ofMember('serve-reminders-v1', v.record(v.string(), v.string()), {}),
  /** The teams that the member asked to join, the latest last. */
  joinRequests: ofMember('ministry-requests-v1', v.array(v.string()), []),
  /** What the member asked the pastors to pray for, newest first. */
  prayers: ofMember(
    'prayers-v1',
    v.array(v.object({ id: v.number(), date: v.string(), text: v.string() })),
    [],
  ),
  /** The planned yearly greeting, and for which day. */
  birthdayNote: ofMember(
    'my-birthday-note-v1',
    v.nullable(v.object({ md: v.string(), id: v.string() })),
    null,
  ),
  /** Reports of ministry units that nobody has stored yet, as they were typed. */
  reportDrafts: ofMember(
    'report-drafts-v1',
    v.array(
      v.object({
        id: v.string(),
        report: v.nullable(v.string()),
        base: v.nullable(v.string()),
        unit: v.nullable(v.string()),
        date: v.string(),
        type: v.nullable(v.string()),
        start: v.string(),
        end: v.string(),
        reason: v.string(),
        figures: v.record(v.string(), v.union([v.number(), v.string()])),
        notes: v.record(v.string(), v.string()),
        money: v.record(v.string(), v.string()),
        came: v.nullable(v.array(v.string())),
        // Earlier versions kept none.
        listed: v.nullish(v.array(v.string()), null),
        mark: v.nullish(v.string(), null),
        stored: v.nullable(v.object({ id: v.string(), sent: v.boolean() })),
        at: v.number(),
      }),
    ),
    [],
  ),
  /** Where long videos and recordings were left, in whole seconds: place, length, and when that was. */
  resume: ofMember(
    'resume-v1',
    v.record(v.string(), v.object({ t: v.number(), d: v.number(), at: v.number() })),
    {},
  ),
  quickReplies: ofMember('quick-replies-v1', v.array(v.string()), [
    'God bless you 🙏',
    'Praying for you',
    'Amen!',
    'Thank you so much',
    'See you on Sunday',
  ]),
};

/** Where the member reads in a built-in book. What can't be used counts as not begun. */
export const bookPlace = (id: string) =>
  ofMember(
    `book_${id}_v1`,
    v.fallback(
      v.nullable(
        v.object({
          /** Position of the part, front matter included. */
          ch: v.pipe(v.number(), v.integer(), v.minValue(0)),
          /** How far down in it, in layout pixels. */
          y: v.optional(v.number(), 0),
          block: v.optional(v.pipe(v.number(), v.integer())),
          /** Share of the whole book, from 0 to 1. */
          pct: v.number(),
          label: v.string(),
        }),
      ),
      null,
    ),
    null,
  );

/** Kept by one module each, in a form of its own. Named here so that no two choose the same. */
export const KEYS = {
  account: 'ho-account-v1',
  bannerSound: 'banner-sound-v1',
  apkLater: 'apk-later-v1',
  bibleColours: 'bible-colors-v1',
  bibleMarks: 'bible-saved-v1',
  biblePlace: 'bible-place-v1',
  bibleStreak: 'bible-streak-v1',
  chatReadAt: 'chat-read-at-v1',
  crash: 'crash-pending-v1',
  google: 'google-pending-v1',
  kidsMode: 'kids-mode',
  kidsStars: 'kids-v1',
  liveEnded: 'live-ended-v1',
  liveLocation: 'live-location-v1',
  /** One row for each note and member. */
  notes: 'notes-v1',
  noteBackgrounds: 'notebg-index-v1',
  notesBefore: 'notes-before-arrange-v1',
  notesGone: 'notes-deleted-v1',
  /** What was just written, until it has met what other windows have stored. */
  notesLatest: 'notes-latest-v1',
  outbox: 'chat-outbox-v1',
  pendingPicture: 'pending-avatar-v1',
  quietUpdate: 'quiet-update-v1',
  theme: 'theme-v1',
  veylaClips: 'veyla-clips-v1',
  unsentFiles: 'unsent-files-v1',
  updatesSeenAt: 'updates-seen-at-v1',
} as const;

import * as v from 'valibot';

/** The notification channels that the app makes on a phone. */
type Channel = 'church_alerts' | 'private_msgs' | 'church_chat' | 'incoming_calls';

export interface Notice {
  title: string;
  body: string;
  /** What a tap opens. The push service takes texts only and keeps the key "from" for itself. */
  data: Record<string, string>;
  channel: Channel;
}

const uuid = v.pipe(v.string(), v.uuid());
const text = v.pipe(v.string(), v.minLength(1), v.maxLength(200));
const number = v.pipe(v.number(), v.integer());

/** What the database tells about a subject, by its own names; absent things are null. */
export type Facts = Record<string, string | null | undefined>;
type Write = (facts: Facts) => Omit<Notice, 'channel'>;

interface Kind {
  /** The form of the value that names the subject; without one, phones can't ask for the notice. */
  subject?: v.GenericSchema;
  channel?: Channel;
  write: Write;
}

/** At most so many characters, never half an emoji. */
export function cut(value: string | null | undefined, most: number): string {
  const parts = [...new Intl.Segmenter('en').segment((value ?? '').replace(/\s+/g, ' ').trim())];
  if (parts.length <= most) return parts.map((part) => part.segment).join('');
  return `${parts
    .slice(0, most - 1)
    .map((part) => part.segment)
    .join('')
    .trimEnd()}…`;
}

/** The parts that are there, as one line. */
const line = (...parts: (string | null | undefined)[]) => parts.filter(Boolean).join(' · ');
const thing = (kind: string | null | undefined) => (kind === 'image' ? 'picture' : 'video');
const teachings: Record<string, [part: string, title: string]> = {
  audio: ['audio', 'A new audio teaching'],
  podcast: ['podcast', 'A new podcast episode'],
  book: ['books', 'A new book to read'],
  notes: ['notes', 'New sermon notes'],
};
const reviewed: Record<string, string> = {
  submitted: 'A report is waiting for you',
  approved: 'Your report is approved. Thank you!',
  returned: 'A report came back to you',
};

const call = (body: string): Kind => ({
  channel: 'incoming_calls',
  write: (f) => ({ title: f.name!, body, data: { type: 'call', id: f.id! } }),
});
const meeting = (write: (facts: Facts) => Pick<Notice, 'title' | 'body'>): Kind => ({
  write: (f) => ({ ...write(f), data: { type: 'meeting', id: f.id! } }),
});

/** Every notice: how its subject is named by the app that asks for it, and the words that phones show. */
export const KINDS: Record<string, Kind> = {
  dm_id: {
    subject: uuid,
    channel: 'private_msgs',
    write: (f) => ({ title: f.name!, body: f.text || 'New message', data: { type: 'dm', who: f.who! } }),
  },
  group_msg: {
    subject: uuid,
    channel: 'private_msgs',
    write: (f) => ({
      title: f.group!,
      body: `${f.name}: ${f.text || 'New message'}`,
      data: { type: 'group', id: f.id! },
    }),
  },
  cm_id: {
    subject: uuid,
    channel: 'private_msgs',
    write: (f) => ({ title: f.name!, body: f.text || 'New message', data: { type: 'cdm', who: f.who! } }),
  },
  person_event: {
    subject: uuid,
    write: (f) => ({
      title: `${f.name} is planning something`,
      body: line(f.title, f.day, f.place),
      data: { type: 'person-event', id: f.id! },
    }),
  },
  new_post: {
    subject: uuid,
    write: (f) => ({
      title: `${f.name} shared a ${thing(f.kind)}`,
      body: f.text || 'Have a look.',
      data: { type: 'community', post: f.post! },
    }),
  },
  react: {
    subject: uuid,
    write: (f) => ({
      title: `${f.name} reacted to your ${thing(f.kind)}`,
      body: f.text || 'See who else did.',
      data: { type: 'community', post: f.post! },
    }),
  },
  comment_id: {
    subject: uuid,
    write: (f) => ({
      title: `${f.name} commented`,
      body: f.text || 'Read it and answer.',
      data: { type: 'community', post: f.post! },
    }),
  },
  follow: {
    subject: uuid,
    write: (f) => ({
      title: `${f.name} follows you now`,
      body: 'Say hello!',
      data: { type: 'community', who: f.who! },
    }),
  },
  story: {
    subject: uuid,
    write: (f) => ({
      title: `${f.name} has a new story`,
      body: f.text || 'It can be seen for a day.',
      data: { type: 'community', who: f.who! },
    }),
  },
  update_id: {
    subject: number,
    write: (f) => ({ title: f.title!, body: f.text || 'News from church.', data: { type: 'update' } }),
  },
  event: {
    subject: uuid,
    write: (f) => ({
      title: `Coming up: ${f.title}`,
      body: line(f.day, f.time, f.place) || 'You are welcome.',
      data: { type: 'event' },
    }),
  },
  prayed: {
    subject: uuid,
    // Who prayed stays between them and God: the wall shows a number only.
    write: (f) => ({ title: 'Someone prayed for you', body: f.text!, data: { type: 'prayer' } }),
  },
  private_prayer: {
    subject: v.union([uuid, v.literal(true)]),
    write: () => ({
      title: 'Someone asks for prayer',
      body: 'A private request is waiting for the leaders.',
      data: { type: 'private-prayer' },
    }),
  },
  problem: {
    subject: uuid,
    write: (f) => ({
      title: f.area ? `A problem with ${f.area}` : 'A problem in the app',
      body: `${f.name}: ${f.text}`,
      data: { type: 'problem' },
    }),
  },
  roster: {
    subject: v.object({ user: uuid, team: text, day: text }),
    write: (f) => ({
      title: 'You are serving',
      body: `${line(f.team, f.day)}. Thank you!`,
      data: { type: 'serve' },
    }),
  },
  teaching: {
    subject: uuid,
    write: (f) => {
      const [part, title] = teachings[f.kind!] ?? ['audio', 'A new teaching'];
      return { title, body: line(f.title, f.speaker), data: { type: 'teaching', part } };
    },
  },
  sc_report: {
    subject: uuid,
    write: (f) => ({
      title: reviewed[f.status!] ?? 'News about a report',
      body: line(f.unit, f.day, f.text),
      data: { type: 'sc', id: f.id! },
    }),
  },
  sc_unit: {
    subject: uuid,
    // No id: a tap would read it as a report's.
    write: (f) => ({
      title: 'You have been entrusted with people',
      body: `You now serve ${f.unit}. Thank you!`,
      data: { type: 'sc' },
    }),
  },
  sc_published: {
    subject: v.pipe(v.string(), v.minLength(3), v.maxLength(400)),
    write: (f) => ({ title: f.title!, body: f.text!, data: { type: 'celebrate' } }),
  },
  voice_call: call('Incoming voice call'),
  video_call: call('Incoming video call'),
  meeting_started: meeting((f) => ({
    title: `${f.host} started a meeting`,
    body: `${f.title}. Tap to join.`,
  })),
  meeting_planned: meeting((f) => ({
    title: `You are invited: ${f.title}`,
    body: `${f.when}, with ${f.name}`,
  })),
  meeting_invites: meeting((f) => ({
    title: `${f.name} invites you: ${f.title}`,
    body: f.started ? 'It is happening now. Tap to join.' : (f.when ?? ''),
  })),
  meeting_cancelled: meeting((f) => ({
    title: `Cancelled: ${f.title}`,
    body: f.when ? `It will not take place on ${f.when}.` : 'It will not take place.',
  })),
  live_started: {
    write: (f) => ({ title: `${f.host} is live`, body: f.title!, data: { type: 'live', id: f.id! } }),
  },
};

export function noticeOf(key: string, facts: Facts): Notice {
  const kind = KINDS[key]!;
  const { title, body, data } = kind.write(facts);
  return { title: cut(title, 100), body: cut(body, 180), data, channel: kind.channel ?? 'church_alerts' };
}

import { useEffect, useState } from 'react';
import { quietly } from '#/core/async';
import { dayKey, parseDay } from '#/core/format';
import type { IconName } from '#/core/Icon';
import { setting } from '#/core/settings';
import { openUrl } from '#/platform/links';
import { shareText } from '#/platform/share';

/** The church's own data; everything but its name belongs to the deployment. */
export const CHURCH = {
  name: 'Halvo Orvane Fellowship',
  youtubeChannel: setting('YOUTUBE_CHANNEL', process.env.EXPO_PUBLIC_YOUTUBE_CHANNEL),
  youtubeHandle: setting('YOUTUBE_HANDLE', process.env.EXPO_PUBLIC_YOUTUBE_HANDLE),
  youtubeName: setting('YOUTUBE_NAME', process.env.EXPO_PUBLIC_YOUTUBE_NAME, 'Halvo Orvane'),
  youtubeChannelId: setting('YOUTUBE_CHANNEL_ID', process.env.EXPO_PUBLIC_YOUTUBE_CHANNEL_ID),
  whatsapp: setting('WHATSAPP', process.env.EXPO_PUBLIC_WHATSAPP),
  helpWhatsapp: setting('HELP_WHATSAPP', process.env.EXPO_PUBLIC_HELP_WHATSAPP),
};

/** The church's own clock: its hours ahead of UTC, and the city that people name it after. */
export const HOME_TIME = {
  hours: Number(setting('HOME_HOURS', process.env.EXPO_PUBLIC_HOME_HOURS, '3')),
  city: setting('HOME_CITY', process.env.EXPO_PUBLIC_HOME_CITY, 'Kampala'),
};

/** How the main pastor is named on lists, and in full. */
export const MAIN_PASTOR = {
  short: setting('PASTOR_SHORT', process.env.EXPO_PUBLIC_PASTOR_SHORT),
  full: setting('PASTOR_FULL', process.env.EXPO_PUBLIC_PASTOR_FULL),
};

/** The names that stand under a devotion. */
export const AUTHORS = setting(
  'DEVOTION_AUTHORS',
  process.env.EXPO_PUBLIC_DEVOTION_AUTHORS,
  'the Halvo Orvane team',
);

export const VIDEO_CATEGORIES: { key: string; title: string; icon: IconName; words?: string[] }[] = [
  { key: 'live', title: 'Live', icon: 'radio' },
  { key: 'sermons', title: 'Sermons', icon: 'mic' },
  { key: 'previously', title: 'Previously', icon: 'time', words: ['previously'] },
  { key: 'shorts', title: 'Shorts', icon: 'flash' },
];

export const GIVING = {
  intro: 'Thank you for giving to the work of Halvo Orvane. Every gift supports the ministry.',
  mobileMoney: [
    {
      key: 'mtn',
      label: 'MTN Mobile Money',
      name: setting('MTN_NAME', process.env.EXPO_PUBLIC_MTN_NAME),
      number: setting('MTN_NUMBER', process.env.EXPO_PUBLIC_MTN_NUMBER),
      dial: '*165#',
      colors: ['#FFCB05', '#FFB300'],
      ink: '#0B2A5B',
    },
    {
      key: 'airtel',
      label: 'Airtel Money',
      name: setting('AIRTEL_NAME', process.env.EXPO_PUBLIC_AIRTEL_NAME),
      number: setting('AIRTEL_NUMBER', process.env.EXPO_PUBLIC_AIRTEL_NUMBER),
      dial: '*185#',
      colors: ['#ED1C24', '#B3121A'],
      ink: '#FFFFFF',
    },
  ],
  bank: {
    bank: setting('BANK_NAME', process.env.EXPO_PUBLIC_BANK_NAME),
    accountName: 'Halvo Orvane Fellowship',
    accountNumber: setting('BANK_ACCOUNT', process.env.EXPO_PUBLIC_BANK_ACCOUNT),
    swift: setting('BANK_SWIFT', process.env.EXPO_PUBLIC_BANK_SWIFT),
  },
};

export const MINISTRIES = [
  {
    id: 'media',
    name: 'Media',
    about: 'Video, screens, photography, design and the online presence of the church.',
  },
  {
    id: 'worship',
    name: 'Worship Team',
    about: 'Singers and instrumentalists who lead the church in praise and worship.',
  },
  {
    id: 'ushering',
    name: 'Ushering',
    about: 'Welcoming people, seating, order in the service and offering.',
  },
  { id: 'protocol', name: 'Protocol', about: 'Receiving and looking after ministers and guests.' },
  {
    id: 'prayer',
    name: 'Prayer and Intercession',
    about: 'Praying for the church, its leaders and its people.',
  },
  {
    id: 'evangelism',
    name: 'Evangelism and Outreach',
    about: 'Sharing the gospel on campus, in hostels and in the community.',
  },
  {
    id: 'followup',
    name: 'Follow-up and Discipleship',
    about: 'Helping new believers and first-time visitors settle and grow.',
  },
  {
    id: 'welfare',
    name: 'Welfare and Hospitality',
    about: 'Caring for members in need and looking after refreshments.',
  },
  {
    id: 'creative',
    name: 'Creative Arts',
    about: 'Dance, drama, spoken word and other creative presentations.',
  },
  { id: 'sound', name: 'Sound and Technical', about: 'Sound, lighting, instruments set-up and stage.' },
  {
    id: 'decor',
    name: 'Decor and Sanitation',
    about: 'Preparing, decorating and keeping the place of worship clean.',
  },
  {
    id: 'communities',
    name: 'Orvane Communities Leaders',
    about: 'Leading and hosting hostel fellowships during the week.',
  },
];

export interface Gathering {
  date?: string | null;
  start?: string | null;
  end?: string | null;
}

/** Lists that a build may carry; the events and home groups of this one come from the backend. */
export const EVENTS: Gathering[] = [];
export const ORVANE_COMMUNITIES: Record<string, unknown>[] = [];
export const EMBRAL: { title: string; about: string } | null = null;

/** The gatherings still to come, in order; those without a date stand at the end. */
export function currentEvents<Event extends Gathering>(now = new Date(), list = EVENTS as Event[]): Event[] {
  const today = dayKey(now);
  const order = (event: Event) => `${event.date} ${event.start ?? ''}`;
  return [
    ...list
      .filter((event) => event.date && event.date >= today)
      .sort((a, b) => (order(a) < order(b) ? -1 : order(a) > order(b) ? 1 : 0)),
    ...list.filter((event) => !event.date),
  ];
}

export interface EventStatus {
  state: 'upcoming' | 'live' | 'ended';
  badge: string;
  label: string;
}

function at(day: string, time: string): Date {
  const date = parseDay(day);
  const [hour, minute] = time.split(':').map(Number);
  date.setHours(hour ?? 0, minute ?? 0);
  return date;
}

export function eventStatus(event: Gathering, now = new Date()): EventStatus {
  if (!event.date) return { state: 'upcoming', badge: 'NEXT GATHERING', label: 'Next gathering' };
  const start = at(event.date, event.start || '00:00');
  const end = at(event.date, event.end || '23:59');
  // A gathering from evening into the night ends on the next day.
  if (end <= start) end.setDate(end.getDate() + 1);
  if (event.start && start <= now && now < end)
    return { state: 'live', badge: 'LIVE NOW', label: 'Happening now' };
  if (now >= end) return { state: 'ended', badge: 'ENDED', label: 'Ended' };
  const days = Math.round((parseDay(event.date).getTime() - parseDay(dayKey(now)).getTime()) / 86_400_000);
  if (days <= 0) return { state: 'upcoming', badge: 'TODAY', label: 'Today' };
  if (days === 1) return { state: 'upcoming', badge: 'TOMORROW', label: 'Tomorrow' };
  return { state: 'upcoming', badge: `IN ${days} DAYS`, label: 'Next gathering' };
}

/** The current time, renewed while the screen is mounted. */
export function useNow(interval = 30_000): Date {
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const timer = setInterval(() => setNow(new Date()), interval);
    return () => clearInterval(timer);
  }, [interval]);
  return now;
}

/** Today without the weekday: "Dec 25 2026". */
export const today = (): string => new Date().toDateString().slice(4);

export const openLink = (url: string): void => quietly(() => openUrl(url));

export const clickToChat = (number: string, text: string): string =>
  `https://wa.me/${number.replace(/\D/g, '')}?text=${encodeURIComponent(text)}`;

/** A message to the church: its chat number when one is set, else the share sheet. */
export function sendToChurch(text: string): void {
  if (CHURCH.whatsapp) openLink(clickToChat(CHURCH.whatsapp, text));
  else quietly(() => shareText(text));
}

/** A video source with the player's own caching switched on for streamed addresses. */
export const cached = <Source>(source: Source): Source | { uri: string; useCaching: true } =>
  typeof source === 'string' && /^https?:/.test(source) ? { uri: source, useCaching: true } : source;

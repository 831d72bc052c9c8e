/*
 * Holds the banner's clips with their captions and the plain rules around them: which clips a day
 * has, which caption holds at a time, what a touch means. Nothing here keeps state; the current
 * time is passed in, so the same input gives the same answer. `deckOf` picks the day's clips from
 * BANNER_DECK, and `chapterAt` then finds the caption within one of them. `gatheringInfo` turns an
 * event into the words that the gathering's card shows.
 */
import { churchDay, MINISTER_BIRTHDAY } from '#/core/church';
import { eventStatus, type Gathering } from '#/core/gatherings';
import { englishDay } from '#/core/months';
import type { Place } from '#/core/places';

/** From which second on a caption holds. */
export type Chapter = [start: number, caption: string];

/**
 * The key must be unique within a day's deck, as it serves as the React key of the progress
 * segments and finds the film.
 */
export interface BannerClip {
  /** Also the name of the clip's file. */
  key: 'birthday' | 'gathering' | 'welcome' | 'theme' | 'rozu' | 'ocfilm' | 'kids';
  /** Belongs to the deck on this day only, by the church's clock. */
  only?: string;
  label: string;
  /** Where its buttons lead. */
  go?: Place;
  /** Captions in order; the gathering's is made from the gathering itself. */
  chapters: Chapter[];
}

/**
 * It has no `go`, so the bar below gets nothing to open during this clip. The second caption takes
 * over at 5 s.
 */
const birthday = (day: string, name: string): BannerClip => ({
  key: 'birthday',
  only: day,
  label: 'HAPPY BIRTHDAY',
  chapters: [
    [0, `Happy birthday, ${name}`],
    [5, 'With love from your church family'],
  ],
});

/**
 * The order here is the order of play. Chapters must rise by their start, since `chapterAt` takes
 * the last one that has begun; with 0, 6.3 and 12.6, second 7 gives index 1. The birthday is put
 * in whenever a day is set, and `deckOf` drops it on other days. The gathering's empty list gives
 * chapter 0, never -1.
 */
export const BANNER_DECK: BannerClip[] = [
  ...(MINISTER_BIRTHDAY.day ? [birthday(MINISTER_BIRTHDAY.day, MINISTER_BIRTHDAY.name)] : []),
  {
    key: 'gathering',
    label: 'NEXT GATHERING',
    go: { key: 'more', target: { section: 'events' } },
    chapters: [],
  },
  {
    key: 'welcome',
    label: 'WELCOME',
    chapters: [
      [0, 'Welcome to Halvo Orvane'],
      [6.3, 'Our mission'],
      [12.6, 'Sermons'],
      [16.8, 'Live chat'],
      [21, 'Profiles'],
      [25.2, 'Private messages'],
      [29.4, 'Meetings'],
      [33.6, 'Notebook'],
      [37.8, 'The Bible'],
      [42, 'Daily devotion'],
      [46.2, 'Updates'],
      [50.4, 'Prayer'],
      [54.6, 'Find us online'],
      [58.8, 'YouTube'],
      [63, 'Facebook'],
      [67.2, 'Instagram'],
      [71.4, 'TikTok'],
      [75.6, 'X'],
      [79.8, 'WhatsApp'],
      [84, 'One church, every platform'],
      [88.2, 'Welcome home'],
    ],
  },
  {
    key: 'theme',
    label: 'FAITH BEYOND SUNDAY',
    chapters: [
      [0, 'Not just Sunday'],
      [3, 'Faith for every day'],
      [4.6, 'Live for Christ'],
      [9.4, 'Light to the world'],
    ],
  },
  {
    key: 'rozu',
    label: 'MEET VEYLA',
    go: { key: 'ask', target: null },
    chapters: [
      [0, 'Meet Veyla'],
      [6.3, 'Veyla explains the Bible'],
      [12.6, 'Veyla prepares with you'],
      [18.9, 'Veyla prays with you'],
      [25.2, 'Veyla encourages you'],
      [31.5, 'Call Veyla'],
      [37.8, 'Veyla is here for you'],
    ],
  },
  {
    key: 'ocfilm',
    label: 'DIDARU ZODEVOD',
    go: { key: 'community', target: null },
    chapters: [
      [0, 'Join Didaru Zodevod'],
      [6.3, 'Swipe'],
      [10.5, 'Like'],
      [14.7, 'Comment'],
      [18.9, 'Share yours'],
      [23.1, 'Home › Didaru Zodevod'],
    ],
  },
  {
    key: 'kids',
    label: 'ZARE DIVORU',
    go: { key: 'kids', target: null },
    chapters: [
      [0, 'Dadezo says hello'],
      [6.3, '21 Bible stories, read aloud'],
      [12.6, 'Bible cartoons'],
      [18.9, 'Memory verse'],
      [25.2, 'Paint'],
      [31.5, 'Bedtime prayer'],
      [37.8, 'Memory match'],
      [44.1, 'Bible quiz'],
      [50.4, 'Word fun with Noah'],
      [56.7, 'My Ark'],
      [63, 'Safe, fun, full of God'],
    ],
  },
];

/** The clips of a day. */
export const deckOf = (hasGathering: boolean, now: Date, deck = BANNER_DECK): BannerClip[] =>
  deck.filter(
    ({ key, only }) => (key !== 'gathering' || hasGathering) && (only ?? churchDay(now)) === churchDay(now),
  );

/** Which chapter holds at a time; a player's reports come a little early. */
export const chapterAt = (chapters: Chapter[], time: number): number =>
  Math.max(
    0,
    chapters.findLastIndex(([start]) => start <= time + 0.1),
  );

/** What a touch on the picture means: a step back or forward, or (0) pause and play. */
export const stepOf = (share: number): -1 | 0 | 1 => (share < 0.28 ? -1 : share > 0.72 ? 1 : 0);

/** A touch that neither moved nor rested. */
export const isTap = (across: number, down: number, ms: number): boolean =>
  Math.abs(across) <= 14 && Math.abs(down) <= 14 && ms <= 800;

/**
 * What the card shows, as finished words. Missing facts are empty strings, not null, so the card
 * can test them simply.
 */
export interface GatheringInfo {
  title: string;
  badge: string;
  /**
   * Also picks the badge's colour and decides whether the live dot is drawn.
   */
  state: 'live' | 'upcoming' | 'ended';
  day: string;
  time: string;
  place: string;
  area: string;
}

/**
 * What an event must bring along beyond its dates. Only the time may be missing.
 */
interface Shown extends Gathering {
  title: string;
  when: string;
  where: string;
  time?: string;
  place: string;
  area: string;
}

/**
 * `now` decides badge and state alone; the other words come from the event. An event dated
 * 2026-06-07 says "Sunday 7 June", one without a date shows its `when`. The area is kept only
 * beside a real place: when `where` steps in as "Orvane House, Kikoni", showing the area too would
 * name it twice.
 */
export function gatheringInfo(event: Shown, now: Date): GatheringInfo {
  const { badge, state } = eventStatus(event, now);
  return {
    title: event.title,
    badge,
    state,
    day: event.date ? englishDay(event.date) : event.when,
    time: event.time ?? '',
    place: event.place || event.where,
    area: event.place ? event.area : '',
  };
}

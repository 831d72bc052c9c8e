import { setting } from '#/core/settings';

/** The church's own data; everything but its name belongs to the deployment. */
export const CHURCH = {
  name: 'Halvo Orvane Fellowship',
  youtubeChannel: setting('YOUTUBE_CHANNEL', process.env.EXPO_PUBLIC_YOUTUBE_CHANNEL),
  youtubeHandle: setting('YOUTUBE_HANDLE', process.env.EXPO_PUBLIC_YOUTUBE_HANDLE),
  youtubeName: setting('YOUTUBE_NAME', process.env.EXPO_PUBLIC_YOUTUBE_NAME, 'Halvo Orvane'),
  youtubeChannelId: setting('YOUTUBE_CHANNEL_ID', process.env.EXPO_PUBLIC_YOUTUBE_CHANNEL_ID),
  whatsapp: setting('WHATSAPP', process.env.EXPO_PUBLIC_WHATSAPP),
  helpWhatsapp: setting('HELP_WHATSAPP', process.env.EXPO_PUBLIC_HELP_WHATSAPP),
  /** Goes before a phone number in place of its leading 0, and how such a number begins. */
  countryCode: setting('COUNTRY_CODE', process.env.EXPO_PUBLIC_COUNTRY_CODE, '256'),
  phoneStart: setting('PHONE_START', process.env.EXPO_PUBLIC_PHONE_START, '07…'),
};

/** The church's own clock: its hours ahead of UTC, and the city that people name it after. */
export const HOME_TIME = {
  hours: Number(setting('HOME_HOURS', process.env.EXPO_PUBLIC_HOME_HOURS, '3')),
  city: setting('HOME_CITY', process.env.EXPO_PUBLIC_HOME_CITY, 'Kampala'),
};

/** What the church's clock shows, as the UTC time of a date: whatever zones the phone's engine knows. */
export const churchTime = (now: Date): Date => new Date(now.getTime() + HOME_TIME.hours * 3_600_000);

/** The day it is at the church, wherever the phone is. */
export const churchDay = (now: Date): string => churchTime(now).toISOString().slice(0, 10);

/** How the main pastor is named on lists, and in full. */
export const MAIN_PASTOR = {
  short: setting('PASTOR_SHORT', process.env.EXPO_PUBLIC_PASTOR_SHORT),
  full: setting('PASTOR_FULL', process.env.EXPO_PUBLIC_PASTOR_FULL),
};

/** A minister whose birthday the home tab celebrates: the date (2027-03-14), and how to name them. */
export const MINISTER_BIRTHDAY = {
  day: setting('MINISTER_BIRTHDAY', process.env.EXPO_PUBLIC_MINISTER_BIRTHDAY),
  name: setting('MINISTER_NAME', process.env.EXPO_PUBLIC_MINISTER_NAME),
};

/** The names that stand under a devotion. */
export const AUTHORS = setting(
  'DEVOTION_AUTHORS',
  process.env.EXPO_PUBLIC_DEVOTION_AUTHORS,
  'the Halvo Orvane team',
);

/** A build may carry these; the home groups of this one come from the backend. */
export const ORVANE_COMMUNITIES: Record<string, unknown>[] = [];
export const EMBRAL: { title: string; about: string } | null = null;

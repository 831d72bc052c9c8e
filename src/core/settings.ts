/**
 * What belongs to one deployment of the app. Values are fixed at build time; a page that serves the browser
 * build may hand over its own (`window.appSettings`), so that one build fits every address.
 */
const given = (globalThis as { appSettings?: Record<string, string> }).appSettings ?? {};

export const setting = (name: string, built: string | undefined, fallback = ''): string =>
  given[name] ?? built ?? fallback;

// Written out one by one: the bundler replaces only names that it can read.
export const SUPABASE_URL = setting('SUPABASE_URL', process.env.EXPO_PUBLIC_SUPABASE_URL).replace(/\/+$/, '');
export const SUPABASE_ANON_KEY = setting('SUPABASE_ANON_KEY', process.env.EXPO_PUBLIC_SUPABASE_ANON_KEY);
export const GOOGLE_WEB_CLIENT_ID = setting(
  'GOOGLE_WEB_CLIENT_ID',
  process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID,
);

/** The church's own web address: share links and landing pages stand below it. */
export const WEB_ORIGIN = setting('WEB_ORIGIN', process.env.EXPO_PUBLIC_WEB_ORIGIN).replace(/\/+$/, '');

/** Base address of the stand-ins for outside services on a development machine; empty on the hosted project. */
export const OUTSIDE_URL = setting('OUTSIDE_URL', process.env.EXPO_PUBLIC_OUTSIDE_URL).replace(/\/+$/, '');

/** A backend is configured. */
export const hasBackend = SUPABASE_URL !== '' && SUPABASE_ANON_KEY !== '';

import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { readClock } from '#/core/backendNow';
import type { Database } from '#/core/database';
import { isDuplicate, OFFLINE } from '#/core/errors';
import { parse } from '#/core/kv';
import { hasBackend, SUPABASE_ANON_KEY, SUPABASE_URL } from '#/core/settings';
import { Spoken } from '#/platform/errors';
import { store } from '#/platform/kv';
import { sendFile } from '#/platform/sendFile';
import { pause } from '#/platform/waiting';

export { backendNow } from '#/core/backendNow';

export type Backend = SupabaseClient<Database>;

/** A session that seems to last longer than any does was stored before the phone's clock was set back. */
function byClock(text: string | null): string | null {
  const [length, end] = ['in', 'at'].map((part) => Number(text?.match(`"expires_${part}":(\\d+)`)?.[1]));
  const tooLong = end! > Date.now() / 1000 + length! + 60;
  return tooLong ? text!.replace(/"expires_at":\d+/, '"expires_at":1') : text;
}

/** Whose session was used last in this run. */
let last: string | undefined;
/** Ends each request that awaits its answer. */
const waiting = new Set<() => void>();
let changes = false;
/** Whether another member is signing in at this moment: what fails now was the last one's. */
export const memberChanges = (): boolean => changes;

/**
 * The client sends each request with the session of that moment. So whatever one member has begun ends before the next
 * one's session is used: its further steps would be stored as theirs. What was sent arrives all the same.
 */
async function endOthers(session: string | null): Promise<void> {
  const member = (parse(session) as { user?: { id?: string } } | null)?.user?.id;
  if (!member || member === last) return;
  if (last) {
    changes = true;
    for (const end of waiting) end();
    // Until all that waited for these answers has found that it can't go on.
    await pause(0);
    changes = false;
  }
  last = member;
}

/** Changes that the store doesn't hold: a phone without room refuses them, and they last for this run. */
const unstored = new Map<string, { text: string | null }>();

async function keep(key: string, text: string | null, write: Promise<void>): Promise<void> {
  const change = { text };
  unstored.set(key, change);
  await write.then(
    () => unstored.get(key) === change && unstored.delete(key),
    () => {},
  );
}

let lastRead: string | null = null;
/** For who signs out while the store can't be read. Nobody else may use it: another window may have renewed it since. */
export const lastSession = (): string | null => lastRead;

export const sessionStore = {
  async getItem(key: string): Promise<string | null> {
    // There may be room by now: who has signed out would be back at the next start.
    if (unstored.get(key)?.text === null) await sessionStore.removeItem(key);
    const change = unstored.get(key);
    const text = byClock(change ? change.text : await store.get(key));
    lastRead = text;
    await endOthers(text);
    return text;
  },
  async setItem(key: string, text: string): Promise<void> {
    await endOthers(text);
    await keep(key, text, store.set(key, text));
  },
  removeItem: (key: string): Promise<void> => keep(key, null, store.remove(key)),
};

/** Where the client keeps the session: under the name that it would choose itself. */
export const SESSION_KEY = `sb-${/\/\/([^./:]+)/.exec(SUPABASE_URL)?.[1]}-auth-token`;

/**
 * Milliseconds to wait for an answer; uploads and server functions take what they need. A long text, as a note may be,
 * is given the time that ten letters a millisecond take.
 */
const patienceFor = (url: string, body: unknown): number => {
  if (url.includes('/auth/v1/')) return 20_000;
  return url.includes('/rest/v1/') ? 60_000 + (typeof body === 'string' ? body.length / 10 : 0) : 0;
};

/** How long an upload may stand still. */
const STILL = 60_000;

/** The client tries a failed read three times more, except under this name. */
const givenUp = (message: string) => Object.assign(new Error(message), { name: 'AbortError' });

async function lostSession(init?: RequestInit): Promise<boolean> {
  if (new Headers(init?.headers).get('Authorization') !== `Bearer ${SUPABASE_ANON_KEY}`) return false;
  const session = await sessionStore.getItem(SESSION_KEY).catch(() => null);
  return session?.includes('refresh_token') ?? false;
}

/**
 * A new session without the instant of its end: the client then counts from its length by the phone's own clock. On a
 * phone that is hours ahead every session would be over at once, and be renewed without end.
 */
async function byOwnClock(answer: Response): Promise<Response> {
  const { expires_at, ...session } = await answer.json();
  return new Response(JSON.stringify(session), { status: answer.status, headers: answer.headers });
}

/**
 * The client's way to the network, with some repairs. A dead network can hold a request for ever, and with it everybody
 * who waits for the session that it renews. And while a session can't be renewed, the client asks as if nobody were
 * signed in: the member's lists would come back empty, and be believed.
 */
async function ask(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  const url = String(input);
  if (!url.includes('/auth/v1/') && (await lostSession(init))) {
    // The client would rest for a minute before it tries to renew the session again.
    Object.assign(supabase!.auth, { lastRefreshFailure: null });
    throw givenUp('Network request failed: the session could not be renewed');
  }
  if (init?.method === 'POST' && url.includes('/storage/v1/object/')) return sendFile(url, init, STILL);
  const patience = patienceFor(url, init?.body);
  if (!patience) return fetch(input, init);
  const stop = new AbortController();
  const late = setTimeout(() => stop.abort(), patience);
  init?.signal?.addEventListener('abort', () => stop.abort());
  try {
    const answer = await fetch(input, { ...init, signal: stop.signal });
    readClock(answer);
    // To the client any refusal ends the session; "too many at once" only asks for another try.
    if (answer.status === 429 && url.includes('grant_type=refresh_token')) throw new Error('Network is busy');
    return answer.ok && /\/auth\/v1\/(token|signup|verify)/.test(url) ? await byOwnClock(answer) : answer;
  } catch (error) {
    throw stop.signal.aborted ? givenUp('Network request timed out') : error;
  } finally {
    clearTimeout(late);
  }
}

/** The same, as long as no other member signs in. */
const askFor: typeof ask = (...request) =>
  new Promise((resolve, reject) => {
    const end = () => reject(givenUp('Another member has signed in'));
    waiting.add(end);
    ask(...request)
      .then(resolve, reject)
      .finally(() => waiting.delete(end));
  });

/** The one client of the backend, or null when none is configured. */
export const supabase: Backend | null = hasBackend
  ? createClient<Database>(SUPABASE_URL, SUPABASE_ANON_KEY, {
      global: { fetch: askFor },
      auth: {
        storageKey: SESSION_KEY,
        storage: sessionStore,
        autoRefreshToken: true,
        persistSession: true,
        detectSessionInUrl: false,
      },
    })
  : null;

/** The client for code that runs only where a backend is configured; its error reads as "no connection". */
export function backend(): Backend {
  if (!supabase || changes) throw new Spoken(OFFLINE);
  return supabase;
}

export const functionUrl = (name: string): string => `${SUPABASE_URL}/functions/v1/${name}`;

export const apiHeaders = (token?: string | null): Record<string, string> => ({
  'Content-Type': 'application/json',
  apikey: SUPABASE_ANON_KEY,
  Authorization: `Bearer ${token || SUPABASE_ANON_KEY}`,
});

/** The data of an answer, or its error thrown: for reads and writes inside `useLoad` and `useAction`. */
export function rows<Data>(answer: { data: Data; error: unknown }): NonNullable<Data> {
  if (answer.error) throw answer.error;
  return answer.data as NonNullable<Data>;
}

/** The same for one row that may not be there: null then. */
export function rowOrNull<Row>(answer: { data: Row; error: unknown }): Row {
  if (answer.error) throw answer.error;
  return answer.data;
}

/** The same for a write from which nothing is needed back. */
export function done({ error }: { error: unknown }): void {
  if (error) throw error;
}

/** A write of what may stand there already, perhaps from another phone: that is all that was wanted. */
export function doneOnce({ error }: { error: unknown }): void {
  if (error && !isDuplicate(error)) throw error;
}

/** The backend never answers with more rows at once. */
const MOST = 1000;

/** All rows of a list, however long: asks again until an answer comes short. The order has to be a certain one. */
export async function everyRow<Row>(
  ask: (from: number, to: number) => PromiseLike<{ data: Row[] | null; error: unknown }>,
): Promise<Row[]> {
  const all: Row[] = [];
  for (;;) {
    const found = rows(await ask(all.length, all.length + MOST - 1));
    all.push(...found);
    if (found.length < MOST) return all;
  }
}

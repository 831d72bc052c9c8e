import { useEffect, useRef } from 'react';
import {
  authorizeUrl,
  challengeOf,
  LIFE,
  lettersOf,
  readHandOver,
  readTokens,
  readWaiting,
  type Waiting,
} from '#/account/googleSteps';
import { quietly } from '#/core/async';
import { apiHeaders, backend, functionUrl } from '#/core/backend';
import { OFFLINE, plainError } from '#/core/errors';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { GOOGLE_WEB_CLIENT_ID, SUPABASE_URL } from '#/core/settings';
import { createStore } from '#/core/store';
import { onForeground } from '#/platform/appState';
import { randomBytes, sha256 } from '#/platform/device';
import { googleAvailable, googleIdToken } from '#/platform/google';
import { openUrl } from '#/platform/links';
import { within } from '#/platform/waiting';

const KEY = KEYS.google;
const EVERY = 2000;
const PATIENCE = 15_000;

const QUIET = { busy: false, waiting: null };
/** One sign-in for the whole app, however many forms show its button: a code can be exchanged only once. */
const state = createStore<{ busy: boolean; waiting: Waiting | null }>(QUIET);
/** The lines of the forms that show: a message stays with them, and goes with them. */
const forms = new Set<(message: string) => void>();
let timer: ReturnType<typeof setInterval> | undefined;
let checked: Waiting | null = null;
/** The phone's own sign-in turned out not to be set up for this build. */
let browserOnly = false;

function finish(message: string) {
  // A new record, by which `resume` knows that something has happened.
  state.set({ ...QUIET });
  if (message) for (const fail of forms) fail(message);
}

/** Ends a sign-in that waits for the browser. */
function end(message: string) {
  clearInterval(timer);
  finish(message);
  kv.remove(KEY);
}

export const stopGoogle = (): void => end('');

function wait(waiting: Waiting) {
  state.set({ busy: true, waiting });
  clearInterval(timer);
  timer = setInterval(check, EVERY);
}

/** Fails when there is no whole answer, or none yet: a busy backend is asked again. One that is no JSON counts as empty. */
async function post(url: string, body: object): Promise<unknown> {
  const text = await within(PATIENCE, async (signal) => {
    const answer = await fetch(url, {
      method: 'POST',
      headers: apiHeaders(),
      body: JSON.stringify(body),
      signal,
    });
    if (answer.status === 429 || answer.status >= 500) throw new Error(`HTTP ${answer.status}`);
    return answer.text();
  });
  try {
    return JSON.parse(text);
  } catch {
    return {};
  }
}

/** The message with which the sign-in ends, empty when it succeeded; null while it still waits. */
async function collect(waiting: Waiting): Promise<string | null> {
  if (Date.now() - waiting.at > LIFE) return 'Google sign-in took too long. Try again.';
  const handed = readHandOver(await post(functionUrl('google-done'), { take: waiting.nonce }));
  if (!handed) return null;
  if ('error' in handed) return handed.error;
  const exchange = { auth_code: handed.code, code_verifier: waiting.verifier };
  const tokens = readTokens(await post(`${SUPABASE_URL}/auth/v1/token?grant_type=pkce`, exchange));
  if ('error' in tokens) return tokens.error;
  // The member has given this sign-in up meanwhile, so it may sign nobody in any more.
  if (state.get().waiting !== waiting) return null;
  const { error } = await backend().auth.setSession(tokens);
  return error ? plainError(error) : '';
}

async function check(): Promise<void> {
  const { waiting } = state.get();
  if (!waiting || checked === waiting) return;
  checked = waiting;
  // A failed request doesn't end the sign-in: the network may come back.
  const message = await collect(waiting).catch(() => null);
  if (checked === waiting) checked = null;
  if (message !== null && state.get().waiting === waiting) end(message);
}

/** What a sign-in takes along. Some browsers open a page only right at a tap, so it is made before. */
let ready: { nonce: string; verifier: string; url: string } | null = null;

async function prepare() {
  const [nonce, verifier] = [lettersOf(randomBytes(48)), lettersOf(randomBytes(64))];
  const url = authorizeUrl(SUPABASE_URL, nonce, challengeOf(await sha256(verifier)));
  ready = { nonce, verifier, url };
  return ready;
}

/** Waits for nothing before the page opens. */
async function throughBrowser(): Promise<void> {
  let opened = false;
  try {
    const { url, ...secrets } = ready ?? (await prepare());
    ready = null;
    const waiting = { ...secrets, at: Date.now() };
    wait(waiting);
    kv.setJson(KEY, waiting);
    opened = await openUrl(url);
  } catch {
    // A browser hashes only on secured addresses, and the bare verifier must not stand in an address.
  }
  if (!opened && state.get().busy) end('Could not open the browser on this phone.');
  quietly(prepare);
}

const usesPhone = () => Boolean(GOOGLE_WEB_CLIENT_ID) && !browserOnly && googleAvailable();

/** The phone's own sign-in: the message with which it ended, or null when this build is not set up for it. */
async function onPhone(): Promise<string | null> {
  const answer = await googleIdToken(GOOGLE_WEB_CLIENT_ID);
  if ('cancelled' in answer) return '';
  if ('offline' in answer) return OFFLINE;
  if ('error' in answer) return answer.error;
  if ('settings' in answer) {
    browserOnly = true;
    return null;
  }
  const { error } = await backend().auth.signInWithIdToken({ provider: 'google', token: answer.token });
  return error ? plainError(error) : '';
}

export async function startGoogle(): Promise<void> {
  if (state.get().busy) return;
  state.set({ ...QUIET, busy: true });
  const message = usesPhone() ? await onPhone().catch(plainError) : null;
  if (message === null) await throughBrowser();
  else finish(message);
}

/** Goes on with a sign-in that was left waiting, also by an earlier run of the app. */
async function resume(): Promise<void> {
  const before = state.get();
  const waiting = before.waiting ?? readWaiting(await kv.getJson(KEY), Date.now());
  if (!waiting || forms.size === 0 || state.get() !== before) return;
  wait(waiting);
  check();
}

/** How the sign-in stands, for the button of a form; `onError` hears why it failed. */
export function useGoogle(onError: (message: string) => void): { busy: boolean; waiting: Waiting | null } {
  const newest = useRef(onError);
  newest.current = onError;
  useEffect(() => {
    const fail = (message: string) => newest.current(message);
    forms.add(fail);
    if (forms.size === 1) resume();
    if (!ready) quietly(prepare);
    const stop = onForeground(check);
    return () => {
      stop();
      forms.delete(fail);
      // Without a form nobody would see how the sign-in ends; the next form goes on with it.
      if (forms.size === 0) clearInterval(timer);
    };
  }, []);
  return state.use();
}

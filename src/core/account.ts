import type { AuthChangeEvent, Session, User } from '@supabase/supabase-js';
import { useEffect } from 'react';
import { type Backend, backend, supabase } from '#/core/backend';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { hasBackend } from '#/core/settings';
import { createStore, type Store } from '#/core/store';
import { isForeground, onStateChange } from '#/platform/appState';

export interface Profile {
  name: string;
  phone: string | null;
  is_admin: boolean;
  leader_only?: boolean;
  avatar_path?: string | null;
  bio?: string | null;
  is_verified?: boolean;
  username?: string | null;
  cover_path?: string | null;
  role_title?: string | null;
  life_verse?: string | null;
  /** Month and day: "MM-DD". */
  birthday?: string | null;
  is_private?: boolean;
  allow_comments?: string;
  allow_messages?: string;
  allow_downloads?: boolean;
  show_liked?: boolean;
  notify_prefs?: Record<string, boolean>;
}

export interface AccountRecord {
  user: User;
  profile: Profile;
  /** The profile is only the stand-in for a row that was never read: nothing may be derived from what it lacks. */
  unread?: boolean;
}

const KEY = KEYS.account;
const RETRY = 15_000;
const COLUMNS =
  'name, phone, is_admin, leader_only, avatar_path, bio, is_verified, username, cover_path, role_title, life_verse, birthday, is_private, allow_comments, allow_messages, allow_downloads, show_liked, notify_prefs';
const STAND_IN: Profile = { name: 'Member', phone: '', is_admin: false };

export interface AccountState {
  account: AccountRecord | null;
  /** Whether anything is known yet: cached, fresh, or that nobody is signed in. */
  ready: boolean;
}

interface Device {
  isForeground(): boolean;
  onStateChange(fn: (active: boolean) => void): unknown;
}

/**
 * Keeps who is signed in: first the copy of the last run, then what the backend says. Checks overlap (start, return
 * to the front, sign-in events); only the newest may publish, so a slow one can't bring a signed-out member back.
 */
export function accountKeeper(client: Backend, state: Store<AccountState>, device: Device) {
  let newest = 0;
  let started: Promise<void> | undefined;
  let retry: ReturnType<typeof setTimeout> | undefined;

  const publish = (account: AccountRecord | null, keep = true) => {
    state.set({ account, ready: true });
    if (keep) kv.setText(KEY, account ? JSON.stringify(account) : '');
  };

  async function readProfile(user: User): Promise<Pick<AccountRecord, 'profile' | 'unread'>> {
    const row = await client
      .from('profiles')
      .select(COLUMNS)
      .eq('id', user.id)
      .maybeSingle()
      .then(
        (answer) => answer.data as Profile | null,
        () => null,
      );
    if (row) return { profile: row };
    const known = state.get().account;
    if (known?.user.id === user.id) return { profile: known.profile, unread: known.unread };
    return { profile: STAND_IN, unread: true };
  }

  const checkLater = () => {
    clearTimeout(retry);
    retry = setTimeout(check, RETRY);
  };

  async function settle(turn: number, session: Session | null) {
    if (!session) {
      publish(null);
      return;
    }
    const read = await readProfile(session.user);
    if (turn !== newest) return;
    publish({ user: session.user, ...read });
    // Until then a leader has no leaders' pages.
    if (read.unread) checkLater();
  }

  async function check(): Promise<void> {
    const turn = ++newest;
    try {
      const { data, error } = await client.auth.getSession();
      if (turn !== newest) return;
      if (data.session || !error) {
        await settle(turn, data.session);
        return;
      }
      if (!state.get().ready) publish(null, false);
      checkLater();
    } catch {
      // A session read that breaks off says nothing about the member.
    }
  }

  function onEvent(event: AuthChangeEvent, session: Session | null) {
    if (!session && event !== 'SIGNED_OUT') return;
    if (event === 'TOKEN_REFRESHED' && session?.user.id === state.get().account?.user.id) return;
    const turn = ++newest;
    // The client holds a lock while it calls back: asking it anything here would never end.
    setTimeout(() => {
      if (turn === newest) settle(turn, session);
    });
  }

  function follow(active: boolean) {
    if (active) {
      client.auth.startAutoRefresh();
      check();
    } else client.auth.stopAutoRefresh();
  }

  return {
    /** Ends when the copy of the last run has been read. */
    start(): Promise<void> {
      if (started) return started;
      client.auth.onAuthStateChange(onEvent);
      // The copy comes first: a check that fails at once would otherwise find nobody to keep.
      started = kv.getJson<AccountRecord>(KEY).then((cached) => {
        if (!state.get().ready && cached?.user && cached.profile) publish(cached, false);
        device.onStateChange(follow);
        follow(device.isForeground());
      });
      return started;
    },
    refresh: (): Promise<void> => (started ? check() : Promise.resolve()),
  };
}

const state = createStore<AccountState>({ account: null, ready: !hasBackend });
const keeper = supabase ? accountKeeper(supabase, state, { isForeground, onStateChange }) : null;

/** Looks who is signed in, as the first component does that asks; ends when the member of the last run is known. */
export const startAccount = async (): Promise<void> => keeper?.start();

/** The signed-in member, or null; and whether that is known yet. */
export function useAccount(): [account: AccountRecord | null, ready: boolean] {
  const { account, ready } = state.use();
  useEffect(() => void startAccount(), []);
  return [account, ready];
}

/** Reads session and profile again, after a change to the member's own row. */
export const refreshAccount = (): Promise<void> => keeper?.refresh() ?? Promise.resolve();

/** Whether a member's account was deleted, here or on another phone; null without an answer. */
export const accountGone = async (id: string): Promise<boolean | null> =>
  (await backend().rpc('account_gone', { member: id })).data;

/** For code outside components. */
export const accountNow = (): AccountRecord | null => state.get().account;
export const onAccount = (fn: (account: AccountRecord | null) => void): (() => void) =>
  state.subscribe((now, before) => {
    if (now.account !== before.account || now.ready !== before.ready) fn(now.account);
  });
export const accountKnown = (): boolean => state.get().ready;

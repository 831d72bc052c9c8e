import type { Session } from '@supabase/supabase-js';
import { beforeEach, expect, test, vi } from 'vitest';
import { type AccountState, accountKeeper, type Profile } from '#/core/account';
import type { Backend } from '#/core/backend';
import { kv } from '#/core/kv';
import { createStore } from '#/core/store';

const KEY = 'ho-account-v1';
const session = (id: string) => ({ access_token: id, user: { id } }) as Session;

/** A client whose answers the test gives by hand, one question at a time. */
function fake() {
  const state = createStore<AccountState>({ account: null, ready: false });
  let event: (name: string, session: Session | null) => void = () => {};
  const auth = {
    getSession: vi.fn(async (): Promise<unknown> => ({ data: { session: null }, error: null })),
    onAuthStateChange: (listener: typeof event) => {
      event = listener;
    },
    startAutoRefresh: vi.fn(),
    stopAutoRefresh: vi.fn(),
  };
  const profile = vi.fn(async (_id: string): Promise<{ data: Partial<Profile> | null }> => ({ data: null }));
  const from = () => ({
    select: () => ({ eq: (_: string, id: string) => ({ maybeSingle: () => profile(id) }) }),
  });
  const keeper = accountKeeper({ auth, from } as unknown as Backend, state, {
    isForeground: () => true,
    onStateChange: () => () => {},
  });
  return { state, auth, profile, keeper, tell: (name: string, of: Session | null) => event(name, of) };
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 20));
const named = (name: string) => ({ data: { name, phone: null, is_admin: false } });

beforeEach(() => kv.remove(KEY));

test('starts offline with the member of the last run, and keeps the known profile', async () => {
  await kv.setJson(KEY, { user: { id: 'ann' }, profile: { name: 'Ann' } });
  const { state, auth, profile, keeper } = fake();
  auth.getSession.mockResolvedValue({ data: { session: session('ann') }, error: null });
  profile.mockRejectedValue(new Error('Failed to fetch'));
  keeper.start();
  await settled();
  expect(state.get()).toMatchObject({
    ready: true,
    account: { user: { id: 'ann' }, profile: { name: 'Ann' } },
  });
});

test('a check that ends after the sign-out does not bring the member back', async () => {
  const { state, auth, profile, keeper, tell } = fake();
  auth.getSession.mockResolvedValue({ data: { session: session('ann') }, error: null });
  let answer: (row: { data: Partial<Profile> }) => void = () => {};
  profile.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  keeper.start();
  await settled();
  tell('SIGNED_OUT', null);
  await settled();
  answer(named('Ann'));
  await settled();
  expect(state.get()).toEqual({ ready: true, account: null });
  expect(await kv.getText(KEY)).toBe('');
});

test("another member never gets the one before's profile", async () => {
  const { state, auth, profile, keeper, tell } = fake();
  auth.getSession.mockResolvedValue({ data: { session: session('ann') }, error: null });
  profile.mockResolvedValue(named('Ann'));
  keeper.start();
  await settled();
  profile.mockRejectedValue(new Error('timed out'));
  tell('SIGNED_IN', session('ben'));
  await settled();
  expect(state.get().account).toMatchObject({
    user: { id: 'ben' },
    profile: { name: 'Member' },
    unread: true,
  });
});

test('a profile that could not be read at the first start is read again by itself', async () => {
  vi.useFakeTimers();
  const { state, auth, profile, keeper } = fake();
  auth.getSession.mockResolvedValue({ data: { session: session('ann') }, error: null });
  profile.mockRejectedValueOnce(new Error('timed out')).mockResolvedValue(named('Ann'));
  keeper.start();
  await vi.advanceTimersByTimeAsync(100);
  expect(state.get().account).toMatchObject({ unread: true });
  await vi.advanceTimersByTimeAsync(15_000);
  expect(state.get().account).toEqual({ user: { id: 'ann' }, profile: named('Ann').data });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(profile).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});

test('an unreadable session makes screens ready, and is read again later', async () => {
  vi.useFakeTimers();
  const { state, auth, keeper } = fake();
  auth.getSession.mockResolvedValue({ data: { session: null }, error: new Error('network') });
  keeper.start();
  await vi.advanceTimersByTimeAsync(100);
  expect(state.get()).toEqual({ ready: true, account: null });
  const asked = auth.getSession.mock.calls.length;
  await vi.advanceTimersByTimeAsync(15_000);
  expect(auth.getSession.mock.calls.length).toBeGreaterThan(asked);
  vi.useRealTimers();
});

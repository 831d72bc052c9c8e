// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AccountRecord } from '#/core/account';

const server = vi.hoisted(() => ({ rpc: vi.fn(), save: vi.fn() }));
vi.mock('#/core/backend', () => {
  const update = (row: object) => ({ eq: () => ({ select: () => server.save(row) }) });
  const client = { rpc: server.rpc, from: () => ({ update }) };
  return { supabase: client, backend: () => client, memberChanges: () => false };
});
vi.mock('#/core/account', () => ({
  useAccount: () => [null, true],
  accountNow: () => null,
  onAccount: () => {},
  refreshAccount: async () => {},
}));

import { profileUpdate, useProfileForm } from '#/social/profileForm';
import { cleanUsername, usernameProblem } from '#/social/usernames';

const account = (profile: object, unread?: boolean) =>
  ({ user: { id: 'me' }, profile: { name: 'Ruth', ...profile }, unread }) as AccountRecord;

beforeEach(() => {
  vi.useFakeTimers();
  server.rpc.mockReset().mockResolvedValue({ data: true });
  server.save.mockReset().mockResolvedValue({ data: [{ id: 'me' }], error: null });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

test.each([
  ['  @John.Doe ', 'john.doe', ''],
  ['', '', ''],
  ['@ab', 'ab', 'At least 3 letters.'],
  ['a'.repeat(25), 'a'.repeat(25), 'At most 24 letters.'],
  ['@@ruth', '@ruth', 'Use only small letters, numbers, _ and .'],
  ['ruth-a', 'ruth-a', 'Use only small letters, numbers, _ and .'],
])('the username "%s"', (typed, clean, problem) => {
  expect(cleanUsername(typed)).toBe(clean);
  expect(usernameProblem(clean)).toBe(problem);
});

test.each([
  ['untouched', { name: 'Ruth', bio: 'Sings ' }, { name: 'Ruth', bio: 'Sings' }, {}],
  ['emptied and empty before', { phone: ' ', bio: '' }, { phone: '07', bio: null }, { phone: null }],
  ['cut on a whole character', { name: `${'a'.repeat(59)}🌿` }, { name: 'Ruth' }, { name: 'a'.repeat(59) }],
  ['a username with its sign', { username: '@Ruth.A' }, { username: 'ruth' }, { username: 'ruth.a' }],
])('what is saved: %s', (_, texts, before, expected) => {
  expect(profileUpdate(texts, before)).toEqual(expected);
});

test('asks about a username once the typing pauses, and only the newest answer counts', async () => {
  const { result } = renderHook(() => useProfileForm(account({ username: 'ruth' })));
  const type = (text: string) => act(() => result.current.input('username').onChangeText(text));
  const line = () => result.current.username.line;
  expect(line()).toBe('@ruth is yours');

  let answer: (value: { data: boolean }) => void = () => {};
  server.rpc.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  type('gra');
  await act(() => vi.advanceTimersByTimeAsync(449));
  type('Grace');
  await act(() => vi.advanceTimersByTimeAsync(450));
  expect(server.rpc.mock.calls).toEqual([['username_free', { u: 'grace' }]]);
  expect(line()).toBe('Checking…');

  type('grace2');
  await act(async () => answer({ data: false }));
  expect(line()).toBe('Checking…');
  server.rpc.mockRejectedValueOnce(new Error('Failed to fetch'));
  await act(() => vi.advanceTimersByTimeAsync(450));
  expect(line()).toBe('@grace2 is available');

  server.rpc.mockResolvedValueOnce({ data: false });
  type('grace3');
  await act(() => vi.advanceTimersByTimeAsync(450));
  expect(line()).toBe('@grace3 is already taken');
  expect(await act(() => result.current.save())).toBe(false);
  expect(server.save).not.toHaveBeenCalled();
});

test('a profile that was never read loses nothing by a save', async () => {
  const standIn = account({ name: 'Member', phone: '' }, true);
  const { result, rerender } = renderHook(
    ({ now }) => useProfileForm(now, { suggested: { name: 'Google Name' } }),
    { initialProps: { now: standIn } },
  );
  act(() => result.current.input('bio').onChangeText('New'));
  await act(() => result.current.save());
  expect(server.save).toHaveBeenLastCalledWith({ bio: 'New' });

  // The stored profile arrives while the form is open.
  rerender({ now: account({ name: 'Ruth A', phone: '07', bio: 'Old' }) });
  expect([result.current.text('phone'), result.current.text('bio')]).toEqual(['07', 'New']);
});

test.each([
  [
    { data: null, error: { message: 'duplicate key value violates unique constraint "profiles_username"' } },
    '@grace is already taken. Try another.',
  ],
  [{ data: [], error: null }, 'Something went wrong. Try again.'],
])('a save that stored nothing says so', async (answer, sentence) => {
  const { result } = renderHook(() => useProfileForm(account({})));
  act(() => result.current.input('username').onChangeText('grace'));
  server.save.mockResolvedValue(answer);
  expect(await act(() => result.current.save())).toBe(false);
  expect(result.current.error).toBe(sentence);
  expect(result.current.text('username')).toBe('grace');
});

test('a text that is put back after its answer was lost is put back in the backend, too', async () => {
  const { result } = renderHook(() => useProfileForm(account({ bio: 'Sings' })));
  const save = async (bio: string) => {
    act(() => result.current.input('bio').onChangeText(bio));
    await act(() => result.current.save());
  };
  server.save.mockRejectedValueOnce(new Error('Failed to fetch'));
  await save('Signs');
  await save('Sings');
  expect(server.save.mock.calls).toEqual([[{ bio: 'Signs' }], [{ bio: 'Sings' }]]);
});

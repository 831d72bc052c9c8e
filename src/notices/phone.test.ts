// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { AccountRecord } from '#/core/account';

const rpc = vi.hoisted(() => vi.fn());
const phone = vi.hoisted(() => ({ renew: (_token: string) => {} }));
vi.mock('#/core/backend', () => ({ supabase: { rpc } }));
vi.mock('#/core/account', () => ({ accountKnown: () => true }));
vi.mock('#/platform/notifications', () => ({
  channels: async () => {},
  lastTap: async () => null,
  onPushToken: (renew: typeof phone.renew) => {
    phone.renew = renew;
    return () => {};
  },
  onTap: () => () => {},
  permission: async () => 'granted',
  pushToken: async () => 'phone',
}));

test('the member’s answer counts at once, and a phone that could not register does so when the network is back', async () => {
  vi.useFakeTimers();
  const { askNotifications } = await import('#/notices/phone');
  rpc
    .mockImplementationOnce(async () => {
      await new Promise((done) => setTimeout(done, 5000));
      return { error: { message: 'Network request failed' } };
    })
    .mockResolvedValue({ error: null });
  expect(await askNotifications()).toBe('granted');
  await vi.advanceTimersByTimeAsync(20_000);
  expect(rpc.mock.calls).toEqual(Array(2).fill(['register_guest_token', { t: 'phone', p: 'android' }]));
  // A clock that is put right doesn't keep it at that for hours.
  vi.setSystemTime(Date.now() - 3_600_000);
  await vi.advanceTimersByTimeAsync(600_000);
  expect(rpc).toHaveBeenCalledTimes(3);
  vi.useRealTimers();
});

test('a try for who had the phone before may arrive last: it is registered again', async () => {
  vi.useFakeTimers();
  const { usePush } = await import('#/notices/phone');
  /** Whose the phone is to the backend. */
  let owner = '';
  rpc.mockImplementation(async (name) => {
    if (name === 'register_guest_token') {
      setTimeout(() => (owner = name), 50_000);
      await new Promise((ended) => setTimeout(ended, 1000));
      return { error: { message: 'Another member has signed in' } };
    }
    owner = name;
    return { error: null };
  });
  const none = () => {};
  const { rerender, unmount } = renderHook(({ account }) => usePush(account, true, none, none), {
    initialProps: { account: null as AccountRecord | null },
  });
  await vi.advanceTimersByTimeAsync(500);
  rerender({ account: { user: { id: 'grace' } } as AccountRecord });
  await vi.advanceTimersByTimeAsync(90_000);
  expect(owner).toBe('register_push_token');

  rpc.mockImplementation(async (name) => {
    if (name === 'register_push_token') await new Promise((ended) => setTimeout(ended, 20_000));
    owner = name;
    return { error: null };
  });
  phone.renew('newer');
  rerender({ account: null });
  await vi.advanceTimersByTimeAsync(90_000);
  expect(owner).toBe('register_guest_token');
  unmount();
  vi.useRealTimers();
});

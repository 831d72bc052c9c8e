import { expect, test, vi } from 'vitest';

const rpc = vi.hoisted(() => vi.fn());
vi.mock('#/core/backend', () => ({ supabase: { rpc } }));
vi.mock('#/core/account', () => ({}));
vi.mock('#/platform/notifications', () => ({
  channels: async () => {},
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
  await vi.advanceTimersByTimeAsync(60_000);
  expect(rpc.mock.calls).toEqual(Array(2).fill(['register_guest_token', { t: 'phone', p: 'android' }]));
  vi.useRealTimers();
});

// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { PrayerWall } from '#/church/wall/PrayerWall';

const post = { id: 'p', name: 'Joan', body: 'For rain', created_at: '2026-12-24T20:00:00Z', prayed: 0 };
vi.mock('#/church/wall/data', () => ({ readWall: async () => [{ ...post }] }));
vi.mock('#/core/account', async (load) => ({
  ...(await load<object>()),
  accountNow: () => ({ user: { id: 'ruth' } }),
  useAccount: () => [{ user: { id: 'ruth' }, profile: {} }, true],
}));
afterEach(() => vi.useRealTimers());

test('whoever comes back on the next day reads how old a prayer is by then', async () => {
  vi.useFakeTimers({ now: Date.parse(post.created_at), toFake: ['Date'] });
  render(<PrayerWall goTo={() => {}} />);
  await screen.findByText('just now');
  vi.setSystemTime('2026-12-25T20:00:00Z');
  for (const seen of ['hidden', 'visible'])
    await act(async () => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: seen });
      document.dispatchEvent(new Event('visibilitychange'));
    });
  expect(await screen.findByText('1 day ago')).toBeTruthy();
});

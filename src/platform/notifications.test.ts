import 'fake-indexeddb/auto';
import { expect, test, vi } from 'vitest';
import { nextTime } from '#/platform/notifications.web';

const now = new Date(2025, 0, 31, 9, 0);
test.each([
  ['today, still to come', { day: 31, hour: 9, minute: 1 }, new Date(2025, 0, 31, 9, 1)],
  [
    'this minute counts as past, and February has no 31st',
    { day: 31, hour: 9, minute: 0 },
    new Date(2025, 2, 31, 9),
  ],
  ['a birthday later this year', { month: 3, day: 2, hour: 8, minute: 0 }, new Date(2025, 2, 2, 8)],
  ['a birthday already past', { month: 1, day: 2, hour: 8, minute: 0 }, new Date(2026, 0, 2, 8)],
  ['a leap day', { month: 2, day: 29, hour: 8, minute: 0 }, new Date(2028, 1, 29, 8)],
])('%s', (_name, at, due) => expect(nextTime(at, now)).toEqual(due));

test('what was planned comes once, also in another window or after a reload, and not if it was taken back', async () => {
  const shown: string[] = [];
  class Shown {
    static permission = 'granted';
    constructor(title: string) {
      shown.push(title);
    }
  }
  vi.stubGlobal('Notification', Shown);
  vi.stubGlobal('document', { visibilityState: 'hidden' });
  let turn: Promise<unknown> = Promise.resolve();
  const request = (_name: string, run: () => Promise<unknown>) => {
    turn = turn.then(run);
    return turn;
  };
  vi.stubGlobal('navigator', { locks: { request } });
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now });
  const open = async () => {
    vi.resetModules();
    return import('#/platform/notifications.web');
  };
  const first = await open();
  const plan = (title: string, at: Parameters<typeof nextTime>[0]) =>
    first.schedule({ id: title, title, body: '', data: {}, at });
  await plan('Choir tonight', new Date(2025, 0, 31, 18));
  await plan('Called off', new Date(2025, 0, 31, 18));
  await plan('Tithe', { day: 1, hour: 9, minute: 0 });

  const second = await open();
  await second.cancel('Called off');
  const comes = (title: string) => vi.waitFor(() => expect(shown).toContain(title));
  await vi.advanceTimersByTimeAsync(9 * 3_600_000);
  await comes('Choir tonight');
  vi.setSystemTime(new Date(2025, 1, 1, 9));
  await vi.advanceTimersByTimeAsync(86_400_000);
  await comes('Tithe');
  expect(shown).toEqual(['Choir tonight', 'Tithe']);
  expect(await second.planned()).toEqual(['Tithe']);
  vi.useRealTimers();
});

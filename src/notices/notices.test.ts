import { beforeEach, expect, test, vi } from 'vitest';
import type { RowChange } from '#/core/channel';

const world = vi.hoisted(() => ({
  member: 'ruth' as string | undefined,
  inFront: true,
  /** The app is left, or taken up. */
  turn: () => {},
  church: [] as ((ids: string[] | null) => void)[],
  kept: new Map<string, string>(),
  since: '',
  told: 0,
  news: [] as object[],
}));
vi.mock('#/core/account', () => ({ accountNow: () => world.member && { user: { id: world.member } } }));
vi.mock('#/platform/appState', () => ({
  isForeground: () => world.inFront,
  onStateChange: (fn: () => void) => {
    world.turn = fn;
    return () => {};
  },
}));
vi.mock('#/core/kv', () => ({
  kv: {
    getText: async (key: string) => world.kept.get(key) ?? null,
    setText: async (key: string, text: string) => void world.kept.set(key, text),
  },
}));
vi.mock('#/notices/data', () => ({
  newInChurch: (since: string) => {
    world.since = since;
    return new Promise((resolve) => world.church.push(resolve));
  },
  countPrivate: async () => 4,
  markChurchRead: async () => void world.told++,
  readUpdates: async () => world.news,
}));

const update = (id: number, author: string) => ({
  id,
  author,
  kind: 'announcement',
  title: `News ${id}`,
  body: null,
  created_at: `2026-03-0${id}`,
  ref: null,
});
const message = (eventType: 'INSERT' | 'UPDATE', id: string, user_id: string, hidden = false) =>
  ({ table: 'messages', eventType, new: { id, user_id, hidden }, old: {} }) as RowChange<'messages'>;
const settled = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => {
  vi.resetModules();
  world.kept.clear();
  world.church = [];
  world.news = [update(2, 'joan'), update(1, 'ruth')];
});

test('the church chat counts from when it was last read, and not while it is open', async () => {
  const { hearChurch, openChurchChat, recountChurch, startUnread, unread } = await import('#/notices/unread');
  recountChurch();
  await settled();
  expect(world.church, 'nothing is asked before the phone has said when').toHaveLength(0);
  await startUnread();
  recountChurch();
  expect(Date.now() - Date.parse(world.since)).toBeCloseTo(259_200_000, -4);
  world.church[1]!(['1', '2', '3']);
  await settled();
  world.church[0]!(['1']);
  await settled();
  expect(unread.get().church, 'an overtaken count is dropped').toBe(3);

  hearChurch(message('INSERT', '4', 'ruth'));
  hearChurch(message('INSERT', '5', 'joan'));
  expect(unread.get().church, 'the own message is no news').toBe(4);
  hearChurch(message('UPDATE', '1', 'joan', true));
  hearChurch(message('UPDATE', 'long read', 'joan', true));
  expect(unread.get().church, 'what was taken back no longer counts').toBe(3);
  recountChurch();
  hearChurch(message('INSERT', '6', 'joan'));
  hearChurch(message('UPDATE', '5', 'joan', true));
  world.church[2]!(['2', '3', '5']);
  await settled();
  expect(unread.get().church, 'what was heard meanwhile is newer than the answer').toBe(3);

  recountChurch();
  const close = openChurchChat();
  world.church[3]!(['7']);
  await settled();
  expect(unread.get().church).toBe(0);
  expect(world.told, 'the other phones of the member hear that it is read').toBe(1);
  hearChurch(message('INSERT', '7', 'joan'));
  expect(unread.get().church).toBe(0);
  close();
  expect(world.told).toBe(2);
  hearChurch(message('INSERT', '8', 'joan'));
  expect(unread.get().church).toBe(1);
  expect(world.kept.get('chat-read-at-v1')).toMatch(/^20/);
});

test('the partner of the open conversation is no news; everybody else is', async () => {
  const { hearPrivate, openTalk, unread } = await import('#/notices/unread');
  const { banner } = await import('#/notices/banner');
  banner.set({ key: 'd1', kind: 'dm', title: 'Mary', message: {}, from: 'mary' });
  const first = openTalk('joan');
  expect(banner.get()?.key).toBe('d1');
  const second = openTalk('mary');
  expect(banner.get(), 'what it tells of is in sight').toBe(null);
  first();
  hearPrivate('mary');
  expect(unread.get().dm).toBe(0);
  hearPrivate('joan');
  second();
  hearPrivate('mary');
  expect(unread.get().dm).toBe(2);
  // A count that was on its way may not know of them.
  await expect.poll(() => unread.get().dm).toBe(4);
});

test('announcements are listed once, and new until they were seen', async () => {
  const { addUpdate, listUpdates, newUpdates, openUpdates, removeUpdate, startUpdates, updates } =
    await import('#/notices/updates');
  const { banner, updateBanner } = await import('#/notices/banner');
  const listing = listUpdates();
  addUpdate(update(3, 'joan'));
  addUpdate(update(2, 'joan'));
  await listing;
  addUpdate(update(1, 'ruth'));
  expect(updates.get().list.map(({ id }) => id)).toEqual([3, 2, 1]);
  expect(newUpdates(updates.get(), 'ruth'), 'unknown until the phone has said').toBe(0);
  await startUpdates();
  expect([newUpdates(updates.get(), 'ruth'), newUpdates(updates.get())]).toEqual([2, 3]);
  removeUpdate(3);
  expect(newUpdates(updates.get(), 'ruth')).toBe(1);
  banner.set(updateBanner(update(2, 'joan')));
  openUpdates();
  expect(banner.get(), 'what it tells of is in sight').toBe(null);
  expect(newUpdates(updates.get(), 'ruth')).toBe(0);

  addUpdate({ ...update(6, 'joan'), created_at: '9999' });
  world.member = 'mary';
  world.kept.set('updates-seen-at-v1:mary', '2026-03-01');
  await startUpdates();
  // The page that the last member left open in another window opens anew there.
  world.inFront = false;
  openUpdates();
  world.inFront = true;
  expect(newUpdates(updates.get(), 'mary'), 'what the one has seen is new to the other').toBe(2);
  world.turn();
  expect(newUpdates(updates.get(), 'mary'), 'she comes back to the open page').toBe(1);
  world.member = 'ruth';
  await startUpdates();
  expect(newUpdates(updates.get(), 'ruth')).toBe(1);
  removeUpdate(6);

  // Back in the app by a tap on a notice: what the live channel missed is there, and what was removed isn't.
  addUpdate(update(5, 'joan'));
  world.news = [update(4, 'joan'), update(2, 'joan')];
  await listUpdates();
  expect(updates.get().list.map(({ id }) => id)).toEqual([4, 2]);
});

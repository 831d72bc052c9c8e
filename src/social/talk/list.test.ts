import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { chance } from '../../../tests/chance';

const phone = vi.hoisted(() => ({ copy: null as unknown, kept: [] as unknown[] }));
vi.mock('#/core/listCache', () => ({
  readCache: async () => phone.copy,
  writeCache: (_: string, rows: unknown) => void phone.kept.push(rows),
}));

import type { Room, TalkRow } from '#/social/talk/room';
import { olderThan } from '#/social/talk/shown';
import type { Mark, Source } from '#/social/talk/source';
import { createTalk } from '#/social/talk/talk';

const room: Room = {
  me: 'me',
  key: 'church',
  cache: 'church',
  table: 'messages',
  where: '',
  limit: 6,
  marks: ['read_at', 'edited_at'],
};
const row = (id: string, at: number, more: Partial<TalkRow> = {}): TalkRow => ({
  id,
  kind: 'text',
  sender: 'partner',
  body: id,
  created_at: `2026-01-01T00:${String(at).padStart(4, '0')}`,
  ...more,
});
const until = () => new Promise((done) => setTimeout(done));
/** Lets whatever runs come to its end. */
const settled = async () => {
  for (let turn = 0; turn < 12; turn++) await until();
};

/** A backend with one conversation, and what was asked of it. */
function backend(limit = room.limit) {
  const world = { table: [] as TalkRow[], online: true, pages: 0, marks: 0, fetched: 0 };
  const newest = (before = '9') =>
    world.table
      .filter((each) => each.created_at <= before)
      .sort((a, b) => (a.created_at < b.created_at ? 1 : -1));
  const ask = async () => {
    await until();
    if (!world.online) throw new TypeError('Failed to fetch');
  };
  const source: Source = {
    async page(before) {
      await ask();
      world.pages += 1;
      return newest(before).slice(0, limit);
    },
    async marks(count, since = '') {
      await ask();
      world.marks += count;
      return newest()
        .filter((each) => each.created_at >= since)
        .slice(0, count)
        .map(({ id, created_at, read_at, edited_at }): Mark => ({ id, created_at, read_at, edited_at }));
    },
    async some(ids) {
      await ask();
      world.fetched += ids.length;
      return newest().filter(({ id }) => ids.includes(id));
    },
  };
  return { world, source, newest };
}

let stop = () => {};
beforeEach(() => Object.assign(phone, { copy: null, kept: [] }));
afterEach(() => stop());

async function open({ source }: ReturnType<typeof backend>) {
  const talk = createTalk(room, source);
  stop = talk.start();
  await settled();
  const ids = () => talk.state.get().rows.map(({ id }) => id);
  const hear = (eventType: 'INSERT' | 'UPDATE' | 'DELETE', now: object, old: object = {}) =>
    talk.hear({ table: 'messages', eventType, new: now as never, old: old as never });
  return { talk, ids, hear };
}

test('shows the copy without a network, keeps it, and reads the room once there is one', async () => {
  const there = backend();
  there.world.table = [row('c', 3), row('b', 2)];
  there.world.online = false;
  phone.copy = [row('b', 2), row('a', 1)];
  const { talk, ids } = await open(there);
  expect([ids(), talk.state.get().phase, phone.kept]).toEqual([['b', 'a'], 'failed', []]);
  expect(talk.state.get().notice).toContain('offline');

  there.world.online = true;
  await talk.check();
  expect([ids(), talk.state.get().notice]).toEqual([['c', 'b'], '']);
  expect(phone.kept.at(-1)).toHaveLength(2);
});

test('an absence leaves no gap, although an own message went out before the catch-up', async () => {
  const there = backend();
  there.world.table = [row('a', 1)];
  const { talk, ids, hear } = await open(there);
  await talk.connected(true);
  there.world.table.push(...[2, 3, 4, 5, 6].map((at) => row(`missed ${at}`, at)));
  const own = row('own', 7, { sender: 'me' });
  there.world.table.push(own);
  hear('INSERT', own);
  await talk.connected(true);
  expect(ids()).toEqual(['own', 'missed 6', 'missed 5', 'missed 4', 'missed 3', 'missed 2', 'a']);
});

test('what was deleted or edited during an absence is so here too, and no quote keeps its words', async () => {
  const there = backend();
  const quote = { reply_to: 'a', reply_name: 'Ann', reply_preview: 'secret' };
  there.world.table = [row('a', 1), row('b', 2, quote), row('c', 3)];
  const { talk, ids } = await open(there);
  there.world.table = [row('b', 2, quote), row('c', 3, { body: 'new', edited_at: 'now' })];
  await talk.connected(true);
  expect(ids()).toEqual(['c', 'b']);
  expect(talk.state.get().rows[0]!.body).toBe('new');
  expect(talk.state.get().rows[1]!.reply_preview).toBeNull();
});

test('a message that was deleted while it was read stays away', async () => {
  const there = backend();
  const { talk, ids, hear } = await open(there);
  there.world.table = [row('b', 2), row('a', 1)];
  const reading = talk.connected(true);
  hear('DELETE', {}, { id: 'b' });
  await reading;
  expect(ids()).toEqual(['a']);
});

test('an answer that comes late takes nothing back that was heard before it', async () => {
  const { talk, hear } = await open(backend());
  const own = row('own', 1, { sender: 'me', read_at: null });
  hear('INSERT', own);
  hear('UPDATE', { ...own, read_at: 'now' });
  talk.stored(own);
  expect(talk.state.get().rows).toEqual([{ ...own, read_at: 'now' }]);
});

test('an idle conversation reads no whole message, and hardly anything else', async () => {
  const there = backend();
  there.world.table = [1, 2, 3, 4, 5, 6].map((at) => row(`${at}`, at));
  const { talk } = await open(there);
  await talk.connected(true);
  const { pages } = there.world;
  Object.assign(there.world, { marks: 0 });
  vi.useFakeTimers({ toFake: ['Date'] });
  for (let second = 0; second < 600; second += 5) {
    vi.setSystemTime(Date.now() + 5000);
    await talk.check();
  }
  vi.useRealTimers();
  expect([there.world.pages - pages, there.world.fetched, there.world.marks]).toEqual([0, 0, 10]);
});

test('reads older pages up to the beginning, and lets go of them at the newest message', async () => {
  const there = backend();
  there.world.table = Array.from({ length: 20 }, (_, at) => row(`${at}`, at));
  const { talk, ids } = await open(there);
  for (let page = 0; page < 6; page++) await talk.older();
  expect(ids()).toHaveLength(20);
  const asked = there.world.pages;
  await talk.older();
  expect(there.world.pages).toBe(asked);
  expect(olderThan(talk.state.get())).toBeNull();
  talk.newest();
  expect(ids()).toHaveLength(6);
  expect(olderThan(talk.state.get())).toBe(row('14', 14).created_at);
  await talk.older();
  expect(ids()).toHaveLength(11);
  talk.clear(true);
  expect(olderThan(talk.state.get())).toBeNull();
});

test.each([8, 30, 57, 83, 91, 115, 153, 161])(
  'whatever happens, phone and backend agree in the end (seed %i)',
  async (seed) => {
    const next = chance(seed);
    const random = () => next(1000) / 1000;
    const there = backend();
    const { world, newest } = there;
    const { talk, ids, hear } = await open(there);
    let joined = false;
    for (let at = 1; at < 160; at++) {
      const what = random();
      if (what < 0.55) {
        const fresh = row(`m${at}`, at);
        world.table.push(fresh);
        if (joined) hear('INSERT', fresh);
      } else if (what < 0.65 && world.table.length) {
        const [gone] = world.table.splice(Math.floor(random() * world.table.length), 1);
        if (joined) hear('DELETE', {}, { id: gone!.id });
      } else if (what < 0.75 && world.table.length) {
        const place = Math.floor(random() * world.table.length);
        const edited = { ...world.table[place]!, body: `edited ${at}`, edited_at: `${at}` };
        world.table[place] = edited;
        if (joined) hear('UPDATE', edited);
      } else if (what < 0.85) {
        joined = !joined;
        world.online = joined || random() < 0.5;
        talk.connected(joined).catch(() => {});
      } else if (what < 0.92) talk.older();
      else talk.check().catch(() => {});
      if (random() < 0.5) await until();
    }
    Object.assign(world, { online: true });
    await settled();
    await talk.connected(true);
    const shown = ids();
    // All that is listed stands there without a gap, down to the oldest.
    expect(shown.length).toBeGreaterThanOrEqual(Math.min(room.limit, world.table.length));
    expect(shown).toEqual(
      newest()
        .slice(0, shown.length)
        .map(({ id }) => id),
    );
    expect(talk.state.get().rows.map(({ body }) => body)).toEqual(
      newest()
        .slice(0, shown.length)
        .map(({ body }) => body),
    );
  },
);

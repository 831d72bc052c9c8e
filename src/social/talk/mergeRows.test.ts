import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { dmRoom } from '#/chat/dm/room';
import type { Backend } from '#/core/backend';
import { dropRows, firstAnswer, mergeRows, patchRow } from '#/social/talk/mergeRows';
import { chips, readReactions, withReaction } from '#/social/talk/reactions';
import { sourceOf } from '#/social/talk/source';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { testMember } from '../../../local/testMember.ts';

interface Row {
  id: string;
  created_at: string;
  sending?: boolean;
  read_at?: string | null;
}
const row = (id: string, second: number, more: Partial<Row> = {}): Row => ({
  id,
  created_at: `2026-01-01T00:00:${String(second).padStart(2, '0')}+00:00`,
  ...more,
});
const ids = (list: Row[]) => list.map(({ id }) => id).join(' ');

describe('one list out of many sources', () => {
  const list = [row('send-1', 1, { sending: true }), row('b', 4), row('a', 2)];

  it('holds each message once, newest first, placeholders on top', () => {
    expect(ids(mergeRows(list, [row('c', 9), row('b', 4), row('0', 1)]))).toBe('send-1 c b a 0');
    expect(ids(mergeRows(list, [row('c', 9)], { replaceId: 'send-1' }))).toBe('c b a');
    // The catch-up was faster than the insert's answer.
    const caught = mergeRows(list, [row('c', 9)]);
    expect(ids(mergeRows(caught, [row('c', 9)], { replaceId: 'send-1' }))).toBe('c b a');
  });

  it('leaves read what was read, though an older answer comes late', () => {
    const read = [row('a', 2, { read_at: 'now' })];
    const older = [row('a', 2, { read_at: null })];
    expect(mergeRows(read, older)).toBe(read);
    expect(firstAnswer(read, older, new Set())).toEqual(read);
  });

  it('stays the same list while nothing changes, so that nothing is drawn again', () => {
    expect(mergeRows(list, [row('a', 2)])).toBe(list);
    expect(patchRow(list, { id: 'a', created_at: list[2]!.created_at })).toBe(list);
    expect(patchRow(list, { id: 'x', read_at: 'now' })).toBe(list);
    expect(dropRows(list, new Set(['x']))).toBe(list);
    expect(mergeRows(list, [row('a', 2, { read_at: 'now' })])[2]).toEqual(row('a', 2, { read_at: 'now' }));
    expect(patchRow(list, { id: 'a', read_at: 'now' })[2]?.read_at).toBe('now');
  });

  it('lets the first answer drop what was deleted, and keep what has just come', () => {
    const copied = new Set(['b', 'a']);
    const shown = [row('send-1', 1, { sending: true }), row('new', 8), row('b', 4), row('a', 2)];
    expect(ids(firstAnswer(shown, [row('c', 7), row('b', 4)], copied))).toBe('send-1 new c b');
  });
});

it('groups reactions into chips', () => {
  const map = { m: { ann: '❤️', ben: '🙏', cat: '🙏' } };
  expect(chips(map, 'm', 'ann').map(({ emoji }) => emoji)).toEqual(['❤️', '🙏']);
  expect(chips(map, 'm', 'ann', true)).toEqual([
    { emoji: '🙏', count: 2, mine: false },
    { emoji: '❤️', count: 1, mine: true },
  ]);
  expect(chips(withReaction(map, 'm', 'ann', null), 'm', 'ann')).toHaveLength(1);
  expect(withReaction(map, 'm', 'ann', '❤️')).toBe(map);
  expect(chips(map, 'other', 'ann')).toEqual([]);
});

describe('from the backend', () => {
  let host: TestHost;
  beforeAll(async () => {
    host = await testHost();
  });
  afterAll(() => host.close());

  it('reads one conversation by the page, without a gap where messages share a time', async () => {
    const [ann, ben, cat] = await Promise.all([testMember(host), testMember(host), testMember(host)]);
    const client = ann.client as unknown as Backend;
    const say = (from: string, to: string, body: string, minute: number) =>
      host.db.as(null, (tx) =>
        tx.query(
          `insert into public.direct_messages (sender, recipient, kind, body, created_at)
           values ($1, $2, 'text', $3, '2026-01-01'::timestamptz + $4 * interval '1 minute')`,
          [from, to, body, minute],
        ),
      );
    for (const [at, minute] of [1, 2, 2, 3].entries())
      await say(at % 2 ? ann.id : ben.id, at % 2 ? ben.id : ann.id, String(at), minute);
    await say(cat.id, ann.id, 'another conversation', 4);

    const room = dmRoom(ann.id, ben.id);
    const read = (limit: number) => sourceOf({ ...room, limit }, () => client);
    const first = await read(2).page();
    const second = await read(3).page(first.at(-1)!.created_at);
    const all = mergeRows(first, second);
    expect(new Set(all.map(({ body }) => body))).toEqual(new Set(['3', '2', '1', '0']));
    const marks = await read(2).marks(3);
    expect(new Set(marks.map(({ id }) => id))).toEqual(new Set(all.slice(0, 3).map(({ id }) => id)));
    expect(marks[0]).toHaveProperty('read_at');
    expect(await read(2).some([all[3]!.id])).toMatchObject([{ body: '0' }]);

    // An id out of a link can't change what is read.
    const odd = dmRoom(ann.id, `${ben.id}"),sender.not.is.null,and(kind.eq."text`);
    await expect(sourceOf(odd, () => client).page()).rejects.toBeTruthy();
  });

  it('reads more reactions than the backend hands out at once', async () => {
    const ann = await testMember(host);
    const client = ann.client as unknown as Backend;
    await host.db.as(null, async (tx) => {
      await tx.query(
        `insert into public.messages (user_id, kind, body)
         select $1, 'text', n::text from generate_series(1, 3) n`,
        [ann.id],
      );
      await tx.query(
        `insert into auth.users (id, email, email_confirmed_at)
         select gen_random_uuid(), 'many' || n || '@example.org', now() from generate_series(1, 400) n`,
      );
      await tx.query(
        `insert into public.message_reactions (message_id, user_id, emoji)
         select m.id, p.id, '🙏' from public.messages m, public.profiles p`,
      );
    });
    const { data: messages } = await ann.client.from('messages').select('id');
    const found = await readReactions(
      'message_reactions',
      messages!.map(({ id }) => id),
      client,
    );
    for (const { id } of messages!) expect(chips(found, id, ann.id)[0]?.count).toBeGreaterThan(400);
  });
});

import { createClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type TestHost, testHost } from '../../local/testHost.ts';
import { testMember, tokenOf } from '../../local/testMember.ts';

const phone = vi.hoisted(() => ({ client: null as unknown, user: { id: '' }, told: new Set<string>() }));
vi.mock('#/core/backend', async (actual) => ({ ...(await actual<object>()), backend: () => phone.client }));
vi.mock('#/core/account', async (actual) => ({
  ...(await actual<object>()),
  accountNow: () => ({ user: phone.user }),
}));
vi.mock('#/core/functions', () => ({
  async callFunction(name: string, subject: object) {
    phone.told.add(name + JSON.stringify(subject));
    return { data: {} };
  },
}));
vi.mock('#/platform/waiting', async (actual) => ({ ...(await actual<object>()), pause: async () => {} }));

import { writeTo } from '#/calls/data';
import { addEvent as addPersonEvent } from '#/chat/events/data';
import { createGroup } from '#/chat/group/data';
import { pinNote } from '#/church/board/data';
import { addEvent, postAnnouncement } from '#/church/data';
import { newDraft } from '#/church/events/gatherings';
import { addGroup, postToBoard } from '#/church/groups/data';
import { markFixed, sendReport } from '#/church/problems/data';
import { sendRequest } from '#/church/requests/data';
import { addDuty } from '#/church/serving/data';
import { postPrayer } from '#/church/wall/data';
import { sendKept } from '#/community/comments/media';
import { addOnce, twice } from '#/core/once';
import { propose } from '#/shepherds/celebrating/data';
import { publish } from '#/shepherds/overview/data';
import { addCare, addPerson, deleteCare, deletePerson } from '#/shepherds/people/data';
import { newPerson } from '#/shepherds/people/person';
import { addUnit, deleteUnit } from '#/shepherds/units/data';
import { draftOf, unitRow } from '#/shepherds/units/unit';
import { keepUnsent } from '#/social/composer/unsent';
import { sendCommunity } from '#/social/people/messages';
import { addReply } from '#/social/posts/comments';
import { createPost } from '#/social/posts/data';
import { addStory, replyToStory } from '#/social/stories/data';
import { addTeaching } from '#/teaching/data';

let host: TestHost;
let ben = '';
/** The backend does what it is asked next, and so many answers never come. */
let losing = 0;
const HILL = '00000000-0000-4000-8000-000000000001';

beforeAll(async () => {
  host = await testHost();
  const { id } = await testMember(host);
  ben = (await testMember(host)).id;
  phone.user.id = id;
  const token = await tokenOf(host, id);
  phone.client = createClient(host.url, host.keys.publishable, {
    accessToken: async () => token,
    realtime: { transport: WebSocket as never },
    global: {
      async fetch(input, init) {
        const answer = await fetch(input, init);
        if (!losing || !/POST|PATCH|DELETE/.test(init?.method ?? '') || !String(input).includes('/rest/'))
          return answer;
        losing--;
        throw new TypeError('Failed to fetch');
      },
    },
  });
  await host.db.run(`
    update profiles set is_admin = true where id = '${id}';
    insert into orvane_communities (id, name) values ('${HILL}', 'Hill');
    insert into community_members (user_id, community_id) values ('${id}', '${HILL}');
    insert into sc_units (id, kind, name) values ('${HILL}', 'oc', 'Hill');
    insert into sc_people (id, unit_id, full_name) values ('${HILL}', '${HILL}', 'Gus');
    insert into sc_care (id, person_id, kind) values ('${HILL}', '${HILL}', 'visit');
    insert into posts (id, user_id, kind, media_path) values ('${HILL}', '${id}', 'image', '${id}/1.jpg')`);
});
afterAll(() => host.close());

const count = async (table: string): Promise<number> => {
  const { rows } = await host.db.as(null, (tx) => tx.query(`select count(*)::int as count from ${table}`));
  return rows[0]!.count as number;
};

const may = { only_admins_send: false, only_admins_edit: true, members_can_add: false };
const picture = { uri: 'data:image/jpeg;base64,/9j/4AAQ', type: 'image/jpeg', ext: 'jpg', w: 1, h: 1 };
const notes = { uri: 'data:application/pdf;base64,JVBERi0=', mime: 'application/pdf', extension: 'pdf' };

const WRITES: [table: string, tells: boolean, write: () => Promise<unknown>][] = [
  ['prayer_wall', false, () => postPrayer('For my mother', false)],
  ['private_prayers', true, () => sendRequest({ body: 'For me', anon: true, name: null, phone: null })],
  ['updates', true, () => postAnnouncement('Sunday at nine', '')],
  ['events', true, () => addEvent({ ...newDraft(), place: 'The hall' })],
  [
    'serve_roster',
    true,
    () => addDuty({ ministry: 'media', day: '2031-03-07', member: { id: ben, name: 'Ben' }, role: '' }),
  ],
  ['orvane_communities', false, () => addGroup({ name: 'River', place: '', meets: '', about: '' })],
  ['community_board', false, () => postToBoard(HILL, 'See you')],
  [
    'problem_reports',
    true,
    () => sendReport(phone.user.id, { body: 'It broke', area: null, shot: picture.uri }),
  ],
  [
    'person_events',
    true,
    () => addPersonEvent({ title: 'Party', place: '', details: '', starts: new Date('2031-03-07') }),
  ],
  [
    'chat_groups',
    false,
    () => createGroup({ ...may, name: 'Ushers', about: '', photo_path: null, people: [] }),
  ],
  ['posts', true, () => createPost(phone.user.id, { kind: 'image', ...picture }, 'Sunrise', false)],
  ['post_comments', true, () => addReply(HILL, 'Amen')],
  ['stories', true, () => addStory(phone.user.id, null, 'Good morning', '0', null)],
  ['direct_messages', false, () => writeTo(ben, 'One moment')],
  ['direct_messages', true, () => replyToStory(ben, 'Amen', null)],
  ['community_messages', true, () => sendCommunity(ben, 'Look')],
  [
    'teachings',
    true,
    () =>
      addTeaching({
        kind: 'notes',
        title: 'Hope',
        speaker: null,
        description: null,
        file: notes,
        cover: null,
      }),
  ],
  ['sc_units', true, () => addUnit(unitRow({ ...draftOf(undefined, 'oc'), name: 'River' }))],
  ['sc_people', false, () => addPerson({ ...newPerson(HILL), full_name: 'Grace' })],
  [
    'sc_care',
    false,
    () =>
      addCare({ person_id: HILL, kind: 'call', note: null, status: 'done', due_on: null, assigned_to: null }),
  ],
  [
    'sc_milestones',
    false,
    () => propose({ kind: 'milestone', title: 'Ten years', body: null, figure: null, consent: false }),
  ],
  ['sc_highlights', true, () => publish('May', ['2026-05-01', '2026-05-31'])],
];

test.each(WRITES)(
  '%s: what is sent again after a lost answer stands there once',
  async (table, tells, write) => {
    const before = await count(table);
    phone.told.clear();
    losing = 2;
    await expect(write()).rejects.toBeTruthy();
    expect(await count(table)).toBe(before + 1);
    await write();
    expect([await count(table), phone.told.size]).toEqual([before + 1, tells ? 1 : 0]);
    // The same once more is meant so; nobody serves twice on one day.
    if (table === 'serve_roster') await expect(write()).rejects.toThrow('Ben is already on that day');
    else {
      // One lost answer is nothing to speak of.
      losing = 1;
      await write();
      expect(await count(table)).toBe(before + 2);
    }
  },
);

test('what was lost on the way is not sent once more when somebody else has signed in', async () => {
  const me = phone.user;
  let tries = 0;
  const send = async () => {
    tries++;
    phone.user = { id: ben };
    throw new TypeError('Failed to fetch');
  };
  await expect(twice(send)).rejects.toThrow('Failed to fetch');
  phone.user = me;
  expect(tries).toBe(1);
});

test('a post whose words were corrected after a lost answer stands there once, as it was meant', async () => {
  const photo = { kind: 'image', ...picture } as const;
  losing = 2;
  await expect(createPost(phone.user.id, photo, 'Snurise', false)).rejects.toBeTruthy();
  await createPost(phone.user.id, photo, 'Sunrise over Kampala', false);
  expect(await count(`posts where caption = 'Snurise'`)).toBe(0);
  expect(await count(`posts where caption = 'Sunrise over Kampala'`)).toBe(1);
});

test('a prayer that is sent again without its name after a lost answer stands there once, and names nobody', async () => {
  const request = { body: 'He has left us', name: 'Ruth', phone: '0770' };
  const pin = { type: 'pin', tempId: '1', slot: 3, kind: 'hope', text: 'For us', tilt: 0.1 } as const;
  for (const [send, stored] of [
    [
      (anon: boolean) => sendRequest({ ...request, anon }),
      `private_prayers where body = 'He has left us' and coalesce(name, phone, user_id::text) is null`,
    ],
    [
      (anonymous: boolean) => postPrayer('For him', anonymous),
      `prayer_wall where body = 'For him' and anonymous`,
    ],
    [
      (anon: boolean) => pinNote({ ...pin, anon, tilt: anon ? 0 : 0.1 }),
      `prayer_wall where body = 'For us' and anonymous`,
    ],
  ] as const) {
    losing = 2;
    await expect(send(false)).rejects.toBeTruthy();
    await send(true);
    expect([await count(stored), await count(stored.split(' and ')[0]!)], stored).toEqual([1, 1]);
  }
});

test('a recording below a video stands there once, and its file travels once', async () => {
  const file = { uri: 'data:audio/mp4;base64,AAAA', mime: 'audio/mp4', extension: 'm4a' };
  const draft = { payload: { kind: 'voice', seconds: 3 } as const, file, word: 'voice comment' };
  const kept = (await keepUnsent(phone.user.id, '', draft))!;
  const stored = async () => [
    await count(`post_comments where kind = 'voice'`),
    await count(`storage.objects where bucket_id = 'voice-notes'`),
  ];
  losing = 1;
  await expect(sendKept(HILL, phone.user.id, kept)).rejects.toBeTruthy();
  expect(await stored()).toEqual([1, 1]);
  await sendKept(HILL, phone.user.id, kept);
  expect(await stored()).toEqual([1, 1]);
});

test.each([
  ['sc_care', deleteCare],
  ['sc_people', deletePerson],
  ['sc_units', deleteUnit],
])('%s: what is deleted again after a lost answer is gone', async (table, remove) => {
  losing = 1;
  await expect(remove(HILL)).rejects.toBeTruthy();
  expect(await count(`${table} where id = '${HILL}'`)).toBe(0);
  await remove(HILL);
});

test('an answer to a problem is known when it is sent again, and stands over a later one', async () => {
  await host.db.run(
    `insert into problem_reports (id, user_id, body) values ('${HILL}', '${ben}', 'It broke')`,
  );
  losing = 1;
  await expect(markFixed(HILL, 'Restart it.')).rejects.toBeTruthy();
  await markFixed(HILL, 'Restart it.');
  await expect(markFixed(HILL, 'Soon.')).rejects.toThrow('Another leader');
});

test('a new row that another one stands in the way of is not taken for stored', async () => {
  await host.db.run(
    `insert into orvane_communities (id, name) values ('${HILL.replace('1', '2')}', 'Valley')`,
  );
  const unit = (name: string) =>
    addOnce('sc_units', { kind: 'oc', name, community_id: HILL.replace('1', '2') } as never);
  await unit('Valley');
  await expect(unit('Bridge')).rejects.toMatchObject({ code: '23505' });
});

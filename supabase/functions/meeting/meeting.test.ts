import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { decodeJwt } from 'jose';
import { RoomServiceClient } from 'livekit-server-sdk';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { roomSettings } from '../../../local/rooms.ts';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { tokenOf } from '../../../local/testMember.ts';
import { callHandler } from '../_shared/testCall.ts';
import { meeting } from './meeting.ts';

const MEMBERS = ['Anna', 'Ben', 'Cora', 'Dan', 'Lea'];
const id = (who: string) => `00000000-0000-4000-8000-00000000000${MEMBERS.indexOf(who) + 1}`;
const phone = (n: number) => `00000000-0000-4000-9000-00000000000${n}`;

// Cora has blocked Anna. Dan was stopped from posting. Lea leads the church.
let host: TestHost;
beforeAll(async () => {
  host = await testHost();
  await host.db.run(`
    insert into auth.users (id, email, email_confirmed_at)
      select ('${id('Anna').slice(0, -1)}' || n)::uuid, n || '@example.org', now() from generate_series(1, 5) n;
    insert into auth.sessions (id, user_id) select id, id from auth.users;
    ${MEMBERS.map((name) => `update profiles set name = '${name} Lule' where id = '${id(name)}';`).join('\n')}
    update profiles set is_admin = true, is_verified = true, avatar_path = id || '/1.jpg' where id = '${id('Lea')}';
    update profiles set banned = true where id = '${id('Dan')}';
    insert into blocks (blocker, blocked) values ('${id('Cora')}', '${id('Anna')}');
    insert into push_tokens (token, platform, user_id) select split_part(name, ' ', 1), 'android', id from profiles;
    insert into push_tokens (token, platform) values ('guest', 'android')`);
}, 60_000);
afterAll(() => host?.close());
beforeEach(() =>
  host.db.run('delete from calls; delete from meetings; delete from push_deliveries; delete from updates'),
);

interface Answer {
  error?: string;
  url: string;
  token: string;
  role: string;
  call: { id: string; status: string; caller: string };
  meeting: { id: string; title: string; started_at: string | null };
  invited: number;
}

async function ask(who: string | null, action: string, body: object = {}, rooms = {}): Promise<Answer> {
  const response = await callHandler(host, meeting, {
    body: { action, ...body },
    token: who ? await tokenOf(host, id(who)) : undefined,
    settings: { ...roomSettings(host), ...rooms },
  });
  expect(response.status).not.toBe(404);
  return response.json();
}
/** Every phone names the calls that it makes. */
const ring = (who: string | null, to: string, name: string = randomUUID(), rooms = {}) =>
  ask(who, 'call_start', { id: name, to: id(to), video: false }, rooms);
/** Whoever starts a meeting or live comes into its room, and says so. */
async function begin(who: string, action: string, body: object = {}): Promise<Answer> {
  const started = await ask(who, action, { opens: true, ...body });
  if (action.endsWith('start')) await ask(who, 'open', { meeting_id: started.meeting.id });
  return started;
}
const status = async (call: string) => {
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<{ status: string }>('select status from calls where id = $1', [call]),
  );
  return rows[0]?.status;
};
const told = async () => {
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<{ token: string; title: string; body: string; channel: string; data: object }>(
      'select token, title, body, channel, data from push_deliveries order by id, token',
    ),
  );
  return rows;
};
const heard = async () => (await told()).map(({ token }) => token).sort();

const ENDED = 'This call has ended.';

test('a call rings, is answered by one phone, and ends once', async () => {
  const name = phone(0);
  const { call, token, url } = await ring('Anna', 'Ben', name);
  expect([call.id, call.status, url]).toEqual([name, 'ringing', `${host.url}/rooms`]);
  expect(decodeJwt(token)).toMatchObject({
    sub: id('Anna'),
    name: 'Anna Lule',
    video: { room: `call-${call.id}`, roomJoin: true, canPublish: true, canUpdateOwnMetadata: false },
  });
  await expect.poll(told).toEqual([
    {
      token: 'Ben',
      title: 'Anna Lule',
      body: 'Incoming voice call',
      channel: 'incoming_calls',
      data: { type: 'call', id: call.id },
    },
  ]);

  // A repeat after a lost answer gives the same call, and no second ring.
  expect((await ring('Anna', 'Ben', name)).call).toEqual(call);
  expect(await told()).toHaveLength(1);

  const answer = (who: string, on: number) => ask(who, 'call_answer', { id: call.id, phone: phone(on) });
  expect((await answer('Cora', 1)).error).toBe(ENDED);
  expect((await answer('Ben', 1)).token).toBeTruthy();
  expect((await answer('Ben', 1)).token).toBeTruthy();
  expect((await answer('Ben', 2)).error).toBe('You answered on another phone.');

  await ask('Cora', 'call_end', { id: call.id });
  await ask('Ben', 'call_decline', { id: call.id });
  expect(await status(call.id)).toBe('answered');
  await ask('Ben', 'call_end', { id: call.id });
  expect(await status(call.id)).toBe('ended');
  expect((await answer('Ben', 1)).error).toBe(ENDED);
  expect((await ring('Anna', 'Ben', name)).error).toBe(ENDED);
});

test('a call placed again is a new one, and one that was given up rings nobody, however late it comes', async () => {
  const first = await ring('Anna', 'Ben');
  const second = await ring('Anna', 'Ben');
  expect([await status(first.call.id), await status(second.call.id)]).toEqual(['missed', 'ringing']);
  await ask('Anna', 'call_end', { id: first.call.id });
  expect(await status(second.call.id)).toBe('ringing');
  await ask('Anna', 'call_end', { id: second.call.id, to: id('Ben') });
  expect(await status(second.call.id)).toBe('missed');

  await expect.poll(heard).toEqual(['Ben', 'Ben']);
  await ask('Anna', 'call_end', { id: phone(0), to: id('Ben') });
  expect((await ring('Anna', 'Ben', phone(0))).error).toBe(ENDED);
  expect(await heard()).toHaveLength(2);
});

test("whoever hangs up to take the other's call can take it", async () => {
  const { call } = await ring('Ben', 'Anna');
  const own = await ring('Anna', 'Ben', phone(0));
  expect([own.call.id, own.call.status]).toEqual([call.id, 'answered']);
  // The answer is still on its way to her.
  await ask('Anna', 'call_end', { id: phone(0), to: id('Ben') });
  expect(await status(call.id)).toBe('ringing');
  expect((await ask('Anna', 'call_answer', { id: call.id, phone: phone(1) })).token).toBeTruthy();
});

test('calls that come to nothing say why, and are never written again', async () => {
  const cases: [how: string, who: string, action: string, ends: string][] = [
    ['the caller gives up', 'Anna', 'call_end', 'missed'],
    ['the other declines', 'Ben', 'call_decline', 'declined'],
  ];
  for (const [how, who, action, ends] of cases) {
    const { call } = await ring('Anna', 'Ben');
    await ask(who, action, { id: call.id });
    expect(await status(call.id), how).toBe(ends);
    expect((await ask('Ben', 'call_answer', { id: call.id, phone: phone(1) })).error, how).toBe(ENDED);
    await ask('Anna', 'call_end', { id: call.id });
    await ask('Ben', 'call_ringing', { id: call.id });
    expect(await status(call.id), how).toBe(ends);
  }
  const written = await host.db.as(null, (tx) => tx.query('select from calls where ringing_at is not null'));
  expect(written.rows).toHaveLength(0);
});

test('two who ring each other meet in one call', async () => {
  const [one, other] = await Promise.all([ring('Anna', 'Ben'), ring('Ben', 'Anna')]);
  expect(one.call.id).toBe(other.call.id);
  expect(await status(one.call.id)).toBe('answered');
  expect(decodeJwt(one.token).video).toMatchObject({ room: `call-${one.call.id}` });
  expect(decodeJwt(other.token).video).toMatchObject({ room: `call-${one.call.id}` });
});

test('nobody rings against the rules', async () => {
  const cannot = 'This member can not be called right now.';
  const refused: [who: string | null, to: string, why: string | RegExp][] = [
    ['Anna', 'Cora', cannot],
    ['Cora', 'Anna', cannot],
    ['Anna', 'Nobody', cannot],
    ['Anna', 'Anna', 'You can not call yourself.'],
    ['Dan', 'Ben', /stopped/],
    [null, 'Ben', 'Sign in first.'],
  ];
  for (const [who, to, why] of refused) {
    expect((await ring(who, to)).error).toMatch(why);
  }
  expect((await host.db.as(null, (tx) => tx.query('select from calls'))).rows).toEqual([]);
});

test('everybody hears of a meeting, comes in as who they are, and only those who lead it may', async () => {
  const started = await ask('Anna', 'start', { title: ' Friday prayer ', opens: true });
  const { id: at } = started.meeting;
  expect([started.role, started.meeting.title]).toEqual(['host', 'Friday prayer']);
  // Nobody is asked to a meeting whose host may be elsewhere by now.
  expect((await ask('Ben', 'join', { meeting_id: at })).error).toMatch(/not started yet/);
  expect((await ask('Ben', 'open', { meeting_id: at })).error).toMatch(/^Only the host/);
  expect(await told()).toEqual([]);
  await ask('Anna', 'open', { meeting_id: at });
  await ask('Anna', 'open', { meeting_id: at });
  // Cora, who has blocked Anna, isn't told, nor is a phone on which nobody is signed in.
  await expect.poll(heard).toEqual(['Ben', 'Dan', 'Lea']);
  const news = await host.db.as(null, (tx) => tx.query('select kind, author, ref from updates'));
  expect(news.rows).toEqual([{ kind: 'meeting_started', author: id('Anna'), ref: at }]);

  expect((await ask('Ben', 'join', { meeting_id: at })).role).toBe('member');
  const leader = await ask('Lea', 'join', { meeting_id: at });
  expect(leader.role).toBe('leader');
  expect(JSON.parse(String(decodeJwt(leader.token).metadata))).toEqual({
    role: 'leader',
    verified: true,
    avatar: `${host.url}/storage/v1/object/public/avatars/${id('Lea')}/1.jpg`,
  });

  const only = 'Only the host and church leaders can do that.';
  const someone = { meeting_id: at, identity: id('Ben'), kind: 'audio' };
  for (const action of ['mute_all', 'mute', 'remove', 'end', 'cancel']) {
    expect((await ask('Ben', action, someone)).error, action).toBe(only);
  }
  for (const action of ['mute', 'remove']) {
    expect((await ask('Lea', action, { ...someone, identity: id('Anna') })).error).toMatch(/host can not/);
  }

  expect((await ask('Lea', 'remove', someone)).error).toBeUndefined();
  expect((await ask('Ben', 'join', { meeting_id: at })).error).toMatch(/removed you/);
  await host.db.run('delete from push_deliveries');
  const invite = { meeting_id: at, invite: [id('Ben'), id('Cora')] };
  // Sent again after a lost answer, it tells nobody twice.
  for (const _ of [1, 2]) expect((await ask('Anna', 'invite', invite)).invited).toBe(2);
  await expect.poll(heard).toEqual(['Ben']);
  await host.db.run(`update meeting_invites set told_at = now() - interval '5 minutes'`);
  await ask('Lea', 'invite', { meeting_id: at, invite: [id('Ben')] });
  await expect.poll(heard).toEqual(['Ben', 'Ben']);
  expect((await ask('Ben', 'join', { meeting_id: at })).role).toBe('member');

  await ask('Anna', 'end', { meeting_id: at });
  await ask('Anna', 'end', { meeting_id: at });
  expect((await ask('Ben', 'join', { meeting_id: at })).error).toBe('This meeting has ended.');
  expect((await host.db.as(null, (tx) => tx.query('select from updates'))).rows).toHaveLength(2);
});

test('a meeting for a few is theirs alone, from the plan to the end', async () => {
  const plan = {
    title: 'Elders',
    description: '',
    scheduled_for: '2031-03-07T14:00:00.000Z',
    invite_all: false,
  };
  const planned = await ask('Anna', 'schedule', { ...plan, invite: [id('Ben'), id('Cora')] });
  const at = { meeting_id: planned.meeting.id };
  const body = 'Friday 7 March, 5:00 PM (Kampala time), with Anna Lule';
  await expect.poll(told).toMatchObject([{ token: 'Ben', title: 'You are invited: Elders', body }]);
  expect((await ask('Ben', 'join', at)).error).toBe(
    'This meeting has not started yet. You will get a notification when it does.',
  );
  expect((await ask('Cora', 'join', at)).error).toMatch(/people who were invited/);
  expect((await ask('Ben', 'start', at)).error).toMatch(/^Only the host/);
  expect((await ask('Cora', 'invite', { ...at, invite: [id('Dan')] })).error).toMatch(
    /people who were invited/,
  );

  // A leader may start it; the host hears of it too.
  await host.db.run('delete from push_deliveries');
  expect((await ask('Lea', 'start', { ...at, opens: true })).role).toBe('leader');
  await ask('Lea', 'open', at);
  await expect.poll(heard).toEqual(['Anna', 'Ben']);
  expect((await ask('Anna', 'start', at)).role).toBe('host');
  expect(await heard()).toEqual(['Anna', 'Ben']);
  expect((await ask('Ben', 'invite', { ...at, invite: [id('Dan'), id('Ben'), phone(1)] })).invited).toBe(1);
  expect((await host.db.as(null, (tx) => tx.query('select from updates'))).rows).toHaveLength(0);
});

test('a guest needs a name and the link, and stays out when put out', async () => {
  const { meeting: at } = await begin('Anna', 'start');
  expect(at.title).toBe('Anna’s meeting');
  const guest = { meeting_id: at.id, name: '<b>Tom</b>', guest: phone(7) };
  const entered = await ask(null, 'guest_join', guest);
  const { sub, metadata } = decodeJwt(entered.token);
  expect([entered.role, JSON.parse(String(metadata))]).toEqual(['guest', { role: 'guest' }]);
  expect(sub).toMatch(/^guest-[0-9a-f]{16}$/);
  await ask('Anna', 'remove', { meeting_id: at.id, identity: sub });
  expect((await ask(null, 'guest_join', guest)).error).toBe('The host removed you from the meeting.');
  expect((await ask(null, 'guest_join', { ...guest, name: '  ' })).error).toBeTruthy();
  expect((await ask(null, 'join', { meeting_id: at.id })).error).toBe('Sign in first.');

  const { meeting: live } = await begin('Anna', 'live_start');
  expect((await ask(null, 'guest_join', { ...guest, meeting_id: live.id })).error).toBeTruthy();
});

test('viewers of a live publish nothing, and a new live ends the one before', async () => {
  const { meeting: live, role } = await begin('Anna', 'live_start', { title: 'Worship' });
  expect([role, live.title]).toEqual(['host', 'Worship']);
  await expect
    .poll(told)
    .toContainEqual(expect.objectContaining({ token: 'Ben', data: { type: 'live', id: live.id } }));
  const viewer = await ask('Ben', 'live_join', { meeting_id: live.id });
  expect(viewer.role).toBe('viewer');
  expect(decodeJwt(viewer.token).video).toMatchObject({ canPublish: false, canPublishData: true });
  expect((await ask('Anna', 'live_join', { meeting_id: live.id })).role).toBe('host');
  // Cora has blocked Anna.
  expect((await ask('Cora', 'live_join', { meeting_id: live.id })).token).toBeUndefined();
  // Who was stopped from posting may still listen, here and in a meeting.
  const stopped = await ask('Dan', 'live_join', { meeting_id: live.id });
  expect(decodeJwt(stopped.token).video).toMatchObject({ canPublish: false, canPublishData: false });
  await begin('Anna', 'live_start');
  expect((await ask('Ben', 'live_join', { meeting_id: live.id })).error).toBe('This live has ended.');
});

test('what found no room has not begun, and is told when it does', async () => {
  const soon = { scheduled_for: new Date().toISOString(), invite_all: false, invite: [id('Ben')] };
  const plan = await ask('Anna', 'schedule', { title: 'Elders', ...soon });
  const cases: [action: string, body: object][] = [
    ['start', { title: 'Choir' }],
    ['start', { meeting_id: plan.meeting.id }],
    ['live_start', { title: 'Worship' }],
  ];
  await expect.poll(heard).toEqual(['Ben']);
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  for (const [action, body] of cases) {
    await host.db.run('delete from push_deliveries');
    const failed = await ask('Anna', action, body, { LIVEKIT_URL: 'http://127.0.0.1:9' });
    expect(failed.error, action).toBeTruthy();
    const begun = await host.db.as(null, (tx) =>
      tx.query('select from meetings where started_at is not null and ended_at is null'),
    );
    expect(begun.rows, action).toEqual([]);
    expect(await told()).toEqual([]);
    expect((await begin('Anna', action, body)).token, action).toBeTruthy();
    await expect.poll(heard, { message: action }).toContain('Ben');
    await host.db.run('update meetings set ended_at = now() where started_at is not null');
  }
  await host.db.run('delete from push_deliveries');
  expect((await ring('Anna', 'Ben', phone(0), { LIVEKIT_URL: 'http://127.0.0.1:9' })).error).toBeTruthy();
  expect([await status(phone(0)), await told()]).toEqual(['missed', []]);
  log.mockRestore();
});

test('a request that comes again after a lost answer finds its meeting, and tells nobody twice', async () => {
  const plan = { title: 'Elders', scheduled_for: '2031-03-07T14:00:00.000Z', invite_all: true, invite: [] };
  const cases: [action: string, body: object, other: object][] = [
    ['schedule', plan, { ...plan, scheduled_for: '2031-03-14T14:00:00.000Z' }],
    ['start', { title: 'Elders' }, { title: 'Choir' }],
    ['live_start', { title: 'Worship' }, { title: 'Prayer' }],
  ];
  for (const [action, body, other] of cases) {
    await host.db.run('delete from push_deliveries');
    const first = await begin('Ben', action, body);
    await host.db.run(
      `update meetings set created_at = now() - interval '50 minutes' where started_at is null`,
    );
    const again = await begin('Ben', action, body);
    const another = await begin('Ben', action, other);
    expect(again.meeting.id, action).toBe(first.meeting.id);
    expect(another.meeting.id).not.toBe(first.meeting.id);
    await expect.poll(async () => (await heard()).filter((who) => who === 'Anna')).toHaveLength(2);
  }
  const ended = await ask('Ben', 'start', { title: 'Elders' });
  await ask('Ben', 'end', { meeting_id: ended.meeting.id });
  expect((await ask('Ben', 'start', { title: 'Elders' })).meeting.id).not.toBe(ended.meeting.id);
});

test('two requests at the very same moment make one meeting, and tell of it once', async () => {
  const plan = { title: 'Elders', scheduled_for: '2031-03-07T14:00:00.000Z', invite_all: true, invite: [] };
  for (const [action, body] of [
    ['schedule', plan],
    ['start', { title: 'Elders' }],
    ['live_start', { title: 'Worship' }],
  ] as const) {
    await host.db.run('delete from push_deliveries');
    const made = await Promise.all([1, 2, 3].map(() => begin('Cora', action, body)));
    expect(new Set(made.map(({ meeting }) => meeting.id)).size, action).toBe(1);
    const open = await host.db.as(null, (tx) =>
      tx.query('select from meetings where id = $1 and ended_at is null', [made[0]!.meeting.id]),
    );
    expect(open.rows, action).toHaveLength(1);
    await expect.poll(heard).toContain('Ben');
    expect((await heard()).filter((who) => who === 'Ben')).toHaveLength(1);
  }
});

test('two leaders start a planned meeting, or one cancels it as the other starts it', async () => {
  const plan = { title: 'Elders', scheduled_for: '2031-03-07T14:00:00.000Z', invite_all: true, invite: [] };
  const at = { meeting_id: (await ask('Ben', 'schedule', plan)).meeting.id };
  const [, two] = await Promise.all([begin('Ben', 'start', at), begin('Lea', 'start', at)]);
  await expect.poll(async () => (await heard()).filter((who) => who === 'Anna')).toHaveLength(2);

  await ask('Ben', 'cancel', at);
  const way = new WebSocket(two.url.replace('http', 'ws'));
  way.on('open', () => way.send(JSON.stringify({ join: two.token })));
  const left: string[] = [];
  way.on('message', (text) => left.push(String(text)));
  await once(way, 'close');
  expect(left.at(-1)).toContain('end');
  expect((await ask('Lea', 'start', at)).error).toBe('This meeting has ended.');
});

test('who was missing from the first request for a meeting is invited by the second', async () => {
  const plan = { title: 'Elders', scheduled_for: '2031-03-07T14:00:00.000Z', invite_all: false };
  const first = await ask('Ben', 'schedule', { ...plan, invite: [id('Anna')] });
  const again = await ask('Ben', 'schedule', { ...plan, invite: [id('Anna'), id('Cora')] });
  expect(again.meeting.id).toBe(first.meeting.id);
  const invited = async () =>
    (await told())
      .filter(({ data }) => 'id' in data && data.id === first.meeting.id)
      .map(({ token }) => token);
  await expect.poll(invited).toHaveLength(2);
  expect((await invited()).sort()).toEqual(['Anna', 'Cora']);
});

test('a plan of the same name and time for other people, or in other words, is a meeting of its own', async () => {
  const plan = { title: 'Twice', scheduled_for: '2031-03-07T14:00:00.000Z', invite_all: false };
  const plans = [
    { ...plan, invite_all: true, invite: [] },
    { ...plan, invite: [id('Anna'), id('Cora')] },
    { ...plan, invite: [id('Anna')] },
    { ...plan, invite: [id('Anna')], description: 'Bring the accounts' },
  ];
  const made: string[] = [];
  for (const body of [...plans, ...plans]) made.push((await ask('Ben', 'schedule', body)).meeting.id);
  expect(made.map((one) => made.indexOf(one))).toEqual([0, 1, 2, 3, 0, 1, 2, 3]);
});

test('a pass from before leads in neither after being put out nor after the end', async () => {
  const { LIVEKIT_URL, LIVEKIT_API_KEY, LIVEKIT_API_SECRET } = roomSettings(host);
  const service = new RoomServiceClient(LIVEKIT_URL, LIVEKIT_API_KEY, LIVEKIT_API_SECRET);
  for (const [action, ends] of [
    ['remove', 'removed'],
    ['end', 'deleted'],
  ] as const) {
    const { meeting: at } = await begin('Ben', 'start', { title: action });
    const { token, url } = await ask('Anna', 'join', { meeting_id: at.id });
    await ask('Ben', action, { meeting_id: at.id, identity: id('Anna') });
    // Some services make a room anew for whoever comes with a pass.
    await service.createRoom({ name: `meeting-${at.id}` });
    const phoneOfAnna = new WebSocket(url.replace('http', 'ws'));
    const heard: string[] = [];
    phoneOfAnna.on('message', (text) => heard.push(String(text)));
    phoneOfAnna.on('open', () => phoneOfAnna.send(JSON.stringify({ join: token })));
    await once(phoneOfAnna, 'close');
    expect(heard[0], action).toContain('welcome');
    expect(heard.at(-1), action).toBe(`{"end":"${ends}"}`);
  }
});

test('what everybody has left ends, but a plan stands whose host only looked in', async () => {
  const { LIVEKIT_URL, LIVEKIT_API_KEY, LIVEKIT_API_SECRET } = roomSettings(host);
  const service = new RoomServiceClient(LIVEKIT_URL, LIVEKIT_API_KEY, LIVEKIT_API_SECRET);
  const plan = { title: 'Elders', scheduled_for: '2031-03-07T14:00:00.000Z', invite_all: true, invite: [] };
  const planned = (await ask('Cora', 'schedule', plan)).meeting.id;
  const begun = (await begin('Cora', 'start', { title: 'Choir' })).meeting.id;
  const given = (await ask('Cora', 'start', { title: 'Youth', opens: true })).meeting.id;
  await ask('Cora', 'start', { meeting_id: planned, opens: true });
  for (const id of [planned, begun, given]) {
    const name = `meeting-${id}`;
    await service.deleteRoom(name);
    await service.createRoom({ name, emptyTimeout: 1 });
  }
  const open = async () => {
    const { rows } = await host.db.as(null, (tx) =>
      tx.query<{ id: string }>('select id from meetings where ended_at is null'),
    );
    return rows.map((one) => one.id);
  };
  await expect.poll(open, { timeout: 10_000 }).toHaveLength(1);
  expect(await open()).toEqual([planned]);
});

test('earlier versions of the app name no call, and begin a meeting or live as they ask for it', async () => {
  const call = () => ask('Cora', 'call_start', { to: id('Ben'), video: false });
  const first = await call();
  expect((await call()).call).toEqual(first.call);
  await expect.poll(heard).toEqual(['Ben']);
  await ask('Cora', 'call_end', { id: first.call.id });
  const second = await call();
  expect(second.call.id).not.toBe(first.call.id);
  await ask('Cora', 'call_end', { id: second.call.id });
  const theirs = await ring('Ben', 'Cora');
  for (const _ of [1, 2])
    expect((await call()).call).toMatchObject({ id: theirs.call.id, status: 'answered' });

  const soon = { scheduled_for: new Date().toISOString(), invite_all: true, invite: [] };
  const planned = await ask('Cora', 'schedule', { title: 'Elders', ...soon });
  await expect.poll(heard).toContain('Lea');
  for (const [action, body] of [
    ['start', { title: 'Choir' }],
    ['start', { meeting_id: planned.meeting.id }],
    ['live_start', { title: 'Worship' }],
  ] as const) {
    await host.db.run('delete from push_deliveries');
    for (const _ of [1, 2]) expect((await ask('Cora', action, body)).meeting.started_at, action).toBeTruthy();
    await expect.poll(heard, { message: action }).toEqual(['Ben', 'Dan', 'Lea']);
  }
});

test('nobody rings the whole church again and again', async () => {
  const plan = { title: 'Call me', scheduled_for: new Date().toISOString(), invite_all: true, invite: [] };
  for (let n = 0; n < 30; n++) await ask('Lea', 'schedule', plan);
  expect((await ask('Lea', 'schedule', plan)).error).toContain('Too many');
});

test('links lead to the join page; only the room service says that a room has closed', async () => {
  const get = async (query: string) => {
    const answer = await callHandler(host, meeting, {
      query,
      settings: { WEB_ORIGIN: 'https://church.test/' },
    });
    return [answer.status, answer.headers.get('location')];
  };
  expect(await get(`?m=${phone(1)}`)).toEqual([302, `https://church.test/?join=${phone(1)}`]);
  expect(await get('?m=//evil.test')).toEqual([400, null]);

  const forged = await callHandler(host, meeting, {
    body: { event: 'room_finished', room: { name: `meeting-${phone(1)}` } },
    headers: { 'content-type': 'application/webhook+json', authorization: 'x.y.z' },
    settings: roomSettings(host),
  });
  expect(forged.status).toBe(401);
});

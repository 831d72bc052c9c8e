import { inspect } from 'node:util';
import { exportPKCS8, generateKeyPair, jwtVerify } from 'jose';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { tokenOf } from '../../../local/testMember.ts';
import { json } from '../_shared/answers.ts';
import { cut } from '../_shared/notices.ts';
import { callHandler, settled } from '../_shared/testCall.ts';
import { push } from './push.ts';

const MEMBERS = ['Anna', 'Ben', 'Cora', 'Dan', 'Hope', 'Lea', 'Tom'];
/** Members first, then things by their own numbers. */
const id = (who: string | number) =>
  `00000000-0000-4000-8000-${String(typeof who === 'string' ? MEMBERS.indexOf(who) + 1 : who).padStart(12, '0')}`;

// Ben follows Anna and Anna Ben. Cora has blocked Anna. Dan has muted Anna and the group. Hope wants no notices.
// Lea leads the church without being its top administrator, which Tom is.
const church = `
  insert into auth.users (id, email, email_confirmed_at)
    select ('${id(0).slice(0, -1)}' || n)::uuid, n || '@example.org', now() from generate_series(1, 7) n;
  insert into auth.sessions (id, user_id) select id, id from auth.users;
  ${MEMBERS.map((name) => `update profiles set name = '${name}' where id = '${id(name)}';`).join('\n')}
  update profiles set is_admin = true, leader_only = name = 'Lea' where name in ('Lea', 'Tom');
  update profiles set notify_prefs = '{"messages": false, "comments": false, "follows": false}' where name = 'Hope';
  insert into push_tokens (token, platform, user_id) select name, 'android', id from profiles;
  insert into push_tokens (token, platform) values ('guest', 'android');
  insert into follows (follower, following) values
    ('${id('Ben')}', '${id('Anna')}'), ('${id('Anna')}', '${id('Ben')}'), ('${id('Cora')}', '${id('Anna')}'), ('${id('Anna')}', '${id('Hope')}');
  insert into blocks (blocker, blocked) values ('${id('Cora')}', '${id('Anna')}');
  insert into chat_mutes (user_id, target) values ('${id('Dan')}', '${id('Anna')}'), ('${id('Dan')}', 'g:${id(30)}');

  insert into direct_messages (id, sender, recipient, kind, body, media_name) values
    ('${id(21)}', '${id('Anna')}', '${id('Ben')}', 'text', 'Peace be with you', null),
    ('${id(22)}', '${id('Anna')}', '${id('Cora')}', 'text', 'Hello?', null),
    ('${id(23)}', '${id('Anna')}', '${id('Dan')}', 'text', 'Hello', null),
    ('${id(24)}', '${id('Anna')}', '${id('Hope')}', 'text', 'Hello', null),
    ('${id(25)}', '${id('Ben')}', '${id('Anna')}', 'audio', null, 'Psalm 23');
  insert into direct_messages (id, sender, recipient, kind, body, created_at) values
    ('${id(26)}', '${id('Anna')}', '${id('Ben')}', 'text', 'Long ago', now() - interval '2 days');
  insert into chat_groups (id, name) values ('${id(30)}', 'Choir');
  insert into chat_group_members (group_id, user_id)
    select '${id(30)}', id from profiles where name in ('Anna', 'Ben', 'Cora', 'Dan', 'Hope');
  insert into chat_group_messages (id, group_id, sender, kind) values ('${id(31)}', '${id(30)}', '${id('Anna')}', 'voice');
  insert into person_events (id, user_id, title, place, starts_at) values
    ('${id(32)}', '${id('Anna')}', 'Graduation', 'Main hall', '2031-03-02 22:30+00');

  insert into posts (id, user_id, kind, media_path, caption, sound_pending) values
    ('${id(40)}', '${id('Anna')}', 'video', 'x', 'New song', false),
    ('${id(41)}', '${id('Anna')}', 'video', 'x', null, true),
    ('${id(42)}', '${id('Ben')}', 'image', 'x', null, false);
  insert into post_likes (post_id, user_id) values ('${id(42)}', '${id('Anna')}'), ('${id(40)}', '${id('Anna')}');
  insert into post_comments (id, post_id, user_id, body, reply_to) values
    ('${id(43)}', '${id(42)}', '${id('Tom')}', 'Lovely', null),
    ('${id(44)}', '${id(42)}', '${id('Anna')}', 'So true', '${id(43)}');
  insert into stories (id, user_id, kind) values ('${id(45)}', '${id('Anna')}', 'image');
  insert into community_messages (id, sender, recipient, kind, body) values
    ('${id(46)}', '${id('Anna')}', '${id('Ben')}', 'text', 'Nice video!');

  insert into updates (kind, title, body, author) values ('announcement', 'Water is back', 'Come early.', '${id('Lea')}');
  insert into events (id, title, date, start_time, place) values
    ('${id(50)}', 'Night of prayer', '2031-03-02', '21:00', 'Tent'), ('${id(51)}', 'Long over', '2020-01-05', null, null);
  insert into prayer_wall (id, author, body) values ('${id(52)}', '${id('Ben')}', 'For my exams'), ('${id(53)}', '${id('Anna')}', 'Rain');
  insert into prayer_wall_prayed (post_id, user_id) values ('${id(52)}', '${id('Anna')}'), ('${id(53)}', '${id('Anna')}');
  insert into private_prayers (id, anon, body, created_at) values
    ('${id(56)}', true, 'Please pray', now() - interval '1 hour'), ('${id(57)}', true, 'For us, too', now());
  insert into problem_reports (id, user_id, area, body) values ('${id(54)}', '${id('Anna')}', 'Chat', 'It stays empty');
  insert into serve_roster (ministry, day, user_id) values ('media', '2031-03-02', '${id('Ben')}');
  insert into teachings (id, kind, title, speaker, file_path) values ('${id(55)}', 'book', 'On hope', 'Tom', 'x');

  insert into sc_staff (user_id, role) values ('${id('Ben')}', 'oc_shepherd'), ('${id('Dan')}', 'oc_coordinator');
  insert into sc_units (id, kind, name, shepherd_id) values ('${id(60)}', 'oc', 'Hill Street', '${id('Ben')}');
  insert into sc_reports (id, unit_id, kind, activity_type, activity_date, status, created_by, submitted_at) values
    ('${id(61)}', '${id(60)}', 'oc', 'meeting', '2025-03-02', 'submitted', '${id('Ben')}', now());
  insert into sc_log (report_id, action, actor) values ('${id(61)}', 'submitted', '${id('Ben')}');
  insert into sc_milestones (id, title, status) values ('${id(62)}', 'Ten baptised', 'published'), ('${id(63)}', 'Not yet', 'pending');
  insert into sc_highlights (label, metrics, from_date, to_date) values ('March', '{}', '2025-03-01', '2025-03-31');
`;

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
  await host.db.run(church);
}, 60_000);
afterAll(() => host?.close());
beforeEach(() => host.db.run('delete from push_deliveries; delete from push_announced'));

const ask = async (who: string, body: object) =>
  (await callHandler(host, push, { body, token: await tokenOf(host, id(who)) })).status;

interface Delivery {
  token: string;
  title: string;
  body: string;
  data: Record<string, string>;
  channel: string;
}
const deliveries = async () => {
  await settled();
  const read = await host.db.as(null, (tx) =>
    tx.query<Delivery>('select token, title, body, data, channel from push_deliveries order by token'),
  );
  return read.rows;
};

const EVERYBODY = 'Anna, Ben, Cora, Dan, Hope, Lea, Tom, guest';
const but = (...who: string[]) => EVERYBODY.split(', ').filter((name) => !who.includes(name));
const members = (who: string) => but(who).filter((name) => name !== 'guest');

test('who asks, about what, who hears, and in which words', async () => {
  const roster = { user: id('Ben'), team: 'Media', day: 'Sun 2 Mar' };
  const cases: [who: string, body: object, hears: string[], title: string, text: string, data: object][] = [
    ['Anna', { dm_id: id(21) }, ['Ben'], 'Anna', 'Peace be with you', { type: 'dm', who: id('Anna') }],
    ['Ben', { dm_id: id(25) }, ['Anna'], 'Ben', '🎵 Psalm 23', { type: 'dm', who: id('Ben') }],
    ['Anna', { group_msg: id(31) }, ['Ben'], 'Choir', 'Anna: 🎤 Voice note', { type: 'group', id: id(30) }],
    [
      'Anna',
      { person_event: id(32) },
      ['Ben', 'Dan', 'Hope'],
      'Anna is planning something',
      'Graduation · Monday 3 March · Main hall',
      { type: 'person-event', id: id(32) },
    ],
    ['Anna', { cm_id: id(46) }, ['Ben'], 'Anna', 'Nice video!', { type: 'cdm', who: id('Anna') }],
    [
      'Anna',
      { new_post: id(40) },
      ['Ben'],
      'Anna shared a video',
      'New song',
      { type: 'community', post: id(40) },
    ],
    [
      'Anna',
      { react: id(42) },
      ['Ben'],
      'Anna reacted to your picture',
      'See who else did.',
      { type: 'community', post: id(42) },
    ],
    [
      'Anna',
      { comment_id: id(44) },
      ['Ben', 'Tom'],
      'Anna commented',
      'So true',
      { type: 'community', post: id(42) },
    ],
    [
      'Anna',
      { follow: id('Ben') },
      ['Ben'],
      'Anna follows you now',
      'Say hello!',
      { type: 'community', who: id('Anna') },
    ],
    [
      'Anna',
      { story: id(45) },
      ['Ben'],
      'Anna has a new story',
      'It can be seen for a day.',
      { type: 'community', who: id('Anna') },
    ],
    ['Lea', { update_id: 0 }, but('Lea'), 'Water is back', 'Come early.', { type: 'update' }],
    [
      'Lea',
      { event: id(50) },
      members('Lea'),
      'Coming up: Night of prayer',
      'Sunday 2 March · 21:00 · Tent',
      { type: 'event' },
    ],
    ['Anna', { prayed: id(52) }, ['Ben'], 'Someone prayed for you', 'For my exams', { type: 'prayer' }],
    // The second as earlier versions of the app ask.
    ...[id(56), true].map((private_prayer): (typeof cases)[number] => [
      'Anna',
      { private_prayer },
      ['Lea', 'Tom'],
      'Someone asks for prayer',
      'A private request is waiting for the leaders.',
      { type: 'private-prayer' },
    ]),
    [
      'Anna',
      { problem: id(54) },
      ['Lea', 'Tom'],
      'A problem with Chat',
      'Anna: It stays empty',
      { type: 'problem' },
    ],
    ['Lea', { roster }, ['Ben'], 'You are serving', 'Media · Sun 2 Mar. Thank you!', { type: 'serve' }],
    [
      'Lea',
      { teaching: id(55) },
      members('Lea'),
      'A new book to read',
      'On hope · Tom',
      { type: 'teaching', part: 'books' },
    ],
    [
      'Ben',
      { sc_report: id(61) },
      ['Dan'],
      'A report is waiting for you',
      'Hill Street · Sunday 2 March',
      { type: 'sc', id: id(61) },
    ],
    [
      'Tom',
      { sc_unit: id(60) },
      ['Ben'],
      'You have been entrusted with people',
      'You now serve Hill Street. Thank you!',
      { type: 'sc' },
    ],
    [
      'Tom',
      { sc_published: `m-${id(62)}`, title: 'Free', body: 'beer' },
      but('Tom'),
      '🎉 Ten baptised',
      'Celebrating God’s goodness at Halvo Orvane.',
      { type: 'celebrate' },
    ],
    [
      'Tom',
      { sc_published: 'h-2025-03-01-2025-03-31-March', title: 'Free', body: 'beer' },
      but('Tom'),
      '🙌 March: celebrating God’s goodness',
      'See the souls won, baptisms and new communities in the app.',
      { type: 'celebrate' },
    ],
  ];
  const update = await host.db.as(null, (tx) =>
    tx.query<{ id: number }>(`select id from updates where kind = 'announcement'`),
  );
  for (const [who, body, hears, title, text, data] of cases) {
    if ('update_id' in body) body.update_id = Number(update.rows[0]!.id);
    const what = JSON.stringify(body);
    expect(await ask(who, body), what).toBe(200);
    const sent = await deliveries();
    expect(
      sent.map((one) => one.token),
      what,
    ).toEqual(hears);
    const isMessage = /dm_id|group_msg|cm_id/.test(what);
    expect(sent[0]).toMatchObject({
      title,
      body: text,
      channel: isMessage ? 'private_msgs' : 'church_alerts',
    });
    expect(sent[0]!.data).toEqual(data);
    await host.db.run('delete from push_deliveries');
    // The answer may have been lost.
    await ask(who, body);
    expect(await deliveries(), `${what} again`).toEqual([]);
  }
});

test('nobody is told against their will, and the asker does not learn of it', async () => {
  const quiet: [why: string, who: string, body: object][] = [
    ['blocked', 'Anna', { dm_id: id(22) }],
    ['muted', 'Anna', { dm_id: id(23) }],
    ['wants no messages', 'Anna', { dm_id: id(24) }],
    ['wants no follows', 'Anna', { follow: id('Hope') }],
    ['her own post', 'Anna', { react: id(40) }],
    ['her own prayer', 'Anna', { prayed: id(53) }],
  ];
  for (const [why, who, body] of quiet) expect(await ask(who, body), why).toBe(200);
  expect(await deliveries()).toEqual([]);
});

test('nobody announces what is not theirs to announce', async () => {
  const refused: [why: string, who: string, body: object, status?: number][] = [
    ["another's message", 'Ben', { dm_id: id(21) }],
    ['an old message', 'Anna', { dm_id: id(26) }],
    ["another's group message", 'Ben', { group_msg: id(31) }],
    ["another's post", 'Ben', { new_post: id(40) }],
    ['a video without its sound yet', 'Anna', { new_post: id(41) }],
    ['no reaction', 'Ben', { react: id(40) }],
    ['no follow', 'Tom', { follow: id('Ben') }],
    ['not a leader', 'Anna', { event: id(50) }],
    ['a past event', 'Lea', { event: id(51) }],
    ['not a leader', 'Anna', { teaching: id(55) }],
    ['not a leader', 'Anna', { roster: { user: id('Ben'), team: 'Give me', day: 'money' } }],
    ['on no roster', 'Lea', { roster: { user: id('Dan'), team: 'Media', day: 'Sunday' } }],
    ['no prayer', 'Tom', { prayed: id(52) }],
    ["another's report of a problem", 'Ben', { problem: id(54) }],
    ["another's step", 'Tom', { sc_report: id(61) }],
    ['may not manage units', 'Ben', { sc_unit: id(60) }],
    ['not a top leader', 'Lea', { sc_published: `m-${id(62)}`, title: 'x', body: 'y' }],
    ['unpublished', 'Tom', { sc_published: `m-${id(63)}`, title: 'x', body: 'y' }],
    ['made up', 'Tom', { sc_published: 'anything', title: 'x', body: 'y' }],
    ['nothing', 'Anna', {}, 400],
    ['no id', 'Anna', { dm_id: "x'; drop table posts" }, 400],
    ['no key of ours', 'Anna', { constructor: 'x' }, 400],
  ];
  for (const [why, who, body, status = 403] of refused) expect(await ask(who, body), why).toBe(status);
  const guest = await callHandler(host, push, { body: { private_prayer: true } });
  expect(guest.status).toBe(401);
  await host.db.run(`update profiles set banned = true where name = 'Anna'`);
  expect(await ask('Anna', { dm_id: id(21) })).toBe(403);
  await host.db.run(`update profiles set banned = false where name = 'Anna'`);
  expect(await deliveries()).toEqual([]);
});

test('a change is announced once, however often and however fast it is asked for', async () => {
  await host.db.run(`insert into push_deliveries (token, title, body, data, channel, created_at)
    values ('Ben', 'Somebody', 'Long gone', '{}', 'private_msgs', now() - interval '25 hours')`);
  await Promise.all(Array.from({ length: 5 }, () => ask('Anna', { dm_id: id(21) })));
  await ask('Anna', { dm_id: id(21) });
  expect((await deliveries()).map(({ body }) => body)).toEqual(['Peace be with you']);
});

test('a returned report is news again, and a new assistant is the only one to hear of an old unit', async () => {
  await ask('Ben', { sc_report: id(61) });
  await host.db.run(`
    update sc_reports set status = 'returned', review_note = 'Add the offering', reviewed_by = '${id('Dan')}' where id = '${id(61)}';
    insert into sc_log (report_id, action, actor) values ('${id(61)}', 'returned', '${id('Dan')}');`);
  await ask('Dan', { sc_report: id(61) });
  const reports = await deliveries();
  expect(reports.map(({ token, title, body }) => [token, title, body])).toEqual([
    ['Ben', 'A report came back to you', 'Hill Street · Sunday 2 March · Add the offering'],
    ['Dan', 'A report is waiting for you', 'Hill Street · Sunday 2 March'],
  ]);
  await host.db.run('delete from push_deliveries');

  await ask('Tom', { sc_unit: id(60) });
  await host.db.run(`update sc_units set assistant_id = '${id('Hope')}' where id = '${id(60)}'`);
  await ask('Tom', { sc_unit: id(60) });
  await ask('Tom', { sc_unit: id(60) });
  expect((await deliveries()).map((one) => one.token)).toEqual(['Ben', 'Hope']);
  await host.db.run(`delete from push_deliveries;
    insert into sc_log (report_id, action, actor) values ('${id(61)}', 'corrected', '${id('Ben')}')`);

  // Ben's request took so long that the report has come back meanwhile, which Dan has told.
  await ask('Ben', { sc_report: id(61) });
  expect(await deliveries()).toEqual([]);
});

test("the church's own server announces a finished video for its author, and nothing else", async () => {
  await host.db.run(`update posts set sound_pending = false where id = '${id(41)}'`);
  const server = (body: object) => callHandler(host, push, { body, token: host.keys.service });
  expect((await server({ new_post: id(41) })).status).toBe(200);
  expect((await server({ dm_id: id(21) })).status).toBe(403);
  expect((await deliveries()).map(({ token, title }) => [token, title])).toEqual([
    ['Ben', 'Anna shared a video'],
  ]);
});

test('with its account the push service is asked, and phones that it no longer knows are forgotten', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const pair = await generateKeyPair('RS256', { extractable: true });
  const account = {
    project_id: 'our-church',
    client_email: 'push@our-church.test',
    private_key: await exportPKCS8(pair.privateKey),
  };
  const tried: string[] = [];
  const tags = new Set<string>();
  let passes = 0;
  const outside: typeof fetch = async (input, init) => {
    if (String(input) === 'https://oauth2.googleapis.com/token') {
      passes++;
      const signed = new URLSearchParams(String(init?.body)).get('assertion')!;
      const { payload } = await jwtVerify(signed, pair.publicKey);
      expect(payload).toMatchObject({ iss: account.client_email, aud: String(input) });
      return json({ access_token: 'pass', expires_in: 3600 });
    }
    expect(String(input)).toBe('https://fcm.googleapis.com/v1/projects/our-church/messages:send');
    expect(new Headers(init?.headers).get('authorization')).toBe('Bearer pass');
    const { message } = JSON.parse(String(init?.body));
    // Whether Ben's phone has rung isn't known: it isn't to ring again.
    const again = message.token === 'Ben' && tried.includes('Ben');
    expect(message).toMatchObject({
      notification: { title: 'Coming up: Night of prayer' },
      data: { type: 'event' },
      android: {
        priority: 'HIGH',
        notification: { channel_id: again ? 'no_sound' : 'church_alerts', tag: expect.any(String) },
      },
    });
    tags.add(message.android.notification.tag);
    tried.push(message.token);
    if (message.token === 'Ben' && !again) throw new Error('The line went dead');
    if (message.token === 'Cora') return json({ error: { details: [{ errorCode: 'UNREGISTERED' }] } }, 404);
    if (message.token === 'Tom') {
      const error = {
        status: 'INVALID_ARGUMENT',
        message: 'The registration token is not a valid FCM registration token',
      };
      return json({ error }, 400);
    }
    if (message.token === 'Dan') return json({ error: { status: 'INVALID_ARGUMENT' } }, 400);
    if (message.token === 'Hope' && tried.filter((one) => one === 'Hope').length < 3) return json({}, 503);
    return json({ name: 'sent' });
  };
  const response = await callHandler(host, push, {
    body: { event: id(50) },
    token: await tokenOf(host, id('Lea')),
    outside,
    settings: { PUSH_ACCOUNT: JSON.stringify(account) },
  });
  expect(response.status).toBe(200);
  await settled();
  expect(tags.size).toBe(1);
  expect(tried.sort()).toEqual(['Anna', 'Ben', 'Ben', 'Cora', 'Dan', 'Hope', 'Hope', 'Hope', 'Tom']);
  expect(passes).toBe(1);
  const left = await host.db.as(null, (tx) =>
    tx.query<{ token: string }>('select token from push_tokens order by token'),
  );
  expect(left.rows.map((row) => row.token)).toEqual(but('Cora', 'Tom'));
  expect(await deliveries()).toEqual([]);
  log.mockRestore();
});

test('a service that gives no pass costs nobody their notice, and a broken account file shows no key', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const timeout = AbortSignal.timeout.bind(AbortSignal);
  const clock = vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => timeout(ms / 20));
  const pair = await generateKeyPair('RS256', { extractable: true });
  const private_key = await exportPKCS8(pair.privateKey);
  const account = JSON.stringify({ project_id: 'church', client_email: 'silent@church.test', private_key });
  let passes = 0;
  const channels: string[] = [];
  const outside: typeof fetch = async (input, init) => {
    if (String(input).endsWith('/token')) {
      passes++;
      if (passes > 1) return json({ access_token: 'pass', expires_in: 3600 });
      return new Promise((_, reject) =>
        init!.signal!.addEventListener('abort', () => reject(init!.signal!.reason)),
      );
    }
    channels.push(JSON.parse(String(init?.body)).message.android.notification.channel_id);
    return json({ name: 'sent' });
  };
  const token = await tokenOf(host, id('Anna'));
  const announce = async (PUSH_ACCOUNT: string) => {
    const call = { body: { dm_id: id(21) }, token, outside, settings: { PUSH_ACCOUNT }, seconds: 200 };
    expect((await callHandler(host, push, call)).status).toBe(200);
    await settled();
  };
  await announce(account);
  expect(channels).toEqual(['private_msgs']);

  await host.db.run('delete from push_announced');
  log.mockClear();
  await announce(`'${account}'`);
  expect(log).toHaveBeenCalled();
  expect(inspect(log.mock.calls, { depth: null })).not.toContain('PRIVATE KEY');
  await host.db.run('delete from private.push_parts');
  clock.mockRestore();
  log.mockRestore();
});

test('in a large church every phone hears once', async () => {
  await host.db.run(
    `insert into push_tokens (token, platform) select 'phone ' || n, 'android' from generate_series(1, 1200) n`,
  );
  const { rows } = await host.db.as(null, (tx) =>
    tx.query<{ id: number }>(`select id from updates where kind = 'announcement'`),
  );
  expect(await ask('Lea', { update_id: rows[0]!.id })).toBe(200);
  const phones = async () =>
    (await deliveries()).map((one) => one.token).filter((token) => token.startsWith('phone'));
  await expect.poll(phones, { timeout: 15_000 }).toHaveLength(1200);
  expect(new Set(await phones()).size).toBe(1200);
  await host.db.run(`delete from push_tokens where token like 'phone%'`);
});

test('phones ask the database for nobody else', async () => {
  const { error } = await host
    .client()
    .rpc('notice', { about: 'dm_id', caller: id('Anna'), subject: id(21) });
  expect(error).not.toBeNull();
});

test('long texts are cut on whole characters', () => {
  expect(cut('Blessed  day\n👨‍👩‍👧‍👦👨‍👩‍👧‍👦👨‍👩‍👧‍👦', 14)).toBe('Blessed day 👨‍👩‍👧‍👦…');
  expect(cut('Amen', 4)).toBe('Amen');
});

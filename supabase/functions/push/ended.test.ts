import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { type TestMember, testMember, tokenOf } from '../../../local/testMember.ts';
import { type TestPush, testPush } from '../../../local/testPush.ts';
import { callHandler, settled } from '../_shared/testCall.ts';
import { push } from './push.ts';

const PHONES = 1500;
let service: TestPush;
let host: TestHost;
let leader: TestMember;
let member: TestMember;

beforeAll(async () => {
  service = await testPush();
  host = await testHost(service.settings);
  [leader, member] = [await testMember(host), await testMember(host)];
  await host.db.run(`
    update profiles set is_admin = true where id = '${leader.id}';
    insert into follows (follower, following) values ('${member.id}', '${leader.id}');`);
}, 60_000);
afterAll(async () => {
  await host?.close();
  await service?.close();
});
beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await host.db.run(
    `insert into push_tokens (token, platform) select 'phone ' || n, 'android' from generate_series(1, ${PHONES}) n`,
  );
});
afterEach(async () => {
  vi.restoreAllMocks();
  service.phones.clear();
  await host.db.run('delete from push_tokens; delete from private.push_parts');
});

const one = async (sql: string) => {
  const { rows } = await host.db.as(null, (tx) => tx.query<{ it: string }>(sql));
  return rows[0]!.it;
};
const announcement = async () => ({
  update_id: Number(
    await one(
      `insert into updates (kind, title, author) values ('announcement', 'Water is back', '${leader.id}') returning id as it`,
    ),
  ),
});
const ask = async ({ client }: TestMember, body: object) =>
  expect((await client.functions.invoke('push', { body })).error).toBeNull();
/** Somebody else has news, which reach nobody here. */
const goneOn = () => ask(member, { follow: leader.id });
const lastTaken = () => one('select max(due)::text as it from private.push_parts');
/** What a function that ended had taken is free again after half a minute. */
async function halfAMinute() {
  // A request that it had sent may still take a part.
  for (let before = ''; before !== (await lastTaken()); await pause(300)) before = await lastTaken();
  await host.db.run(`update private.push_parts set due = due - interval '30 seconds'`);
}

const nothingLeft = () =>
  vi.waitFor(
    async () => expect(Number(await one('select count(*) as it from private.push_parts'))).toBe(0),
    15_000,
  );

/** Everybody has heard, and nobody's phone has rung twice. */
async function expectAll() {
  await nothingLeft();
  const phones = [...service.phones.values()];
  expect(phones).toHaveLength(PHONES);
  expect(phones.filter((phone) => phone.rings > 1)).toEqual([]);
  return phones;
}

test('a function that is killed in the middle loses nobody and rings nobody twice', async () => {
  await ask(leader, await announcement());
  await service.reached(PHONES / 3);
  host.endFunctions();
  expect(service.phones.size).toBeLessThan(PHONES);
  await halfAMinute();
  await goneOn();
  const phones = await expectAll();
  // Those that were being told at that moment, and no others, heard of it again.
  const again = phones.filter((phone) => phone.notices > 1 || phone.rings === 0).length;
  expect(again).toBeGreaterThan(0);
  expect(again).toBeLessThanOrEqual(8 * 50);
}, 30_000);

test('a function whose time is up in the middle leaves the rest to others', async () => {
  service.delay = 600;
  const response = await callHandler(host, push, {
    body: await announcement(),
    token: await tokenOf(host, leader.id),
    settings: service.settings,
    seconds: 4,
  });
  expect(response.status).toBe(200);
  await settled();
  service.delay = 30;
  const left = await one('select sum(cardinality(phones)) as it from private.push_parts where heard');
  expect(Number(left)).toBeGreaterThan(0);
  await halfAMinute();
  await goneOn();
  await expectAll();
}, 40_000);

test('what was left lying is told as long as it is news, to those who still have their phones', async () => {
  const ago = (time: string) => `update private.push_parts set created_at = now() - interval '${time}'`;
  const cases: [what: string, life: string, meanwhile: string, hears: boolean][] = [
    ['a message', 'null', '', true],
    ['a message of the day before yesterday', 'null', ago('25 hours'), false],
    ['a call that rings no more', `'1 minute'`, ago('61 seconds'), false],
    ['somebody else has the phone', 'null', `update push_tokens set user_id = '${leader.id}'`, false],
    ['nobody is signed in on the phone', 'null', 'update push_tokens set user_id = null', false],
  ];
  for (const [what, life, meanwhile, hears] of cases) {
    await host.db.run(`
      delete from push_tokens;
      insert into push_tokens (token, platform, user_id) values ('${what}', 'android', '${member.id}');
      select private.tell('follow', '{"name": "Anna", "who": "1"}', array['${member.id}']::uuid[], '${leader.id}', ${life});
      ${meanwhile}`);
    await halfAMinute();
    await goneOn();
    await nothingLeft();
    expect(service.phones.has(what), what).toBe(hears);
  }
}, 30_000);

test('what gathered while the push service was down is told as soon as one function gets through', async () => {
  await host.db.run(`
    delete from push_tokens;
    insert into push_tokens (token, platform, user_id) values ('hers', 'android', '${member.id}');
    select private.tell('follow', '{"name": "Anna", "who": "1"}', array['${member.id}']::uuid[], '${leader.id}')
      from generate_series(1, 8);`);
  await halfAMinute();
  await goneOn();
  await nothingLeft();
  expect(service.phones.get('hers')?.notices).toBe(8);
});

test('only the server itself lets a notice go on', async () => {
  for (const body of [{ go_on: leader.id }, { voice_call: leader.id }]) {
    const response = await callHandler(host, push, { body, token: await tokenOf(host, leader.id) });
    expect(response.status).toBe(400);
  }
});

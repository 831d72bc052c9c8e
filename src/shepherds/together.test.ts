import { createClient } from '@supabase/supabase-js';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type TestHost, testHost } from '../../local/testHost.ts';
import { testMember, tokenOf } from '../../local/testMember.ts';

const phone = vi.hoisted(() => ({ client: null as unknown }));
vi.mock('#/core/backend', async (actual) => ({ ...(await actual<object>()), backend: () => phone.client }));
vi.mock('#/notices/push', () => ({
  pushFor: () => {},
  telling: (_: object, write: () => Promise<unknown>) => write(),
}));

import { appoint } from '#/shepherds/leaders/data';
import type { Appointment } from '#/shepherds/leaders/directory';
import { addPerson, changePerson, editPerson, markCare } from '#/shepherds/people/data';
import { OtherNote, rowOf } from '#/shepherds/people/person';
import { changeUnit, importGroups } from '#/shepherds/units/data';

const GONE = '00000000-0000-4000-8000-000000000001';
let host: TestHost;
let ben: Appointment;

/** What another administrator does meanwhile. */
const other = (sql: string) => host.db.run(sql);
const read = async (sql: string) => (await host.db.as(null, (tx) => tx.query(sql))).rows;

beforeAll(async () => {
  host = await testHost();
  const { id } = await testMember(host);
  const token = await tokenOf(host, id);
  phone.client = createClient(host.url, host.keys.publishable, {
    accessToken: async () => token,
    realtime: { transport: WebSocket as never },
  });
  await other(`update profiles set is_admin = true where id = '${id}'`);
  ben = {
    ...{ user_id: (await testMember(host)).id, name: 'Ben', avatar_path: null, role: 'oc_shepherd' },
    ...{ title: null, ministry: null, supervisor_id: null, active: true },
  };
});
afterAll(() => host.close());

test('whom another administrator has appointed meanwhile is not appointed over it', async () => {
  const role = async () => (await read('select role, title, active from sc_staff'))[0];
  await appoint({ ...ben, title: 'Deacon ' });
  // The first answer was lost.
  await appoint({ ...ben, title: 'Deacon ' });
  await other(`update sc_staff set role = 'director'`);
  await expect(appoint(ben)).rejects.toThrow('Ben was appointed meanwhile.');
  expect(await role()).toEqual({ role: 'director', title: 'Deacon', active: true });

  await other('update sc_staff set active = false');
  const listed = { ...ben, role: 'director', title: 'Deacon' };
  await appoint({ ...listed, title: 'Elder' }, listed);
  expect(await role()).toEqual({ role: 'director', title: 'Elder', active: false });

  // Stood down by this form, whose answer was lost, and put back in it.
  await appoint(listed, listed, { ...listed, active: false });
  expect(await role()).toMatchObject({ title: 'Elder', active: true });
});

test('home groups that two leaders take over at once become one unit each', async () => {
  await other(`insert into orvane_communities (name) values ('Hill'), ('River')`);
  const added = await Promise.all([importGroups([]), importGroups([])]);
  expect(added[0]! + added[1]!).toBe(2);
  expect(await read('select name from sc_units order by name')).toEqual([
    { name: 'Hill' },
    { name: 'River' },
  ]);
});

test('of two notes about a person that are saved at once, none is written over', async () => {
  await other(`insert into sc_units (name, kind) values ('Vine', 'oc')`);
  const [unit] = await read(`select id from sc_units where name = 'Vine'`);
  const person = await addPerson({ unit_id: unit!.id, full_name: 'Eve' } as never);
  const write = (note: string) => editPerson(person, { ...rowOf(person), note });
  const ends = await Promise.allSettled(['Visit her.', 'Moved house.', 'Sings.'].map(write));
  const [saved] = await read(`select note from sc_people where full_name = 'Eve'`);
  const kept = ends.flatMap((end) => (end.status === 'fulfilled' ? [end.value.note] : []));
  expect(kept).toEqual([saved!.note]);
  const refused = ends.flatMap((end) => (end.status === 'rejected' ? [end.reason] : []));
  expect(refused).toEqual([expect.any(OtherNote), expect.any(OtherNote)]);
});

test.each([
  ['a person', () => changePerson(GONE, { status: 'active' })],
  ['care', () => markCare(GONE, 'done')],
  ['a unit', () => changeUnit(GONE, { name: 'Hill' })],
])('whoever changes %s that somebody else has deleted is told so', async (_, change) => {
  await expect(change()).rejects.toThrow('This was deleted meanwhile');
});

import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TestHost, testHost } from '../../../local/testHost.ts';
import { tokenOf } from '../../../local/testMember.ts';
import { callHandler } from '../_shared/testCall.ts';
import { account } from './account.ts';

const ANNA = '00000000-0000-4000-8000-000000000001';
const BEN = '00000000-0000-4000-8000-000000000002';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
  await host.db.run(`
    insert into auth.users (id, email, email_confirmed_at)
      values ('${ANNA}', 'anna@example.org', now()), ('${BEN}', 'ben@example.org', now());
    insert into auth.sessions (id, user_id) select id, id from auth.users;
    insert into direct_messages (sender, recipient, kind, body)
      values ('${ANNA}', '${BEN}', 'text', 'Hello'), ('${BEN}', '${ANNA}', 'text', 'Hi');
    insert into follows (follower, following) values ('${BEN}', '${ANNA}');
    insert into gifts (tx_ref, user_id, amount, name, email, phone, status, paid_at)
      values ('a', '${ANNA}', 500, 'Anna', 'anna@example.org', '07', 'paid', now())`);
}, 60_000);
afterAll(() => host?.close());

const ask = async (body: object, who: string | null) => {
  const token = who ? await tokenOf(host, who) : undefined;
  const response = await callHandler(host, account, { body, token });
  return [response.status, await response.json()];
};

test('an account goes with all its rows and files, and nobody else’s', async () => {
  const files = host.client(host.keys.service).storage;
  const put = (bucket: string, path: string) =>
    files
      .from(bucket)
      .upload(path, new Blob(['x'], { type: bucket === 'avatars' ? 'image/jpeg' : 'audio/mp4' }));
  const paths = [`${ANNA}/1.jpg`, `${ANNA}/more/2.jpg`, `${BEN}/1.jpg`];
  for (const path of paths) expect((await put('avatars', path)).error).toBeNull();
  expect((await put('voice-notes', `${ANNA}/1.m4a`)).error).toBeNull();

  const sure = { action: 'delete', confirm: 'DELETE' };
  expect(await ask(sure, null)).toMatchObject([401, { error: expect.any(String) }]);
  expect(await ask({ ...sure, confirm: 'delete' }, ANNA)).toEqual([
    200,
    { error: 'Type DELETE to confirm.' },
  ]);
  expect(await ask({ ...sure, id: BEN }, ANNA)).toEqual([200, { ok: true }]);

  const { rows } = await host.db.as(null, (tx) =>
    tx.query(`select
      (select array_agg(email) from auth.users) as users,
      (select count(*)::int from profiles where id = '${ANNA}') as profiles,
      (select count(*)::int from direct_messages) as messages,
      (select count(*)::int from follows) as follows,
      (select array_agg(name) from storage.objects) as files,
      (select to_jsonb(g) - 'id' - 'created_at' - 'paid_at' from gifts g) as gift`),
  );
  expect(rows[0]).toMatchObject({
    users: ['ben@example.org'],
    profiles: 0,
    messages: 0,
    follows: 0,
    files: [`${BEN}/1.jpg`],
    gift: { amount: 500, user_id: null, name: null, email: null, phone: null },
  });
});

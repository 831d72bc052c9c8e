import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TestHost, testHost } from '../local/testHost.ts';
import { calendarAt } from './seed/calendar.ts';
import { firstMonths, lastMonths } from './seed/friends.ts';
import { conversations } from './seed/private.ts';
import { SIGN_INS, seed } from './seed.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
});
afterAll(() => host.close());

const owner = async <Row>(sql: string) => (await host.db.as(null, (tx) => tx.query<Row>(sql))).rows;

async function signIn(who: string) {
  const client = host.client();
  const { email, password, name } = SIGN_INS.find((one) => one.who === who)!;
  const { data, error } = await client.auth.signInWithPassword({ email, password });
  expect(error).toBeNull();
  return { client, name, id: data.user!.id };
}

test('a seeding that breaks off can begin again', async () => {
  await owner(`insert into auth.users (email) values ('${SIGN_INS[3]!.email}')`);
  await expect(seed(host)).rejects.toThrow(/unique/);
  await owner('delete from auth.users');
  await seed(host);
});

test('everybody who can sign in finds conversations, people and their own rights', async () => {
  for (const { who } of SIGN_INS) {
    const { client, name, id } = await signIn(who);
    // These two are there to report and to count, not to talk.
    if (who !== 'shepherd' && who !== 'finance') {
      const { data: talks } = await client.rpc('my_conversations');
      expect(talks.length, name).toBeGreaterThan(3);
      expect(talks.some((talk: { unread: number }) => talk.unread > 0)).toBe(true);
    }
    const { data: profile } = await client.from('profiles').select().eq('id', id).single();
    expect(profile).toMatchObject({
      name,
      is_admin: who === 'administrator' || who === 'leader',
      leader_only: who === 'leader',
    });
    const picture = await fetch(
      client.storage.from('avatars').getPublicUrl(profile.avatar_path).data.publicUrl,
    );
    expect([picture.status, picture.headers.get('content-type')]).toEqual([200, 'image/jpeg']);
  }
  const { client, id } = await signIn('member');
  const friend = SIGN_INS.find((one) => one.who === 'friend')!;
  const { data: card } = await client.from('member_cards').select('id').eq('name', friend.name).single();
  const { count } = await client
    .from('direct_messages')
    .select('*', { count: 'exact', head: true })
    .or(`and(sender.eq.${id},recipient.eq.${card!.id}),and(sender.eq.${card!.id},recipient.eq.${id})`);
  expect(count).toBeGreaterThan(300);
});

test('a second seeding leaves everything as members have it', async () => {
  const { client, id } = await signIn('member');
  await client.from('profiles').update({ bio: 'On holiday' }).eq('id', id);
  await client.from('direct_messages').delete().eq('sender', id);
  const state = () =>
    owner(`select (select md5(string_agg(p::text, '' order by id)) from public.profiles p) as people,
      (select md5(string_agg(m::text, '' order by id)) from public.direct_messages m) as messages,
      (select count(*) from storage.objects) as files`);
  const before = await state();
  await seed(host);
  expect(await state()).toEqual(before);
});

test('conversations run forward and never into the future, whatever the day and hour', () => {
  for (let hour = 0; hour < 7 * 24; hour += 5) {
    const now = new Date(Date.UTC(2027, 1, 26, hour));
    const { at } = calendarAt(now);
    for (const talks of [[...firstMonths, ...lastMonths], ...conversations.map((one) => one.talks)]) {
      const times = talks.map((talk) => at(talk.at).getTime());
      expect(times).toEqual([...times].sort((a, b) => a - b));
      expect(times.at(-1)).toBeLessThan(now.getTime());
    }
  }
});

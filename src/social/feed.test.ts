import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { type TestHost, testHost } from '../../local/testHost';
import { type TestMember, testMember } from '../../local/testMember';

/** The member whose phone this is. */
const me = vi.hoisted(() => ({ id: '' }));
vi.mock('#/core/account', () => ({ accountNow: () => ({ user: me }) }));

let host: TestHost;
let app: Awaited<ReturnType<typeof load>>;
let ben: TestMember;

/** The app's modules read the backend's address as they load. */
async function load() {
  const [backend, posts, comments, find, follows, messages, lives, stories, rail, events] = await Promise.all(
    [
      import('#/core/backend'),
      import('#/social/posts/data'),
      import('#/social/posts/comments'),
      import('#/social/people/find'),
      import('#/social/people/follows'),
      import('#/social/people/messages'),
      import('#/social/people/lives'),
      import('#/social/stories/data'),
      import('#/social/storyPeople'),
      import('#/chat/events/data'),
    ],
  );
  return {
    ...{ ...backend, ...posts, ...comments, ...find, ...follows },
    ...{ ...messages, ...lives, ...stories, ...rail, ...events },
  };
}

const owner = (sql: string) => host.db.run(sql);

beforeAll(async () => {
  host = await testHost();
  const appSettings = { SUPABASE_URL: host.url, SUPABASE_ANON_KEY: host.keys.publishable };
  Object.assign(globalThis, { WebSocket, appSettings });
  app = await load();
  ben = await testMember(host);
  const { data } = await app.backend().auth.signUp({ email: 'ann@example.org', password: 'secret1' });
  me.id = data.user!.id;
  await owner(`
    update profiles set name = 'Ben Okello', username = 'ben_o' where id = '${ben.id}';
    update profiles set name = 'Ann' where id = '${me.id}'`);
});
afterAll(() => host.close());

const picture = {
  kind: 'image' as const,
  uri: 'data:image/jpeg;base64,/9j/4AAQSkZJRgABAQAAAQABAAD/2Q==',
  w: 1,
  h: 1,
  type: 'image/jpeg',
  ext: 'jpg',
};

async function postOf(member: TestMember, caption: string): Promise<string> {
  const row = {
    kind: 'video',
    media_path: `${member.id}/x.mp4`,
    caption,
    community: true,
    want_community: true,
  };
  return (await member.client.from('posts').insert(row).select('id').single()).data!.id;
}

test('a post: what can be done with it, once and taken back', async () => {
  const own = await app.createPost(me.id, picture, '   ', true);
  expect(own).toMatchObject({ kind: 'image', caption: null, community: false, want_community: false });
  const id = await postOf(ben, 'Sunrise over the hill');

  await app.react(id, 'amen');
  await app.react(id, 'fire');
  await app.setSave(id, true);
  await app.setSave(id, true);
  const comment = await app.addReply(id, '  Beautiful  ');
  await app.addReply(id, 'Still', comment);
  await app.heartComment(comment, true);
  expect(await app.postById(id)).toMatchObject({
    name: 'Ben Okello',
    my_reaction: 'fire',
    reactions: { fire: 1 },
    likes: 1,
    comments: 2,
  });
  expect((await app.extras([id]))[id]).toMatchObject({ saves: 1, saved: true });
  expect(await app.commentsOf(id)).toMatchObject([
    { body: 'Beautiful', hearts: 1, hearted: true },
    { reply_to: comment },
  ]);

  // Old ones are found like new ones.
  await owner(`insert into posts (user_id, kind, media_path, community)
    select '${ben.id}', 'video', 'x', true from generate_series(1, 60)`);
  expect((await app.savedPosts()).map((post) => post.id)).toEqual([id]);
  expect((await app.likedPosts()).map((post) => post.id)).toEqual([id]);

  await app.react(id, null);
  await app.setSave(id, false);
  expect(await app.postById(id)).toMatchObject({ my_reaction: null, likes: 0 });
  expect(await app.savedPosts()).toEqual([]);
  await expect(app.removePost(id)).rejects.toMatchObject({ code: '42501' });
  await app.removePost(own.id);
  expect(await app.postById(own.id)).toBeNull();
});

test('a member hears what others do with their posts, the newest first', async () => {
  const { id } = await app.createPost(me.id, picture, 'Mine', false);
  await app.react(id, 'amen');
  const bens = ben.client;
  const cleo = await testMember(host);
  await cleo.client.from('follows').insert({ following: me.id });
  expect((await bens.from('follows').insert({ following: me.id })).error).toBeNull();
  expect((await bens.from('post_likes').insert({ post_id: id })).error).toBeNull();
  expect((await bens.from('post_comments').insert({ post_id: id, body: 'Amen' })).error).toBeNull();
  expect((await bens.from('post_saves').insert({ post_id: id })).error).toBeNull();
  const other = await app.createPost(me.id, picture, 'Mine too', false);
  await bens.from('post_likes').update({ post_id: other.id, kind: 'pray' }).eq('post_id', id);
  const name = 'Ben Okello';
  expect(await app.communityActivity()).toMatchObject([
    { kind: 'save', name, post_id: id },
    { kind: 'comment', detail: 'Amen' },
    { kind: 'react', detail: 'pray', post_id: other.id },
    { kind: 'follow', who: ben.id, post_id: null },
    { kind: 'follow', who: cleo.id },
  ]);
  for (const post of [id, other.id]) await app.removePost(post);
  expect(await app.communityActivity()).toMatchObject([{ who: ben.id }, { who: cleo.id }]);
  const blocks = () => app.backend().from('blocks');
  await blocks().insert({ blocked: ben.id });
  const { data } = await app.backend().rpc('community_activity', { lim: 1 });
  expect(data, 'nor do they take the place of others').toMatchObject([{ who: cleo.id }]);
  await blocks().delete().eq('blocked', ben.id);
  await bens.from('follows').delete().eq('following', me.id);
  await owner(`delete from auth.users where id = '${cleo.id}'`);
});

test('a sound that nobody can lay on now is refused before anything is sent', async () => {
  const id = await postOf(ben, 'A song');
  const video = { ...picture, kind: 'video' as const, type: 'video/mp4', ext: 'mp4', seconds: 4 };
  await expect(app.createPost(me.id, video, '', true, id)).rejects.toThrow(/Sounds can’t be added right now/);
  expect(await app.soundInfo(id)).toMatchObject({ who: { name: 'Ben Okello' }, count: 1, posts: [{ id }] });
  expect(await app.soundInfo(me.id)).toBeNull();
});

test('people: followed, found by any text, written to', async () => {
  await app.setFollow(ben.id, true);
  await app.setFollow(ben.id, true);
  expect(await app.followInfo(ben.id)).toEqual({ followers: 1, following: 0, iFollow: true });
  expect(await app.suggestedPeople()).toMatchObject([{ id: ben.id, following: true }]);

  const found = { oke: 1, 'BEN OK': 1, '@ben_': 1, n_o: 1, '%': 0, 'a,b)': 0, '"': 0, '\\': 0, ' ': 0 };
  for (const [text, count] of Object.entries(found)) {
    expect((await app.search(text)).people, text).toHaveLength(count);
  }
  expect((await app.search('sunrise')).posts).toHaveLength(1);
  // Keyboards write different apostrophes.
  const post = await postOf(ben, 'He’s risen');
  expect((await app.search("he's")).posts).toMatchObject([{ id: post }]);
  await ben.client.from('posts').delete().eq('id', post);
  expect(await app.mentionable('ben')).toMatchObject([{ username: 'ben_o' }]);

  await ben.client.from('community_messages').insert({ recipient: me.id, body: 'Hello' });
  await app.sendPostTo(ben.id, { id: me.id, name: 'Ben', caption: 'x'.repeat(300) });
  const all = await app.thread(ben.id);
  expect(all.map(({ body }) => body)).toEqual([`🎬 Ben's video: "${'x'.repeat(120)}"`, 'Hello']);
  await expect
    .poll(async () => (await app.communityInbox())[0])
    .toMatchObject({ partner: ben.id, unread: 0 });
  expect(await app.sendTargets()).toMatchObject([{ id: ben.id }]);
});

test('lives are those of the last hours, also of a host without a username', async () => {
  await owner(`insert into meetings (kind, title, host_id, host_name, started_at) values
    ('live', 'Praise night', '${ben.id}', 'Ben Okello', now() - interval '5 hours 59 minutes'),
    ('live', 'Forgotten', '${ben.id}', 'Ben Okello', now() - interval '6 hours 1 second')`);
  expect(await app.lives()).toMatchObject([{ title: 'Praise night', host: { id: ben.id } }]);
  expect((await app.search('praise')).lives).toHaveLength(1);
});

test('a story lives for a day, tells who saw it, and is answered in private', async () => {
  const song = {
    uri: picture.uri,
    name: 'n'.repeat(200),
    ext: 'mp3',
    type: 'audio/mpeg',
    start: 12.3,
    seconds: 15,
  };
  await app.addStory(me.id, null, '  ', '2', song);
  const [story] = await app.storiesOf(me.id);
  expect(story).toMatchObject({ kind: 'text', caption: null, bg: '2', music_start: 12.3, music_seconds: 15 });
  expect(story!.music_name).toHaveLength(120);
  expect(await app.storyViewers(story!.id)).toEqual([]);
  await ben.client.from('story_views').insert({ story_id: story!.id });
  expect(await app.storyViewers(story!.id)).toMatchObject([{ name: 'Ben Okello' }]);

  const { data } = await ben.client.from('stories').insert({ kind: 'text', caption: 'Hi' }).select().single();
  expect(await app.storyRail()).toMatchObject([
    { user_id: me.id, unseen: 0 },
    { user_id: ben.id, unseen: 1 },
  ]);
  app.markSeen(data.id);
  await expect.poll(async () => (await app.storyRail())[1]?.unseen).toBe(0);
  // What is new goes before what was seen, however old.
  const eve = await testMember(host);
  await owner(
    `insert into stories (user_id, kind, created_at) values ('${eve.id}', 'text', now() - interval '20 hours')`,
  );
  expect((await app.storyRail()).map((one) => one.user_id)).toEqual([me.id, eve.id, ben.id]);
  expect((await app.storyRail(2)).map((one) => one.user_id)).toEqual([me.id, eve.id]);
  await app.replyToStory(ben.id, ' 🔥 ', data.id);
  const sent = await ben.client.from('direct_messages').select().single();
  expect(sent.data).toMatchObject({ body: '🔥', story_id: data.id, story_preview: 'Hi' });
  await expect(app.removeStory(data.id)).rejects.toMatchObject({ code: '42501' });

  await owner(`update stories set created_at = now() - interval '24 hours 1 second'`);
  expect([await app.storiesOf(me.id), await app.storiesOf(ben.id)]).toEqual([[], []]);
  expect(await app.storyRail()).toEqual([]);
  expect([await app.storyArchive(me.id), await app.storyArchive(ben.id)]).toMatchObject([
    [{ id: story!.id }],
    [],
  ]);
  await ben.client.from('stories').delete().eq('id', data.id);
  const answer = await ben.client.from('direct_messages').select().single();
  expect(answer.data).toMatchObject({ body: '🔥', story_id: null, story_preview: null });
});

test('events reach those who follow the author, until three hours after they began', async () => {
  const soon = new Date(Date.now() + 3_600_000);
  await app.addEvent({ title: ' Thanksgiving ', place: ' ', details: '', starts: soon });
  await owner(`insert into person_events (user_id, title, starts_at) values
    ('${ben.id}', 'Running', now() - interval '2 hours 59 minutes'),
    ('${ben.id}', 'Over', now() - interval '3 hours 1 minute')`);
  const events = await app.loadEvents();
  expect(events).toMatchObject([
    { title: 'Running', who: { id: ben.id, name: 'Ben Okello' } },
    { title: 'Thanksgiving', place: null, who: { name: 'Ann' } },
  ]);
  await expect(app.removeEvent(events[0]!.id)).rejects.toMatchObject({ code: '42501' });
  await app.removeEvent(events[1]!.id);
  expect(await app.loadEvents()).toHaveLength(1);
});

test('a member is found by parts of the name as one types them, the best finds first', async () => {
  const names = ['José Kellan', 'Mary-Jane O’Neil', 'Ruth Kelly', 'Kelly Achan', 'Joan Akello', '🌿 Leaf'];
  await owner(`
    insert into auth.users (id, email, email_confirmed_at, raw_user_meta_data)
    select gen_random_uuid(), name || '@example.org', now(), jsonb_build_object('name', name)
    from unnest(array['${names.join("','")}']) name;
    update profiles set username = 'jo.kel' where name = 'Joan Akello'`);
  const found = async (text: string) => (await app.findPeople(text)).map(({ name }) => name);
  const cases: Record<string, string[]> = {
    kel: ['Kelly Achan', 'José Kellan', 'Ruth Kelly', 'Ben Okello', 'Joan Akello'],
    'kelly r': ['Ruth Kelly'],
    JOSE: ['José Kellan'],
    'kéllan jo': ['José Kellan'],
    jo: ['Joan Akello', 'José Kellan'],
    an: ['Ann'],
    'jane one': ['Mary-Jane O’Neil'],
    "mary-jane o'neil": ['Mary-Jane O’Neil'],
    '@jo': ['Joan Akello'],
    'o.k': ['Joan Akello'],
    '🌿': ['🌿 Leaf'],
    '%': [],
    _: [],
    '-': [],
    "'": [],
    '’ -': [],
  };
  for (const [text, people] of Object.entries(cases)) expect(await found(text), text).toEqual(people);
  expect((await found('')).slice(0, 3)).toEqual(['Ann', 'Ben Okello', 'Joan Akello']);

  // More of a name always leads to whom the first fifty leave out.
  await owner(`insert into auth.users (id, email, email_confirmed_at, raw_user_meta_data)
    select gen_random_uuid(), n || '@example.org', now(), jsonb_build_object('name', 'Kel ' || n)
    from generate_series(1, 60) n`);
  expect(await found('kel')).toHaveLength(50);
  expect(await found('kel ru')).toEqual(['Ruth Kelly']);
});

test('a mention means one member or nobody', async () => {
  const cases = {
    ben_o: 'Ben Okello',
    BenOkello: 'Ben Okello',
    Ben: 'Ben Okello',
    MaryJaneONeil: 'Mary-Jane O’Neil',
  };
  const find = async (tag: string) => (await app.backend().rpc('find_member', { tag })).data;
  for (const [tag, name] of Object.entries(cases)) {
    const { data } = await app
      .backend()
      .from('member_cards')
      .select('name')
      .eq('id', (await find(tag))!);
    expect(data, tag).toEqual([{ name }]);
  }
  for (const tag of ['Kel', 'nobody', '']) expect(await find(tag), tag).toBeNull();
});

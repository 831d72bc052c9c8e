import type { BrowserContext, Page, Route } from 'playwright-core';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { findEncoder } from '../local/media/encoder.ts';
import { store } from '../local/media/store.ts';
import { workOnce } from '../local/media/worker.ts';
import { idOf } from '../tools/seed/people.ts';
import { type App, atHome, returnTo, startApp, type Who } from './app.ts';
import { iphoneSound } from './iphone.ts';
import { keepNotices, layAside, tapNotice } from './notices.ts';
import { forEveryTry } from './tries.ts';
import { wires } from './wires.ts';

const net = wires();
let app: App;
let ruth: Page;
let joan: Page;

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const clip = (page: Page, words: string) => page.getByRole('feed').getByText(words).first();

async function open(who: Who, stays = false, prepare = net.lead): Promise<Page> {
  const page = await app.phone(who, { screen: 'more', stays, prepare });
  await page.getByText('Didaru Zodevod (videos)').click();
  await page.getByRole('feed').waitFor();
  return page;
}

forEveryTry(async () => {
  app = await startApp();
  return app;
});
beforeEach(async () => {
  if (ruth && !ruth.isClosed()) return;
  [ruth, joan] = await Promise.all([open('member', true), open('friend', true)]);
});
afterAll(() => net.close());

const one = async (sql: string, ...values: unknown[]) =>
  (await app.host.db.as(null, (tx) => tx.query<Record<string, unknown>>(sql, values))).rows[0];

test('a clip with the sound of another one is posted, answered, kept and found', async () => {
  const encoder = (await findEncoder())!;
  const posts = store(app.host.url, app.host.keys.service);
  // Somebody is there to lay sounds on videos.
  await posts.work();

  await button(ruth, 'Open this sound').first().click();
  await button(ruth, 'Use this sound').click();
  const [chooser] = await Promise.all([
    ruth.waitForEvent('filechooser'),
    button(ruth, 'Choose a video').click(),
  ]);
  await chooser.setFiles('supabase/seed/clips/meal.mp4');
  await ruth.getByText(/^Video · 7s ready/).waitFor();
  await ruth.getByLabel('Caption').fill('Supper is on the table #bigpot');
  await button(ruth, 'Post').click();
  await ruth.getByText(/^Adding the sound/).waitFor();
  await workOnce(posts, encoder);
  const { id } = (await one(`select id from posts where caption like '%#bigpot' and community`))!;

  await one('delete from follows where follower = $1', idOf('joan'));
  await joan.getByRole('tab', { name: 'Following' }).click();
  await joan.getByText('No videos from people you follow yet').waitFor();
  await joan.getByRole('tab', { name: 'For You' }).click();
  await clip(joan, 'Supper is on the table').waitFor();
  const front = joan.getByRole('feed').locator('> div > div').first();
  await front.getByLabel(/^Pause/).dblclick({ position: { x: 150, y: 250 } });
  await front.getByLabel('Favourite').click();
  await joan.getByText('Saved to your Favourites').waitFor();

  await front.getByLabel('Comments').click();
  const sheet = joan.getByRole('dialog', { name: /comments?$/i });
  await sheet.getByLabel('Add comment').fill('Keep me a plate @pastord');
  await sheet.getByRole('button', { name: /^Daniel Lubwama/ }).click({ position: { x: 20, y: 20 } });
  await button(joan, 'Send comment').click();
  await joan.getByRole('dialog', { name: '1 comment' }).waitFor();
  // What is written already stays when it becomes an answer, and when it no longer is one.
  const field = sheet.getByLabel('Add comment');
  await field.fill('And a spoon');
  await button(joan, 'Reply to joan.k').click();
  expect(await field.inputValue()).toBe('@joan.k And a spoon');
  await button(joan, 'Cancel reply').click();
  expect(await field.inputValue()).toBe('And a spoon');
  // What is put into the middle stays there, also when the field begins to scroll.
  const more = ' for Daniel, and one for me, and one for whoever comes late,'.repeat(4);
  await field.focus();
  await field.evaluate((it: HTMLTextAreaElement) => it.setSelectionRange(3, 3));
  await joan.keyboard.type(more);
  expect(await field.inputValue()).toBe(`And${more} a spoon`);
  await field.fill('');
  await button(joan, 'Reply to joan.k').click();
  await button(joan, 'Stickers and GIFs').click();
  await button(joan, 'Send sticker AMEN!').click();
  await sheet.getByRole('img', { name: 'Sticker: AMEN!' }).waitFor();
  expect(await field.inputValue()).toBe('');
  await button(joan, 'Record a voice comment').click();
  await joan.getByText('0:01', { exact: true }).waitFor();
  await button(joan, 'Send voice comment').click();
  await joan.getByRole('dialog', { name: '3 comments' }).waitFor();
  await joan.keyboard.press('Escape');

  await front.getByRole('button', { name: 'Follow', exact: true }).click();
  await joan.getByText('Following Ruth').waitFor();

  await button(joan, 'Search').click();
  await joan.getByRole('textbox', { name: 'Search' }).fill('#bigp');
  await joan.getByRole('tab', { name: 'Hashtags' }).click();
  await button(joan, /^# #bigpot 1 post/).click();
  await joan
    .getByRole('dialog', { name: 'Search' })
    .getByLabel(/^Supper is on the table/)
    .click();
  // The found video lies on the search; its comments take the place of both, and lead back to the feed.
  await joan.getByRole('dialog', { name: 'Videos' }).getByLabel('Comments').click();
  await joan.getByRole('dialog', { name: '3 comments' }).waitFor();
  expect(await joan.getByRole('dialog').count()).toBe(1);
  await joan.keyboard.press('Escape');
  await expect.poll(() => joan.getByRole('dialog').count()).toBe(0);

  const kept = `select
    (select kind from post_likes where post_id = $1 and user_id = $2) as reaction,
    exists (select from post_saves where post_id = $1 and user_id = $2) as saved,
    exists (select from follows where follower = $2 and following = $3) as follows,
    (select array_agg(kind order by created_at) from post_comments where post_id = $1) as comments`;
  expect(await one(kept, id, idOf('joan'), idOf('ruth'))).toEqual({
    reaction: 'heart',
    saved: true,
    follows: true,
    comments: ['text', 'text', 'voice'],
  });
});

test('a comment below many others comes into sight, and the next can be written at once', async () => {
  const { id } = (await one(`select id from posts where kind = 'video' order by created_at limit 1`))!;
  await one(
    `insert into post_comments (post_id, user_id, body) select $1, $2, 'Amen ' || n from generate_series(1, 45) n`,
    id,
    idOf('ruth'),
  );
  const page = await app.phone('friend');
  await page.goto(`${app.host.url}/?open=post/${id}`);
  await page.getByRole('dialog', { name: 'Videos' }).getByLabel('Comments').click();
  const field = page.getByLabel('Add comment');
  await field.fill('And I say it last');
  for (const _ of ['sends', 'has nothing to send']) await button(page, 'Send comment').click({ force: true });
  expect(await field.evaluate((it) => it === document.activeElement)).toBe(true);
  const foot = (await field.boundingBox())!.y;
  const mine = page.getByText('And I say it last');
  await mine.waitFor();
  await expect.poll(async () => (await mine.boundingBox())!.y).toBeLessThan(foot);
  await page.context().close();
});

test('what a member does on the page of another shows in the feed', async () => {
  await one('delete from follows where follower = $1', idOf('patience'));
  await one('delete from post_likes where user_id = $1', idOf('patience'));
  const page = await open('shepherd');
  const front = page.getByRole('feed').locator('> div > div').first();
  const toAuthor = () => front.getByRole('button', { name: /^Ruth Nakitto, / }).click();
  const plus = front.getByRole('button', { name: 'Follow', exact: true });
  const heart = front.getByLabel(/^React/);
  await plus.waitFor();
  await toAuthor();
  await button(page, 'Follow').click();
  await button(page, 'Video').first().click();
  // The like is given, taken back and given again.
  for (const name of ['Like', 'Take your like back', 'Like']) await button(page, name).click();
  await button(page, 'Close').click();
  await button(page, 'Back').click();
  await expect.poll(() => heart.getAttribute('aria-pressed')).toBe('true');
  expect(await plus.count()).toBe(0);

  await toAuthor();
  // The failure of one action doesn't hide what the next came to.
  await page.route('**/rest/v1/chat_reports*', (route) => route.abort());
  await button(page, 'More').click();
  await page.getByRole('menuitem', { name: 'Report' }).click();
  await page.getByText(/^No internet connection/).waitFor();
  await button(page, 'More').click();
  await page.getByText('Block Ruth').click();
  await page.getByText(/^You blocked Ruth/).waitFor();
  await button(page, 'Back').click();
  await page.getByRole('feed').waitFor();
  expect(await page.getByRole('feed').getByText('Ruth Nakitto').count()).toBe(0);
  await page.context().close();
});

test('a post that arrives after its sheet was closed leaves alone what is open by then', async () => {
  const page = await app.phone('shepherd', { screen: 'profile' });
  const held = new Promise<Route>((resolve) => page.route('**/rest/v1/posts*', resolve, { times: 1 }));
  await button(page, 'New post').click();
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    button(page, 'Choose a picture').click(),
  ]);
  await chooser.setFiles('assets/google-g.png');
  await button(page, 'Post').click();
  const insert = await held;
  // Only the phone's back button leaves a post that is on its way.
  expect(await button(page, 'Close').isDisabled()).toBe(true);
  await page.keyboard.press('Escape');
  await button(page, 'Edit profile').click();
  const name = page.getByLabel('Name', { exact: true });
  await name.fill('Patience of the hill');

  const pictures = page.getByLabel('Picture', { exact: true });
  const before = await pictures.count();
  await insert.continue();
  await pictures.nth(before).waitFor();
  expect(await name.inputValue()).toBe('Patience of the hill');

  const { id } = (await one(`select id from posts where kind = 'image' order by created_at desc limit 1`))!;
  await page.goto(`${app.host.url}/?open=post/${id}`);
  const opened = page.getByRole('dialog', { name: 'Videos' });
  await button(page, 'Picture').waitFor();
  expect(await opened.locator('video').count()).toBe(0);
  await page.context().close();
});

test('the reminder to rest waits until a post that was begun is closed', async () => {
  const page = await app.phone('shepherd', {
    screen: 'more',
    kept: { 'community-break-v1': '20' },
    prepare: (context) => context.clock.install(),
  });
  await page.getByText('Didaru Zodevod (videos)').click();
  await page.getByRole('feed').waitFor();
  await button(page, /^Create/).click();
  await button(page, 'Video').click();
  await page.getByLabel('Caption').fill('A lamp that burned for four hours');
  await page.clock.fastForward('21:00');
  await page.clock.runFor(1000);
  const reminder = page.getByRole('alertdialog', { name: 'Time for a short rest' });
  expect(await reminder.count()).toBe(0);
  await button(page, 'Close').click();
  await button(page, 'Leave').click();
  await reminder.waitFor();
  await page.context().close();
});

test('on an iPhone the first tap brings the sound of all videos and of a call, and pauses nothing', async () => {
  const page = await app.phone('member', { prepare: iphoneSound });
  const { id } = (await one(`select id from posts where kind = 'video' order by created_at limit 1`))!;
  await page.goto(`${app.host.url}/?open=post/${id}`);
  await page.getByRole('dialog', { name: 'Videos' }).waitFor();
  /** The video that plays in the feed, and whether it is heard. Home's own films may run on for a moment. */
  const plays = () =>
    page.evaluate(() => {
      const films = document.querySelectorAll<HTMLVideoElement>('[role="feed"] video');
      const film = [...films].find(({ paused }) => !paused);
      return film && [film.currentSrc, film.muted ? 'silent' : 'heard'];
    });
  await expect.poll(plays).toEqual([expect.any(String), 'silent']);
  // The feed under it loads its first two.
  await expect.poll(() => page.locator('[role="feed"] video').count()).toBe(3);
  await page.mouse.click(195, 422);
  // A single tap counts once no second one has followed it.
  await page.waitForTimeout(500);
  let now = await plays();
  expect(now).toEqual([expect.any(String), 'heard']);
  await page.keyboard.press('Escape');
  const seen = new Set([now![0]]);
  while (seen.size < 6) {
    const next = async () => {
      now = await plays();
      if (now && seen.has(now[0])) await page.mouse.wheel(0, 844);
      return now !== undefined && !seen.has(now[0]);
    };
    await expect.poll(next, { interval: 1000 }).toBe(true);
    expect(now![1]).toBe('heard');
    seen.add(now![0]);
  }

  await page.evaluate(() => {
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function (this: HTMLMediaElement) {
      if (this.loop && this instanceof HTMLAudioElement) Object.assign(window, { bell: this });
      return play.call(this);
    };
  });
  await app.ring('administrator', 'ruth');
  const rings = () =>
    page.evaluate(() => {
      const { bell } = window as { bell?: HTMLAudioElement };
      return bell !== undefined && !bell.paused && bell.currentTime > 0;
    });
  await expect.poll(rings).toBe(true);
  await button(page, 'Decline').click();
  await expect.poll(rings).toBe(false);
  await page.context().close();
});

async function goLive(page: Page, title: string) {
  await button(page, /^Create/).click();
  await button(page, 'Go LIVE').click();
  await page.getByLabel('What is it about?').fill(title);
  await button(page, 'Start live video').click();
  await page.getByRole('dialog', { name: title }).locator('video').waitFor();
}

test('two watch a live: pictures, hearts, words, and its end', async () => {
  const live = (page: Page) => page.getByRole('dialog', { name: 'Evening song' });
  const savesPower = (context: BrowserContext) => iphoneSound(context, true);
  const [daniel] = await Promise.all([open('leader', false, savesPower), goLive(ruth, 'Evening song')]);

  const watchers = [joan, daniel];
  for (const page of watchers) {
    await button(page, 'LIVE').click();
    await button(page, /^Watch Ruth Nakitto/).click();
    const moves = () =>
      live(page)
        .locator('video')
        .evaluate((video: HTMLVideoElement) => video.currentTime > 0);
    await expect.poll(moves).toBe(true);
  }
  await button(ruth, '2 watching').waitFor();
  await ruth.getByText('Joan Kemigisha joined').waitFor();
  await button(joan, 'Send a heart').click();
  await button(daniel, 'Send praying hands').click();
  for (const page of [ruth, joan]) await page.getByLabel('2 hearts').waitFor();
  const field = live(joan).getByLabel('Type…');
  await field.fill('Sing the second verse!');
  await joan.keyboard.press('Enter');
  for (const page of [ruth, daniel]) await live(page).getByText('Sing the second verse!').waitFor();
  expect(await field.evaluate((it) => it === document.activeElement)).toBe(true);
  // More than the talk holds: the newest words are in sight all the same.
  for (let line = 1; line <= 45; line += 1) {
    await field.fill(`Amen ${line}`);
    await joan.keyboard.press('Enter');
  }
  for (const page of [ruth, joan, daniel]) {
    await live(page).getByText('Amen 45').waitFor();
    const below = () =>
      live(page)
        .getByRole('log')
        .evaluate((it) => it.scrollHeight - it.scrollTop - it.clientHeight);
    await expect.poll(below).toBeLessThan(2);
  }

  // A call that she takes is not for those who watch.
  await app.ring('administrator', 'ruth');
  await button(ruth, 'Answer').click();
  await live(joan).getByText('Ruth Nakitto will be right back').waitFor();
  await button(ruth, 'End').click();
  await live(ruth).getByLabel('Unmute').waitFor();

  await button(ruth, 'End live').click();
  await ruth.getByRole('dialog', { name: 'End your live?' }).getByText('End live').click();
  for (const page of watchers) await page.getByText('The live has ended. Thank you for watching!').waitFor();
});

test('the live that was chosen last opens, its host leaves their own for it, and is asked before they go on with that', async () => {
  const samuel = await open('leader', false, async (context) => {
    await net.lead(context);
    await context.addInitScript(keepNotices);
  });
  await goLive(samuel, 'Late song');
  const watch = async (page: Page) => {
    await button(page, 'LIVE').click();
    await button(page, /^Watch Samuel Katende/).click();
  };
  const isJoining = (route: Route) => route.request().postData()?.includes('live_join');
  await joan.route('**/functions/v1/meeting', (route) => (isJoining(route) ? undefined : route.fallback()));
  await watch(joan);
  await joan.getByText('Opening the live…').waitFor();
  await goLive(joan, 'Early song');

  await watch(ruth);
  const late = ruth.getByRole('dialog', { name: 'Late song' });
  await late.locator('video').waitFor();
  await tapNotice(samuel, 'Early song');
  const early = samuel.getByRole('dialog', { name: 'Early song' });
  await early.locator('video').waitFor();
  // Her picture, not her initials.
  await early.getByText('JK', { exact: true }).waitFor({ state: 'detached' });
  await late.getByText('Samuel Katende will be right back').waitFor();

  const goOn = async () => {
    await watch(samuel);
    await button(samuel, 'Go on here').click();
    await late.locator('video').waitFor();
  };
  await button(samuel, 'Leave').click();
  await goOn();

  // A notice that leads elsewhere in the feed leaves it, too: he would be on air behind what it opens.
  await layAside(samuel);
  const friend = app.host.client();
  await friend.auth.signInWithPassword({ email: 'joan@example.org', password: 'welcome-home' });
  const words = { recipient: idOf('samuel'), kind: 'text', body: 'Sing the old one' };
  const { data } = await friend.from('community_messages').insert(words).select('id').single();
  await friend.functions.invoke('push', { body: { cm_id: data!.id } });
  await tapNotice(samuel, 'Sing the old one');
  await late.getByText('Samuel Katende will be right back').waitFor();
  const closeInbox = async () => {
    for (const name of ['Conversation', 'Inbox']) {
      await samuel.keyboard.press('Escape');
      await samuel.getByRole('dialog', { name }).waitFor({ state: 'detached' });
    }
  };
  await closeInbox();
  // So does one that comes while the live is still being opened.
  let arrive = () => {};
  const held = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  await samuel.route('**/functions/v1/meeting', async (route) => {
    if (isJoining(route)) await held;
    await route.fallback();
  });
  await watch(samuel);
  await button(samuel, 'Go on here').click();
  await samuel.getByText('Opening the live…').waitFor();
  await tapNotice(samuel, 'Sing the old one');
  arrive();
  await samuel.waitForTimeout(1500);
  expect(await samuel.getByRole('dialog', { name: 'Late song' }).count()).toBe(0);
  await closeInbox();
  await goOn();
  // Her own picture goes on, though nobody sees it.
  const connecting = joan.getByRole('status').getByText('Connecting…');
  await joan.context().setOffline(true);
  await connecting.waitFor();
  await joan.context().setOffline(false);
  await connecting.waitFor({ state: 'detached' });
  for (const page of [samuel, joan]) {
    await button(page, 'End live').click();
    await page.getByRole('dialog', { name: 'End your live?' }).getByText('End live').click();
  }
  await joan.unroute('**/functions/v1/meeting');
});

test.each(['00000000-0000-4000-8000-00000000dead', 'half-an-id'])(
  'the link to %s says that it is nobody',
  async (id) => {
    const page = await app.phone('member');
    await page.goto(`${app.host.url}/?open=profile/${id}`);
    await page.getByText('There is no such member').waitFor();
    await page.getByRole('button', { name: 'Back' }).click();
    await atHome(page);
  },
);

test('a birthday that arrives while the profile is edited is not saved away', async () => {
  const born = 'update profiles set birthday = $1 where id = $2';
  await one(born, null, idOf('moses'));
  const page = await app.phone('finance', { screen: 'profile' });
  await button(page, 'Edit profile').click();
  await page.getByLabel(/^Bio/).fill('Counts twice');
  await one(born, '01-28', idOf('moses'));
  await one(`update profiles set life_verse = 'Luke 14:28' where id = $1`, idOf('moses'));
  await returnTo(page);
  await expect.poll(() => page.getByLabel('Life verse').inputValue()).toBe('Luke 14:28');
  await button(page, 'Save').click();
  await page.getByRole('dialog', { name: 'Edit profile' }).waitFor({ state: 'detached' });
  expect(await one('select bio, birthday from profiles where id = $1', idOf('moses'))).toEqual({
    bio: 'Counts twice',
    birthday: '01-28',
  });
});

test('a username is written once by a keyboard that composes whole words, and a full text keeps its end', async () => {
  const page = await app.phone('finance', { screen: 'profile' });
  await button(page, 'Edit profile').click();
  const bio = page.getByLabel(/^Bio/);
  const full = `${'Sings. '.repeat(42)}Amen!!`;
  await bio.fill(full);
  await bio.press('Control+Home');
  await bio.pressSequentially('Also ');
  expect(await bio.inputValue()).toBe(full);

  const username = page.getByLabel('Username', { exact: true });
  await username.fill('');
  const keyboard = await page.context().newCDPSession(page);
  for (const text of ['M', 'Mo', 'Mos'])
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: 3, selectionEnd: 3 });
  await keyboard.send('Input.insertText', { text: 'Moses' });
  await bio.click();
  expect(await username.inputValue()).toBe('moses');
  await username.pressSequentially(' K');
  expect(await username.inputValue()).toBe('mosesk');
  await page.context().close();
});

test('an account that is no longer private doesn’t go on looking so when only the answer was lost', async () => {
  const page = await app.phone('finance', { screen: 'settings' });
  const account = (checked: boolean) => page.getByRole('switch', { name: /^Private account/, checked });
  let lost = 1;
  await page.route(/\/profiles\?/, async (route) => {
    const answer = await route.fetch();
    if (route.request().method() === 'PATCH' && lost-- > 0) await route.abort();
    else await route.fulfill({ response: answer });
  });
  await account(false).click();
  await page.getByText('Saved', { exact: true }).waitFor();
  await page.getByText('Saved', { exact: true }).waitFor({ state: 'detached' });
  lost = 2;
  await account(true).click();
  await page.getByText('Could not save. Try again.').waitFor();
  await account(false).waitFor();
  await page.context().close();
});

test('a member’s two phones choose notices, and both choices stay', async () => {
  const phones = [
    await app.phone('friend', { screen: 'settings' }),
    await app.phone('friend', { screen: 'settings' }),
  ];
  const names = ['Comments on my videos', 'New followers'];
  for (const page of phones) await page.getByRole('switch', { name: names[0] }).waitFor();
  for (const [at, page] of phones.entries()) {
    await page.getByRole('switch', { name: names[at] }).click();
    await page.getByText('Saved', { exact: true }).waitFor();
  }
  for (const name of names) await phones[1]!.getByRole('switch', { name, checked: false }).waitFor();
});

import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../tools/seed/people.ts';
import { type App, atHome, atRest, fillStore, finger, keptBy, returnTo, type Spot, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  // News for phones only: in a browser the offer would cover all that follows.
  await app.host.db.run(
    "insert into app_packages (version_code, path, size_mb, required) values (9000, 'app/new.apk', 80, true)",
  );
  return app;
});

/** A phone that starts the app for the first time, up to the welcome. */
async function firstStart() {
  const page = await app.phone('guest', { firstStart: true });
  const welcome = page.getByRole('dialog', { name: 'Halvo Orvane Fellowship' });
  const guide = page.getByRole('button', { name: 'Not now' });
  await welcome.or(guide).first().waitFor();
  if (await guide.isVisible()) await guide.click();
  await welcome.waitFor();
  return { page, welcome };
}

/** Home greets by name only at some hours, but a gift always has its giver's. */
async function expectKnown(page: Page, name: string) {
  await page.getByRole('navigation').getByRole('button', { name: 'Give' }).click();
  await expect.poll(() => page.getByLabel('First name').inputValue()).toBe(name);
}

test('a newcomer sees the intro and the welcome, signs up with a picture, and signs in on another phone', async () => {
  const { page, welcome } = await firstStart();
  // The screens below stand still: a cheap phone has enough to do with the typing.
  const moving = () =>
    page.evaluate(() => document.getAnimations().filter(({ playState }) => playState === 'running').length);
  await expect.poll(moving).toBe(0);
  const chosen = page.waitForEvent('filechooser');
  await welcome.getByRole('button', { name: 'Choose photo' }).click();
  await (await chosen).setFiles('supabase/seed/avatars/9.jpg');
  await welcome.getByLabel('Full name').fill('Grace Namubiru');
  // The way back, hit by accident.
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Stay' }).click();
  await welcome.getByLabel('Phone number').fill('0700000123');
  await welcome.getByLabel('Email').fill('grace@example.org');
  await welcome.getByLabel('Password', { exact: true }).fill('welcome-home');
  await welcome.getByRole('button', { name: 'Create account' }).click();
  await welcome.waitFor({ state: 'detached' });

  await expectKnown(page, 'Grace');
  const picture = async () => {
    const { rows } = await app.host.db.as(null, (tx) =>
      tx.query("select avatar_path from profiles where name = 'Grace Namubiru'"),
    );
    return rows[0]?.avatar_path ?? '';
  };
  await expect.poll(picture).toMatch(/\.jpg$/);
  await page.context().close();

  const other = await firstStart();
  const enter = async (password: string) => {
    await other.welcome.getByLabel('Password', { exact: true }).fill(password);
    await other.welcome.getByRole('button', { name: 'Sign in', exact: true }).click();
  };
  const turnTo = (name: string) => other.welcome.getByRole('tab', { name }).click();
  const refused = other.welcome.getByText('That email or password is not correct.');
  await turnTo('Sign in');
  await other.welcome.getByLabel('Email').fill('grace@example.org');
  await enter('wrong-home');
  await refused.waitFor();
  // On a slow network only the button waits.
  const held = new Promise<Route>((hold) => other.page.route('**/auth/v1/token*', hold, { times: 1 }));
  await enter('wrong-home');
  await turnTo('Create account');
  await other.welcome.getByRole('button', { name: 'Please wait' }).waitFor();
  await (await held).continue();
  await refused.waitFor();
  await turnTo('Sign in');
  await enter('welcome-home');
  await other.welcome.waitFor({ state: 'detached' });
  await expectKnown(other.page, 'Grace');
});

test('a member who goes back from a profile that they began to change is asked first', async () => {
  const page = await app.phone('guest', { screen: 'more' });
  await page.getByText('Not now, look around first').click();
  await page.getByText('My profile', { exact: true }).click();
  await page.getByLabel('Email').fill('ruth@example.org');
  // A slip of the finger: what was typed must still be there.
  await page.getByLabel('Open the notebook').click();
  await page.getByText('My profile', { exact: true }).waitFor({ state: 'hidden' });
  await page.goBack();
  await page.getByText('My profile', { exact: true }).click();
  const enter = async () => {
    await page.getByLabel('Password', { exact: true }).fill('welcome-home');
    await page.getByLabel('Password', { exact: true }).press('Enter');
  };
  await enter();
  // The form is there for whoever has the phone next.
  await page.getByRole('button', { name: 'Sign out' }).click();
  await page.getByLabel('Email').waitFor();
  await page.getByText('‹ Back').click();
  await page.getByLabel('Open menu').click();
  await page.getByText('My profile', { exact: true }).click();
  await page.getByLabel('Email').fill('ruth@example.org');
  await enter();
  await page.getByRole('button', { name: 'Edit profile' }).click();
  const bio = page.getByLabel(/^Bio/);
  await bio.fill('Alto, and now a baker.');
  await page.getByText('‹ More').click();
  await page.getByRole('button', { name: 'Stay' }).click();
  expect(await bio.inputValue()).toBe('Alto, and now a baker.');
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Leave' }).click();
  await page.getByRole('heading', { name: 'More', exact: true }).waitFor();
  await page.context().close();
});

test('whoever signs in next finds what they asked for, and nothing that the last member has left open', async () => {
  const page = await app.phone('member', { screen: 'chat' });
  const inbox = page.getByRole('tab', { name: /^Inbox/ });
  const openTalk = async () => {
    await inbox.click();
    await page.getByRole('button', { name: /^Joan Kemigisha[.,]/ }).click();
    await inbox.waitFor({ state: 'detached' });
  };
  /** As another window of the browser leaves the session that both share. */
  const leave = async (session = '{}') => {
    await page.evaluate(fillStore, { [name]: session });
    await returnTo(page);
  };
  const [name, ruths] = Object.entries(await keptBy(app.host, 'member', {})).find(([key]) =>
    /^sb-/.test(key),
  )!;
  await openTalk();
  await leave();
  await page.getByText('Not now, look around first').click();
  await page.getByRole('button', { name: 'Home', exact: true }).click();
  await page.getByLabel('Open menu').click();
  await page.getByRole('button', { name: /^Prayer wall/ }).click();
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByLabel('Email').fill('samuel@example.org');
  await page.getByLabel('Password', { exact: true }).fill('welcome-home');
  await page.getByLabel('Password', { exact: true }).press('Enter');
  await page.locator('iframe').waitFor();

  await page.getByRole('navigation').getByRole('button', { name: 'Chat' }).click();
  await openTalk();
  await leave(ruths);
  await inbox.waitFor();
  await page.context().close();
});

test('the link in the mail ends at a page that says whether the account is confirmed', async () => {
  const page = await app.phone('guest');
  for (const [said, words] of [
    ['access_token=secret&type=signup', 'Your account is confirmed.'],
    ['error=access_denied&error_code=otp_expired', 'This link no longer works.'],
  ]) {
    await page.goto(`${app.host.url}/told.html#${said}`);
    await page.getByText(words!).waitFor();
    expect(page.url()).not.toContain(said);
    await page.goto('about:blank');
  }
  // A sign-in by Google is confirmed at the church's backend, whatever address somebody has put into the link.
  await page.goto(`${app.host.url}/told.html#own=${encodeURIComponent('https://evil.test/?n=1')}`);
  const link = page.getByRole('link', { name: 'Yes, sign me in' });
  const asked = await link.getAttribute('href');
  expect(asked).toMatch(/^\/functions\/v1\/google-done\?.*n=1$/);
  // As after the phone has thrown the page out of its memory.
  await page.reload();
  expect(await link.getAttribute('href')).toBe(asked);
});

test('a member by Google without a password gets on without a network, and chooses one when it is back', async () => {
  await app.host.db.run(
    `update auth.users set raw_app_meta_data = raw_app_meta_data || '{"provider": "google"}' where id = '${idOf('moses')}'`,
  );
  const page = await app.phone('finance');
  const step = page.getByRole('dialog', { name: 'Create your password' });
  await step.getByLabel('Password', { exact: true }).fill('well-kept');
  await step.getByLabel('Type it again', { exact: true }).fill('well-kept');
  await page.context().setOffline(true);
  await step.getByRole('button', { name: 'Continue' }).click();
  await step.waitFor({ state: 'detached' });
  await page.getByRole('navigation').getByRole('button', { name: 'Give' }).click();

  await page.context().setOffline(false);
  await step.waitFor({ timeout: 30_000 });
  await step.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('dialog', { name: 'Set up your profile' }).waitFor();
  const { error } = await app.host
    .client()
    .auth.signInWithPassword({ email: 'moses@example.org', password: 'well-kept' });
  expect(error).toBeNull();
});

test('the theme is remembered, the back key leads through the screens, a shared link opens its own', async () => {
  const page = await app.phone('member');
  const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name });
  await page.getByRole('switch', { name: 'Dark mode' }).click();
  await expect
    .poll(() => page.getByRole('switch', { name: 'Dark mode' }).getAttribute('aria-checked'))
    .toBe('true');
  await tab('Bible').click();
  await page.getByRole('button', { name: /Choose a book/ }).waitFor();
  await tab('Give').click();
  await page.keyboard.press('Escape');
  await expect.poll(() => tab('Bible').getAttribute('aria-current')).toBe('page');
  await page.goBack();
  await expect.poll(() => tab('Home').getAttribute('aria-current')).toBe('page');

  await page.goto(`${app.host.url}/?open=checkin`);
  await page.reload();
  await page.getByRole('heading', { name: 'Check in' }).waitFor();
  await page.getByRole('button', { name: 'Back' }).click();
  await atHome(page);

  for (let round = 0; round < 3; round++) {
    for (const name of ['Teaching', 'Devotion', 'Meet', 'Give', 'Bible', 'Home']) await tab(name).click();
  }
  const places: (string | null)[] = [];
  for (let back = 0; back < 17; back++) {
    await page.keyboard.press('Escape');
    places.push(await page.locator('[aria-current="page"]').getAttribute('aria-label'));
  }
  // Of 18 places the last 16 are kept; before them there is only Home.
  expect(places.slice(0, 2)).toEqual(['Bible', 'Give']);
  expect(places.slice(-3)).toEqual(['Meet', 'Devotion', 'Home']);
});

test('a message from a friend arrives as a notice that opens the conversation', async () => {
  const page = await app.phone('member');
  const other = await app.phone('member', { screen: 'chat' });
  await other.getByRole('tab', { name: /^Inbox/ }).click();
  await atHome(page);
  const friend = app.host.client();
  await friend.auth.signInWithPassword({ email: 'joan@example.org', password: 'welcome-home' });
  const words = 'Are you coming to choir tonight?';
  const banner = page.getByRole('button', { name: `Joan Kemigisha. ${words}` });
  const unread = other.getByRole('button', { name: /^Joan Kemigisha, \d+ unread\. Are you coming/ });
  const write = async () => {
    const { error } = await friend
      .from('direct_messages')
      .insert({ recipient: idOf('ruth'), kind: 'text', body: words });
    expect(error).toBeNull();
  };
  await write();
  await unread.waitFor();
  // The phone listens a while after its first picture: what came before that is counted, but not announced. And a
  // banner leaves by itself. A tap can count although a busy browser was late to say so.
  const opened = async () => {
    await write();
    await banner.click({ timeout: 3000 }).catch(() => {});
    const talk = page.getByLabel('Message', { exact: true });
    return talk.waitFor({ timeout: 3000 }).then(
      () => true,
      () => false,
    );
  };
  await expect.poll(opened, { timeout: 60_000 }).toBe(true);
  await page.getByText(words).first().waitFor();
  // What was read on one phone is read on the other.
  await unread.waitFor({ state: 'detached' });
  expect(
    await page.getByRole('navigation').getByRole('button', { name: 'Chat' }).getAttribute('aria-current'),
  ).toBe('page');
});

test('a finger swipes from tab to tab and back, but not where it moves a row or the fan', async () => {
  const page = await app.phone('member');
  const places = () => page.locator('[aria-current="page"]').getAttribute('aria-label');
  await atHome(page);
  const drag = async (from: number, to: number, y = 420) => {
    const steps = Array.from({ length: 9 }, (_, i): Spot => [from + ((to - from) * i) / 8, y]);
    await finger(page, steps as [Spot, ...Spot[]]);
    await page.waitForTimeout(500);
  };
  for (const [from, to, place] of [
    [300, 100, 'Teaching'],
    [300, 100, 'Bible'],
    [100, 300, 'Teaching'],
    [100, 300, 'Home'],
  ] as const) {
    await drag(from, to);
    await expect.poll(places).toBe(place);
  }
  await drag(300, 100);
  await page.goBack();
  await expect.poll(places).toBe('Home');

  const swipeOver = async (name: string) => {
    const button = page.getByRole('button', { name, exact: true });
    await button.evaluate((it) => it.scrollIntoView({ block: 'center' }));
    const { y, height } = (await atRest(() => button.boundingBox()))!;
    await drag(305, 105, y + height / 2);
    expect(await places()).toBe('Home');
    return button;
  };
  await swipeOver('Open Didaru Zodevod');
  const first = await swipeOver('Prayer wall');
  await expect.poll(async () => (await first.boundingBox())!.x).toBeLessThan(0);
});

test('two fingers enlarge the page, and one looks around on it: no message is held or answered, no tab turns', async () => {
  const page = await app.phone('member', { screen: 'chat' });
  const message = page.getByText('Then we shall have twelve');
  const box = (await atRest(() => message.boundingBox()))!;
  const y = box.y + 10;
  const touch = await page.context().newCDPSession(page);
  const touches = (type: 'touchStart' | 'touchMove' | 'touchEnd', at: { [finger: number]: number }) =>
    touch.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: Object.entries(at).map(([id, x]) => ({ x, y: id === '0' ? y - 150 : y, id: Number(id) })),
    });
  /** Moves a second finger; the first one rests higher up, and leaves after `held`. */
  const second = async (from: number, to: number, rest = box.x + 20, held?: () => Promise<unknown>) => {
    await touches('touchStart', { 0: rest });
    await touches('touchStart', { 0: rest, 1: from });
    for (let step = 1; step <= 10; step++) {
      await touches('touchMove', { 0: rest, 1: from + ((to - from) * step) / 10 });
      await page.waitForTimeout(50);
    }
    await touches('touchEnd', { 1: to });
    await held?.();
    await touches('touchMove', { 0: rest + 4 });
    await touches('touchEnd', {});
  };
  const swipe = (...[first, ...ways]: [number, ...number[]]) =>
    finger(page, [[first, y], ...ways.map((x): Spot => [x, y])] as [Spot, ...Spot[]]);
  const view = () => page.evaluate(() => [visualViewport!.scale, visualViewport!.offsetLeft] as const);
  const pane = page.getByRole('tab', { name: /^Orvane Live Chat/, selected: true });
  await second(100, 330);
  expect((await atRest(view))[0]).toBeGreaterThan(1.5);
  // The field of an answer would have the keys now, or the menu of what was held.
  expect(await page.evaluate(() => document.activeElement!.nodeName)).toBe('BODY');
  await swipe(100, 140, 180, 220, 260, 300);
  const [, left] = await atRest(view);
  await swipe(300, 260, 220, 180, 140, 100);
  expect((await atRest(view))[1]).toBeGreaterThan(left + 20);
  await pane.waitFor();
  await second(330, 100);
  await expect.poll(async () => (await view())[0]).toBe(1);
  // Beside the thumb that holds the phone.
  await second(300, 100, 5, () => pane.waitFor({ state: 'detached' }));
  // A swipe at first, which then enlarges the page.
  await second(100, 330);
  expect((await atRest(view))[0]).toBeGreaterThan(1.5);
  expect(await pane.count()).toBe(0);
});

test('nothing moves on hidden screens, which would keep the phone drawing', async () => {
  const page = await app.phone('member', {
    async prepare(context) {
      await context.addInitScript(() => {
        const next = window.requestAnimationFrame;
        const count = { frames: 0 };
        window.requestAnimationFrame = (run) => {
          count.frames++;
          return next(run);
        };
        Object.assign(window, { count });
      });
    },
  });
  await atHome(page);
  /** Frames that scripts ask for within a second, and what runs where nobody sees it. */
  const moving = () =>
    page.evaluate(async () => {
      const { count } = window as unknown as { count: { frames: number } };
      const before = count.frames;
      await new Promise((resolve) => setTimeout(resolve, 1000));
      const unseen = document
        .getAnimations()
        .filter(({ playState }) => playState === 'running')
        .filter(({ effect }) => !(effect as KeyframeEffect).target?.getClientRects().length);
      return count.frames - before + unseen.length;
    });
  await expect.poll(moving).toBeGreaterThan(0);
  await page.getByRole('navigation').getByRole('button', { name: 'Give' }).click();
  await expect.poll(moving).toBe(0);
  await page.getByRole('navigation').getByRole('button', { name: 'Home' }).click();
  await page.getByLabel('Open Zare Divoru').click();
  await page.getByLabel('Open Zare Divoru').waitFor({ state: 'hidden' });
  await expect.poll(moving).toBe(0);
  await page.context().close();
});

/** The books of the Bible that the browser keeps for a start without a network. */
const booksKept = (page: Page) =>
  page.evaluate(async () => {
    const files = await (await caches.open('app')).keys();
    return files.map(({ url }) => url).filter((url) => url.includes('/data/KJV/'));
  });

test('a link is followed once, and the app starts again without a network', async () => {
  const page = await app.phone('member', { keeps: true });
  await page.goto(`${app.host.url}/?open=checkin`);
  await page.getByRole('heading', { name: 'Check in' }).waitFor();
  expect(page.url()).not.toContain('open=');
  await page.evaluate(() => navigator.serviceWorker.ready);
  await page.getByRole('navigation').getByRole('button', { name: 'Bible' }).click();
  await page.getByRole('button', { name: /^Verse 1\./ }).waitFor();
  // John, which is open.
  await expect
    .poll(() => booksKept(page), { timeout: 60_000 })
    .toContainEqual(expect.stringContaining('/KJV/42.'));

  await page.context().setOffline(true);
  await page.reload();
  await page.getByRole('navigation').getByRole('button', { name: 'Bible' }).click({ timeout: 30_000 });
  await page.getByRole('button', { name: /^Verse 1\./ }).waitFor();
  for (const name of ['Open the notebook', 'New note', 'Blank note'])
    await page.getByRole('button', { name, exact: true }).click();
  await page.frameLocator('iframe').getByRole('textbox', { name: 'Note' }).waitFor();
  await page.context().setOffline(false);
});

test('one visit is enough for a browser to keep the whole Bible', async () => {
  const page = await app.phone('guest', { keeps: true });
  await expect.poll(() => booksKept(page), { timeout: 90_000 }).toHaveLength(66);
});

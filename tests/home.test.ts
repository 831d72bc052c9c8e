import type { BrowserContext } from 'playwright-core';
import { expect, test } from 'vitest';
import { type App, atHome, atRest, startApp } from './app.ts';
import { iphoneSound } from './iphone.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

test('the banner plays on by touches and leads on, and every card opens its place', async () => {
  const page = await app.phone('member');
  await atHome(page);
  // The deck's own first film; until it is known another one stands there.
  await page.getByRole('button', { name: 'Open NEXT GATHERING' }).waitFor();
  const clip = page.locator('video').first();
  const playing = () => clip.evaluate((video: HTMLVideoElement) => !video.paused && video.currentTime > 0);
  await expect.poll(playing).toBe(true);
  const muted = () => clip.evaluate((video: HTMLVideoElement) => video.muted);
  const first = await muted();
  await page.getByRole('button', { name: first ? 'Turn sound on' : 'Mute' }).click();
  await expect.poll(muted).toBe(!first);

  // A step back from the first clip leads to the last one: the children's.
  const { x, y, width } = (await clip.boundingBox())!;
  await page.mouse.click(x + 0.1 * width, y + 90);
  await page.getByText('Dadezo says hello').waitFor();
  await expect.poll(playing).toBe(true);
  // Two touches right after one another count as one.
  await page.waitForTimeout(300);
  await page.mouse.click(x + 0.5 * width, y + 90);
  await expect.poll(playing).toBe(false);

  const home = page.getByRole('navigation').getByLabel(/^Home/);
  await page
    .getByRole('button', { name: /LIVE NOW/ })
    .first()
    .click();
  await page.getByText('A call for no reason').filter({ visible: true }).first().waitFor();
  await home.click();
  await page.getByRole('button', { name: 'Events' }).first().click();
  await page.getByText('Friday Youth').filter({ visible: true }).first().waitFor();
});

test('the banner is silent under a recording, until its sound is turned on', async () => {
  const page = await app.phone('member', { screen: 'sermons' });
  await page.getByRole('navigation').getByLabel(/^Home/).click();
  const clip = page.locator('video').first();
  const muted = () => clip.evaluate((video: HTMLVideoElement) => video.muted);
  const turnOn = page.getByRole('button', { name: 'Turn sound on' });
  await turnOn.click();
  await expect.poll(muted).toBe(false);

  await page.getByRole('button', { name: 'Teaching' }).click();
  await page.getByRole('radio', { name: 'Audio' }).click();
  await page.getByRole('button', { name: 'Play When the lights go out' }).click();
  await page.getByRole('button', { name: 'Pause', exact: true }).waitFor();
  await page.getByRole('navigation').getByLabel(/^Home/).click();
  await expect.poll(muted).toBe(true);
  await turnOn.click();
  await expect.poll(muted).toBe(false);
  await page.getByRole('button', { name: 'Teaching' }).click();
  await page.getByRole('button', { name: 'Pause', exact: true }).waitFor();
});

const films = /\/assets\/banner\/.*mp4/;
test.each([
  ['did not load', (context: BrowserContext) => context.route(films, (route) => route.abort())],
  ['an iPhone holds to save power', (context: BrowserContext) => iphoneSound(context, true)],
])('a film that %s plays at a touch', async (_, hold) => {
  const page = await app.phone('member', { prepare: async (context) => void (await hold(context)) });
  await page.getByRole('button', { name: 'Open NEXT GATHERING' }).waitFor();
  const clip = page.locator('video').first();
  const held = () => clip.evaluate((video: HTMLVideoElement) => video.error !== null || video.readyState > 2);
  await expect.poll(held).toBe(true);
  const place = () => clip.evaluate((video: HTMLVideoElement) => video.currentTime);
  expect(await place()).toBe(0);
  await page.context().unroute(films);
  await page.getByRole('button', { name: 'Play', exact: true }).click();
  await expect.poll(place).toBeGreaterThan(0);
});

test('the ornaments of Home rest while they are scrolled away, and go on when they are back', async () => {
  const page = await app.phone('member');
  const card = page.getByLabel('Open Zare Divoru');
  await card.scrollIntoViewIfNeeded();
  const moving = () =>
    card.evaluate(
      (each) =>
        each.getAnimations({ subtree: true }).filter(({ playState }) => playState === 'running').length,
    );
  await expect.poll(moving).toBeGreaterThan(20);
  await page
    .getByRole('button', { name: /^View all/ })
    .last()
    .scrollIntoViewIfNeeded();
  await expect.poll(moving).toBe(0);
  await card.scrollIntoViewIfNeeded();
  await expect.poll(moving).toBeGreaterThan(20);
  await page.context().close();
});

test('a keyboard reaches every card of a row', async () => {
  const page = await app.phone('member');
  await page.getByRole('button', { name: 'View all Sermons' }).focus();
  const reached: (string | null)[] = [];
  for (let card = 0; card < 5; card++) {
    // Those further on come as the row moves.
    if (card > 0)
      await page.waitForFunction(() =>
        document.activeElement!.parentElement!.nextElementSibling?.querySelector('[aria-label]'),
      );
    await page.keyboard.press('Tab');
    reached.push(await page.evaluate(() => document.activeElement!.getAttribute('aria-label')));
  }
  expect(reached).toEqual(Array(5).fill(expect.stringMatching(/^Play /)));
});

test('Page Down turns the first page, and one that a link has led to, and Page Up a conversation', async () => {
  const page = await app.phone('member', { width: 1280, height: 800 });
  const turns = async (text: string, key = 'PageDown') => {
    const words = page.getByText(text);
    const top = async () => (await words.boundingBox())!.y;
    const before = await atRest(top);
    await page.keyboard.press(key);
    await expect.poll(async () => Math.abs((await top()) - before)).toBeGreaterThan(300);
  };
  await turns('Good that you are here');
  await page.getByRole('button', { name: /^Updates/ }).click();
  await expect.poll(() => page.evaluate(() => document.activeElement?.tagName)).toBe('MAIN');
  await turns('Meetings, new sermons and news');
  await page.getByRole('button', { name: /^Chat/ }).click();
  await turns('Then we shall have twelve', 'PageUp');
  await page.context().close();
});

test('a mouse drags a row sideways without opening the card that it holds', async () => {
  const page = await app.phone('member', { width: 1280, height: 800 });
  const card = page.getByText('Good that you are here');
  await atHome(page);
  await card.hover({ position: { x: 60, y: 5 } });
  const { x, y } = (await card.boundingBox())!;
  await page.mouse.down();
  await page.mouse.move(x, y + 5, { steps: 5 });
  await page.mouse.up();
  expect((await card.boundingBox())?.x).toBe(x - 60);
  await card.click();
  await page.getByText('MORE SHORTS').waitFor();
});

import { readFileSync } from 'node:fs';
import type { FileChooser, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type App, startApp, type Who } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();
/** A message in the open conversation; the inbox behind it may name the same one. */
const said = (page: Page, text: string) => page.getByText(text).last();

async function feed(who: Who): Promise<Page> {
  const page = await app.phone(who, { screen: 'more' });
  await page.getByText('Didaru Zodevod (videos)').click();
  await page.getByRole('feed').waitFor();
  return page;
}

async function openInbox(page: Page) {
  await button(page, /^Inbox/).click();
  await page.getByRole('dialog', { name: 'Inbox' }).waitFor();
}

async function sendFiles(page: Page, files: Parameters<FileChooser['setFiles']>[0]) {
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Send a picture or GIF').click();
  await (await choosing).setFiles(files);
}
const sendPicture = (page: Page) => sendFiles(page, 'assets/icon.png');

/** From here on: how many pictures the page had open at once. */
const mostOpen = (page: Page) =>
  page.evaluateHandle(() => {
    const count = { now: 0, most: 0 };
    const open = createImageBitmap;
    const { close } = ImageBitmap.prototype;
    globalThis.createImageBitmap = async (...args: [ImageBitmapSource]) => {
      count.now += 1;
      count.most = Math.max(count.most, count.now);
      return open(...args);
    };
    ImageBitmap.prototype.close = function () {
      count.now -= 1;
      close.call(this);
    };
    return count;
  });

test('members write to each other around a clip, and see what happened around their own', async () => {
  const [ruth, joan] = await Promise.all([feed('member'), feed('friend')]);
  await openInbox(ruth);

  // The shared clip reaches the open inbox by itself.
  await joan.getByLabel('Share').first().click();
  await button(joan, 'Send to Ruth Nakitto').click();
  await joan.getByText('Sent', { exact: true }).waitFor();
  await joan.keyboard.press('Escape');
  await button(ruth, /^Joan .*, 1 unread. 🎬 Shared a video/).click();
  const shared = button(ruth, /^🎬 .* video/);
  await shared.waitFor();
  const writing = ruth.getByLabel('Message', { exact: true });
  await writing.fill('I watched it twice');
  // The second tap finds it off.
  await button(ruth, 'Send').dblclick();
  expect(await writing.evaluate((field) => field === document.activeElement)).toBe(true);
  await button(ruth, '🙌').dblclick();

  await openInbox(joan);
  await button(joan, /^Ruth .*, 2 unread/).click();
  await said(joan, 'I watched it twice').waitFor();
  await expect.poll(() => ruth.getByText('🙌').count()).toBeGreaterThan(1);

  // Pictures go out by themselves: the answer that was begun waits for its words.
  await said(joan, 'I watched it twice').click({ delay: 500 });
  await button(joan, 'Reply').click();
  await sendPicture(joan);
  await ruth.getByRole('img', { name: 'Picture', exact: true }).waitFor();
  await joan.getByText('Replying to Ruth').waitFor();
  await joan.getByLabel('Message', { exact: true }).fill('Only twice?');
  await button(joan, 'Send').click();
  await said(ruth, 'Only twice?').waitFor();
  // The inbox behind names the newest message a moment later.
  await expect.poll(() => ruth.getByText('I watched it twice').count(), { message: 'once quoted' }).toBe(2);
  // The button, and the one message of a double tap.
  expect(await joan.getByText('🙌', { exact: true }).count()).toBe(2);

  // A cheap phone has room for ten photos only when one is open at a time.
  const open = await mostOpen(joan);
  await sendFiles(joan, ['assets/icon.png', 'assets/icon.png', 'assets/icon.png']);
  await expect.poll(() => ruth.getByRole('img', { name: 'Picture', exact: true }).count()).toBe(4);
  expect(await open.jsonValue()).toEqual({ now: 0, most: 1 });

  // An empty film holds up no other, and nobody learns where one was made.
  const place = Buffer.from('\0\0\0\x1audta+00.3136+032.5811/');
  const film = Buffer.concat([readFileSync('supabase/seed/clips/meal.mp4'), place]);
  await sendFiles(joan, [
    { name: 'cut.mp4', mimeType: 'video/mp4', buffer: Buffer.alloc(0) },
    { name: 'film.mp4', mimeType: 'video/mp4', buffer: film },
  ]);
  await button(ruth, 'Play video').click();
  const source = await ruth.locator('video[src*="/m-"]').getAttribute('src');
  const stored = Buffer.from(await (await fetch(source!)).arrayBuffer());
  expect([stored.length, stored.includes('+032.5811')]).toEqual([film.length, false]);
  await ruth.getByLabel('Close').last().click();
  await joan.getByText('This video is empty.').waitFor();

  // What happened around her own clips counts as new until she has looked.
  await button(joan, 'Back').click();
  await button(joan, /^Activity & new followers, \d+ new/).click();
  const activity = joan.getByRole('dialog', { name: 'Activity' });
  await activity.getByRole('radio', { name: 'Followers' }).click();
  await activity.getByText('started following you').first().waitFor();
  await activity.getByRole('button', { name: 'Back', exact: true }).click();
  await button(joan, /^Activity & new followers\. /).waitFor();

  await shared.click();
  const video = ruth.getByRole('dialog', { name: 'Videos' });
  await video.getByLabel(/^(Pause|Play)/).waitFor();
  await video.getByLabel('Back').click();
  await video.waitFor({ state: 'detached' });

  // Joan no longer wants messages, and the conversation stands open on Ruth's phone: what is refused can go elsewhere.
  await openInbox(ruth);
  await button(ruth, /^Joan /).click();
  await said(ruth, 'Only twice?').click({ delay: 500 });
  await button(ruth, 'Reply').click();
  await app.host.db.run(`update profiles set allow_messages = 'none' where name like 'Joan %'`);
  const field = ruth.getByLabel('Message', { exact: true });
  await field.fill('And again');
  await button(ruth, 'Send').click();
  await ruth.getByText('This member doesn’t take messages from you here.').waitFor();
  await expect.poll(() => field.inputValue()).toBe('And again');
  await ruth.getByText('Replying to Joan').waitFor();
  await button(ruth, 'Amen!').click();
  await expect.poll(() => field.inputValue()).toBe('Amen!\nAnd again');
  await sendPicture(ruth);
  await ruth.getByText('Picture not sent').waitFor();
});

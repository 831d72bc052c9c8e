import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../tools/seed/people.ts';
import { type App, returnTo, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

const LONG = { timeout: 15_000 };

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

/** Ruth is the member, and Joan her friend. */
async function open(who: 'member' | 'friend'): Promise<Page> {
  const page = await app.phone(who, { screen: 'chat' });
  // Players without a place on the page are found again here.
  await page.evaluate(() => {
    const play = HTMLMediaElement.prototype.play;
    HTMLMediaElement.prototype.play = function (this: HTMLMediaElement) {
      (globalThis as { heard?: HTMLMediaElement }).heard = this;
      return play.call(this);
    };
  });
  await page.getByRole('tab', { name: /^Inbox/ }).click();
  await page.getByLabel('Add to my story').first().waitFor();
  return page;
}

/** Where the last player that was started stands, in seconds; null while it is silent. */
const heardAt = (page: Page) =>
  page.evaluate(() => {
    const { heard } = globalThis as { heard?: HTMLMediaElement };
    return heard && !heard.paused ? heard.currentTime : null;
  });

const pick = async (page: Page, tool: string, file: string) => {
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByRole('button', { name: tool, exact: true }).click(),
  ]);
  await chooser.setFiles(file);
};

const ruths = (sql: string) =>
  app.host.db.as(null, (tx) => tx.query(`${sql} where user_id = $1`, [idOf('ruth')]));

test('a story with music is shared, watched, answered, and gone after a day', async () => {
  await ruths('delete from stories');
  const ruth = await open('member');
  await ruth.getByLabel('Add to my story').first().click();
  await ruth.getByRole('button', { name: /^Share to my story/ }).click();
  await ruth.getByText('Write something or add a song first.').waitFor();

  const link = `https://songs.example/${'a'.repeat(40)}`;
  await ruth
    .getByLabel('Words of your story')
    .fill(['Sing with me. Psalm 150:6', link, ...Array(18).fill('Amen')].join('\n'));
  await pick(ruth, 'Music', 'supabase/seed/sounds/tune.ogg');
  await ruth.getByText('0:00 – 0:15 of 0:34').waitFor();
  const track = ruth.getByLabel('Beginning of the part');
  await track.hover({ position: { x: 20, y: 30 } });
  await ruth.mouse.down();
  const { x, y, width } = (await track.boundingBox())!;
  await ruth.mouse.move(x + width, y + 30, { steps: 4 });
  await ruth.mouse.up();
  await ruth.getByText('0:19 – 0:34 of 0:34').waitFor();
  await ruth.getByText('10 sec').click();
  await ruth.getByText('Use this part').click();
  await ruth.getByText('tune · 10s').waitFor();
  await expect.poll(() => heardAt(ruth), LONG).not.toBeNull();
  // Whoever looks at another app has nothing there to end it with.
  await ruth.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { configurable: true, value: 'hidden' });
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await expect.poll(() => heardAt(ruth)).toBeNull();
  await returnTo(ruth);
  await ruth.getByRole('button', { name: /^Share to my story/ }).click();
  await ruth.getByText('Added to your story ✨').waitFor();

  const joan = await open('friend');
  await joan.getByLabel("Ruth Nakitto's story").click();
  const viewer = joan.getByRole('dialog', { name: "Ruth Nakitto's story" });
  const words = (await viewer.getByText('Sing with me.').boundingBox())!;
  const song = (await viewer.getByText('tune').boundingBox())!;
  const answer = (await viewer.getByLabel('Reply to Ruth').boundingBox())!;
  expect(words.x).toBeGreaterThan(0);
  expect(words.y).toBeGreaterThan(song.y + song.height);
  expect(words.y + words.height).toBeLessThan(answer.y);
  await expect.poll(() => heardAt(joan), LONG).toBeGreaterThan(19);
  await viewer.getByLabel('Reply to Ruth').fill('With all my heart');
  await expect.poll(() => heardAt(joan)).toBeNull();
  await joan.keyboard.press('Enter');
  await viewer.getByText('Sent to Ruth · in your private chat').waitFor();
  await viewer.getByLabel('Close').click();

  await ruth.getByLabel('My story', { exact: true }).click();
  await ruth.getByText('Seen by…').click();
  await ruth.getByRole('dialog', { name: 'Seen by 1' }).getByText('Joan Kemigisha').waitFor();
  await ruth.keyboard.press('Escape');
  await ruth.getByRole('dialog', { name: "Ruth Nakitto's story" }).getByLabel('Close').click();
  await ruth.getByText('With all my heart').first().waitFor();

  await joan.context().close();
  await ruths(`update stories set created_at = created_at - interval '1 day'`);
  const later = await open('friend');
  await later.getByLabel(/^Harriet .*story$/).waitFor();
  expect(await later.getByLabel("Ruth Nakitto's story").count()).toBe(0);
});

test('an event of one member reaches the other, who writes to its author', async () => {
  const ruth = await open('member');
  await ruth.getByLabel('See all events').click();
  await ruth.getByRole('button', { name: 'New event' }).click();
  const form = ruth.getByRole('dialog', { name: 'New event' });
  await form.getByLabel('Name of the event').fill('Birthday thanksgiving');
  await form.getByText('Post event').click();
  await form.getByText('Choose a time.').waitFor();
  await form.getByRole('radio').nth(1).click();
  await form.getByText('7:30 PM').click();
  await form.getByText('Post event').click();
  await ruth.getByText('Posted. Your people have been told. 🎉').waitFor();
  await ruth.getByText('Tomorrow · 7:30 PM').waitFor();

  const joan = await open('friend');
  await joan.getByLabel(/^Birthday thanksgiving, Ruth Nakitto/).click();
  await joan.getByLabel('Message Ruth Nakitto').click();
  await joan.getByLabel('Message', { exact: true }).waitFor();

  await ruth.getByLabel('Remove Birthday thanksgiving').click();
  await ruth.getByText('Remove', { exact: true }).click();
  await expect.poll(() => ruth.getByText('Birthday thanksgiving').count(), LONG).toBe(0);
});

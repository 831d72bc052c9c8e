import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { type App, keptOn, startApp } from './app.ts';
import { keepNotices, tapNotice } from './notices.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' });
const chip = (page: Page, name: string) => page.getByRole('radio', { name, exact: true });

/** What the one player that shows is doing. */
const film = (page: Page) =>
  page
    .frameLocator('iframe')
    .locator('video')
    .evaluate((video: HTMLVideoElement) => ({
      at: video.currentTime,
      rate: video.playbackRate,
      says: (video.textTracks[0]?.activeCues?.[0] as VTTCue | undefined)?.text,
    }));

test('a teaching is found, watched over the whole screen, and goes on at the same second', async () => {
  const page = await app.phone('member', { screen: 'sermons' });
  await page.getByLabel('Search messages').fill('more SEAT');
  await button(page, /^Play (?!One more seat)/)
    .first()
    .waitFor({ state: 'detached' });
  await button(page, 'Play One more seat').click();
  await button(page, 'Full screen').click();
  const whole = page.getByRole('dialog', { name: 'One more seat' });
  await whole.getByRole('button', { name: 'Pause' }).waitFor();
  // As a phone that turns on its side.
  await page.setViewportSize({ width: 844, height: 390 });
  await whole.getByRole('button', { name: 'Turn captions on' }).click();
  await whole.getByRole('button', { name: 'Quality and speed' }).click();
  await whole.getByRole('radio', { name: '2x' }).click();
  await whole.getByRole('button', { name: 'Done' }).click();
  // A tap on the bar, a quarter of the way along it.
  const bar = whole.getByRole('slider', { name: 'Seek' });
  const { width, height } = (await bar.boundingBox())!;
  await bar.click({ position: { x: width / 4, y: height / 2 } });
  await expect.poll(async () => (await film(page)).says ?? '', { timeout: 8000 }).toMatch(/\w/);
  expect((await film(page)).rate).toBe(2);
  await whole.getByRole('button', { name: 'Pause' }).click();
  await whole.getByRole('button', { name: 'Play', exact: true }).waitFor();
  const { at } = await film(page);
  expect(at).toBeGreaterThan(20);
  await page.keyboard.press('Escape');
  await whole.waitFor({ state: 'detached' });
  await page.setViewportSize({ width: 390, height: 844 });
  await button(page, 'Hide controls').press('Enter');
  await button(page, 'Show controls').waitFor();
  // A keyboard that reaches a hidden button sees it.
  await button(page, 'Pause').focus();
  // Where the hidden button lies, a tap only brings it back.
  await button(page, 'Hide controls').press('Enter');
  await button(page, 'Show controls').waitFor();
  const picture = (await page.locator('iframe').boundingBox())!;
  await page.mouse.click(picture.x + picture.width / 2, picture.y + picture.height / 2);
  await button(page, 'Quality and speed').click();
  await button(page, 'Done').click();
  await button(page, 'Pause').click();
  await button(page, 'Play').waitFor();
  const end = (await film(page)).at;
  expect(end).toBeGreaterThan(at - 1);
  await button(page, 'Back to Teaching').click();
  expect(await page.getByLabel('Search messages').inputValue()).toBe('more SEAT');

  // Places are stored every five seconds, and only when they have moved by three.
  const stored = async () =>
    Object.values((await keptOn(page, 'resume-v1'))[0] as Record<string, { t: number }>).map(({ t }) =>
      Math.abs(t - end),
    );
  await expect.poll(async () => Math.min(...(await stored()))).toBeLessThan(3);
  await page.reload();
  await button(page, 'Teaching').click();
  await button(page, 'Play One more seat').click();
  const note = await page.getByText(/^Continuing from/).textContent();
  const [, minutes, seconds] = /(\d+):(\d+)/.exec(note!)!;
  expect(Math.abs(Number(minutes) * 60 + Number(seconds) - end)).toBeLessThan(3);
  expect((await film(page)).at).toBeGreaterThan(end - 3);
  await page.context().close();
});

test('a saved recording is heard without a network', async () => {
  const page = await app.phone('member', { screen: 'sermons', keeps: true });
  await chip(page, 'Audio').click();
  await button(page, 'Play When the lights go out').waitFor();
  // By key: the pen that lies over every screen may cover it.
  await button(page, 'Save to listen offline').nth(1).press('Enter');
  await button(page, 'Remove from this phone').waitFor();
  await page.evaluate(() => navigator.serviceWorker.ready);

  await page.context().setOffline(true);
  await page.reload();
  await button(page, 'Teaching').click({ timeout: 30_000 });
  await chip(page, 'Audio').click();
  await page.getByRole('switch', { name: 'Saved on this phone (1)' }).click();
  await button(page, 'Play When the lights go out').click();
  await button(page, 'Pause').waitFor();
  await page.getByText('0:02', { exact: true }).waitFor();
  await page.context().setOffline(false);
  await page.context().close();
});

test('members hear of a podcast that an administrator adds', async () => {
  const member = await app.phone('member', {
    screen: 'bible',
    prepare: async (context) => void (await context.addInitScript(keepNotices)),
  });
  await button(member, /Choose a book/).waitFor();
  const known = () => app.host.db.as(null, (tx) => tx.query('select from push_tokens'));
  await expect.poll(async () => (await known()).rows.length, { timeout: 15_000 }).toBeGreaterThan(0);

  const leader = await app.phone('leader', { screen: 'sermons' });
  await chip(leader, 'Podcast').click();
  await button(leader, 'Add a podcast episode').click();
  const choose = async (file: string) => {
    const [chooser] = await Promise.all([
      leader.waitForEvent('filechooser'),
      button(leader, /^Choose the audio file/).click(),
    ]);
    await chooser.setFiles(file);
  };
  const large = join(mkdtempSync(join(tmpdir(), 'teaching-')), 'large.mp3');
  onTestFinished(() => rmSync(dirname(large), { recursive: true }));
  writeFileSync(large, Buffer.alloc(52_428_801));
  await choose(large);
  await leader.getByText('This file is 50 MB. Files can be up to 50 MB.').waitFor();
  await choose('supabase/seed/sounds/hum.m4a');
  await leader.getByLabel('Title', { exact: true }).fill('A hum for the road');
  // What is being uploaded will be published: nothing says that it could be cancelled.
  const uploads = '**/storage/v1/object/teachings/**';
  let release = () => {};
  const held = new Promise<void>((done) => {
    release = done;
  });
  await leader.route(uploads, async (route) => {
    await held;
    await route.continue();
  });
  await button(leader, 'Add it').click();
  await button(leader, 'Uploading…').waitFor();
  expect(await button(leader, 'Cancel').isDisabled()).toBe(true);
  release();
  await button(leader, 'Play A hum for the road').waitFor();

  const { rows } = await app.host.db.as(null, (tx) =>
    tx.query(`select seconds from teachings where title = 'A hum for the road'`),
  );
  expect(rows).toEqual([{ seconds: 9 }]);

  await tapNotice(member, 'A hum for the road');
  await button(member, 'Play A hum for the road').click();
  await button(member, 'Pause').waitFor();
  await Promise.all([member, leader].map((page) => page.context().close()));
});

test('photographed notes and their cover don’t tell where they were photographed', async () => {
  const leader = await app.phone('leader', { screen: 'sermons' });
  await chip(leader, 'Books').click();
  await button(leader, 'Sermon notes').click();
  // The way back leads to the books.
  await button(leader, 'Add sermon notes').waitFor();
  await leader.goBack();
  await button(leader, 'Sermon notes').click();
  await button(leader, 'Add sermon notes').click();
  const choose = async (row: RegExp, name: string, buffer: Buffer) => {
    const [chooser] = await Promise.all([leader.waitForEvent('filechooser'), button(leader, row).click()]);
    await chooser.setFiles({ name, mimeType: 'image/jpeg', buffer });
  };
  const picture = readFileSync('supabase/seed/clips/choir.jpg');
  const place = Buffer.from('\xff\xe1\0\x19Exif\0\0+00.3136+032.5811', 'latin1');
  const photo = Buffer.concat([picture.subarray(0, 2), place, picture.subarray(2)]);
  for (const row of [/^Choose the notes/, /^Cover picture/]) await choose(row, 'On mercy.jpg', photo);
  await button(leader, 'Add it').click();
  await button(leader, 'Open On mercy').waitFor();
  const { rows } = await app.host.db.as(null, (tx) =>
    tx.query<{ path: string }>(
      `select unnest(array[file_path, cover_path]) as path from teachings where title = 'On mercy'`,
    ),
  );
  for (const { path } of rows) {
    const stored = await fetch(`${app.host.url}/storage/v1/object/public/teachings/${path}`);
    expect(stored.headers.get('content-type')).toBe('image/jpeg');
    expect(await stored.text()).not.toContain('+032.5811');
  }
  expect(rows.length).toBe(2);

  // One that this phone can't draw anew is published all the same.
  await button(leader, 'Add sermon notes').click();
  await choose(/^Choose the notes/, 'On patience.jpg', place);
  await button(leader, 'Add it').click();
  await button(leader, 'Open On patience').waitFor();
  await leader.context().close();
});

test('the built-in book is read aloud, follows a tap, and opens where it was left without a network', async () => {
  const page = await app.phone('member', { screen: 'sermons', keeps: true });
  await chip(page, 'Books').click();
  await button(page, 'Read Born at Night').click();
  await button(page, 'Listen to the book').click();
  const reader = page.getByRole('dialog', { name: 'Born at Night' });
  const voice = reader.getByRole('toolbar', { name: 'Narration' });
  await voice.getByRole('button', { name: 'Pause' }).waitFor();
  const later = reader.getByText('This whole book is about that question.');
  await later.click();
  // Where the recording of the introduction speaks that paragraph.
  await expect
    .poll(async () => Number(/0:(\d+) \//.exec((await voice.textContent())!)?.[1]))
    .toBeGreaterThan(30);
  // Closed while the voice reads on behind the cover, the book opens at the paragraph it had come to.
  await page.keyboard.press('Escape');
  await expect.poll(() => keptOn(page, 'book_')).toMatchObject([{ ch: 1, block: 4 }]);
  await page.keyboard.press('Escape');
  await button(page, 'Read Born at Night').click();
  await button(page, 'Continue reading').click();
  const next = reader.getByText('Perhaps you have never been in a church', { exact: false });
  await expect.poll(async () => Math.round((await next.boundingBox())!.y / 20)).toBe(8);
  await button(page, 'Listen').click();
  await voice.getByRole('button', { name: 'Stop listening' }).click();

  await reader.getByRole('button', { name: 'Next chapter' }).last().click();
  const line = reader.getByText('So he held his phone over her shoulder', { exact: false });
  await line.evaluate((it) => it.scrollIntoView({ block: 'center' }));
  const { y } = (await line.boundingBox())!;
  // The place is stored when the page has come to rest.
  const place = async () => (await keptOn(page, 'book_'))[0] as { ch: number; y: number };
  await expect.poll(async () => (await place()).ch === 2 && (await place()).y).toBeGreaterThan(0);
  await page.evaluate(() => navigator.serviceWorker.ready);
  await page.context().setOffline(true);
  await page.reload();
  await button(page, 'Teaching').click({ timeout: 30_000 });
  await chip(page, 'Books').click();
  await button(page, 'Read Born at Night').click();
  await button(page, 'Continue reading').click();
  await expect.poll(async () => Math.abs((await line.boundingBox())!.y - y)).toBeLessThan(4);
  // On a phone that was turned since, what was read is at another height.
  const before = (await place()).y;
  await line.evaluate((it) => {
    it.scrollIntoView({ block: 'start' });
    for (let at = it.parentElement; at; at = at.parentElement) at.scrollBy(0, -130);
  });
  await expect.poll(async () => (await place()).y).toBeGreaterThan(before);
  await page.keyboard.press('Escape');
  await page.setViewportSize({ width: 844, height: 390 });
  await button(page, 'Continue reading').click();
  await expect.poll(async () => Math.round((await line.boundingBox())!.y / 20)).toBe(8);
  await page.setViewportSize({ width: 390, height: 844 });
  await page.keyboard.press('Escape');
  await button(page, 'Listen to the book').click();
  await reader.getByRole('alert').getByText('needs the internet').waitFor();
  await page.context().setOffline(false);
  await page.context().close();
});

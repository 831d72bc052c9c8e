import read from 'jsqr';
import type { Locator, Page, Route } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { addDays, dayKey } from '../src/core/format.ts';
import { idOf } from '../tools/seed/people.ts';
import { SIGN_INS } from '../tools/seed.ts';
import { type App, atRest, keptOn, returnTo, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
let leader: Page;
let member: Page;

forEveryTry(async () => {
  app = await startApp();
  return app;
});
beforeEach(async () => {
  if (leader && !leader.isClosed()) return;
  [leader, member] = await Promise.all([
    app.phone('leader', { screen: 'more', stays: true }),
    app.phone('member', { screen: 'more', stays: true }),
  ]);
  await member.context().grantPermissions(['notifications']);
});

/** Opens a page of the More hub, from the hub or from another of its pages. */
async function open(page: Page, title: string): Promise<void> {
  const back = page.getByRole('button', { name: /^‹/ });
  const row = page.getByRole('button', { name: new RegExp(`^${title}`) }).first();
  await row.or(back).first().waitFor();
  if (await back.isVisible()) await back.click();
  await row.click();
  await page.getByRole('heading', { name: title }).first().waitFor();
}

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
/** From Home through the prayer room, which leads there also without a network. */
async function openWall(page: Page, offline = false): Promise<void> {
  await button(page, 'Prayer wall').click();
  if (offline) await button(page, 'Open the list').click();
  else await page.frameLocator('iframe').getByRole('button', { name: 'List view' }).click();
}

/** The smallest part of the page that holds both. */
const around = (page: Page, text: string, other: Locator) =>
  page
    .locator('div')
    .filter({ has: page.getByText(text, { exact: true }) })
    .filter({ has: other })
    .last();

/** Something to wait for, and what brings it about. */
function moment(): [came: Promise<void>, come: () => void] {
  let come = () => {};
  const came = new Promise<void>((done) => {
    come = done;
  });
  return [came, come];
}

/** What a phone's camera finds in a picture on the screen. */
async function scan(page: Page, label: string): Promise<string | undefined> {
  const picture = await page.getByRole('img', { name: label }).screenshot();
  const { width, pixels } = await page.evaluate(async (png) => {
    const bytes = Uint8Array.from(atob(png), (letter) => letter.charCodeAt(0));
    const bitmap = await createImageBitmap(new Blob([bytes]));
    const context = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!;
    context.drawImage(bitmap, 0, 0);
    const { data } = context.getImageData(0, 0, bitmap.width, bitmap.height);
    let text = '';
    for (let at = 0; at < data.length; at += 4) text += data[at]! > 127 ? '1' : '0';
    return { width: bitmap.width, pixels: text };
  }, picture.toString('base64'));
  const colours = Uint8ClampedArray.from([...pixels].flatMap((bit) => Array(4).fill(bit === '1' ? 255 : 0)));
  return read(colours, width, pixels.length / width)?.data;
}

/** How many reminders the phone keeps under a name. */
const plannedFor = async (page: Page, name: string) =>
  Object.keys((await keptOn(page, name))[0] ?? {}).length;

test('what members do in the life of the church reaches its leaders', async () => {
  await open(leader, 'Events');
  await button(leader, '+ Add a gathering').click();
  await leader.getByLabel('Name', { exact: true }).fill('Lantern walk');
  await leader.getByLabel('Date').fill(addDays(dayKey(), 3));
  await leader.getByLabel('Place').fill('The lake');
  const [saving, save] = moment();
  await leader.route(/\/rest\/v1\/events/, (route) => saving.then(() => route.continue()));
  await button(leader, 'Save gathering').click();
  // It is published all the same: nothing says otherwise.
  await expect.poll(() => button(leader, 'Cancel').isDisabled()).toBe(true);
  save();
  const told = leader.getByText('Saved. It is now showing on everyone’s phone.');
  await told.waitFor();
  // It says nothing of the next one.
  await button(leader, '+ Add a gathering').click();
  await told.waitFor({ state: 'detached' });
  await open(member, 'Events');
  await member.getByText('Lantern walk').waitFor();
  const remind = button(member, 'Remind me');
  await around(member, 'Lantern walk', remind).locator(remind).click();
  await member.getByText('We’ll remind you an hour before.').waitFor();

  await open(leader, 'Leaders’ panel');
  await member.goto((await scan(leader, 'Check-in QR code'))!);
  await member.getByText('Welcome, Ruth!').waitFor();

  await button(member, /^‹ Back/).click();
  await openWall(member);
  await button(member, /I prayed/)
    .first()
    .click();
  await member.getByLabel('Prayer request').fill('For a lamp that lasts three hours');
  await button(member, 'Post on the Prayer wall').click();
  await button(member, 'Mark answered').first().click();
  await member.getByLabel('Testimony').fill('It burned for four.');
  await button(member, 'Mark as answered').click();
  await member.getByRole('tab', { name: /Answered/ }).click();
  await member.getByText('It burned for four.').waitFor();

  await button(member, /^‹ Back/).click();
  await button(member, 'Open menu').click();
  await open(member, 'Orvane Communities');
  await button(member, 'All communities').click();
  await button(member, /^Sunbird/).click();
  await button(member, 'Join this community').click();
  await member.getByLabel('Message to your group').fill('I bring the lamp');
  await button(member, 'Post').click();
  await member.getByText('I bring the lamp').waitFor();

  await open(member, 'Serving & ministries');
  await button(member, 'Can’t make it').first().click();
  await member.getByText('You asked for a swap.').waitFor();

  await open(member, 'Report a problem');
  await member.getByRole('radio', { name: 'Stories' }).click();
  await member.getByLabel('What went wrong').fill('The lamp is upside down');
  const [chooser] = await Promise.all([
    member.waitForEvent('filechooser'),
    button(member, 'Add a screenshot').click(),
  ]);
  await chooser.setFiles('supabase/seed/avatars/9.jpg');
  await member.getByRole('img', { name: 'Your screenshot' }).waitFor();
  await button(member, 'Send report').click();
  await member.getByText('Looking into it').waitFor();

  await open(leader, 'Leaders’ panel');
  await around(leader, 'Checked in today', leader.getByText('1', { exact: true })).waitFor();
  await leader.getByText('The lamp is upside down').waitFor();
  await button(leader, 'Open the screenshot').click();
  await button(leader, 'Close the screenshot').click();
  await leader.getByText(/^Worship Team\s· Sunday/).waitFor();

  // A gathering that was called off must not ring, whatever page the member is on.
  expect(await plannedFor(member, 'event-reminders-v1')).toBe(1);
  await open(leader, 'Events');
  const remove = button(leader, 'Remove');
  await around(leader, 'Lantern walk', remove).locator(remove).click();
  await expect.poll(() => plannedFor(member, 'event-reminders-v1')).toBe(0);
});

test('who comes second hears of it, with all their words', async () => {
  const author = idOf('ruth');
  await app.host.db.as(null, async (tx) => {
    await tx.query(`insert into problem_reports (user_id, body) values ($1, 'The bell is silent')`, [author]);
    await tx.query(`insert into prayer_wall (author, body) values ($1, 'For a quiet night')`, [author]);
  });
  const other = await app.phone('administrator', { screen: 'more' });
  const fix = (page: Page) =>
    around(page, 'The bell is silent', button(page, 'Mark fixed')).getByRole('button', {
      name: 'Mark fixed',
    });
  for (const page of [leader, other]) {
    await open(page, 'Leaders’ panel');
    await fix(page).click();
  }
  const reply = 'Short reply';
  await leader.getByLabel(reply).fill('Turn the sound on.');
  await fix(leader).click();
  await leader.getByLabel(reply).waitFor({ state: 'detached' });
  await other.getByLabel(reply).fill('It rings again.');
  await fix(other).click();
  await other.getByText('Another leader has marked this as fixed meanwhile.').waitFor();
  expect(await other.getByLabel(reply).inputValue()).toBe('It rings again.');

  const ruth = await app.phone('member');
  await openWall(ruth);
  await ruth.getByText('For a quiet night').waitFor();
  await button(ruth, 'Mark answered').first().click();
  await ruth.getByLabel('Testimony').fill('I slept.');
  await app.host.db.as(null, (tx) => tx.query(`delete from prayer_wall where body = 'For a quiet night'`));
  await button(ruth, 'Mark as answered').click();
  await ruth.getByText(/^This request was taken off the wall meanwhile/).waitFor();
  expect(await ruth.getByLabel('Testimony').inputValue()).toBe('I slept.');

  // Without a network only those that are known to be answered stand among them.
  await ruth.route(/\/prayer_wall_list/, (route) => route.abort());
  await ruth.getByRole('tab', { name: /Answered/ }).click();
  await ruth
    .getByText(/^No internet connection/)
    .first()
    .waitFor();
  expect(await ruth.getByText('For a quiet night').count()).toBe(0);
  expect(await ruth.getByText('ANSWERED', { exact: true }).count()).toBeGreaterThan(0);
});

test('without a network nothing is lost: not a reminder, not a word', async () => {
  const reminders = () => plannedFor(member, 'serve-reminders-v1');
  const message = member.getByLabel('Message to your group');
  await app.host.db.run(`
    insert into community_members (user_id, community_id)
    select '${idOf('ruth')}', id from orvane_communities limit 1 on conflict do nothing`);
  await open(member, 'Orvane Communities');
  await message.waitFor();
  await open(member, 'Serving & ministries');
  await expect.poll(reminders).toBeGreaterThan(0);
  const before = await reminders();
  await member.route(/\/rest\/v1\//, (route) => route.abort());
  await open(member, 'Serving & ministries');
  await member
    .getByText(/^No internet connection/)
    .first()
    .waitFor();
  expect(await reminders()).toBe(before);

  await open(member, 'Orvane Communities');
  const [failing, fail] = moment();
  await member.route(/\/community_board(\?|$)/, (route) => failing.then(() => route.abort()));
  await message.fill('Is anybody there?');
  await button(member, 'Post').click();
  await message.fill('I bring the lamp.');
  fail();
  await member
    .getByText(/^No internet connection/)
    .first()
    .waitFor();
  expect(await message.inputValue()).toBe('Is anybody there?\nI bring the lamp.');

  // Whoever leaves while a prayer is being sent hears that it failed, and finds it as it was.
  const prayer = member.getByLabel('Prayer request');
  const nameless = member.getByRole('checkbox', { name: 'Post without my name' });
  await button(member, 'Home').click();
  await openWall(member, true);
  await prayer.fill('For my exam');
  await nameless.click();
  const [left, leave] = moment();
  const lose = (route: Route) => left.then(() => route.fetch()).then(() => route.abort());
  await member.route(/\/prayer_wall(\?|$)/, lose);
  await button(member, 'Post on the Prayer wall').click();
  await button(member, 'Home').click();
  leave();
  await member.getByText(/^That didn’t go through/).waitFor();
  await openWall(member, true);
  expect(await prayer.inputValue()).toBe('For my exam');
  expect(await nameless.isChecked()).toBe(true);

  // It was stored all the same, and gives way to what is posted in its place.
  await member.unrouteAll();
  await nameless.click();
  await button(member, 'Post on the Prayer wall').click();
  await member.getByText(/^Posted/).waitFor();
  await expect.poll(() => member.getByText('For my exam', { exact: true }).count()).toBe(1);
});

test('somebody who signs in to check in is checked in, and every scan is sent', async () => {
  const guest = await app.phone('guest', {
    screen: 'more',
    prepare: (context) => context.clock.install(),
  });
  await guest.goto(`${app.host.url}/?open=checkin`);
  await guest.getByRole('link', { name: /^Not now/ }).click();
  await guest.getByText('Sign in to check in to the service.').waitFor();
  // What a guest is sending is not for who signs in meanwhile.
  const toRequest = async () => {
    await button(guest, 'Home').last().click();
    await button(guest, 'Open menu').click();
    await open(guest, 'Private prayer request');
  };
  const [signedIn, send] = moment();
  await guest.route(/\/private_prayers(\?|$)/, (route) => signedIn.then(() => route.continue()));
  await toRequest();
  await guest.getByLabel('Prayer request').fill('He has left me');
  await button(guest, 'Send to the pastors').click();
  const scan = async () => {
    await guest.evaluate("location.hash = ''");
    await guest.evaluate("location.hash = 'open=checkin'");
  };
  await scan();
  await button(guest, 'Sign in').click();
  const { email, password } = SIGN_INS.find(({ who }) => who === 'leader')!;
  await guest.getByLabel('Email').fill(email);
  await guest.getByLabel('Password', { exact: true }).fill(password);
  await button(guest, 'Sign in').last().click();
  await guest.getByText('Welcome, Samuel!').waitFor();

  // The phone went into a pocket, and the page still stands at the next scan.
  await scan();
  await guest.getByText('You’re already in, Samuel!').waitFor();

  // A week later it still stands there. Nobody is at church for that.
  await guest.clock.setSystemTime(Date.now() + 7 * 86_400_000);
  await returnTo(guest);
  await guest.getByText('Are you here for today’s service?').waitFor();

  const answer = guest.waitForResponse(/\/private_prayers(\?|$)/);
  send();
  await answer;
  await toRequest();
  expect(await atRest(() => guest.locator('body').innerText())).not.toContain('He has left me');
  expect(await guest.getByLabel('Prayer request').inputValue()).toBe('');
});

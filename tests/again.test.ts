import type { Page, Request } from 'playwright-core';
import { expect, test } from 'vitest';
import { type App, keptOn, startApp, type Who } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  await app.host.db.run(`
    delete from push_tokens;
    insert into push_tokens (token, platform, user_id) select id::text, 'android', id from profiles`);
  return app;
});

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();

/** The backend does what requests with these words ask, and no answer comes until the network is mended. */
async function loseAnswers(page: Page, words: string): Promise<() => void> {
  let lost = true;
  await page.route(BACKEND, async (route) => {
    if (!lost || !route.request().postData()?.includes(words)) return route.fallback();
    await route.fetch();
    await route.abort();
  });
  return () => {
    lost = false;
  };
}
const BACKEND = /\/(rest|functions)\/v1\//;

/** What the app has asked of the server functions, and not yet heard. */
function openRequests(page: Page): ReadonlySet<Request> {
  const open = new Set<Request>();
  page.on('request', (request) => void (request.url().includes('/functions/v1/') && open.add(request)));
  for (const end of ['requestfinished', 'requestfailed'] as const)
    page.on(end as 'requestfinished', (request) => void open.delete(request));
  return open;
}

const count = async (rows: string): Promise<number> => {
  const found = await app.host.db.as(null, (tx) => tx.query(`select from ${rows}`));
  return found.rows.length;
};

interface Case {
  what: string;
  who: Who;
  screen: string;
  /** Up to the button that sends it. */
  write(page: Page): Promise<void>;
  /** A part of the request that stores it. */
  words: string;
  button: string;
  /** What the member reads at last. */
  sent: RegExp;
  rows: string;
  /** The type of the notice about it, if others hear of it. */
  told?: string;
}

const CASES: Case[] = [
  {
    what: 'a prayer',
    who: 'member',
    screen: 'more',
    async write(page) {
      await press(page, /^Private prayer request/);
      await page.getByLabel('Prayer request', { exact: true }).fill('For my brother’s exam');
    },
    words: 'exam',
    button: 'Send to the pastors',
    sent: /^Sent\. Your request/,
    rows: `private_prayers where body like '%exam'`,
    told: 'private-prayer',
  },
  {
    what: 'a gift',
    who: 'member',
    screen: 'give',
    write: (page) => page.getByRole('textbox', { name: 'Amount' }).fill('12345'),
    words: '12345',
    button: 'Give UGX 12,345',
    sent: /^Secured by/,
    rows: 'gifts where amount = 12345',
  },
  {
    what: 'a meeting',
    who: 'administrator',
    screen: 'meet',
    async write(page) {
      await page.getByRole('tab', { name: /Schedule/ }).click();
      await page.getByLabel('Meeting name').fill('Ushers');
      await page.getByRole('radio').nth(1).click();
    },
    words: 'Ushers',
    button: 'Schedule & invite',
    sent: /^Ushers$/,
    rows: `meetings where title = 'Ushers'`,
    told: 'meeting',
  },
  {
    what: 'a report',
    who: 'leader',
    screen: 'more',
    async write(page) {
      await press(page, /^Rivaderir Evavar/);
      await press(page, 'Submit a report');
      await press(page, /^Orvane Communities/);
      await press(page, /Kikoni Community/);
      await page.getByRole('radio', { name: 'Discipleship session' }).click();
      await page.getByLabel('Meeting location').fill('Room 9');
      await page.getByRole('tab', { name: /Attendance$/ }).click();
      await page.getByLabel('Total attendance', { exact: true }).fill('4');
      await page.getByRole('tab', { name: /Review & send$/ }).click();
    },
    words: 'Room 9',
    button: 'Send for approval',
    sent: /^Report submitted successfully/,
    rows: `sc_reports where data->>'location' = 'Room 9'`,
    told: 'sc',
  },
];

test.each(CASES)('$what whose answer was lost stands there once, and is told once', async (each) => {
  const { db } = app.host;
  await db.run('delete from push_deliveries');
  const page = await app.phone(each.who, { screen: each.screen });
  const asked = openRequests(page);
  await each.write(page);
  const mend = await loseAnswers(page, each.words);
  // The request for the notice has a hard time, too: it is lost on its way, and then its answer is.
  let asks = 0;
  await page.route('**/functions/v1/push', async (route) => {
    asks++;
    if (asks === 2) await route.fetch();
    return asks > 2 ? route.fallback() : route.abort();
  });
  const send = page.getByRole('button', { name: each.button, exact: true });
  await send.click();
  await page.getByText(/[Cc]heck your (data|internet)/).waitFor();
  expect(await count(each.rows)).toBe(1);
  mend();
  await send.click();
  await page.getByText(each.sent).first().waitFor();
  expect(await count(each.rows)).toBe(1);
  if (!each.told) return;
  const about = `push_deliveries where data->>'type' = '${each.told}'`;
  const state = async () => [(await count(about)) > 0, asked.size, await count('private.push_parts')];
  await expect.poll(state).toEqual([true, 0, 0]);
  expect(await count(`${about} group by token having count(*) > 1`)).toBe(0);
});

test('voice comments that wait for their turn are still there after the app was closed', async () => {
  const page = await app.phone('friend', { screen: 'more' });
  const open = async () => {
    await page.getByText('Didaru Zodevod (videos)').click();
    await page.getByRole('feed').getByLabel('Comments').first().click();
  };
  await open();
  await page.route(/storage\/v1\/object\/voice-notes/, () => {});
  for (const count of [1, 2]) {
    await press(page, 'Record a voice comment');
    await page.getByText('0:01').waitFor();
    await press(page, 'Send voice comment');
    await expect.poll(async () => (await keptOn(page, 'unsent-files')).flat()).toHaveLength(count);
  }
  await page.reload();
  await press(page, 'Open menu');
  await open();
  await page.getByText('2 files not sent').waitFor();
});

test('a voice comment that was not sent waits below its video, and stands there once', async () => {
  const page = await app.phone('member', { screen: 'community' });
  const open = () => page.getByRole('feed').getByLabel('Comments').first().click();
  await open();
  await press(page, 'Record a voice comment');
  await page.getByText('0:01').waitFor();
  const failed = page.getByText('Could not send the voice comment.');
  await page.context().setOffline(true);
  await press(page, 'Send voice comment');
  await failed.waitFor();
  await page.context().setOffline(false);
  await press(page, 'Close');
  await open();
  const mend = await loseAnswers(page, 'Voice comment');
  await press(page, 'Send again');
  await failed.waitFor();
  mend();
  await press(page, 'Send again');
  await expect.poll(async () => (await keptOn(page, 'unsent-files')).flat()).toEqual([]);
  expect(await count(`post_comments where kind = 'voice'`)).toBe(1);
});

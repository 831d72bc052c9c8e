import { readFileSync } from 'node:fs';
import { setTimeout as pause } from 'node:timers/promises';
import type { Locator, Page, Route } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import { idOf } from '../tools/seed/people.ts';
import { type App, atRest, finger, keptOn, returnTo, type Spot, startApp, type View } from './app.ts';
import { keepNotices, layAside, tapNotice } from './notices.ts';
import { forEveryTry } from './tries.ts';

const LONG = { timeout: 30_000 };

let app: App;
/** Ruth and Joan, friends in the demonstration church, in their conversation. */
let ruth: Page;
let joan: Page;

const INSERT = /\/rest\/v1\/direct_messages/;
const CATCH_UP = /\/direct_messages\?select=id%2C/;

forEveryTry(async () => {
  app = await startApp();
  return app;
});
beforeEach(async () => {
  if (ruth && !ruth.isClosed()) return;
  [ruth, joan] = await Promise.all([
    open('member', 'Joan Kemigisha', { stays: true }),
    open('friend', 'Ruth Nakitto', { stays: true }),
  ]);
});

const row = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}[.,]`) });

async function open(who: 'member' | 'friend', partner: string, view: View = {}): Promise<Page> {
  const page = await app.phone(who, { screen: 'chat', ...view });
  await page.getByRole('tab', { name: /^Inbox/ }).click();
  await row(page, partner).click();
  await page.getByLabel('Message', { exact: true }).waitFor();
  return page;
}

async function write(page: Page, text: string): Promise<void> {
  await page.getByLabel('Message', { exact: true }).fill(text);
  await page.getByLabel('Send message', { exact: true }).click();
}

/** Types on until the other phone says so: one that has just come in heard nothing of the first letters. */
async function typeUntil(page: Page, said: Locator): Promise<void> {
  const type = async () => {
    await page.getByLabel('Message', { exact: true }).pressSequentially('a');
    return said.isVisible();
  };
  await expect.poll(type, LONG).toBe(true);
}

const bubble = (page: Page, text: string | RegExp) => page.getByRole('group').filter({ hasText: text });

/** The list stands upside down: its first message is the last one said. */
const newest = (page: Page) => page.getByRole('group').first();

async function hold(page: Page, text: string): Promise<void> {
  await page
    .getByText(text)
    .last()
    .hover({ position: { x: 12, y: 8 } });
  await page.mouse.down();
  await page.getByLabel('Done', { exact: true }).waitFor();
  await page.mouse.up();
}

type Picked = { name: string; mimeType: string; buffer: Buffer };

async function pick(page: Page, kind: string, file: Picked | Picked[]) {
  await page.getByLabel('Attach a file').click();
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    // As some people tap everything.
    page.getByLabel(`Send ${kind}`).dblclick(),
  ]);
  await chooser.setFiles(file);
}

/** What the two have said since, as a phone shows it. */
const said = (page: Page, words: RegExp) =>
  page.getByText(words).evaluateAll((all) =>
    all
      .map((one) => ({ text: one.textContent, y: one.getBoundingClientRect().y }))
      .sort((a, b) => a.y - b.y)
      .map(({ text }) => text),
  );

test('all that one sends reaches the other live, with ticks, typing and presence', async () => {
  // Without catching up, only the live rows can bring anything.
  await joan.route(CATCH_UP, (route) => route.abort());
  await joan.getByText('online', { exact: true }).waitFor();

  await typeUntil(ruth, joan.getByText('typing', { exact: true }));
  // Screen readers pass by what a list gets.
  const told = joan.locator('[aria-live]').getByLabel('Ruth Nakitto: Are you awake?').waitFor();
  await write(ruth, 'Are you awake?');
  await joan.getByText('Are you awake?').waitFor();
  await told;
  await bubble(ruth, 'Are you awake?').getByLabel('Read').waitFor();

  await hold(joan, 'Are you awake?');
  await joan.getByLabel(/Wow/).click();
  await ruth.getByLabel('😮 1').waitFor();
  await hold(joan, 'Are you awake?');
  await joan.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  await joan.getByLabel('Reply', { exact: true }).click();
  await write(joan, 'Who sleeps on a Friday?');
  await bubble(ruth, /Are you awake\?.*Who sleeps on a Friday\?/s).waitFor();

  await ruth.getByLabel('Stickers').click();
  await ruth.getByLabel('Sticker: Praying for you').click();
  await newest(joan).getByLabel('Sticker: Praying for you').waitFor();

  await pick(ruth, 'gallery', { name: 'dot.png', mimeType: 'image/png', buffer: DOT });
  await newest(joan).getByLabel('Open picture').waitFor();
  await pick(ruth, 'video', {
    name: 'meal.mp4',
    mimeType: 'video/mp4',
    buffer: readFileSync('supabase/seed/clips/meal.mp4'),
  });
  await newest(joan).getByLabel('Play video').waitFor();
  await pick(ruth, 'document', {
    name: 'Rota 12.05.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF-1.4'),
  });
  await joan.getByText('Rota 12.05.pdf').click();
  const [saved] = await Promise.all([joan.waitForEvent('download'), joan.getByLabel('Download').click()]);
  expect(saved.suggestedFilename()).toBe('Rota 12.05.pdf');
  await joan.getByRole('dialog').getByLabel('Close').click();

  await ruth.getByLabel('Record a voice note').click();
  await ruth.getByText('0:01').waitFor();
  await ruth.getByLabel('Send voice note').click();
  await joan.route('**/voice-notes/**', (route) => route.abort(), { times: 1 });
  const lost = joan.waitForEvent('requestfailed');
  await newest(joan).getByLabel('Play voice note').click();
  await lost;
  await newest(joan).getByLabel('Play', { exact: true }).click();
  await newest(joan).getByLabel('Pause').waitFor();

  await ruth.getByLabel('Attach a file').click();
  await ruth.getByLabel('Send location').click();
  await ruth.getByText(/^Accurate to/).waitFor();
  await ruth.getByText('Send your current location').click();
  await newest(joan).getByText('Location', { exact: true }).waitFor();

  // The browser forgets a pretended place when the map closes.
  await ruth.context().setGeolocation({ latitude: 0.3321, longitude: 32.5705 });
  await ruth.getByLabel('Attach a file').click();
  await ruth.getByLabel('Send location').click();
  await ruth.getByText(/^Accurate to/).waitFor();
  await ruth.getByText('Share live location').click();
  await ruth.getByLabel('Start sharing').click();
  await newest(joan)
    .getByText(/^Live until/)
    .waitFor();
  await ruth.getByText('Stop', { exact: true }).click();
  await newest(joan).getByText('Live location ended').waitFor();

  // All these have pushed the first message on, and its quote still leads to it.
  const quote = bubble(joan, 'Who sleeps on a Friday?').getByText('Are you awake?');
  const asked = bubble(joan, /^Are you awake\?/);
  await quote.click();
  const middle = async () => {
    const { y, height } = (await asked.boundingBox())!;
    const list = (await joan.getByRole('main').boundingBox())!;
    return Math.abs(y + height / 2 - (list.y + list.height / 2));
  };
  await expect.poll(() => atRest(middle)).toBeLessThan(40);
  // What she writes herself comes into sight, wherever she reads.
  await write(joan, 'Then sleep well');
  await joan.getByLabel('Go to the newest message').waitFor({ state: 'detached' });
  await quote.click();
  await joan.getByLabel('Go to the newest message').click();
  await joan.unroute(CATCH_UP);
});

test('a phone that slept hears live again within seconds, though nobody told it that its connection was lost, and shows what it missed', async () => {
  /** Those that stand: a phone that returns while it still connects has no connection to lose. */
  const lines = new Set<{ lost: boolean }>();
  const page = await open('member', 'Joan Kemigisha', {
    prepare: (context) =>
      context.routeWebSocket(/realtime/, (phone) => {
        const line = { lost: false };
        const backend = phone.connectToServer();
        phone.onMessage((said) => line.lost || backend.send(said));
        backend.onMessage((said) => {
          if (line.lost) return;
          lines.add(line);
          phone.send(said);
        });
      }),
  });
  await write(joan, 'Did you sleep?');
  await page.getByText('Did you sleep?').waitFor();
  expect(lines.size).toBe(1);
  for (const line of lines) line.lost = true;
  await hold(joan, 'Did you sleep?');
  await joan.getByLabel(/🔥/).click();
  await ruth.getByLabel('🔥 1').waitFor();
  await returnTo(page);
  await page.getByLabel('🔥 1').waitFor();
  await expect.poll(() => lines.size, { timeout: 20_000 }).toBe(2);
  await page.context().close();
});

test('a keyboard alone answers a message, and is never left without a place', async () => {
  const focused = () => ruth.evaluate(() => document.activeElement?.tagName);
  const message = ruth.getByRole('group').first();
  await message.focus();
  await ruth.keyboard.press('Shift+F10');
  await ruth.getByRole('dialog', { name: 'React' }).waitFor();
  await ruth.keyboard.press('Escape');
  await expect.poll(() => message.evaluate((it) => it === document.activeElement)).toBe(true);
  await ruth.keyboard.press('Escape');

  await ruth.getByRole('button', { name: 'Back to messages' }).press('Enter');
  await expect.poll(focused).toBe('MAIN');
  await ruth.keyboard.press('Tab');
  await row(ruth, 'Joan Kemigisha').press('Enter');
  await ruth.getByLabel('Message', { exact: true }).waitFor();
  await expect.poll(focused).toBe('MAIN');
});

test('what is written without a network arrives once and in order', async () => {
  await ruth.context().setOffline(true);
  for (const text of ['Offline one', 'Offline two', 'Offline three']) await write(ruth, text);
  await expect.poll(() => ruth.getByLabel(/^Waiting/).count(), LONG).toBe(3);
  await write(joan, 'Offline, you?');
  await ruth.context().setOffline(false);

  const all = ['Offline, you?', 'Offline one', 'Offline two', 'Offline three'];
  for (const page of [joan, ruth]) {
    await expect.poll(() => said(page, /^Offline/), LONG).toEqual(all);
  }
  await expect.poll(() => ruth.getByLabel(/^Waiting/).count(), LONG).toBe(0);

  // What is written during a search shows at once.
  await ruth.context().setOffline(true);
  await ruth.getByLabel('Chat options').click();
  await ruth.getByText('Search', { exact: true }).click();
  await ruth.getByPlaceholder('Search this chat').fill('Offline');
  await write(ruth, 'Left in a lift');
  await bubble(ruth, 'Left in a lift').waitFor();
  // What went out once its conversation was closed is there, too, when that is opened without a network.
  await ruth.getByRole('button', { name: 'Back to messages' }).click();
  await ruth.context().setOffline(false);
  await row(ruth, 'Joan Kemigisha').getByText('Left in a lift').waitFor();
  await ruth.context().setOffline(true);
  await row(ruth, 'Joan Kemigisha').click();
  await bubble(ruth, 'Left in a lift').waitFor();
  await ruth.context().setOffline(false);
});

test('pictures on their way and half a sentence are still there after the app was closed', async () => {
  await ruth.route(/storage\/v1\/object\/chat-media/, () => {});
  const dot = { name: 'dot.png', mimeType: 'image/png', buffer: DOT };
  await pick(ruth, 'gallery', [dot, dot]);
  await ruth.getByText('Sending 1 of 2…').waitFor();
  // Words don't wait for them.
  await write(ruth, 'A picture comes');
  await joan.getByText('A picture comes').last().waitFor();
  await ruth.getByText('Sending 1 of 2…').waitFor();
  await ruth.getByLabel('Message', { exact: true }).fill('Do you see');
  await expect
    .poll(async () => JSON.stringify(await keptOn(ruth, 'unsent-words-v1')))
    .toContain('Do you see');
  await ruth.reload();
  await ruth.unroute(/storage\/v1\/object\/chat-media/);
  await ruth.getByRole('button', { name: /^Chat/ }).click();
  await ruth.getByRole('tab', { name: /^Inbox/ }).click();
  await row(ruth, 'Joan Kemigisha').click();
  await ruth.getByText('2 files not sent').waitFor();
  await expect.poll(() => ruth.getByLabel('Message', { exact: true }).inputValue()).toBe('Do you see');
  await ruth.getByText('Send again').click();
  await expect.poll(async () => (await keptOn(ruth, 'unsent-files')).flat(), LONG).toEqual([]);
  await newest(joan).getByLabel('Open picture').waitFor(LONG);
});

test('a picture that arrived while the app was being closed is there once, and not offered again', async () => {
  const pictures = async () => {
    const stored = await app.host.db.as(null, (tx) =>
      tx.query(`select from direct_messages where kind = 'image'`),
    );
    return stored.rows.length;
  };
  const before = await pictures();
  let closed = false;
  const arrive = async (route: Route) => {
    if (closed || route.request().method() !== 'POST') return route.fallback();
    await route.fetch();
  };
  await ruth.route(INSERT, arrive);
  await ruth.getByLabel('Message', { exact: true }).fill('');
  await pick(ruth, 'gallery', { name: 'dot.png', mimeType: 'image/png', buffer: DOT });
  await expect.poll(pictures, LONG).toBe(before + 1);
  // Without the route the first try would go on, and be taken for the one after the start.
  closed = true;
  const again = ruth.waitForResponse(
    (answer) => answer.request().method() === 'POST' && INSERT.test(answer.url()),
  );
  await ruth.reload();
  await ruth.getByRole('button', { name: /^Chat/ }).click();
  await ruth.getByRole('tab', { name: /^Inbox/ }).click();
  await row(ruth, 'Joan Kemigisha').click();
  await again;
  await ruth.unroute(INSERT, arrive);
  await ruth.getByText('Picture not sent').waitFor({ state: 'detached' });
  expect(await pictures()).toBe(before + 1);
});

test('a message whose answer was lost is there once', async () => {
  const lose = async (route: Route) => {
    if (route.request().method() !== 'POST') return route.fallback();
    await route.fetch();
    await route.abort();
  };
  await ruth.route(INSERT, lose);
  await write(ruth, 'Lost answer');
  await joan.getByText('Lost answer').waitFor();
  const again = ruth.waitForResponse(
    (answer) => answer.request().method() === 'POST' && INSERT.test(answer.url()),
  );
  await ruth.unroute(INSERT, lose);
  // The phone doesn't know that it was stored, and tries once more.
  expect((await again).status()).toBe(409);
  await bubble(ruth, 'Lost answer').getByLabel('Read').waitFor(LONG);
  expect(await said(ruth, /^Lost answer/)).toHaveLength(1);
  expect(await said(joan, /^Lost answer/)).toHaveLength(1);
  const stored = await app.host.db.as(null, (tx) =>
    tx.query(`select from direct_messages where body = 'Lost answer'`),
  );
  expect(stored.rows).toHaveLength(1);
});

test('a message on its way still shows when its conversation is opened again', async () => {
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  const hesitate = async (route: Route) => {
    if (route.request().method() === 'POST') await answered;
    await route.fallback();
  };
  await ruth.route(INSERT, hesitate);
  await write(ruth, 'Slow road');
  await ruth.getByLabel('Back to messages').click();
  await row(ruth, 'Joan Kemigisha').click();
  await bubble(ruth, 'Slow road')
    .getByLabel(/^Waiting/)
    .waitFor();
  answer();
  await bubble(ruth, 'Slow road').getByLabel('Read').waitFor(LONG);
  expect(await said(ruth, /^Slow road/)).toHaveLength(1);
  await ruth.unroute(INSERT, hesitate);
});

test('a message that was taken back leaves the open inbox, too', async () => {
  await ruth.getByLabel('Back to messages').click();
  await write(joan, 'Not for you');
  await ruth.getByRole('button', { name: 'Joan Kemigisha, 1 unread. Not for you' }).waitFor();
  await hold(joan, 'Not for you');
  await joan.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  await joan.getByLabel('Delete', { exact: true }).click();
  await joan.getByText('Delete', { exact: true }).click();
  await expect.poll(() => ruth.getByText('Not for you').count(), LONG).toBe(0);
  await row(ruth, 'Joan Kemigisha').click();
  await ruth.getByLabel('Message', { exact: true }).waitFor();
});

test('who writes what can no longer be sent keeps the words', async () => {
  const phone = await open('member', 'Halvo Voices');
  const run = (sql: string) => app.host.db.as(null, (tx) => tx.query(sql, [idOf('ruth')]));
  await phone.getByLabel('Message', { exact: true }).fill('I come with the lamp');
  await run(`delete from chat_group_members where user_id = $1
    and group_id = (select id from chat_groups where name = 'Halvo Voices')`);
  await phone.getByLabel('Send message', { exact: true }).click();
  await phone.getByText('You’re no longer in this group').waitFor();
  await phone.getByText('Not sent: I come with the lamp').waitFor();

  await phone.getByText('Back to Inbox').click();
  await row(phone, 'Joan Kemigisha').click();
  await write(phone, 'Bring the pot');
  // Joan may have read it at once.
  await bubble(phone, 'Bring the pot')
    .getByLabel(/^(Sent|Read)$/)
    .waitFor();
  await hold(phone, 'Bring the pot');
  await phone.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  await phone.getByLabel('More', { exact: true }).click();
  await phone.getByText('Edit', { exact: true }).click();
  const words = phone.getByRole('dialog').getByLabel('Message');
  await words.fill('Bring the pot and the lid');
  await run(`delete from direct_messages where sender = $1 and body = 'Bring the pot'`);
  await phone.getByRole('button', { name: 'Save' }).click();
  await phone.getByText('This message can no longer be changed.').waitFor();
  expect(await words.inputValue()).toBe('Bring the pot and the lid');
  await phone.context().close();
});

test('the phone knows the conversation without a network', async () => {
  await write(ruth, 'The lamp is lit');
  await joan.getByText('The lamp is lit').last().waitFor();
  await joan.getByLabel('Back to messages').click();
  await joan.context().setOffline(true);
  await row(joan, 'Ruth Nakitto').click();
  await joan.getByText('The lamp is lit').last().waitFor();
  await joan.getByText(/Showing saved messages/).waitFor();
  await joan.context().setOffline(false);
  await expect.poll(() => joan.getByText(/Showing saved messages/).count(), LONG).toBe(0);
});

test('a blocked member can neither write nor see who is there', async () => {
  await joan.getByLabel('Chat options').click();
  await joan.getByText('Block Ruth').click();
  await joan.getByText('Block', { exact: true }).click();
  await joan.getByText('You blocked Ruth.').waitFor();

  await write(ruth, 'Do you hear me?');
  await ruth.getByText(/^Not sent/).waitFor();
  const stored = await app.host.db.as(null, (tx) =>
    tx.query(`select from direct_messages where body = 'Do you hear me?' and sender = '${idOf('ruth')}'`),
  );
  expect(stored.rows).toHaveLength(0);

  await ruth.getByLabel('Back to messages').click();
  await row(ruth, 'Joan Kemigisha').click();
  await ruth.getByText('Private conversation').waitFor();
  expect(await ruth.getByText('online', { exact: true }).count()).toBe(0);
  await joan.getByText('Unblock', { exact: true }).click();
  await joan.getByLabel('Message', { exact: true }).waitFor();

  // Who leaves before it fails would believe the other blocked.
  const blocking = new Promise<Route>((resolve) =>
    joan.route(/rest\/v1\/blocks/, (route) =>
      route.request().method() === 'GET' ? route.fallback() : resolve(route),
    ),
  );
  await joan.getByLabel('Chat options').click();
  await joan.getByText('Block Ruth').click();
  await joan.getByText('Block', { exact: true }).click();
  const sent = await blocking;
  await joan.getByLabel('Back to messages').click();
  await sent.abort();
  await joan.getByText(/^That didn’t go through/).waitFor();
  await joan.unroute(/rest\/v1\/blocks/);
  await row(joan, 'Ruth Nakitto').click();
});

const church = (page: Page) => page.getByRole('tab', { name: /Live Chat/ }).click();
const inbox = async (page: Page) => {
  const back = page.getByLabel(/^Back to (messages|Inbox)/);
  const tab = page.getByRole('tab', { name: /^Inbox/ });
  await back.or(tab).first().waitFor();
  await ((await back.count()) ? back : tab).click();
};
const more = async (page: Page, text: string) => {
  await page.getByLabel('More', { exact: true }).click();
  await page.getByRole('menuitem', { name: text }).click();
};

test('the whole church talks: reactions, pins, a report, a hidden message; guests look on', async () => {
  const [leader, guest] = await Promise.all(
    (['leader', 'guest'] as const).map((who) => app.phone(who, { screen: 'chat' })),
  );
  await guest!.getByText('Not now, look around first').click();
  for (const page of [ruth, joan]) {
    await page.getByLabel('Back to messages').click();
    await church(page);
  }
  const all = [ruth, joan, leader!, guest!];

  // The name of who types comes from their card.
  await typeUntil(joan, ruth.getByText('Joan is typing…'));
  await write(joan, 'Who has the key of the hall?');
  for (const page of all) await page.getByText('Who has the key of the hall?').first().waitFor();

  await hold(ruth, 'Who has the key of the hall?');
  await ruth.getByLabel(/Laugh/).click();
  await guest!.getByLabel('😂 1').first().waitFor();

  await hold(leader!, 'Who has the key of the hall?');
  await leader!.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  await more(leader!, 'Pin for everyone');
  for (const page of all) await page.getByText(/^Pinned: Who has the key/).waitFor();

  await hold(ruth, 'Who has the key of the hall?');
  await ruth.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  expect(await ruth.getByLabel('Delete', { exact: true }).count()).toBe(0);
  await more(ruth, 'Report');
  await ruth.getByText(/has been reported/).waitFor();
  await hold(ruth, 'Who has the key of the hall?');
  await ruth.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  await ruth.getByLabel('Star', { exact: true }).click();
  await ruth.getByText(/^Starred\./).waitFor();

  await hold(leader!, 'Who has the key of the hall?');
  await leader!.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  await leader!.getByLabel('Delete', { exact: true }).click();
  for (const page of all)
    await expect.poll(() => page.getByText('Who has the key of the hall?').count()).toBe(0);
  await ruth.getByLabel('Chat options').first().click();
  await ruth.getByText(/^Starred messages/).click();
  await ruth.getByText(/^Press and hold a message/).waitFor();
  await ruth.getByLabel('Close', { exact: true }).click();

  // Members see who is here, strangers only how many.
  await Promise.all([ruth, guest!].map(church));
  await ruth.getByRole('button', { name: 'Joan Kemigisha', exact: true }).waitFor();
  await ruth.getByText(/^\+ \d+ guests? not signed in$/).waitFor();
  await guest!.getByText('Sign in to see who is here.').waitFor();
  for (const page of [ruth, guest!]) {
    const title = page.getByText(/^Online now · \d+$/);
    await title.waitFor();
    await page.getByLabel('Close', { exact: true }).click();
    await title.waitFor({ state: 'detached' });
  }

  // A message follows the finger, which would turn the page beside it.
  const message = (await newest(ruth).boundingBox())!;
  const drag = (from: number, to: number) =>
    finger(
      ruth,
      [0, 1, 2, 3, 4, 5, 6].map((step): Spot => [from + ((to - from) * step) / 6, message.y + 20]) as [Spot],
    );
  await drag(90, 240);
  await ruth.getByText(/^Replying to/).waitFor();
  await ruth.getByLabel('Cancel reply').click();
  await drag(300, 150);
  await ruth.getByLabel('Search chats and groups').waitFor();

  // Whoever isn't signed in is asked to.
  await guest!.getByText('Sign in to join the conversation.').waitFor();
  expect(await guest!.getByLabel('Message', { exact: true }).count()).toBe(0);
  await Promise.all([leader!, guest!].map((page) => page.context().close()));
});

test('the lines under a finger go with it alone while others write', async () => {
  await church(ruth);
  await ruth.getByText(/^Pinned:/).waitFor();
  const up = (from: number): Spot[] => Array.from({ length: 40 }, (_, step) => [150, from + 8 * step]);
  for (const _ of ['a', 'b']) await finger(ruth, up(250) as [Spot]);
  const read = await ruth.evaluateHandle(() => document.elementFromPoint(150, 400)!);
  const top = () => read.evaluate((line) => line.getBoundingClientRect().top);
  const before = await atRest(top);
  const writer = app.host.client();
  await writer.auth.signInWithPassword({ email: 'joan@example.org', password: 'welcome-home' });
  const there = up(300);
  const back = there.toReversed();
  await Promise.all([
    finger(ruth, [...there, ...back, ...there, ...back, ...there, ...back] as [Spot]),
    ...Array.from({ length: 12 }, (_, at) =>
      pause(at * 60).then(() => writer.from('messages').insert({ kind: 'text', body: `Greeting ${at}` })),
    ),
  ]);
  await ruth.getByLabel('Go to the newest message, 12 new').waitFor();
  // A finger leaves a list a little off where it began; what was written is a thousand points high.
  expect(Math.abs((await atRest(top)) - before)).toBeLessThan(150);
});

/** Ruth's new group with Joan, as far as its name. */
async function nameGroup(name: string): Promise<void> {
  await inbox(ruth);
  await ruth.getByLabel('Inbox menu: profile, new group, events').click();
  await ruth.getByRole('menuitem', { name: 'New group' }).click();
  await ruth.getByLabel('Search names').fill('joan k');
  await ruth.getByRole('checkbox', { name: 'Joan Kemigisha' }).click();
  await ruth.getByRole('button', { name: 'Next', exact: true }).click();
  await ruth.getByRole('textbox', { name: 'Group name' }).fill(name);
}

test('a group is made, renamed, closed to all but its admins, left, and joined again', async () => {
  await nameGroup('Saucepan friends');
  // Its name is not lost unasked.
  await ruth.getByRole('button', { name: 'Back', exact: true }).click();
  await ruth.getByRole('button', { name: 'Close', exact: true }).click();
  await ruth.getByText('Stay', { exact: true }).click();
  await ruth.getByRole('button', { name: 'Next', exact: true }).click();
  // What she writes stands there, also while the group's messages are still being read.
  let found = () => {};
  const reading = new Promise<void>((resolve) => {
    found = resolve;
  });
  const messages = /\/chat_group_messages\?/;
  await ruth.route(messages, async (route) => {
    if (route.request().method() === 'GET') await reading;
    await route.continue();
  });
  await ruth.getByText('Create group', { exact: true }).click();
  const stored = ruth.waitForResponse(messages);
  await write(ruth, 'Welcome to the lid');
  await stored;
  await expect
    .poll(() =>
      bubble(ruth, 'Welcome to the lid')
        .getByLabel(/^Waiting/)
        .count(),
    )
    .toBe(0);
  expect(await bubble(ruth, 'Welcome to the lid').count()).toBe(1);
  found();

  await inbox(joan);
  // While her phone still reads who is in the group, nobody is called "Member".
  let answer = () => {};
  const answered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await joan.route(/\/member_cards\?/, (route) => answered.then(() => route.continue()));
  const read = joan.waitForResponse(/\/chat_group_messages\?/);
  // The picture opens the group, as the words beside it do.
  const words = row(joan, 'Saucepan friends');
  await words.locator('..').click({ position: { x: 40, y: 38 } });
  await read;
  await joan.waitForTimeout(500);
  expect(await joan.getByText('Member', { exact: true }).count()).toBe(0);
  answer();
  await bubble(joan, 'Welcome to the lid').getByText('Ruth Nakitto').waitFor();
  await joan.getByLabel('Message', { exact: true }).fill('It shines');
  await joan.getByLabel('Send message').click();
  await ruth.getByText('It shines').waitFor();

  // The finger that holds a message to answer it leaves the keys to the field.
  const shines = (await ruth.getByText('It shines').boundingBox())!;
  await finger(ruth, [[shines.x + 5, shines.y + 5]], () => ruth.getByText(/^Replying to/).waitFor());
  expect(await atRest(() => ruth.evaluate(() => document.activeElement?.ariaLabel))).toBe('Message');
  await ruth.getByLabel('Cancel reply').click();

  // The keyboard of a phone takes the place of the tabs.
  await ruth.getByLabel('Message', { exact: true }).tap();
  const { width, height } = ruth.viewportSize()!;
  await ruth.setViewportSize({ width, height: height - 300 });
  await ruth.getByRole('navigation').waitFor({ state: 'detached' });
  await ruth.setViewportSize({ width, height });
  await ruth.getByRole('navigation').waitFor();

  await ruth.getByLabel('Group info').click();
  await ruth.getByLabel('Saucepan friends. Change the name').click();
  await ruth.getByRole('textbox', { name: 'Group name' }).fill('Lid friends');
  await ruth.getByLabel('Save the name').click();
  await ruth.getByRole('switch', { name: /^Send messages/ }).click();
  await ruth.getByRole('switch', { name: /^Send messages: Only admins/ }).waitFor();

  // Her phone hears of it when she writes.
  await write(joan, 'So does mine');
  await joan.getByText('Only admins can send messages in this group.').waitFor();
  await joan.getByText('Not sent: So does mine').waitFor();
  await joan.getByLabel('Group info').getByText('Lid friends').click();
  await joan.getByText('Leave group').click();
  await joan.getByText('Leave', { exact: true }).click();
  await joan.getByText('You left the group.').waitFor();
  await expect.poll(() => row(joan, 'Lid friends').count()).toBe(0);

  await ruth.getByLabel('Back', { exact: true }).click();
  await ruth.getByLabel('Back to Inbox').click();
  await row(ruth, 'Lid friends').click();
  await ruth.getByLabel('Group options').click();
  await ruth.getByRole('menuitem', { name: 'Add people' }).click();
  await ruth.getByRole('button', { name: 'Add people' }).click();
  await ruth.getByLabel('Search names').fill('joan k');
  await ruth.getByRole('checkbox', { name: 'Joan Kemigisha' }).click();
  await ruth.getByRole('button', { name: 'Add to group' }).click();
  await ruth.getByText('1 added.').waitFor();
  // Her inbox shows the group before anything is written in it.
  await row(joan, 'Lid friends').waitFor();
  await ruth.getByLabel('Back', { exact: true }).click();
  await write(ruth, 'The lid is back');
  // From now on it tells of its messages too.
  await row(joan, 'Lid friends').getByText('The lid is back').waitFor();
  await row(joan, 'Lid friends').click();
  await Promise.all([ruth, joan].map((page) => page.getByLabel('Back to Inbox').click()));
});

test('whoever leaves a group while it is made picks nobody else for it, and finds it in the inbox', async () => {
  await nameGroup('Ladle friends');
  const making = new Promise<Route>((hold) => ruth.route('**/rpc/create_group2', hold, { times: 1 }));
  await ruth.getByText('Create group', { exact: true }).click();
  const request = await making;
  await ruth.getByRole('button', { name: 'Back', exact: true }).click();
  await ruth.getByRole('textbox', { name: 'Group name' }).waitFor({ state: 'detached' });
  expect(await ruth.getByLabel('Search names').count()).toBe(0);
  await request.continue();
  await row(ruth, 'Ladle friends').waitFor();
});

test('the way back leads to the open conversation, and what was read no longer counts', async () => {
  await inbox(ruth);
  await ruth.getByLabel('Start a new private chat').click();
  await ruth.getByLabel('Search the church family').fill('daniel');
  await ruth
    .getByRole('button', { name: /^Daniel Lubwama,/ })
    .last()
    .click();
  await hold(ruth, 'He is staying in pharmacy.');
  await ruth.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
  await ruth.getByLabel('Reply', { exact: true }).click();
  await ruth.getByLabel('Message', { exact: true }).fill('Good morning');
  const written = ruth.getByRole('textbox', { name: 'Message', exact: true });
  const onProfile = ruth.getByRole('button', { name: 'Message', exact: true });
  // The name above his messages, whose faces lead to his profile as well.
  await ruth
    .getByLabel(/^View Daniel/)
    .first()
    .click();
  await onProfile.waitFor();
  await ruth.goBack();
  await expect.poll(() => written.inputValue()).toBe('Good morning');
  await ruth.getByText('Replying to Daniel Lubwama').waitFor();
  await ruth.getByRole('button', { name: /^Bible/ }).click();
  await ruth.getByRole('button', { name: /^Chat/ }).click();
  await ruth.getByLabel('Message', { exact: true }).waitFor();

  await ruth.getByLabel('Back to messages').click();
  await row(ruth, 'Daniel Lubwama').waitFor();
  const unread = ruth.getByRole('button', { name: /, \d+ unread\./ });
  for (let left = await unread.count(); left > 0; left--) {
    await unread.first().click();
    await newest(ruth).waitFor();
    await ruth.getByLabel(/^Back to (messages|Inbox)/).click();
    await expect.poll(() => unread.count()).toBeLessThan(left);
  }
  const tab = (name: string) => ruth.getByRole('navigation').getByRole('button', { name, exact: true });
  await tab('Chat').waitFor();

  await tab('Home').click();
  await inbox(joan);
  await church(joan);
  await write(joan, 'Is anybody at home?');
  await tab('Chat, 1 unread').click();
  await church(ruth);
  await tab('Chat').waitFor();
  await tab('Home').click();
  await ruth.getByRole('button', { name: /^Updates, \d+ new/ }).click();
  await ruth.getByRole('heading').first().waitFor();
  await ruth.keyboard.press('Escape');
  await ruth.getByRole('button', { name: 'Updates', exact: true }).waitFor();
});

test('each notice opens its place in the chat, and back leads to where the member was', async () => {
  const known = async () => {
    const tokens = 'select from push_tokens where user_id = $1';
    return (await app.host.db.as(null, (tx) => tx.query(tokens, [idOf('ruth')]))).rows.length;
  };
  const before = await known();
  const phone = await app.phone('member', {
    screen: 'bible',
    prepare: async (context) => void (await context.addInitScript(keepNotices)),
  });
  await phone.getByRole('button', { name: /Choose a book/ }).waitFor();
  await expect.poll(known, LONG).toBeGreaterThan(before);
  const friend = app.host.client();
  await friend.auth.signInWithPassword({ email: 'joan@example.org', password: 'welcome-home' });
  const post = async (table: 'direct_messages' | 'chat_group_messages' | 'person_events', row: object) =>
    (await friend.from(table).insert(row).select('id').single()).data!.id as string;
  const push = (body: object) => friend.functions.invoke('push', { body });
  const backToBible = async () => {
    const here = phone.locator('[aria-current="page"]');
    for (let step = 0; step < 4 && (await here.getAttribute('aria-label')) !== 'Bible'; step++) {
      await phone.keyboard.press('Escape');
      await phone.waitForTimeout(500);
    }
    await phone.getByRole('button', { name: /Choose a book/ }).waitFor();
    await layAside(phone);
  };

  const group = (await friend.from('chat_groups').select('id').eq('name', 'Friday Youth').single()).data!.id;
  const hello = { kind: 'text', body: 'Bring the drum' };
  await push({ group_msg: await post('chat_group_messages', { ...hello, group_id: group }) });
  await tapNotice(phone, 'Bring the drum');
  await phone.getByLabel('Group info').getByText('Friday Youth').waitFor();
  await backToBible();

  const starts_at = new Date(Date.now() + 86_400_000).toISOString();
  await push({ person_event: await post('person_events', { title: 'Saucepan party', starts_at }) });
  await tapNotice(phone, 'Saucepan party');
  await phone.getByRole('dialog', { name: 'Events' }).getByText('Saucepan party').waitFor();
  await backToBible();

  await push({
    dm_id: await post('direct_messages', { ...hello, body: 'It rains', recipient: idOf('ruth') }),
  });
  await tapNotice(phone, 'It rains');
  await phone.getByLabel(/^View Joan/).waitFor();
  await backToBible();
  await phone.context().close();
});

test('what is read, deleted or blocked on one phone shows on the others of the member, and on the partner’s', async () => {
  await Promise.all([ruth, joan].map((page) => page.context().close()));
  await app.host.db.as(null, async (tx) => {
    await tx.query('update direct_messages set read_at = now() where read_at is null');
    await tx.query('update chat_group_members set last_read_at = now()');
    await tx.query(
      `insert into church_reads values ($1, now()) on conflict (user_id) do update set read_at = now()`,
      [idOf('ruth')],
    );
  });
  const [first, second, friend] = (await Promise.all(
    (['member', 'member', 'friend'] as const).map((who) => app.phone(who, { screen: 'devotion' })),
  )) as [Page, Page, Page];
  const onBoth = (check: (page: Page) => Promise<unknown>) => Promise.all([first, second].map(check));
  const badge = (name: string) => (page: Page) =>
    page.getByRole('navigation').getByRole('button', { name, exact: true }).waitFor();
  const gone = (text: string) => (page: Page) => expect.poll(() => page.getByText(text).count()).toBe(0);
  const openChat = (page: Page) => page.getByRole('button', { name: /^Chat/ }).click();
  const takeBack = async (page: Page, text: string, ask = true) => {
    await hold(page, text);
    await page.getByLabel('Close reactions').click({ position: { x: 5, y: 5 } });
    await page.getByLabel('Delete', { exact: true }).click();
    if (ask) await page.getByText('Delete', { exact: true }).click();
  };
  await onBoth(badge('Chat'));

  await openChat(friend);
  for (const text of ['Who has the ladder?', 'It is here']) await write(friend, text);
  await onBoth(badge('Chat, 2 unread'));
  await takeBack(friend, 'Who has the ladder?', false);
  await onBoth(badge('Chat, 1 unread'));
  await openChat(first);
  await onBoth(badge('Chat'));

  await inbox(friend);
  await row(friend, 'Ruth Nakitto').click();
  for (const text of ['One moment', 'Two phones']) await write(friend, text);
  await onBoth(badge('Chat, 2 unread'));
  await openChat(second);
  await onBoth(inbox);
  await onBoth((page) => page.getByRole('button', { name: /^Joan Kemigisha, 2 unread/ }).waitFor());
  await row(first, 'Joan Kemigisha').click();
  await bubble(friend, 'Two phones').getByLabel('Read').waitFor();
  await onBoth(badge('Chat'));
  await second.getByRole('button', { name: /^Joan Kemigisha\. Two phones/ }).click();
  await takeBack(friend, 'Two phones');
  await onBoth(gone('Two phones'));
  await write(first, 'From the first');
  await takeBack(second, 'From the first');
  for (const page of [first, friend]) await gone('From the first')(page);

  await second.getByLabel('Chat options').click();
  await second.getByText('Block Joan').click();
  await second.getByText('Block', { exact: true }).click();
  await onBoth((page) => page.getByText('You blocked Joan.').waitFor());
  await first.getByText('Unblock', { exact: true }).click();
  await onBoth((page) => page.getByLabel('Message', { exact: true }).waitFor());

  for (const page of [first, second, friend]) await inbox(page);
  await row(friend, 'Friday Youth').click();
  await write(friend, 'Both of you?');
  await onBoth((page) => page.getByRole('button', { name: /^Friday Youth, 1 unread/ }).waitFor());
  await row(first, 'Friday Youth').click();
  await second.getByRole('button', { name: /^Friday Youth\./ }).waitFor();
  await Promise.all([first, second, friend].map((page) => page.context().close()));
});

const DOT = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);

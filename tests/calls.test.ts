import type { Page } from 'playwright-core';
import { afterAll, beforeEach, expect, test } from 'vitest';
import { idOf } from '../tools/seed/people.ts';
import {
  type App,
  atHome,
  atRest,
  fillStore,
  keptBy,
  returnTo,
  startApp,
  type View,
  type Who,
} from './app.ts';
import { keepNotices, layAside, tapNotice } from './notices.ts';
import { forEveryTry } from './tries.ts';
import { wires } from './wires.ts';

const LONG = { timeout: 40_000 };
const net = wires();

let app: App;
/** Ruth and Joan, friends in the demonstration church, in their conversation. */
let ruth: Page;
let joan: Page;

forEveryTry(async () => {
  app = await startApp();
  return app;
});
beforeEach(async () => {
  // Those of the tests before, which nobody has ended, would lie over all that follows.
  await app.host.db.as(null, (tx) =>
    tx.query(`update calls set status = 'missed', ended_at = now() where status in ('ringing', 'answered')`),
  );
  if (ruth && !ruth.isClosed()) return;
  [ruth, joan] = await Promise.all([talk('member', 'Joan Kemigisha'), talk('friend', 'Ruth Nakitto')]);
});
afterAll(() => net.close());

async function open(who: Who, view: View): Promise<Page> {
  const page = await app.phone(who, { ...view, prepare: net.lead });
  page.setDefaultTimeout(40_000);
  return page;
}

async function talk(who: Who, partner: string): Promise<Page> {
  const page = await open(who, { screen: 'chat', stays: true });
  await page.getByRole('tab', { name: /^Inbox/ }).click();
  await page.getByText(partner).first().click();
  await page.getByLabel('Message', { exact: true }).waitFor();
  return page;
}

/** How many pictures of others a page has been sent, and how much sound. */
const received = (page: Page) =>
  page.evaluate(async () => {
    const { connections } = window as unknown as { connections: RTCPeerConnection[] };
    const sum = { pictures: 0, sound: 0 };
    for (const connection of connections) {
      for (const part of (await connection.getStats()).values()) {
        if (part.type !== 'inbound-rtp') continue;
        sum.pictures += part.framesDecoded ?? 0;
        sum.sound += part.totalAudioEnergy ?? 0;
      }
    }
    return sum;
  });

async function moves(page: Page, what: 'pictures' | 'sound') {
  const before = (await received(page))[what];
  await expect.poll(async () => (await received(page))[what], LONG).toBeGreaterThan(before);
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** What stands over everything while a call is on. */
const call = (page: Page) => page.getByRole('dialog', { name: /^Call with/ });
const clock = (page: Page) => call(page).getByText(/^0:\d\d$/);
const line = (page: Page, text: RegExp) => page.getByRole('group').filter({ hasText: text }).first();

test('a video call from a conversation: ringing, pictures, sound, a shared screen, and 20 s without a network', async () => {
  await ruth.getByLabel('Video call Joan').click();
  await joan.getByText('Incoming video call').waitFor();
  await ruth.getByText('Ringing…').waitFor();

  // A call that was put aside leaves the conversation usable.
  await joan.getByLabel('Back. Keep ringing without declining').click();
  await joan.getByLabel('Message', { exact: true }).fill('One moment');
  await button(joan, 'Answer').click();
  for (const page of [ruth, joan]) {
    await clock(page).waitFor();
    await moves(page, 'pictures');
    await moves(page, 'sound');
  }

  await button(ruth, 'Share screen').click();
  await ruth.getByText('You’re sharing your screen').waitFor();
  // A screen is shown whole, a camera fills the phone.
  const large = () =>
    joan
      .locator('video')
      .first()
      .evaluate((video: HTMLVideoElement) => video.videoWidth > 0 && video.style.objectFit);
  await expect.poll(large, LONG).toBe('contain');
  await button(ruth, 'Stop share').click();
  await expect.poll(large, LONG).toBe('cover');

  await net.cut(ruth.context());
  const still = await received(joan);
  await ruth.getByText('Reconnecting…').waitFor();
  await ruth.waitForTimeout(20_000 - 6000);
  expect((await received(joan)).pictures - still.pictures).toBeLessThan(30);
  await net.mend(ruth.context());
  await clock(ruth).waitFor();
  for (const page of [ruth, joan]) await moves(page, 'pictures');

  await button(ruth, 'Message').click();
  await ruth.getByLabel('Type a message').fill('The key lies under');
  // The microphone of the conversation stands where the button was.
  await button(joan, 'End').dblclick();
  await ruth.getByText('Call ended').waitFor();
  expect(await joan.getByLabel('Delete this recording').count()).toBe(0);
  for (const page of [ruth, joan]) await line(page, /Video call.*0:\d\d/s).waitFor();
  // Who was still writing finds the words in the conversation.
  const words = ruth.getByLabel('Message', { exact: true });
  await expect.poll(() => words.inputValue()).toBe('The key lies under');
  await words.fill('');
});

test('a call is over when somebody else signs in, in another window', async () => {
  const samuel = await talk('leader', 'Ruth Nakitto');
  await samuel.getByLabel('Voice call Ruth').click();
  await samuel.getByText('Ringing…').waitFor();
  await samuel.evaluate(fillStore, await keptBy(app.host, 'administrator', {}));
  await returnTo(samuel);
  await call(samuel).waitFor({ state: 'detached' });
  await samuel.context().close();
  await button(ruth, 'Decline').click();
});

test('declined, missed, and busy with another call', async () => {
  await ruth.getByLabel('Voice call Joan').click();
  await button(joan, 'Decline').click();
  await ruth.getByText('Joan declined the call').waitFor();

  await button(ruth, 'End').waitFor({ state: 'detached' });
  await joan.getByLabel('Voice call Ruth').click();
  await ruth.getByText('Incoming voice call').waitFor();
  // Her phone says so again as soon as it can.
  await joan.context().setOffline(true);
  await button(joan, 'End').click();
  await joan.context().setOffline(false);
  await ruth.getByText('Incoming voice call').waitFor({ state: 'detached', timeout: 15_000 });
  await line(ruth, /Missed voice call/).waitFor();

  await ruth.getByLabel('Record a voice note').click();
  await ruth.getByLabel('Send voice note').waitFor();
  await joan.getByLabel('Voice call Ruth').click();
  await button(ruth, 'Answer').click();
  await clock(joan).waitFor();
  // The keys stay in the call, though "Answer" is gone.
  await expect.poll(() => ruth.evaluate(() => document.activeElement?.getAttribute('role'))).toBe('dialog');
  // What she was saying waits for her, and holds nothing of the call.
  await ruth.getByText('Voice note not sent').waitFor();
  await app.ring('leader', 'ruth');
  // Ruth isn't disturbed by the second call, and hears of it as soon as she is free.
  await ruth.waitForTimeout(1000);
  expect(await ruth.getByText('Incoming voice call').count()).toBe(0);
  await button(ruth, 'End').click();
  // Well before the look that makes up for lost news.
  await ruth.getByText('Samuel Katende').last().waitFor({ timeout: 12_000 });

  // His call can still be answered after an answer that the network has lost.
  await ruth.route('**/functions/v1/meeting', (route) =>
    route.request().postData()?.includes('call_answer') ? route.abort() : route.fallback(),
  );
  await button(ruth, 'Answer').click();
  await ruth.getByText(/^The call could not start/).waitFor();
  await ruth.unroute('**/functions/v1/meeting');
  await button(ruth, 'Answer').click();
  await button(ruth, 'End').click();
});

test('a call rings on a phone whose clock is an hour ahead', async () => {
  const samuel = await app.phone('leader');
  await atHome(samuel);
  await samuel.clock.install({ time: Date.now() + 3_600_000 });
  await app.ring('friend', 'samuel');
  await samuel.getByText('Incoming voice call').waitFor();
  await button(samuel, 'Decline').click();
  await samuel.context().close();
});

test('a tapped notice rings on a phone that has not heard of the call, and whose microphone is not allowed', async () => {
  const samuel = await app.phone('leader', {
    async prepare(context) {
      await context.addInitScript(() => {
        const notices: object[] = [];
        class Notice {
          static permission = 'granted';
          constructor(title: string, { body }: { body: string }) {
            notices.push(Object.assign(this, { title, body, close() {} }));
          }
        }
        Object.assign(window, { notices, Notification: Notice });
        navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('', 'NotAllowedError'));
        // The page counts as hidden, as on a phone in a pocket.
        Object.defineProperty(document, 'visibilityState', { get: () => 'hidden' });
      });
      await context.routeWebSocket(/realtime/, () => {});
      await context.route(/\/rest\/v1\/calls\?select=id&/, (route) => route.abort());
    },
  });
  const phones = () =>
    app.host.db.as(null, async (tx) => {
      const { rows } = await tx.query('select from push_tokens where user_id = $1', [idOf('samuel')]);
      return rows.length;
    });
  await expect.poll(phones, LONG).toBe(1);
  await app.ring('member', 'samuel');
  const notice = await samuel.waitForFunction(
    () => (window as unknown as { notices: { body: string; onclick(): void }[] }).notices[0]!,
  );
  expect(await notice.evaluate(({ body }) => body)).toBe('Incoming voice call');
  expect(await call(samuel).count()).toBe(0);
  await notice.evaluate((one) => one.onclick());
  await call(samuel).getByText('Ruth Nakitto').waitFor();
  await button(samuel, 'Answer').click();
  await samuel.getByText(/^The microphone could not start/).waitFor();
  await button(samuel, 'End').click();
  await samuel.context().close();
});

async function meet(page: Page, name: string) {
  await page.getByLabel('Meeting name').fill(name);
  await button(page, 'Start meeting').click();
  await page.getByText('Waiting for others to join…').waitFor();
}

test('a tapped notice leads into a meeting that the phone has not heard of', async () => {
  const samuel = await app.phone('leader', {
    screen: 'meet',
    async prepare(context) {
      await context.addInitScript(keepNotices);
      await context.routeWebSocket(/realtime/, () => {});
    },
  });
  await samuel.getByText('Questions to a retired pastor').waitFor();
  await meet(await open('friend', { screen: 'meet' }), 'Vigil');
  const room = samuel.getByRole('dialog', { name: 'Vigil' });

  // Whoever went elsewhere while it was looked up doesn't expect to be seen when they come back.
  let arrive = () => {};
  const held = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  await samuel.route(/\/rest\/v1\/meetings/, (route) => held.then(() => route.continue()));
  await button(samuel, 'Home').click();
  await tapNotice(samuel, 'Vigil');
  await button(samuel, 'Home').click();
  await samuel.goBack();
  arrive();
  await samuel.getByRole('group', { name: 'Join Vigil' }).waitFor();
  await samuel.waitForTimeout(1500);
  expect(await room.count()).toBe(0);

  await layAside(samuel);
  await tapNotice(samuel, 'Vigil');
  await room.waitFor();
  // Who speaks stays large on a phone that is turned.
  const joan = button(samuel, 'Joan Kemigisha');
  await joan.waitFor();
  await samuel.setViewportSize({ width: 740, height: 360 });
  await expect.poll(async () => (await joan.boundingBox())?.height).toBeGreaterThan(150);
});

test('who comes too early to a meeting reads so until it has begun', async () => {
  await app.host.db.as(null, (tx) =>
    tx.query(
      `insert into meetings (kind, title, host_id, host_name, scheduled_for, invite_all)
       values ('meeting', 'Dawn watch', $1, 'Joan Kemigisha', now() + interval '5 minutes', true)`,
      [idOf('joan')],
    ),
  );
  const { rows } = await app.host.db.as(null, (tx) =>
    tx.query<{ id: string }>(`select id from meetings where title = 'Dawn watch'`),
  );
  const [moses, guest] = await Promise.all([open('finance', { screen: 'meet' }), open('guest', {})]);
  await guest.goto(`${app.host.url}/functions/v1/meeting?m=${rows[0]!.id}`);
  await guest.getByLabel('Your name').fill('Tom');
  await button(guest, 'Join the meeting').click();
  const enter = button(moses, 'Join').last();
  await enter.evaluate((it) => it.scrollIntoView({ block: 'end' }));
  await enter.click();
  const refusals = [moses, guest].map((page) => page.getByText(/^This meeting has not started yet/));
  for (const refusal of refusals) await refusal.waitFor();
  // Above the tabs.
  const foot = async () => {
    const { y, height } = (await refusals[0]!.boundingBox())!;
    return y + height;
  };
  await expect.poll(foot).toBeLessThan((await button(moses, 'Home').boundingBox())!.y);

  await app.host.db.as(null, (tx) =>
    tx.query('update meetings set started_at = now() where id = $1', [rows[0]!.id]),
  );
  await returnTo(guest);
  for (const refusal of refusals) await refusal.waitFor({ state: 'detached' });
});

test('whoever is in a meeting stays there, whatever notices come', async () => {
  const samuel = await app.phone('leader', {
    screen: 'meet',
    prepare: async (context) => void (await context.addInitScript(keepNotices)),
  });
  const other = await open('friend', { screen: 'meet' });
  await meet(samuel, 'Choir');
  await meet(other, 'Elders');
  // It stays for twelve seconds.
  await atRest(() => samuel.getByLabel(/^Joan Kemigisha started a meeting/).boundingBox());
  await button(samuel, 'Switch camera').click({ timeout: 7000 });

  await layAside(samuel);
  await tapNotice(samuel, 'Elders');
  await button(samuel, 'Leave meeting').click();
  await button(samuel, 'Leave, keep the meeting going').click();
  await samuel.getByRole('group', { name: 'Join Elders' }).waitFor();
  await samuel.waitForTimeout(1500);
  expect(await samuel.getByRole('dialog').count()).toBe(0);
});

test('five meet: views, hands, reactions, chat; the host mutes, removes and ends', async () => {
  const host = await open('administrator', { screen: 'meet' });
  await host.getByLabel('Meeting name').fill('Friday prayer');
  await button(host, 'Start meeting').click();
  await host.getByText('Waiting for others to join…').waitFor();

  const members = [ruth, joan, await open('leader', { screen: 'meet' })];
  // One picture and three voices, each sent to four others, are what two processors can do beside five phones: with more,
  // a phone hears nothing of the room for so long that it takes itself for lost.
  const enter = async (page: Page) => {
    await button(page, 'Meet').click();
    await page.getByText('Friday prayer').first().waitFor();
    await page.getByRole('switch', { name: 'Camera' }).click();
    if (page !== joan) await page.getByRole('switch', { name: 'Microphone' }).click();
    await button(page, 'Join').first().click();
  };
  await Promise.all(members.map(enter));
  const { rows } = await app.host.db.as(null, (tx) =>
    tx.query<{ id: string }>(
      `select id from meetings where title = 'Friday prayer' order by created_at desc`,
    ),
  );
  const guest = await open('guest', {});
  await guest.goto(`${app.host.url}/functions/v1/meeting?m=${rows[0]!.id}`);
  await guest.getByLabel('Your name').fill('Tom');
  await guest.getByRole('switch', { name: 'Camera' }).click();
  await button(guest, 'Join the meeting').click();
  const all = [host, ...members, guest];
  for (const page of all) await page.getByLabel('5 people').waitFor();
  await moves(guest, 'pictures');

  await button(host, 'Show everyone in a grid').click();
  await button(host, 'Tom').waitFor();
  await button(ruth, 'Raise').click();
  await host.getByLabel('Hand raised').waitFor();
  await button(joan, 'React').click();
  await button(joan, 'React Amen').click();
  await host.getByText('Amen', { exact: true }).waitFor();

  await button(guest, 'Chat').click();
  const writing = guest.getByLabel('Message everyone');
  await writing.fill('Good evening');
  await button(guest, 'Send').click();
  expect(await writing.evaluate((field) => field === document.activeElement)).toBe(true);
  await writing.fill('Who brings');
  await button(ruth, 'Chat').click();
  await ruth.getByText('Good evening').waitFor();
  // Screen readers pass by what a list gets.
  const told = guest.locator('[aria-live]').getByLabel('Ruth Nakitto: Welcome, Tom').waitFor();
  await ruth.getByLabel('Message everyone').fill('Welcome, Tom');
  await ruth.keyboard.press('Enter');
  await told;
  // It closes the chat, and leads nobody out of the meeting.
  await guest.goBack();
  await writing.waitFor({ state: 'detached' });
  await button(guest, 'Chat').click();
  expect(await writing.inputValue()).toBe('Who brings');
  await guest.goBack();

  await app.ring('shepherd', 'joan');
  await button(joan, 'Answer').click();
  await button(host, 'Joan Kemigisha, muted').waitFor();
  await button(joan, 'End').click();
  await button(joan, 'Unmute').click();

  await button(host, 'People, 1').click();
  await button(host, 'Mute Joan Kemigisha').click();
  await joan.getByText(/^The host muted your microphone/).waitFor();
  await button(host, 'Remove Tom').click();
  await guest.getByText('The host removed you from the meeting.').waitFor();
  await button(guest, 'Join the meeting').click();
  await guest.getByRole('alert').filter({ hasText: 'removed you' }).waitFor();

  await host.keyboard.press('Escape');
  await button(host, 'Leave meeting').click();
  await button(host, 'End meeting for everyone').click();
  await host.getByText('You ended the meeting for everyone.').waitFor();
  for (const page of members) await page.getByText('The host ended the meeting.').waitFor();
}, 180_000);

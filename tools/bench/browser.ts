/** How fast the app feels in a browser, against the built app and the demonstration church. */
import type { Page } from 'playwright-core';
import { testMember } from '../../local/testMember.ts';
import { type App, atHome, startApp } from '../../tests/app.ts';
import { idOf } from '../seed/people.ts';

export const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!;

export function tell(what: string, ms: number, most: number): boolean {
  const holds = ms <= most;
  console.log(
    `${what}: ${ms.toFixed(0)} ms, ${(ms / most).toFixed(2)}× of the ${most} ms allowed${holds ? '' : '  TOO SLOW'}`,
  );
  return holds;
}

/** A processor as slow as a cheap phone's. */
export async function slow(page: Page, times: number): Promise<void> {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: times });
}

/** Milliseconds from a tap until `shown` answers true at the start of a frame. */
export const fromTap = (page: Page, tap: string, shown: string): Promise<number> =>
  page.evaluate(
    ([tapped, wanted]) =>
      new Promise<number>((resolve) => {
        const start = performance.now();
        (document.querySelector(tapped!) as HTMLElement).click();
        const look = () =>
          document.querySelector(wanted!) ? resolve(performance.now() - start) : requestAnimationFrame(look);
        requestAnimationFrame(look);
      }),
    [tap, shown],
  );

const tab = (label: string) => `[role="navigation"] [aria-label^="${label}"]`;

async function tabs(app: App): Promise<boolean> {
  const page = await app.phone('member');
  await atHome(page);
  await page.waitForTimeout(5000);
  const times: number[] = [];
  for (let turn = 0; turn < 4; turn++) {
    for (const label of ['Bible', 'Home', 'Give', 'Devotion']) {
      times.push(await fromTap(page, tab(label), `${tab(label)}[aria-current="page"]`));
      await page.waitForTimeout(400);
    }
  }
  await page.context().close();
  return tell('First frame of a tab change', middle(times), 100);
}

/** The chapters of John by their first words. */
const CHAPTERS: [number: number, words: string][] = [
  [2, 'And the third day'],
  [3, 'There was a man'],
  [4, 'When therefore the Lord'],
  [5, 'After this there was'],
  [6, 'After these things'],
  [1, 'In the beginning'],
];

async function chapters(app: App): Promise<boolean> {
  const page = await app.phone('member', { screen: 'bible' });
  await page.getByText('the beginning was the Word').first().waitFor();
  await page.waitForTimeout(2000);
  const times: number[] = [];
  for (const [number, words] of CHAPTERS) {
    times.push(await fromTap(page, `[aria-label="Chapter ${number}"]`, `[aria-label^="Verse 1. ${words}"]`));
    await page.waitForTimeout(800);
  }
  await page.context().close();
  return tell('Another chapter on screen, its book in memory', middle(times), 50);
}

const rowOf = (page: Page, partner: string) =>
  page.getByRole('button', { name: new RegExp(`^${partner}[.,]`) }).first();

/** A conversation with 10,000 messages, opened again from the phone's copy. */
async function conversation(app: App): Promise<boolean> {
  const [ruth, joan] = [idOf('ruth'), idOf('joan')];
  await app.host.db.as(null, (tx) =>
    tx.query(
      `insert into direct_messages (sender, recipient, kind, body, created_at, read_at)
       select case when n % 3 = 0 then $1::uuid else $2::uuid end, case when n % 3 = 0 then $2::uuid else $1::uuid end,
              'text', 'Message ' || n || repeat(' and a little more', n % 5), now() - n * interval '7 minutes', now()
       from generate_series(1, 10000) n`,
      [ruth, joan],
    ),
  );
  const page = await app.phone('member', { screen: 'chat' });
  await page.getByRole('tab', { name: /^Inbox/ }).click();
  const row = rowOf(page, 'Joan Kemigisha');
  const times: number[] = [];
  for (let turn = 0; turn < 5; turn++) {
    await row.waitFor();
    await page.waitForTimeout(1500);
    times.push(
      await row.evaluate(
        (element) =>
          new Promise<number>((resolve) => {
            const from = performance.now();
            (element as HTMLElement).click();
            const look = () =>
              document.body.textContent?.includes('Message 1 and') ||
              document.body.textContent?.includes('Message 5')
                ? resolve(performance.now() - from)
                : requestAnimationFrame(look);
            requestAnimationFrame(look);
          }),
      ),
    );
    await page.waitForTimeout(1500);
    await page.keyboard.press('Escape');
  }
  await page.context().close();
  return tell('A conversation of 10,000 messages, from the phone’s copy', middle(times.slice(1)), 150);
}

/** Milliseconds from the tap on "send" until the text stands on the other phone. */
async function arrival(from: Page, to: Page, text: string): Promise<number> {
  await from.getByLabel('Message', { exact: true }).fill(text);
  const seen = to.evaluate(
    (wanted) =>
      new Promise<number>((resolve) => {
        const look = () =>
          document.body.textContent?.includes(wanted) ? resolve(Date.now()) : requestAnimationFrame(look);
        look();
      }),
    text,
  );
  const sent = await from.getByLabel('Send message').evaluate((button) => {
    const now = Date.now();
    (button as HTMLElement).click();
    return now;
  });
  return (await seen) - sent;
}

const arrivals = async (from: Page, to: Page): Promise<number> => {
  const times: number[] = [];
  for (let turn = 0; turn < 9; turn++) {
    times.push(await arrival(from, to, `Quick ${turn}`));
    await from.waitForTimeout(500);
  }
  return middle(times);
};

/** From the tap on "send" until the other member reads it. */
async function message(app: App): Promise<boolean> {
  const open = async (who: 'member' | 'friend', partner: string) => {
    const page = await app.phone(who, { screen: 'chat' });
    await page.getByRole('tab', { name: /^Inbox/ }).click();
    await rowOf(page, partner).click();
    await page.getByLabel('Message', { exact: true }).waitFor();
    return page;
  };
  const [ruth, joan] = await Promise.all([open('member', 'Joan Kemigisha'), open('friend', 'Ruth Nakitto')]);
  await joan.getByText('online', { exact: true }).waitFor();
  const time = await arrivals(ruth, joan);
  await Promise.all([ruth, joan].map((page) => page.context().close()));
  return tell('A text on the other member’s screen', time, 1000);
}

const WRITERS = 30;
const JOAN =
  '[role="button"][aria-label^="Joan Kemigisha"]:not([aria-label*="picture"], [aria-label*="story"])';

/** The church chat after 20,000 messages, while 30 members write every few seconds: as quick as a private one. */
async function churchChat(app: App): Promise<boolean> {
  await app.host.db.run(
    `insert into messages (user_id, kind, body, created_at)
     select '${idOf('joan')}', 'text', 'Message ' || n || repeat(' and a little more', n % 5), now() - n * interval '3 minutes'
     from generate_series(1, 20000) n`,
  );
  const writers = await Promise.all(Array.from({ length: WRITERS }, () => testMember(app.host)));
  let written = 0;
  const timers = writers.map(({ client }, at) =>
    setInterval(
      () =>
        client
          .from('messages')
          .insert({ kind: 'text', body: `Everybody writes ${at}` })
          .then(({ error }) => {
            if (error) throw error;
            written++;
          }),
      4000 + at * 30,
    ),
  );
  const open = async (who: 'member' | 'friend') => {
    const page = await app.phone(who, { screen: 'chat' });
    await page
      .getByText(/^Everybody writes/)
      .first()
      .waitFor();
    return page;
  };
  const [ruth, joan] = await Promise.all([open('member'), open('friend')]);
  const time = await arrivals(ruth, joan);
  // Taken in turns, so that all the writing slows both alike.
  const opened: [church: number, talk: number][] = [];
  for (let turn = 0; turn < 7; turn++) {
    const times: number[] = [];
    for (const button of ['[role="tab"][aria-label*="Live Chat"]', JOAN]) {
      await ruth.getByRole('tab', { name: /^Inbox/ }).click();
      await ruth.waitForTimeout(1500);
      times.push(await fromTap(ruth, button, '[role="group"]'));
      await ruth.waitForTimeout(1500);
    }
    await ruth.keyboard.press('Escape');
    opened.push(times as [number, number]);
  }
  const [church, alone] = [0, 1].map((side) => middle(opened.slice(1).map((pair) => pair[side]!)));
  timers.forEach(clearInterval);
  await Promise.all([ruth, joan].map((page) => page.context().close()));
  console.log(`${WRITERS} members wrote ${written} messages meanwhile.`);
  return [
    tell('A text in the church chat on another screen', time, 1000),
    tell(
      'The church chat after 20,000 messages, against a private conversation',
      church!,
      Math.round(1.3 * alone!),
    ),
  ].every(Boolean);
}

export async function browserBenches(): Promise<boolean[]> {
  const app = await startApp({ bibles: true });
  try {
    const held: boolean[] = [];
    for (const bench of [tabs, chapters, message, conversation, churchChat]) held.push(await bench(app));
    return held;
  } finally {
    await app.close();
  }
}

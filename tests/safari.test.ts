/** What only Safari's engine does otherwise; all else stands in the roads of the other browser. */
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import type { TestHost } from '../local/testHost.ts';
import { startChurch, type View, type Who } from './app.ts';
import { openSafari } from './safari.ts';

let host: TestHost;
beforeAll(async () => {
  host = await startChurch();
});
afterAll(() => host?.close());

async function phone(who: Who, view?: View) {
  const safari = await openSafari(host, who, view);
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') await safari.shoot(`failed/${task.name.replace(/\W+/g, '-')}`);
    await safari.close();
  });
  return safari;
}

/** Where the field stands that is written in. */
const field = () => {
  const { top, height } = document.activeElement!.getBoundingClientRect();
  return { top, height };
};

test('a new note takes the keys, and a message grows its field while it is written, above the keyboard', async () => {
  const page = await phone('member');
  for (const name of ['Open the notebook', 'New note', 'Blank note']) await page.tap(name);
  await expect.poll(() => page.run(() => document.activeElement!.nodeName)).toBe('IFRAME');
  await page.type('Grace to you');
  await page.tap('Back to all notes');
  await page.find('Grace to you');
  await page.tap('Chat');
  await page.tap('Message');
  const { height } = await page.run(field);
  await page.type('Greetings from an iPhone, to all who sing and all who listen');
  await expect.poll(async () => (await page.run(field)).height).toBeGreaterThan(height + 20);
  // There is none here: this is what Safari tells of one that has pushed the page up.
  await page.run(() => {
    const view = window.visualViewport!;
    Object.defineProperties(view, { height: { value: 400 }, pageTop: { value: 200 } });
    view.dispatchEvent(new Event('resize'));
  });
  await expect.poll(async () => (await page.run(field)).top).toBeLessThan(600);
  const pinned = await page.find('Pinned:');
  expect(pinned.y).toBeGreaterThan(200);
  await page.tap('Send message');
  await page.find('Greetings from an iPhone, to all who sing and all who listen');
});

test('what is read further up in a chat stays in place while others write', async () => {
  const page = await phone('member', { screen: 'chat' });
  await page.find('Pinned:');
  // So far up that the list leaves out rows below, and guesses how high they are.
  for (let step = 0; step < 2; step++) {
    await page.run(() => {
      const message = [...document.querySelectorAll('[role=group]')].find((one) => one.clientHeight)!;
      let list = message.parentElement!;
      while (!/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement!;
      list.scrollTop = list.scrollHeight;
    });
    await pause(600);
  }
  await page.run(() => {
    const { innerWidth, innerHeight } = window;
    document.elementFromPoint(innerWidth / 2, innerHeight / 2)!.id = 'read';
  });
  const top = () => page.run(() => document.querySelector('#read')!.getBoundingClientRect().top);
  const before = await top();
  const joan = host.client();
  await joan.auth.signInWithPassword({ email: 'joan@example.org', password: 'welcome-home' });
  await joan.from('messages').insert({ kind: 'text', body: 'Greetings to you' });
  await page.find('Go to the newest message, 1 new');
  await pause(500);
  expect(Math.abs((await top()) - before)).toBeLessThan(5);
});

test('a tap on the Google button opens its page', async () => {
  const page = await phone('guest');
  await page.run(() => {
    const { open } = window;
    window.open = (...address) => {
      const opened = open.apply(window, address);
      document.title = opened ? 'opened' : 'refused';
      return opened;
    };
  });
  await page.tap('Sign up with Google');
  await expect.poll(() => page.run(() => document.title)).toBe('opened');
});

test('a sermon that may not begin by itself shows how to start it', async () => {
  const page = await phone('member', { screen: 'sermons' });
  await page.tap('Search messages');
  await page.type('more seat');
  await page.tap('Play One more seat');
  await page.tap('Play');
  await page.find('Pause');
});

test('quick steps back stay in the app, though the tab showed another page before, and a held word is chosen', async () => {
  const page = await phone('member');
  const isOn = (name: string) =>
    expect
      .poll(() => page.run(() => document.querySelector('[aria-current=page]')?.getAttribute('aria-label')))
      .toBe(name);
  for (const name of ['Bible', 'Devotion', 'Meet', 'Give']) await page.tap(name);
  for (const name of ['Devotion', 'Home']) {
    await page.back();
    await page.back();
    await isOn(name);
    // Then it stands anew.
    await expect.poll(() => page.run(() => history.state.spare)).toBe(3);
  }
  await page.tap('Bible');
  await page.tap('Verse 2. The same was in the beginning with God.', () => page.find('Whole verse'));
});

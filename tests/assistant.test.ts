import { mkdtemp, readFile, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type App, keptOn, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

const CLIPS = fileURLToPath(new URL('../supabase/storage/bibles/veyla/', import.meta.url));

const HEAD = 44;

/** A clip that is heard several times, each time with seconds of silence behind it: a busy machine misses no moment. */
async function spaced(clip: string, silence: number, times = 1): Promise<Buffer> {
  const file = await readFile(`${CLIPS}${clip}.wav`);
  const second = file.readUInt32LE(28);
  const once = Buffer.concat([file.subarray(HEAD), Buffer.alloc(silence * second)]);
  const sound = Buffer.concat(Array.from({ length: times }, () => once));
  const head = Buffer.from(file.subarray(0, HEAD));
  head.writeUInt32LE(HEAD - 8 + sound.length, 4);
  head.writeUInt32LE(sound.length, HEAD - 4);
  return Buffer.concat([head, sound]);
}

/** A speech service that answers everything with one recording. */
let voice: Server;
let microphone: string;
let app: App;
beforeAll(async () => {
  const recording = await spaced('fill-1', 10);
  microphone = join(await mkdtemp(join(tmpdir(), 'spoken-')), 'question.wav');
  await writeFile(microphone, await spaced('fill-2', 5, 3));
  voice = createServer((_request, response) => response.end(recording));
  await new Promise<void>((resolve) => voice.listen(0, '127.0.0.1', resolve));
});
forEveryTry(async () => {
  app = await startApp({
    microphone,
    settings: {
      DAILY_QUESTIONS: '4',
      SPOKEN_WORDS: 'Who was Jonah?',
      SPEAK_URL: `http://127.0.0.1:${(voice.address() as AddressInfo).port}`,
      // Nobody answers at this address, so calls go on in turns.
      LIVE_URL: 'ws://127.0.0.1:9',
    },
  });
  return app;
});
afterAll(() => void voice?.close());

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
async function ask(page: Page, question: string) {
  await page.getByRole('textbox', { name: 'Your question' }).fill(question);
  await button(page, 'Ask Veyla').click();
}

test('a member asks, opens a verse, goes on with the conversation and saves an answer', async () => {
  const page = await app.phone('member', { screen: 'ask' });
  await ask(page, 'I am so worried about tomorrow');
  await page.getByText('When you are afraid').waitFor();
  await button(page, 'Pray with me about this').waitFor();
  await button(page, 'Copy answer').last().click();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^## When you are afraid/);

  const verse = page.getByRole('link', { name: 'Isaiah 41:10' }).first();
  await verse.scrollIntoViewIfNeeded();
  const field = page.getByRole('textbox', { name: 'Your question' });
  await field.fill('And what if');
  await verse.click();
  await page.getByRole('button', { name: 'Ask Veyla' }).waitFor({ state: 'detached' });
  await page.keyboard.press('Escape');
  const goOn = button(page, 'Continue your last conversation with Veyla');
  await goOn.click();
  await verse.waitFor();
  expect(await field.inputValue()).toBe('And what if');
  // An answer that is on its way when she is left is there when the member comes back.
  await ask(page, 'Who was Jonah?');
  await button(page, 'Home').click();
  const kept = async () => JSON.stringify(await keptOn(page, 'rozu-history-v1'));
  await expect.poll(kept).toContain('A prophet takes the ship');
  await page.keyboard.press('Escape');
  await goOn.click();
  await page.getByText('A prophet takes the ship').waitFor();

  // So is a question whose answer fails only when the member is back.
  let fail = () => {};
  const failing = new Promise<void>((done) => {
    fail = done;
  });
  await page.route('**/functions/v1/assistant', async (route) => {
    await failing;
    await route.abort();
  });
  await ask(page, 'Who was Ruth?');
  await button(page, 'Home').click();
  await page.keyboard.press('Escape');
  await goOn.waitFor();
  fail();
  await expect.poll(() => field.inputValue()).toBe('Who was Ruth?');
  await page.unroute('**/functions/v1/assistant');
  await field.fill('');

  await button(page, 'Home').click();
  await page.getByRole('button', { name: 'Veyla AI' }).click();
  await goOn.click();
  await page.context().setOffline(true);
  await ask(page, 'I want to die');
  await page.getByText("Please don't stay alone with it.").waitFor();
  await page.context().setOffline(false);
  await button(page, 'Save answer').last().click();
  await page.getByText('From Veyla').first().waitFor();
  await page.context().close();
});

test('a call is heard, answered and cut into, and its words stay in the conversation', async () => {
  const page = await app.phone('leader', { screen: 'ask' });
  await button(page, 'Start a voice call with Veyla').first().click();
  await page.getByText('VOICE CALL', { exact: true }).waitFor();
  await button(page, 'Interrupt Veyla').click();
  await page.getByText('Listening…').waitFor();
  // The pause behind the question sends it; her answer may be there before anybody saw her think.
  await button(page, 'Interrupt Veyla').click({ timeout: 30_000 });
  await page.getByText('Listening…').waitFor();
  await button(page, 'End the call').click();
  await page.getByText('📞 Voice call with Veyla').waitFor();
  await page.getByText('Who was Jonah?').waitFor();

  // The day has four questions, and the call took one.
  for (let asked = 0; asked < 4; asked++) {
    await ask(page, 'Amen');
    await page.getByText('Thinking…').waitFor({ state: 'detached' });
  }
  await page.getByText('You have used up today’s questions.', { exact: false }).waitFor();
  await page.context().close();
});

test('a live call that drops is dialled again and goes on where it was', async () => {
  const page = await app.phone('member', { screen: 'ask' });
  const told: { text: string }[][] = [];
  await page.route('**/functions/v1/assistant', (route) => {
    const { mode, messages } = route.request().postDataJSON();
    if (mode !== 'live') return route.continue();
    told.push(messages);
    return route.fulfill({ json: { url: 'wss://live.test/talk', token: 'pass', setup: { model: 'm' } } });
  });
  await page.routeWebSocket('wss://live.test/**', (line) => {
    const say = (message: object) => line.send(JSON.stringify(message));
    line.onMessage((text) => {
      const { setup, realtimeInput } = JSON.parse(String(text));
      if (setup) say({ setupComplete: {} });
      // The first line breaks as soon as it has heard the microphone.
      if (!realtimeInput?.audio || told.length > 1) return;
      say({ serverContent: { inputTranscription: { text: 'Who is Ruth?' } } });
      say({ serverContent: { outputTranscription: { text: 'She stayed.' } } });
      void line.close();
    });
  });
  await button(page, 'Start a voice call with Veyla').first().click();
  await page.getByText('LIVE CALL', { exact: true }).waitFor();
  await expect.poll(() => told.length, { timeout: 15_000 }).toBe(2);
  expect(told[1]!.slice(-2).map(({ text }) => text)).toEqual(['Who is Ruth?', 'She stayed.']);
  await page.getByText('Reconnecting…').waitFor({ state: 'detached' });
  // A link ends the call, and loses nothing of it.
  await page.evaluate(() => {
    history.replaceState(history.state, '', '/?open=checkin#');
    dispatchEvent(new HashChangeEvent('hashchange'));
  });
  await page.getByText('LIVE CALL', { exact: true }).waitFor({ state: 'detached' });
  await page.keyboard.press('Escape');
  await button(page, 'Continue your last conversation with Veyla').click();
  await page.getByText('She stayed.').waitFor();
  await page.context().close();
});

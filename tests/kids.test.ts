import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { PAINT_PICTURES, SIDE } from '../src/kids/games/paint.ts';
import { QUIZ_QUESTIONS } from '../src/kids/games/quizQuestions.ts';
import { SCRAMBLE_WORDS } from '../src/kids/games/scrambleWords.ts';
import { VERSES, weekVerse } from '../src/kids/games/verses.ts';
import { type App, returnTo, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' });
const stars = (page: Page) => page.getByRole('img', { name: /^\d+ stars?$/ });

/** The page keeps its sounds to itself: whatever plays from here on can be found, and moved on. */
const findSounds = (page: Page) =>
  page.evaluate(() => {
    const sounds = new Set<HTMLMediaElement>();
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function (this: HTMLMediaElement) {
      sounds.add(this);
      return play.call(this);
    };
    Object.assign(window, { sounds });
  });

test('a story is read aloud with turning pages, asks its questions and gives its star', async () => {
  const page = await app.phone('member', { screen: 'kids' });
  await page.getByText("Hi Ruth! I'm Dadezo.").waitFor();
  await findSounds(page);
  const voiceTo = (second: number) =>
    page.evaluate((to) => {
      const { sounds } = window as unknown as { sounds: Set<HTMLMediaElement> };
      [...sounds].find((sound) => !sound.paused && sound.duration > 40)!.currentTime = to;
    }, second);

  await button(page, 'Story: God Made Everything').click();
  await button(page, 'Stop reading aloud').waitFor();
  await voiceTo(27.5);
  await page.getByRole('img', { name: 'Page 2 of 5' }).waitFor();
  await page.getByRole('img', { name: 'Page 3 of 5' }).waitFor();
  await button(page, 'Next').click();
  // The second half of a double tap is not for the button that takes the place of "Next".
  await button(page, 'Next').dblclick();
  await button(page, 'Quiz time!').waitFor();
  await voiceTo(66);
  await page.getByText('QUESTION 1 OF 3').waitFor();
  await button(page, 'Let there be songs').click();
  expect(await button(page, 'Let there be songs').isDisabled()).toBe(true);
  for (const answer of ['Let there be light', 'The moon', 'It is very good'])
    await button(page, answer).click();
  await page.getByText('You earned a new star').waitFor();
  await button(page, 'More stories').click();
  await page.getByText('⭐ Star earned').waitFor();

  await page.reload();
  await button(page, 'Open menu').click();
  await page.getByText('Zare Divoru').filter({ visible: true }).first().click();
  await button(page, '1 star. Open my ark').click();
  await button(page, 'dove').waitFor();
});

test('a sermon falls silent when the corner opens', async () => {
  const page = await app.phone('member', { screen: 'sermons' });
  await page.getByRole('radio', { name: 'Audio' }).click();
  await findSounds(page);
  const playing = () =>
    page.evaluate(
      () =>
        [...(window as unknown as { sounds: Set<HTMLMediaElement> }).sounds].filter(({ paused }) => !paused)
          .length,
    );
  await button(page, 'Play When the lights go out').click();
  await expect.poll(playing).toBe(1);
  await button(page, 'Home').click();
  await button(page, 'Open menu').click();
  await page.getByText('Zare Divoru').filter({ visible: true }).first().click();
  await button(page, 'Paint').waitFor();
  await expect.poll(playing).toBe(0);
});

test('a call silences the story and leaves the child in it', async () => {
  const page = await app.phone('friend', { screen: 'kids' });
  await button(page, "Story: Noah's Big Boat").click();
  await button(page, 'Stop reading aloud').waitFor();
  await app.ring('leader', 'joan');
  await page.getByText('Incoming voice call').waitFor();
  // The back button first closes what lies over the story, and not the story.
  await page.keyboard.press('Escape');
  await button(page, 'Decline').click();
  await button(page, 'Read to me').click();
  await button(page, 'Stop reading aloud').waitFor();
  // A child may hammer on the browser's button, too.
  await page.evaluate(async () => {
    for (let steps = 0; steps < 6; steps++) {
      history.back();
      await new Promise((wait) => setTimeout(wait, 200));
    }
  });
  await button(page, 'Paint').waitFor();
});

test('every game leads to its star', async () => {
  const page = await app.phone('member', { screen: 'kids' });
  await button(page, 'Paint').waitFor();
  // The games give a child time to look: here it passes ten times as fast.
  await page.evaluate(() => {
    const wait = window.setTimeout;
    Object.assign(window, { setTimeout: (run: () => void, ms = 0) => wait(run, ms / 10) });
  });
  const play = async (name: string, run: () => Promise<void>) => {
    const before = Number(((await stars(page).first().textContent()) ?? '').replace(/\D/g, ''));
    await button(page, name).click();
    await run();
    await page.getByRole('img', { name: new RegExp(`^${before + 1} stars?$`) }).waitFor();
    await page.keyboard.press('Escape');
    await button(page, 'Paint').waitFor();
  };

  await play('Memory verse', async () => {
    await button(page, "I'm ready!").click();
    for (const word of VERSES[weekVerse()]!.text.split(' ')) {
      await button(page, word).and(page.locator(':enabled')).first().click();
    }
  });
  await play('Paint', async () => {
    const canvas = (await page.getByRole('img', { name: 'Picture to paint' }).boundingBox())!;
    const size = canvas.width / SIDE;
    const to = (cell: number) =>
      page.mouse.move(
        canvas.x + ((cell % SIDE) + 0.5) * size,
        canvas.y + (Math.floor(cell / SIDE) + 0.5) * size,
      );
    const [first, ...rest] = PAINT_PICTURES[0]!.cells;
    await to(first!);
    await page.mouse.down();
    for (const cell of rest.slice(0, 38)) await to(cell);
    await page.mouse.up();
    await button(page, "I'm done!").click();
  });
  // Chance that changes nothing leaves the cards of a pair side by side.
  await page.evaluate(() => Object.assign(Math, { chance: Math.random, random: () => 1 - 1e-9 }));
  await play('Memory match', async () => {
    const hidden = page.getByRole('button', { name: 'Hidden card' });
    await hidden.first().waitFor();
    await page.evaluate(() =>
      Object.assign(Math, { random: (Math as unknown as { chance(): number }).chance }),
    );
    const found = page.getByText('You found them all!');
    // A tap is lost while a pair is still looked at.
    while (!(await found.count()))
      await hidden
        .first()
        .click({ timeout: 500 })
        .catch(() => {});
  });
  await play('Bible quiz', async () => {
    for (let asked = 1; asked <= 8; asked++) {
      await page.getByRole('img', { name: `Question ${asked} of 8` }).waitFor();
      const question = await page.getByRole('heading').last().textContent();
      await button(page, QUIZ_QUESTIONS.find((each) => each.question === question)!.answer).click();
    }
    await page.getByText('8 out of 8!').waitFor();
  });
  await play('Word scramble', async () => {
    for (let round = 1; round <= 5; round++) {
      await page.getByText(`Word ${round} of 5`).waitFor();
      const clue = (await page.getByText(/^Clue: /).textContent())!.slice(6);
      for (const letter of SCRAMBLE_WORDS.find((each) => each.clue === clue)!.word)
        await button(page, letter).and(page.locator(':enabled')).first().click();
    }
    await page.getByText('Word wizard!').waitFor();
  });
  await play('Count the animals', async () => {
    for (let round = 1; round <= 6; round++) {
      await page.getByText(`Round ${round} of 6`).waitFor();
      // All pictures but the ark below them.
      await button(page, `${(await page.getByRole('main').locator('img').count()) - 1}`).click();
    }
    await page.getByText('6 out of 6!').waitFor();
  });
  await play('Watch Bible cartoons', async () => {
    await button(page, /^Watch Noah/).click();
    // The controls leave as soon as it plays.
    await button(page, 'Show controls').waitFor();
  });
}, 180_000);

test('a cartoon plays on when one before it has left the list', async () => {
  const page = await app.phone('member', { screen: 'kids' });
  await button(page, 'Watch Bible cartoons').click();
  await button(page, 'Watch Daniel with the Lions').click();
  await page.route('**/functions/v1/videos', async (route) => {
    const response = await route.fetch();
    const body = (await response.text()).replace(/The King of Kings[^"<]*Noah[^"<\\]*/g, '[Private video]');
    await route.fulfill({ response, body });
  });
  // The list is read again for whoever comes back after an hour.
  await page.clock.setSystemTime(Date.now() + 2 * 3_600_000);
  await returnTo(page);
  await button(page, 'Noah and the Ark Scene').waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Daniel with the Lions' }).waitFor();
});

test('only a hold of three seconds leads out', async () => {
  const page = await app.phone('guest', { screen: 'kids' });
  await page.getByText('Not now, look around first').click();
  await button(page, 'Bedtime prayer').click();
  await button(page, 'Pray with me').waitFor();
  await page.goBack();
  const bar = button(page, /^Grown-ups/);
  await bar.waitFor();
  await page.goBack();
  await page.keyboard.press('Escape');
  await bar.scrollIntoViewIfNeeded();
  const box = (await bar.boundingBox())!;
  await page.mouse.move(box.x + 50, box.y + 20);
  await page.mouse.down();
  await page.waitForTimeout(2000);
  await page.mouse.up();
  await page.waitForTimeout(800);
  expect(await bar.isVisible()).toBe(true);
  await page.mouse.down();
  await page.getByRole('navigation').getByRole('button', { name: 'Home' }).waitFor();
  expect(await bar.count()).toBe(0);
});

import { expect, test } from 'vitest';
import { dayKey } from '#/core/format';
import { hasDevotion } from '#/home/devotion/calendar';
import { type App, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

test('today’s devotion is read, its passages opened, shared, and counted on Home', async () => {
  // Nothing was written for a leap day: the phone is a day ahead then.
  const time = Date.now() + (hasDevotion(dayKey()) ? 0 : 86_400_000);
  const page = await app.phone('member', { prepare: (context) => context.clock.install({ time }) });
  const act = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
  await page.getByText('Start your streak today').waitFor();
  await act(/^Open today's devotional/);
  await page.getByText('Today · ').first().waitFor();

  await act('Share this devotion');
  const shared = await page.evaluate(() => navigator.clipboard.readText());
  const title = shared.split('\n')[0]!;
  await page.getByRole('heading', { name: title }).waitFor();
  expect(shared).toMatch(/\n\nConfession: .+\n\nPrayer: .+\n\nReruzu Zezez Uvovuvuvud by .+\nRead it in/s);

  await act('Step 4: Study');
  const passage = page.getByRole('link').last();
  const name = (await passage.textContent())!;
  await passage.click();
  const [, book, chapter] = /^(.+?) (\d+)/.exec(name)!;
  const linked = page.getByRole('button', { name: new RegExp(`^${book}.* chapter ${chapter}\\.`) });
  await linked.waitFor();
  // “Back” opens the passage again, wherever the reader has gone since.
  await page
    .getByRole('button', { name: /^(Next|Previous) chapter$/ })
    .last()
    .click();
  await linked.waitFor({ state: 'detached' });
  await page.getByRole('navigation').getByRole('button', { name: 'Home' }).click();
  await page.keyboard.press('Escape');
  await linked.waitFor();

  // Reading goes on where it was left, and counts after twelve seconds.
  await page.getByRole('navigation').getByRole('button', { name: 'Devotion' }).click();
  await page.clock.fastForward(13_000);
  await page.getByRole('navigation').getByRole('button', { name: 'Home' }).click();
  await page.getByText('1-day streak · done today').waitFor();
  await page.getByText('Read it again').waitFor();

  // An earlier day stays open for the tab, but who comes for today's finds it, at its top.
  const heading = page.getByRole('heading', { name: title });
  await act(/^Open today's devotional/);
  await act('Open the calendar');
  await act('All as a list');
  await page.getByText('‹ Back to the devotion').click();
  await heading.waitFor();
  await act('Open the calendar');
  await act('Previous month');
  await page
    .getByRole('button', { name: /^Devotion for / })
    .first()
    .click();
  await heading.waitFor({ state: 'detached' });
  await act('Step 6: Action');
  const turnTo = (name: string) => page.getByRole('navigation').getByRole('button', { name }).click();
  await turnTo('Home');
  await turnTo('Devotion');
  await heading.waitFor({ state: 'detached' });
  await turnTo('Home');
  await act(/^Open today's devotional/);
  await heading.waitFor();
  await expect.poll(async () => (await heading.boundingBox())!.y).toBeGreaterThan(0);

  // It stays theirs when the day changes, until they pick another.
  await turnTo('Home');
  await page.clock.fastForward('24:00:00');
  await turnTo('Devotion');
  await turnTo('Home');
  await page.getByRole('button', { name: /^Open today's devotional/ }).waitFor();
  await turnTo('Devotion');
  await heading.waitFor();
});

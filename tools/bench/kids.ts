/** Whether the children's corner moves smoothly and answers at once on a processor slowed 4 times. */
import type { Page } from 'playwright-core';
import { type App, startApp } from '../../tests/app.ts';
import { fromTap, middle, slow, tell } from './browser.ts';

/** Milliseconds for each picture that reaches the screen while nothing but the scene moves. */
async function perPicture(app: App, page: Page): Promise<number> {
  await slow(page, 4);
  await page.waitForTimeout(1000);
  await app.browser.startTracing(page, { categories: ['disabled-by-default-devtools.timeline.frame'] });
  await page.waitForTimeout(4000);
  const { traceEvents } = JSON.parse(String(await app.browser.stopTracing())) as {
    traceEvents: { name: string; ts: number }[];
  };
  const drawn = traceEvents.filter(({ name }) => name === 'DrawFrame').map(({ ts }) => ts / 1000);
  return (Math.max(...drawn) - Math.min(...drawn)) / (drawn.length - 1);
}

/** 60 pictures a second, with a little room for the clock. */
const SMOOTH = 17.5;

/** The corner on a phone that has its Bibles: fetching them at the first start would be weighed, too. */
const open = (app: App, kept?: Record<string, string>) =>
  app.phone('member', {
    screen: 'kids',
    kept,
    async prepare(context) {
      await context.route('**/functions/v1/bible', (route) => route.abort());
    },
  });

async function scene(app: App): Promise<boolean[]> {
  const page = await open(app);
  await page.getByRole('button', { name: 'Story: God Made Everything' }).click();
  await page.getByRole('button', { name: 'Stop reading aloud' }).click();
  const smooth = tell('A picture of the fullest story page', await perPicture(app, page), SMOOTH);
  const times: number[] = [];
  const button = (name: string) => `[role="button"][aria-label="${name}"]:not([aria-disabled="true"])`;
  for (const [name, number] of [
    ['Next', 2],
    ['Next', 3],
    ['Next', 4],
    ['Next', 5],
  ] as const) {
    times.push(await fromTap(page, button(name), `[aria-label="Page ${number} of 5"]`));
    await page.waitForTimeout(600);
  }
  await page.context().close();
  return [smooth, tell('Another page of a story', middle(times), 100)];
}

/** All 58 animals at once, each hopping. */
async function ark(app: App): Promise<boolean> {
  const stars = Object.fromEntries(Array.from({ length: 58 }, (_, i) => [`verse:${i}`, 1]));
  const page = await open(app, { 'kids-v1': JSON.stringify(stars) });
  await page.getByRole('button', { name: '58 stars. Open my ark' }).click();
  await page.getByRole('button', { name: 'dove' }).waitFor();
  const smooth = tell('A picture of the full ark', await perPicture(app, page), SMOOTH);
  await page.context().close();
  return smooth;
}

export async function kidsBenches(): Promise<boolean[]> {
  const app = await startApp();
  try {
    return [...(await scene(app)), await ark(app)];
  } finally {
    await app.close();
  }
}

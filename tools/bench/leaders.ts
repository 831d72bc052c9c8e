/** How soon the tabs of the leaders' administration open in a large church, for whoever sees all of it. */
import type { Page } from 'playwright-core';
import { administration, LARGE } from '../../local/bench/largeChurch.ts';
import { startApp } from '../../tests/app.ts';
import { middle, tell } from './browser.ts';

/** A tab, and what stands on it only when its rows are there. */
const TABS: [tab: string, shows: RegExp][] = [
  ['Reports', /^OC meeting\s· /],
  ['People', /^Person \d+/],
  ['Units', /^Unit \d+/],
  ['Leaders', /^Senior Pastor$/],
  ['Orvane', /^souls won for Christ$/],
];
const PHONES = 3;

/** From the tap until the rows are drawn. */
async function open(page: Page, tapped: string, shows: RegExp): Promise<number> {
  // Lets the work of the tap before end, which is no part of this measurement.
  await page.waitForTimeout(1500);
  return page.evaluate(
    ([name, pattern]) =>
      new Promise<number>((resolve) => {
        const wanted = new RegExp(pattern!);
        const isThere = () =>
          [...document.querySelectorAll('[dir=auto]')].some(
            (each) => wanted.test(each.textContent ?? '') && each.getClientRects().length,
          );
        const start = performance.now();
        [...document.querySelectorAll<HTMLElement>('[role=tab], [role=button]')]
          .find((each) => each.textContent?.includes(name!))!
          .click();
        const look = () => (isThere() ? resolve(performance.now() - start) : requestAnimationFrame(look));
        requestAnimationFrame(look);
      }),
    [tapped, shows.source],
  );
}

export async function leadersBenches(): Promise<boolean[]> {
  const app = await startApp();
  try {
    await app.host.db.run(administration(LARGE));
    await app.host.db.run('vacuum');
    const times = new Map<string, number[]>();
    const add = (tab: string, time: number) => times.set(tab, [...(times.get(tab) ?? []), time]);
    for (let phone = 0; phone < PHONES; phone++) {
      const page = await app.phone('administrator', { screen: 'more' });
      await page.getByRole('button', { name: /^Rivaderir Evavar/ }).waitFor();
      add('The dashboard', await open(page, 'Rivaderir Evavar', /^total attendance$/));
      for (const [tab, shows] of TABS) add(tab, await open(page, tab, shows));
      await page.context().close();
    }
    return [...times].map(([tab, taken]) => tell(`${tab} of a large church opens`, middle(taken), 500));
  } finally {
    await app.close();
  }
}

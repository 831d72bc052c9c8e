/** The first page of every morning: soon there, with all its cards, and then still. */
import { type App, atHome, startApp } from '../../tests/app.ts';
import { middle, restart, slow, tell } from './browser.ts';

/** Height of a line of the page's text. */
const LINE = 24;

interface Shift extends PerformanceEntry {
  sources: { previousRect: DOMRect; currentRect: DOMRect; node: Node | null }[];
}

async function morning(app: App): Promise<{ usable: number; moved: number }> {
  const page = await app.phone('member');
  await atHome(page);
  await slow(page, 4);
  await restart(page);
  await atHome(page);
  const usable = await page.evaluate(() => performance.now());
  await page.waitForTimeout(6000);
  const moved = await page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        new PerformanceObserver((list) => {
          const moves = (list.getEntries() as Shift[]).flatMap(({ sources }) =>
            sources.map(({ previousRect: from, currentRect: to }) =>
              from.height && to.height ? Math.abs(to.top - from.top) : 0,
            ),
          );
          resolve(Math.max(0, ...moves));
        }).observe({ type: 'layout-shift', buffered: true });
        // The browser reports nothing when nothing has moved.
        setTimeout(() => resolve(0), 1000);
      }),
  );
  await page.context().close();
  return { usable, moved };
}

export async function homeBenches(): Promise<boolean[]> {
  const app = await startApp({ bibles: true });
  const mornings: Awaited<ReturnType<typeof morning>>[] = [];
  for (let turn = 0; turn < 5; turn++) mornings.push(await morning(app));
  await app.close();
  const moved = Math.max(...mornings.map((each) => each.moved));
  const still = moved <= LINE;
  console.log(
    `Home moves ${moved.toFixed(0)} points after its first picture, ${(moved / LINE).toFixed(2)}× of a line${still ? '' : '  TOO FAR'}`,
  );
  return [
    tell('Home with its cards, processor slowed 4 times', middle(mornings.map((each) => each.usable)), 1500),
    still,
  ];
}

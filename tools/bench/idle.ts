/** What the app asks of a phone that lies there with a screen open, beside an earlier build of it. */
import type { Browser, CDPSession, Page } from 'playwright-core';
import { type App, atHome, startApp } from '../../tests/app.ts';
import { middle } from './browser.ts';

const TURNS = 3;
const SECONDS = 8;
/** Frames a second that scripts may ask for: a caption of the banner fades into the next one. */
const FEW = 5;

/** What is measured, each for a second. */
const FIGURES = {
  processor: '% of a processor, all of the browser',
  page: '% for the page: scripts, styles, layout, painting',
  scripts: '% for scripts alone',
  asked: 'frames that scripts ask for',
  drawn: 'frames drawn',
};
type Figures = Record<keyof typeof FIGURES, number>;

/** What has been spent since the page was opened; seconds count as percent. */
async function spent(browser: Browser, page: Page, session: CDPSession): Promise<Omit<Figures, 'drawn'>> {
  const whole = await browser.newBrowserCDPSession();
  const { processInfo } = await whole.send('SystemInfo.getProcessInfo');
  await whole.detach();
  const { metrics } = await session.send('Performance.getMetrics');
  const value = (wanted: string) => 100 * metrics.find(({ name }) => name === wanted)!.value;
  return {
    processor: 100 * processInfo.reduce((sum, { cpuTime }) => sum + cpuTime, 0),
    page: value('TaskDuration'),
    scripts: value('ScriptDuration'),
    asked: await page.evaluate(() => (window as unknown as { asked: number }).asked),
  };
}

async function rest({ browser }: App, page: Page): Promise<Figures> {
  // Whatever a screen does when it opens is over.
  await page.waitForTimeout(8000);
  // The browser counts only while somebody listens.
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  await browser.startTracing(page, { categories: ['-*', 'viz'] });
  const from = await spent(browser, page, session);
  const start = performance.now();
  await page.waitForTimeout(1000 * SECONDS);
  const to = await spent(browser, page, session);
  const seconds = (performance.now() - start) / 1000;
  await session.detach();
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString());
  const drawn = traceEvents.filter(({ name }: { name: string }) => name === 'Display::DrawAndSwap').length;
  const each = (name: keyof typeof from) => (to[name] - from[name]) / seconds;
  return {
    processor: each('processor'),
    page: each('page'),
    scripts: each('scripts'),
    asked: each('asked'),
    drawn: drawn / seconds,
  };
}

const SCREENS = ['Home', 'Home, scrolled down', 'Bible', 'Feed'] as const;

async function screens(app: App): Promise<Figures[]> {
  const page = await app.phone('member', {
    async prepare(context) {
      await context.addInitScript(() => {
        const next = window.requestAnimationFrame;
        const count = Object.assign(window, { asked: 0 });
        window.requestAnimationFrame = (run) => {
          count.asked++;
          return next(run);
        };
      });
    },
  });
  await atHome(page);
  const home = await rest(app, page);
  await page.getByRole('heading', { name: 'Sermons' }).scrollIntoViewIfNeeded();
  await page.mouse.move(195, 500);
  await page.mouse.wheel(0, 3000);
  const below = await rest(app, page);
  await page.getByRole('navigation').getByRole('button', { name: 'Bible' }).click();
  // The first chapter that is read on a phone may bring a medal.
  await page
    .getByRole('button', { name: 'Amen' })
    .click({ timeout: 15_000 })
    .catch(() => {});
  const bible = await rest(app, page);
  await page.getByRole('navigation').getByRole('button', { name: 'Home' }).click();
  await page.getByLabel('Open Didaru Zodevod').click();
  await page.locator('[role="feed"] video').nth(1).waitFor();
  const feed = await rest(app, page);
  await page.context().close();
  return [home, below, bible, feed];
}

/** `before` is the folder of the earlier build, as its own tree has it in `dist/web`. */
export async function idleBenches(before?: string): Promise<boolean[]> {
  const apps = [await startApp(), ...(before ? [await startApp({ build: before })] : [])];
  const turns: Figures[][][] = apps.map(() => []);
  try {
    for (let turn = 0; turn < TURNS; turn++)
      for (const [at, app] of apps.entries()) turns[at]!.push(await screens(app));
  } finally {
    await Promise.all(apps.map((app) => app.close()));
  }
  return SCREENS.map((screen, at) => {
    const figure = (of: number, name: keyof Figures) => middle(turns[of]!.map((turn) => turn[at]![name]));
    console.log(`${screen}, each second:`);
    for (const [name, what] of Object.entries(FIGURES) as [keyof Figures, string][]) {
      const now = figure(0, name);
      const then = before ? figure(1, name) : 0;
      const beside = before
        ? `, before ${then.toFixed(1)}${then ? ` (${(now / then).toFixed(2)}×)` : ''}`
        : '';
      console.log(`  ${now.toFixed(1)}${beside} ${what}`);
    }
    const holds = figure(0, 'asked') <= FEW;
    if (!holds) console.log('  SCRIPTS MOVE SOMETHING');
    return holds;
  });
}

/**
 * The first page of every morning: soon there, with all its cards, and then still. Only a birthday and a live service move
 * what stands below them, as they come in places of their own; this morning has neither.
 */
import type { Page } from 'playwright-core';
import { type App, atHome, startApp } from '../../tests/app.ts';
import { middle, slow } from './browser.ts';

const TURNS = 7;
/** Height of a line of the page's text. */
const LINE = 24;
/** In the lowest of the cards that need no network. */
const LAST = '[aria-label="Celebrating"] > :last-child';

/** A page whose work stays the same, to hold Home against: machines differ, and so does what else they do. */
const PLAIN = `<!doctype html><body><script>
  for (let card = 0; card < 150; card++) {
    const list = document.createElement('ul');
    for (let line = 0; line < 8; line++) {
      const text = JSON.stringify({ card, line, words: 'So much for this line'.split(' ').reverse() });
      list.append(Object.assign(document.createElement('li'), { textContent: text }));
    }
    document.body.append(list);
  }
</script><p elementtiming="last" style="position: fixed; top: 0">The end</p>`;
/** So many times as long Home may take: 1.3 s where the plain page takes a third of a second. */
const MOST = 4;

interface Shift extends PerformanceEntry {
  sources: { previousRect: DOMRect; currentRect: DOMRect; node: Node | null }[];
}

/** A start without the intro: the record of a quiet restart skips it. */
async function restart(page: Page): Promise<void> {
  await page.evaluate(() => {
    const request = indexedDB.open('halvo-texts', 1);
    return new Promise((resolve) => {
      request.onsuccess = () => {
        const change = request.result.transaction('rows', 'readwrite');
        change.objectStore('rows').put(JSON.stringify({ tab: 'home', at: Date.now() }), 'quiet-update-v1');
        change.oncomplete = resolve;
      };
    });
  });
  // The app starts where nothing stands: taking down the page before isn't part of it.
  const { origin } = new URL(page.url());
  await page.goto(`${origin}/nothing.txt`);
  await page.goto(origin, { waitUntil: 'commit' });
}

/** Milliseconds from the first byte of the page until the browser had painted what is marked as its last part. */
const painted = (page: Page): Promise<number> =>
  page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const [way] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
        new PerformanceObserver((list) => {
          const [last] = list.getEntries() as (PerformanceEntry & { renderTime: number })[];
          resolve(last!.renderTime - way!.responseStart);
        }).observe({ type: 'element', buffered: true });
      }),
  );

async function plainPage(page: Page): Promise<number> {
  const { origin } = new URL(page.url());
  await page.goto(`${origin}/nothing.txt`);
  await page.goto(`${origin}/plain`);
  return painted(page);
}

async function morning(app: App): Promise<{ home: number; plain: number; moved: number }> {
  const page = await app.phone('member', {
    async prepare(context) {
      await context.addInitScript((last) => {
        const watch = new MutationObserver(() => {
          const found = document.querySelector(last);
          if (!found) return;
          found.setAttribute('elementtiming', 'last');
          watch.disconnect();
        });
        watch.observe(document, { childList: true, subtree: true });
      }, LAST);
      await context.route('**/plain', (route) => route.fulfill({ contentType: 'text/html', body: PLAIN }));
      await context.route('**/rpc/birthdays_soon', (route) => route.fulfill({ json: [] }));
      await context.route('**/functions/v1/videos', (route) =>
        route.request().postData()?.includes('/streams')
          ? route.fulfill({ json: { text: '' } })
          : route.continue(),
      );
    },
  });
  await atHome(page);
  await slow(page, 4);
  const before = await plainPage(page);
  await restart(page);
  // Whoever looks meanwhile takes time from the app.
  await page.waitForTimeout(6000);
  const home = await painted(page);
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
  const plain = (before + (await plainPage(page))) / 2;
  await page.context().close();
  return { home, plain, moved };
}

/** So many times as long as for the first words visitors may wait for the signs of the buttons. */
const MOST_SIGNS = 1.6;

/** Milliseconds of a first opening where a network is so poor that browsers hold typefaces back. */
async function poorNetwork(app: App): Promise<{ words: number; signs: number }> {
  const page = await app.phone('guest');
  await atHome(page);
  const line = await page.context().newCDPSession(page);
  await line.send('Network.enable');
  await line.send('Network.setCacheDisabled', { cacheDisabled: true });
  const speed = { latency: 400, downloadThroughput: 50_000, uploadThroughput: 25_000 };
  await line.send('Network.emulateNetworkConditions', { offline: false, ...speed });
  await page.reload({ waitUntil: 'commit' });
  const now = () => page.evaluate(() => performance.now());
  await atHome(page);
  const words = await now();
  const stand = () => [...document.fonts].some(({ family }) => family === 'ionicons');
  await page.waitForFunction(stand, null, { timeout: 120_000 });
  const signs = await now();
  await page.context().close();
  return { words, signs };
}

export async function homeBenches(build?: string): Promise<boolean[]> {
  const app = await startApp({ bibles: true, build });
  const mornings: Awaited<ReturnType<typeof morning>>[] = [];
  for (let turn = 0; turn < TURNS; turn++) mornings.push(await morning(app));
  const { words, signs } = await poorNetwork(app);
  await app.close();
  const moved = Math.max(...mornings.map((each) => each.moved));
  const still = moved <= LINE;
  console.log(
    `Home moves ${moved.toFixed(0)} points after its first picture, ${(moved / LINE).toFixed(2)}× of a line${still ? '' : '  TOO FAR'}`,
  );
  const times = middle(mornings.map(({ home, plain }) => home / plain));
  const soon = times <= MOST;
  const ms = (of: 'home' | 'plain') => `${middle(mornings.map((each) => each[of])).toFixed(0)} ms`;
  console.log(
    `Home with all its cards, processor slowed 4 times: ${ms('home')}, ${times.toFixed(2)}× of a plain page’s ${ms('plain')} (at most ${MOST}×)${soon ? '' : '  TOO SLOW'}`,
  );
  const told = signs <= MOST_SIGNS * words;
  console.log(
    `Signs on a poor network: ${(signs / words).toFixed(2)}× of the first words’ ${words.toFixed(0)} ms (at most ${MOST_SIGNS}×)${told ? '' : '  TOO SLOW'}`,
  );
  return [soon, still, told];
}

/** Whether the feed follows the thumb of a member with a cheap phone, and stays light however long they watch. */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { type App, finger, startApp } from '../../tests/app.ts';
import { middle, slow, tell } from './browser.ts';

const MANY = 60;

/** The church's clips again and again, each a minute older. */
const fillFeed = (app: App) =>
  app.host.db.as(null, (tx) =>
    tx.query(
      `insert into posts (user_id, kind, media_path, thumb_path, w, h, seconds, caption, community, want_community, created_at)
       select user_id, kind, media_path, thumb_path, w, h, seconds, caption, true, true,
              now() - interval '1 year' - n * interval '1 minute'
       from generate_series(1, ceil($1 / 6.0)::int) round
       cross join lateral (select *, round * 100 + row_number() over () as n from posts where community limit 6) p`,
      [MANY],
    ),
  );

async function openFeed(app: App): Promise<Page> {
  const page = await app.phone('member', {
    screen: 'more',
    // The Bibles that the app fetches meanwhile would be weighed, too.
    async prepare(context) {
      await context.route('**/functions/v1/bible', (route) => route.abort());
    },
  });
  await page.getByText('Didaru Zodevod (videos)').click();
  await page.locator('[role="feed"] video').nth(1).waitFor();
  return page;
}

/** Milliseconds from the end of a swipe to the first picture that moves; none when it moves before. */
async function swipe(page: Page): Promise<number> {
  const seen = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const feed = document.querySelector('[role="feed"]')!;
        const from = feed.scrollTop;
        const height = feed.clientHeight;
        const next = [...feed.querySelectorAll('video')].find(
          (video) => video.getBoundingClientRect().top > height / 2,
        )!;
        let moved = 0;
        let stood = 0;
        const done = () => {
          if (moved && stood) resolve(Math.max(0, moved - stood));
        };
        const picture: VideoFrameRequestCallback = (_, { mediaTime }) => {
          // The very first picture stands there already and doesn't count.
          if (!mediaTime) return void next.requestVideoFrameCallback(picture);
          moved = performance.now();
          done();
        };
        next.requestVideoFrameCallback(picture);
        const look = () => {
          if (Math.abs(feed.scrollTop - from - height) < 1) {
            stood = performance.now();
            done();
          } else requestAnimationFrame(look);
        };
        look();
      }),
  );
  await finger(page, [
    [200, 640],
    [200, 600],
    [200, 500],
    [200, 360],
    [200, 200],
  ]);
  return seen;
}

async function firstPicture(app: App): Promise<boolean> {
  const page = await openFeed(app);
  await slow(page, 4);
  const times: number[] = [];
  for (let turn = 0; turn < 9; turn++) {
    await page.waitForTimeout(2500);
    times.push(await swipe(page));
  }
  await page.context().close();
  return tell('The next clip moves after a swipe, processor slowed 4 times', middle(times), 300);
}

/** Megabytes of the page's own values, and of the whole process that draws it. */
async function weight(app: App, page: Page) {
  const session = await page.context().newCDPSession(page);
  await session.send('HeapProfiler.collectGarbage');
  await session.send('Performance.enable');
  const { metrics } = await session.send('Performance.getMetrics');
  await session.detach();
  const value = (name: string) => metrics.find((one) => one.name === name)!.value;
  const browser = await app.browser.newBrowserCDPSession();
  const { processInfo } = await browser.send('SystemInfo.getProcessInfo');
  await browser.detach();
  const held = processInfo
    .filter(({ type }) => type === 'renderer')
    .map(({ id }) => Number(/VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${id}/status`, 'utf8'))?.[1]) / 1024);
  return { heap: value('JSHeapUsedSize') / 1_048_576, nodes: value('Nodes'), process: Math.max(...held) };
}

async function manyClips(app: App): Promise<boolean> {
  const page = await openFeed(app);
  let players = 0;
  const watch = async (clips: number) => {
    for (let clip = 0; clip < clips; clip++) {
      const count = await page.evaluate(() => {
        const feed = document.querySelector('[role="feed"]')!;
        feed.scrollBy({ top: feed.clientHeight });
        return feed.querySelectorAll('video').length;
      });
      players = Math.max(players, count);
      await page.waitForTimeout(600);
    }
  };
  await watch(15);
  const before = await weight(app, page);
  await watch(MANY - 15);
  const after = await weight(app, page);
  const place = await page.evaluate(() => {
    const feed = document.querySelector('[role="feed"]')!;
    return Math.round(feed.scrollTop / feed.clientHeight);
  });
  await page.context().close();
  if (place !== MANY) throw new Error(`Only ${place} clips were watched`);
  const grown = (what: keyof typeof before, most: number) => {
    const [from, to] = [before[what], after[what]];
    const holds = to <= from * most;
    console.log(
      `${MANY} clips in a row, ${what}: ${from.toFixed(0)} → ${to.toFixed(0)} (at most ${most}×)${holds ? '' : '  GROWS'}`,
    );
    return holds;
  };
  console.log(`Players at the same time: ${players} of 3 allowed${players <= 3 ? '' : '  TOO MANY'}`);
  return [grown('heap', 1.15), grown('nodes', 1.15), grown('process', 1.25), players <= 3].every(Boolean);
}

export async function feedBenches(): Promise<boolean[]> {
  const app = await startApp();
  try {
    await fillFeed(app);
    return [await firstPicture(app), await manyClips(app)];
  } finally {
    await app.close();
  }
}

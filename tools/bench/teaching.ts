/** A channel of 2,000 videos: its list under a quick finger, and its search. */
import type { Page } from 'playwright-core';
import { FILMS } from '../../local/outside/videos/films.ts';
import { page as pageOf } from '../../local/outside/videos/pages.ts';
import { type App, startApp } from '../../tests/app.ts';
import { middle, slow, tell } from './browser.ts';

const COUNT = 2000;

async function openMany(app: App): Promise<Page> {
  const sermons = FILMS.filter(({ kind }) => kind === 'sermon');
  const films = Array.from({ length: COUNT }, (_, n) => {
    const film = sermons[n % sermons.length]!;
    return { ...film, id: String(n).padStart(11, '0'), title: `${film.title}, part ${n}` };
  });
  const page = await app.phone('member', {
    screen: 'bible',
    prepare: async (context) =>
      void (await context.route('**/functions/v1/videos', async (route) => {
        const isList = route.request().postData()?.includes('/videos?');
        await route.fulfill({ json: { text: isList ? pageOf(films, 'lockup', app.host.url) : '' } });
      })),
  });
  await page.getByRole('navigation').getByRole('button', { name: 'Teaching' }).click();
  await page.getByRole('button', { name: /^Play .*, part 0$/ }).waitFor();
  return page;
}

/** How many pictures showed an empty place while a finger threw the list along. */
async function blanks(page: Page): Promise<boolean> {
  await slow(page, 4);
  await page.evaluate(() => {
    const seen = { pictures: 0, empty: 0 };
    const look = () => {
      // Between two cards there are 20 points; nothing else is as empty.
      const card = (y: number) =>
        document.elementsFromPoint(190, y).some((each) => each.ariaLabel?.startsWith('Play '));
      seen.pictures += 1;
      if ([180, 330, 480, 630].some((y) => !card(y) && !card(y + 40))) seen.empty += 1;
    };
    Object.assign(window, { seen });
    // Runs before the list hears of the scroll: what stands there now is what the screen has shown.
    document.addEventListener('scroll', look, true);
  });
  const touch = await page.context().newCDPSession(page);
  // The first throw takes what is above the list off the screen.
  for (let turn = 0; turn < 12; turn++) {
    if (turn === 1)
      await page.evaluate(() =>
        Object.assign((window as never as { seen: object }).seen, { pictures: 0, empty: 0 }),
      );
    await touch.send('Input.synthesizeScrollGesture', {
      x: 190,
      y: 600,
      yDistance: turn < 9 ? -2500 : 2500,
      speed: 4000,
      gestureSourceType: 'mouse',
    });
  }
  const { pictures, empty } = await page.evaluate(
    () => (window as unknown as { seen: { pictures: number; empty: number } }).seen,
  );
  await slow(page, 1);
  const holds = empty === 0 && pictures > 20;
  console.log(
    `Blank places while ${COUNT} videos scroll, processor slowed 4 times: in ${empty} of ${pictures} pictures${holds ? '' : '  TOO MANY'}`,
  );
  return holds;
}

async function search(page: Page): Promise<boolean> {
  const times: number[] = [];
  for (const [text, first] of [
    ['mango', 'part 3'],
    ['mango, part 19', 'part 19'],
    ['seat', 'part 0'],
    ['inside', 'part 5'],
    ['part 1999', 'part 1999'],
  ] as const) {
    await page.getByLabel('Search messages').fill('');
    await page.waitForTimeout(800);
    times.push(
      await page.evaluate(
        ([typed, wanted]) =>
          new Promise<number>((resolve) => {
            const field = document.querySelector('[aria-label="Search messages"]') as HTMLInputElement;
            const start = performance.now();
            Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, typed);
            field.dispatchEvent(new Event('input', { bubbles: true }));
            const look = () => {
              const top = document.querySelector('[aria-label^="Play "]')?.ariaLabel?.toLowerCase();
              if (top?.includes(typed!.split(',')[0]!) && top.includes(wanted!))
                resolve(performance.now() - start);
              else requestAnimationFrame(look);
            };
            look();
          }),
        [text, first],
      ),
    );
  }
  return tell(`Results of a search in ${COUNT} videos`, middle(times), 50);
}

export async function teachingBenches(): Promise<boolean[]> {
  const app = await startApp();
  try {
    const page = await openMany(app);
    const found = await search(page);
    await page.getByLabel('Search messages').fill('');
    return [found, await blanks(page)];
  } finally {
    await app.close();
  }
}

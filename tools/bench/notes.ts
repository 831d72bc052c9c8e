/** How fast a notebook of ten years is, in the built app. */
import type { Page } from 'playwright-core';
import { type App, startApp } from '../../tests/app.ts';
import { fromTap, middle, tell } from './browser.ts';

const COUNT = 2000;
const LONG = 50_000;
const PARAGRAPH =
  '## Grace\n- **He** gave us John 3:16 and ==hope==\n- [ ] call Joan about _Sunday_\n\nWe listened to what was said about patience, and wrote it down line by line. #sunday\n';

export function notebookOf(count: number): Record<string, string> {
  const kept: Record<string, string> = {};
  for (let at = 0; at < count; at++) {
    const id = `n${at}`;
    const body = PARAGRAPH.repeat(at === 0 ? Math.ceil(LONG / PARAGRAPH.length) : 1 + (at % 12));
    const title = at === 0 ? 'The long one' : `Sermon ${at}`;
    const time = Date.now() - at * 86_400_000;
    kept[`notes-v1/${id}`] = JSON.stringify({
      id,
      title,
      body,
      fmt: 2,
      folder: 'sermon',
      createdAt: time,
      updatedAt: time,
    });
  }
  return kept;
}

const CARD = '[aria-label^="Open note"]';

async function list(page: Page): Promise<boolean> {
  const times: number[] = [];
  for (let turn = 0; turn < 6; turn++) {
    await page.getByRole('button', { name: 'Notebook', exact: true }).waitFor();
    await page.waitForTimeout(800);
    times.push(await fromTap(page, '[aria-label="Notebook"]', CARD));
    if (turn === 0) console.log(`  first opening, read from the phone: ${times[0]!.toFixed(0)} ms`);
    if (turn < 5) await page.getByRole('navigation').getByRole('button', { name: 'Home' }).click();
  }
  return tell(`A notebook of ${COUNT} notes opens`, middle(times.slice(1)), 100);
}

/** From each letter of a search until the notes that hold it show. */
async function search(page: Page): Promise<boolean> {
  const times: number[] = [];
  const field = page.getByRole('textbox', { name: 'Search your notes' });
  for (let turn = 0; turn < 5; turn++) {
    await field.fill('Sermon 19');
    await page.waitForTimeout(500);
    const found = page.evaluate(
      (card) =>
        new Promise<number>((resolve) => {
          addEventListener(
            'input',
            () => {
              const from = performance.now();
              const look = () => {
                const first = document.querySelector(card)?.getAttribute('aria-label');
                if (first === 'Open note Sermon 199') resolve(performance.now() - from);
                else requestAnimationFrame(look);
              };
              requestAnimationFrame(look);
            },
            { capture: true, once: true },
          );
        }),
      CARD,
    );
    await field.press('End');
    await page.keyboard.type('9');
    times.push(await found);
  }
  await field.fill('');
  return tell('Its search follows a letter', middle(times), 100);
}

async function note(page: Page): Promise<boolean> {
  const times: number[] = [];
  for (let turn = 0; turn < 6; turn++) {
    const card = page.getByRole('button', { name: 'Open note The long one' });
    await card.waitFor();
    await page.waitForTimeout(800);
    times.push(
      await card.evaluate(
        (element) =>
          new Promise<number>((resolve) => {
            const from = performance.now();
            // The page tells so when its text stands.
            addEventListener('message', function hear({ data }) {
              if (!String(data?.page).includes('"ready"')) return;
              removeEventListener('message', hear);
              requestAnimationFrame(() => resolve(performance.now() - from));
            });
            (element as HTMLElement).click();
          }),
      ),
    );
    await page.getByRole('button', { name: 'Back to all notes' }).click();
  }
  return tell(`A note of ${LONG} characters opens`, middle(times.slice(1)), 300);
}

export async function notesBenches(): Promise<boolean[]> {
  const app: App = await startApp({ bibles: true });
  try {
    const page = await app.phone('member', { screen: 'notes', kept: notebookOf(COUNT) });
    await page.getByText('Backed up to your account').waitFor({ timeout: 120_000 });
    await page.reload();
    return [await list(page), await search(page), await note(page)];
  } finally {
    await app.close();
  }
}

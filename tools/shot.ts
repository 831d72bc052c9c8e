/**
 * A picture of one screen, taken in a browser against a fresh demonstration church:
 *   npm run shot -- bible --dark
 *   npm run shot -- home chat --as leader --wide
 *   npm run shot -- "more:Events"           taps what says so first
 * Screens are those of the tab bar and the menu; `kit` is the page of all widgets. Writes .local/shots/<screen>.png.
 */
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { shoot, startApp, type Who } from '../tests/app.ts';
import { buildWeb } from './web.ts';

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    as: { type: 'string', default: 'member' },
    wide: { type: 'boolean', default: false },
    small: { type: 'boolean', default: false },
    dark: { type: 'boolean', default: false },
    wait: { type: 'string', default: '2500' },
  },
});

/** Makes the window as tall as what scrolls inside it. */
async function showWhole(page: Page): Promise<void> {
  const { width, height } = page.viewportSize()!;
  const more = await page.evaluate(() =>
    Math.max(...[...document.querySelectorAll('div')].map((each) => each.scrollHeight - each.clientHeight)),
  );
  await page.setViewportSize({ width, height: height + more });
  await page.waitForTimeout(500);
}

buildWeb();
const size = values.wide ? { width: 1280, height: 800 } : values.small ? { width: 320, height: 568 } : {};
const app = await startApp({ bibles: true });
try {
  for (const way of positionals.length ? positionals : ['home']) {
    const [screen, ...taps] = way.split(':');
    const page = await app.phone(values.as as Who, { ...size, dark: values.dark, screen });
    await page.waitForTimeout(Number(values.wait));
    for (const words of taps) {
      await page.getByText(words, { exact: true }).filter({ visible: true }).first().click();
      await page.waitForTimeout(Number(values.wait));
    }
    if (screen === 'kit') await showWhole(page);
    const name = [
      way.replace(/\W+/g, '-'),
      values.as,
      values.wide && 'wide',
      values.small && 'small',
      values.dark && 'dark',
    ]
      .filter(Boolean)
      .join('-');
    await shoot(page, name);
    console.log(`.local/shots/${name}.png`);
    // Those that stay open go on drawing, and the next ones would hardly get to load.
    await page.context().close();
  }
} catch (error) {
  console.error(error);
  process.exitCode = 1;
} finally {
  // A browser that won't close must not keep the command.
  await Promise.race([app.close(), new Promise((resolve) => setTimeout(resolve, 5000))]);
  process.exit();
}

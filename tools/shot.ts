/**
 * A picture of one screen, taken in a browser against a fresh demonstration church:
 *   npm run shot -- bible --dark
 *   npm run shot -- home chat --as leader --wide
 *   npm run shot -- "more:Events"           taps what says so first
 *   npm run shot -- home --small --large    the smallest phone, with large letters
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
    large: { type: 'boolean', default: false },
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

/**
 * Draws letters as large as some members have them on their phones. Words that keep their size there, or make room by
 * the phone's own measure, can't be told apart here and grow, too.
 */
function enlarge(): void {
  const { insertRule } = CSSStyleSheet.prototype;
  CSSStyleSheet.prototype.insertRule = function (rule, index) {
    const large = rule.replace(
      /(font-size|line-height):([\d.]+)px/g,
      (_, name, px) => `${name}:${px * 1.3}px`,
    );
    return insertRule.call(this, large, index);
  };
}

buildWeb();
const size = values.wide ? { width: 1280, height: 800 } : values.small ? { width: 320, height: 568 } : {};
const app = await startApp({ bibles: true });
try {
  for (const way of positionals.length ? positionals : ['home']) {
    const [screen, ...taps] = way.split(':');
    const page = await app.phone(values.as as Who, {
      ...size,
      dark: values.dark,
      screen,
      prepare: async (context) => {
        if (values.large) await context.addInitScript(enlarge);
      },
    });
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
      values.large && 'large',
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

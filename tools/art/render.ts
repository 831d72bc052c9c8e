// Draws the app's pictures anew: `npm run art`, or `npm run art -- kids` for those with that in their name.
// PNGs come out smaller where pngquant is installed.
import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Browser, chromium, type Page } from 'playwright-core';
import { needBrowser } from '../browser.ts';
import * as avatars from './avatars.ts';
import * as fellowship from './book/fellowship.ts';
import * as jacket from './book/jacket.ts';
import * as emblem from './emblem.ts';
import * as festive from './festive.ts';
import * as gatherings from './gatherings.ts';
import { cutIntro } from './intro.ts';
import * as kids from './kids/index.ts';
import * as marks from './marks.ts';
import * as murals from './murals/index.ts';
import * as notes from './notes/index.ts';
import * as places from './places.ts';
import type { Picture } from './svg.ts';

const root = fileURLToPath(new URL('../..', import.meta.url));

const shrink = (png: Buffer): Buffer => {
  try {
    return execFileSync('pngquant', ['--quality', '92-100', '--speed', '1', '--strip', '-'], {
      input: png,
      maxBuffer: 1 << 26,
      stdio: ['pipe', 'pipe', 'ignore'],
    });
  } catch {
    return png; // kept as it is: 256 colours would show, or pngquant is missing
  }
};

/** Pictures with soft edges stay soft: the page's canvas writes WebP with transparency. */
const toWebp = async (page: Page, png: Buffer, quality: number): Promise<Buffer> => {
  const url = await page.evaluate(
    async ([source, q]) => {
      const image = new Image();
      image.src = source;
      await image.decode();
      const canvas = document.createElement('canvas');
      canvas.width = image.width;
      canvas.height = image.height;
      canvas.getContext('2d')!.drawImage(image, 0, 0);
      return canvas.toDataURL('image/webp', q);
    },
    [`data:image/png;base64,${png.toString('base64')}`, quality / 100] as const,
  );
  return Buffer.from(url.slice(url.indexOf(',') + 1), 'base64');
};

const draw = async (browser: Browser, picture: Picture): Promise<Buffer> => {
  const { width, height, quality = 82 } = picture;
  const page = await browser.newPage({ viewport: { width, height } });
  try {
    await page.setContent(`<style>body{margin:0}svg{display:block}</style>${picture.svg()}`);
    if (picture.file.endsWith('.jpg')) return await page.screenshot({ type: 'jpeg', quality });
    const png = await page.screenshot({ omitBackground: true });
    return picture.file.endsWith('.webp') ? await toWebp(page, png, quality) : shrink(png);
  } finally {
    await page.close();
  }
};

const save = (name: string, bytes: Buffer): void => {
  const file = join(root, name);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, bytes);
  console.log(`${name}  ${Math.ceil(bytes.length / 1024)} KB`);
};

const main = async (wanted: string): Promise<void> => {
  const pictures = [
    ...emblem.pictures,
    ...marks.pictures,
    ...festive.pictures,
    ...avatars.pictures,
    ...places.pictures,
    ...gatherings.pictures,
    ...jacket.pictures,
    ...fellowship.pictures,
    ...kids.pictures,
    ...notes.pictures,
    ...murals.pictures,
  ].filter((picture) => picture.file.includes(wanted));
  const browser = await chromium.launch({ executablePath: await needBrowser(), args: ['--no-sandbox'] });
  try {
    for (const picture of pictures) save(picture.file, await draw(browser, picture));
    if (notes.catalogue.file.includes(wanted)) save(notes.catalogue.file, Buffer.from(notes.catalogue.text));
    if ('assets/intro/'.includes(wanted) || wanted.startsWith('intro')) {
      const page = await browser.newPage();
      for (const { file, bytes } of await cutIntro(page, shrink)) save(file, bytes);
    }
  } finally {
    await browser.close();
  }
};

main(process.argv[2] ?? '').catch((error: unknown) => {
  console.error(error);
  process.exitCode = 1;
});

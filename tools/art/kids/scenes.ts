// Draws the pages of the children's stories beside one another, as the app shows them:
// npx tsx tools/art/kids/scenes.ts out.png [story …]

import { chromium } from 'playwright-core';
import type { SpriteSpec } from '../../../src/kids/kit/sprites.ts';
import { KIDS_STORIES } from '../../../src/kids/stories/stories.ts';
import type { StoryPage } from '../../../src/kids/stories/types.ts';
import { needBrowser } from '../../browser.ts';
import { drawKids } from './index.ts';

const WIDTH = 488;
const HEIGHT = 449;
/** An emoji is this much wider than its font size. */
const EMOJI = 1.2;

const pictures = drawKids();
const sources = new Map<string, string>();
const source = (name: string): string => {
  const known = sources.get(name);
  if (known) return known;
  const url = `data:image/svg+xml;base64,${Buffer.from(pictures[name]!()).toString('base64')}`;
  sources.set(name, url);
  return url;
};

const escaped = (text: string): string => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');

const sprite = ([what, x, y, size]: SpriteSpec): string => {
  const edge = (size / 100) * WIDTH;
  const place = `left:${(x / 100) * WIDTH - edge / 2}px;top:${(y / 100) * HEIGHT - edge / 2}px;width:${edge}px;height:${edge}px`;
  if (!what.startsWith('@')) return `<i style="${place};font-size:${edge / EMOJI}px">${what}</i>`;
  const name = what.slice(1);
  return pictures[name]
    ? `<img src="${source(name)}" style="${place}">`
    : `<b style="${place}">${escaped(name)}</b>`;
};

const card = ({ text, bg, ground, sprites }: StoryPage): string =>
  `<figure><div style="background:linear-gradient(${bg[0]},${bg[1]})">` +
  (ground ? `<u style="background:${ground[0]};height:${ground[1]}%"></u>` : '') +
  `${sprites.map(sprite).join('')}</div><figcaption>${escaped(text)}</figcaption></figure>`;

const style = `
body{margin:12px;font:15px/1.35 sans-serif;color:#2B2350}
section{display:flex;gap:12px;margin-bottom:16px}
figure{margin:0;width:${WIDTH}px}
div{position:relative;overflow:hidden;width:${WIDTH}px;height:${HEIGHT}px;border-radius:28px}
div>*{position:absolute}
u{left:0;right:0;bottom:0}
i{display:flex;align-items:center;justify-content:center;font-style:normal;line-height:1;white-space:nowrap}
b{display:flex;align-items:center;justify-content:center;box-sizing:border-box;font-size:13px;border-radius:8px;
background:#8888;border:1px solid #666;color:#fff}
figcaption{padding:6px 4px}`;

const [out = 'scenes.png', ...wanted] = process.argv.slice(2);
for (const id of wanted)
  if (!KIDS_STORIES.some((story) => story.id === id)) throw new Error(`no story named ${id}`);
const chosen = KIDS_STORIES.filter(({ id }) => !wanted.length || wanted.includes(id));

const browser = await chromium.launch({ executablePath: await needBrowser(), args: ['--no-sandbox'] });
const columns = Math.max(...chosen.map(({ pages }) => pages.length));
const tab = await browser.newPage({ viewport: { width: columns * (WIDTH + 12) + 12, height: 600 } });
const rows = chosen.map(({ pages }) => `<section>${pages.map(card).join('')}</section>`).join('');
await tab.setContent(`<style>${style}</style>${rows}`, { waitUntil: 'load' });
await tab.screenshot({ path: out, fullPage: true });
await browser.close();

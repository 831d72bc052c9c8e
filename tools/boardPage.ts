import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Murals } from '../src/church/board/page/protocol.ts';
import { layDown, packPage } from './packPage.ts';

const at = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url));
const inPage = (type: string, name: string) =>
  `data:image/${type};base64,${readFileSync(at(`assets/board/${name}`), 'base64')}`;

/** The room with the prayer board. */
export const packBoardPage = (): string => packPage('church/board/page', 'room.html');

/**
 * Its paintings, as script text. A phone's installed app keeps pictures where only picture views find them, so the
 * page's come as text. Their file has another name than the page's, as endings don't count in a phone's package.
 */
export function packMurals(): string {
  const murals: Murals = {};
  for (let number = 1; number <= 8; number++) {
    const name = `m${number}`;
    murals[name] = { img: inPage('jpeg', `${name}.jpg`), alpha: inPage('png', `${name}-a.png`) };
  }
  const text = JSON.stringify(murals);
  layDown(at('src/church/board/page/built/paintings.murals'), text);
  return text;
}

packBoardPage();
packMurals();

/** What a browser has to load before it can draw the first picture. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { WEB } from '../web.ts';

const MOST = 368;

export function scriptsOfTheStart(): boolean {
  const page = readFileSync(join(WEB, 'index.html'), 'utf8');
  const paths = Array.from(page.matchAll(/<script src="([^"]+)"/g), ([, path]) => path!);
  // The last one brings Home, which follows the first picture.
  const scripts = paths.slice(0, -1).map((path) => readFileSync(join(WEB, path)));
  const size = scripts.reduce((sum, script) => sum + gzipSync(script, { level: 9 }).length, 0) / 1000;
  const holds = scripts.length > 0 && size <= MOST;
  console.log(
    `Scripts before the first picture: ${size.toFixed(0)} kB of ${MOST}${holds ? '' : '  TOO MUCH'}`,
  );
  return holds;
}

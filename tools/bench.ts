/**
 * `npm run bench`: how fast things are against the plainest way or their limit. `npm run bench -- bible` runs a part.
 * `npm run bench -- idle --before <folder>` measures an earlier build, too: the `dist/web` of another tree. So does `home`.
 */
import { spawnSync } from 'node:child_process';
import { resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { layOut } from './data/layOut.ts';
import { buildWeb } from './web.ts';

const { values, positionals: wanted } = parseArgs({
  allowPositionals: true,
  options: { before: { type: 'string' } },
});
const program = (...args: string[]) => spawnSync('npx', ['tsx', ...args], { stdio: 'inherit' }).status === 0;

const parts: Record<string, () => Promise<boolean[]>> = {
  async bible() {
    const { findReferences, firstOpen, nextChapter, wordSearch } = await import('./bench/bible.ts');
    const held: boolean[] = [];
    for (const bench of [findReferences, firstOpen, nextChapter, wordSearch]) held.push(await bench());
    return held;
  },
  async scripts() {
    buildWeb();
    return [(await import('./bench/scripts.ts')).scriptsOfTheStart()];
  },
  async browser() {
    buildWeb();
    return (await import('./bench/browser.ts')).browserBenches();
  },
  async home() {
    buildWeb();
    const { homeBenches } = await import('./bench/home.ts');
    if (values.before) {
      console.log('Before:');
      await homeBenches(resolve(values.before));
      console.log('Now:');
    }
    return homeBenches();
  },
  async idle() {
    buildWeb();
    return (await import('./bench/idle.ts')).idleBenches(values.before && resolve(values.before));
  },
  async kids() {
    buildWeb();
    return (await import('./bench/kids.ts')).kidsBenches();
  },
  async notes() {
    buildWeb();
    return (await import('./bench/notes.ts')).notesBenches();
  },
  async feed() {
    buildWeb();
    return (await import('./bench/feed.ts')).feedBenches();
  },
  async teaching() {
    buildWeb();
    return (await import('./bench/teaching.ts')).teachingBenches();
  },
  async board() {
    buildWeb();
    return (await import('./bench/board.ts')).boardBenches();
  },
  async live() {
    return [program('local/bench/realtime.ts', '30')];
  },
  async leaders() {
    buildWeb();
    return (await import('./bench/leaders.ts')).leadersBenches();
  },
  async church() {
    return [program('local/bench/church.ts')];
  },
  async notices() {
    return [program('local/bench/notices.ts')];
  },
};

/** Minutes that no part takes, unless it looks for something that its screen doesn't show any more. */
const LONGEST = 15;

async function inTime(name: string): Promise<boolean[]> {
  const timer = setTimeout(() => {
    console.error(`“${name}” has waited in vain: does the app still show what it looks for?`);
    process.exit(1);
  }, LONGEST * 60_000);
  return parts[name]!().finally(() => clearTimeout(timer));
}

layOut();
let held = true;
for (const name of Object.keys(parts)) {
  if (!wanted.length || wanted.includes(name)) held = !(await inTime(name)).includes(false) && held;
}
process.exit(held ? 0 : 1);

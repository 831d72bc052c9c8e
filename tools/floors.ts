/**
 * Imports point down, an area keeps its files to itself, and no request is forgotten. Prints what breaks this, and what
 * to do about it.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('../src', import.meta.url));
/** Below the areas, from the ground up: each knows only those before it. */
const FLOORS = ['platform', 'core', 'notices', 'social'];
const ROOF = 'shell';
const IMPORT = /^(?:import|export)\s+(type\s)?[^;'"]*?from\s+'([^']+)'|\bimport\('([^']+)'\)/gm;
const SCREEN = /\wScreen$/;
/** What browsers allow in a tap only. The pages in frames (`page/`) have taps of their own. */
const TAP = /\bnew Audio(Context)?\(|\bwindow\.open\(|\.createElement\('(audio|video)'\)/;

/** What other areas may use of an area. Keep it short: each file here is a promise. */
const OPEN = new Set([
  'account/Account',
  'account/Member',
  'bible/daily',
  'bible/text',
  'calls/calls',
  'church/birthdays/BirthdayCard',
  'church/events/useEvents',
  'calls/room/people',
  'calls/room/useOwnMedia',
  'calls/useRoom',
  'notes/fromText',
  'notes/inline',
  'teaching/cards/Rail',
  'teaching/cards/Thumb',
  'teaching/cards/videoCards',
  'teaching/catalogue/useVideos',
  'teaching/catalogue/video',
  'teaching/player/VideoPlayer',
]);

const files = readdirSync(root, { recursive: true, encoding: 'utf8' })
  .filter((name) => /\.tsx?$/.test(name) && !/\.test\.|^bible\/data\//.test(name))
  .sort();
const has = new Set(files.map((name) => name.replace(/(\.web)?\.tsx?$/, '')));
const draws = new Set(
  files.filter((name) => name.endsWith('x')).map((name) => name.replace(/(\.web)?\.tsx$/, '')),
);

function problem(from: string, to: string): string | null {
  const area = from.split('/')[0]!;
  const below = to.split('/')[0]!;
  const floor = FLOORS.indexOf(area);
  if (area !== below && area !== ROOF) {
    if (below === ROOF) return 'nobody imports the shell: it stands on everything else';
    if (floor >= 0 && !FLOORS.slice(0, floor).includes(below)) {
      return `${area}/ knows only what stands below it (${FLOORS.slice(0, floor).join(', ') || 'nothing'})`;
    }
    if (floor < 0 && !FLOORS.includes(below) && !OPEN.has(to)) {
      return `${below}/ keeps this file to itself. Move what both need to core/, or open the file in tools/floors.ts`;
    }
  }
  if (SCREEN.test(to) && !SCREEN.test(from)) return 'screens load through their table, when first opened';
  if (floor !== 0 && floor !== 1 && !draws.has(from) && draws.has(to) && below !== 'platform') {
    return 'a file without drawing imports one that draws';
  }
  return null;
}

/** Areas that use each other, as one line; null when every arrow between folders leads away. */
function circle(arrows: Map<string, Set<string>>): string | null {
  const done = new Set<string>();
  const walk = (area: string, path: string[]): string | null => {
    if (path.includes(area)) return [...path.slice(path.indexOf(area)), area].join(' → ');
    if (done.has(area)) return null;
    for (const next of arrows.get(area) ?? []) {
      const found = walk(next, [...path, area]);
      if (found) return found;
    }
    done.add(area);
    return null;
  };
  for (const area of arrows.keys()) {
    const found = walk(area, []);
    if (found) return found;
  }
  return null;
}

/** Asked for once and forgotten: what got lost on the way is never heard. */
const FORGOTTEN = /(?:\bvoid|\bquietly\((?:async )?\(\) =>) callFunction\(/;

const found: string[] = [];
const arrows = new Map<string, Set<string>>();
for (const name of files) {
  const from = name.replace(/(\.web)?\.tsx?$/, '');
  const text = readFileSync(join(root, name), 'utf8');
  if (!/^platform\/|\/page\//.test(name) && TAP.test(text)) {
    found.push(
      `src/${name} makes a sound or opens a page by itself, which Safari refuses: platform/ knows how.`,
    );
  }
  if (FORGOTTEN.test(text)) found.push(`src/${name} asks a function once and forgets it: use untilHeard.`);
  for (const [, type, named, loaded] of text.matchAll(IMPORT)) {
    const path = named ?? loaded!;
    if (path.startsWith('.') && resolve(dirname(join(root, name)), path).startsWith(root)) {
      found.push(`src/${name} imports ${path}: write the whole way, as '#/area/file'.`);
    }
    if (!path.startsWith('#/')) continue;
    const to = path.slice(2);
    // Types cost nothing at run time, and `import()` loads later.
    const why = has.has(to) && !type && !loaded ? problem(from, to) : null;
    if (why) found.push(`src/${name} imports ${to}: ${why}.`);
    const [area, below] = [from.split('/')[0]!, to.split('/')[0]!];
    if (has.has(to) && area !== below) arrows.set(area, (arrows.get(area) ?? new Set()).add(below));
  }
}
const round = circle(arrows);
if (round) found.push(`Folders use each other in a circle: ${round}.`);
if (found.length) {
  console.error(found.join('\n'));
  process.exit(1);
}

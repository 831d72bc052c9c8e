/**
 * Imports point down: device, core, services, widgets and screens, the shell's root. Prints what doesn't.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('../src', import.meta.url));
const ROOT_FILES = /^shell\/(App|Shell|Screen|screens|history|background|TabBar|HomeHeader|Banner|Later)$/;
const SCREEN = /\wScreen$/;

const files = readdirSync(root, { recursive: true, encoding: 'utf8' })
  .filter((name) => /\.tsx?$/.test(name) && !/\.test\.|^bible\/data\//.test(name))
  .sort();
const has = new Set(files.map((name) => name.replace(/(\.web)?\.tsx?$/, '')));
const draws = new Set(
  files.filter((name) => name.endsWith('x')).map((name) => name.replace(/(\.web)?\.tsx$/, '')),
);

export function problem(from: string, to: string): string | null {
  const [area] = from.split('/');
  const [below] = to.split('/');
  if (area === 'platform' && below !== 'platform') return 'a device module knows nothing above it';
  if (area === 'core' && below !== 'core' && below !== 'platform') return 'the core knows no area of the app';
  if (ROOT_FILES.test(to) && !ROOT_FILES.test(from)) return "nobody imports the shell's root";
  if (SCREEN.test(to) && !SCREEN.test(from)) return 'screens load through their table, when first opened';
  if (area !== 'core' && area !== 'platform' && !draws.has(from) && draws.has(to) && below !== 'platform') {
    return 'a file without drawing imports one that draws';
  }
  return null;
}

const found: string[] = [];
for (const name of files) {
  const from = name.replace(/(\.web)?\.tsx?$/, '');
  const text = readFileSync(join(root, name), 'utf8');
  // Types cost nothing at run time, and `import()` loads later: only plain imports count.
  for (const [, type, path] of text.matchAll(/^(?:import|export)\s+(type\s)?[^;'"]*?from\s+'([^']+)'/gm)) {
    if (type || !path || !/^(#\/|\.)/.test(path)) continue;
    const to = path.startsWith('#/')
      ? path.slice(2)
      : relative(root, resolve(dirname(join(root, name)), path)).replace(/\\/g, '/');
    const why = has.has(to) ? problem(from, to) : null;
    if (why) found.push(`src/${name} imports ${to}: ${why}`);
  }
}
if (found.length) {
  console.error(found.join('\n'));
  process.exit(1);
}

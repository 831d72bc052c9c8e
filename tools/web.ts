/** Builds the app for the browser into `dist/web`, unless nothing has changed since the last build. */
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { join, sep } from 'node:path';
import { fileURLToPath } from 'node:url';
import './mapLibrary.ts';
import './notePage.ts';
import { partScripts } from './scripts.ts';
import './boardPage.ts';
import './signs.ts';

export const WEB = fileURLToPath(new URL('../dist/web', import.meta.url));
const MAPS = fileURLToPath(new URL('../dist/maps', import.meta.url));
const root = fileURLToPath(new URL('..', import.meta.url));
const PARTS = [
  'src',
  'assets',
  'public',
  'supabase/functions/assistant/danger.ts',
  'index.ts',
  'app.config.js',
  'babel.config.js',
  'metro.config.js',
  'tools/lean.cjs',
  'tools/scripts.ts',
  'package-lock.json',
];

function fingerprint(): string {
  const hash = createHash('sha256');
  // They are written into the scripts: a release must not get those of a build for this machine.
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  hash.update(JSON.stringify(settings.sort()));
  for (const part of PARTS) {
    const path = join(root, part);
    const names = statSync(path).isDirectory()
      ? readdirSync(path, { recursive: true, encoding: 'utf8' }).sort()
      : [''];
    for (const name of names) {
      const { size, mtimeMs } = statSync(join(path, name));
      if (!/\.test\.tsx?$/.test(name)) hash.update(`${part}/${name} ${size} ${mtimeMs}\n`);
    }
  }
  return hash.digest('hex');
}

const stamp = join(WEB, '.built');

export const isBuilt = (): boolean => existsSync(stamp) && readFileSync(stamp, 'utf8') === fingerprint();

/** What a browser keeps to start without a network, for `public/offline.js`. */
function listFiles(folder: string): string {
  const paths = readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((name) => `/${name.split(sep).join('/')}`)
    // The banner's films come when they are watched.
    .filter((path) => /[.-][0-9a-f]{32}\./.test(path) && !path.includes('/assets/banner/'))
    .sort();
  // The steps of the devotion stand on their picture, and notes are written in a page of their own.
  const first = paths.filter((path) => /\.(js|ttf|devotions)$|\/(devotion-steps|editor)\./.test(path));
  const bible = paths.filter((path) => path.includes('/data/KJV/'));
  const rest = paths.filter((path) => !first.includes(path) && !bible.includes(path));
  return `self.files = ${JSON.stringify({ first, bible, rest })};\n`;
}

/** Source maps stay at home, for `tools/crash.ts`. */
function keepMaps(folder: string): void {
  rmSync(MAPS, { recursive: true, force: true });
  mkdirSync(MAPS, { recursive: true });
  const scripts = join(folder, '_expo/static/js/web');
  for (const name of readdirSync(scripts)) {
    const path = join(scripts, name);
    if (name.endsWith('.map')) renameSync(path, join(MAPS, name));
    else
      writeFileSync(path, readFileSync(path, 'utf8').replace(/\n\/\/# (sourceMappingURL|debugId)=.*/g, ''));
  }
}

/** Safari before 16.4 reads nothing of a script that holds a lookbehind: no page would open. */
function refuseLookbehind(folder: string): void {
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    const [found] = /\.(js|html)$/.test(name)
      ? (/.{0,60}\(\?<[=!].{0,60}/.exec(readFileSync(join(folder, name), 'utf8')) ?? [])
      : [];
    if (found) throw new Error(`Older iPhones can't read the lookbehind in ${name}: ${found}`);
  }
}

export function buildWeb(): void {
  if (isBuilt()) return;
  // Taken before the build: what changes meanwhile has to be built again.
  const now = fingerprint();
  // Built beside the old one, which a running app still serves.
  const fresh = `${WEB}-${process.pid}`;
  execFileSync('npx', ['expo', 'export', '--platform', 'web', '--source-maps', '--output-dir', fresh], {
    cwd: root,
    stdio: ['ignore', 'ignore', 'inherit'],
    // Settings of `.env` files would go into the scripts only, unseen by `fingerprint` and `told.html`.
    env: { ...process.env, EXPO_NO_DOTENV: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' },
  });
  refuseLookbehind(fresh);
  partScripts(fresh);
  keepMaps(fresh);
  const told = join(fresh, 'told.html');
  // Without an address the backend answers beside the page, as it does on one machine.
  const backend = process.env.EXPO_PUBLIC_SUPABASE_URL?.replace(/\/+$/, '') ?? '';
  writeFileSync(told, readFileSync(told, 'utf8').replace('%BACKEND%', backend));
  writeFileSync(join(fresh, 'files.js'), listFiles(fresh));
  writeFileSync(join(fresh, '.built'), now);
  rmSync(WEB, { recursive: true, force: true });
  renameSync(fresh, WEB);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) buildWeb();

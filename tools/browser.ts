import { execFileSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const MAC = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
];

const runs = (path: string) => {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
};

const onPath = (name: string): string[] =>
  (process.env.PATH ?? '')
    .split(delimiter)
    .map((folder: string) => join(folder, name))
    .filter(runs);

/** The browser of the setting CHROMIUM, of PATH, or the test library's own download; null when there is none. */
export async function findBrowser(): Promise<string | null> {
  const places = [process.env.CHROMIUM ?? '', ...NAMES.flatMap(onPath), ...MAC];
  const found = places.find((path) => path && runs(path));
  if (found) return found;
  const own = (await import('playwright-core')).chromium.executablePath();
  return runs(own) ? own : null;
}

/** Whether browsers on this machine can draw emojis; where nobody can tell, they can. */
export function hasEmojis(): boolean {
  try {
    return execFileSync('fc-list', [':lang=und-zsye'], { encoding: 'utf8' }) !== '';
  } catch {
    return true;
  }
}

type Command = [string, string[]];

/** Debian's packages, which only root can install. */
const debian = (...names: string[]): Command[] =>
  process.getuid?.() === 0
    ? [
        ['apt-get', ['update', '-qq']],
        ['apt-get', ['install', '-y', '-qq', ...names]],
      ]
    : [];

/** Runs one after the other until what is looked for is there. */
async function install<Found>(
  what: string,
  tries: Command[],
  find: () => Found | Promise<Found>,
): Promise<Found> {
  if (tries.length > 0) console.log(`Installing ${what} for the tests…`);
  for (const [command, args] of tries) {
    try {
      execFileSync(command, args, {
        stdio: ['ignore', 'ignore', 'pipe'],
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      });
    } catch {
      continue;
    }
    const installed = await find();
    if (installed) return installed;
  }
  return find();
}

/** Finds a browser, or installs one: Debian's package as root, else the test library's own download. */
export async function needBrowser(): Promise<string> {
  const present = await findBrowser();
  if (present) return present;
  const installed = await install(
    'a browser',
    [
      ...debian('chromium', 'fonts-noto-color-emoji'),
      ['npx', ['playwright-core', 'install', 'chromium-headless-shell']],
    ],
    findBrowser,
  );
  if (installed) return installed;
  throw new Error(
    'No browser found. Install Chromium, or name one in the setting CHROMIUM, and run this again.',
  );
}

const hasSafari = () => ['WebKitWebDriver', 'Xvfb'].every((name) => onPath(name).length);

/** Whether Safari's engine is here, or could be installed: Debian packs it with its driver. */
export async function needSafari(): Promise<boolean> {
  if (hasSafari()) return true;
  // The last one plays films; it comes by itself only where recommended packages do.
  const packages = debian('webkit2gtk-driver', 'xvfb', 'gstreamer1.0-libav');
  return install('Safari’s engine', packages, hasSafari);
}

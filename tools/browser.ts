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

/** The browser of the setting CHROMIUM, of PATH, or the test library's own download; null when there is none. */
export async function findBrowser(): Promise<string | null> {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const places = [
    process.env.CHROMIUM ?? '',
    ...NAMES.flatMap((name) => folders.map((folder: string) => join(folder, name))),
    ...MAC,
  ];
  const found = places.find((path) => path && runs(path));
  if (found) return found;
  const own = (await import('playwright-core')).chromium.executablePath();
  return runs(own) ? own : null;
}

/** Finds a browser, or installs one: Debian's package as root, else the test library's own download. */
export async function needBrowser(): Promise<string> {
  const present = await findBrowser();
  if (present) return present;
  console.log('Installing a browser for the tests…');
  const tries: [string, string[]][] = [
    ...(process.getuid?.() === 0
      ? ([
          ['apt-get', ['update', '-qq']],
          ['apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-color-emoji']],
        ] as [string, string[]][])
      : []),
    ['npx', ['playwright-core', 'install', 'chromium-headless-shell']],
  ];
  for (const [command, args] of tries) {
    try {
      execFileSync(command, args, {
        stdio: ['ignore', 'ignore', 'pipe'],
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      });
    } catch {
      continue;
    }
    const installed = await findBrowser();
    if (installed) return installed;
  }
  throw new Error(
    'No browser found. Install Chromium, or name one in the setting CHROMIUM, and run this again.',
  );
}

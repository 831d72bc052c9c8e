/**
 * Runs the scripts that `./test android` has made on a made-up phone: starts the app, signed in at a backend of this
 * machine, and opens every page. Prints what breaks off, with its page and its place in the source.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { testHost } from '../../local/testHost.ts';
import { SECTIONS } from '../../src/church/sections.ts';
import type { Place, ScreenKey } from '../../src/core/places.ts';
import { SCREENS } from '../../src/shell/screens.ts';
import { readStack } from '../../tools/crash.ts';
import { appSettings } from '../../tools/pages.ts';
import { seed } from '../../tools/seed.ts';
import { hostSettings } from '../../tools/settings.ts';
import { keptBy } from '../app.ts';
import { anything, nativeModules } from './modules.ts';
import { Screen } from './screen.ts';
import { startScripts } from './scripts.ts';

const BUILD = '.local/test/android';
const PATIENCE = 30_000;

const places: Place[] = [
  ...Object.keys(SCREENS).map((key) => ({ key: key as ScreenKey, target: null })),
  ...Object.keys(SECTIONS).map((section) => ({ key: 'more' as const, target: { section } })),
  // Pages that are the inside of another one.
  { key: 'chat', target: { view: 'inbox' } },
  { key: 'community', target: { inbox: true } },
  { key: 'profile', target: { edit: true } },
];

let page = 'start';
const faults = new Set<string>();
function failed(error: unknown): void {
  faults.add(`${page}: ${(error as Error)?.stack ?? error}`);
}
process.on('unhandledRejection', failed);

const host = await testHost(hostSettings());
await seed(host);
const kept = new Map(Object.entries(await keptBy(host, 'administrator', { screen: 'home' })));
const screen = new Screen(failed);
let requests = 0;
const onRequest = (change: number) => {
  requests += change;
};

/** Until nothing more is fetched or drawn. */
async function atRest(): Promise<void> {
  const from = Date.now();
  while (requests > 0 || Date.now() - Math.max(from, screen.drawnAt) < 300) {
    if (Date.now() - from > PATIENCE) return failed('Something is fetched or drawn without end.');
    await pause(50);
  }
}

const phone = {
  ...nativeModules({ resources: `${BUILD}/res`, kept, onRequest, failed }),
  nativeFabricUIManager: anything(screen.drawing),
  appSettings: appSettings(host, host.url),
};
startScripts(`${BUILD}/app.js`, phone, failed);
await atRest();

/** Opens a page, and answers whether the app has survived it. */
async function look(name: string, open: () => void): Promise<boolean> {
  page = name;
  open();
  await atRest();
  if (!screen.goTo) {
    failed('The app broke off, and no further page was opened.');
    return false;
  }
  if (screen.shows('Try again')) failed('Something could not be loaded, and the page offers to try again.');
  if (screen.isBlank) failed('Nothing can be read on the page.');
  return true;
}
for (const { key, target } of places) {
  const name = [key, ...Object.entries(target ?? {}).flat()].join(' ');
  if (!(await look(name, () => screen.goTo?.(key, target)))) break;
  if (target && 'section' in target && target.section === 'prayer')
    await look('the prayer wall', () => screen.onList!());
}

/** What was said, and where in the app's own code. */
function brief(fault: string): string {
  const [said, ...lines] = readStack(fault, BUILD).split('\n');
  const own = lines.filter((line) => /[ (]src\//.test(line));
  return [said, ...(own.length ? own : lines).slice(0, 4)].join('\n');
}
for (const fault of faults) console.log(brief(fault));
await host.close();
// The app's timers go on.
process.exit(faults.size ? 1 : 0);

import { randomUUID } from 'node:crypto';
import { mkdirSync } from 'node:fs';
import { setTimeout as pause } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core';
import { type TestHost, testHost } from '../local/testHost.ts';
import { findBrowser } from '../tools/browser.ts';
import { pagesOf } from '../tools/pages.ts';
import { idOf, type Who as Member } from '../tools/seed/people.ts';
import { SIGN_INS, type SignIn, seed } from '../tools/seed.ts';
import { hostSettings } from '../tools/settings.ts';
import { WEB } from '../tools/web.ts';

export type Who = 'guest' | SignIn['who'];

export interface View {
  width?: number;
  height?: number;
  dark?: boolean;
  /** The screen to start on; `kit` is the page of all widgets. */
  screen?: string;
  /** The browser may keep the app for a start without a network. */
  keeps?: boolean;
  /** It is there for the next tests, too, unless one of them breaks off. */
  stays?: boolean;
  /** Leave the intro and the welcome to the test. */
  firstStart?: boolean;
  /** What the phone has kept from before. */
  kept?: Record<string, string>;
  /** Changes the browser before the app loads. */
  prepare?(context: BrowserContext): Promise<void>;
}

export interface App {
  host: TestHost;
  browser: Browser;
  /** A phone of its own: storage, session and size. */
  phone(who: Who, view?: View): Promise<Page>;
  /** A voice call from a phone that nobody sees. */
  ring(from: Who, to: Member): Promise<void>;
  close(): Promise<void>;
}

const FLAGS = [
  '--disable-quic',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  // Few pictures a second: several phones share one processor.
  '--use-fake-device-for-media-stream=fps=5',
  '--use-fake-ui-for-media-stream',
  '--autoplay-policy=no-user-gesture-required',
];

interface Options {
  /** Settings of the backend, as of its server functions. */
  settings?: Record<string, string>;
  /** Lets the phones fetch the Bibles, as they do for minutes after a first start: half a processor for each. */
  bibles?: boolean;
  /** A WAV file that the microphones hear once, in place of beeps. */
  microphone?: string;
  /** The folder of another build of the app. */
  build?: string;
}

/** What the app fetches for minutes after a first start. */
export const BIBLE_DATA = /\/functions\/v1\/bible|\/bibles\/(il|xref2)\//;

/** Whatever is recorded, this is what was said. */
const SPOKEN = { SPOKEN_WORDS: 'all things work together for good to them that love God' };

/** The built app on a backend of its own with the demonstration church in it. */
export async function startChurch({ settings, build = WEB }: Options = {}): Promise<TestHost> {
  const host = await testHost({ ...SPOKEN, ...hostSettings(), ...settings }, { pages: pagesOf(build) });
  await seed(host);
  return host;
}

/** The same with a browser for its phones. */
export async function startApp({ microphone, bibles, ...church }: Options = {}): Promise<App> {
  const executablePath = await findBrowser();
  if (!executablePath) throw new Error('No browser found: name one in the setting CHROMIUM.');
  const host = await startChurch(church);
  const browser = await chromium.launch({
    executablePath,
    args: microphone ? [...FLAGS, `--use-file-for-fake-audio-capture=${microphone}%noloop`] : FLAGS,
  });
  return {
    host,
    browser,
    phone: (who, view) => openPhone(browser, host, who, { ...view, bibles }),
    async ring(from, to) {
      const caller = host.client();
      await caller.auth.signInWithPassword(signInOf(from));
      const { data, error } = await caller.functions.invoke('meeting', {
        body: { action: 'call_start', id: randomUUID(), to: idOf(to), video: false },
      });
      if (!data?.call) throw new Error(`The call could not start: ${data?.error ?? error}`);
    },
    async close() {
      await browser.close();
      await host.close();
    },
  };
}

/** Those that are open, and whether they stay. An app that stands still goes on drawing, and slows all that follow. */
export const phones = new Map<BrowserContext, boolean>();

async function openPhone(
  browser: Browser,
  host: TestHost,
  who: Who,
  view: View & Pick<Options, 'bibles'>,
): Promise<Page> {
  const {
    width = 390,
    height = 844,
    dark = false,
    screen = 'home',
    firstStart = false,
    keeps = false,
    stays = false,
    prepare,
  } = view;
  const context: BrowserContext = await browser.newContext({
    viewport: { width, height },
    deviceScaleFactor: 2,
    hasTouch: true,
    locale: 'en-GB',
    // It would fetch the whole app for every test, and tests could hold back no request of a page.
    serviceWorkers: keeps ? 'allow' : 'block',
    permissions: ['clipboard-read', 'clipboard-write', 'geolocation', 'microphone', 'camera'],
    geolocation: { latitude: 0.3321, longitude: 32.5705 },
  });
  phones.set(context, stays);
  context.on('close', () => phones.delete(context));
  context.setDefaultTimeout(30_000);
  // The runner names inner functions through a helper that a page doesn't have.
  await context.addInitScript('globalThis.__name = (it) => it');
  await context.addInitScript(clickSlowly);
  if (!view.bibles) await context.route(BIBLE_DATA, (route) => route.abort());
  await prepare?.(context);
  const page = await context.newPage();
  const kept = { ...(await keptBy(host, who, { dark, screen, firstStart })), ...view.kept };
  // The store of the app, filled before its first start: any page of the same address will do.
  await page.goto(`${host.url}/nothing.txt`);
  await page.evaluate(fillStore, kept);
  await page.goto(screen === 'kit' ? `${host.url}/#kit` : host.url);
  return page;
}

/** To the app two clicks as quick as a test's are one double click. They are only where a test makes a double one. */
function clickSlowly(): void {
  let later = 0;
  const slow = (click: MouseEvent) => {
    if (click.detail === 1) later += 1000;
    Object.defineProperty(click, 'timeStamp', { value: click.timeStamp + later });
  };
  // After whatever asks how long the finger was down.
  addEventListener('DOMContentLoaded', () => document.body.addEventListener('click', slow, true));
}

/** What the app has kept on the phone of somebody who was here before. */
export async function keptBy(
  host: TestHost,
  who: Who,
  { dark, screen, firstStart }: Pick<View, 'dark' | 'screen' | 'firstStart'>,
): Promise<Record<string, string>> {
  const kept: Record<string, string> = { 'theme-v1': dark ? 'dark' : 'light' };
  if (!firstStart) {
    // No intro, and the guide was put off.
    kept['quiet-update-v1'] = JSON.stringify({ tab: screen, at: Date.now() });
    kept.notify_setup_v1 = JSON.stringify({ at: Date.now(), done: true });
  }
  if (who !== 'guest')
    kept[`sb-${new URL(host.url).hostname.split('.')[0]}-auth-token`] = await session(host, who);
  return kept;
}

export function fillStore(values: Record<string, string>): Promise<void> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open('halvo-texts', 1);
    request.onupgradeneeded = () => request.result.createObjectStore('rows');
    request.onerror = () => reject(request.error);
    request.onsuccess = () => {
      const change = request.result.transaction('rows', 'readwrite');
      for (const [key, value] of Object.entries(values)) change.objectStore('rows').put(value, key);
      change.oncomplete = () => {
        request.result.close();
        resolve();
      };
    };
  });
}

function signInOf(who: Who) {
  const { email, password } = SIGN_INS.find((each) => each.who === who)!;
  return { email, password };
}

async function session(host: TestHost, who: Who): Promise<string> {
  const { data, error } = await host.client().auth.signInWithPassword(signInOf(who));
  if (error) throw error;
  return JSON.stringify(data.session);
}

/** What the phone keeps under names that begin so: what the member left there, or the app has planned. */
export const keptOn = (page: Page, name: string): Promise<unknown[]> =>
  page.evaluate(
    (wanted) =>
      new Promise<unknown[]>((resolve) => {
        const request = indexedDB.open('halvo-texts');
        request.onsuccess = () => {
          const found = request.result
            .transaction('rows')
            .objectStore('rows')
            .getAll(IDBKeyRange.bound(wanted, `${wanted}\uffff`));
          found.onsuccess = () => {
            request.result.close();
            resolve(found.result.map((text) => JSON.parse(text)));
          };
        };
      }),
    name,
  );

/** The home screen stands, with what the day brings. */
export const atHome = (page: Page): Promise<void> => page.getByText('Read today’s devotional').waitFor();

/** As if the member had looked at another app meanwhile. */
export const returnTo = (page: Page): Promise<void> =>
  page.evaluate(() => {
    for (const state of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value: state });
      document.dispatchEvent(new Event('visibilitychange'));
    }
  });

export type Spot = [x: number, y: number];

/** One finger on the screen, as a phone's browser reports it: from the first spot over the others, and `held` there. */
export async function finger(
  page: Page,
  [first, ...spots]: [Spot, ...Spot[]],
  held?: () => Promise<unknown>,
): Promise<void> {
  const touch = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', at?: Spot) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints: at ? [{ x: at[0], y: at[1] }] : [] });
  await send('touchStart', first);
  for (const spot of spots) await send('touchMove', spot);
  await held?.();
  await send('touchEnd');
  await touch.detach();
}

/** What is read once it no longer changes: a list that fills or scrolls, a page that moves in. */
export async function atRest<Value>(read: () => Promise<Value>): Promise<Value> {
  let last = await read();
  for (let same = 0; same < 4; ) {
    await pause(100);
    const now = await read();
    same = isDeepStrictEqual(now, last) ? same + 1 : 0;
    last = now;
  }
  return last;
}

/** A picture of what a test sees, for a person to look at. */
export async function shoot(page: Page, name: string): Promise<void> {
  mkdirSync('.local/shots', { recursive: true });
  await page.screenshot({ path: `.local/shots/${name}.png` });
}

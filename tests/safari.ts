/**
 * Safari's engine on a screen that nobody sees, driven by plain WebDriver requests. What it taps counts as a member's
 * tap, and lasts as shortly as on an iPhone.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { type AddressInfo, createServer } from 'node:net';
import { dirname } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import type { TestHost } from '../local/testHost.ts';
import { fillStore, keptBy, type View, type Who } from './app.ts';

interface Spot {
  x: number;
  y: number;
}

export interface Safari {
  open(address: string): Promise<void>;
  /** Runs in the page, and answers what it comes to. */
  run<Args extends unknown[], Value>(
    fn: (...args: Args) => Value | Promise<Value>,
    ...args: Args
  ): Promise<Value>;
  /** Waits for what has this label, hint or text, and taps it; the finger stays until `held` ends. */
  tap(name: string, held?: () => Promise<unknown>): Promise<void>;
  /** Where it stands once it can be tapped and moves no more. */
  find(name: string): Promise<Spot>;
  /** A finger, or a mouse, that goes down at the first spot and up at the last. */
  touch(spots: Spot[], held?: () => Promise<unknown>): Promise<void>;
  /** Key by key, into the field that was tapped. */
  type(text: string): Promise<void>;
  /** The browser's own button. */
  back(): Promise<void>;
  shoot(name: string): Promise<void>;
  close(): Promise<void>;
}

const freePort = () =>
  new Promise<number>((resolve) => {
    const server = createServer().listen(0, '127.0.0.1', () => {
      const { port } = server.address() as AddressInfo;
      server.close(() => resolve(port));
    });
  });

/** A screen of its own, under the first number that is free. */
async function startScreen(): Promise<[ChildProcess, display: string]> {
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '800x900x24', '-nolisten', 'tcp'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  const number = await new Promise<string>((resolve, reject) => {
    screen.once('error', reject).once('exit', () => reject(new Error('No screen could be made.')));
    screen.stdio[3]!.once('data', (text) => resolve(String(text).trim()));
  });
  return [screen, `:${number}`];
}

/** The middle of what is called so and lies on top, after it was scrolled into sight. */
function middleOf(name: string): Spot | null {
  const called = [...document.body.querySelectorAll<HTMLElement>('*')].filter(
    (one) =>
      [one.getAttribute('aria-label'), one.getAttribute('placeholder')].includes(name) ||
      (one.childElementCount < 4 && one.textContent?.trim() === name),
  );
  for (const one of called.reverse()) {
    one.scrollIntoView({ block: 'nearest' });
    const { left, top, width, height } = one.getBoundingClientRect();
    const [x, y] = [Math.round(left + width / 2), Math.round(top + height / 2)];
    const there = document.elementFromPoint(x, y);
    if (there && (one.contains(there) || there.contains(one))) return { x, y };
  }
  return null;
}

export async function openSafari(host: TestHost, who: Who, view: View = {}): Promise<Safari> {
  const [screen, display] = await startScreen();
  const port = await freePort();
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], {
    stdio: 'ignore',
    // Nothing on this screen needs the helpers of a desktop.
    env: {
      ...process.env,
      DISPLAY: display,
      NO_AT_BRIDGE: '1',
      DBUS_SESSION_BUS_ADDRESS: 'disabled:',
      // Drawing as if for a graphics card keeps three processors busy where there is none.
      WEBKIT_DISABLE_DMABUF_RENDERER: '1',
    },
  });
  const stop = () => {
    driver.kill();
    // The browser ends with its screen.
    screen.kill();
  };
  process.once('exit', stop);
  const ask = async <Value = void>(method: string, path: string, body?: object): Promise<Value> => {
    const answer = await fetch(`http://127.0.0.1:${port}${path}`, {
      method,
      body: body && JSON.stringify(body),
    });
    const { value } = (await answer.json()) as { value: Value & { message?: string } };
    if (!answer.ok) throw new Error(value.message);
    return value;
  };
  const until = async <Value>(what: string, read: () => Promise<Value | null>): Promise<Value> => {
    for (const end = Date.now() + 20_000; Date.now() < end; await pause(50)) {
      const found = await read();
      if (found) return found;
    }
    throw new Error(`${what} didn't come.`);
  };
  await until('The driver', () => ask<object>('GET', '/status').catch(() => null));
  const { sessionId } = await ask<{ sessionId: string }>('POST', '/session', { capabilities: {} });
  const tell = <Value = void>(command: string, body: object = {}) =>
    ask<Value>('POST', `/session/${sessionId}/${command}`, body);

  const safari: Safari = {
    open: (url) => tell('url', { url }),
    async run(fn, ...args) {
      // The runner names inner functions through a helper that a page doesn't have.
      const script = `globalThis.__name ??= (it) => it; const done = arguments[1];
        Promise.resolve().then(() => (${fn})(...arguments[0])).then((value) => done({ value }), (error) => done({ error: String(error) }));`;
      const { value, error } = await tell<{ value: never; error?: string }>('execute/async', {
        script,
        args: [args],
      });
      if (error) throw new Error(error);
      return value;
    },
    async find(name) {
      let last: Spot | null = null;
      return until(`"${name}"`, async () => {
        const before = last;
        last = await safari.run(middleOf, name);
        // With its next picture the browser tells what was scrolled, which would take the finger off again.
        await safari.run(() => new Promise<void>((drawn) => requestAnimationFrame(() => drawn())));
        return isDeepStrictEqual(last, before) ? last : null;
      });
    },
    tap: async (name, held) => safari.touch([await safari.find(name)], held),
    async touch([first, ...rest], held) {
      const finger = (...actions: object[]) =>
        tell('actions', { actions: [{ type: 'pointer', id: 'finger', actions }] });
      const move = (spot: object, duration = 0) => ({ type: 'pointerMove', duration, ...spot });
      const [down, up] = ['pointerDown', 'pointerUp'].map((type) => ({ type, button: 0 }));
      const moves = rest.map((spot) => move(spot, 50));
      if (!held) return finger(move(first!), down!, ...moves, up!);
      await finger(move(first!), down!);
      await held();
      await finger(...moves, up!);
    },
    async type(text) {
      const keys = [...text].flatMap((value) => [
        { type: 'keyDown', value },
        { type: 'keyUp', value },
      ]);
      await tell('actions', { actions: [{ type: 'key', id: 'keys', actions: keys }] });
    },
    back: () => tell('back'),
    async shoot(name) {
      const file = `.local/shots/${name}.png`;
      mkdirSync(dirname(file), { recursive: true });
      // It takes the next picture that is drawn, and a page at rest draws none.
      await safari.run(() => void document.body.animate({ opacity: [0.99, 1] }, 3000));
      const picture = await ask<string>('GET', `/session/${sessionId}/screenshot`);
      writeFileSync(file, Buffer.from(picture, 'base64'));
    },
    async close() {
      await ask('DELETE', `/session/${sessionId}`).catch(() => {});
      stop();
      process.off('exit', stop);
    },
  };
  const { dark = false, screen: start = 'home', firstStart = false, width = 390, height = 844 } = view;
  await tell('window/rect', { x: 0, y: 0, width, height });
  await safari.open(`${host.url}/nothing.txt`);
  await safari.run(fillStore, {
    ...(await keptBy(host, who, { dark, screen: start, firstStart })),
    ...view.kept,
  });
  await safari.open(host.url);
  // It asks about notices first, which the other browser has refused by itself.
  if (!firstStart) await safari.tap('Not now');
  return safari;
}

/**
 * `./run`: the app in a browser, with a backend of its own on this machine.
 *   --port 8080   another port
 *   --dev         the app reloads as its code changes
 *   --fresh       forget what members did and begin anew
 *   --phone       reachable from a phone in the same network
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { networkInterfaces } from 'node:os';
import { parseArgs } from 'node:util';
import type { Answer } from '../local/host.ts';
import { startMedia } from '../local/media/start.ts';
import { type RunningHost, startHost } from '../local/server.ts';
import { hasEmojis } from './browser.ts';
import { isWhole, layOut, packFolder } from './data/layOut.ts';
import { bringMissing } from './data/missing.ts';
import { layOutKnowledge } from './knowledge.ts';
import { appSettings, pages } from './pages.ts';
import { units } from './seed/network.ts';
import { SIGN_INS, seed } from './seed.ts';
import { hostSettings } from './settings.ts';
import { buildWeb, isBuilt } from './web.ts';

const FOLDER = '.local/backend';

function fail(message: string, code = 1): never {
  console.error(message);
  process.exit(code);
}

function readOptions() {
  try {
    const { values } = parseArgs({
      options: {
        port: { type: 'string', default: '8080' },
        dev: { type: 'boolean', default: false },
        fresh: { type: 'boolean', default: false },
        phone: { type: 'boolean', default: false },
      },
    });
    return values;
  } catch {
    return fail('./run knows the options --port 8080, --dev, --fresh and --phone.', 2);
  }
}
const values = readOptions();
const port = Number(values.port);
/** The bundler takes the next one. */
const last = values.dev ? 65_534 : 65_535;
if (!Number.isInteger(port) || port < 1 || port > last) fail(`Give --port a number from 1 to ${last}.`, 2);

const isFree = (wanted: number): Promise<boolean> =>
  new Promise((resolve) => {
    const server = createServer().once('error', () => resolve(false));
    server.listen(wanted, () => server.close(() => resolve(true)));
  });

/** This machine's address in its own network. */
const ownAddress = (): string =>
  Object.values(networkInterfaces())
    .flat()
    .find((each) => each?.family === 'IPv4' && !each.internal)?.address ?? '127.0.0.1';

/** While the code changes, the bundler serves the app beside the backend. */
const bundled: Answer = async ({ headers }, { host, pathname, search }) => {
  const name = (headers.get('host') ?? host).replace(/:\d+$/, '');
  return Response.redirect(`http://${name}:${port + 1}${pathname}${search}`);
};

async function open(): Promise<RunningHost> {
  try {
    return await startHost({
      folder: FOLDER,
      port,
      address: values.phone ? ownAddress() : undefined,
      settings: hostSettings(),
      pages: values.dev ? bundled : pages,
      fresh: values.fresh,
    });
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException;
    const isTaken = code === 'EADDRINUSE';
    return fail(isTaken ? `Port ${port} is taken. Choose another one: ./run --port ${port + 1}` : message);
  }
}

const host = await open();
if (values.dev && !(await isFree(port + 1))) {
  // It would offer another port, to which the backend leads nobody.
  await host.close();
  fail(
    `The bundler needs port ${port + 1}, which is taken. Choose another pair: ./run --dev --port ${port + 2}`,
  );
}
layOut();
const missing = isWhole(packFolder()) ? null : bringMissing();
await seed(host);
if (!values.dev && !isBuilt()) {
  await missing?.soon();
  layOut();
  console.log('Building the app…');
  try {
    buildWeb();
  } catch {
    missing?.stop();
    await host.close();
    fail('The app could not be built: the reason stands above.');
  }
}
// The assistant answers from the first minute, with the Bible that is here by now.
layOutKnowledge();

const stopMedia = await startMedia(host);

let address = host.url;
let bundler: ChildProcess | undefined;
if (values.dev) {
  const settings = appSettings(host, host.url);
  const env = Object.fromEntries(
    Object.entries(settings).map(([name, value]) => [`EXPO_PUBLIC_${name}`, value]),
  );
  bundler = spawn('node_modules/.bin/expo', ['start', '--web', '--port', String(port + 1)], {
    stdio: 'inherit',
    env: {
      ...process.env,
      ...env,
      BROWSER: 'none',
      EXPO_NO_TELEMETRY: '1',
      EXPO_NO_DEPENDENCY_VALIDATION: '1',
      // Keeps the bundler from rewriting tsconfig.json.
      EXPO_NO_TYPESCRIPT_SETUP: '1',
    },
  }).on('exit', () => process.kill(process.pid, 'SIGTERM'));
  address = address.replace(/\d+$/, String(port + 1));
}

console.log(`\nOpen ${address}\n\nSign in as`);
for (const { who, email, password } of SIGN_INS)
  console.log(`  ${who.padEnd(14)} ${email.padEnd(26)} ${password}`);
console.log(`\nThe shepherd’s home group opens with the PIN ${units.find(({ pin }) => pin)?.pin}.`);
if (!hasEmojis()) {
  console.log(
    '\nThis machine has no font for emojis: its browsers show boxes in their place. Debian’s is fonts-noto-color-emoji.',
  );
}
console.log('\nCtrl+C stops it. What members did stays; ./run --fresh begins anew.');
missing?.rest(!values.dev).then(() => {
  if (isWhole(packFolder())) console.log('The whole Bible is here now: reload the page to see it.');
});

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => {
    bundler?.kill();
    missing?.stop();
    stopMedia()
      .then(() => host.close())
      .then(() => process.exit(0));
  });
}

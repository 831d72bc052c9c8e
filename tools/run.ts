/**
 * `./run`: the app in a browser, with a backend of its own on this machine.
 *   --port 8080   another port
 *   --dev         the app reloads as its code changes
 *   --fresh       forget what members did and begin anew
 *   --phone       reachable from a phone in the same network
 */
import { spawn } from 'node:child_process';
import { rmSync } from 'node:fs';
import { networkInterfaces } from 'node:os';
import { parseArgs } from 'node:util';
import { type RunningHost, startHost } from '../local/server.ts';
import './data.ts';
import { appSettings, pages } from './pages.ts';
import { SIGN_INS, seed } from './seed.ts';
import { hostSettings } from './settings.ts';
import { buildWeb } from './web.ts';

const FOLDER = '.local/backend';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '8080' },
    dev: { type: 'boolean', default: false },
    fresh: { type: 'boolean', default: false },
    phone: { type: 'boolean', default: false },
  },
});
const port = Number(values.port);
if (!Number.isInteger(port) || port < 1 || port > 65_535) {
  console.error('Give --port a number from 1 to 65535.');
  process.exit(2);
}

/** This machine's address in its own network. */
const ownAddress = (): string =>
  Object.values(networkInterfaces())
    .flat()
    .find((each) => each?.family === 'IPv4' && !each.internal)?.address ?? '127.0.0.1';

async function open(): Promise<RunningHost> {
  try {
    return await startHost({
      folder: FOLDER,
      port,
      address: values.phone ? ownAddress() : undefined,
      settings: hostSettings(),
      pages,
    });
  } catch (error) {
    const { code, message } = error as NodeJS.ErrnoException;
    console.error(
      code === 'EADDRINUSE' ? `Port ${port} is taken. Choose another one: ./run --port ${port + 1}` : message,
    );
    process.exit(1);
  }
}

if (!values.dev) {
  console.log('Building the app…');
  buildWeb();
}
if (values.fresh) rmSync(FOLDER, { recursive: true, force: true });
const host = await open();
await seed(host);

let address = host.url.replace('127.0.0.1', 'localhost');
if (values.dev) {
  const settings = appSettings(host, host.url);
  const env = Object.fromEntries(
    Object.entries(settings).map(([name, value]) => [`EXPO_PUBLIC_${name}`, value]),
  );
  spawn('npx', ['expo', 'start', '--web', '--port', String(port + 1)], {
    stdio: 'inherit',
    env: { ...process.env, ...env, EXPO_NO_TELEMETRY: '1', BROWSER: 'none' },
  }).on('exit', () => process.kill(process.pid, 'SIGTERM'));
  address = `http://localhost:${port + 1}`;
}

console.log(`\nOpen ${address}\n\nSign in as`);
for (const { who, email, password } of SIGN_INS)
  console.log(`  ${who.padEnd(14)} ${email.padEnd(26)} ${password}`);
console.log('\nCtrl+C stops it. What members did stays; ./run --fresh begins anew.');

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => host.close().then(() => process.exit(0)));
}

/**
 * All checks: `./test`, or `./test unit e2e` for some of them. `./test contract --against <address>` holds a hosted
 * project against what the app needs of a backend. Ends with one line that counts every test; a check
 * without tests of its own counts as one.
 */
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { needBrowser, needSafari } from './browser.ts';

const out = '.local/test';
mkdirSync(out, { recursive: true });
/** Compiles scripts for the phones' engine. */
const HERMES = `node_modules/hermes-compiler/hermesc/${process.platform === 'darwin' ? 'osx' : 'linux64'}-bin/hermesc`;

interface Result {
  passed: number;
  failed: number;
}

function run(command: string, env: Record<string, string> = {}): Promise<{ ok: boolean; text: string }> {
  return new Promise((resolve) => {
    const child = spawn('bash', ['-c', command], {
      env: { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1', NO_COLOR: '1', ...env },
      stdio: ['ignore', 'pipe', 'pipe'],
    });
    let text = '';
    for (const stream of [child.stdout, child.stderr]) stream.on('data', (part) => (text += part));
    child.on('close', (code) => resolve({ ok: code === 0, text }));
  });
}

const started = Date.now();
const seconds = (from: number) => `${((Date.now() - from) / 1000).toFixed(0)} s`;

async function check(name: string, command: string, env?: Record<string, string>): Promise<Result> {
  const from = Date.now();
  const { ok, text } = await run(command, env);
  console.log(`${ok ? 'ok  ' : 'FAIL'} ${name} (${seconds(from)})`);
  if (!ok) console.log(text.slice(-8000));
  return { passed: ok ? 1 : 0, failed: ok ? 0 : 1 };
}

interface Report {
  numPassedTests: number;
  numFailedTests: number;
  numFailedTestSuites: number;
  testResults: { assertionResults: { title: string; status: string; failureMessages: string[] }[] }[];
}

/** Tests that count themselves. */
async function tests(name: string, options: string): Promise<Result> {
  const from = Date.now();
  const report = join(out, `${name}.json`);
  rmSync(report, { force: true });
  const { ok, text } = await run(
    `npx vitest run ${options} --reporter=default --reporter=json --outputFile.json=${report}`,
  );
  let result: Result = { passed: 0, failed: 1 };
  const second: string[] = [];
  try {
    const { numPassedTests, numFailedTests, numFailedTestSuites, testResults } = JSON.parse(
      readFileSync(report, 'utf8'),
    ) as Report;
    result = {
      passed: numPassedTests,
      failed: numFailedTests || (ok ? 0 : Math.max(1, numFailedTestSuites)),
    };
    for (const { title, status, failureMessages } of testResults.flatMap((file) => file.assertionResults)) {
      if (status === 'passed' && failureMessages[0])
        second.push(`${title}\n    ${failureMessages[0].slice(0, 400)}`);
    }
  } catch {
    // A run without a report broke off.
  }
  console.log(
    `${ok ? 'ok  ' : 'FAIL'} ${name}: ${result.passed} passed, ${result.failed} failed (${seconds(from)})`,
  );
  // A second try may hide a fault: its cause wants to be mended.
  for (const test of second) console.log(`  passed at the second try: ${test}`);
  // What passed, and what tests of failures wrote on purpose, stands before it.
  if (!ok) console.log(text.slice(Math.max(0, text.search(/^.*Failed (Suites|Tests)/m))).slice(0, 16_000));
  return result;
}

/** The unit tests run beside the builds. */
let unit: Promise<Result> | null = null;

/** The browser build, made and counted once for all browsers. */
let build: Promise<Result> | null = null;
async function inBrowser(name: string, options: string): Promise<Result> {
  const counted = build !== null;
  build ??= check('browser build', 'npx tsx tools/web.ts');
  const built = await build;
  if (built.failed) return counted ? { passed: 0, failed: 0 } : built;
  // Two processors are just enough for a browser with several phones in it.
  if (availableParallelism() < 4) await unit;
  const roads = await tests(name, `--config tests/vitest.config.ts ${options}`);
  return { passed: roads.passed + (counted ? 0 : built.passed), failed: roads.failed };
}

const steps: Record<string, () => Promise<Result>> = {
  format: () =>
    check(
      'format, lint and import circles',
      'npx biome ci --colors=off --error-on-warnings --diagnostic-level=warn',
    ),
  floors: () => check('floors', 'npx tsx tools/floors.ts'),
  types: () => check('types, phone and browser', 'npx tsc -p . && npx tsc -p tsconfig.web.json'),
  schema: () => check("the client's types match the schema", 'npx tsx tools/types.ts --check'),
  unit: () => tests('unit', ''),
  // Part of `unit`; by itself for another backend than this machine's.
  contract: () => tests('contract', 'local/contract --no-file-parallelism'),
  android: async () => {
    const to = `${out}/android`;
    const built = await check(
      'Android script bundle',
      [
        `set -o pipefail; rm -rf ${to} && mkdir -p ${to}`,
        `npx expo export:embed --platform android --dev false --minify false --entry-file index.ts --bundle-output ${to}/app.js --sourcemap-output ${to}/app.js.map --assets-dest ${to}/res 2>&1 | tee ${to}.log`,
        `! grep -iE '^ *(warn|error)' ${to}.log`,
        // The phone's build refuses two files whose names differ in their ending only.
        `! ls ${to}/res/raw | sed 's/\\.[^.]*$//' | sort | uniq -d | grep .`,
        `${HERMES} -w -O0 -emit-binary -out ${to}/app.hbc ${to}/app.js`,
      ].join(' && '),
    );
    if (built.failed) return built;
    const opened = await check('Android scripts open every page', 'npx tsx tests/phone/check.ts');
    return { passed: built.passed + opened.passed, failed: opened.failed };
  },
  project: () =>
    check(
      'Android project',
      `rm -rf ${out}/project && mkdir -p ${out}/project && cp -r app.config.js package.json index.ts assets ${out}/project/ && ln -s "$PWD/node_modules" ${out}/project/node_modules && cd ${out}/project && npx expo prebuild --platform android --no-install`,
    ),
  e2e: () => inBrowser('e2e', '--exclude tests/safari.test.ts'),
  webkit: async () => {
    if (await needSafari()) return inBrowser('webkit', 'tests/safari.test.ts');
    console.log(
      '     webkit: left out, as Safari’s engine is not here (webkit2gtk-driver, xvfb and gstreamer1.0-libav on Debian)',
    );
    return { passed: 0, failed: 0 };
  },
};

const { positionals: only, values: options } = parseArgs({
  allowPositionals: true,
  options: { against: { type: 'string' } },
});
const stop = (why: string) => {
  console.error(why);
  process.exit(2);
};
if (options.against) {
  if (only.join() !== 'contract') stop('Only the contract can be held against an address.');
  for (const key of ['SUPABASE_ANON_KEY', 'SUPABASE_SERVICE_ROLE_KEY']) {
    if (!process.env[key]) stop(`Set ${key} to the key of the project at ${options.against}.`);
  }
  process.env.CONTRACT_URL = options.against.replace(/\/+$/, '');
}
const unknown = only.filter((name) => !steps[name]);
if (unknown.length) {
  stop(`No such check: ${unknown.join(', ')}. There are ${Object.keys(steps).join(', ')}.`);
}

// Without the real data, samples do.
const prepared = await run('npx tsx tools/data.ts --sample');
if (!prepared.ok) console.log(prepared.text);
if (!only.length || only.includes('e2e')) process.env.CHROMIUM = await needBrowser();

const wanted = Object.keys(steps).filter((name) => (only.length ? only.includes(name) : name !== 'contract'));
// The quick ones first and together; then those that each keep several cores busy, in an order that fits the machine.
const quick = wanted.filter((name) => ['format', 'floors', 'types', 'schema'].includes(name));
const heavy = wanted.filter((name) => !quick.includes(name));
const results = await Promise.all(quick.map((name) => steps[name]!()));
const builds = heavy.filter((name) => name !== 'unit');
if (heavy.includes('unit')) unit = steps.unit!();
for (const name of builds) results.push(await steps[name]!());
if (unit) results.push(await unit);

const sum = (key: keyof Result) => results.reduce((total, result) => total + result[key], 0);
console.log(`Took ${seconds(started)}.`);
console.log(`${sum('passed')} passed, ${sum('failed')} failed`);
process.exit(sum('failed') ? 1 : 0);

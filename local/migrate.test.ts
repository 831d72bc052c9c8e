import { spawnSync } from 'node:child_process';
import { chownSync, mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { migrate, readMigrations } from './migrate.ts';

const debian = '/usr/lib/postgresql';
const versions = (() => {
  try {
    return readdirSync(debian).sort().reverse();
  } catch {
    return [];
  }
})();
const path = [process.env.PATH, ...versions.map((version) => join(debian, version, 'bin'))].join(':');

// The server refuses to run as root: there it runs as the user that its package makes.
const root = process.getuid?.() === 0;
const user = (flag: string) =>
  Number(spawnSync('id', [flag, 'postgres'], { encoding: 'utf8' }).stdout || Number.NaN);
const owner = root ? { uid: user('-u'), gid: user('-g') } : {};
const missing =
  spawnSync('initdb', ['--version'], { env: { ...process.env, PATH: path } }).error ||
  Number.isNaN(owner.uid);

const folder = mkdtempSync(join(tmpdir(), 'migrate-'));
const data = join(folder, 'data');

function program(name: string, args: string[], input = ''): string {
  const { stdout, stderr, status } = spawnSync(name, args, {
    ...owner,
    cwd: folder,
    env: { ...process.env, PATH: path, LC_ALL: 'C', PGOPTIONS: '-c client_min_messages=warning' },
    input,
    encoding: 'utf8',
    // The server keeps what it inherits, so a pipe would never close.
    stdio: name === 'pg_ctl' ? 'ignore' : 'pipe',
  });
  if (status !== 0) throw new Error(`${name}: ${stderr}`);
  return stdout;
}
const psql = async (sql: string) =>
  program('psql', ['-h', folder, '-U', 'postgres', '-d', 'postgres', '-v', 'ON_ERROR_STOP=1', '-XAtq'], sql);

afterAll(() => {
  if (!missing) program('pg_ctl', ['-D', data, '-m', 'immediate', 'stop']);
  rmSync(folder, { recursive: true, force: true });
});

test.skipIf(missing)(
  'migrations apply to a Postgres server, each of them once',
  async () => {
    if (root) chownSync(folder, owner.uid!, owner.gid!);
    program('initdb', ['-D', data, '-U', 'postgres', '-A', 'trust', '-E', 'UTF8', '--locale=C', '--no-sync']);
    program('pg_ctl', ['-D', data, '-l', join(folder, 'log'), '-o', `-F -h '' -k ${folder}`, '-w', 'start']);
    const up = () =>
      migrate(psql, async (sql) =>
        (await psql(sql))
          .split('\n')
          .filter(Boolean)
          .map((version) => ({ version })),
      );
    expect(await up()).toEqual((await readMigrations()).map((one) => one.name));
    expect(await up()).toEqual([]);
  },
  60_000,
);

if (missing) console.log('No Postgres server program was found: its migration test is skipped.');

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
const psql = (who: string, sql: string) =>
  program('psql', ['-h', folder, '-U', who, '-d', 'postgres', '-v', 'ON_ERROR_STOP=1', '-XAtq'], sql);

// On the hosted project migrations run as `postgres`, who is no superuser and doesn't own what the services do.
// Only the rights that are exceptions there (row rights of stored files and channels, live rows) are ownership here.
const handOver = `
  create role postgres login createrole createdb bypassrls;
  create role supabase_auth_admin login;
  alter table auth.users owner to supabase_auth_admin;
  alter table auth.audit_log_entries owner to supabase_auth_admin;
  alter table storage.objects owner to postgres;
  alter table realtime.messages owner to postgres;
  alter publication supabase_realtime owner to postgres;
  alter schema supabase_migrations owner to postgres;
  alter table supabase_migrations.schema_migrations owner to postgres;
  grant create on database postgres to postgres;
  grant usage on schema auth, storage, realtime, extensions to postgres;
  grant usage on schema auth to supabase_auth_admin;
  grant all on schema public to postgres;
  grant all on auth.users, storage.buckets to postgres;`;

afterAll(() => {
  if (!missing) program('pg_ctl', ['-D', data, '-m', 'immediate', 'stop']);
  rmSync(folder, { recursive: true, force: true });
});

test.skipIf(missing)(
  'migrations apply to a Postgres server as its ordinary owner, each of them once',
  async () => {
    if (root) chownSync(folder, owner.uid!, owner.gid!);
    const options = ['-A', 'trust', '-E', 'UTF8', '--locale=C', '--no-sync'];
    program('initdb', ['-D', data, '-U', 'supabase_admin', ...options]);
    program('pg_ctl', ['-D', data, '-l', join(folder, 'log'), '-o', `-F -h '' -k ${folder}`, '-w', 'start']);
    const [prelude, ...own] = await readMigrations();
    let who = 'supabase_admin';
    const run = async (sql: string) => {
      psql(who, sql);
      if (who === 'postgres' || !sql.includes(prelude!.sql)) return;
      psql(who, handOver);
      who = 'postgres';
    };
    const read = async (sql: string) =>
      psql(who, sql)
        .split('\n')
        .filter(Boolean)
        .map((row) => ({ version: row.split('|')[0]!, sum: row.split('|')[1]! }));
    expect(await migrate(run, read)).toEqual([prelude, ...own].map((one) => one!.name));
    expect(await migrate(run, read)).toEqual([]);
    // Whoever confirms a sign-up gets a profile, though the sign-up service itself may not write one.
    psql('supabase_auth_admin', `insert into auth.users (raw_user_meta_data) values ('{"name": "Ann"}')`);
    expect(psql(who, 'select name from profiles')).toBe('');
    psql('supabase_auth_admin', 'update auth.users set email_confirmed_at = now()');
    expect(psql(who, 'select name from profiles')).toBe('Ann\n');
    // And whoever deletes their account leaves nothing there, though the service may not write that table either.
    psql(
      'supabase_auth_admin',
      `insert into auth.audit_log_entries (id, payload) select id, json_build_object('actor_id', id) from auth.users`,
    );
    psql('supabase_auth_admin', 'delete from auth.users');
    expect(psql('supabase_auth_admin', 'select id from auth.audit_log_entries')).toBe('');
    expect(psql(who, 'select name from profiles')).toBe('');
    await run(`update supabase_migrations.schema_migrations set sum = 'another' where name = 'foundation'`);
    await expect(migrate(run, read)).rejects.toThrow('another version');
  },
  60_000,
);

if (missing) console.log('No Postgres server program was found: its migration test is skipped.');

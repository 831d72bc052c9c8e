import { execFileSync, spawn } from 'node:child_process';
import { chownSync, existsSync, mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { openDb } from '../db.ts';
import { type Applied, migrate } from '../migrate.ts';

export interface BenchDb {
  /** Several statements, as the owner. */
  run(sql: string): Promise<unknown>;
  /** The rows of a query as JSON, in a transaction as the REST gateway begins it; without a member as the owner. */
  read(sql: string, member?: string): Promise<string>;
  close(): Promise<void>;
}

export interface BenchServer {
  name: string;
  /** The embedded database needs several times as long to be filled. */
  embedded: boolean;
  /** A new database with the whole schema. */
  open(name: string): Promise<BenchDb>;
  close(): Promise<void>;
}

const asJson = (sql: string) => `select coalesce(json_agg(r), '[]') as body from (${sql}) r`;

async function migrated(db: BenchDb): Promise<BenchDb> {
  await migrate(db.run, async (sql) => JSON.parse(await db.read(sql)) as Applied[]);
  return db;
}

const END = 'end of the answer';

/** A connection through the client program that comes with every PostgreSQL. */
function connect(psql: string, url: string): BenchDb {
  const env = { ...process.env, PGOPTIONS: '-c client_min_messages=error' };
  const client = spawn(psql, ['-XqAt', '-v', 'ON_ERROR_STOP=1', url], { env });
  let waiting: { resolve(answer: string): void; reject(error: Error): void } | undefined;
  let answer = '';
  let complaint = '';
  client.stderr.setEncoding('utf8').on('data', (text: string) => {
    complaint += text;
  });
  client.stdout.setEncoding('utf8').on('data', (text: string) => {
    answer += text;
    if (!answer.endsWith(`${END}\n`)) return;
    waiting?.resolve(answer.slice(0, -END.length - 2));
    answer = '';
  });
  const closed = new Promise<void>((resolve) => {
    client.on('close', () => {
      waiting?.reject(new Error(complaint));
      resolve();
    });
  });
  const run = (sql: string) =>
    new Promise<string>((resolve, reject) => {
      waiting = { resolve, reject };
      client.stdin.write(`${sql};\n\\echo ${END}\n`);
    });
  return {
    run,
    read: (sql, member) =>
      run(
        member
          ? `begin;
            set local request.jwt.claims = '${JSON.stringify({ role: 'authenticated', sub: member })}';
            set local role authenticated;
            ${asJson(sql)};
            commit`
          : asJson(sql),
      ),
    close() {
      client.stdin.end();
      return closed;
    },
  };
}

async function ofServer(psql: string, url: string, stop: () => Promise<void>): Promise<BenchServer> {
  const owner = connect(psql, `${url}/postgres`);
  const made: { name: string; db: BenchDb }[] = [];
  const version = await owner.run('show server_version');
  return {
    name: `PostgreSQL ${String(version).split(' ')[0]}`,
    embedded: false,
    async open(label) {
      const name = `bench_${label}_${process.pid}`;
      await owner.run(`create database ${name}`);
      const db = connect(psql, `${url}/${name}`);
      made.push({ name, db });
      return migrated(db);
    },
    async close() {
      for (const { name, db } of made) {
        await db.close();
        await owner.run(`drop database ${name}`);
      }
      await owner.close();
      await stop();
    },
  };
}

/** The programs of an installed PostgreSQL, the newest first. */
function installed(): string | undefined {
  const debian = '/usr/lib/postgresql';
  const versions = existsSync(debian) ? readdirSync(debian).sort((a, b) => Number(b) - Number(a)) : [];
  const folders = [
    ...(process.env.PATH ?? '').split(delimiter),
    ...versions.map((version) => join(debian, version, 'bin')),
  ];
  return folders.find((folder) => ['initdb', 'psql'].every((name) => existsSync(join(folder, name))));
}

/** A server of its own, which ends with the bench. */
async function startServer(programs: string): Promise<BenchServer> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  // PostgreSQL refuses to run as root.
  const id = (kind: string) => Number(execFileSync('id', [kind, 'postgres'], { encoding: 'utf8' }));
  const as = process.getuid?.() === 0 ? { uid: id('-u'), gid: id('-g') } : {};
  if (as.uid) chownSync(folder, as.uid, as.gid);
  const data = join(folder, 'data');
  const init = ['-D', data, '-U', 'postgres', '-A', 'trust', '-E', 'UTF8', '--locale=C'];
  execFileSync(join(programs, 'initdb'), init, { ...as, cwd: folder });
  const settings = ['listen_addresses=', 'shared_buffers=1GB', 'max_wal_size=8GB', 'fsync=off'];
  const server = spawn(
    join(programs, 'postgres'),
    ['-D', data, '-k', folder, ...settings.flatMap((setting) => ['-c', setting])],
    { ...as, cwd: folder, stdio: ['ignore', 'ignore', 'pipe'] },
  );
  const ended = new Promise<void>((resolve) => server.on('close', () => resolve()));
  await new Promise<void>((resolve, reject) => {
    let log = '';
    server.stderr.setEncoding('utf8').on('data', (text: string) => {
      log += text;
      if (log.includes('ready to accept connections')) resolve();
    });
    ended.then(() => reject(new Error(log)));
  });
  return ofServer(join(programs, 'psql'), `postgresql://postgres@${encodeURIComponent(folder)}`, async () => {
    server.kill('SIGINT');
    await ended;
    rmSync(folder, { recursive: true, force: true });
  });
}

const embedded = (): BenchServer => {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'));
  const opened: BenchDb[] = [];
  return {
    name: 'the embedded database',
    embedded: true,
    async open(name) {
      const { as, run, close } = await openDb(join(folder, name));
      const db: BenchDb = {
        run,
        read: (sql, sub) =>
          as(sub ? { role: 'authenticated', sub } : null, async (tx) => {
            const { rows } = await tx.query<{ body: unknown }>(asJson(sql));
            return JSON.stringify(rows[0]!.body);
          }),
        close,
      };
      opened.push(db);
      return migrated(db);
    },
    async close() {
      await Promise.all(opened.map((db) => db.close()));
      rmSync(folder, { recursive: true, force: true });
    },
  };
};

/** What BENCH_SERVER names (postgresql://user:password@host:port, or embedded), else an installed PostgreSQL. */
export async function benchServer(): Promise<BenchServer> {
  const named = process.env.BENCH_SERVER;
  if (named && named !== 'embedded') return ofServer('psql', named, async () => {});
  const programs = named ? undefined : installed();
  return programs ? startServer(programs) : embedded();
}

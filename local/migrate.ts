import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { PGlite } from '@electric-sql/pglite';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';

/** The extensions that the migrations use: an embedded database has to be opened with them. */
export const extensions = { pgcrypto, pg_trgm };

export interface Migration {
  version: string;
  name: string;
  sql: string;
}

const folder = fileURLToPath(new URL('../supabase/migrations/', import.meta.url));
const prelude = fileURLToPath(new URL('./prelude.sql', import.meta.url));

// Like the table in which the hosted project's command-line tool keeps its own account of migrations.
const ledger = `
  create schema if not exists supabase_migrations;
  create table if not exists supabase_migrations.schema_migrations (version text primary key, name text);
  alter table supabase_migrations.schema_migrations add column if not exists sum text;`;

const sumOf = (sql: string) => createHash('sha256').update(sql).digest('hex');

/** The prelude and every migration, in the order in which they apply. */
export async function readMigrations(): Promise<Migration[]> {
  const files = (await readdir(folder)).filter((file) => /^\d{14}_\w+\.sql$/.test(file)).sort();
  return Promise.all([
    readFile(prelude, 'utf8').then((sql) => ({ version: '0', name: 'prelude', sql })),
    ...files.map(async (file) => ({
      version: file.slice(0, 14),
      name: file.slice(15, -4),
      sql: await readFile(folder + file, 'utf8'),
    })),
  ]);
}

export interface Applied {
  version: string;
  sum: string | null;
}

/**
 * Brings a database up to date and answers the names of what was new.
 * `run` executes a script of several statements as the owner; `read` answers the rows of one query.
 */
export async function migrate(
  run: (sql: string) => Promise<unknown>,
  read: (sql: string) => Promise<Applied[]>,
): Promise<string[]> {
  await run(ledger);
  const applied = await read('select version, sum from supabase_migrations.schema_migrations');
  const all = await readMigrations();
  // Migrations that aren't released yet may still be rewritten, which no database made before them can follow.
  const isSame = ({ version, sum }: Applied) =>
    all.some((one) => one.version === version && sumOf(one.sql) === sum);
  if (!applied.every(isSame)) {
    throw new Error('The data here was made by another version of the app. ./run --fresh begins anew.');
  }
  const fresh = all.filter((one) => !applied.some(({ version }) => version === one.version));
  for (const { version, name, sql } of fresh) {
    // None of the three values can hold a quotation mark.
    const note = `insert into supabase_migrations.schema_migrations values ('${version}', '${name}', '${sumOf(sql)}');`;
    try {
      await run(`begin;\n${sql}\n${note}\ncommit;`);
    } catch (error) {
      await run('rollback');
      throw new Error(`Migration ${name}: ${error instanceof Error ? error.message : error}`, {
        cause: error,
      });
    }
  }
  return fresh.map((one) => one.name);
}

/** An embedded database, brought up to date: in `folder`, or in memory. */
export async function openMigrated(folder?: string): Promise<PGlite> {
  const db = await PGlite.create(folder, { extensions });
  await migrate(
    (sql) => db.exec(sql),
    async (sql) => (await db.query<Applied>(sql)).rows,
  );
  return db;
}

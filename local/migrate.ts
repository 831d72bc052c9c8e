import { readdir, readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { PGlite } from '@electric-sql/pglite';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';

/** The extensions that the migrations use: an embedded database has to be opened with them. */
export const extensions = { pgcrypto };

export interface Migration {
  version: string;
  name: string;
  sql: string;
}

const folder = fileURLToPath(new URL('../supabase/migrations/', import.meta.url));
const prelude = fileURLToPath(new URL('./prelude.sql', import.meta.url));

// The table in which the hosted project's command-line tool keeps its own account of migrations.
const ledger = `
  create schema if not exists supabase_migrations;
  create table if not exists supabase_migrations.schema_migrations (version text primary key, name text);`;

const text = (value: string) => `'${value.replaceAll("'", "''")}'`;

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

/**
 * Brings a database up to date and answers the names of what was new.
 * `run` executes a script of several statements as the owner; `read` answers the rows of one query.
 */
export async function migrate(
  run: (sql: string) => Promise<unknown>,
  read: (sql: string) => Promise<{ version: string }[]>,
): Promise<string[]> {
  await run(ledger);
  const rows = await read('select version from supabase_migrations.schema_migrations');
  const applied = new Set(rows.map((row) => row.version));
  const fresh = (await readMigrations()).filter((one) => !applied.has(one.version));
  for (const { version, name, sql } of fresh) {
    const note = `insert into supabase_migrations.schema_migrations (version, name) values (${text(version)}, ${text(name)});`;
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
    async (sql) => (await db.query<{ version: string }>(sql)).rows,
  );
  return db;
}

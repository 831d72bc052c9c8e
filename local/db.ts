import { AsyncLocalStorage, AsyncResource } from 'node:async_hooks';
import { existsSync } from 'node:fs';
import { readFile, rename, rm } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { PGlite, type PGliteOptions, types } from '@electric-sql/pglite';
import type { Claims, Db, Tx } from './host.ts';
import { extensions } from './migrate.ts';

export interface Database extends Db {
  /** Several statements at once, as the owner of the database. */
  run(sql: string): Promise<void>;
}

const roles: readonly string[] = ['anon', 'authenticated', 'service_role'];

const isoTime = (text: string) =>
  text.replace(' ', 'T').replace(/([+-]\d\d)(:?\d\d)?$/, (_, hours, minutes = ':00') => hours + minutes);

// Values come out as the REST gateway's JSON shows them, and text always goes in as it stands.
const parsers: PGliteOptions['parsers'] = {
  [types.DATE]: (text) => text,
  [types.TIMESTAMP]: (text) => text.replace(' ', 'T'),
  [types.TIMESTAMPTZ]: isoTime,
  [types.INT8]: Number,
  [types.NUMERIC]: Number,
};
const serializers: PGliteOptions['serializers'] = {
  [types.BOOL]: (value) => (typeof value === 'string' ? value : value ? 't' : 'f'),
  [types.BYTEA]: (value) =>
    typeof value === 'string' ? value : `\\x${Buffer.from(value as Uint8Array).toString('hex')}`,
};

let engine: Promise<Pick<PGliteOptions, 'pgliteWasmModule' | 'fsBundle'>> | undefined;

/** The database engine, read and compiled once for all databases of this process. */
function loadEngine() {
  engine ??= (async () => {
    const folder = dirname(createRequire(import.meta.url).resolve('@electric-sql/pglite'));
    const [program, files] = await Promise.all([
      readFile(join(folder, 'pglite.wasm')),
      readFile(join(folder, 'pglite.data')),
    ]);
    return { pgliteWasmModule: await WebAssembly.compile(program), fsBundle: new Blob([files]) };
  })();
  return engine;
}

// The usual 128 MB of buffers would take most of the start.
const startParams = [...PGlite.defaultStartParams, '-c', 'shared_buffers=16MB'];

async function start(folder: string | undefined) {
  return PGlite.create({
    dataDir: folder,
    extensions,
    parsers,
    serializers,
    startParams,
    ...(await loadEngine()),
  });
}

/** Opens the database in a folder, or one in memory; a new one is made where there is none. */
export async function openDb(folder?: string): Promise<Database> {
  if (folder && !existsSync(join(folder, 'PG_VERSION'))) {
    // Made beside its place and moved there whole: a start that is cut off leaves no half database.
    const unfinished = `${folder}.new`;
    await rm(unfinished, { recursive: true, force: true });
    await (await start(unfinished)).close();
    await rm(folder, { recursive: true, force: true });
    await rename(unfinished, folder);
  }
  const pg = await start(folder);
  const within = new AsyncLocalStorage<boolean>();

  return {
    async as<Result>(claims: Claims | null, work: (tx: Tx) => Promise<Result>): Promise<Result> {
      if (within.getStore())
        throw new Error('A transaction is already open here: use it, or wait for its end.');
      if (claims && !roles.includes(claims.role)) throw new Error('Unknown role');
      return pg.transaction((transaction) =>
        within.run(true, async () => {
          if (claims) {
            await transaction.query(
              "select set_config('request.jwt.claims', $2, true), set_config('role', $1, true)",
              [claims.role, JSON.stringify(claims)],
            );
          }
          return work({
            async query<Row>(sql: string, values?: unknown[]) {
              const { rows, rowCount } = await transaction.query<Row>(sql, values);
              return { rows, count: rowCount ?? 0 };
            },
          });
        }),
      );
    },
    listen: (channel, heard) => pg.listen(channel, AsyncResource.bind(heard)),
    run: async (sql) => {
      await pg.exec(sql);
    },
    close: () => pg.close(),
  };
}

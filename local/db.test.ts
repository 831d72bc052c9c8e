import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Database, openDb } from './db.ts';
import { testFolder } from './testHost.ts';

let folder: string;
let db: Database;

beforeAll(async () => {
  folder = await testFolder();
  db = await openDb(join(folder, 'database'));
  await db.run(`
    create table steps (number int);
    create function add_next() returns trigger language plpgsql as $$
      begin insert into steps values (new.number + 1); return new; end $$;
    create trigger next before insert on steps for each row when (new.number > 0) execute function add_next();
    create function deep(n int) returns int language plpgsql as $$
      begin if n = 0 then return 0; end if; return 1 + deep(n - 1); end $$;
    create function forever() returns int language plpgsql as $$ begin loop perform 1; end loop; end $$;`);
}, 60_000);
afterAll(async () => {
  await db?.close();
  await rm(folder, { recursive: true });
});

const ask = async (sql: string) => (await db.as(null, (tx) => tx.query(sql))).rows;

test('what calls itself without end is an error and nothing else', async () => {
  expect(await ask('select deep(400)')).toEqual([{ deep: 400 }]);
  for (const sql of ['select deep(1000000)', 'insert into steps values (1)']) {
    await expect(ask(sql), sql).rejects.toMatchObject({ code: '54001' });
  }
  expect(await ask('select number from steps')).toEqual([]);
});

test('a transaction that has failed is never taken for stored', async () => {
  const swallowed = db.as(null, async (tx) => {
    await tx.query('insert into steps values (0)');
    await tx.query('select 1 / 0').catch(() => {});
  });
  await expect(swallowed).rejects.toThrow('nothing was stored');
});

test('what never ends is stopped, and the database lives on', async () => {
  await db.close();
  db = await openDb(join(folder, 'database'), 3000);
  const heard: string[] = [];
  await db.listen('news', (payload) => heard.push(payload));
  await ask('insert into steps values (0)');
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const [failed, waited] = await Promise.allSettled([ask('select forever()'), ask('select * from steps')]);
  log.mockRestore();
  expect(failed).toMatchObject({ status: 'rejected', reason: { code: '57014' } });
  expect(waited).toEqual({ status: 'fulfilled', value: [{ number: 0 }] });
  await ask(`select pg_notify('news', 'Still here')`);
  await expect.poll(() => heard).toEqual(['Still here']);
});

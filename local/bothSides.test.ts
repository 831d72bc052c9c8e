import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { PGlite } from '@electric-sql/pglite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CURRENCIES } from '../src/church/give/options.ts';
import { type TableName, toldOn } from '../src/core/channel.ts';
import { MILESTONES } from '../src/shepherds/celebrating/celebrated.ts';
import { KINDS } from '../src/shepherds/kinds.ts';
import { CARE_KIND, CATEGORY, PSTATUS } from '../src/shepherds/people/person.ts';
import { ROLES } from '../src/shepherds/roles.ts';
import { REACTIONS } from '../src/social/posts/reactions.ts';
import { FORMS } from '../src/teaching/library/draft.ts';
import { CURRENCIES as TAKEN } from '../supabase/functions/give/give.ts';
import { openMigrated } from './migrate.ts';

// What the app and the backend each say for themselves: one that knows more is refused by the other.
let db: PGlite;
beforeAll(async () => {
  db = await openMigrated();
});
afterAll(() => db.close());

const values = async (sql: string): Promise<string[]> =>
  (await db.query<{ value: string }>(sql)).rows.map(({ value }) => value).sort();

test('currencies', () => expect(CURRENCIES.map(({ code }) => code)).toEqual(TAKEN));

test.each<[column: string, offered: string[]]>([
  ['sc_units.kind', Object.keys(KINDS)],
  ['sc_staff.role', Object.keys(ROLES)],
  ['sc_people.category', Object.keys(CATEGORY)],
  ['sc_people.status', Object.keys(PSTATUS)],
  ['sc_care.kind', Object.keys(CARE_KIND)],
  ['sc_milestones.kind', Object.keys(MILESTONES)],
  ['teachings.kind', Object.keys(FORMS)],
  ['post_likes.kind', REACTIONS.map(({ k }) => k)],
])('%s: what can be chosen', async (name, offered) => {
  const [table, column] = name.split('.');
  const taken = await values(`
    select (regexp_matches(pg_get_constraintdef(oid), '''(\\w+)''::text', 'g'))[1] as value from pg_constraint
    where conrelid = 'public.${table}'::regclass and pg_get_constraintdef(oid) like 'CHECK ((${column} = ANY%'`);
  expect([...offered].sort()).toEqual(taken);
});

test('live tables: told on a channel, or published for those who look', async () => {
  const told = await values(`
    select tgrelid::regclass::text as value from pg_trigger where tgname = 'tell_new'`);
  const tables = await values(`select tablename as value from pg_tables where schemaname = 'public'`);
  expect(tables.filter((table) => toldOn(table as TableName, 'me'))).toEqual(told);

  const published = await values(
    `select tablename as value from pg_publication_tables where pubname = 'supabase_realtime'`,
  );
  const src = fileURLToPath(new URL('../src/', import.meta.url));
  const code = readdirSync(src, { recursive: true, encoding: 'utf8' })
    .filter((name) => /(?<!\.test)\.tsx?$/.test(name))
    .map((name) => readFileSync(src + name, 'utf8'));
  const heard = code.flatMap((text) =>
    [...text.matchAll(/\{ (?:event: '[*A-Z]+', )?table: '(\w+)'/g)].map(([, table]) => table!),
  );
  expect(heard.length).toBeGreaterThan(10);
  expect(heard.filter((table) => ![...told, ...published].includes(table))).toEqual([]);
});

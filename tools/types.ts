/**
 * Writes the backend client's `Database` type from the migrated schema, and how long its texts may be:
 * `npx tsx tools/types.ts`. With `--check` it writes nothing and fails when a file is out of date.
 *
 * Postgres can't say which columns of a view or of a procedure's answer may be null, so their comments do:
 * "May be null: a, b." for columns, "May be null." for a single value. An argument takes null when it has
 * a default.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { openMigrated } from '../local/migrate.ts';

interface Column {
  name: string;
  type: string;
  nullable: boolean;
  /** Whether an insert needs it, may leave it out, or can't write it. */
  write: 'needed' | 'optional' | 'never';
}

interface Relation {
  name: string;
  kind: 'table' | 'view' | 'composite';
  comment: string | null;
  columns: Column[];
  links: { name: string; columns: string[]; to: string; toColumns: string[]; one: boolean }[];
}

interface Routine {
  name: string;
  comment: string | null;
  set: boolean;
  returns: string;
  /** i = argument, t = column of the answer; `optional` = has a default. */
  args: { mode: 'i' | 't'; name: string; type: string; optional: boolean }[];
}

const relationsSql = `
  select c.relname as name,
    coalesce(obj_description(c.oid, 'pg_class'), obj_description(c.reltype, 'pg_type')) as comment,
    case c.relkind when 'r' then 'table' when 'v' then 'view' else 'composite' end as kind,
    (select json_agg(json_build_object(
        'name', a.attname, 'type', format_type(a.atttypid, null), 'nullable', not a.attnotnull,
        'write', case when a.attgenerated <> '' or a.attidentity = 'a' then 'never'
          when a.attnotnull and not a.atthasdef and a.attidentity = '' then 'needed' else 'optional' end)
        order by a.attnum)
      from pg_attribute a where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped) as columns,
    coalesce((select json_agg(json_build_object(
        'name', k.conname, 'to', k.confrelid::regclass::text,
        'columns', (select json_agg(a.attname order by n.i) from unnest(k.conkey) with ordinality n(num, i)
          join pg_attribute a on a.attrelid = k.conrelid and a.attnum = n.num),
        'toColumns', (select json_agg(a.attname order by n.i) from unnest(k.confkey) with ordinality n(num, i)
          join pg_attribute a on a.attrelid = k.confrelid and a.attnum = n.num),
        'one', exists (select from pg_constraint u where u.conrelid = k.conrelid and u.contype in ('p', 'u')
          and u.conkey @> k.conkey and u.conkey <@ k.conkey)) order by k.conname)
      from pg_constraint k join pg_class t on t.oid = k.confrelid
      where k.conrelid = c.oid and k.contype = 'f' and t.relnamespace = c.relnamespace), '[]') as links
  from pg_class c
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'c')
  order by c.relname collate "C"`;

const routinesSql = `
  select p.proname as name, obj_description(p.oid) as comment, p.proretset as set,
    format_type(p.prorettype, null) as returns,
    coalesce((select json_agg(json_build_object(
        'mode', coalesce(p.proargmodes[a.i]::text, 'i'), 'name', p.proargnames[a.i],
        'type', format_type(a.type, null), 'optional', a.i > p.pronargs - p.pronargdefaults) order by a.i)
      from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[])) with ordinality a(type, i)), '[]') as args
  from pg_proc p
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype
  order by p.proname collate "C", p.oid`;

const lengthsSql = `
  select c.conrelid::regclass::text as name,
    string_agg(found[1] || ': ' || found[2], ', ' order by found[1] collate "C") as columns
  from pg_constraint c, regexp_match(pg_get_constraintdef(c.oid), 'char_length\\((\\w+)\\) <= (\\d+)') found
  where c.connamespace = 'public'::regnamespace and c.contype = 'c' and found is not null
  group by 1 order by 1`;

const numbers = ['smallint', 'integer', 'bigint', 'real', 'double precision', 'numeric'];

const tuple = (parts: string[]) => `[${parts.join(', ')}]`;
const quoted = (names: string[]) => names.map((name) => `'${name}'`);

/** Joins parts into lines that a person can still read. */
function lines(parts: string[], separator: string, indent: string): string[] {
  const made = [''];
  for (const part of parts) {
    const line = `${made.at(-1)}${made.at(-1) && ' '}${part}${separator}`;
    if (made.at(-1) && indent.length + line.length > 110) made.push(part + separator);
    else made[made.length - 1] = line;
  }
  return made;
}

function fields(parts: string[], indent: string): string {
  const short = `{ ${parts.join('; ')} }`;
  if (short.length < 80) return short;
  const made = lines(parts, ';', `${indent}  `);
  return `{\n${made.map((line) => `${indent}  ${line}\n`).join('')}${indent}}`;
}

const union = (names: string[], indent: string) =>
  lines(quoted(names), ' |', indent).join(`\n${indent}`).slice(0, -2) || 'never';

function write(relations: Relation[], routines: Routine[]): string {
  const named = new Map(relations.map((relation) => [relation.name, relation]));

  function typeOf(type: string): string {
    if (type.endsWith('[]')) return `${typeOf(type.slice(0, -2))}[]`;
    if (type === 'boolean') return 'boolean';
    if (type === 'void') return 'undefined';
    if (type === 'json' || type === 'jsonb') return 'Json';
    if (numbers.includes(type)) return 'number';
    const relation = named.get(type);
    if (relation?.kind === 'composite') return `Composites['${type}']`;
    return relation ? `Tables['${type}']['Row']` : 'string';
  }

  const nullsOf = (comment: string | null) =>
    new Set(/May be null: ([\w, ]+)\./.exec(comment ?? '')?.[1]?.split(', ') ?? []);

  function rowOf({ name, kind, comment, columns }: Relation, indent: string): string {
    const nulls = nullsOf(comment);
    for (const column of nulls) {
      if (!columns.some((one) => one.name === column)) throw new Error(`${name} has no column ${column}`);
    }
    const isNull = (column: Column) => (kind === 'table' ? column.nullable : nulls.has(column.name));
    return fields(
      columns.map((column) => `${column.name}: ${typeOf(column.type)}${isNull(column) ? ' | null' : ''}`),
      indent,
    );
  }

  function table(relation: Relation): string {
    const by = (write: Column['write']) =>
      relation.columns.filter((column) => column.write === write).map((column) => column.name);
    const links = relation.links.map(
      (link) =>
        `Link<'${link.name}', ${tuple(quoted(link.columns))}, '${link.to}', ${tuple(quoted(link.toColumns))}, ${link.one}>`,
    );
    const parts = [
      rowOf(relation, '    '),
      union(by('optional'), '    '),
      union(by('never'), '    '),
      links.length > 1 ? `[\n${links.map((link) => `      ${link},\n`).join('')}    ]` : `[${links}]`,
    ];
    return `  ${relation.name}: Table<\n${parts.map((part) => `    ${part}`).join(',\n')}\n  >;\n`;
  }

  function routine({ name, comment, set, returns, args }: Routine): string {
    const taken = args
      .filter((arg) => arg.mode === 'i')
      .map(
        (arg) => `${arg.name}${arg.optional ? '?' : ''}: ${typeOf(arg.type)}${arg.optional ? ' | null' : ''}`,
      );
    const given = args.filter((arg) => arg.mode === 't');
    const nulls = nullsOf(comment);
    for (const column of nulls) {
      if (!given.some((one) => one.name === column)) throw new Error(`${name} answers no column ${column}`);
    }
    const row = given.length
      ? fields(
          given.map((one) => `${one.name}: ${typeOf(one.type)}${nulls.has(one.name) ? ' | null' : ''}`),
          '    ',
        )
      : typeOf(returns);
    const answer = set ? `${row}[]` : comment?.includes('May be null.') ? `${row} | null` : row;
    const asked = taken.length ? fields(taken, '    ') : 'never';
    return `  ${name}: {\n    Args: ${asked};\n    Returns: ${answer};\n  };\n`;
  }

  const all = (kind: Relation['kind']) => relations.filter((relation) => relation.kind === kind);
  return `// Written by tools/types.ts from the migrated schema. Change a migration, not this file.

export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

/** Optional columns may be left out of a new row; fixed ones are written by the database alone. */
type Table<Row, Optional extends keyof Row, Fixed extends keyof Row, Links> = {
  Row: Row;
  Insert: Omit<Row, Optional | Fixed> & Partial<Pick<Row, Optional>>;
  Update: Partial<Omit<Row, Fixed>>;
  Relationships: Links;
};

type Link<Name, Columns, To, ToColumns, One> = {
  foreignKeyName: Name;
  columns: Columns;
  isOneToOne: One;
  referencedRelation: To;
  referencedColumns: ToColumns;
};

export type Tables = {
${all('table').map(table).join('')}};

type Views = {
${all('view')
  .map((view) => `  ${view.name}: {\n    Row: ${rowOf(view, '    ')};\n    Relationships: [];\n  };\n`)
  .join('')}};

type Composites = {
${all('composite')
  .map((type) => `  ${type.name}: ${rowOf(type, '  ')};\n`)
  .join('')}};

type Functions = {
${routines.map(routine).join('')}};

export type Database = {
  public: {
    Tables: Tables;
    Views: Views;
    Functions: Functions;
    Enums: Record<never, never>;
    CompositeTypes: Composites;
  };
};
`;
}

const writeLengths = (
  tables: { name: string; columns: string }[],
) => `// Written by tools/types.ts from the migrated schema. Change a migration, not this file.

/** How many letters the texts of a row may have. */
export const LENGTHS = {
${tables.map(({ name, columns }) => `  ${name}: { ${columns} },\n`).join('')}};
`;

async function main() {
  const db = await openMigrated();
  const relations = await db.query<Relation>(relationsSql);
  const routines = await db.query<Routine>(routinesSql);
  const lengths = await db.query<{ name: string; columns: string }>(lengthsSql);
  await db.close();
  for (const [name, text] of [
    ['database', write(relations.rows, routines.rows)],
    ['lengths', writeLengths(lengths.rows)],
  ] as const) {
    const file = fileURLToPath(new URL(`../src/core/${name}.ts`, import.meta.url));
    if (!process.argv.includes('--check')) await writeFile(file, text);
    else if (text !== (await readFile(file, 'utf8').catch(() => ''))) {
      console.error(`src/core/${name}.ts is out of date: run "npx tsx tools/types.ts".`);
      process.exitCode = 1;
    }
  }
}

main();

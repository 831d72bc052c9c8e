import type { Host, Tx } from '../host.ts';

export interface Column {
  name: string;
  type: string;
  /** SQL that makes the value of a new row. */
  fallback: string | null;
}

export interface Table {
  name: string;
  /** null where only the database knows them: a procedure that answers free records. */
  columns: Map<string, Column> | null;
  key: string[];
}

export interface ForeignKey {
  name: string;
  table: string;
  columns: string[];
  target: string;
  targetColumns: string[];
  /** One row at most refers to each target. */
  unique: boolean;
}

export interface Procedure {
  name: string;
  inputs: { name: string; type: string; optional: boolean }[];
  /** Rows with columns, single values, or nothing. */
  answers: 'rows' | 'values' | 'nothing';
  many: boolean;
  result: Table;
}

/** What the gateway shows: the tables, views and procedures of the schema `public`. */
export interface Catalogue {
  tables: Map<string, Table>;
  foreignKeys: ForeignKey[];
  procedures: Map<string, Procedure[]>;
}

const columnsOf = (relation: string) => `
  (select coalesce(json_agg(json_build_object(
      'name', a.attname, 'type', format_type(a.atttypid, a.atttypmod),
      'fallback', case
        when a.attgenerated <> '' then null
        when a.attidentity <> '' then format('nextval(%L)', pg_get_serial_sequence(a.attrelid::regclass::text, a.attname))
        else pg_get_expr(d.adbin, d.adrelid) end) order by a.attnum), '[]')
   from pg_attribute a left join pg_attrdef d on d.adrelid = a.attrelid and d.adnum = a.attnum
   where a.attrelid = ${relation} and a.attnum > 0 and not a.attisdropped)`;

const namesOf = (relation: string, numbers: string) => `
  (select json_agg(a.attname order by n.place) from unnest(${numbers}) with ordinality n(number, place)
   join pg_attribute a on a.attrelid = ${relation} and a.attnum = n.number)`;

const tablesSql = `
  select c.relname as name, ${columnsOf('c.oid')} as columns,
    coalesce((select ${namesOf('k.conrelid', 'k.conkey')} from pg_constraint k
              where k.conrelid = c.oid and k.contype = 'p'), '[]') as key
  from pg_class c
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p', 'v', 'm', 'f')`;

const foreignKeysSql = `
  select k.conname as name, t.relname as table, ${namesOf('k.conrelid', 'k.conkey')} as columns,
    f.relname as target, ${namesOf('k.confrelid', 'k.confkey')} as "targetColumns",
    exists (select from pg_constraint u where u.conrelid = k.conrelid and u.contype in ('p', 'u')
            and u.conkey <@ k.conkey) as unique
  from pg_constraint k join pg_class t on t.oid = k.conrelid join pg_class f on f.oid = k.confrelid
  where k.contype = 'f' and k.conparentid = 0
    and t.relnamespace = 'public'::regnamespace and f.relnamespace = 'public'::regnamespace`;

const proceduresSql = `
  select p.proname as name, p.proretset as many, p.pronargdefaults as defaults,
    r.typname as "resultType", r.typtype as "resultKind",
    case when r.typrelid <> 0 then ${columnsOf('r.typrelid')} end as "resultColumns",
    coalesce((select json_agg(json_build_object(
        'name', coalesce(p.proargnames[a.place], ''), 'type', format_type(a.type, null),
        'mode', coalesce(p.proargmodes[a.place]::text, 'i')) order by a.place)
      from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[])) with ordinality a(type, place)), '[]') as arguments
  from pg_proc p join pg_type r on r.oid = p.prorettype
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f'
    and r.typname not in ('trigger', 'event_trigger')`;

interface ProcedureRow {
  name: string;
  many: boolean;
  defaults: number;
  resultType: string;
  resultKind: string;
  resultColumns: Column[] | null;
  arguments: { name: string; type: string; mode: string }[];
}

const byName = (columns: Column[]) => new Map(columns.map((column) => [column.name, column]));

function readProcedure(row: ProcedureRow): Procedure {
  const inputs = row.arguments.filter(({ mode }) => 'ibv'.includes(mode));
  const outputs = row.arguments.filter(({ mode }) => 'obt'.includes(mode));
  const named = outputs.length > 1 || row.arguments.some(({ mode }) => mode === 't');
  const columns = row.resultColumns ?? (named ? outputs.map((one) => ({ ...one, fallback: null })) : null);
  const isRow = columns !== null || row.resultType === 'record';
  return {
    name: row.name,
    inputs: inputs.map(({ name, type }, place) => ({
      name,
      type,
      optional: place >= inputs.length - row.defaults,
    })),
    answers: row.resultType === 'void' ? 'nothing' : isRow ? 'rows' : 'values',
    many: row.many,
    result: {
      name: row.resultColumns ? row.resultType : row.name,
      columns: columns && byName(columns),
      key: [],
    },
  };
}

async function load(tx: Tx): Promise<Catalogue> {
  const tables = await tx.query<{ name: string; columns: Column[]; key: string[] }>(tablesSql);
  const foreignKeys = await tx.query<ForeignKey>(foreignKeysSql);
  const procedures = new Map<string, Procedure[]>();
  for (const row of (await tx.query<ProcedureRow>(proceduresSql)).rows) {
    procedures.set(row.name, [...(procedures.get(row.name) ?? []), readProcedure(row)]);
  }
  return {
    tables: new Map(tables.rows.map((row) => [row.name, { ...row, columns: byName(row.columns) }])),
    foreignKeys: foreignKeys.rows,
    procedures,
  };
}

const known = new WeakMap<Host, Promise<Catalogue>>();

/** Read once, and `anew` when a request names something that may have been added since. */
export function catalogueOf(host: Host, anew = false): Promise<Catalogue> {
  let catalogue = anew ? undefined : known.get(host);
  if (!catalogue) {
    catalogue = host.db.as(null, load);
    catalogue.catch(() => known.delete(host));
    known.set(host, catalogue);
  }
  return catalogue;
}

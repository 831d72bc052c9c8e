import type { Claims, Db } from '../host.ts';

export interface Column {
  name: string;
  type: string;
  key: boolean;
  /** Roles that may read the column. */
  roles: string[];
}

export interface Table {
  id: number;
  schema: string;
  name: string;
  /** Whether row rules decide who sees which row. */
  ruled: boolean;
  /** Whether changes carry the whole old row and not only its key. */
  full: boolean;
  columns: Column[];
}

type Row = Record<string, unknown>;
export interface Change {
  table: number;
  type: 'INSERT' | 'UPDATE' | 'DELETE';
  at: string;
  new: Row | null;
  old: Row | null;
}

/** Rows of one table, named by their keys, that a caller would like to see. */
export interface Wish {
  claims: Claims;
  table: Table;
  keys: Row[];
}

/** What the database tells the listeners of a channel. */
export interface Told {
  topic: string;
  private: boolean;
  event: string;
  payload: unknown;
}

export interface Taken {
  changes: Change[];
  told: Told[];
  /** For every wish the numbers of those keys whose rows the caller may read. */
  readable(wishes: Wish[]): Promise<number[][]>;
}

// Changes are kept in a table of the host until it has passed them on. The database runs one transaction
// after another, so their numbers are the order in which they were committed.
const setup = [
  'create schema if not exists local_realtime',
  'revoke all on schema local_realtime from public',
  `create unlogged table if not exists local_realtime.changes (
    id bigint generated always as identity primary key,
    at timestamptz not null default clock_timestamp(),
    "table" oid not null, type text not null, new jsonb, old jsonb)`,
  'truncate local_realtime.changes',
  `create or replace function local_realtime.note() returns trigger
    language plpgsql security definer set search_path = '' set timezone = 'UTC' as $$
  begin
    insert into local_realtime.changes ("table", type, new, old) values (tg_relid, tg_op,
      case when tg_op <> 'DELETE' then to_jsonb(new) end, case when tg_op <> 'INSERT' then to_jsonb(old) end);
    perform pg_notify('local_realtime', '');
    return null;
  end $$`,
  'delete from realtime.messages',
  // Rows without an event only try out who may join a channel.
  `create or replace trigger zz_local_realtime after insert on realtime.messages
    for each row when (new.event is not null) execute function local_realtime.note()`,
  // Looks for the wished rows as each caller in turn, so that the row rules of the schema decide.
  `create or replace function local_realtime.readable(wishes jsonb) returns jsonb language plpgsql as $$
  declare
    wish jsonb;
    seen jsonb;
    answer jsonb := '[]';
  begin
    for wish in select value from jsonb_array_elements(wishes) loop
      begin
        perform set_config('request.jwt.claims', wish ->> 'claims', true),
          set_config('role', wish ->> 'role', true);
        execute wish ->> 'query' into seen using wish -> 'keys';
      exception when others then
        seen := '[]';
      end;
      perform set_config('role', 'none', true);
      answer := answer || jsonb_build_array(seen);
    end loop;
    return answer;
  end $$`,
];

const published = `
  select c.oid::int as id, n.nspname as schema, c.relname as name, c.relrowsecurity as ruled,
    c.relreplident = 'f' as full,
    (select json_agg(json_build_object('name', a.attname, 'type', t.typname,
        'key', coalesce(a.attnum = any (i.indkey), false),
        'roles', array(select r from unnest(array['anon', 'authenticated', 'service_role']) r
          where has_column_privilege(r, c.oid, a.attnum, 'select'))) order by a.attnum)
      from pg_attribute a join pg_type t on t.oid = a.atttypid
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped) as columns
  from pg_publication_tables p
  join pg_namespace n on n.nspname = p.schemaname
  join pg_class c on c.relnamespace = n.oid and c.relname = p.tablename
  left join pg_index i on i.indrelid = c.oid and i.indisprimary
  where p.pubname = 'supabase_realtime'`;

const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`;
const nameOf = (table: Table) => `${quoted(table.schema)}.${quoted(table.name)}`;

/** Makes the place where changes wait; those of an earlier run have no listeners any more. */
export const prepareChanges = (db: Db) =>
  db.as(null, async (tx) => {
    for (const statement of setup) await tx.query(statement);
  });

/** Puts a trigger on every table of the publication and answers what there is to know of them. */
export async function watchTables(db: Db): Promise<Table[]> {
  return db.as(null, async (tx) => {
    const { rows } = await tx.query<Table>(published);
    for (const table of rows) {
      await tx.query(`create or replace trigger zz_local_realtime after insert or update or delete
        on ${nameOf(table)} for each row execute function local_realtime.note()`);
    }
    return rows;
  });
}

function search(table: Table): string {
  const keys = table.columns.filter((column) => column.key);
  const same = keys.map(({ name, type }) => {
    const text = `'${name.replaceAll("'", "''")}'`;
    return `t.${quoted(name)} = (w.value ->> ${text})::${quoted(type)}`;
  });
  return `select coalesce(jsonb_agg(w.ordinality - 1), '[]') from jsonb_array_elements($1) with ordinality w
    join ${nameOf(table)} t on ${same.join(' and ') || 'false'}`;
}

/** Takes the changes committed since the last time and answers what `work` makes of them. */
export function takeChanges<Result>(db: Db, work: (taken: Taken) => Promise<Result>): Promise<Result> {
  return db.as(null, async (tx) => {
    const { rows } = await tx.query<Change & { told: boolean }>(
      `with taken as (delete from local_realtime.changes returning *), swept as (delete from realtime.messages)
       select "table"::int, type, to_char(at at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"') as at, new, old,
         "table" = 'realtime.messages'::regclass as told
       from taken order by id`,
    );
    return work({
      changes: rows.filter((row) => !row.told),
      told: rows.filter((row) => row.told).map((row) => row.new as unknown as Told),
      async readable(wishes) {
        if (!wishes.length) return [];
        const asked = wishes.map(({ claims, table, keys }) => ({
          role: claims.role,
          claims: JSON.stringify(claims),
          query: search(table),
          keys,
        }));
        const { rows } = await tx.query<{ seen: number[][] }>(
          'select local_realtime.readable($1::text::jsonb) as seen',
          [JSON.stringify(asked)],
        );
        return rows[0]!.seen;
      },
    });
  });
}

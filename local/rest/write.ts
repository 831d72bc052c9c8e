import { Refused } from '../host.ts';
import type { Column, Table } from './catalogue.ts';
import { type Filter, parseNames } from './parse.ts';
import { filterSql, quote, type Source, Unknown, type Values } from './sql.ts';

export interface Body {
  text: string;
  rows: Record<string, unknown>[];
  isList: boolean;
}

const isRow = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export function readBody(text: string): Body {
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    throw new Refused(400, 'Empty or invalid json', 'PGRST102');
  }
  const isList = Array.isArray(value);
  const rows = isList ? (value as unknown[]) : [value];
  if (!rows.every(isRow)) throw new Refused(400, 'Objects are expected', 'PGRST102');
  return { text: isList ? text : `[${text}]`, rows, isList };
}

function writtenColumns(table: Table, body: Body, listed: string | null): Column[] {
  const names = listed ? parseNames(listed) : Object.keys(body.rows[0] ?? {});
  if (!listed) {
    const uniform = body.rows.every(
      (row) => Object.keys(row).length === names.length && names.every((name) => Object.hasOwn(row, name)),
    );
    if (!uniform) throw new Refused(400, 'All object keys must match', 'PGRST102');
  }
  return names.map((name) => {
    const column = table.columns?.get(name);
    if (column) return column;
    throw new Unknown(
      400,
      `Could not find the '${name}' column of '${table.name}' in the schema cache`,
      'PGRST204',
    );
  });
}

const typed = (columns: Column[]) => columns.map(({ name, type }) => `${quote(name)} ${type}`).join(', ');

/** The sent rows as a source named `sent`; with `defaults`, what a row leaves out takes its column's default. */
function sentRows(body: Body, columns: Column[], defaults: boolean, values: Values) {
  const text = values.add(body.text);
  const missing = columns.filter(
    ({ name, fallback }) => defaults && fallback && !body.rows.every((row) => Object.hasOwn(row, name)),
  );
  if (!missing.length) return `json_to_recordset(${text}::json) sent(${typed(columns)})`;
  const made = missing.map(({ name, fallback }) => `${values.add(name)}::text, ${fallback}`).join(', ');
  return `jsonb_array_elements(${text}::jsonb) with ordinality given(data, place)
    cross join lateral jsonb_to_record(jsonb_build_object(${made}) || given.data) sent(${typed(columns)})`;
}

export interface Insert {
  columns: string | null;
  onConflict: string | null;
  resolution?: string;
  defaults: boolean;
}

/** null where there is nothing to insert. */
export function insertSql({ table, as }: Source, body: Body, options: Insert, values: Values): string | null {
  if (!body.rows.length) return null;
  const columns = writtenColumns(table, body, options.columns);
  const names = columns.map(({ name }) => quote(name)).join(', ');
  const into = `insert into public.${quote(table.name)} as ${as}`;
  if (!columns.length) {
    if (body.rows.length > 1) throw new Refused(400, 'Rows without a column', 'PGRST102');
    return `${into} default values`;
  }
  const rows = `${into} (${names}) select ${columns.map(({ name }) => `sent.${quote(name)}`).join(', ')} from ${sentRows(body, columns, options.defaults, values)}`;
  return rows + conflictSql(table, columns, options);
}

function conflictSql(table: Table, columns: Column[], { resolution, onConflict }: Insert) {
  if (!resolution) return '';
  const target = onConflict ? parseNames(onConflict) : table.key;
  if (!target.length) return '';
  for (const name of target) {
    if (!table.columns?.has(name)) throw new Unknown(400, `column "${name}" does not exist`, '42703');
  }
  const changes = columns.map(({ name }) => `${quote(name)} = excluded.${quote(name)}`).join(', ');
  return ` on conflict (${target.map(quote).join(', ')}) do ${
    resolution === 'ignore-duplicates' ? 'nothing' : `update set ${changes}`
  }`;
}

function conditions(source: Source, filters: Filter[], values: Values, verb: string) {
  if (!filters.length) throw new Refused(400, `${verb} requires a WHERE clause`, '21000');
  return filters.map((filter) => filterSql(source, filter, values)).join(' and ');
}

export function updateSql(
  source: Source,
  body: Body,
  filters: Filter[],
  values: Values,
  listed: string | null,
) {
  if (body.isList && body.rows.length !== 1) throw new Refused(400, 'One object is expected', 'PGRST102');
  const columns = writtenColumns(source.table, body, listed);
  if (!columns.length) return null;
  const changes = columns.map(({ name }) => `${quote(name)} = sent.${quote(name)}`).join(', ');
  return `update public.${quote(source.table.name)} as ${source.as} set ${changes}
    from ${sentRows(body, columns, false, values)}
    where ${conditions(source, filters, values, 'UPDATE')}`;
}

export const deleteSql = (source: Source, filters: Filter[], values: Values) =>
  `delete from public.${quote(source.table.name)} as ${source.as}
    where ${conditions(source, filters, values, 'DELETE')}`;

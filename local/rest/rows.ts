import { Refused, type Tx } from '../host.ts';
import type { Ask } from './parse.ts';
import { mostRows, range, type Selection } from './select.ts';
import type { Values } from './sql.ts';

/** A request, read as far as that is possible without the catalogue. */
export interface Call {
  method: string;
  name: string;
  search: URLSearchParams;
  body: string;
  /** Wishes of the header `Prefer`, by their names. */
  prefer: Map<string, string>;
  single: boolean;
  csv: boolean;
  withoutNulls: boolean;
}

/** What a statement answers: the rows as JSON text, their number, and how many there are in all. */
export interface Result {
  body: string | null;
  rows: number;
  total: number | null;
}

export function readSql(parts: Selection, ask: Ask, call: Call): string {
  const limited = range(ask.limit, ask.offset);
  const all = `(select count(*) from ${parts.counted})`;
  if (call.method === 'HEAD') {
    return `select null as body, (select count(*) from (select from ${parts.from}${parts.where}${limited}) r) as rows,
      ${wantsTotal(call) ? all : 'null'} as total`;
  }
  // A list that ends before its limit tells how many rows there are without counting them.
  const limit = Math.min(ask.limit ?? mostRows, mostRows);
  const offset = ask.offset ?? 0;
  const total = `case when count(*) < ${limit} and (count(*) > 0 or ${offset} = 0) then count(*) + ${offset} else ${all} end`;
  return `select ${bodySql(call)} as body, count(*) as rows, ${wantsTotal(call) ? total : 'null'} as total
    from (select ${parts.outputs || '1'} from ${parts.from}${parts.where}${parts.order}${limited}) r`;
}

export const wantsTotal = (call: Call) => call.prefer.has('count');

export const bodySql = (call: Call, row = 'r.*') => {
  if (call.csv) {
    // The text of a row is its values in brackets, quoted as CSV wants them.
    return `(select coalesce(string_agg(name, ','), '') from json_object_keys(json_agg(r) -> 0) name)
      || coalesce(string_agg(E'\\n' || substring(r::text from 2 for length(r::text) - 2), ''), '')`;
  }
  const list = `coalesce(json_agg(${row}), '[]')`;
  const clean = call.withoutNulls ? `json_strip_nulls(${list})` : list;
  return `(${clean}${call.single ? ' -> 0' : ''})::text`;
};

export async function run(tx: Tx, sql: string, values: Values): Promise<Result> {
  const { rows } = await tx.query<Result>(sql, values.all);
  return rows[0] as Result;
}

/** Takes the change back when it reached more rows than the caller expected. */
export function checkAffected(call: Call, rows: number) {
  const most = call.prefer.get('max-affected');
  if (most === undefined || rows <= Number(most)) return;
  throw new Refused(400, 'Query result exceeds max-affected preference constraint', 'PGRST124', {
    details: `The query affects ${rows} rows`,
  });
}

/** Answers rows that were read; throws where the caller wants exactly one and there are others. */
export function answerRows(call: Call, ask: Ask, { body, rows, total }: Result, status = 200): Response {
  if (call.single && rows !== 1) {
    throw new Refused(406, 'Cannot coerce the result to a single JSON object', 'PGRST116', {
      details: `The result contains ${rows} rows`,
    });
  }
  const offset = ask.offset ?? 0;
  if (total !== null && offset > total) {
    throw new Refused(416, 'Requested range not satisfiable', 'PGRST103', {
      details: `An offset of ${offset} was requested, but there are only ${total} rows.`,
    });
  }
  const span = rows ? `${offset}-${offset + rows - 1}` : '*';
  const partial = status === 200 && total !== null && rows < total;
  return new Response(body, {
    status: partial ? 206 : status,
    headers: {
      'content-type': `${call.csv ? 'text/csv' : call.single ? 'application/vnd.pgrst.object+json' : 'application/json'}; charset=utf-8`,
      'content-range': `${span}/${total ?? '*'}`,
    },
  });
}

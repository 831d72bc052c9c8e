import { type Claims, type Host, Refused } from '../host.ts';
import type { Catalogue } from './catalogue.ts';
import { type Ask, parseAsk } from './parse.ts';
import {
  answerRows,
  bodySql,
  type Call,
  checkAffected,
  type Result,
  readSql,
  run,
  wantsTotal,
} from './rows.ts';
import { Builder, columnsRead } from './select.ts';
import { quote, type Source, Unknown, Values } from './sql.ts';
import { deleteSql, insertSql, readBody, updateSql } from './write.ts';

export async function answerTable(
  host: Host,
  claims: Claims,
  catalogue: Catalogue,
  call: Call,
): Promise<Response> {
  const table = catalogue.tables.get(call.name);
  if (!table) {
    throw new Unknown(404, `Could not find the table 'public.${call.name}' in the schema cache`, 'PGRST205');
  }
  const source = { table, as: 't' };
  const ask = parseAsk(call.search);
  if (call.method === 'GET' || call.method === 'HEAD') {
    const builder = new Builder(catalogue, new Values());
    const parts = builder.select(source, `public.${quote(table.name)} t`, ask);
    const sql = readSql(parts, ask, call);
    return host.db.as(claims, async (tx) => answerRows(call, ask, await run(tx, sql, builder.values)));
  }
  return change(host, claims, catalogue, source, ask, call);
}

async function change(
  host: Host,
  claims: Claims,
  catalogue: Catalogue,
  source: Source,
  ask: Ask,
  call: Call,
) {
  const builder = new Builder(catalogue, new Values());
  const statement = changeSql(source, ask, call, builder.values);
  const returns = call.prefer.get('return') === 'representation';
  const status = call.method === 'POST' ? 201 : returns ? 200 : 204;
  // The filters chose the rows to change: what comes back is not filtered again.
  const answerAsk: Ask = { ...ask, filters: [], offset: 0 };
  if (!statement) {
    const body = returns ? '[]' : null;
    return answerRows(call, answerAsk, { body, rows: 0, total: wantsTotal(call) ? 0 : null }, status);
  }
  let sql = statement;
  if (returns) {
    const { outputs, from, where, order } = builder.select(source, 'written t', answerAsk);
    const read = columnsRead(catalogue, source, ask).map((column) => `t.${column}`);
    sql = `with written as (${statement} returning ${read.join(', ') || '1'})
      select ${bodySql(call)} as body, count(*) as rows, count(*) as total
      from (select ${outputs || '1'} from ${from}${where}${order}) r`;
  }
  return host.db.as(claims, async (tx) => {
    const { rows, count } = await tx.query<Result>(sql, builder.values.all);
    const result = returns ? (rows[0] as Result) : { body: null, rows: count, total: count };
    checkAffected(call, result.rows);
    return answerRows(call, answerAsk, wantsTotal(call) ? result : { ...result, total: null }, status);
  });
}

function changeSql(source: Source, ask: Ask, call: Call, values: Values): string | null {
  const columns = call.search.get('columns');
  if (call.method === 'POST') {
    return insertSql(
      source,
      readBody(call.body),
      {
        columns,
        onConflict: call.search.get('on_conflict'),
        resolution: call.prefer.get('resolution'),
        defaults: call.prefer.get('missing') === 'default',
      },
      values,
    );
  }
  if (ask.limit !== undefined || ask.offset !== undefined) {
    throw new Refused(400, 'A limit is not possible for changes', 'PGRST100');
  }
  if (call.method === 'PATCH') return updateSql(source, readBody(call.body), ask.filters, values, columns);
  if (call.method === 'DELETE') return deleteSql(source, ask.filters, values);
  throw new Refused(405, `Unsupported HTTP method: ${call.method}`, 'PGRST117');
}

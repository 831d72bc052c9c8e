import { type Claims, type Host, Refused } from '../host.ts';
import type { Catalogue, Procedure } from './catalogue.ts';
import { parseAsk } from './parse.ts';
import { answerRows, bodySql, type Call, checkAffected, readSql, run, wantsTotal } from './rows.ts';
import { Builder, range } from './select.ts';
import { quote, Unknown, Values } from './sql.ts';
import { readBody } from './write.ts';

/** The procedure of that name which takes these arguments. */
function findProcedure(catalogue: Catalogue, name: string, given: string[]): Procedure {
  const all = catalogue.procedures.get(name) ?? [];
  const fitting = all.filter(
    ({ inputs }) =>
      given.every((argument) => inputs.some((input) => input.name === argument)) &&
      inputs.every((input) => input.optional || given.includes(input.name)),
  );
  const [procedure] = fitting;
  if (!procedure) {
    const call = `public.${name}${given.length ? `(${given.join(', ')})` : ' without parameters'}`;
    throw new Unknown(404, `Could not find the function ${call} in the schema cache`, 'PGRST202');
  }
  if (fitting.length > 1) {
    throw new Refused(300, `Could not choose the best candidate function for public.${name}`, 'PGRST203');
  }
  return procedure;
}

/** The call as a source of rows; arguments travel as one JSON value and take their types from the procedure. */
function callSql(procedure: Procedure, given: string[], json: string, values: Values) {
  const used = procedure.inputs.filter(({ name }) => given.includes(name));
  const call = (passed: string) => `public.${quote(procedure.name)}(${passed})`;
  if (!used.length) return { from: '', call: call('') };
  const types = used.map(({ name, type }) => `${quote(name)} ${type}`).join(', ');
  return {
    from: `json_to_record(${values.add(json)}::json) sent(${types})`,
    call: call(used.map(({ name }) => `${quote(name)} => sent.${quote(name)}`).join(', ')),
  };
}

/** Arguments in an address are text; only those of a JSON type are read further. */
function addressArguments(search: URLSearchParams, procedures: Procedure[]): Record<string, unknown> {
  const types = new Map(procedures.flatMap(({ inputs }) => inputs.map(({ name, type }) => [name, type])));
  const found: Record<string, unknown> = {};
  for (const [name, value] of search) {
    const type = types.get(name);
    if (type === undefined) continue;
    try {
      found[name] = type.startsWith('json') ? JSON.parse(value) : value;
    } catch {
      throw new Refused(400, 'invalid input syntax for type json', '22P02');
    }
  }
  return found;
}

export async function answerProcedure(
  host: Host,
  claims: Claims,
  catalogue: Catalogue,
  call: Call,
): Promise<Response> {
  const name = call.name.slice('rpc/'.length);
  const readOnly = call.method !== 'POST';
  const body = readOnly ? undefined : readBody(call.body || '{}');
  const sent = body?.rows[0] ?? addressArguments(call.search, catalogue.procedures.get(name) ?? []);
  const given = Object.keys(sent);
  const procedure = findProcedure(catalogue, name, given);
  const ask = parseAsk(call.search, (key) => readOnly && given.includes(key));
  const builder = new Builder(catalogue, new Values());
  const json = body && !body.isList ? call.body || '{}' : JSON.stringify(sent);
  const { from, call: called } = callSql(procedure, given, json, builder.values);
  const source = { table: procedure.result, as: 't' };
  const one = { ...call, single: call.single || !procedure.many };
  let sql: string;
  if (procedure.answers === 'rows') {
    const rows = from ? `${from} cross join lateral ${called} t` : `${called} t`;
    sql = readSql(builder.select(source, rows, ask), ask, one);
  } else {
    const values = `select ${called} as value${from && ` from ${from}`}${range(ask.limit, ask.offset)}`;
    sql = `select ${bodySql(one, 'r.value')} as body, count(*) as rows, count(*) as total from (${values}) r`;
  }
  return host.db.as(claims, async (tx) => {
    if (readOnly) await tx.query('set transaction read only');
    const result = await run(tx, sql, builder.values);
    checkAffected(call, result.rows);
    if (procedure.answers === 'nothing') return new Response(null, { status: 204 });
    return answerRows(call, ask, wantsTotal(call) ? result : { ...result, total: null });
  });
}

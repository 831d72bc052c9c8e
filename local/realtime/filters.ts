type Value = string | number | boolean | null;
export type Test = (row: Record<string, unknown>) => boolean;

const numbers = new Set(['int2', 'int4', 'int8', 'float4', 'float8', 'numeric']);
const times = new Set(['timestamp', 'timestamptz']);

/** Brings a column's value and a written one to the same comparable form. */
function comparable(type: string, value: unknown): Value {
  if (value === null || value === undefined) return null;
  if (numbers.has(type)) return Number(value);
  if (times.has(type)) return Date.parse(String(value));
  if (type === 'bool') return ['true', 't'].includes(String(value));
  return type === 'uuid' ? String(value).toLowerCase() : String(value);
}

const comparisons: Record<string, (have: NonNullable<Value>, asked: NonNullable<Value>) => boolean> = {
  eq: (have, asked) => have === asked,
  neq: (have, asked) => have !== asked,
  lt: (have, asked) => have < asked,
  lte: (have, asked) => have <= asked,
  gt: (have, asked) => have > asked,
  gte: (have, asked) => have >= asked,
};

// Commas part conditions, but not inside quotes or brackets.
const conditions = /(?:"(?:\\.|[^"\\])*"|\((?:"(?:\\.|[^"\\])*"|[^")])*\)|[^,"(])+/g;
const items = /"(?:\\.|[^"\\])*"|[^,"]+/g;
const unquote = (text: string) => (/^".*"$/s.test(text) ? text.slice(1, -1).replace(/\\(.)/gs, '$1') : text);

function readCondition(text: string, types: Map<string, string>): Test | null {
  const [, column = '', operator = '', written = ''] = /^([^=]+)=(\w+)\.(.*)$/s.exec(text) ?? [];
  const type = types.get(column);
  if (!type) return null;
  if (operator === 'in') {
    const list = /^\((.*)\)$/s.exec(written)?.[1]?.match(items);
    const asked = list?.map((one) => comparable(type, unquote(one)));
    return asked ? (row) => row[column] != null && asked.includes(comparable(type, row[column])) : null;
  }
  const compare = Object.hasOwn(comparisons, operator) ? comparisons[operator] : undefined;
  const asked = comparable(type, unquote(written));
  if (!compare || asked === null) return null;
  return (row) => {
    const have = comparable(type, row[column]);
    return have !== null && compare(have, asked);
  };
}

/** The test that a subscription's filter (`recipient=eq.…`) puts to each row; null when it can't be understood. */
export function readFilter(filter: string | undefined, types: Map<string, string>): Test | null {
  if (!filter) return () => true;
  const tests = (filter.match(conditions) ?? []).map((one) => readCondition(one, types));
  if (!tests.length || tests.includes(null)) return null;
  return (row) => tests.every((test) => test?.(row));
}

import type { Claims } from '../host.ts';
import type { Change, Table, Taken, Wish } from './changes.ts';
import type { Binding, Channel } from './channel.ts';

export interface Delivery {
  channel: Channel;
  ids: number[];
  /** The event as JSON text, written once for all who may read the same columns. */
  data: string;
}

const wants = (binding: Binding, change: Change) =>
  binding.table === change.table &&
  (binding.event === '*' || binding.event === change.type) &&
  binding.test(change.new ?? change.old ?? {});

const pick = (row: Record<string, unknown>, names: Set<string>) =>
  Object.fromEntries(Object.entries(row).filter(([name]) => names.has(name)));

/** What of an old row travels: its key, or all of it where the table asks for that and no row rule hides any. */
const oldPart = (table: Table) =>
  new Set(
    table.columns.filter((column) => column.key || (table.full && !table.ruled)).map((one) => one.name),
  );

function writeData(table: Table, change: Change, role: string): string | null {
  const columns = table.columns.filter((column) => column.roles.includes(role));
  if (!columns.length) return null;
  const names = new Set(columns.map((column) => column.name));
  return JSON.stringify({
    schema: table.schema,
    table: table.name,
    commit_timestamp: change.at,
    type: change.type,
    columns: columns.map(({ name, type }) => ({ name, type })),
    record: change.new && pick(change.new, names),
    old_record: change.old && pick(change.old, names),
    errors: null,
  });
}

/** Decides who receives which of the taken changes, in their order. */
export async function address(
  { changes, readable }: Taken,
  tables: Map<number, Table>,
  channels: Iterable<Channel>,
): Promise<Delivery[]> {
  const now = Date.now();
  const listening = [...channels]
    .filter((channel) => channel.bindings.length)
    .map((channel) => ({ channel, ...channel.caller(now) }));

  const wishes = new Map<string, Wish & { asked: number[] }>();
  const planned: { channel: Channel; ids: number[]; claims: Claims; text: string; index: number }[] = [];
  for (const [index, change] of changes.entries()) {
    const table = tables.get(change.table);
    if (!table) continue;
    const kept = oldPart(table);
    change.old &&= pick(change.old, kept);
    const keys = pick(
      change.new ?? {},
      new Set(table.columns.filter((one) => one.key).map((one) => one.name)),
    );
    for (const { channel, claims, text } of listening) {
      const ids = channel.bindings.filter((binding) => wants(binding, change)).map((binding) => binding.id);
      if (!ids.length) continue;
      planned.push({ channel, ids, claims, text, index });
      if (!isRuled(table, change, claims)) continue;
      const wish = wishes.get(`${table.id} ${text}`) ?? { claims, table, keys: [], asked: [] };
      wishes.set(`${table.id} ${text}`, wish);
      if (wish.asked.at(-1) === index) continue;
      wish.asked.push(index);
      wish.keys.push(keys);
    }
  }

  const list = [...wishes];
  const answers = await readable(list.map(([, wish]) => wish));
  const allowed = new Map(
    list.map(([name, wish], at) => [name, new Set(answers[at]!.map((number) => wish.asked[number]!))]),
  );
  const written = new Map<string, string | null>();
  return planned.flatMap(({ channel, ids, claims, text, index }) => {
    const change = changes[index]!;
    const table = tables.get(change.table)!;
    if (isRuled(table, change, claims) && !allowed.get(`${table.id} ${text}`)?.has(index)) return [];
    const form = `${index} ${claims.role}`;
    if (!written.has(form)) written.set(form, writeData(table, change, claims.role));
    const data = written.get(form);
    return data ? [{ channel, ids, data }] : [];
  });
}

// A deleted row can't be asked for any more; nothing but its key is told.
const isRuled = (table: Table, change: Change, claims: Claims) =>
  table.ruled && change.type !== 'DELETE' && claims.role !== 'service_role';

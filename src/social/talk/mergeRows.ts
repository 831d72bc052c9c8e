interface Listed {
  id: string;
  created_at: string;
  sending?: boolean;
  reply_to?: string | null;
  read_at?: string | null;
}

const newestFirst = (a: Listed, b: Listed): number => {
  if (!a.sending !== !b.sending) return a.sending ? -1 : 1;
  return a.created_at < b.created_at ? 1 : a.created_at > b.created_at ? -1 : 0;
};

/** An answer may be older than what was heard since: what was read stays so. */
const stillRead = <Columns extends Partial<Listed>>(columns: Columns, before: Listed | undefined): Columns =>
  before?.read_at && !columns.read_at ? { ...columns, read_at: before.read_at } : columns;

function overlaid<Row extends Listed>(row: Row, columns: Partial<Row>): Row {
  const next = stillRead(columns, row);
  const same = Object.entries(next).every(([name, value]) => Object.is(row[name as keyof Row], value));
  return same ? row : { ...row, ...next };
}

/**
 * One list out of what an insert, the live channel, a catch-up and the outbox each report: newest first, each id once,
 * rows still on their way on top. `replaceId` names the placeholder that the incoming row takes over from. The same
 * list comes back when nothing changed.
 */
export function mergeRows<Row extends Listed>(
  list: Row[],
  incoming: Row[],
  { replaceId }: { replaceId?: string } = {},
): Row[] {
  const fresh = new Map(incoming.map((row) => [row.id, row]));
  const next: Row[] = [];
  for (const row of list) {
    if (row.id === replaceId) continue;
    const newer = fresh.get(row.id);
    fresh.delete(row.id);
    next.push(newer ? overlaid(row, newer) : row);
  }
  if (!fresh.size && next.length === list.length && next.every((row, at) => row === list[at])) return list;
  return [...fresh.values(), ...next].sort(newestFirst);
}

/** New columns of a listed row; a row that isn't listed stays out. */
export function patchRow<Row extends Listed>(list: Row[], columns: Partial<Row> & { id: string }): Row[] {
  const at = list.findIndex((row) => row.id === columns.id);
  const next = at < 0 ? undefined : overlaid(list[at]!, columns);
  return !next || next === list[at] ? list : list.map((row, place) => (place === at ? next : row));
}

/** Without these messages; what quoted them no longer tells their words. */
export function dropRows<Row extends Listed>(list: Row[], ids: ReadonlySet<string>): Row[] {
  if (!list.some((row) => ids.has(row.id))) return list;
  return list
    .filter((row) => !ids.has(row.id))
    .map((row) =>
      row.reply_to && ids.has(row.reply_to)
        ? { ...row, reply_to: null, reply_name: null, reply_preview: null }
        : row,
    );
}

/**
 * The first answer of the backend over what shows already. Rows of the phone's copy that it lacks are gone; rows that
 * arrived while it was on its way stay.
 */
export const firstAnswer = <Row extends Listed>(
  list: Row[],
  answer: Row[],
  copied: ReadonlySet<string>,
): Row[] => {
  const listed = new Map(list.map((row) => [row.id, row]));
  const read = answer.map((row) => {
    const before = listed.get(row.id);
    listed.delete(row.id);
    // What has not changed stays the same object: it need not be drawn again.
    return before && overlaid(before, row) === before ? before : stillRead(row, before);
  });
  return mergeRows(
    read,
    [...listed.values()].filter((row) => !copied.has(row.id)),
  );
};

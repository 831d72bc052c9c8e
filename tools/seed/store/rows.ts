export type Row = Record<string, unknown>;

/** What will be written, in one transaction and only once the files are in their places. */
export type Plan = { sql: string; values: unknown[] }[];

export const run = (plan: Plan, sql: string, values: unknown[] = []) => {
  plan.push({ sql, values });
};

/** Adds many rows at once, in their order. What one row has and another lacks is null in the other. */
export function add(plan: Plan, table: string, rows: Row[]) {
  const columns = [...new Set(rows.flatMap(Object.keys))].join(', ');
  run(
    plan,
    `insert into ${table} (${columns}) select ${columns} from jsonb_populate_recordset(null::${table}, $1::text::jsonb)`,
    [JSON.stringify(rows)],
  );
}

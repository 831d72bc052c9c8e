import { Refused } from '../host.ts';
import type { Catalogue, ForeignKey, Table } from './catalogue.ts';
import type { Embed } from './parse.ts';
import { quote, Unknown } from './sql.ts';

export interface Relation {
  table: Table;
  many: boolean;
  /** Columns of the outer table that the join needs. */
  needs: string[];
  /** The condition that joins an inner row to the outer one. */
  join(outer: string, inner: string): string;
  /** Words that pick this relation among several. */
  hints: string[];
  says: string;
}

const equal = (left: string, leftColumns: string[], right: string, rightColumns: string[]) =>
  leftColumns
    .map((column, place) => `${left}.${quote(column)} = ${right}.${quote(rightColumns[place] as string)}`)
    .join(' and ');

/** The row that a foreign key of the outer table names. */
const upwards = (catalogue: Catalogue, key: ForeignKey): Relation => ({
  table: catalogue.tables.get(key.target) as Table,
  many: false,
  needs: key.columns,
  join: (outer, inner) => equal(outer, key.columns, inner, key.targetColumns),
  hints: [key.name, ...key.columns],
  says: `${key.table}(${key.columns}) to ${key.target}`,
});

/** The rows whose foreign key names the outer one. */
const downwards = (catalogue: Catalogue, key: ForeignKey): Relation => ({
  table: catalogue.tables.get(key.table) as Table,
  many: !key.unique,
  needs: key.targetColumns,
  join: (outer, inner) => equal(outer, key.targetColumns, inner, key.columns),
  hints: key.table === key.target ? key.columns : [key.name, ...key.columns],
  says: `${key.table}(${key.columns}) of ${key.target}`,
});

/** Rows on the other side of a table whose primary key holds both foreign keys. */
const across = (catalogue: Catalogue, near: ForeignKey, far: ForeignKey): Relation => ({
  table: catalogue.tables.get(far.target) as Table,
  many: true,
  needs: near.targetColumns,
  join: (outer, inner) =>
    `exists (select from public.${quote(near.table)} middle where ${equal('middle', near.columns, outer, near.targetColumns)}
      and ${equal('middle', far.columns, inner, far.targetColumns)})`,
  hints: [near.table],
  says: `${near.target} through ${near.table} to ${far.target}`,
});

// A table's own name means the rows below: the row above is asked for by the column that names it.
function relationsOf(catalogue: Catalogue, from: string, name: string): Relation[] {
  const keys = catalogue.foreignKeys;
  const own = keys.filter((key) => key.table === from);
  const found = [
    ...own
      .filter(
        (key) =>
          (key.target === name && key.table !== name) ||
          key.name === name ||
          (key.columns.length === 1 && key.columns[0] === name),
      )
      .map((key) => upwards(catalogue, key)),
    ...keys
      .filter((key) => key.target === from && key.table === name)
      .map((key) => downwards(catalogue, key)),
  ];
  for (const near of keys.filter((key) => key.target === from)) {
    const middle = catalogue.tables.get(near.table);
    const isKey = (key: ForeignKey) => key.columns.every((column) => middle?.key.includes(column));
    for (const far of keys) {
      if (far.table === near.table && far !== near && far.target === name && isKey(near) && isKey(far)) {
        found.push(across(catalogue, near, far));
      }
    }
  }
  return found;
}

export function relationOf(catalogue: Catalogue, outer: Table, { name, hint }: Embed): Relation {
  const all = relationsOf(catalogue, outer.name, name);
  const fitting = hint === undefined ? all : all.filter((relation) => relation.hints.includes(hint));
  const [relation] = fitting;
  if (!relation) {
    throw new Unknown(
      400,
      `Could not find a relationship between '${outer.name}' and '${name}' in the schema cache`,
      'PGRST200',
    );
  }
  if (fitting.length > 1) {
    throw new Refused(
      300,
      `Could not embed because more than one relationship was found for '${outer.name}' and '${name}'`,
      'PGRST201',
      {
        details: fitting.map(({ says }) => says),
        hint: `Try changing '${name}' to one of: ${fitting.map(({ hints }) => `'${name}!${hints[0]}'`).join(', ')}`,
      },
    );
  }
  return relation;
}

import { Refused } from '../host.ts';
import type { Catalogue } from './catalogue.ts';
import { type Ask, type Embed, embedOf, type Order } from './parse.ts';
import { type Relation, relationOf } from './relations.ts';
import { columnOf, filterSql, quote, type Source, targetSql, type Values } from './sql.ts';

/** The hosted gateway answers no longer list than this, however much is asked for. */
export const mostRows = 1000;

/** One select statement in pieces, so that a count can leave out what doesn't change it. */
export interface Selection {
  outputs: string;
  from: string;
  where: string;
  order: string;
  /** Joins and conditions that decide which rows there are. */
  counted: string;
}

export class Builder {
  private joins = 0;

  constructor(
    private readonly catalogue: Catalogue,
    readonly values: Values,
  ) {}

  /** `from` is the source as SQL: a table, a procedure's rows or rows just written. */
  select(source: Source, from: string, ask: Ask, extra: string[] = []): Selection {
    const outputs = ask.columns.map((column) => this.output(source, column));
    const joins: { sql: string; inner: boolean }[] = [];
    const names = new Map<Embed, string>();
    for (const embed of ask.embeds) {
      const as = `j${this.joins++}`;
      names.set(embed, as);
      const orders = ask.order.filter((order) => order.embed && embedOf(ask, order.embed) === embed);
      joins.push({ sql: this.join(source, embed, as, orders), inner: embed.inner });
      if (shows(embed)) {
        outputs.push(`${as}.data as ${quote(embed.alias ?? embed.name)}`);
      }
    }
    const conditions = ask.filters.map((filter) => filterSql(source, filter, this.values));
    const where = [...extra, ...conditions].join(' and ');
    const order = ask.order.map((one) => {
      if (!one.embed) return targetSql(source, one.target, this.values) + direction(one);
      const embed = embedOf(ask, one.embed);
      const place = ask.order
        .filter((other) => other.embed && embedOf(ask, other.embed) === embed)
        .indexOf(one);
      return `${names.get(embed)}.o${place}${direction(one)}`;
    });
    const joined = (list: typeof joins) => [from, ...list.map(({ sql }) => sql)].join(' ');
    const condition = where && ` where ${where}`;
    return {
      outputs: outputs.join(', '),
      from: joined(joins),
      where: condition,
      order: order.length ? ` order by ${order.join(', ')}` : '',
      counted: joined(joins.filter(({ inner }) => inner)) + condition,
    };
  }

  private output(source: Source, { target, alias, cast }: Ask['columns'][number]) {
    if (target.column === '*' && !target.steps.length) return `${source.as}.*`;
    const sql = targetSql(source, target, this.values) + (cast ? `::${cast}` : '');
    const named = target.steps.findLast(({ key }) => !/^-?\d+$/.test(key))?.key ?? target.column;
    return `${sql} as ${quote(alias ?? named)}`;
  }

  private join(outer: Source, embed: Embed, as: string, orders: Order[]) {
    const relation = relationOf(this.catalogue, outer.table, embed);
    const source = { table: relation.table, as: `${as}t` };
    const table = `public.${quote(relation.table.name)} ${source.as}`;
    const parts = this.select(source, table, embed, [relation.join(outer.as, source.as)]);
    const body = relation.many
      ? this.list(parts, embed, orders, relation)
      : this.single(parts, source, orders);
    const condition = embed.inner && relation.many ? `${as}.rows > 0` : 'true';
    return `${embed.inner ? '' : 'left '}join lateral (${body}) ${as} on ${condition}`;
  }

  private single({ outputs, from, where }: Selection, source: Source, orders: Order[]) {
    const ordering = orders.map(
      ({ target }, place) => `, ${targetSql(source, target, this.values)} as o${place}`,
    );
    return `select (select row_to_json(r.*) from (select ${outputs || '1'}) r) as data${ordering.join('')}
      from ${from}${where} limit 1`;
  }

  private list(parts: Selection, { limit, offset, name }: Embed, orders: Order[], relation: Relation) {
    if (orders.length) {
      throw new Refused(400, `A related order on '${name}' is not possible`, 'PGRST118', {
        details: `'${relation.says}' leads to many rows`,
      });
    }
    return `select coalesce(json_agg(r.*), '[]') as data, count(*) as rows
      from (select ${parts.outputs || '1'} from ${parts.from}${parts.where}${parts.order}${range(limit, offset)}) r`;
  }
}

/** An embedded row without columns only decides which outer rows there are. */
const shows = (embed: Embed): boolean => embed.columns.length > 0 || embed.embeds.some(shows);

const direction = ({ descending, nulls }: Order) =>
  (descending ? ' desc' : '') + (nulls ? ` nulls ${nulls}` : '');

export const range = (limit = mostRows, offset = 0) =>
  ` limit ${Math.min(limit, mostRows)}${offset ? ` offset ${offset}` : ''}`;

/** The columns of a table that an answer reads: those asked for, and those that lead to embedded rows. */
export function columnsRead(catalogue: Catalogue, source: Source, ask: Ask): string[] {
  const names = new Set<string>();
  const all = ask.columns.some(({ target }) => target.column === '*');
  for (const { target } of ask.columns) if (target.column !== '*') names.add(target.column);
  for (const { embed, target } of ask.order) if (!embed) names.add(target.column);
  for (const embed of ask.embeds)
    for (const name of relationOf(catalogue, source.table, embed).needs) names.add(name);
  for (const name of names) columnOf(source.table, name);
  return all ? ['*'] : [...names].map(quote);
}

import { Refused } from '../host.ts';
import type { Column, Table } from './catalogue.ts';
import type { Condition, Filter, Target } from './parse.ts';

/** Something that the catalogue doesn't have, or didn't when it was read. */
export class Unknown extends Refused {}

/** The values of one statement: only their numbers stand in its text. */
export class Values {
  readonly all: unknown[] = [];

  add(value: unknown) {
    this.all.push(value);
    return `$${this.all.length}`;
  }
}

export const quote = (name: string) => `"${name.replaceAll('"', '""')}"`;

/** A table under the short name that the statement gives it. */
export interface Source {
  table: Table;
  as: string;
}

export function columnOf(table: Table, name: string): Column | undefined {
  const column = table.columns?.get(name);
  if (!column && table.columns) {
    throw new Unknown(400, `column ${table.name}.${name} does not exist`, '42703');
  }
  return column;
}

export function targetSql({ table, as }: Source, target: Target, values: Values): string {
  const type = columnOf(table, target.column)?.type;
  const column = `${as}.${quote(target.column)}`;
  if (!target.steps.length) return column;
  const steps = target.steps.map(
    ({ key, asText }) =>
      `${asText ? '->>' : '->'}${values.add(key)}::${/^-?\d{1,9}$/.test(key) ? 'int' : 'text'}`,
  );
  return `(${type === 'json' || type === 'jsonb' ? column : `to_jsonb(${column})`}${steps.join('')})`;
}

const signs: Record<string, string> = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  match: '~',
  imatch: '~*',
  isdistinct: 'is distinct from',
  cs: '@>',
  cd: '<@',
  ov: '&&',
  sl: '<<',
  sr: '>>',
  nxr: '&<',
  nxl: '&>',
  adj: '-|-',
};

const searches: Record<string, string> = {
  fts: 'to_tsquery',
  plfts: 'plainto_tsquery',
  phfts: 'phraseto_tsquery',
  wfts: 'websearch_to_tsquery',
};

const states = ['null', 'not_null', 'true', 'false', 'unknown'];

const arrayText = (items: string[]) =>
  `{${items.map((item) => `"${item.replace(/["\\]/g, '\\$&')}"`).join(',')}}`;

export function filterSql(source: Source, filter: Filter, values: Values): string {
  const not = filter.not ? 'not ' : '';
  if (filter.kind === 'condition') return `${not}(${conditionSql(source, filter, values)})`;
  return `${not}(${filter.parts.map((part) => filterSql(source, part, values)).join(` ${filter.kind} `)})`;
}

function conditionSql(source: Source, condition: Condition, values: Values): string {
  const { operator, value, spread, language } = condition;
  const target = targetSql(source, condition.target, values);
  if (operator === 'is') {
    const state = String(value).toLowerCase();
    if (!states.includes(state)) {
      throw new Refused(400, `"failed to parse filter (is.${value})"`, 'PGRST100');
    }
    return `${target} is ${state.replace('_', ' ')}`;
  }
  if (Array.isArray(value)) {
    const wild = operator.endsWith('like') ? value.map(starsToPercent) : value;
    return `${target} ${signs[operator] ?? '='} ${spread ?? 'any'}(${values.add(arrayText(wild))})`;
  }
  const search = searches[operator];
  if (search) {
    const dictionary = language ? `${values.add(language)}::regconfig, ` : '';
    const isVector = source.table.columns?.get(condition.target.column)?.type === 'tsvector';
    const text = isVector ? target : `to_tsvector(${dictionary}${target})`;
    return `${text} @@ ${search}(${dictionary}${values.add(value)})`;
  }
  return `${target} ${signs[operator]} ${values.add(operator.endsWith('like') ? starsToPercent(value) : value)}`;
}

/** In addresses, `*` stands for the percent sign. */
const starsToPercent = (pattern: string) => pattern.replaceAll('*', '%');

import { Refused } from '../host.ts';

/** A column, or a value inside a JSON column: `data->address->>city`. */
export interface Target {
  column: string;
  steps: { key: string; asText: boolean }[];
}

export interface Condition {
  kind: 'condition';
  not: boolean;
  target: Target;
  operator: string;
  /** For a list of values: whether any or all of them have to match. */
  spread?: 'any' | 'all';
  /** Dictionary of a text search. */
  language?: string;
  value: string | string[];
}

export interface Group {
  kind: 'and' | 'or';
  not: boolean;
  parts: Filter[];
}

export type Filter = Condition | Group;

export interface Order {
  /** An embedded row whose column orders the outer rows. */
  embed?: string;
  target: Target;
  descending: boolean;
  nulls?: 'first' | 'last';
}

/** What is asked of one table: the request's own, or an embedded one. */
export interface Ask {
  columns: { target: Target; alias?: string; cast?: string }[];
  embeds: Embed[];
  filters: Filter[];
  order: Order[];
  limit?: number;
  offset?: number;
}

export interface Embed extends Ask {
  name: string;
  alias?: string;
  hint?: string;
  inner: boolean;
}

const settings = new Set(['select', 'order', 'limit', 'offset', 'columns', 'on_conflict', 'apikey']);
const operators =
  /(not\.)?(eq|neq|gte?|lte?|i?like|i?match|in|isdistinct|is|(?:pl|ph|w)?fts|cs|cd|ov|sl|sr|nxr|nxl|adj)(?:\((\w+)\))?\./y;

/** Reads the address of a request; `skip` names the parameters that are not filters. */
export function parseAsk(search: URLSearchParams, skip: (name: string) => boolean = () => false): Ask {
  const ask = emptyAsk();
  readSelect(new Reader(search.get('select') || '*', 'select'), ask);
  for (const [key, value] of search) {
    if (skip(key)) continue;
    const reader = new Reader(key, 'filter');
    const path: string[] = [];
    if (settings.has(key)) path.push(key);
    else
      do path.push(reader.name(/[^.,()>-]|-(?!>)/y));
      while (reader.eat('.'));
    const last = path.pop() as string;
    const word = key.endsWith('"') ? '' : last;
    const isGroup = word === 'and' || word === 'or';
    const negated = isGroup && path.at(-1) === 'not' && path.pop() !== undefined;
    const place = path.reduce<Ask>((outer, name) => embedOf(outer, name), ask);
    if (word === 'order') place.order = readOrder(new Reader(value, 'order'));
    else if (word === 'limit' || word === 'offset') place[word] = wholeNumber(value, word);
    else if (settings.has(word) && path.length === 0) continue;
    else if (isGroup) place.filters.push(readGroup(new Reader(value, 'logic'), word, negated));
    else {
      const target = { column: last, steps: reader.steps() };
      reader.finish();
      place.filters.push(readCondition(new Reader(value, 'filter'), target, false));
    }
  }
  return ask;
}

/** Names separated by commas, each perhaps in double quotes. */
export function parseNames(text: string): string[] {
  const reader = new Reader(text, 'columns');
  const names: string[] = [];
  do names.push(reader.name(/[^,]/y));
  while (reader.eat(','));
  reader.finish();
  return names;
}

const emptyAsk = (): Ask => ({ columns: [], embeds: [], filters: [], order: [] });

export function embedOf(outer: Ask, name: string): Embed {
  const found =
    outer.embeds.find((embed) => embed.alias === name) ?? outer.embeds.find((embed) => embed.name === name);
  if (found) return found;
  throw new Refused(400, `'${name}' is not an embedded resource in this request`, 'PGRST108', {
    hint: `Verify that '${name}' is included in the 'select' query parameter.`,
  });
}

function wholeNumber(text: string, name: string) {
  if (!/^\d{1,15}$/.test(text)) throw new Reader(text, name).refuse();
  return Number(text);
}

function readSelect(reader: Reader, ask: Ask, closing = false) {
  const done = () => (closing ? reader.eat(')') : reader.ended);
  if (done()) return;
  do {
    const first = reader.name(selectName);
    const alias = !reader.sees('::') && reader.eat(':') ? first : undefined;
    const name = alias === undefined ? first : reader.name(selectName);
    const hints: string[] = [];
    while (reader.eat('!')) hints.push(reader.name(selectName));
    if (reader.eat('(')) {
      const inner = hints.includes('inner');
      const hint = hints.find((one) => one !== 'inner' && one !== 'left');
      const embed: Embed = { ...emptyAsk(), name, alias, hint, inner };
      readSelect(reader, embed, true);
      ask.embeds.push(embed);
    } else {
      const steps = reader.steps();
      const cast = reader.eat('::') ? reader.take(typeName) : undefined;
      if (hints.length) throw reader.refuse();
      ask.columns.push({ target: { column: name, steps }, alias, cast });
    }
  } while (reader.eat(','));
  if (!done()) throw reader.refuse();
}

// Stands in the statement as it is written, so it may be nothing but the name of a type.
const typeName = /[a-z_]\w*( precision| varying| with(out)? time zone)?(\[\])?(?=[,)]|$)/iy;
const selectName = /[^,():!>-]|-(?!>)/y;

function readOrder(reader: Reader): Order[] {
  const orders: Order[] = [];
  do {
    const name = reader.name(/[^.,()>-]|-(?!>)/y);
    const embed = reader.eat('(') ? name : undefined;
    const column = embed === undefined ? name : reader.name(/[^.,()>-]|-(?!>)/y);
    const target = { column, steps: reader.steps() };
    if (embed !== undefined) reader.expect(')');
    const [, direction, nulls] = reader.match(/(?:\.(asc|desc))?(?:\.nulls(first|last))?/y) ?? [];
    orders.push({ embed, target, descending: direction === 'desc', nulls: nulls as Order['nulls'] });
  } while (reader.eat(','));
  reader.finish();
  return orders;
}

function readGroup(reader: Reader, kind: 'and' | 'or', not: boolean, nested = false): Group {
  const group: Group = { kind, not, parts: [] };
  reader.expect('(');
  do {
    reader.match(/\s*/y);
    const [found, negated, inner] = reader.match(/(not\.)?(and|or)(?=\()/y) ?? [];
    if (found) {
      group.parts.push(readGroup(reader, inner as 'and' | 'or', Boolean(negated), true));
    } else {
      const target = { column: reader.name(/[^.,()>-]|-(?!>)/y), steps: reader.steps() };
      reader.expect('.');
      group.parts.push(readCondition(reader, target, true));
    }
    reader.match(/\s*/y);
  } while (reader.eat(','));
  reader.expect(')');
  if (!nested) reader.finish();
  return group;
}

function readCondition(reader: Reader, target: Target, listed: boolean): Condition {
  const found = reader.match(operators);
  if (!found) throw reader.refuse();
  const [, not, operator = '', word] = found;
  const condition: Condition = { kind: 'condition', not: Boolean(not), target, operator, value: '' };
  if (operator === 'in') {
    reader.expect('(');
    condition.value = reader.list(')');
    reader.expect(')');
    if (!listed) reader.finish();
    return condition;
  }
  if (operator.endsWith('fts')) condition.language = word;
  else if (word === 'any' || word === 'all') condition.spread = word;
  else if (word) throw reader.refuse();
  const value = listed ? reader.value() : reader.rest();
  condition.value = value;
  if (condition.spread) {
    const inside = new Reader(value, 'filter');
    inside.expect('{');
    condition.value = inside.list('}');
    inside.expect('}');
    inside.finish();
  }
  return condition;
}

/** Reads a parameter from left to right. */
class Reader {
  private at = 0;

  constructor(
    private readonly text: string,
    private readonly what: string,
  ) {}

  get ended() {
    return this.at >= this.text.length;
  }

  refuse() {
    return new Refused(400, `"failed to parse ${this.what} parameter (${this.text})"`, 'PGRST100', {
      details: `unexpected ${this.ended ? 'end of input' : `"${this.text[this.at]}"`} at column ${this.at + 1}`,
    });
  }

  match(pattern: RegExp) {
    pattern.lastIndex = this.at;
    const found = pattern.exec(this.text);
    if (found) this.at = pattern.lastIndex;
    return found;
  }

  take(pattern: RegExp) {
    const found = this.match(pattern);
    if (!found) throw this.refuse();
    return found[0];
  }

  sees = (sign: string) => this.text.startsWith(sign, this.at);

  eat(sign: string) {
    const found = this.sees(sign);
    if (found) this.at += sign.length;
    return found;
  }

  expect(sign: string) {
    if (!this.eat(sign)) throw this.refuse();
  }

  finish() {
    if (!this.ended) throw this.refuse();
  }

  rest() {
    const text = this.text.slice(this.at);
    this.at = this.text.length;
    return text;
  }

  /** A name: in double quotes, or of the characters that `letter` allows. */
  name(letter: RegExp) {
    const quoted = this.quoted();
    if (quoted !== null) return quoted;
    const from = this.at;
    while (!this.ended && this.match(letter));
    const name = this.text.slice(from, this.at).trim();
    if (!name) throw this.refuse();
    return name;
  }

  steps() {
    const steps: Target['steps'] = [];
    for (;;) {
      const arrow = this.match(/->>?/y);
      if (!arrow) return steps;
      steps.push({ key: this.name(/[^.,():>-]|-(?!>)/y), asText: arrow[0] === '->>' });
    }
  }

  /** Text in double quotes, in which a backslash makes the next character plain. */
  private quoted() {
    return this.match(/"((?:[^"\\]|\\.)*)"/sy)?.[1]?.replace(/\\(.)/gs, '$1') ?? null;
  }

  /** One value among others: ends at a comma or bracket unless quotes or braces hold it. */
  value(end = ',)') {
    const from = this.at;
    const quoted = this.quoted();
    if (quoted !== null && (this.ended || end.includes(this.text[this.at] as string))) return quoted;
    this.at = from;
    if (this.sees('{') || this.sees('[')) {
      const held = this.held();
      if (held !== null && (this.ended || end.includes(this.text[this.at] as string))) return held;
      this.at = from;
    }
    while (!this.ended && !end.includes(this.text[this.at] as string)) this.at++;
    return this.text.slice(from, this.at);
  }

  /** An array or a JSON text, up to the bracket that closes it. */
  private held() {
    const from = this.at;
    let depth = 0;
    while (!this.ended) {
      if (this.quoted() !== null) continue;
      const sign = this.text[this.at++] as string;
      if ('{['.includes(sign)) depth++;
      if ('}])'.includes(sign)) depth--;
      if (depth === 0) return this.text.slice(from, this.at);
    }
    return null;
  }

  list(close: string) {
    const values: string[] = [];
    if (this.sees(close)) return values;
    do values.push(this.value(`,${close}`));
    while (this.eat(','));
    return values;
  }
}

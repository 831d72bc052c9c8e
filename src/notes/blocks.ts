/** Raised when older texts have to be tidied once before this reader meets them. */
export const FORMAT_VERSION = 2;

export const BOX_COLORS = ['gold', 'green', 'blue', 'pink', 'violet'] as const;
export type BoxColor = (typeof BOX_COLORS)[number];
export type Align = 'center' | 'right';
export type ItemKind = 'bullet' | 'number' | 'open' | 'done';

export interface Item<Text = string> {
  kind: ItemKind;
  level: number;
  text: Text;
}

/** What a note is made of. `Text` is one line: with its marks, or already read. */
export type Block<Text = string> =
  | { kind: 'line'; text: Text; align?: Align }
  | { kind: 'heading'; level: number; text: Text; align?: Align }
  | { kind: 'divider' }
  | { kind: 'quote'; lines: Text[] }
  | { kind: 'list'; items: Item<Text>[] }
  | { kind: 'table'; rows: Text[][] }
  /** `width`: the first column's share in per cent, when it is a margin beside the notes. */
  | { kind: 'columns'; width?: number; columns: Block<Text>[][] }
  | { kind: 'box'; color: BoxColor; title: Text; blocks: Block<Text>[] }
  /** `shut` is how it stands on the page, no part of the text. */
  | { kind: 'fold'; title: Text; blocks: Block<Text>[]; shut?: boolean };

/** The same blocks with each line turned into something else, in the order of the text. */
export function mapText<From, To>(blocks: readonly Block<From>[], turn: (text: From) => To): Block<To>[] {
  const all = (inner: readonly Block<From>[]) => mapText(inner, turn);
  return blocks.map((block): Block<To> => {
    switch (block.kind) {
      case 'line':
      case 'heading':
        return { ...block, text: turn(block.text) };
      case 'divider':
        return block;
      case 'quote':
        return { ...block, lines: block.lines.map(turn) };
      case 'list':
        return { ...block, items: block.items.map((item) => ({ ...item, text: turn(item.text) })) };
      case 'table':
        return { ...block, rows: block.rows.map((row) => row.map(turn)) };
      case 'columns':
        return { ...block, columns: block.columns.map(all) };
      default:
        return { ...block, title: turn(block.title), blocks: all(block.blocks) };
    }
  });
}

const OPENING = /^\s*:::\s*(columns|box|fold)\b(.*)$/;
const CLOSING = /^\s*:::\s*$/;
const COLUMN = /^\s*:::\s*col\s*$/;
const ROW = /^\s*\|/;
const ITEM = /^(\s*)(?:- \[([ xX])\] |[-*] |\d+[.)] )(.*)$/;
const DEEPEST = 6;

/** Carries nothing, wherever it stands in a table. */
export const isSeparator = (line: string): boolean => /^\s*\|[\s|:-]+$/.test(line);

const cellsOf = (row: string): string[] =>
  row
    .trim()
    .replace(/^\|/, '')
    .replace(/\|\s*$/, '')
    .split('|')
    .map((cell) => cell.trim());

export function readItem(line: string): Item | null {
  const found = ITEM.exec(line);
  if (!found) return null;
  const [, indent = '', box, text = ''] = found;
  const kind =
    box !== undefined ? (box === ' ' ? 'open' : 'done') : /^\s*\d/.test(line) ? 'number' : 'bullet';
  const level = Math.min(DEEPEST, indent.replace(/\t/g, '  ').length >> 1);
  return { kind, level, text };
}

/** A line that belongs to no fence, table, list or quotation. */
function readPlain(line: string): Block {
  const prefix = /^::(center|right)\s/.exec(line);
  const aligned = prefix ? { align: prefix[1] as Align } : {};
  const text = prefix ? line.slice(prefix[0].length) : line;
  const heading = /^(#{1,3})\s+(.*)$/.exec(text);
  if (heading) return { kind: 'heading', level: heading[1]!.length, text: heading[2]!.trim(), ...aligned };
  if (/^\s*(---|\*\*\*)\s*$/.test(text)) return { kind: 'divider' };
  return { kind: 'line', text, ...aligned };
}

/** The lines of a fence by column; `end` is the line behind it. A fence that isn't closed takes the rest. */
function fenceBody(lines: string[], start: number, inColumns: boolean) {
  const columns: string[][] = [[]];
  let depth = 1;
  let at = start;
  for (; at < lines.length; at++) {
    const line = lines[at]!;
    if (OPENING.test(line)) depth++;
    else if (CLOSING.test(line) && --depth === 0) break;
    if (inColumns && depth === 1 && COLUMN.test(line)) columns.push([]);
    else columns.at(-1)!.push(line);
  }
  return { columns, end: at + 1 };
}

function inside(lines: string[]): Block[] {
  const blocks = readLines(lines);
  return blocks.length > 0 ? blocks : [{ kind: 'line', text: '' }];
}

function readFence(kind: string, argument: string, columns: string[][]): Block {
  if (kind === 'columns') {
    const width = /^\d\d$/.test(argument) ? { width: Number(argument) } : {};
    return { kind, ...width, columns: columns.map(inside) };
  }
  const blocks = inside(columns[0]!);
  if (kind === 'fold') return { kind, title: argument, blocks };
  const color = BOX_COLORS.find((each) => new RegExp(`^${each}\\b`).test(argument));
  return {
    kind: 'box',
    color: color ?? 'gold',
    title: color ? argument.slice(color.length).trim() : argument,
    blocks,
  };
}

function readLines(lines: string[]): Block[] {
  const blocks: Block[] = [];
  for (let at = 0; at < lines.length; ) {
    const line = lines[at]!;
    const fence = OPENING.exec(line);
    if (fence) {
      const { columns, end } = fenceBody(lines, at + 1, fence[1] === 'columns');
      blocks.push(readFence(fence[1]!, fence[2]!.trim(), columns));
      at = end;
      continue;
    }
    at++;
    const last = blocks.at(-1);
    if (ROW.test(line)) {
      const rows = isSeparator(line) ? [] : [cellsOf(line)];
      if (last?.kind === 'table' && ROW.test(lines[at - 2]!)) last.rows.push(...rows);
      else blocks.push({ kind: 'table', rows });
      continue;
    }
    const item = readItem(line);
    if (item) {
      if (last?.kind === 'list') last.items.push(item);
      else blocks.push({ kind: 'list', items: [item] });
    } else if (line.startsWith('>')) {
      const text = line.replace(/^>\s?/, '');
      if (last?.kind === 'quote') last.lines.push(text);
      else blocks.push({ kind: 'quote', lines: [text] });
    } else blocks.push(readPlain(line));
  }
  return blocks.filter((block) => block.kind !== 'table' || block.rows.length > 0);
}

/** A note's text as blocks. Every text has a reading: what is no mark shows as it stands. */
export const readBlocks = (text: string | null | undefined): Block[] =>
  readLines((text ?? '').replace(/\r/g, '').split('\n'));

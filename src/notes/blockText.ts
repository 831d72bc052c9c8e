import {
  type Align,
  type Block,
  type BoxColor,
  type Item,
  isSeparator,
  readBlocks,
  readItem,
} from './blocks';
import { JOINT } from './inline';

// One line of each form. Words that would read as another form get a sign in front that nobody sees.

const aligned = (align: Align | undefined, text: string): string => (align ? `::${align} ${text}` : text);

const readsAs = (line: string, wanted: Block): boolean => {
  const [block, ...more] = readBlocks(line);
  return more.length === 0 && JSON.stringify(block) === JSON.stringify(wanted);
};

export function plainLine(text: string, align?: Align): string {
  if (!text.trim()) return '';
  const line = aligned(align, text);
  const isFence = /^\s*:::/.test(line);
  if (!isFence && readsAs(line, { kind: 'line', text, ...(align && { align }) })) return line;
  return aligned(align, JOINT + text);
}

export const headingLine = (level: number, text: string, align?: Align): string =>
  aligned(align, `${'#'.repeat(level)} ${text.trim()}`);

export const quoteLine = (text: string): string => (text.trim() ? `> ${text}` : '>');

const MARKS = { bullet: '- ', open: '- [ ] ', done: '- [x] ' };

export function itemLine({ kind, level, text }: Item, count: number): string {
  const start = '  '.repeat(level) + (kind === 'number' ? `${count}. ` : MARKS[kind]);
  const line = start + text;
  return readItem(line)?.kind === kind ? line : start + JOINT + text;
}

/** The rows of a table, with a separator behind the first. */
export function tableLines(rows: string[][]): string[] {
  const lines = rows.map((cells) => {
    const row = (first: string) =>
      `| ${[first, ...cells.slice(1)].map((cell) => cell.replace(/\|/g, '/') || ' ').join(' | ')} |`;
    const line = row(cells[0] ?? '');
    // A row of empty cells would read as a separator and be gone.
    return isSeparator(line) ? row(JOINT + (cells[0] ?? '')) : line;
  });
  const separator = `|${' --- |'.repeat(rows[0]?.length ?? 0)}`;
  return lines.length ? [lines[0]!, separator, ...lines.slice(1)] : [];
}

export const columnsLine = (width?: number): string => (width ? `::: columns ${width}` : '::: columns');
export const boxLine = (color: BoxColor, title: string): string =>
  title.trim() ? `::: box ${color} ${title.trim()}` : `::: box ${color}`;
export const foldLine = (title: string): string => `::: fold ${title.trim()}`;
export const NEXT_COLUMN = '::: col';
export const FENCE_END = ':::';

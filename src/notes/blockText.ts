import { type Align, type Block, type Item, isSeparator, readBlocks, readItem } from '#/notes/blocks';
import { JOINT } from '#/notes/inline';

// One line of each form. Words that would read as another form get a sign in front that nobody sees.

const aligned = (align: Align | undefined, text: string): string => (align ? `::${align} ${text}` : text);

const readsAs = (line: string, wanted: Block): boolean => {
  const [block, ...more] = readBlocks(line);
  return more.length === 0 && JSON.stringify(block) === JSON.stringify(wanted);
};

export function plainLine(text: string, align?: Align): string {
  if (!text.trim()) return '';
  // No other form begins with a letter.
  if (!align && /^\p{L}/u.test(text)) return text;
  const line = aligned(align, text);
  const isFence = /^\s*:::/.test(line);
  if (!isFence && readsAs(line, { kind: 'line', text, ...(align && { align }) })) return line;
  return aligned(align, JOINT + text);
}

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

function linesOf(block: Block): string[] {
  const inner = (blocks: readonly Block[]) => blockLines(blocks);
  switch (block.kind) {
    case 'line':
      return [plainLine(block.text, block.align)];
    case 'heading':
      return [aligned(block.align, `${'#'.repeat(block.level)} ${block.text.trim()}`)];
    case 'divider':
      return ['---'];
    case 'quote':
      return block.lines.map((line) => (line.trim() ? `> ${line}` : '>'));
    case 'list': {
      // Each level counts for itself, and begins anew behind a shallower item or one of another kind.
      const counts: number[] = [];
      return block.items.map((item) => {
        counts.length = Math.min(counts.length, item.level + 1);
        counts[item.level] = item.kind === 'number' ? (counts[item.level] ?? 0) + 1 : 0;
        return itemLine({ ...item, text: item.text.trim() }, counts[item.level]!);
      });
    }
    case 'table':
      return tableLines(block.rows.map((row) => row.map((cell) => cell.trim())));
    case 'columns': {
      const columns = block.columns.flatMap((blocks, at) => [...(at ? ['::: col'] : []), ...inner(blocks)]);
      return [block.width ? `::: columns ${block.width}` : '::: columns', ...columns, ':::'];
    }
    case 'box': {
      const title = block.title.trim();
      return [`::: box ${block.color}${title && ` ${title}`}`, ...inner(block.blocks), ':::'];
    }
    case 'fold':
      return [`::: fold ${block.title.trim()}`, ...inner(block.blocks), ':::'];
  }
}

const blockLines = (blocks: readonly Block[]): string[] =>
  blocks.flatMap((block, at) => {
    // Two tables would read as one.
    const touches = block.kind === 'table' && blocks[at - 1]?.kind === 'table';
    return touches ? ['', ...linesOf(block)] : linesOf(block);
  });

/** A note's text from its blocks, without the empty lines at its end. */
export function blocksText(blocks: readonly Block[]): string {
  const lines = blockLines(blocks);
  while (lines.length > 0 && !lines.at(-1)!.trim()) lines.pop();
  return lines.join('\n');
}

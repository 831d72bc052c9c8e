import type { Block, Item } from '#/notes/blocks';
import type { InlinePiece } from '#/notes/inline';
import type { Doc, Runs } from '#/notes/page/doc';
import { type ListKind, listKind } from '#/notes/page/lineEdits';

/** The colours that marked text has under the page's theme, by key. */
export interface Palettes {
  highlights: Record<string, string>;
  texts: Record<string, string>;
}

export const escaped = (text: string): string =>
  text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;');

const TAGS = { b: 'b', i: 'i', u: 'u', s: 's' } as const;

function runHtml(run: InlinePiece, { highlights, texts }: Palettes): string {
  let html = escaped(run.t);
  if (run.h) {
    const key = run.h in highlights ? run.h : 'y';
    html = `<span data-h="${key}" style="background-color:${highlights[key]}">${html}</span>`;
  }
  if (run.c && run.c in texts) html = `<font color="${texts[run.c]}">${html}</font>`;
  if (run.big) html = `<font size="6">${html}</font>`;
  if (run.sm) html = `<font size="2">${html}</font>`;
  for (const mark of ['s', 'u', 'i', 'b'] as const) {
    if (run[mark]) html = `<${TAGS[mark]}>${html}</${TAGS[mark]}>`;
  }
  return html;
}

/** Runs that belong to one link stand in one element, which a tap can tell. */
function runsHtml(runs: Runs, colors: Palettes): string {
  let html = '';
  for (let at = 0; at < runs.length; ) {
    const address = runs[at]!.a;
    let end = at + 1;
    while (end < runs.length && runs[end]!.a === address) end++;
    const inner = runs.slice(at, end).map((run) => runHtml(run, colors));
    html += address === undefined ? inner.join('') : `<a href="${escaped(address)}">${inner.join('')}</a>`;
    at = end;
  }
  return html || '<br>';
}

const LISTS: Record<ListKind, [open: string, close: string]> = {
  bullet: ['<ul>', '</ul>'],
  number: ['<ol>', '</ol>'],
  check: ['<ul class="check">', '</ul>'],
};

/** Items below a level, each with the deeper ones inside; a level that was skipped shows an empty item. */
function listHtml(items: readonly Item<Runs>[], level: number, text: (runs: Runs) => string): string {
  let html = '';
  let open: ListKind | null = null;
  for (let at = 0; at < items.length; ) {
    const item = items[at]!;
    const isOwn = item.level <= level;
    const first = at + (isOwn ? 1 : 0);
    let end = first;
    while (end < items.length && items[end]!.level > level) end++;
    const kind = listKind(item)!;
    if (kind !== open) html += (open ? LISTS[open][1] : '') + LISTS[kind][0];
    open = kind;
    const done = isOwn && item.kind === 'done' ? ' data-done="1"' : '';
    const below = end > first ? listHtml(items.slice(first, end), level + 1, text) : '';
    html += `<li${done}>${isOwn ? text(item.text) : '<br>'}${below}</li>`;
    at = end;
  }
  return open ? html + LISTS[open][1] : html;
}

/** The markup of the editable area; the reading in `readDom` knows exactly these forms. */
export function docHtml(doc: Doc, colors: Palettes): string {
  const text = (runs: Runs) => runsHtml(runs, colors);
  const all = (blocks: Doc) => blocks.map(blockHtml).join('');
  // The sign that ends a cell can't stand in one.
  const cellText = (cell: Runs) => text(cell.map((run) => ({ ...run, t: run.t.replace(/\|/g, '/') })));
  const cells = (row: Runs[], tag: string) =>
    row.map((cell) => `<${tag}>${cellText(cell)}</${tag}>`).join('');

  function blockHtml(block: Block<Runs>): string {
    switch (block.kind) {
      case 'line':
      case 'heading': {
        const tag = block.kind === 'line' ? 'div' : `h${block.level}`;
        const align = block.align ? ` style="text-align:${block.align}"` : '';
        return `<${tag}${align}>${text(block.text)}</${tag}>`;
      }
      case 'divider':
        return '<hr>';
      case 'quote':
        return `<blockquote>${block.lines.map((each) => `<div>${text(each)}</div>`).join('')}</blockquote>`;
      case 'list':
        return listHtml(block.items, 0, text);
      case 'table': {
        const rows = block.rows.map((row, at) => `<tr>${cells(row, at ? 'td' : 'th')}</tr>`);
        return `<table><tbody>${rows.join('')}</tbody></table>`;
      }
      case 'columns': {
        const width = block.width ? ` data-w="${block.width}" style="--first:${block.width}%"` : '';
        return `<div class="cols"${width}>${block.columns.map((each) => `<div class="col">${all(each)}</div>`).join('')}</div>`;
      }
      case 'box':
        return `<div class="box ${block.color}"><div class="bt">${text(block.title)}</div>${all(block.blocks)}</div>`;
      case 'fold':
        return `<div class="fold${block.shut ? ' shut' : ''}"><div class="ft">${text(block.title)}</div><div class="fb">${all(block.blocks)}</div></div>`;
    }
  }
  return all(doc);
}

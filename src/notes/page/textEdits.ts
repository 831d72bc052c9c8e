import {
  caret,
  changeRows,
  type Doc,
  docOf,
  FROM,
  holds,
  isEmpty,
  isItem,
  isRow,
  line,
  type Piece,
  type Row,
  type Runs,
  rowsOf,
  TO,
} from '#/notes/page/doc';
import { shift } from '#/notes/page/lineEdits';
import { caretAt, splitAt, unsigned, withoutStart } from '#/notes/page/runs';

const emptyRow = (text: Runs = []): Row => ({ kind: 'line', level: 0, text });
const textsOf = (piece: Piece): Runs[] => {
  if (isRow(piece)) return [piece.text];
  const texts: Runs[] = [];
  for (const row of rowsOf([piece as Doc[number]])) {
    if (isRow(row)) texts.push(row.text);
    else if (row.kind === 'table') texts.push(...row.rows.flat());
    else if (row.kind === 'columns') texts.push(...row.columns.flat().flatMap(textsOf));
    else if (row.kind === 'box' || row.kind === 'fold') texts.push(row.title, ...row.blocks.flatMap(textsOf));
  }
  return texts;
};
const holdsCaret = (piece: Piece): boolean => textsOf(piece).some((text) => holds(text, FROM));

/** Removes what is selected, and joins the lines at its ends where they lie in one place. */
export function erase(doc: Doc): Doc {
  let inside = false;
  const cut = (runs: Runs): Runs => {
    const begins = holds(runs, FROM);
    const ends = holds(runs, TO);
    const [before] = begins ? splitAt(runs, FROM) : [inside ? [] : runs];
    const after = ends ? splitAt(runs, TO)[1] : [];
    inside = (inside || begins) && !ends;
    if (!begins) return ends ? after : before;
    const sign = { ...(before.at(-1) ?? runs[0]), t: FROM + TO };
    return [...before, sign, ...after];
  };

  function place(blocks: Doc): Doc {
    const kept: Piece[] = [];
    /** The line that the selection began in, while what follows in the same place still belongs to it. */
    let open: Row | null = null;
    for (const piece of rowsOf(blocks)) {
      const wasInside = inside;
      const beginsHere = !isRow(piece) && holds(textsOf(piece)[0] ?? [], FROM);
      const changed = isRow(piece) ? { ...piece, text: cut(piece.text) } : inner(piece);
      if (wasInside && inside) continue;
      if (!isRow(changed) && textsOf(changed).every(isEmpty) && (wasInside || (beginsHere && inside))) {
        if (beginsHere) kept.push(emptyRow(caret()));
        open = null;
        continue;
      }
      if (wasInside && open && isRow(changed)) open.text = [...open.text, ...changed.text];
      else kept.push(changed);
      open = inside && isRow(changed) ? changed : null;
    }
    return kept.length > 0 ? docOf(kept) : [line()];
  }

  function inner(block: Exclude<Piece, Row>): Piece {
    switch (block.kind) {
      case 'table':
        return { ...block, rows: block.rows.map((row) => row.map(cut)) };
      case 'columns':
        return { ...block, columns: block.columns.map(place) };
      case 'box':
      case 'fold':
        return { ...block, title: cut(block.title), blocks: place(block.blocks) };
      default:
        return block;
    }
  }
  const left = place(doc);
  // The lines around a selection come along, so a single empty one means that the page is empty: it begins anew.
  const [only, ...more] = rowsOf(left);
  const isBlank = only && isRow(only) && isEmpty(only.text) && more.length === 0;
  return isBlank && rowsOf(doc).length > 1 ? [line(caret())] : left;
}

/** Changes the line that holds the caret, or the block that holds it outside of any line. Others stay. */
const atCaret = (doc: Doc, change: (pieces: Piece[], at: number) => Piece[]): Doc => {
  let done = false;
  return changeRows(doc, (pieces) => {
    const at = done ? -1 : pieces.findIndex(holdsCaret);
    if (at < 0) return pieces;
    done = true;
    return change(pieces, at);
  });
};

/** The caret is about to go inside: no fold may hide it. */
const open = (block: Doc[number]): Doc[number] => (block.kind === 'fold' ? { ...block, shut: false } : block);

/** What Enter does inside a title or a cell: the caret goes on to the next place for words. */
function goOn(pieces: Piece[], at: number): Piece[] {
  const block = pieces[at] as Doc[number];
  const rest = pieces.slice(at + 1);
  const before = pieces.slice(0, at);
  if (block.kind === 'table') {
    const cells = block.rows.flat();
    const next = cells.findIndex((cell) => holds(cell, FROM)) + 1;
    let count = 0;
    const rows = block.rows.map((row) =>
      row.map((cell) => (count++ === next ? caretAt(cell, 'start') : unsigned(cell))),
    );
    if (next < cells.length) return [...before, { ...block, rows }, ...rest];
    const below = rest[0];
    const first =
      below && isRow(below) ? { ...below, text: caretAt(below.text, 'start') } : emptyRow(caret());
    return [...before, { ...block, rows }, first, ...rest.slice(below && isRow(below) ? 1 : 0)];
  }
  if (block.kind !== 'box' && block.kind !== 'fold') return pieces;
  const [first, ...more] = rowsOf(block.blocks);
  const content: Piece[] =
    first && isRow(first)
      ? [{ ...first, text: caretAt(first.text, 'start') }, ...more]
      : [emptyRow(caret()), ...rowsOf(block.blocks)];
  return [...before, open({ ...block, title: unsigned(block.title), blocks: docOf(content) }), ...rest];
}

/** Enter, with nothing selected. */
export function enter(doc: Doc): Doc {
  let leaves = false;
  const split = atCaret(doc, (pieces, at) => {
    const row = pieces[at]!;
    if (!isRow(row)) return goOn(pieces, at);
    const before = pieces.slice(0, at);
    const rest = pieces.slice(at + 1);
    if (isEmpty(row.text) && isItem(row)) {
      leaves = true;
      return pieces;
    }
    if (isEmpty(row.text) && row.kind === 'quote') {
      const end = rest.findIndex((piece) => !isRow(piece) || piece.kind !== 'quote');
      const quoted = end < 0 ? rest : rest.slice(0, end);
      return [...before, ...quoted, emptyRow(caret()), ...rest.slice(quoted.length)];
    }
    const [start, end] = splitAt(row.text, FROM + TO);
    const next = { ...row, text: caretAt(end, 'start') };
    if (row.kind === 'done') next.kind = 'open';
    if (row.kind === 'heading' && isEmpty(end))
      return [...before, { ...row, text: start }, emptyRow(next.text), ...rest];
    if (row.kind === 'heading' && isEmpty(start)) return [...before, emptyRow(), next, ...rest];
    return [...before, { ...row, text: start }, next, ...rest];
  });
  return leaves ? shift(doc, -1) : split;
}

const lastText = (piece: Piece, text: (runs: Runs) => Runs): Piece => {
  if (isRow(piece)) return { ...piece, text: text(piece.text) };
  const inner = (blocks: Doc): Doc => {
    const pieces = rowsOf(blocks);
    return docOf([...pieces.slice(0, -1), lastText(pieces.at(-1) ?? emptyRow(), text)]);
  };
  if (piece.kind === 'table') {
    const rows = piece.rows.map((row) => [...row]);
    const last = rows.at(-1)!;
    last.push(text(last.pop() ?? []));
    return { ...piece, rows };
  }
  if (piece.kind === 'columns') {
    return { ...piece, columns: [...piece.columns.slice(0, -1), inner(piece.columns.at(-1) ?? [])] };
  }
  return piece.kind === 'box' || piece.kind === 'fold'
    ? open({ ...piece, blocks: inner(piece.blocks) })
    : piece;
};

/** What a block held, as lines of the place where it stood. */
const opened = (block: Piece): Piece[] => {
  if (isRow(block)) return [block];
  if (block.kind === 'columns') return block.columns.flatMap(rowsOf);
  if (block.kind !== 'box' && block.kind !== 'fold') return [block];
  return [...(isEmpty(block.title) ? [] : [emptyRow(block.title)]), ...rowsOf(block.blocks)];
};

/** Backspace, with the caret in front of the first word of a line. */
export function joinBefore(doc: Doc): Doc {
  let outwards = false;
  const joined = atCaret(doc, (pieces, at) => {
    const row = pieces[at]!;
    const above = pieces[at - 1];
    const before = pieces.slice(0, at - 1);
    const rest = pieces.slice(at + 1);
    if (!isRow(row)) {
      // In front of a title the block opens and its lines stay.
      const isTitle = (row.kind === 'box' || row.kind === 'fold') && holds(row.title, FROM);
      return isTitle ? [...pieces.slice(0, at), ...caretFirst(opened(row)), ...rest] : pieces;
    }
    if (isItem(row)) {
      outwards = true;
      return pieces;
    }
    if (row.kind === 'quote' || (row.kind === 'heading' && !above)) {
      return [...pieces.slice(0, at), { ...row, kind: 'line', level: 0 }, ...rest];
    }
    if (!above) return pieces;
    if (!isRow(above)) {
      if (above.kind === 'divider') return [...before, row, ...rest];
      if (!isEmpty(row.text)) return pieces;
      return [...before, lastText(above, (runs) => caretAt(runs, 'end')), ...rest];
    }
    if (isEmpty(above.text) && above.kind === 'line') return [...before, row, ...rest];
    return [...before, { ...above, text: [...above.text, ...row.text] }, ...rest];
  });
  return outwards ? shift(doc, -1) : joined;
}

const caretFirst = (pieces: Piece[]): Piece[] => {
  if (pieces.some(holdsCaret)) return pieces;
  const [first, ...rest] = pieces;
  return first && isRow(first)
    ? [{ ...first, text: caretAt(first.text, 'start') }, ...rest]
    : [emptyRow(caret()), ...pieces];
};

/** Delete, with the caret behind the last word of a line. */
export const joinAfter = (doc: Doc): Doc =>
  atCaret(doc, (pieces, at) => {
    const [row, below] = [pieces[at]!, pieces[at + 1]];
    if (!isRow(row) || !below) return pieces;
    const rest = pieces.slice(at + 2);
    if (!isRow(below)) return below.kind === 'divider' ? [...pieces.slice(0, at + 1), ...rest] : pieces;
    const kept = isEmpty(row.text) && row.kind === 'line' ? below : row;
    return [...pieces.slice(0, at), { ...kept, text: [...row.text, ...below.text] }, ...rest];
  });

/** Words at the caret, looking like those in front of it. */
const typed = (runs: Runs, words: string): Runs => {
  const [before, after] = splitAt(runs, FROM + TO);
  const { a: _, ...style } = before.at(-1) ?? after[0] ?? { t: '' };
  return [...before, { ...style, t: words + FROM + TO }, ...after];
};

const mapCaret = (doc: Doc, change: (runs: Runs) => Runs): Doc => {
  const turn = (runs: Runs) => (holds(runs, FROM) ? change(runs) : runs);
  return doc.map((block): Doc[number] => {
    switch (block.kind) {
      case 'table':
        return { ...block, rows: block.rows.map((row) => row.map(turn)) };
      case 'columns':
        return { ...block, columns: block.columns.map((each) => mapCaret(each, change)) };
      case 'box':
      case 'fold':
        return { ...block, title: turn(block.title), blocks: mapCaret(block.blocks, change) };
      default:
        return docOf(rowsOf([block]).map((row) => (isRow(row) ? { ...row, text: turn(row.text) } : row)))[0]!;
    }
  });
};

/** Types words at the caret; in a line of its own kind for every line of them. */
export function insertWords(doc: Doc, words: string): Doc {
  const lines = words.replace(/\r\n?/g, '\n').replace(/\t/g, '  ').split('\n');
  let placed = lines.length === 1;
  if (placed) return mapCaret(doc, (runs) => typed(runs, lines[0]!));
  const split = atCaret(doc, (pieces, at) => {
    const row = pieces[at]!;
    if (!isRow(row)) return pieces;
    placed = true;
    const [start, end] = splitAt(row.text, FROM + TO);
    const kind = row.kind === 'done' ? 'open' : row.kind === 'heading' ? 'line' : row.kind;
    const more = lines.slice(1).map((text): Row => ({ ...row, kind, text: text ? [{ t: text }] : [] }));
    const last = more.at(-1)!;
    last.text = [...last.text, { t: FROM + TO }, ...end];
    const first = { ...row, text: lines[0] ? [...start, { ...start.at(-1), t: lines[0] }] : start };
    return [...pieces.slice(0, at), first, ...more, ...pieces.slice(at + 1)];
  });
  // A title or a cell has room for one line.
  return placed ? split : mapCaret(doc, (runs) => typed(runs, lines.filter((each) => each.trim()).join(' ')));
}

/** Puts blocks where the caret is, on lines of their own, with a line for words behind them. */
export function insertBlocks(doc: Doc, blocks: Doc): Doc {
  const added = rowsOf(blocks);
  const caretInside = added.some(holdsCaret);
  return atCaret(doc, (pieces, at) => {
    const here = pieces[at]!;
    let before = pieces.slice(0, at);
    let rest = pieces.slice(at + 1);
    if (!isRow(here)) before = [...before, withoutSigns(here)];
    else if (isItem(here) || here.kind === 'quote') {
      if (!isEmpty(here.text)) before = [...before, { ...here, text: unsigned(here.text) }];
    } else {
      const [start, end] = splitAt(here.text, FROM + TO);
      // A heading gives way to a block that is written in; beside a verse or a divider it stays one.
      const row: Row = caretInside ? { ...here, kind: 'line', level: 0 } : here;
      if (!isEmpty(start)) before = [...before, { ...row, text: start }];
      if (!isEmpty(end)) rest = [{ ...row, text: end }, ...rest];
    }
    const next = rest[0];
    // What is typed next would run into the words of the line below.
    const isFree = next && isRow(next) && next.kind === 'line' && (caretInside || isEmpty(next.text));
    if (!isFree) rest = [emptyRow(), ...rest];
    if (!caretInside) {
      const first = rest[0] as Row;
      rest = [{ ...first, text: caretAt(first.text, 'start') }, ...rest.slice(1)];
    }
    return [...before, ...added, ...rest];
  });
}

const withoutSigns = (block: Exclude<Piece, Row>): Piece => mapCaret([block], unsigned)[0]!;

/** Takes a typed sign such as "- " from the start of its line. */
export const dropStart = (doc: Doc, count: number): Doc => mapCaret(doc, (runs) => withoutStart(runs, count));

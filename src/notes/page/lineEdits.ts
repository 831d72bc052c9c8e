import type { Align } from '#/notes/blocks';
import { changeRows, chosen, type Doc, isItem, isRow, type Piece, type Row } from '#/notes/page/doc';

export type ListKind = 'bullet' | 'number' | 'check';

const DEEPEST = 6;
export const listKind = (row: Pick<Row, 'kind'>): ListKind | null => {
  if (row.kind === 'open' || row.kind === 'done') return 'check';
  return row.kind === 'bullet' || row.kind === 'number' ? row.kind : null;
};

/** No item stands more than one level below the one above it. */
function stepped(pieces: Piece[]): Piece[] {
  let above = -1;
  return pieces.map((piece) => {
    if (!isRow(piece) || !isItem(piece)) {
      above = -1;
      return piece;
    }
    above = Math.min(piece.level, above + 1);
    return { ...piece, level: above };
  });
}

/** The other items of the same list: alike, on the same level, with nothing shallower between. */
function wholeList(pieces: Piece[], at: number): number[] {
  const own = pieces[at] as Row;
  const found = [at];
  for (const step of [-1, 1]) {
    for (let next = at + step; ; next += step) {
      const piece = pieces[next];
      if (!piece || !isRow(piece) || !isItem(piece) || piece.level < own.level) break;
      if (piece.level > own.level) continue;
      if (listKind(piece) !== listKind(own)) break;
      found.push(next);
    }
  }
  return found;
}

/** The selected lines of each place, with what is to become of them. */
const onChosen = (doc: Doc, change: (pieces: Piece[], at: number[]) => Piece[]): Doc => {
  const texts = chosen(doc);
  return changeRows(doc, (pieces) => {
    const at = pieces.flatMap((piece, i) => (isRow(piece) && texts.has(piece.text) ? [i] : []));
    return at.length > 0 ? change(pieces, at) : pieces;
  });
};

const replaced = (pieces: Piece[], at: Iterable<number>, change: (row: Row) => Row): Piece[] => {
  const wanted = new Set(at);
  return pieces.map((piece, i) => (wanted.has(i) ? change(piece as Row) : piece));
};

const toLine = ({ text, align }: Row): Row => ({ kind: 'line', level: 0, text, ...(align && { align }) });
const toItem = (row: Row, kind: ListKind): Row => ({
  kind: kind !== 'check' ? kind : row.kind === 'done' ? 'done' : 'open',
  level: isItem(row) ? row.level : 0,
  text: row.text,
});

/** Makes a list of the selected lines, turns their list into another kind, or back into lines. */
export const makeList = (doc: Doc, kind: ListKind): Doc =>
  onChosen(doc, (pieces, at) => {
    const isAlready = at.every((i) => listKind(pieces[i] as Row) === kind);
    if (isAlready && kind !== 'check') return stepped(replaced(pieces, at, toLine));
    const all = new Set(at.flatMap((i) => (isItem(pieces[i] as Row) ? wholeList(pieces, i) : [i])));
    return stepped(replaced(pieces, all, (row) => toItem(row, isAlready ? 'bullet' : kind)));
  });

/** Moves items a level in or out, with everything below them. */
export const shift = (doc: Doc, by: 1 | -1): Doc =>
  onChosen(doc, (pieces, at) => {
    const moved = new Set<number>();
    for (const i of at) {
      const own = pieces[i] as Row;
      if (!isItem(own) || moved.has(i)) continue;
      moved.add(i);
      for (let next = i + 1; ; next++) {
        const below = pieces[next];
        if (!below || !isRow(below) || !isItem(below) || below.level <= own.level) break;
        moved.add(next);
      }
    }
    return stepped(
      replaced(pieces, moved, (row) => {
        const level = row.level + by;
        return level < 0 ? toLine(row) : { ...row, level: Math.min(DEEPEST, level) };
      }),
    );
  });

/** The lines of the quotations around the selection. */
function quotesAround(pieces: Piece[], at: number[]): Set<number> {
  const isQuote = (i: number) => (pieces[i] as Row | undefined)?.kind === 'quote';
  const found = new Set<number>();
  for (const i of at.filter(isQuote)) {
    let first = i;
    while (isQuote(first - 1)) first--;
    for (let next = first; isQuote(next); next++) found.add(next);
  }
  return found;
}

export const toggleQuote = (doc: Doc): Doc =>
  onChosen(doc, (pieces, at) => {
    const quotes = quotesAround(pieces, at);
    if (quotes.size > 0) return replaced(pieces, quotes, toLine);
    return stepped(replaced(pieces, at, ({ text }) => ({ kind: 'quote', level: 0, text })));
  });

/** A heading of the level, or a plain line for 0 and for what is that heading already. */
export const setHeading = (doc: Doc, level: number): Doc =>
  onChosen(doc, (pieces, at) => {
    if (level === 0) {
      return stepped(replaced(pieces, at, (row) => (row.kind === 'quote' ? row : toLine(row))));
    }
    const isAlready = at.every((i) => {
      const row = pieces[i] as Row;
      return row.kind === 'heading' && row.level === level;
    });
    const lifted = replaced(pieces, quotesAround(pieces, at), toLine);
    return stepped(
      replaced(lifted, at, (row) => (isAlready ? toLine(row) : { ...toLine(row), kind: 'heading', level })),
    );
  });

export const setAlign = (doc: Doc, align?: Align): Doc =>
  onChosen(doc, (pieces, at) =>
    replaced(pieces, at, (row) => {
      const { align: _, ...rest } = row;
      return align && (row.kind === 'line' || row.kind === 'heading') ? { ...rest, align } : rest;
    }),
  );

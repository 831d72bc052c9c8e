import type { Block } from '#/notes/blocks';
import { changeRows, type Doc, FROM, holds, isRow, line, type Piece, type Runs } from '#/notes/page/doc';
import { caretAt, unsigned } from '#/notes/page/runs';

type Table = Extract<Block<Runs>, { kind: 'table' }>;

const put = <Value>(list: readonly Value[], at: number, value: Value): Value[] => [
  ...list.slice(0, at),
  value,
  ...list.slice(at),
];
const drop = <Value>(list: readonly Value[], at: number): Value[] => list.filter((_, i) => i !== at);

/** Changes the rows of the table around the caret, and says where the caret goes; without rows the table is gone. */
const onTable = (
  doc: Doc,
  change: (rows: Runs[][], row: number, column: number) => { rows: Runs[][]; row: number; column: number },
): Doc =>
  changeRows(doc, (pieces) =>
    pieces.flatMap((piece): Piece[] => {
      if (isRow(piece) || piece.kind !== 'table') return [piece];
      const row = piece.rows.findIndex((cells) => cells.some((cell) => holds(cell, FROM)));
      if (row < 0) return [piece];
      const column = piece.rows[row]!.findIndex((cell) => holds(cell, FROM));
      const plain = piece.rows.map((cells) => cells.map(unsigned));
      const next = change(plain, row, column);
      const rows = next.rows.filter((cells) => cells.length > 0);
      if (rows.length === 0) return [line(caretAt([], 'start'))];
      const to = Math.min(next.row, rows.length - 1);
      const at = Math.max(0, Math.min(next.column, rows[to]!.length - 1));
      const placed = rows.map((cells, i) =>
        cells.map((cell, j) => (i === to && j === at ? caretAt(cell, 'start') : cell)),
      );
      return [{ ...piece, rows: placed } as Table];
    }),
  );

export const addRow = (doc: Doc): Doc =>
  onTable(doc, (rows, row, column) => {
    const added = rows[row]!.map((): Runs => []);
    return { rows: put(rows, row + 1, added), row: row + 1, column };
  });

export const addColumn = (doc: Doc): Doc =>
  onTable(doc, (rows, row, column) => ({
    rows: rows.map((cells) => put(cells, Math.min(column + 1, cells.length), [])),
    row,
    column: column + 1,
  }));

export const removeRow = (doc: Doc): Doc =>
  onTable(doc, (rows, row, column) => ({ rows: drop(rows, row), row, column }));

export const removeColumn = (doc: Doc): Doc =>
  onTable(doc, (rows, row, column) => ({
    rows: rows.map((cells) => drop(cells, column)),
    row,
    column: column - 1,
  }));

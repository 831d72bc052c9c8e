import { type Align, type Block, type ItemKind, mapText, readBlocks } from '#/notes/blocks';
import { blocksText } from '#/notes/blockText';
import { type InlinePiece, inlinePieces } from '#/notes/inline';
import { inlineText } from '#/notes/inlineText';

/** One line of the document as the editor changes it. */
export type Runs = InlinePiece[];
/** The document, or a part of it. */
export type Doc = Block<Runs>[];

/** Where the selection begins and ends stands in the words themselves, so no change can lose it. */
export const FROM = '\ue000';
export const TO = '\ue001';
export const SIGNS = /[\ue000\ue001]/g;

export const plain = (runs: Runs): string => runs.map((run) => run.t).join('');
export const bare = (runs: Runs): string => plain(runs).replace(SIGNS, '');
export const isEmpty = (runs: Runs): boolean => !bare(runs).trim();
export const empty = (): Runs => [];
export const holds = (runs: Runs, sign: string): boolean => runs.some((run) => run.t.includes(sign));

/** The selection as a caret in front of the first word. */
export const caret = (): Runs => [{ t: FROM + TO }];
export const line = (text: Runs = []): Doc[number] => ({ kind: 'line', text });

export const readDoc = (text: string): Doc => mapText(readBlocks(text), (each) => inlinePieces(each));

/** The lines of the last text by their runs: between two texts hardly any changes. */
let written = new Map<string, string>();

export function docText(doc: Doc): string {
  const lines = new Map<string, string>();
  const text = mapText(doc, (runs) => {
    const clean = runs.map((run) => ({ ...run, t: run.t.replace(SIGNS, '') }));
    const key = JSON.stringify(clean);
    const line = lines.get(key) ?? written.get(key) ?? inlineText(clean);
    lines.set(key, line);
    return line;
  });
  written = lines;
  return blocksText(text);
}

/** A line that can turn into a line of any other kind. */
export interface Row {
  kind: 'line' | 'heading' | 'quote' | ItemKind;
  /** Of a heading or an item. */
  level: number;
  align?: Align;
  text: Runs;
}
export const isItem = (row: Row): boolean => !['line', 'heading', 'quote'].includes(row.kind);

export type Piece = Row | Doc[number];
export const isRow = (piece: Piece): piece is Row => 'text' in piece && 'level' in piece;

/** Lines one by one; blocks that hold lines of their own stay as they are. */
export const rowsOf = (doc: Doc): Piece[] =>
  doc.flatMap((block): Piece[] => {
    if (block.kind === 'line') return [{ ...block, level: 0 }];
    if (block.kind === 'heading') return [{ ...block }];
    if (block.kind === 'quote') return block.lines.map((text) => ({ kind: 'quote', level: 0, text }));
    return block.kind === 'list' ? block.items : [block];
  });

/** Lines back into blocks: quotations and lists that touch become one. */
export function docOf(pieces: readonly Piece[]): Doc {
  const doc: Doc = [];
  for (const piece of pieces) {
    const last = doc.at(-1);
    if (!isRow(piece)) {
      // Two tables in a row would be read back as one.
      if (piece.kind === 'table' && last?.kind === 'table') doc.push(line());
      doc.push(piece);
    } else if (piece.kind === 'line' || piece.kind === 'heading') {
      const align = piece.align && { align: piece.align };
      if (piece.kind === 'line') doc.push({ kind: 'line', text: piece.text, ...align });
      else doc.push({ kind: 'heading', level: piece.level, text: piece.text, ...align });
    } else if (piece.kind === 'quote') {
      if (last?.kind === 'quote') last.lines.push(piece.text);
      else doc.push({ kind: 'quote', lines: [piece.text] });
    } else {
      const item = { kind: piece.kind, level: piece.level, text: piece.text };
      if (last?.kind === 'list') last.items.push(item);
      else doc.push({ kind: 'list', items: [item] });
    }
  }
  return doc;
}

/** Changes the lines of every place that holds lines, the document's own last. */
export function changeRows(doc: Doc, change: (pieces: Piece[]) => Piece[]): Doc {
  const inner = (blocks: Doc) => {
    const changed = changeRows(blocks, change);
    return changed.length > 0 ? changed : [line()];
  };
  const pieces = rowsOf(doc).map((piece): Piece => {
    if (isRow(piece)) return piece;
    if (piece.kind === 'columns') return { ...piece, columns: piece.columns.map(inner) };
    return piece.kind === 'box' || piece.kind === 'fold' ? { ...piece, blocks: inner(piece.blocks) } : piece;
  });
  return docOf(change(pieces));
}

/** The texts that the selection touches. One that it only reaches the start of isn't meant. */
export function chosen(doc: Doc): Set<Runs> {
  const texts: Runs[] = [];
  mapText(doc, (runs) => texts.push(runs));
  const first = texts.findIndex((runs) => holds(runs, FROM));
  let last = texts.findIndex((runs) => holds(runs, TO));
  if (last > first && plain(texts[last]!).startsWith(TO)) last--;
  return new Set(first < 0 ? [] : texts.slice(first, last + 1));
}

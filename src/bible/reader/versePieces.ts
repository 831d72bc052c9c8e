import type { MarkSpan, OldSpan } from '#/bible/markTypes';

/** A run of characters without white space: offsets into the text, the end excluded. */
export interface WordRange {
  s: number;
  e: number;
}

/** A part of a verse that is drawn in one way. */
export interface Piece {
  a: number;
  b: number;
  text: string;
  /** The coloured span that covers it. */
  span?: MarkSpan | OldSpan;
  /** The word it belongs to; none for white space. */
  word?: WordRange;
  /** The first letter of a chapter. */
  drop: boolean;
}

export const wordsOf = (text: string): WordRange[] =>
  Array.from(text.matchAll(/\S+/g), ({ index, 0: word }) => ({ s: index, e: index + word.length }));

/** Where a span stands in the text; spans of earlier builds count in words. May reach beyond the text's end. */
export function spanChars(text: string, span: MarkSpan | OldSpan): [start: number, end: number] {
  if ('s' in span) return [span.s, span.e];
  const words = wordsOf(text);
  const first = words[span.a];
  const last = words[Math.min(span.b, words.length - 1)];
  return first && last ? [first.s, last.e] : [0, 0];
}

/** Cuts a verse at its words, its coloured spans and, with `drop`, behind its first letter. */
export function pieceList(text: string, spans: readonly (MarkSpan | OldSpan)[] = [], drop = false): Piece[] {
  const words = wordsOf(text);
  const ranges = spans.map((span) => ({ span, range: spanChars(text, span) }));
  const inside = (at: number) => Math.min(Math.max(at, 0), text.length);
  const cuts = new Set([0, text.length]);
  if (drop && text.length > 1) cuts.add(1);
  for (const { s, e } of words) cuts.add(s).add(e);
  for (const { range } of ranges) cuts.add(inside(range[0])).add(inside(range[1]));
  const at = [...cuts].sort((a, b) => a - b);

  const pieces: Piece[] = [];
  let next = 0;
  for (let i = 1; i < at.length; i++) {
    const a = at[i - 1]!;
    const b = at[i]!;
    while (next < words.length && words[next]!.e < b) next++;
    const word = words[next];
    pieces.push({
      a,
      b,
      text: text.slice(a, b),
      span: ranges.find(({ range }) => range[0] <= a && range[1] >= b)?.span,
      word: word && word.s <= a ? word : undefined,
      drop: drop && a === 0,
    });
  }
  return pieces;
}

/** Joins neighbours that look alike, for a screen that finds a pressed word without a piece for each. */
export function joinPieces(pieces: readonly Piece[], underlined: boolean): Piece[] {
  const joined: Piece[] = [];
  for (const piece of pieces) {
    const last = joined.at(-1);
    const alike =
      last &&
      last.drop === piece.drop &&
      last.span === piece.span &&
      // The underline of a verse leaves out the blanks.
      (!underlined || piece.span || Boolean(last.word) === Boolean(piece.word));
    if (alike) joined[joined.length - 1] = { ...last, b: piece.b, text: last.text + piece.text };
    else joined.push(piece);
  }
  return joined;
}

/** The index of the word that holds a character, or that follows a blank; 0 behind the last one. */
export const wordAt = (text: string, at: number): number =>
  Math.max(
    0,
    wordsOf(text).findIndex(({ e }) => at < e),
  );

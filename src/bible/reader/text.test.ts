import { expect, test } from 'vitest';
import { paintSpan } from '#/bible/reader/spans';
import { joinPieces, pieceList, spanChars, wordAt, wordsOf } from '#/bible/reader/versePieces';

const fill = { color: 'gold', style: 'fill' } as const;
const line = { color: 'sky', style: 'line' } as const;
const TEN = 'zero one two three four five six seven eight nine';

/** Pieces joined by "|"; the drop capital in brackets, coloured ones behind their colour. */
const drawn = (...args: Parameters<typeof pieceList>) =>
  pieceList(...args)
    .map((piece) => {
      const text = piece.drop ? `[${piece.text}]` : piece.text;
      return piece.span ? `${piece.span.color}:${text}` : text;
    })
    .join('|');

test.each([
  ['In the beginning', [], true, '[I]|n| |the| |beginning'],
  ['In the beginning', [], false, 'In| |the| |beginning'],
  ['A', [], true, '[A]'],
  ['', [], true, ''],
  ['God\u00a0is  love', [], false, 'God|\u00a0|is|  |love'],
  // A span that ends inside a word splits it; where two overlap, the first stored wins.
  ['God is love', [{ s: 0, e: 5, ...fill }], false, 'gold:God|gold: |gold:i|s| |love'],
  [
    'God is love',
    [
      { s: 4, e: 11, ...line },
      { s: 0, e: 6, ...fill },
    ],
    false,
    'gold:God|gold: |sky:is|sky: |sky:love',
  ],
  // Painted over the longer text of another version.
  ['God is', [{ s: 4, e: 90, ...fill }], false, 'God| |gold:is'],
  ['God is', [{ s: 40, e: 90, ...fill }], false, 'God| |is'],
] as const)('the pieces of "%s" with %o (first verse: %s)', (text, spans, drop, pieces) =>
  expect(drawn(text, spans, drop)).toBe(pieces),
);

test('spans of earlier builds count in words', () => {
  const words = wordsOf(TEN);
  expect(spanChars(TEN, { a: 2, b: 99, ...fill })).toEqual([words[2]!.s, TEN.length]);
  expect(spanChars(TEN, { a: 50, b: 60, ...fill })).toEqual([0, 0]);
});

test('pieces that look alike are joined, but a verse underline breaks at the blanks', () => {
  const pieces = pieceList('In the beginning God', [{ s: 3, e: 16, ...fill }], true);
  const texts = (underlined: boolean) => joinPieces(pieces, underlined).map(({ text }) => text);
  expect(texts(false)).toEqual(['I', 'n ', 'the beginning', ' God']);
  expect(texts(true)).toEqual(['I', 'n', ' ', 'the beginning', ' ', 'God']);
});

test('the word that was held', () => {
  expect([0, 4, 5, 10, TEN.length].map((at) => wordAt(TEN, at))).toEqual([0, 1, 1, 2, 0]);
});

/** Spans as the words they cover, behind their colour. */
const painted = (spans: Parameters<typeof paintSpan>[1], from: number, to: number, colour?: string) => {
  const words = wordsOf(TEN);
  const range = { s: words[from]!.s, e: words[to]!.e };
  return paintSpan(TEN, spans, range, colour, 'fill').map(({ s, e, color }) => `${color}:${TEN.slice(s, e)}`);
};

test.each([
  [
    [{ s: 0, e: TEN.length, ...line }],
    2,
    4,
    'gold',
    ['sky:zero one ', 'gold:two three four', 'sky: five six seven eight nine'],
  ],
  [[{ a: 0, b: 9, ...line }], 2, 4, undefined, ['sky:zero one ', 'sky: five six seven eight nine']],
  [[{ s: 9, e: 12, ...line }], 1, 3, 'gold', ['gold:one two three']],
  [[{ s: 0, e: 4, ...line }], 1, 1, 'gold', ['sky:zero', 'gold:one']],
  [[], 1, 1, undefined, []],
] as const)('over %o, words %i to %i in %s', (spans, from, to, colour, result) =>
  expect(painted(spans, from, to, colour)).toEqual(result),
);

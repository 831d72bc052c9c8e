import { expect, it } from 'vitest';
import { type InlinePiece, inlinePieces } from '#/notes/inline';
import { inlineText, seen } from '#/notes/inlineText';
import { chance } from '../../tests/chance';

it.each<[string, InlinePiece[]]>([
  ['a **b** c', [{ t: 'a ' }, { t: 'b', b: true }, { t: ' c' }]],
  [
    '**bold _and italic_**',
    [
      { t: 'bold ', b: true },
      { t: 'and italic', b: true, i: true },
    ],
  ],
  ['snake_case_name', [{ t: 'snake_case_name' }]],
  ['x*y*z *a*b', [{ t: 'x*y*z *a*b' }]],
  ['*a* and **b**', [{ t: 'a', i: true }, { t: ' and ' }, { t: 'b', b: true }]],
  ['_a_b_', [{ t: 'a_b', i: true }]],
  ['==x==', [{ t: 'x', h: 'y' }]],
  ['=={g}x==', [{ t: 'x', h: 'g' }]],
  ['=={q}x==', [{ t: '{q}x', h: 'y' }]],
  ['=={g}==x==', [{ t: '==x', h: 'g' }]],
  ['=={g}==', [{ t: '{g}', h: 'y' }]],
  ['%%{z}x%% [site](ftp://x)', [{ t: '%%{z}x%% [site](ftp://x)' }]],
  [
    '[the **site**](https://a.b/c_d)',
    [
      { t: 'the ', a: 'https://a.b/c_d' },
      { t: 'site', b: true, a: 'https://a.b/c_d' },
    ],
  ],
  ['**a ==b** c==', [{ t: 'a ==b', b: true }, { t: ' c==' }]],
  [
    '**a**_b_',
    [
      { t: 'a', b: true },
      { t: 'b', i: true },
    ],
  ],
  ['', []],
  ['**', [{ t: '**' }]],
  [
    '%%{r}a ^^b^^%% ,,c,, ++d++ ~~e~~',
    [
      { t: 'a ', c: 'r' },
      { t: 'b', c: 'r', big: true },
      { t: ' ' },
      { t: 'c', sm: true },
      { t: ' ' },
      { t: 'd', u: true },
      { t: ' ' },
      { t: 'e', s: true },
    ],
  ],
])('reads %s', (text, pieces) => {
  expect(inlinePieces(text)).toEqual(pieces);
});

it('adds to every run what it is told', () => {
  expect(inlinePieces('a ==b==', { b: true, h: 'g' })).toEqual([
    { t: 'a ', b: true, h: 'g' },
    { t: 'b', b: true, h: 'y' },
  ]);
});

it.each<[string, InlinePiece[]]>([
  ['**word** next', [{ t: 'word ', b: true }, { t: 'next' }]],
  [
    '**a ==b== c**',
    [
      { t: 'a ', b: true },
      { t: 'b', b: true, h: 'y' },
      { t: ' c', b: true },
    ],
  ],
  [
    '==a **b** c==',
    [
      { t: 'a ', h: 'y' },
      { t: 'b', b: true, h: 'y' },
      { t: ' c', h: 'y' },
    ],
  ],
  [
    '**_++~~^^%%{r}==x==%%^^~~++_**',
    [{ t: 'x', b: true, i: true, u: true, s: true, big: true, c: 'r', h: 'y' }],
  ],
  [
    '_ab_',
    [
      { t: 'a', i: true },
      { t: 'b', i: true },
    ],
  ],
  ['5 * 3 = 15, C++ and a_b', [{ t: '5 * 3 = 15, C++ and a_b' }]],
  ['[x](https://a.b/c%20(d%29)', [{ t: 'x', a: 'HTTPS://a.b/c (d)' }]],
  ['write me', [{ t: 'write me', a: 'mailto:a@b.c' }]],
])('writes %s', (text, pieces) => {
  expect(inlineText(pieces)).toBe(text);
});

it('reads back whatever it wrote, also words that look like marks', () => {
  const bits = [
    'a',
    'B7',
    ' ',
    'é',
    '*',
    '**',
    '_',
    '++',
    '~~',
    '==',
    '{g}',
    '%%{r}',
    '%%',
    '^^',
    ',,',
    '[',
    ']',
    '](http://x.y)',
    '(',
    '#',
  ];
  for (let seed = 1; seed <= 6000; seed++) {
    const next = chance(seed);
    const some = <Value>(value: Value) => (next(4) === 0 ? value : undefined);
    const pieces: InlinePiece[] = Array.from({ length: 1 + next(5) }, () => {
      const t = Array.from({ length: 1 + next(4) }, () => bits[next(bits.length)]).join('');
      const size = next(8);
      const piece = {
        t,
        b: some(true),
        i: some(true),
        u: some(true),
        s: some(true),
        big: size === 0 || undefined,
        sm: size === 1 || undefined,
        h: some('ygbpv'.charAt(next(5))),
        c: some('rogbpm'.charAt(next(6))),
        a: next(8) === 0 ? 'https://a.b/c_d?e==f**&g=_h_' : undefined,
      };
      return JSON.parse(JSON.stringify(piece)) as InlinePiece;
    });
    // A closing bracket can't stand inside a link.
    const wanted = pieces.flatMap((piece) =>
      piece.t
        .split(/(\])/)
        .filter(Boolean)
        .map((t) => ({ ...piece, t, ...(t === ']' && { a: undefined }) })),
    );
    expect(seen(inlinePieces(inlineText(pieces))), `seed ${seed}`).toBe(seen(wanted));
  }
});

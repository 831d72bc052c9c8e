import { expect, it } from 'vitest';
import { type Block, readBlocks } from '#/notes/blocks';
import { itemLine, plainLine, tableLines } from '#/notes/blockText';
import { bodyAsPlainText, sameWords, stripMarks, words } from '#/notes/plainText';
import { arrange } from '#/notes/tidy';

const line = (text: string): Block => ({ kind: 'line', text });

it.each<[string, Block[]]>([
  ['', [line('')]],
  ['# One\n#two\n#### three', [{ kind: 'heading', level: 1, text: 'One' }, line('#two'), line('#### three')]],
  [
    '::center ## Mid\n::right end\n::centered',
    [
      { kind: 'heading', level: 2, text: 'Mid', align: 'center' },
      { kind: 'line', text: 'end', align: 'right' },
      line('::centered'),
    ],
  ],
  [
    '- a\n    - b\n3) c\n- [X] d\n- [y] e',
    [
      {
        kind: 'list',
        items: [
          { kind: 'bullet', level: 0, text: 'a' },
          { kind: 'bullet', level: 2, text: 'b' },
          { kind: 'number', level: 0, text: 'c' },
          { kind: 'done', level: 0, text: 'd' },
          { kind: 'bullet', level: 0, text: '[y] e' },
        ],
      },
    ],
  ],
  [
    '> a\n>\n>- b\n ---\n > c',
    [{ kind: 'quote', lines: ['a', '', '- b'] }, { kind: 'divider' }, line(' > c')],
  ],
  ['| a | b |\n|---|:-:|\n| c |\n|  |  |\nx', [{ kind: 'table', rows: [['a', 'b'], ['c']] }, line('x')]],
  ['|--|', []],
  [
    '::: columns 30\nKey\n::: col\n::: box green pastures\nx\n:::\n::: col\n:::\ny',
    [
      {
        kind: 'columns',
        width: 30,
        columns: [
          [line('Key')],
          [{ kind: 'box', color: 'green', title: 'pastures', blocks: [line('x')] }],
          [line('')],
        ],
      },
      line('y'),
    ],
  ],
  [
    '::: box Green pastures\n::: col',
    [{ kind: 'box', color: 'gold', title: 'Green pastures', blocks: [line('::: col')] }],
  ],
  ['::: fold\n:::\n:::', [{ kind: 'fold', title: '', blocks: [line('')] }, line(':::')]],
])('reads the blocks of %j', (text, blocks) => {
  expect(readBlocks(text)).toEqual(blocks);
});

it('keeps lines of words that look like another block', () => {
  for (const text of [
    '# x',
    '- x',
    '1. x',
    '> x',
    '| x |',
    '::: box',
    ':::',
    '---',
    '::center x',
    ' - [ ] x',
  ]) {
    expect(readBlocks(plainLine(text))).toMatchObject([{ kind: 'line', text: `\u200b${text}` }]);
    expect(readBlocks(plainLine(text, 'right'))).toMatchObject([{ kind: 'line', align: 'right' }]);
  }
  expect(plainLine('2 Timothy')).toBe('2 Timothy');
  expect(itemLine({ kind: 'bullet', level: 1, text: '[x] y' }, 1)).toBe('  - \u200b[x] y');
});

it('keeps the empty rows of a table', () => {
  const lines = tableLines([
    ['', ''],
    ['a|b', ''],
    ['', ''],
    ['-', '-'],
  ]);
  expect(lines.slice(0, 3)).toEqual(['| \u200b |   |', '| --- | --- |', '| a/b |   |']);
  expect(readBlocks(lines.join('\n'))).toMatchObject([
    {
      rows: [
        ['\u200b', ''],
        ['a/b', ''],
        ['\u200b', ''],
        ['\u200b-', '-'],
      ],
    },
  ]);
  expect(stripMarks(lines.join('\n'))).toBe('\n\na/b\n\n- · -');
});

it.each([
  ['| a |  | b |', 'a · b'],
  ['::: box gold Summary', 'Summary'],
  ['::: fold **More**', 'More'],
  ['::: box Summary\n::: columns 30\n::: col\n:::\n| --- | --- |\n---', '\n\n\n\n\n'],
  ['- [ ]', '[ ]'],
  ['> ## x', '## x'],
  ['  ## x\n::center # y\n- [x] _z_\n12) w', 'x\ny\nz\nw'],
])('strips the marks of %j', (text, plain) => {
  expect(stripMarks(text)).toBe(plain);
});

it('knows texts that say the same', () => {
  expect(sameWords('1. a\n2. b', 'a b')).toBe(true);
  expect(sameWords('Hello, World!', 'hello world')).toBe(true);
  expect(sameWords('12 stones', 'stones')).toBe(true);
  expect(sameWords('grace', 'grace alone')).toBe(false);
});

it('counts words, and writes a note as plain text', () => {
  expect(words("Don’t stop, it's 5")).toBe(4);
  expect(bodyAsPlainText('- [x] Done\n  * **b**\n2) c\n---\n# d')).toBe('☑ Done\n  • b\n2) c\n———\nd');
});

it.each([
  ['Main points:\nfaith\nhope\nlove', '## Main points\n- faith\n- hope\n- love'],
  ['before\nMain points:\nfaith\nhope', 'before\n**Main points:**\n- faith\n- hope'],
  ['Main points:\nfaith', '## Main points\nfaith'],
  ['Agenda:\n1. Welcome', '## Agenda\n1. Welcome'],
  ['GRACE ALONE\nx', '## GRACE ALONE\nx'],
  ['x\n\nGRACE ALONE', 'x\n\nGRACE ALONE'],
  ['GRACE ALONE\n\nx', 'GRACE ALONE\n\nx'],
  ['  John 3:16', '  **John 3:16**'],
  ['“The Lord is my shepherd” — David', '_“The Lord is my shepherd”_ — David'],
  ['"The Lord is my *shepherd*"', '"The Lord is my *shepherd*"'],
  ['• one\n●two\n·three\n-item\n— item', '- one\n- two\n- three\n- item\n- item'],
  [
    '1)one\n2 - two\n3.three\n123. y\n1.5 kg\n2 Timothy',
    '1. one\n2. two\n3. three\n123. y\n1.5 kg\n2 Timothy',
  ],
  ['\tx', '  x'],
  ['\u200b1. one\n\u200b- two\n\u200b# three', '1. one\n- two\n# three'],
  ['a **bold\na ==mark', 'a **bold**\na mark'],
  ['a **text** b ==text==\n_text_ c ****', 'a b\n c '],
  ['Points:\na\nb\n***\nc', '## Points\n- a\n- b\n***\nc'],
  ['a\r\nb\rc', 'a\nb\nc'],
  ['  ', '  '],
  ['', ''],
])('tidies %j', (text, tidy) => {
  expect(arrange(text)).toBe(tidy);
});

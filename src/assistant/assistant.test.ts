import { expect, test } from 'vitest';
import { readLines, splitTags } from '#/assistant/answer/lines';
import { dropped, placed } from '#/assistant/floating';
import { typed } from '#/assistant/motion/Words';
import { newTurn, withCall, withTurn } from '#/assistant/turns';

const told = (body: string) =>
  readLines(body).map(
    (line) =>
      line &&
      Object.values(line)
        .filter((value) => typeof value !== 'object')
        .join(' '),
  );

test.each([
  ['', ['gap 8']],
  ['::: box gold Pray\nAmen\n:::', ['text **Pray**', 'text Amen', 'gap 4']],
  ['::: box gold\n::: cols', [null, 'gap 4']],
  ['| a | b |\n|---|---|\n| 1 |  |', ['text a\u00a0\u00a0·  b', 'gap 4', 'text 1']],
  [
    '3. a\n7) b\n  1. c\n9. d\n\n4. e',
    ['number 0 a 1', 'number 0 b 2', 'number 1 c 1', 'number 0 d 3', 'gap 8', 'number 0 e 1'],
  ],
  ['- [x] done\n- [ ]  open\n  - in', ['check 0 true done', 'check 0 false  open', 'bullet 1 in']],
  [
    '#### four\n# one\n::center ### three\n#hope',
    ['text #### four', 'title one', 'label three', 'text #hope'],
  ],
  ['***', ['rule']],
])('%j is drawn line by line', (body, lines) => {
  expect(told(body)).toEqual(lines);
});

test('a run of quotes is one block, and tags stand apart', () => {
  expect(readLines('> a\n> b')).toMatchObject([
    { joined: { above: false, below: true } },
    { joined: { above: true, below: false } },
  ]);
  expect(splitTags('so #hope and a#b #1')).toEqual([
    { text: 'so' },
    { text: ' #hope', tag: true },
    { text: ' and a#b #1' },
  ]);
});

test('a floating button keeps its side and its share of the height', () => {
  const area = { w: 400, h: 800 };
  expect(placed(null, area, 0.52)).toEqual({ x: 342, y: 416 });
  expect(placed({ x: 6, y: 700, w: 400, h: 800 }, { w: 300, h: 400 }, 0.5)).toEqual({ x: 6, y: 278 });
  expect(placed({ x: 300, y: 50 }, area, 0.5)).toEqual({ x: 342, y: 50 });
  expect([173, 174].map((x) => dropped({ x, y: 0 }, area))).toEqual([
    { x: 6, y: 10 },
    { x: 342, y: 10 },
  ]);
});

test('lines are typed, held and taken away', () => {
  const seen: string[] = [];
  let state = { line: 0, count: 0, back: false };
  for (let step = 0; step < 7; step++) {
    const { next, ms } = typed(['ab', 'c'], state);
    state = next;
    seen.push(`${state.line}:${state.count}@${ms}`);
  }
  expect(seen).toEqual(['0:1@55', '0:2@55', '0:1@1600', '0:0@28', '1:1@28', '1:0@1600', '0:1@28']);
});

test('turns are replaced in place, and a silent call leaves nothing', () => {
  const [question, answer] = [newTurn('u', 'a', 1), newTurn('m', 'b', 2)];
  expect(withTurn([question, answer], { ...question, text: 'c' })).toMatchObject([
    { text: 'c' },
    { text: 'b' },
  ]);
  expect(withCall([question], [])).toEqual([question]);
  expect(withCall([question], [answer])).toHaveLength(3);
});

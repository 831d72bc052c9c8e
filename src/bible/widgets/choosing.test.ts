import { expect, test } from 'vitest';
import { anchorOf, type Box, dragged, knobAt, tapped, wordAtPoint } from '#/bible/widgets/choosing';
import { DOTS } from '#/bible/widgets/wheel';

const from = (start: number, end: number) => ({ start, end });

test.each([
  [3, from(3, 8)],
  [10, from(5, 10)],
  [6, from(6, 6)],
])('a tap on word %i, with 5 to 8 chosen', (word, choice) => {
  expect(tapped(from(5, 8), word)).toEqual(choice);
});

test.each<[string, number, number | null, number[], ReturnType<typeof from>[]]>([
  ['nearer to the start, then past the end', 8, 6, [2, 10], [from(2, 8), from(8, 10)]],
  ['as near to either end', 9, 7, [12], [from(5, 12)]],
  ['on the start', 8, 5, [1], [from(1, 8)]],
  ['on the end', 8, 8, [6], [from(5, 6)]],
  ['before the first word is known', 8, null, [11], [from(5, 11)]],
])('a drag that begins %s', (_, end, begun, words, choices) => {
  const anchor = anchorOf(from(5, end), begun);
  expect(words.map((word) => dragged(anchor, word))).toEqual(choices);
});

/** Two lines of three words. */
const boxes: Box[] = [0, 1, 2, 3, 4, 5].map((i) => ({
  left: 50 * (i % 3),
  top: i < 3 ? 0 : 30,
  width: 45,
  height: 25,
}));

test.each([
  ['on a word', 60, 10, 1],
  ['between the lines, nearer to the second', 10, 28.5, 3],
  ['far right of the second line', 400, 40, 5],
  ['between two words', 47, 10, 0],
])('the word at a point %s', (_, x, y, word) => {
  expect(wordAtPoint(boxes, { x, y })).toBe(word);
});

test('knobs are taken where they hang, over the words of the next line', () => {
  const choice = from(1, 2);
  expect(knobAt(boxes, choice, { x: 40, y: 34 })).toBe('start');
  expect(knobAt(boxes, choice, { x: 155, y: 34 })).toBe('end');
  expect(knobAt(boxes, choice, { x: 110, y: 34 })).toBeNull();
  expect(knobAt(boxes, choice, { x: 60, y: 10 })).toBeNull();
});

test('the wheel has 163 colours, hues from the top clockwise', () => {
  expect(DOTS).toHaveLength(163);
  expect(DOTS[1]).toMatchObject({ hue: 0, saturation: 38 });
  expect(DOTS[1]!.y).toBeCloseTo(-20.5);
  expect(DOTS.find(({ hue, saturation }) => hue === 90 && saturation === 100)!.x).toBeCloseTo(123);
});

import { expect, test } from 'vitest';
import { plainGloss } from './gloss.ts';

test.each([
  ['in beginning', 'in beginning'],
  ['<it> was', 'was'],
  ['and <obj.>', 'and'],
  ['<obj.>', '(object)'],
  ['[Obj.]', '(object)'],
  ['<the>', 'the'],
  ['hundred<s>', 'hundred'],
  ['bring <it> !', 'bring!'],
  ['(15) <the>', 'the'],
  ['{14.24} To Him', 'To Him'],
  ['[the] son of', '[the] son of'],
])('a reader sees "%s" as "%s"', (marked, plain) => {
  expect(plainGloss(marked)).toBe(plain);
});

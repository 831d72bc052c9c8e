import { expect, test } from 'vitest';
import { plainGloss, plainSound } from './gloss.ts';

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

test.each([
  // As the source has it: the iota below is a sign of its own.
  ['ἀρχ\u1fc6\u0345', 'archēa', 'archē'],
  ['τ\u1fc7δε', 'tēade', 'tēde'],
  ['Ἀνδρέας', 'Andreas', 'Andreas'],
])('%s sounds like a word of its letters', (word, sound, plain) => {
  expect(plainSound(word, sound)).toBe(plain);
});

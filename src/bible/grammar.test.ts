import { expect, test } from 'vitest';
import { grammar } from '#/bible/grammar';

test.each([
  ['HVqp3ms', 'Verb\u00a0· Qal\u00a0· Perfect\u00a0· 3rd person\u00a0· Masculine\u00a0· Singular'],
  [
    'HC/Vqw3ms',
    'Conjunction  +  Verb\u00a0· Qal\u00a0· Sequential imperfect\u00a0· 3rd person\u00a0· Masculine\u00a0· Singular',
  ],
  ['HVqrmsa', 'Verb\u00a0· Qal\u00a0· Participle (active)\u00a0· Masculine\u00a0· Singular'],
  ['HVqc', 'Verb\u00a0· Qal\u00a0· Infinitive construct'],
  ['HR/Ncfsa', 'Preposition  +  Noun\u00a0· Feminine\u00a0· Singular\u00a0· Absolute'],
  ['HRd/Ncmsa', 'Preposition + article  +  Noun\u00a0· Masculine\u00a0· Singular\u00a0· Absolute'],
  ['HNp', 'Proper noun'],
  [
    'HAampa/Sp3fs',
    'Adjective\u00a0· Masculine\u00a0· Plural\u00a0· Absolute  +  Suffix\u00a0· 3rd person\u00a0· Feminine\u00a0· Singular',
  ],
  [
    'AVqp3ms',
    'Aramaic\u00a0· Verb\u00a0· Qal\u00a0· Perfect\u00a0· 3rd person\u00a0· Masculine\u00a0· Singular',
  ],
  ['HTo', 'Object marker'],
  ['HTa', 'Particle'],
  ['HPdxms', 'Pronoun'],
  ['HX/', 'X'],
  ['', ''],
])('Hebrew %s', (code, words) => expect(grammar(code, true)).toBe(words));

test.each([
  ['V-PAI-3S', 'Verb\u00a0· Present\u00a0· Active\u00a0· Indicative\u00a0· 3rd person\u00a0· Singular'],
  [
    'V-2AAP-NSM',
    'Verb\u00a0· Aorist\u00a0· Active\u00a0· Participle\u00a0· Nominative\u00a0· Singular\u00a0· Masculine',
  ],
  ['V-PAN', 'Verb\u00a0· Present\u00a0· Active\u00a0· Infinitive'],
  ['N-NSM', 'Noun\u00a0· Nominative\u00a0· Singular\u00a0· Masculine'],
  ['P-1GS', 'Personal pronoun\u00a0· 1st person\u00a0· Genitive\u00a0· Singular'],
  ['PRT-N', 'Particle\u00a0· Negative'],
  ['CONJ', 'Conjunction'],
  ['A-NUI', 'Numeral'],
  ['N-PRI', 'Noun'],
  ['', ''],
])('Greek %s', (code, words) => expect(grammar(code, false)).toBe(words));

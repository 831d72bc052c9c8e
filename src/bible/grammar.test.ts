import { expect, test } from 'vitest';
import { grammar } from '#/bible/grammar';

test.each([
  ['HVqp3ms', 'Verb · Qal · Perfect · 3rd person · Masculine · Singular'],
  ['HC/Vqw3ms', 'Conjunction  +  Verb · Qal · Sequential imperfect · 3rd person · Masculine · Singular'],
  ['HVqrmsa', 'Verb · Qal · Participle (active) · Masculine · Singular'],
  ['HVqc', 'Verb · Qal · Infinitive construct'],
  ['HR/Ncfsa', 'Preposition  +  Noun · Feminine · Singular · Absolute'],
  ['HRd/Ncmsa', 'Preposition + article  +  Noun · Masculine · Singular · Absolute'],
  ['HNp', 'Proper noun'],
  ['HAampa/Sp3fs', 'Adjective · Masculine · Plural · Absolute  +  Suffix · 3rd person · Feminine · Singular'],
  ['AVqp3ms', 'Aramaic · Verb · Qal · Perfect · 3rd person · Masculine · Singular'],
  ['HTo', 'Object marker'],
  ['HTa', 'Particle'],
  ['HPdxms', 'Pronoun'],
  ['HX/', 'X'],
  ['', ''],
])('Hebrew %s', (code, words) => expect(grammar(code, true)).toBe(words));

test.each([
  ['V-PAI-3S', 'Verb · Present · Active · Indicative · 3rd person · Singular'],
  ['V-2AAP-NSM', 'Verb · Aorist · Active · Participle · Nominative · Singular · Masculine'],
  ['V-PAN', 'Verb · Present · Active · Infinitive'],
  ['N-NSM', 'Noun · Nominative · Singular · Masculine'],
  ['P-1GS', 'Personal pronoun · 1st person · Genitive · Singular'],
  ['PRT-N', 'Particle · Negative'],
  ['CONJ', 'Conjunction'],
  ['A-NUI', 'Numeral'],
  ['N-PRI', 'Noun'],
  ['', ''],
])('Greek %s', (code, words) => expect(grammar(code, false)).toBe(words));

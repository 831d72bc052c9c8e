import { dotted } from '#/core/format';

type Table = Record<string, string>;

/** "m Masculine, f Feminine" as a table. */
const table = (text: string): Table =>
  Object.fromEntries(
    text.split(', ').map((entry) => [entry.split(' ', 1)[0]!, entry.slice(entry.indexOf(' ') + 1)]),
  );

const person = table('1 1st person, 2 2nd person, 3 3rd person');

const hebrew = {
  gender: table('m Masculine, f Feminine, b Both genders, c Common'),
  number: table('s Singular, p Plural, d Dual'),
  state: table('a Absolute, c Construct, d Determined'),
  stem: table(
    'q Qal, N Niphal, p Piel, P Pual, h Hiphil, H Hophal, t Hithpael, o Polel, O Polal, r Hithpolel, m Poel, ' +
      'M Poal, k Palel, K Pulal, Q Qal passive, l Pilpel, L Polpal, f Hithpalpel, D Nithpael, j Pealal, i Pilel, ' +
      'u Hothpaal, c Tiphil, v Hishtaphel, w Nithpalel, y Nithpoel, z Hithpoel',
  ),
  form: table(
    'p Perfect, q Sequential perfect, i Imperfect, w Sequential imperfect, h Cohortative, j Jussive, ' +
      'v Imperative, r Participle (active), s Participle (passive), a Infinitive absolute, c Infinitive construct',
  ),
  noun: table('p Proper noun, g Gentilic noun'),
  particle: table(
    'd Article, o Object marker, n Negative, i Interrogative, j Interjection, m Demonstrative, r Relative',
  ),
  other: table('C Conjunction, D Adverb, P Pronoun'),
};

const greekTables = {
  indeclinable: table(
    'PREP Preposition, CONJ Conjunction, ADV Adverb, PRT Particle, INJ Interjection, COND Conditional, ' +
      'HEB Hebrew word, ARAM Aramaic word',
  ),
  extra: table('N Negative, I Interrogative'),
  speech: table(
    'N Noun, A Adjective, T Article, P Personal pronoun, R Relative pronoun, C Reciprocal pronoun, ' +
      'D Demonstrative pronoun, K Correlative pronoun, I Interrogative pronoun, X Indefinite pronoun, ' +
      'Q Correlative pronoun, F Reflexive pronoun, S Possessive pronoun',
  ),
  case: table('N Nominative, G Genitive, D Dative, A Accusative, V Vocative'),
  number: table('S Singular, P Plural'),
  gender: table('M Masculine, F Feminine, N Neuter'),
  tense: table('P Present, I Imperfect, F Future, A Aorist, R Perfect, L Pluperfect'),
  voice: table('A Active, M Middle, P Passive, E Middle/Passive, D Middle, O Passive, N Middle/Passive'),
  mood: table('I Indicative, S Subjunctive, O Optative, M Imperative, N Infinitive, P Participle'),
};

/** Names the letters of a code by one table each; what a table doesn't hold is left out. */
const named = (letters: string, ...tables: Table[]): (string | undefined)[] =>
  tables.map((names, i) => names[letters.charAt(i)]);

/** One part of a Hebrew word: letters joined to it, such as "and" or "the", are parts of their own. */
export function hebPart(part: string): string {
  const { gender, number, state, stem, form, noun, particle, other } = hebrew;
  switch (part.charAt(0)) {
    case 'V': {
      const who = person[part.charAt(3)];
      return dotted(
        'Verb',
        ...named(part.slice(1), stem, form),
        who,
        ...named(part.slice(who ? 4 : 3), gender, number),
      );
    }
    case 'N':
      return dotted(noun[part.charAt(1)] ?? 'Noun', ...named(part.slice(2), gender, number, state));
    case 'A':
      return dotted('Adjective', ...named(part.slice(2), gender, number, state));
    case 'S':
      return dotted('Suffix', ...named(part.slice(2), person, gender, number));
    case 'T':
      return particle[part.charAt(1)] ?? 'Particle';
    case 'R':
      return part.charAt(1) === 'd' ? 'Preposition + article' : 'Preposition';
    default:
      return other[part.charAt(0)] ?? part;
  }
}

export function greek(code: string): string {
  const [first = '', ...rest] = code.split('-');
  const { indeclinable, extra, speech, tense, voice, mood } = greekTables;
  const declined = [greekTables.case, greekTables.number, greekTables.gender];
  if (first === 'V') {
    const [form = '', who = ''] = rest;
    const ending = person[who.charAt(0)] ? named(who, person, greekTables.number) : named(who, ...declined);
    // A leading 2 only tells older forms of the same tense apart.
    return dotted('Verb', ...named(form.replace(/^2/, ''), tense, voice, mood), ...ending);
  }
  // "Two" or "twelve", which never change.
  if (rest[0] === 'NUI') return 'Numeral';
  const word = indeclinable[first];
  if (word) return dotted(word, ...rest.map((piece) => extra[piece]));
  const form = rest.join('');
  const who = person[form.charAt(0)];
  return dotted(speech[first.charAt(0)] ?? first, who, ...named(form.slice(who ? 1 : 0), ...declined));
}

/** A grammar code of the word data in words. */
export function grammar(code: string, isHebrew: boolean): string {
  if (!code) return '';
  if (!isHebrew) return greek(code);
  const parts = code.slice(1).split('/').map(hebPart).filter(Boolean);
  return (code.startsWith('A') ? 'Aramaic\u00a0· ' : '') + parts.join('  +  ');
}

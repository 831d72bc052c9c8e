import type { Strongs } from './dictionary.ts';

export type Entry = [form: string, sound: string, meaning: string, definition: string];
export type Lexicon = Record<string, Entry>;
/** What the Greek texts themselves say about a word of the dictionary. */
export type GreekForms = Map<string, { form: string; meaning: string }>;

/** "H0430G" is the first of several words that share number 430: "H430g". */
export function idOf(number: string): string {
  const [, language, digits, letter = ''] = /^([HG])0*(\d+)([A-Za-z]?)/.exec(number) ?? [];
  return language ? `${language}${digits}${letter.toLowerCase()}` : '';
}

export const withoutLetter = (id: string): string => id.replace(/[a-z]$/, '');

const firstWord = (used: string): string => used.split(/[,;]/)[0]!;

/** Rows of the word list: number, own number, relation, form, sound, part of speech, meaning. */
export function hebrewLexicon(table: string, dictionary: Map<string, Strongs>): Lexicon {
  const lexicon: Lexicon = {};
  for (const row of table.split(/\r?\n/)) {
    const [number = '', own = '', , form = '', sound = '', , meaning] = row.split('\t');
    if (!meaning || !/^H\d{4}[A-Za-z]?$/.test(number)) continue;
    const id = idOf(own);
    if (!id || lexicon[id]) continue;
    const definition = dictionary.get(withoutLetter(id))?.definition ?? '';
    lexicon[id] = [form.trim(), sound.trim().replaceAll('.', ''), meaning.trim(), definition];
  }
  for (const id of Object.keys(lexicon)) lexicon[withoutLetter(id)] ??= lexicon[id]!;
  for (const [id, { form, sound, used, definition }] of dictionary) {
    if (id.startsWith('H')) lexicon[id] ??= [form, sound, firstWord(used), definition];
  }
  return lexicon;
}

export function greekLexicon(forms: GreekForms, dictionary: Map<string, Strongs>): Lexicon {
  const ids = [...forms.keys(), ...dictionary.keys()].filter((id) => id.startsWith('G'));
  return Object.fromEntries(
    ids.map((id) => {
      const known = dictionary.get(withoutLetter(id));
      const { form = known?.form ?? '', meaning = '' } = forms.get(id) ?? {};
      return [
        id,
        [form, known?.sound ?? '', meaning || firstWord(known?.used ?? ''), known?.definition ?? ''],
      ];
    }),
  );
}

/** One file for each hundred numbers. The app asks for all of these, so none is missing. */
export function shardsOf(lexicon: Lexicon): Record<string, Lexicon> {
  const shards: Record<string, Lexicon> = {};
  for (let i = 0; i <= 90; i++) shards[`H${i}`] = {};
  for (let i = 0; i <= 60; i++) shards[`G${i}`] = {};
  for (const [id, entry] of Object.entries(lexicon)) {
    const name = id[0]! + Math.floor(Number.parseInt(id.slice(1), 10) / 100);
    shards[name] ??= {};
    shards[name][id] = entry;
  }
  return shards;
}

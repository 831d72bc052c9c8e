/** The words of the Hebrew and Greek Bible, each with its meaning and grammar. */
import { CODES, FIRST_GREEK, type Sizes } from './canon.ts';
import { type GreekForms, idOf, type Lexicon, withoutLetter } from './lexicon.ts';

type Word = [
  text: string,
  sound: string,
  translation: string,
  id: string,
  grammar: string,
  form?: string,
  meaning?: string,
];
export interface ChapterWords {
  t: 'he' | 'gr';
  v: Record<string, Word[]>;
}
export type WordBooks = ChapterWords[][];

export const emptyBooks = (sizes: Sizes): WordBooks =>
  sizes.map((chapters, book) => chapters.map(() => ({ t: book < FIRST_GREEK ? 'he' : 'gr', v: {} })));

/**
 * "Rev.12.18[13.1]{…}(…)#02=NKO": the place as English Bibles count, the KJV's own count in square brackets, counts
 * of others in other brackets, and the witnesses that have the word.
 */
const PLACE =
  /^(\w+)\.(\d+)\.(\d+)(?:\{[^}]*\}|\([^)]*\))*(?:\[(\d+)\.(\d+)\])?(?:\{[^}]*\}|\([^)]*\))*#\d+=(\S+)/;

function* rowsOf(table: string) {
  for (const row of table.split(/\r?\n/)) {
    const found = PLACE.exec(row);
    const book = CODES.indexOf(found?.[1] ?? '');
    if (!found || book < 0) continue;
    const [, , chapter, verse, kjvChapter = chapter, kjvVerse = verse, witnesses = ''] = found;
    yield {
      book,
      chapter: Number(kjvChapter),
      verse: kjvVerse!,
      witnesses,
      fields: row.split('\t').slice(1),
    };
  }
}

function put(
  books: WordBooks,
  { book, chapter, verse }: { book: number; chapter: number; verse: string },
  word: Word,
) {
  const { v } = books[book]![chapter - 1]!;
  v[verse] ??= [];
  v[verse].push(word);
}

/** "H9003/{H7225G}\H9016": a word between its prefixes, endings and stops, which have numbers from 9000 on. */
function hebrewId(numbers: string): string {
  const parts = numbers.replace(/[{}]/g, '').split(/[/\\]/);
  return idOf(parts.filter((part) => /^H(?!90)/.test(part)).at(-1) ?? parts[0]!);
}

export function addHebrew(books: WordBooks, table: string, lexicon: Lexicon): void {
  for (const { fields, witnesses, ...place } of rowsOf(table)) {
    // Titles of psalms, and words that only the Greek translation has.
    if (place.verse === '0' || witnesses.startsWith('X')) continue;
    const [text = '', sound = '', translation = '', numbers = '', grammar = ''] = fields;
    const id = hebrewId(numbers);
    // Some places have a word that is only read aloud, and none that is written.
    if (!id) continue;
    const entry = lexicon[id] ?? lexicon[withoutLetter(id)];
    put(books, place, [
      text.replace(/\\[\s\\־׀׃׆פסנ]*$/, '').replace(/[/\\]/g, ''),
      sound.replace(/[\s./\\-]+/g, '').toLowerCase(),
      translation.replaceAll('/', '').replace(/\s+/g, ' ').trim(),
      id,
      // A conjunction is written small in some rows.
      grammar.replace(/(^[HA]|\/)c(?=\/|$)/g, '$1C'),
      ...((entry ? [entry[0], entry[2]] : []) as [string?, string?]),
    ]);
  }
}

export function addGreek(books: WordBooks, table: string, forms: GreekForms): void {
  for (const { fields, witnesses, ...place } of rowsOf(table)) {
    // "K" is the text that the translators of the KJV had before them.
    if (!/k/i.test(witnesses)) continue;
    const [word = '', translation = '', tag = '', dictionary = ''] = fields;
    const [, text, sound] = /^(.*?)\s*\(([^)]*)\)\s*$/.exec(word) ?? ['', word, ''];
    const [number = '', grammar = ''] = tag.split('=');
    const cut = dictionary.includes('=') ? dictionary.indexOf('=') : dictionary.length;
    const form = dictionary.slice(0, cut).trim();
    const meaning = dictionary.slice(cut + 1).trim();
    const id = idOf(number);
    if (id && !forms.has(id)) forms.set(id, { form: form.split(',')[0]!, meaning });
    put(books, place, [
      text!.replaceAll('¶', '').trim(),
      sound!.replace(/[.,;·]$/, ''),
      translation.trim(),
      id,
      grammar.replace(/ \+ .*/, '').trim(),
      form,
      meaning,
    ]);
  }
}

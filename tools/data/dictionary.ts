import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

/** An entry of Strong's dictionaries. */
export interface Strongs {
  form: string;
  sound: string;
  /** The words that the KJV has for it. */
  used: string;
  definition: string;
}

const read = createRequire(import.meta.url);
const xml = (path: string) => readFileSync(read.resolve(`strongs/${path}`), 'utf8');

const SIGNS: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"' };
const plain = (text: string): string =>
  text
    .replace(/<[^>]+>/g, '')
    .replace(/&(lt|gt|amp|quot);/g, (_, name: string) => SIGNS[name]!)
    .replace(/\s+/g, ' ')
    .trim();

const attribute = (entry: string, tag: string, name: string): string =>
  new RegExp(`<${tag} [^>]*?\\b${name}="([^"]*)"`).exec(entry)?.[1] ?? '';
const inside = (entry: string, start: string, tag: string): string =>
  new RegExp(`<${start}>(.*?)</${tag}>`, 's').exec(entry)?.[1] ?? '';

function definitionOf(origin: string, meaning: string, used: string): string {
  const paragraphs = [[origin, meaning].filter(Boolean).join(' '), used && `King James Version: ${used}`];
  return paragraphs.filter(Boolean).join('\n\n');
}

function hebrewEntry(entry: string): [id: string, Strongs] {
  const note = (type: string) =>
    plain(
      inside(entry, `note type="${type}"`, 'note')
        .replace(/<w [^>]*?lemma="([^"]*)"[^>]*?\/>/g, '$1')
        .replace(/<w [^>]*?src="(\d+)"[^>]*?\/>/g, 'H$1'),
    );
  const used = note('translation');
  return [
    attribute(entry, 'w', 'ID'),
    {
      form: attribute(entry, 'w', 'lemma'),
      sound: attribute(entry, 'w', 'xlit'),
      used,
      definition: definitionOf(note('exegesis'), note('explanation'), used),
    },
  ];
}

function greekEntry(entry: string): [id: string, Strongs] {
  const note = (tag: string) =>
    plain(
      inside(entry, tag, tag)
        .replace(/<strongsref language="(\w)\w*" strongs="0*(\d+)"\/>/g, '$1$2')
        .replace(/<greek [^>]*unicode="([^"]*)"[^>]*\/>/g, '$1'),
    ).replace(/^[:\-—\s]+/, '');
  const used = note('kjv_def');
  return [
    `G${Number.parseInt(entry, 10)}`,
    {
      form: attribute(entry, 'greek', 'unicode'),
      sound: attribute(entry, 'greek', 'translit'),
      used,
      definition: definitionOf(note('strongs_derivation'), note('strongs_def'), used),
    },
  ];
}

/** The entries of Strong's dictionaries by their ids: "H430", "G2316". */
export function strongsDictionary(): Map<string, Strongs> {
  const [, ...hebrew] = xml('hebrew/StrongHebrewG.xml').split('<div type="entry"');
  const [, ...greek] = xml('greek/StrongsGreekDictionaryXML_1.4/strongsgreek.xml').split('<entry strongs="');
  return new Map([...hebrew.map(hebrewEntry), ...greek.map(greekEntry)]);
}

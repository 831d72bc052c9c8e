/** Lays a data pack out where the app and its backend read it: books for the app's package, files for the bucket. */
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gunzipSync } from 'node:zlib';
import { ATTRIBUTION } from './attribution.ts';
import { plainForm, plainGloss, plainSound } from './gloss.ts';
import { kjv } from './kjv.ts';
import type { Lexicon } from './lexicon.ts';
import type { ChapterLinks } from './links.ts';
import { mended } from './slips.ts';
import type { WordBooks } from './words.ts';

const ROOT = fileURLToPath(new URL('../..', import.meta.url));
const BOOKS = join(ROOT, 'src/bible/data');
const BUCKET = join(ROOT, '.local/buckets/bibles');
const BESIDE = resolve(ROOT, process.env.DATA_PACK || '../shared/data');
/** The pack that this machine makes for itself. */
export const OWN_PACK = join(ROOT, '.local/data-pack');

const CODES = ['KJV', 'BSB', 'NHEB', 'ASV', 'BBE', 'YLT'];
const STUDY = ['interlinear', 'lexicon', 'xref'];
/** Raise it when the files come out differently from the same pack. */
const FORM = 6;

const fileOf = (pack: string, name: string) => join(pack, `${name}.json.gz`);
const isIn = (pack: string, name: string) => existsSync(fileOf(pack, name));

export const isWhole = (pack: string): boolean =>
  [...CODES.map((code) => `bible-${code}`), ...STUDY].every((name) => isIn(pack, name));

/** A pack that lies beside the repository saves the downloads. */
export const packFolder = (): string => (isWhole(BESIDE) ? BESIDE : OWN_PACK);

function write(file: string, text: string): void {
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, text);
}

/** The bundler finds an asset only by a path written out; a version's assets are registered on its first use. */
const assetTable = (versions: string[]): string => {
  const lines = versions.map((code) => {
    const books = Array.from({ length: 66 }, (_, book) => `require('./${code}/${book}.bible')`);
    return `  ${code}: () => [\n    ${books.join(',\n    ')},\n  ],\n`;
  });
  return `export const shipped = {\n${lines.join('')}};\n`;
};

/** Fills a new folder and then puts it in the place of the old one, unless that has come from the same files. */
function layFolder(folder: string, stamp: string, fill: (folder: string) => void): void {
  const kept = join(folder, '.stamp');
  if (existsSync(kept) && readFileSync(kept, 'utf8') === stamp) return;
  const fresh = `${folder}-${process.pid}`;
  try {
    fill(fresh);
    write(join(fresh, '.stamp'), stamp);
    rmSync(folder, { recursive: true, force: true });
    renameSync(fresh, folder);
  } finally {
    rmSync(fresh, { recursive: true, force: true });
  }
}

function writeChapters<Chapter>(folder: string, books: Chapter[][]): void {
  for (const [i, book] of books.entries()) {
    for (const [j, chapter] of book.entries())
      write(join(folder, `${i}/${j + 1}.json`), JSON.stringify(chapter));
  }
}

/** The words as readers see them, without the working marks of the source. */
function tidyWords(books: WordBooks): WordBooks {
  for (const word of books.flat().flatMap(({ v }) => Object.values(v).flat())) {
    word[1] = plainSound(word[0], word[1]);
    word[2] = plainGloss(word[2]);
    if (word[5]) word[5] = plainForm(word[5]);
    if (word[6]) word[6] = plainGloss(word[6]);
  }
  return books;
}

function writeLexicon(folder: string, shards: Record<string, Lexicon>): void {
  for (const [shard, lexicon] of Object.entries(shards)) {
    const entries = Object.entries(lexicon).map(([id, [form, sound, meaning, definition]]) => [
      id,
      [plainForm(form), sound, plainGloss(meaning), definition],
    ]);
    write(join(folder, `${shard}.json`), JSON.stringify(Object.fromEntries(entries)));
  }
}

/** Lays out whatever the pack holds already. The KJV is always there: it comes with the packages. */
export function layOut(pack = packFolder()): void {
  const read = <Value>(name: string): Value =>
    JSON.parse(gunzipSync(readFileSync(fileOf(pack, name))).toString());
  const stampOf = (names: string[]) =>
    [FORM, ...names.map((name) => `${name} ${statSync(fileOf(pack, name)).size}`)].join(' ');

  const versions = CODES.filter((code) => isIn(pack, `bible-${code}`));
  layFolder(BOOKS, stampOf(versions.map((code) => `bible-${code}`)), (folder) => {
    const all = new Map([['KJV', kjv()]]);
    for (const code of versions) all.set(code, mended(code, read(`bible-${code}`)));
    for (const [code, books] of all) {
      for (const [i, book] of books.entries()) write(join(folder, code, `${i}.bible`), JSON.stringify(book));
    }
    write(join(folder, 'index.js'), assetTable([...all.keys()]));
  });

  if (isIn(pack, 'xref')) {
    layFolder(join(BUCKET, 'xref2'), stampOf(['xref']), (folder) =>
      writeChapters(folder, read<ChapterLinks[][]>('xref')),
    );
  }
  if (isIn(pack, 'interlinear') && isIn(pack, 'lexicon')) {
    layFolder(join(BUCKET, 'il'), stampOf(['interlinear', 'lexicon']), (folder) => {
      writeChapters(folder, tidyWords(read<WordBooks>('interlinear')));
      writeLexicon(join(folder, 'lex'), read<Record<string, Lexicon>>('lexicon'));
    });
  }
  write(join(BUCKET, 'ATTRIBUTION.md'), ATTRIBUTION);
}

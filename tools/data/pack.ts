/** Makes the data pack from public sources: one packed file for each version, the cross references and the words. */
import { existsSync, mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { type BookText, type Sizes, sizesOf } from './canon.ts';
import { strongsDictionary } from './dictionary.ts';
import { downloads } from './download.ts';
import { kjv } from './kjv.ts';
import { type GreekForms, greekLexicon, hebrewLexicon, shardsOf } from './lexicon.ts';
import { fromLinkTable } from './links.ts';
import { fromModule, fromNheb } from './module.ts';
import { SOURCES, type Sources } from './sources.ts';
import { fromUsfm } from './usfm.ts';
import { addGreek, addHebrew, emptyBooks } from './words.ts';

/** Verses that only later Greek manuscripts have, and that a version may leave out. */
const LEFT_OUT = 16;

/** A source that was read wrongly leaves holes, and then no data is better. */
function checkVerses(sizes: Sizes, has: (book: number, chapter: number, verse: number) => boolean, most = 0) {
  let missing = 0;
  for (const [book, chapters] of sizes.entries()) {
    for (const [chapter, verses] of chapters.entries()) {
      for (let verse = 1; verse <= verses; verse++) if (!has(book, chapter, verse)) missing++;
    }
  }
  if (missing > most) throw new Error(`${missing} verses are missing`);
}

async function words(sizes: Sizes, source: (name: keyof Sources) => Promise<Buffer>) {
  const dictionary = strongsDictionary();
  const hebrew = hebrewLexicon((await source('lexicon')).toString(), dictionary);
  const books = emptyBooks(sizes);
  const forms: GreekForms = new Map();
  for (const part of ['greek1', 'greek2'] as const) addGreek(books, (await source(part)).toString(), forms);
  for (const part of ['hebrew1', 'hebrew2', 'hebrew3', 'hebrew4'] as const)
    addHebrew(books, (await source(part)).toString(), hebrew);
  checkVerses(sizes, (book, chapter, verse) => Boolean(books[book]?.[chapter]?.v[verse]));
  return { books, lexicon: shardsOf({ ...hebrew, ...greekLexicon(forms, dictionary) }) };
}

interface Options {
  /** Makes only the parts that are quick to have: all but the words. */
  quick?: boolean;
  sources?: Sources;
  say?: (line: string) => void;
  /** Milliseconds between two tries of a download. */
  pause?: number;
}

/** Makes what the folder doesn't hold yet. A part that fails doesn't keep the others; the failures are the answer. */
export async function makePack(folder: string, options: Options = {}): Promise<string[]> {
  const { quick = false, sources = SOURCES, say = console.log, pause = 3000 } = options;
  const kept = join(folder, 'sources');
  const download = downloads(kept, say, pause);
  const source = (name: keyof Sources) => download(sources[name]);
  const first = kjv();
  const sizes = sizesOf(first);
  const failures: string[] = [];

  const has = (name: string) => existsSync(join(folder, `${name}.json.gz`));
  const write = (name: string, value: unknown) => {
    const file = join(folder, `${name}.json.gz`);
    writeFileSync(`${file}.part`, gzipSync(JSON.stringify(value)));
    renameSync(`${file}.part`, file);
  };
  const make = async (name: string, run: () => Promise<void>) => {
    try {
      if (!has(name)) await run();
    } catch (error) {
      failures.push((error as Error).message);
    }
  };
  const version = (code: string, read: () => Promise<BookText[]>) =>
    make(`bible-${code}`, async () => {
      const books = await read();
      checkVerses(sizes, (book, chapter, verse) => Boolean(books[book]?.[chapter]?.[verse - 1]), LEFT_OUT);
      write(`bible-${code}`, books);
    });

  mkdirSync(folder, { recursive: true });
  await version('KJV', async () => first);
  await version('NHEB', async () => fromNheb(await source('NHEB'), sizes));
  for (const code of ['ASV', 'BBE', 'YLT'] as const)
    await version(code, async () => fromModule(await source(code), sizes));
  await version('BSB', async () => fromUsfm((await source('BSB')).toString(), sizes));
  await make('xref', async () => write('xref', fromLinkTable(await source('links'), sizes)));
  if (quick) return failures;

  await make('interlinear', async () => {
    const { books, lexicon } = await words(sizes, source);
    write('lexicon', lexicon);
    write('interlinear', books);
  });
  if (failures.length === 0) rmSync(kept, { recursive: true, force: true });
  return failures;
}

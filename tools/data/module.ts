/** Versions that come as modules of a Bible reader: packed blocks of marked-up verses with two tables of places. */
import { inflateSync } from 'node:zlib';
import { type BookText, CODES, FIRST_GREEK, type Sizes, tidy } from './canon.ts';
import { unzip } from './unzip.ts';

const BLOCK = 12;
const VERSE = 10;

/** Everything of one testament in order; headings of the testament, of books and chapters have rows of their own. */
function* rowsOf(files: Map<string, Buffer>, testament: string): Generator<string, void> {
  const part = (ending: string) => [...files].find(([name]) => name.endsWith(`${testament}.${ending}`))![1];
  const [blocks, verses, texts] = [part('bzs'), part('bzv'), part('bzz')];
  const unpacked = Array.from({ length: blocks.length / BLOCK }, (_, i) => {
    const start = blocks.readUInt32LE(i * BLOCK);
    return inflateSync(texts.subarray(start, start + blocks.readUInt32LE(i * BLOCK + 4)));
  });
  for (let at = 0; at < verses.length; at += VERSE) {
    const start = verses.readUInt32LE(at + 4);
    const block = unpacked[verses.readUInt32LE(at)];
    yield block?.toString('utf8', start, start + verses.readUInt16LE(at + 8)) ?? '';
  }
}

function testamentOf(files: Map<string, Buffer>, testament: string, sizes: Sizes): BookText[] {
  const rows = rowsOf(files, testament);
  const next = () => rows.next().value ?? '';
  const skipHeading = next;
  skipHeading();
  skipHeading();
  return sizes.map((chapters) => {
    skipHeading();
    return chapters.map((length) => {
      skipHeading();
      return Array.from({ length }, () => plain(next()));
    });
  });
}

const plain = (verse: string): string =>
  tidy(
    verse
      .replace(/<(note|title)\b.*?<\/\1>/gs, '')
      .replace(/<divineName>(.*?)<\/divineName>/g, (_, name: string) => name.toUpperCase())
      // Who speaks in the Song, and the first letter of an acrostic, stand among the words.
      .replace(/(<l [^>]*>)(?:Lover|Beloved|Friends)(?=<)/g, '$1')
      .replace(/\bALEPH\b/g, '')
      // An italic word's mark may have the blank on its wrong side.
      .replace(/(?<=\S)<FI> /g, '')
      .replace(/<Fi> (?=-\w)/g, '')
      // These words are parted by marks alone, without a blank.
      .replace(/(?<=[\w’])(?:<[^>]*>)+(?=\w)/g, ' ')
      .replace(/<[^>]*>/g, '')
      .replace(/[[\]]/g, '')
      .replace(/\s*--\s*/g, ' — ')
      .replace(/`/g, "'")
      .replace(/\*{3}/g, '…'),
  );

export function fromModule(zip: Buffer, sizes: Sizes): BookText[] {
  const files = unzip(zip);
  return [
    ...testamentOf(files, 'ot', sizes.slice(0, FIRST_GREEK)),
    ...testamentOf(files, 'nt', sizes.slice(FIRST_GREEK)),
  ];
}

/** These chapters of the NHEB end with a verse more, which the KJV counts to the one before. */
const LONGER = [
  { book: CODES.indexOf('3Jn'), chapter: 0 },
  { book: CODES.indexOf('Rev'), chapter: 11 },
];

export function fromNheb(zip: Buffer, sizes: Sizes): BookText[] {
  const own = structuredClone(sizes);
  for (const { book, chapter } of LONGER) own[book]![chapter]! += 1;
  const books = fromModule(zip, own);
  for (const { book, chapter } of LONGER) {
    const verses = books[book]![chapter]!;
    verses.push(tidy(verses.splice(-2).join(' ')));
  }
  return books;
}

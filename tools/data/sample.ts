/**
 * Stand-ins for the public sources, in the same formats, so that everything can be made and tested without the
 * internet. The texts are those of the KJV with the version's name behind each verse.
 */
import { createHash } from 'node:crypto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { crc32, deflateSync } from 'node:zlib';
import { type BookText, CODES, FIRST_GREEK, LONG_CODES } from './canon.ts';
import { kjv } from './kjv.ts';
import { SOURCES, type SourceName, type Sources } from './sources.ts';

const numbers = (size: 2 | 4, ...values: number[]): Buffer => {
  const bytes = Buffer.alloc(values.length * size);
  for (const [i, value] of values.entries()) bytes.writeUIntLE(value, i * size, size);
  return bytes;
};

/** An archive of files that are stored as they are. */
function zipOf(files: Record<string, string | Buffer>): Buffer {
  const parts: Buffer[] = [];
  const list: Buffer[] = [];
  let at = 0;
  for (const [name, content] of Object.entries(files)) {
    const [title, data] = [Buffer.from(name), Buffer.from(content)];
    const about = Buffer.concat([
      numbers(2, 0, 0, 0, 0),
      numbers(4, crc32(data), data.length, data.length),
      numbers(2, title.length, 0),
    ]);
    const file = Buffer.concat([Buffer.from('PK\x03\x04\x14\x00'), about, title, data]);
    list.push(
      Buffer.from('PK\x01\x02\x14\x00\x14\x00'),
      about,
      numbers(2, 0, 0, 0),
      numbers(4, 0, at),
      title,
    );
    parts.push(file);
    at += file.length;
  }
  const names = Buffer.concat(list);
  const count = parts.length;
  const end = [numbers(2, 0, 0, count, count), numbers(4, names.length, at), numbers(2, 0)];
  return Buffer.concat([...parts, names, Buffer.from('PK\x05\x06'), ...end]);
}

/** A reader's module: a block for each book, and empty rows where headings would stand. */
function moduleOf(books: BookText[]): Buffer {
  const testament = (part: BookText[]) => {
    const [blocks, verses, texts]: Buffer[][] = [[], [numbers(2, ...Array(10).fill(0))], []];
    let at = 0;
    for (const [i, book] of part.entries()) {
      const rows = ['', ...book.flatMap((chapter) => ['', ...chapter])].map((row) => Buffer.from(row));
      let start = 0;
      for (const row of rows) {
        verses!.push(numbers(4, i, start), numbers(2, row.length));
        start += row.length;
      }
      const packed = deflateSync(Buffer.concat(rows), { level: 1 });
      blocks!.push(numbers(4, at, packed.length, start));
      texts!.push(packed);
      at += packed.length;
    }
    return { bzs: Buffer.concat(blocks!), bzv: Buffer.concat(verses!), bzz: Buffer.concat(texts!) };
  };
  const files = Object.entries({
    ot: testament(books.slice(0, FIRST_GREEK)),
    nt: testament(books.slice(FIRST_GREEK)),
  }).flatMap(([name, parts]) =>
    Object.entries(parts).map(([ending, data]) => [`modules/${name}.${ending}`, data]),
  );
  return zipOf(Object.fromEntries(files));
}

const usfmOf = (book: string[][], code: string): string =>
  [
    `\\id ${code.toUpperCase()}`,
    ...book.flatMap((chapter, i) => [
      `\\c ${i + 1}`,
      '\\s1 A heading',
      ...chapter.map((verse, j) => `\\p \\v ${j + 1} ${verse}\\f + \\ft A note\\f*`),
    ]),
    '',
  ].join('\n');

/** One word for every verse: "praise" in Hebrew, "word" in Greek. */
const wordsOf = (books: BookText[], from: string, to: string): string =>
  books
    .flatMap((book, i) => {
      const isWanted = i >= CODES.indexOf(from) && i <= CODES.indexOf(to);
      const word =
        i < FIRST_GREEK
          ? 'L\tהַֽלְל֣וּ\tha.le.Lu\t<obj.> praise\t{H1984B}\tHVpv2mp'
          : 'NKO\tλόγος (logos)\tword\tG3056=N-NSM\tλόγος=word';
      const rows = book.flatMap((chapter, j) =>
        chapter.map((_, k) => `${CODES[i]}.${j + 1}.${k + 1}#01=${word}`),
      );
      return isWanted ? rows : [];
    })
    .join('\n');

function linkTable(books: BookText[]): Buffer {
  const rows = books.flatMap((book, i) =>
    book.map((_, j) => `${LONG_CODES[i]}.${j + 1}.1\tJohn.3.16-John.3.17\t3`),
  );
  const table = ['From Verse\tTo Verse\tVotes', ...rows, 'Ps.117.1\tRom.15.11\t50'].join('\r\n');
  return zipOf({ 'cross_references.txt': table });
}

/** A verse that the KJV doesn't count, in the two chapters where the NHEB has one. */
function withOwnVerses(books: BookText[]): BookText[] {
  const own = structuredClone(books);
  own[CODES.indexOf('3Jn')]![0]!.push('A verse more.');
  own[CODES.indexOf('Rev')]![11]!.push('A verse more.');
  return own;
}

function sampleFiles(): Record<SourceName, Buffer[]> {
  const first = kjv();
  const as = (code: string): BookText[] =>
    first.map((book) => book.map((chapter) => chapter.map((verse) => `${verse} (${code})`)));
  const words = (from: string, to: string) => [Buffer.from(wordsOf(first, from, to))];
  return {
    NHEB: [moduleOf(withOwnVerses(as('NHEB')))],
    ASV: [moduleOf(as('ASV'))],
    BBE: [moduleOf(as('BBE'))],
    YLT: [moduleOf(as('YLT'))],
    BSB: as('BSB').map((book, i) => Buffer.from(usfmOf(book, CODES[i]!))),
    links: [linkTable(first)],
    lexicon: [Buffer.from('H1984B\tH1984B =\tH1984B\tהָלַל\tha.lal\tH:V\tto praise\t')],
    greek1: words('Mat', 'Jhn'),
    greek2: words('Act', 'Rev'),
    hebrew1: words('Gen', 'Deu'),
    hebrew2: words('Jos', 'Est'),
    hebrew3: words('Job', 'Sng'),
    hebrew4: words('Isa', 'Mal'),
  };
}

export interface SampleServer {
  /** The value for the setting `DATA_MIRROR`. */
  url: string;
  sources: Sources;
  /** Paths in the order in which they were asked for. */
  asked: string[];
  /** Changes what a path answers with; null for a failure. */
  answers: Map<string, Buffer | null>;
  close(): Promise<void>;
}

/** Serves the samples at the paths where a mirror has the real files. */
export async function serveSample(): Promise<SampleServer> {
  const answers: SampleServer['answers'] = new Map();
  const asked: string[] = [];
  const sources = Object.fromEntries(
    Object.entries(sampleFiles()).map(([name, files]) => {
      const { title, from } = SOURCES[name as SourceName];
      for (const [i, file] of files.entries()) answers.set(new URL(from[i]!).pathname, file);
      const all = Buffer.concat(files);
      const sha256 = createHash('sha256').update(all).digest('hex');
      return [name, { title, from, bytes: all.length, sha256 }];
    }),
  ) as Sources;

  const server = createServer((request, response) => {
    // The first part is the name of the host that the mirror stands for.
    const path = request.url!.replace(/^\/[^/]+/, '');
    asked.push(path);
    const file = answers.get(path);
    response.writeHead(file ? 200 : 503).end(file ?? '');
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    sources,
    asked,
    answers,
    close: () => new Promise((resolve) => server.close(() => resolve())),
  };
}

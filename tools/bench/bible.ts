/**
 * How the Bible's text keeps its promises of speed. Each measurement prints what was measured against the plainest
 * way to do the same, and answers whether the promise holds.
 */
import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { type BookText, createLibrary } from '#/bible/library';
import { createSearch } from '#/bible/search';
import { BOOKS } from '#/core/books';
import { splitRefs } from '#/core/scripture';

const fileOf = (code: string, book: number) =>
  fileURLToPath(new URL(`../../src/bible/data/${code}/${book}.bible`, import.meta.url));

const newLibrary = () =>
  createLibrary({
    shipped: (code, book) => readFile(fileOf(code, book), 'utf8'),
    files: {
      exists: () => false,
      readText: async () => null,
      readTextSync: () => null,
      writeText: async () => {},
      remove: async () => {},
    },
    kv: { getJson: async () => null, setJson: async () => {} },
    ask: async () => ({ error: 'No server here.' }),
    now: Date.now,
  });

async function middle(times: number, run: (turn: number) => unknown): Promise<number> {
  const taken: number[] = [];
  for (let i = 0; i < times; i++) {
    const start = performance.now();
    await run(i);
    taken.push(performance.now() - start);
  }
  return taken.sort((a, b) => a - b)[times >> 1]!;
}

function tell(what: string, ours: number, plain: number, most: number): boolean {
  const ratio = ours / plain;
  const holds = ratio <= most;
  const times = `${ours.toFixed(2)} ms against ${plain.toFixed(2)} ms`;
  console.log(`${what}: ${ratio.toFixed(2)}× (${times}; at most ${most}×)${holds ? '' : '  TOO SLOW'}`);
  return holds;
}

/** The first opening of a book, against reading and parsing its file. */
export async function firstOpen(): Promise<boolean> {
  const plain = () => middle(66, async (book) => JSON.parse(await readFile(fileOf('KJV', book), 'utf8')));
  const ours = () => {
    const library = newLibrary();
    return middle(66, (book) => library.loadBookAsync('KJV', book));
  };
  // Taken in turns, so that other work on the machine slows both alike; the first turn only warms up.
  const times: [number, number][] = [];
  for (let i = 0; i < 8; i++) times.push([await ours(), await plain()]);
  const [best, plainBest] = [0, 1].map((side) => Math.min(...times.slice(1).map((pair) => pair[side]!)));
  return tell('First opening of a book', best!, plainBest!, 2);
}

/** A step to the next chapter of a book in memory, against the 50 ms that a reader may wait. */
export async function nextChapter(): Promise<boolean> {
  const library = newLibrary();
  await library.loadBookAsync('KJV', 18);
  const ours = await middle(149, (chapter) => {
    if (!library.isReady('KJV', 18, chapter + 1) || !library.loadBook('KJV', 18)[chapter + 1]) {
      throw new Error('The chapter is not there');
    }
  });
  return tell('Next chapter', ours, 50, 1);
}

/** Searches of the whole Bible, each for another word, against one plain pass over its verses. */
export async function wordSearch(): Promise<boolean> {
  const library = newLibrary();
  const books: BookText[] = await Promise.all(BOOKS.map((_, book) => library.loadBookAsync('KJV', book)));
  const words = [
    'mercy seat',
    'shibboleth',
    'nebuchadnezzar',
    'no such words',
    'lovingkindness',
    'melchisedec',
    'selah.',
  ];
  const plain = await middle(words.length, (i) => {
    let found = 0;
    for (const book of books) {
      for (const chapter of book) {
        for (const verse of chapter!) if (verse.toLowerCase().includes(words[i]!)) found++;
      }
    }
    return found;
  });

  let longest = 0;
  const search = (word: string) =>
    new Promise<number>((done) => {
      let start = 0;
      let last = 0;
      const beat = setInterval(() => {
        const now = performance.now();
        if (last) longest = Math.max(longest, now - last);
        last = now;
      }, 1);
      const load = (code: string, book: number) => {
        // The pause in typing before a search is not counted.
        start ||= performance.now();
        return library.loadBookAsync(code, book);
      };
      createSearch(load, ({ busy }) => {
        if (busy) return;
        clearInterval(beat);
        done(performance.now() - start);
      }).look(word, 'all', 'KJV', 0);
    });
  const first = await search(words[0]!);
  const later: number[] = [];
  for (const word of words.slice(1)) later.push(await search(word));
  later.sort((a, b) => a - b);
  return [
    tell('First word search', first, plain, 3),
    tell('Further word searches', later[later.length >> 1]!, plain, 3),
    tell('Longest wait of the screen while searching', longest, 50, 1),
  ].every(Boolean);
}

/** References in a megabyte of chat, against one pass of a single pattern that finds names with numbers. */
export async function findReferences(): Promise<boolean> {
  const talk =
    'Good morning, family! We meet at 10 in hall 4; bring 2 friends and a Bible. Last week 37 people came, thank God. ' +
    'Please pray for Sarah, who has her exam on Monday, and for the 3 children of our neighbour. ';
  const refs = ['John 3:16', 'Romans 8:28-30 (NKJV)', '1 Corinthians 13', 'Psalm 23 🙂'];
  let text = '';
  for (let i = 0; text.length < 1_000_000; i++) text += `${talk}Read ${refs[i % refs.length]} today.\n`;
  const names = new RegExp(`\\b(?:${BOOKS.map((book) => book.name).join('|')})\\s+\\d+(?::\\d+)?`, 'g');
  const plain = await middle(15, () => [...text.matchAll(names)].length);
  const ours = await middle(15, () => splitRefs(text).length);
  return tell('Bible references in 1 MB of text', ours, plain, 10);
}

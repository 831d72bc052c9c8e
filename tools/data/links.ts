import { LONG_CODES, type Sizes } from './canon.ts';
import { unzip } from './unzip.ts';

/** Book from 0, chapter and verse from 1, and the last verse of a range. */
type Link = [book: number, chapter: number, verse: number, last?: number];
/** By verse number, the best first. */
export type ChapterLinks = Record<string, Link[]>;

const MOST = 10;

function placeOf(text: string): [book: number, chapter: number, verse: number] {
  const [book = '', chapter, verse] = text.split('.');
  return [LONG_CODES.indexOf(book), Number(chapter), Number(verse)];
}

/** Rows of "from, to, votes"; a link that more readers voted against than for is none. */
export function fromLinkTable(zip: Buffer, sizes: Sizes): ChapterLinks[][] {
  const exists = ([book, chapter, verse]: number[]) => verse! <= (sizes[book!]?.[chapter! - 1] ?? 0);
  const found = sizes.map((chapters) =>
    chapters.map(() => new Map<number, { link: Link; votes: number }[]>()),
  );

  const [, ...rows] = unzip(zip).get('cross_references.txt')!.toString().split(/\r?\n/);
  for (const row of rows) {
    const [from = '', to, votes] = row.split('\t');
    if (!to || Number(votes) < 1) continue;
    const [start = '', end] = to.split('-');
    const [at, link] = [placeOf(from), placeOf(start)];
    if (!exists(at) || !exists(link)) continue;
    const [book, chapter, verse] = link;
    const [endBook, endChapter, endVerse] = end ? placeOf(end) : link;
    // A range that leaves the chapter ends with it.
    const last = endBook === book && endChapter === chapter ? endVerse : sizes[book]![chapter - 1]!;
    const verses = found[at[0]]![at[1] - 1]!;
    if (!verses.has(at[2])) verses.set(at[2], []);
    verses.get(at[2])!.push({ link: last > verse ? [...link, last] : link, votes: Number(votes) });
  }

  return found.map((chapters) =>
    chapters.map((verses) => {
      const best = [...verses].map(([verse, all]) => {
        const sorted = all.sort((a, b) => b.votes - a.votes);
        return [verse, sorted.slice(0, MOST).map(({ link }) => link)];
      });
      return Object.fromEntries(best);
    }),
  );
}

import type { BookText, ChapterText } from '#/bible/library';
import { createTurns } from '#/bible/turns';
import { BOOKS, FIRST_NEW } from '#/core/books';
import { findable } from '#/core/format';

/** Book and chapter counted from 0, the verse from 1, and its text. */
export interface Hit {
  b: number;
  c: number;
  v: number;
  t: string;
}
export type Scope = 'all' | 'ot' | 'nt' | 'book';
export interface SearchState {
  hits: Hit[];
  busy: boolean;
}

export const MOST_HITS = 200;
export const SHORTEST = 3;
const TYPING_PAUSE = 350;
/** Books loaded side by side while earlier ones are scanned. */
const AHEAD = 6;

export const needleOf = (query: string): string => findable(query.trim());

/** Chapters in small letters, verses parted by a character that nobody can type; of one version, to spare memory. */
let lowered = new WeakMap<ChapterText, string>();
let loweredVersion = '';

function keepOnly(version: string): void {
  if (version === loweredVersion) return;
  lowered = new WeakMap();
  loweredVersion = version;
}

function inSmallLetters(chapter: ChapterText): string {
  let text = lowered.get(chapter);
  if (text === undefined) {
    text = findable(chapter.join('\0'));
    lowered.set(chapter, text);
  }
  return text;
}

/** Adds the verses of a book that hold the needle, up to the most that are shown. */
export function scanBook(book: BookText, b: number, needle: string, hits: Hit[]): void {
  for (let c = 0; c < book.length && hits.length < MOST_HITS; c++) {
    const chapter = book[c];
    // Most chapters don't hold the needle at all, and one look at the whole of each is far quicker than at its verses.
    if (!chapter || !inSmallLetters(chapter).includes(needle)) continue;
    for (let i = 0; i < chapter.length && hits.length < MOST_HITS; i++) {
      const t = chapter[i]!;
      if (findable(t).includes(needle)) hits.push({ b, c, v: i + 1, t });
    }
  }
}

function booksIn(scope: Scope, current: number): number[] {
  if (scope === 'book') return [current];
  const books = [...BOOKS.keys()];
  if (scope === 'all') return books;
  return scope === 'ot' ? books.slice(0, FIRST_NEW) : books.slice(FIRST_NEW);
}

/**
 * Word search for one screen. `show` hears of hits as they come, from the newest search alone; `look` starts one,
 * `stop` ends it.
 */
export function createSearch(
  load: (version: string, book: number) => Promise<BookText>,
  show: (state: SearchState) => void,
) {
  let run = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function scan(mine: number, needle: string, version: string, books: number[]): Promise<void> {
    const hits: Hit[] = [];
    const turn = createTurns();
    const loads: Promise<BookText>[] = [];
    for (const [i, b] of books.entries()) {
      while (loads.length < Math.min(i + AHEAD, books.length)) {
        loads.push(load(version, books[loads.length]!).catch(() => []));
      }
      const book = await loads[i]!;
      if (run !== mine) return;
      scanBook(book, b, needle, hits);
      if (hits.length >= MOST_HITS) break;
      const wait = turn();
      if (!wait) continue;
      show({ hits: [...hits], busy: true });
      await wait;
      if (run !== mine) return;
    }
    show({ hits, busy: false });
  }

  function stop(): void {
    run += 1;
    clearTimeout(timer);
  }

  /** `before` are the hits on screen: they stay in view until the first new ones come. */
  function look(query: string, scope: Scope, version: string, current: number, before: Hit[] = []): void {
    stop();
    const needle = needleOf(query);
    if (needle.length < SHORTEST) {
      show({ hits: [], busy: false });
      return;
    }
    keepOnly(version);
    const mine = run;
    show({ hits: before, busy: true });
    timer = setTimeout(() => scan(mine, needle, version, booksIn(scope, current)), TYPING_PAUSE);
  }

  return { look, stop };
}

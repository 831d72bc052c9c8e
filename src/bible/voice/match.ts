import { type BookText, isRemote } from '#/bible/library';
import { createTurns } from '#/bible/turns';
import { BOOKS } from '#/core/books';
import type { ScriptureRef } from '#/core/scripture';
import { shared } from '#/core/shared';

/** A verse that may be the one somebody spoke. */
export interface VerseMatch {
  b: number;
  /** Chapter and verse counted from 1. */
  c: number;
  v: number;
  /** Last verse of a suggested range. */
  end: number | null;
  text: string;
  /** From 0 to 1. */
  score: number;
  /** The version that the text is from. */
  from: string;
}

/** A reference that the server believes was quoted; outside data. */
export interface SuggestedRef {
  book?: unknown;
  chapter?: unknown;
  verse?: unknown;
  verseEnd?: unknown;
}

export const MIN_SCORE = 0.6;
const STRONG = 0.8;
const WINDOW = 0.2;
const MOST = 5;

/** Words of the older versions as people say them today. */
const ARCHAIC = new Map(
  Object.entries({
    thee: 'you',
    thou: 'you',
    ye: 'you',
    thy: 'your',
    thine: 'your',
    hath: 'has',
    hast: 'have',
    doth: 'does',
    dost: 'do',
    art: 'are',
    shalt: 'shall',
    wilt: 'will',
    unto: 'to',
    saith: 'says',
    spake: 'spoke',
    o: 'oh',
  }),
);

/** Each token is kept once: a version has 800,000 of them, but only some 12,000 different ones. */
const kept = new Map<string, string>();

function token(word: string): string {
  let stem = kept.get(word);
  if (stem === undefined) {
    const modern = ARCHAIC.get(word) ?? word;
    stem = modern.length > 4 ? modern.replace(/(?:eth|est|ing|ed|es|s)$/, '') : modern;
    kept.set(word, stem);
  }
  return stem;
}

/** Words without signs, old forms and endings, as the heard words and the verses are compared. */
export const tokens = (text: string | null | undefined): string[] =>
  (
    (text ?? '')
      .toLowerCase()
      .replace(/['’]/g, '')
      .match(/[a-z]+/g) ?? []
  ).map(token);

function holdsPair(verse: string[], first: string, second: string): boolean {
  for (let i = verse.indexOf(first); i >= 0; i = verse.indexOf(first, i + 1)) {
    if (verse[i + 1] === second) return true;
  }
  return false;
}

/** How much of what was heard the verse holds: its words, and its pairs of neighbouring words. */
export function matchScore(heard: string[], verse: string[]): number {
  if (heard.length === 0) return 0;
  const found = heard.map((word) => verse.includes(word));
  const words = found.filter(Boolean).length;
  if (heard.length === 1) return words;
  let pairs = 0;
  for (let i = 1; i < heard.length; i++) {
    if (found[i - 1] && found[i] && holdsPair(verse, heard[i - 1]!, heard[i]!)) pairs++;
  }
  return 0.55 * (words / heard.length) + 0.45 * (pairs / (heard.length - 1));
}

export interface Texts {
  loadBookAsync(code: string, book: number): Promise<BookText>;
  getVersesAsync(code: string, ref: ScriptureRef): Promise<string>;
}

interface BookTokens {
  chs: BookText;
  /** Tokens by chapter and verse. */
  t: string[][][];
}

function refOf(suggested: SuggestedRef): (ScriptureRef & { b: number; verse: number }) | null {
  const named = String(suggested?.book ?? '').toLowerCase();
  const name = named === 'psalm' ? 'psalms' : named;
  const b = BOOKS.findIndex((book) => book.name.toLowerCase() === name);
  const [chapter, verse, verseEnd] = [suggested?.chapter, suggested?.verse, suggested?.verseEnd].map(Number);
  if (b < 0 || !chapter || !verse) return null;
  return { b, book: BOOKS[b]!.name, chapter, verse, ...(verseEnd! > verse && { verseEnd }) };
}

/** The best matches, without those far behind the first. */
function bestOf(found: Map<string, VerseMatch>): VerseMatch[] {
  const good = [...found.values()]
    .filter((match) => match.score >= MIN_SCORE)
    .sort((a, b) => b.score - a.score);
  return good.filter((match) => match.score >= good[0]!.score - WINDOW).slice(0, MOST);
}

export function createFinder(texts: Texts) {
  const books = new Map<string, Promise<BookTokens>>();
  let warm = false;

  /** A book that can't be read now is empty, and may be readable next time. */
  const bookTokens = (code: string, book: number): Promise<BookTokens> =>
    shared(books, `${code}:${book}`, async () => {
      const chs = await texts.loadBookAsync(code, book);
      const turn = createTurns();
      const t: string[][][] = [];
      for (const chapter of chs) {
        t.push((chapter ?? []).map(tokens));
        await turn();
      }
      return { chs, t };
    }).catch(() => ({ chs: [], t: [] }));

  /** Prepares the version that every search begins with. */
  async function warmUp(): Promise<void> {
    if (warm) return;
    warm = true;
    const turn = createTurns();
    for (const book of BOOKS.keys()) {
      await bookTokens('KJV', book);
      await turn();
    }
  }

  /** The verses most like what was heard: suggested ones first, then whole versions until a strong match is found. */
  async function search(
    heard: string,
    refs: SuggestedRef[] | null | undefined,
    version: string,
  ): Promise<VerseMatch[]> {
    const spoken = tokens(heard);
    if (spoken.length < 2) return [];
    const found = new Map<string, VerseMatch>();
    const offer = (match: VerseMatch) => {
      const key = `${match.b}:${match.c}:${match.v}`;
      if (match.score > (found.get(key)?.score ?? -1)) found.set(key, match);
    };

    const suggested = (Array.isArray(refs) ? refs : []).map(refOf).filter((ref) => ref !== null);
    await Promise.all(
      suggested.flatMap((ref) =>
        [...new Set([version, 'KJV'])].map(async (from) => {
          const text = await texts.getVersesAsync(from, ref).catch(() => '');
          if (!text) return;
          const { b, chapter: c, verse: v, verseEnd: end = null } = ref;
          offer({ b, c, v, end, text, score: matchScore(spoken, tokens(text)), from });
        }),
      ),
    );
    let best = bestOf(found);

    const turn = createTurns();
    const versions = new Set(['KJV', ...(isRemote(version) ? [] : [version]), 'BSB']);
    for (const from of versions) {
      if (best[0] && best[0].score >= STRONG) break;
      for (const b of BOOKS.keys()) {
        const { chs, t } = await bookTokens(from, b);
        for (const [c, verses] of t.entries()) {
          for (const [v, words] of verses.entries()) {
            const score = words.length > 0 ? matchScore(spoken, words) : 0;
            if (score < MIN_SCORE) continue;
            offer({ b, c: c + 1, v: v + 1, end: null, text: chs[c]![v]!, score, from });
          }
          await turn();
        }
      }
      best = bestOf(found);
    }
    return best;
  }

  return { bookTokens, warmUp, search };
}

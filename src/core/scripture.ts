import { BOOKS, VERSIONS } from '#/core/books';

export interface ScriptureRef {
  /** Full name, exactly as in `BOOKS`. */
  book: string;
  /** Counted from 1, like the verses. */
  chapter: number;
  verse?: number;
  /** Present only when greater than `verse`. */
  verseEnd?: number;
  version?: string;
}

export interface TextPiece {
  text: string;
  ref?: ScriptureRef;
}

const ALIASES: Record<string, string> = {
  Psalm: 'Psalms',
  'Song of Songs': 'Song of Solomon',
  Revelations: 'Revelation',
};

interface Name {
  /** The words before the last one. */
  before: string[];
  book: string;
  chapters: number;
}

/** Names by their last word, the longest first, so that "1 John" wins over "John". */
const NAMES = new Map<string, Name[]>();
for (const name of [...BOOKS.map((book) => book.name), ...Object.keys(ALIASES)]) {
  const words = name.split(' ');
  const last = words.pop()!;
  const book = BOOKS.find((entry) => entry.name === (ALIASES[name] ?? name))!;
  const same = NAMES.get(last) ?? [];
  same.push({ before: words, book: book.name, chapters: book.chapters });
  NAMES.set(last, same);
}
for (const same of NAMES.values()) same.sort((a, b) => b.before.length - a.before.length);

const CODES = VERSIONS.map((version) => version.code).sort((a, b) => b.length - a.length);

// Looking for all the names at every letter is slow on a phone. A blank between a small letter and a digit is rare:
// it is found first, then the name is read backwards from it and the numbers forwards.
const JOINT = /[a-z]\s+(?=\d)/g;
const NUMBERS = new RegExp(
  String.raw`(\d{1,3})(?!\d)(?:\s*:\s*(\d{1,3})(?!\d)(?:\s*[-–—]\s*(\d{1,3})(?!\d))?)?` +
    String.raw`(?:\s*(?:\(\s*)?(${CODES.join('|')})\b(?:\s*\))?)?`,
  'y',
);

function isWordChar(text: string, at: number): boolean {
  const code = text.charCodeAt(at);
  return (code >= 48 && code <= 57) || (code >= 65 && code <= 90) || (code >= 97 && code <= 122);
}

const isBlank = (text: string, at: number) => /\s/.test(text.charAt(at));

/** Where the words start that end at `end` with white space behind them, or -1. */
function wordsBefore(text: string, words: string[], end: number): number {
  let at = end;
  for (let i = words.length - 1; i >= 0; i--) {
    const blank = at;
    while (at > 0 && isBlank(text, at - 1)) at--;
    const word = words[i]!;
    if (at === blank || !text.endsWith(word, at)) return -1;
    at -= word.length;
  }
  return at > 0 && isWordChar(text, at - 1) ? -1 : at;
}

/** The book name that ends at `end` and doesn't reach into the reference before it. */
function nameBefore(text: string, end: number, from: number): { name: Name; start: number } | null {
  let word = end;
  while (word > from && isWordChar(text, word - 1)) word--;
  if (word > 0 && isWordChar(text, word - 1)) return null;
  for (const name of NAMES.get(text.slice(word, end)) ?? []) {
    const start = wordsBefore(text, name.before, word);
    if (start >= from) return { name, start };
  }
  return null;
}

/** Cuts a text into plain pieces and Bible references; the pieces joined give the text back. */
export function splitRefs(text: string | null | undefined): TextPiece[] {
  const pieces: TextPiece[] = [];
  if (!text) return pieces;
  let shown = 0;
  let read = 0;
  JOINT.lastIndex = 0;
  for (let joint = JOINT.exec(text); joint; joint = JOINT.exec(text)) {
    const found = nameBefore(text, joint.index + 1, read);
    if (!found) continue;
    NUMBERS.lastIndex = JOINT.lastIndex;
    const numbers = NUMBERS.exec(text);
    if (!numbers) continue;
    read = NUMBERS.lastIndex;
    const chapter = Number(numbers[1]);
    if (chapter < 1 || chapter > found.name.chapters) continue;

    const ref: ScriptureRef = { book: found.name.book, chapter };
    if (numbers[2]) ref.verse = Number(numbers[2]);
    if (numbers[3] && Number(numbers[3]) > ref.verse!) ref.verseEnd = Number(numbers[3]);
    if (numbers[4]) ref.version = numbers[4];
    if (found.start > shown) pieces.push({ text: text.slice(shown, found.start) });
    pieces.push({ text: text.slice(found.start, read), ref });
    shown = read;
  }
  if (shown < text.length) pieces.push({ text: text.slice(shown) });
  return pieces;
}

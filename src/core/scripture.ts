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

// Looking for all the names at every letter is slow on a phone. The end of a name with a number behind it is rare: it
// is found first, then the name is read backwards from it and the numbers forwards.
const ENDINGS = new Set([...NAMES.keys()].map((word) => word.slice(-2)));
const JOINT = new RegExp(String.raw`(?:${[...ENDINGS].join('|')})\s+(?=\d)`, 'g');

const isDigit = (code: number) => code >= 48 && code <= 57;

function isWordChar(text: string, at: number): boolean {
  const code = text.charCodeAt(at);
  return isDigit(code) || (code >= 65 && code <= 90) || (code >= 97 && code <= 122);
}

function isBlank(text: string, at: number): boolean {
  const code = text.charCodeAt(at);
  return code === 32 || (code >= 9 && code <= 13) || (code >= 160 && /\s/.test(text.charAt(at)));
}

function afterBlanks(text: string, at: number): number {
  let next = at;
  while (isBlank(text, next)) next++;
  return next;
}

/** Where a number of one to three digits ends that starts at `at`; -1 when there is none, or a longer one. */
function numberEnd(text: string, at: number): number {
  let end = at;
  while (end < at + 4 && isDigit(text.charCodeAt(end))) end++;
  return end === at || end === at + 4 ? -1 : end;
}

/** The number behind one of `signs`, blanks allowed around the sign. */
function numberAfter(text: string, signs: string, at: number): { value: number; end: number } | null {
  const sign = afterBlanks(text, at);
  if (sign >= text.length || !signs.includes(text.charAt(sign))) return null;
  const start = afterBlanks(text, sign + 1);
  const end = numberEnd(text, start);
  return end < 0 ? null : { value: Number(text.slice(start, end)), end };
}

/** A version code, in brackets or not; `end` takes a closing bracket in. */
function versionAfter(text: string, at: number): { code: string; end: number } | null {
  let start = afterBlanks(text, at);
  if (text.charAt(start) === '(') start = afterBlanks(text, start + 1);
  const first = text.charCodeAt(start);
  if (!(first >= 65 && first <= 90)) return null;
  const code = CODES.find((entry) => text.startsWith(entry, start));
  if (!code) return null;
  const end = start + code.length;
  if (isWordChar(text, end) || text.charAt(end) === '_') return null;
  const close = afterBlanks(text, end);
  return { code, end: text.charAt(close) === ')' ? close + 1 : end };
}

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
    const found = nameBefore(text, joint.index + 2, read);
    if (!found) continue;
    const first = JOINT.lastIndex;
    const end = numberEnd(text, first);
    if (end < 0) continue;
    const chapter = Number(text.slice(first, end));
    const verse = numberAfter(text, ':', end);
    const last = verse && numberAfter(text, '-–—', verse.end);
    read = last?.end ?? verse?.end ?? end;
    const version = versionAfter(text, read);
    read = version?.end ?? read;
    if (chapter < 1 || chapter > found.name.chapters) continue;

    const ref: ScriptureRef = { book: found.name.book, chapter };
    if (verse) ref.verse = verse.value;
    if (verse && last && last.value > verse.value) ref.verseEnd = last.value;
    if (version) ref.version = version.code;
    if (found.start > shown) pieces.push({ text: text.slice(shown, found.start) });
    pieces.push({ text: text.slice(found.start, read), ref });
    shown = read;
  }
  if (shown < text.length) pieces.push({ text: text.slice(shown) });
  return pieces;
}

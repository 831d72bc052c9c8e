import { BLANK_JOINT, type InlinePiece, inlinePieces, JOINT, type Mark, withoutJoints } from '#/notes/inline';

/** From the outside in, where two marks cover the same text. */
const ORDER: Mark[] = ['a', 'b', 'i', 'u', 's', 'big', 'sm', 'c', 'h'];

const signsOf = (mark: Mark, value: unknown): [open: string, close: string] => {
  switch (mark) {
    case 'a':
      return ['[', `](${value})`];
    case 'b':
      return ['**', '**'];
    case 'i':
      return ['_', '_'];
    case 'u':
      return ['++', '++'];
    case 's':
      return ['~~', '~~'];
    case 'big':
      return ['^^', '^^'];
    case 'sm':
      return [',,', ',,'];
    case 'c':
      return [`%%{${value}}`, '%%'];
    case 'h':
      return [value === 'y' ? '==' : `=={${value}}`, '=='];
  }
};

const sameStyle = (one: InlinePiece, two: InlinePiece) => ORDER.every((mark) => one[mark] === two[mark]);

/** An address as it can stand in the text; null when it can't be followed from a note. */
function linkAddress(address: string): string | null {
  const web = address
    .trim()
    .replace(/^https?:\/\//i, (scheme) => scheme.toLowerCase())
    .replace(/[\s)\u200b]/g, (sign) => (sign === ')' ? '%29' : encodeURIComponent(sign)));
  return /^https?:\/\/./.test(web) ? web : null;
}

/** Runs joined where they look the same; blanks at the ends of a look lose it, for marks hold no blanks there. */
function tidied(pieces: InlinePiece[]): InlinePiece[] {
  const joined: InlinePiece[] = [];
  const add = (piece: InlinePiece) => {
    const last = joined.at(-1);
    if (!piece.t) return;
    if (last && sameStyle(last, piece)) last.t += piece.t;
    else joined.push({ ...piece });
  };
  for (const piece of pieces) {
    const { a, ...style } = piece;
    const link = a === undefined ? null : linkAddress(a);
    const t = withoutJoints(piece.t).replace(/\s/g, ' ');
    if (link === null) {
      add({ ...style, t });
      continue;
    }
    // A closing bracket would end the words of the link: it stands between two links to the same place.
    for (const part of t.split(/(\])/))
      add(part === ']' ? { ...style, t: part } : { ...style, t: part, a: link });
  }
  return joined;
}

interface Way {
  /** Writes the words themselves. */
  plain(piece: InlinePiece): string;
  /** Stands on both sides of every mark. */
  edge: string;
  /** An address can hold what closes a mark around it, so links go outside, and words what closes an italic. */
  careful: boolean;
}

function wrapped(pieces: InlinePiece[], way: Way, done: Mark[] = []): string {
  const { plain, edge, careful } = way;
  let text = '';
  for (let at = 0; at < pieces.length; ) {
    const piece = pieces[at]!;
    // The mark that reaches furthest goes outside, so that marks are opened as seldom as possible.
    let mark: Mark | null = null;
    let end = at;
    for (const each of ORDER) {
      if (piece[each] === undefined || done.includes(each) || (careful && each === 'i')) continue;
      let next = at + 1;
      const goesOn = (other: InlinePiece) => other[each] === piece[each] && (!careful || other.a === piece.a);
      while (next < pieces.length && goesOn(pieces[next]!)) next++;
      if (next > end && !(careful && mark === 'a')) {
        mark = each;
        end = next;
      }
    }
    if (!mark) {
      text += plain(piece);
      at++;
      continue;
    }
    const inner = wrapped(pieces.slice(at, end), way, [...done, mark]);
    const [, before, words, after] = /^(\s*)(.*?)(\s*)$/s.exec(inner)!;
    const [open, close] = signsOf(mark, piece[mark]);
    text += words ? `${before}${edge}${open}${edge}${words}${edge}${close}${edge}${after}` : inner;
    at = end;
  }
  return text;
}

/** Nothing in these words reads as a mark any more. */
const apart = (text: string): string =>
  text
    .replace(/([*+~=^,%])(?=\1)/g, `$1${JOINT}`)
    .replace(/([_*])(?=\S)/g, `$1${BLANK_JOINT}`)
    .replace(/\[/g, `[${BLANK_JOINT}`);

/** An italic doesn't open at the end of these words either, whatever follows. */
const ended = (text: string): string => text.replace(/[_*]$/, `$&${BLANK_JOINT}${JOINT}`);

/** Each italic on its own, between signs that don't stand in its words. */
const leaning = (text: string): string =>
  text
    .split(/([_*])/)
    .map((part) => {
      const sign = part === '_' ? '*' : '_';
      const [, before, words, after] = /^(\s*)(.*?)(\s*)$/s.exec(part)!;
      return words ? `${before}${JOINT}${sign}${apart(words)}${sign}${JOINT}${after}` : part;
    })
    .join('');

/** What a reader sees: every sign with its look; the look of blanks doesn't count. */
export function seen(pieces: InlinePiece[]): string {
  const runs: [string, string][] = [];
  for (const piece of pieces) {
    const look = JSON.stringify(ORDER.map((mark) => piece[mark] ?? 0));
    for (const part of piece.t.split(/(\s+)/)) {
      if (!part) continue;
      const mine = part.trim() ? look : '';
      const last = runs.at(-1);
      if (last?.[0] === mine) last[1] += part;
      else runs.push([mine, part]);
    }
  }
  return JSON.stringify(runs);
}

const WAYS: Way[] = [
  { plain: (piece) => piece.t, edge: '', careful: false },
  // Words of the member read as marks, or a mark wouldn't open where it stands.
  { plain: (piece) => apart(piece.t), edge: '', careful: false },
  { plain: (piece) => (piece.i ? leaning(piece.t) : ended(apart(piece.t))), edge: JOINT, careful: true },
];

/** One line of note text that reads back as these runs. */
export function inlineText(pieces: InlinePiece[]): string {
  const runs = tidied(pieces);
  const wanted = seen(runs);
  let text = '';
  for (const way of WAYS) {
    text = wrapped(runs, way);
    if (seen(inlinePieces(text)) === wanted) break;
  }
  return text;
}

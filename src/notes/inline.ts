/** Colours of the marker, by the key that stands in the text. The order breaks ties between near colours. */
export const HIGHLIGHTS = {
  y: { name: 'Gold', light: '#FFE59A', dark: '#7A5A10' },
  g: { name: 'Green', light: '#C8F0D2', dark: '#1F5A33' },
  b: { name: 'Blue', light: '#CFE4FF', dark: '#1E3F66' },
  p: { name: 'Pink', light: '#FFD3E2', dark: '#6A2440' },
  v: { name: 'Violet', light: '#E5D8FF', dark: '#46307A' },
} as const;

export const TEXT_COLORS = {
  r: { name: 'Red', light: '#D93A3F', dark: '#FF7A7E' },
  o: { name: 'Orange', light: '#E07A06', dark: '#FFAE4A' },
  g: { name: 'Green', light: '#16A34A', dark: '#4ADE80' },
  b: { name: 'Blue', light: '#2563EB', dark: '#7AA7FF' },
  p: { name: 'Purple', light: '#8A2A91', dark: '#E6A3EE' },
  m: { name: 'Grey', light: '#7A7A85', dark: '#A8A8B3' },
} as const;

/** How a run of text looks; what it lacks is plain. */
export interface Style {
  b?: true;
  i?: true;
  u?: true;
  s?: true;
  big?: true;
  sm?: true;
  h?: string;
  c?: string;
  /** The address of a link. */
  a?: string;
}
export type Mark = keyof Style;
export interface InlinePiece extends Style {
  t: string;
}

/**
 * Two signs that nobody sees keep apart what would read as a mark. The first is no white space, the second is:
 * an italic never opens before it, nor does a link.
 */
export const JOINT = '\u200b';
export const BLANK_JOINT = '\ufeff';
export const withoutJoints = (text: string): string => text.replace(/[\u200b\ufeff]/g, '');

interface Found {
  start: number;
  /** The place behind the closing sign. */
  end: number;
  inner: string;
  style: Style;
}

const PAIRS: Record<string, Style> = {
  '^^': { big: true },
  ',,': { sm: true },
  '**': { b: true },
  '++': { u: true },
  '~~': { s: true },
};
const OPENERS = /[[%^,*+~=_]/g;
const ADDRESS = /\((https?:\/\/[^)\s]+)\)/y;
const isWord = (sign: string | undefined): boolean => sign !== undefined && /\w/.test(sign);
const isBlank = (sign: string | undefined): boolean => sign === undefined || /\s/.test(sign);

/** Looks for closing signs in one text; remembers the last find, so that many unclosed marks cost no more than one. */
function closers(text: string) {
  const known = new Map<string, { from: number; at: number }>();
  return (sign: string, from: number, fits?: (at: number) => boolean): number => {
    const before = known.get(sign);
    if (before && from >= before.from && (before.at < 0 || before.at >= from)) return before.at;
    let at = text.indexOf(sign, from);
    while (at >= 0 && fits && !fits(at)) at = text.indexOf(sign, at + 1);
    known.set(sign, { from, at });
    return at;
  };
}

/** The marks of one line that stand in no other mark, in order. */
function topMarks(text: string): Found[] {
  const found: Found[] = [];
  const close = closers(text);
  // What is left of the line reads like a line of its own, so an italic may open where a mark has just ended.
  let begin = 0;

  const pair = (start: number, open: number, sign: string, style: Style): Found | null => {
    const end = close(sign, open + 1);
    return end < 0 ? null : { start, end: end + sign.length, inner: text.slice(open, end), style };
  };

  function italic(start: number): Found | null {
    const sign = text.charAt(start);
    const before = text.charAt(start - 1);
    if (start > begin && (isWord(before) || before === '*')) return null;
    if (isBlank(text[start + 1])) return null;
    const underscore = sign === '_';
    const end = underscore
      ? close('_', start + 2, (at) => !isWord(text[at + 1]))
      : text.indexOf('*', start + 1);
    if (end < 0) return null;
    if (!underscore && (isWord(text[end + 1]) || text[end + 1] === '*')) return null;
    return { start, end: end + 1, inner: text.slice(start + 1, end), style: { i: true } };
  }

  function at(start: number): Found | null {
    const sign = text.charAt(start);
    const two = text.slice(start, start + 2);
    if (sign === '[') {
      const end = close(']', start + 1);
      if (end <= start + 1 || text[start + 1] === BLANK_JOINT) return null;
      ADDRESS.lastIndex = end + 1;
      const address = ADDRESS.exec(text);
      return (
        address && {
          start,
          end: ADDRESS.lastIndex,
          inner: text.slice(start + 1, end),
          style: { a: address[1]! },
        }
      );
    }
    if (two === '%%') {
      const key = /^\{([rogbpm])\}/.exec(text.slice(start + 2, start + 5));
      return key && pair(start, start + 5, two, { c: key[1]! });
    }
    if (two === '==') {
      const key = /^\{([ygbpv])\}/.exec(text.slice(start + 2, start + 5));
      return (key && pair(start, start + 5, two, { h: key[1]! })) ?? pair(start, start + 2, two, { h: 'y' });
    }
    const style = PAIRS[two];
    if (style) return pair(start, start + 2, two, style);
    return sign === '_' || sign === '*' ? italic(start) : null;
  }

  OPENERS.lastIndex = 0;
  for (let next = OPENERS.exec(text); next; next = OPENERS.exec(text)) {
    const from = next.index;
    const mark = at(from);
    if (mark) {
      found.push(mark);
      begin = mark.end;
    }
    OPENERS.lastIndex = mark ? mark.end : from + 1;
  }
  return found;
}

/** Cuts one line into runs of one look each. Marks that don't complete stay in the text. */
export function inlinePieces(text: string | null | undefined, style: Style = {}): InlinePiece[] {
  const line = text ?? '';
  const pieces: InlinePiece[] = [];
  const plain = (part: string) => {
    const t = withoutJoints(part);
    if (t) pieces.push({ t, ...style });
  };
  let shown = 0;
  for (const mark of topMarks(line)) {
    plain(line.slice(shown, mark.start));
    pieces.push(...inlinePieces(mark.inner, { ...style, ...mark.style }));
    shown = mark.end;
  }
  plain(line.slice(shown));
  return pieces;
}

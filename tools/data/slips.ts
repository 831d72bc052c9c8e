import type { BookText } from './canon.ts';

/** Slips that the sources themselves have. */
const SLIPS: Record<string, [slip: RegExp, right: string][]> = {
  // The name of the next stanza of Psalm 119 ran into the verse before it.
  ASV: [[/\s*[\u05d0-\u05ea]\s+[A-Z]+\.$/, '']],
  BBE: [
    [/\ba A woman\b/, 'a woman'],
    [/\bbeen been\b/, 'been'],
  ],
  BSB: [
    [/\bweb\.Then\b/, 'web. Then'],
    [/\bevenif\b/, 'even if'],
    [/‘ (?=I\b)/, '‘'],
  ],
  NHEB: [
    [/ "(?=$| says)/, '"'],
    [/\bgiven given\b/, 'given'],
    [/^4(?=I saw)/, ''],
    [/\bhimon\b/, 'him on'],
  ],
  YLT: [
    [/^— (?=A Psalm)/, ''],
    [/\bwho are are\b/, 'who are'],
  ],
};

export function mended(code: string, books: BookText[]): BookText[] {
  const slips = SLIPS[code] ?? [];
  const mend = (verse: string) => slips.reduce((text, [slip, right]) => text.replace(slip, right), verse);
  return books.map((book) => book.map((chapter) => chapter.map(mend)));
}

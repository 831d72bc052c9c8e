import { type BookText, type Sizes, tidy } from './canon.ts';

const NOTES = /\\(f|x|fig) .*?\\\1\*/gs;
const HEADING = /^\\(?:id|h|toc\d|mt\d?|ms\d?|mr|s\d?|sr|r|d|sp|qa|rem|cl)\b/;
/** A chapter's or verse's number, the end of a mark, its beginning, or text. */
const PIECES = /\\(c|v) (\d+)|(\\\w+\*)|(\\\w+ ?)|([^\\]+|\\)/g;
/** Remains of the table that these files were made from; they are removed. */
const SLIPS = /\bvvv\b|\[’’\]|[[\]]|(?<=\(\s*)-/g;

function bookOf(text: string, sizes: number[]): string[][] {
  const chapters = sizes.map((verses) => Array<string>(verses).fill(''));
  let chapter: string[] = [];
  let verse = 0;
  for (const line of text.replace(NOTES, '').split(/\r?\n/)) {
    const isHeading = HEADING.test(line);
    const add = (words: string) => {
      if (verse && !isHeading) chapter[verse - 1] += words;
    };
    add(' ');
    for (const [, kind, number, end, mark, words] of line.matchAll(PIECES)) {
      if (kind === 'c') {
        chapter = chapters[Number(number) - 1]!;
        verse = 0;
      } else if (kind === 'v') verse = Number(number);
      else if (!end) add(mark ? ' ' : words!);
    }
  }
  return chapters.map((verses) =>
    verses.map((each) => tidy(each.replace(/\s*—\s*/g, '—').replace(SLIPS, ''))),
  );
}

/** The books follow one another, each from its "\id". */
export const fromUsfm = (text: string, sizes: Sizes): BookText[] =>
  text
    .split(/^\uFEFF?(?=\\id )/m)
    .filter((book) => book.startsWith('\\id'))
    .map((book, i) => bookOf(book, sizes[i]!));

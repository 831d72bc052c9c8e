import { BOX_COLORS, isSeparator } from '#/notes/blocks';
import { inlinePieces, withoutJoints } from '#/notes/inline';

const TITLED = new RegExp(`^\\s*:::\\s*(?:box\\s+(?:${BOX_COLORS.join('|')})\\b|fold\\b)\\s*`);

/** What a mark at the start of a line looks like; taken off one after the other. */
const STARTS = [
  /^::(?:center|right)\s/,
  /^\s*#{1,3}\s+/,
  /^\s*- \[[ xX]\]\s+/,
  /^\s*[-*]\s+/,
  /^\s*\d+[.)]\s+/,
  /^\s*>\s?/,
];

function stripLine(line: string): string {
  let text = line.replace(TITLED, '');
  if (/^\s*:::/.test(text) || isSeparator(text)) return '';
  if (/^\s*\|/.test(text)) {
    const cells = text.replace(/^\s*\|/, '').split('|');
    text = cells
      .map((cell) => cell.trim())
      .filter((cell) => withoutJoints(cell))
      .join(' · ');
  }
  for (const start of STARTS) text = text.replace(start, '');
  if (/^\s*(---|\*\*\*)\s*$/.test(text)) return '';
  return inlinePieces(text)
    .map((piece) => piece.t)
    .join('');
}

/** The words without marks, line for line. */
export const stripMarks = (text: string | null | undefined): string =>
  (text ?? '').split('\n').map(stripLine).join('\n');

const WORDS = /[\p{L}\p{N}’']+/gu;
/** Words in order, without case, signs or numbering. */
export const wordsIn = (line: string): string[] => line.toLowerCase().match(WORDS) ?? [];

const wordSequence = (text: string): string =>
  stripMarks(text)
    .split('\n')
    .flatMap((line) => wordsIn(line.replace(/^\s*\d{1,2}\s*[.)-]?\s*/, '')))
    .join(' ');

/** Whether two texts say the same, however they are laid out. */
export const sameWords = (one: string, other: string): boolean =>
  one === other || wordSequence(one) === wordSequence(other);

/** How many words a reader counts. */
export const words = (text: string | null | undefined): number => (text ?? '').match(/[\w’']+/g)?.length ?? 0;

/** A note's text as it goes into a message: lists keep their signs. */
export function bodyAsPlainText(body: string): string {
  const line = (text: string): string => {
    const box = /^(\s*)- \[([ xX])\] ?(.*)$/.exec(text);
    if (box) return `${box[1]}${box[2] === ' ' ? '☐' : '☑'} ${stripMarks(box[3])}`;
    const bullet = /^(\s*)[-*] (.*)$/.exec(text);
    if (bullet) return `${bullet[1]}• ${stripMarks(bullet[2])}`;
    const numbered = /^(\s*\d+[.)] )(.*)$/.exec(text);
    if (numbered) return numbered[1] + stripMarks(numbered[2]);
    return /^\s*(---|\*\*\*)\s*$/.test(text) ? '———' : stripMarks(text);
  };
  return body.split('\n').map(line).join('\n');
}

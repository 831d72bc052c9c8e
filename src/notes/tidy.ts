import { splitRefs } from '#/core/scripture';
import { readItem } from '#/notes/blocks';
import { JOINT } from '#/notes/inline';
import { sameWords, wordsIn } from '#/notes/plainText';

/** Takes out what was never filled in: "**text**" and pairs of marks with nothing between them. */
export const dropPlaceholders = (line: string): string =>
  line
    .replace(/ ?(?:\*\*text\*\*|==text==)/g, '')
    .replace(/(^|\s)_text_(?=\s|$)/g, '$1')
    .replace(/\*{4}|={4}|~{4}|\+{4}/g, '');

const count = (line: string, sign: string): number => line.split(sign).length - 1;

function closeMarks(line: string): string {
  if (line.trim() === '***') return line;
  const closed = count(line, '**') % 2 ? `${line.trimEnd()}**` : line;
  if (count(closed, '==') % 2 === 0) return closed;
  const last = closed.lastIndexOf('==');
  return closed.slice(0, last) + closed.slice(last + 2);
}

/** Dots, ticks, dashes and numbers in front of a line become list marks. */
const listMarks = (line: string): string =>
  line
    // Drops the sign that kept pasted words from being read as marks: here they are meant as marks.
    .replace(new RegExp(`^(\\s*)${JOINT}`), '$1')
    .replace(/^(\s*)[•●◦▪▫■□➤►▶✓✔·]\s*(?=\S)/, '$1- ')
    .replace(/^(\s*)[-–—](?=[\p{L}"“(])/u, '$1- ')
    .replace(/^(\s*)[–—]\s+/, '$1- ')
    .replace(/^(\s*)(\d{1,2})(?:\s*[.)]|\s+-)\s*(?=[\p{L}"“'(*_])/u, '$1$2. ')
    .replace(/^\t+/, (tabs) => '  '.repeat(tabs.length));

const isBlank = (line: string | undefined): boolean => line === undefined || !line.trim();
const isBlock = (line: string): boolean =>
  /^\s*(?:#{1,3} |> |(?:---|\*\*\*)\s*$|:::|\||::center |::right )/.test(line) || readItem(line) !== null;
const isShort = (line: string | undefined): boolean =>
  line !== undefined &&
  !isBlank(line) &&
  !isBlock(line) &&
  line.trim().length <= 90 &&
  !line.trim().endsWith(':');

function isReference(text: string): boolean {
  if (text.length > 40) return false;
  const pieces = splitRefs(text);
  return pieces.length === 1 && pieces[0]!.ref !== undefined;
}

const QUOTE = /^["“].{12,}?["”](?:$|[\s,.;—-])/;
const QUOTED = /^["“].+?["”]/;
function quotation(text: string): string | null {
  if (!QUOTE.test(text) || text.includes('*') || /(?:^|\s)_\S/.test(text)) return null;
  const quoted = QUOTED.exec(text)?.[0] ?? '';
  return wordsIn(quoted).length >= 3 ? quoted : null;
}

const isCapitals = (text: string): boolean => {
  const letters = text.match(/\p{L}/gu)?.join('') ?? '';
  return letters.length >= 3 && letters === letters.toUpperCase();
};

/** Headings, lists, references and quotations that the writer meant but didn't mark. */
function layOut(lines: string[]): string[] {
  const out = [...lines];
  for (let at = 0; at < lines.length; at++) {
    const line = lines[at]!;
    if (isBlank(line) || isBlock(line)) continue;
    const text = line.trim();
    const isFirst = isBlank(lines[at - 1]);
    const leads = isFirst && !isBlank(lines[at + 1]);
    const isLabel = text.endsWith(':');
    const hasAtMost = (words: number) => wordsIn(text).length <= words;
    const isBold = text.includes('**');

    let end = at + 1;
    while (isShort(lines[end])) end++;
    if (isLabel && text.length <= 60 && end - at > 2) {
      if (!isBold) out[at] = isFirst && hasAtMost(6) ? `## ${text.slice(0, -1)}` : `**${text}**`;
      for (let item = at + 1; item < end; item++) out[item] = `- ${lines[item]!.trim()}`;
      at = end - 1;
    } else if (leads && text.length <= 60 && isCapitals(text) && hasAtMost(8) && !isReference(text)) {
      out[at] = `## ${text}`;
    } else if (leads && isLabel && !isBold && hasAtMost(6)) {
      out[at] = `## ${text.slice(0, -1)}`;
    } else if (isReference(text)) {
      out[at] = line.replace(text, () => `**${text}**`);
    } else {
      const quoted = quotation(text);
      if (quoted) out[at] = line.replace(quoted, () => `_${quoted}_`);
    }
  }
  return out;
}

/** Lays a note out neatly without touching its words; gives the same text back when that can't be done. */
export function arrange(input: string | null | undefined): string {
  const text = input ?? '';
  if (!text.trim()) return text;
  const lines = text.replace(/\r\n?/g, '\n').split('\n').map(dropPlaceholders);
  const result = layOut(lines.map((line) => listMarks(closeMarks(line)))).join('\n');
  return sameWords(result, lines.join('\n')) ? result : text;
}

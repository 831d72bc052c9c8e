import { clip } from '#/core/format';
import type { BookBlock, BookPart, BuiltinBook } from '#/teaching/book/book';

export const plainOf = ({ r }: BookBlock): string => r.map(([text]) => text).join('');

/** The paragraph that opens a part in capitals: the first block of its running text. */
export function leadOf({ blocks }: BookPart): number {
  const first = blocks.findIndex(({ k }) => k !== 'h' && k !== 'q');
  return blocks[first]?.k === 'p' ? first : -1;
}

/** The first three words, and the rest. */
export function cutLead(text: string): [lead: string, rest: string] {
  const lead = /^\S+\s+\S+\s+\S+/.exec(text)?.[0] ?? clip(text, 12);
  return [lead, text.slice(lead.length)];
}

/** Such a heading is large enough without being drawn larger. */
export const isCapitals = (text: string): boolean => text === text.toUpperCase();

/** "HE BEGAN" as a line in a list: only its first letter stays large. */
export const calm = (text: string): string => text.slice(0, 1) + text.slice(1).toLowerCase();

type Named = Pick<BuiltinBook, 'title' | 'speaker'>;

export function quoteText(block: BookBlock, { title, speaker }: Named): string {
  const source = block.k === 'q' && block.ref ? ` (${block.ref})` : '';
  return `“${plainOf(block).trim()}${source}”\n\n— ${title}, ${speaker} (Halvo Orvane app)`;
}

export const finishedText = ({ title, speaker }: Named): string =>
  `I just finished “${title}” by ${speaker}. Read it free in the Halvo Orvane app.`;

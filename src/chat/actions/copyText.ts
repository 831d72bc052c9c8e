import { type MessageRow, wordsOf } from '#/social/message';

/** The text for the clipboard: one message as it is, several as a talk, the oldest first. */
export function copyText<Row extends MessageRow>(rows: Row[], nameOf: (row: Row) => string): string {
  if (rows.length === 1) return wordsOf(rows[0]!);
  return [...rows]
    .sort((a, b) => (a.created_at < b.created_at ? -1 : a.created_at > b.created_at ? 1 : 0))
    .map((row) => `${nameOf(row)}: ${wordsOf(row)}`)
    .join('\n');
}

export const copiedLine = (count: number): string => (count > 1 ? `${count} messages copied.` : 'Copied.');

/** What one line of an answer is drawn as. */
export type Line =
  | { kind: 'gap'; height: number }
  | { kind: 'title' | 'head' | 'label' | 'text'; text: string }
  | { kind: 'rule' }
  | { kind: 'check'; level: number; text: string; done: boolean }
  | { kind: 'bullet'; level: number; text: string }
  | { kind: 'number'; level: number; text: string; count: number }
  | { kind: 'quote'; text: string; joined: { above: boolean; below: boolean } }
  | null;

const HEADS = ['title', 'head', 'label'] as const;
const levelOf = (blank: string): number => Math.min(6, Math.floor(blank.replaceAll('\t', '  ').length / 2));
const isItem = (line: string): boolean => /^\s*(?:\d+[.)]\s|[-*]\s|- \[)/.test(line);

/**
 * Reads the text of notes line by line. It keeps what reads well on a narrow card and flattens what needs room of its
 * own: boxes, folds, columns and tables.
 */
export function readLines(body: string | null | undefined): Line[] {
  const lines = (body ?? '').split('\n');
  const counts: number[] = [];
  const isQuote = (at: number) => lines[at]?.startsWith('>') ?? false;
  return lines.map((raw, at): Line => {
    const fence = /^\s*:::\s*(?:box\s+\w+|fold)\b\s*(.*)$/.exec(raw);
    if (fence) return fence[1]?.trim() ? { kind: 'text', text: `**${fence[1].trim()}**` } : null;
    if (/^\s*:::/.test(raw) || /^\s*\|[\s|:-]+$/.test(raw)) return { kind: 'gap', height: 4 };
    const row = /^\s*\|(.*)$/.exec(raw);
    if (row) {
      const cells = row[1]!
        .split('|')
        .map((cell) => cell.trim())
        .filter(Boolean);
      return { kind: 'text', text: cells.join('\u00a0\u00a0·  ') };
    }
    const line = raw.replace(/^::(?:center|right)\s/, '');
    if (!isItem(line)) counts.length = 0;
    if (!line.trim()) return { kind: 'gap', height: 8 };
    const head = /^(#{1,3})\s+(.*)$/.exec(line);
    if (head) return { kind: HEADS[head[1]!.length - 1]!, text: head[2]! };
    if (/^\s*(?:---|\*\*\*)\s*$/.test(line)) return { kind: 'rule' };
    const check = /^(\s*)- \[([ xX])\] ?(.*)$/.exec(line);
    if (check) return { kind: 'check', level: levelOf(check[1]!), done: check[2] !== ' ', text: check[3]! };
    const bullet = /^(\s*)[-*]\s(.*)$/.exec(line);
    if (bullet) return { kind: 'bullet', level: levelOf(bullet[1]!), text: bullet[2]! };
    const item = /^(\s*)\d+[.)]\s(.*)$/.exec(line);
    if (item) {
      const level = levelOf(item[1]!);
      counts.length = level + 1;
      counts[level] = (counts[level] ?? 0) + 1;
      return { kind: 'number', level, text: item[2]!, count: counts[level]! };
    }
    const quote = /^> ?(.*)$/.exec(line);
    if (quote)
      return { kind: 'quote', text: quote[1]!, joined: { above: isQuote(at - 1), below: isQuote(at + 1) } };
    return { kind: 'text', text: line };
  });
}

/** Cuts text at its tags: "#hope", also with the blank before it. */
export function splitTags(text: string): { text: string; tag?: true }[] {
  const pieces: { text: string; tag?: true }[] = [];
  let from = 0;
  for (const found of text.matchAll(/(?:^|\s)#\p{L}[\p{L}\d_-]{1,30}/gu)) {
    if (found.index > from) pieces.push({ text: text.slice(from, found.index) });
    pieces.push({ text: found[0], tag: true });
    from = found.index + found[0].length;
  }
  if (from < text.length) pieces.push({ text: text.slice(from) });
  return pieces;
}

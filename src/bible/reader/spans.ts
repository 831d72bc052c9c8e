import type { MarkSpan, MarkStyle, OldSpan } from '#/bible/markTypes';
import { spanChars } from '#/bible/reader/versePieces';

/** Paints a stretch of a verse, or clears it without a colour. What other spans hold outside of it stays theirs. */
export function paintSpan(
  text: string,
  spans: readonly (MarkSpan | OldSpan)[],
  { s, e }: { s: number; e: number },
  colour: string | undefined,
  style: MarkStyle,
): MarkSpan[] {
  const painted = spans.flatMap((span) => {
    const [from, to] = spanChars(text, span);
    const look = { color: span.color, style: span.style };
    if (to <= s || from >= e) return [{ s: from, e: to, ...look }];
    const parts: MarkSpan[] = [];
    if (from < s) parts.push({ s: from, e: s, ...look });
    if (to > e) parts.push({ s: e, e: to, ...look });
    return parts;
  });
  if (colour) painted.push({ s, e, color: colour, style });
  return painted.sort((a, b) => a.s - b.s);
}

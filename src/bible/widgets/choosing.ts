/** The first and last chosen word of a verse. */
export interface Choice {
  start: number;
  end: number;
}

export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

interface Point {
  x: number;
  y: number;
}

/** The end that stays put while a drag from `word` moves the other, nearer one. */
export function anchorOf({ start, end }: Choice, word: number | null): number {
  if (word === null || word >= end) return start;
  if (word <= start) return end;
  return word - start < end - word ? end : start;
}

export const dragged = (anchor: number, word: number): Choice => ({
  start: Math.min(anchor, word),
  end: Math.max(anchor, word),
});

/** A tap outside widens the choice; one inside narrows it to its word. */
export function tapped({ start, end }: Choice, word: number): Choice {
  if (word < start) return { start: word, end };
  if (word > end) return { start, end: word };
  return { start: word, end: word };
}

const gap = (at: number, from: number, length: number) => Math.max(from - at, at - from - length, 0);

/** The word at a point, or the nearest: a line further away counts for more than words beside it. */
export function wordAtPoint(boxes: readonly (Box | undefined)[], { x, y }: Point): number | null {
  let nearest: number | null = null;
  let least = Number.POSITIVE_INFINITY;
  for (const [word, box] of boxes.entries()) {
    if (!box) continue;
    const distance = 4 * gap(y, box.top, box.height) + gap(x, box.left, box.width);
    if (distance < least) {
      least = distance;
      nearest = word;
    }
  }
  return nearest;
}

export const KNOB = 20;
/** How far a knob reaches up beside its bar. */
export const RISE = 4;
const REACH = 6;

/** The handle whose knob a finger has taken: the knobs hang over the next line, so the words there don't tell. */
export function knobAt(
  boxes: readonly (Box | undefined)[],
  { start, end }: Choice,
  { x, y }: Point,
): 'start' | 'end' | null {
  const on = (word: number, side: 'start' | 'end') => {
    const box = boxes[word];
    if (!box) return false;
    const left = side === 'start' ? box.left - KNOB : box.left + box.width;
    const top = box.top + box.height - RISE;
    return gap(x, left, KNOB) <= REACH && gap(y, top + RISE, KNOB - RISE) <= 0;
  };
  if (on(end, 'end')) return 'end';
  return on(start, 'start') ? 'start' : null;
}

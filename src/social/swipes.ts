export const REPLY_AT = 64;
const FURTHEST = 110;

export const claims = (dx: number, dy: number): boolean => dx > 12 && dx > 1.6 * Math.abs(dy);
/** Taking the drag away from something inside the row needs a clearer one. */
export const claimsFirmly = (dx: number, dy: number): boolean => dx > 18 && dx > 2 * Math.abs(dy);

/** How far the row follows the finger: past the point of replying it holds back. */
export function shiftOf(dx: number): number {
  const way = Math.min(Math.max(dx, 0), FURTHEST);
  return way < REPLY_AT ? way : REPLY_AT + (way - REPLY_AT) * 0.3;
}

/** Whether a row follows a finger: whoever swipes between pages must leave that drag alone. */
export const swiping = { row: false };

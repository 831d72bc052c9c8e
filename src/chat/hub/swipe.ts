import type { Pane } from '#/chat/hub/place';

export interface Drag {
  dx: number;
  dy: number;
  /** Points a millisecond. */
  vx: number;
  startX: number;
}

const EDGE = 20;
const MOST = 80;

/** Whether a drag that nothing inside has taken moves the panes. */
export const claims = ({ dx, dy, startX }: Drag, width: number): boolean =>
  startX >= EDGE && startX <= width - EDGE && Math.abs(dx) > 22 && Math.abs(dx) > 1.8 * Math.abs(dy);

/** How far the pane follows the finger. */
export const follow = (dx: number): number => Math.max(-MOST, Math.min(MOST, dx * 0.35));

/** Where a finished swipe leads: the other pane, a neighbouring tab, or nowhere. */
export function swipeTo(
  { dx, vx }: Pick<Drag, 'dx' | 'vx'>,
  pane: Pane,
  signedIn: boolean,
): Pane | 'meet' | 'devotion' | null {
  if (Math.abs(dx) < 50 && Math.abs(vx) < 0.3) return null;
  const left = dx < 0;
  if (pane === 'inbox') return left ? 'meet' : 'church';
  if (!left) return 'devotion';
  return signedIn ? 'inbox' : 'meet';
}

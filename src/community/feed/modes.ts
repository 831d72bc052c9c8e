export type Mode = 'community' | 'following' | 'foryou';

export const MODES: { key: Mode; label: string }[] = [
  { key: 'community', label: 'Community' },
  { key: 'following', label: 'Following' },
  { key: 'foryou', label: 'For You' },
];

/** Which way a swipe leads: to another mode, to the author of the clip in view, or nowhere. */
export function swipeTo(mode: Mode, dx: number): Mode | 'author' | null {
  if (Math.abs(dx) < 60) return null;
  const at = MODES.findIndex(({ key }) => key === mode) + (dx > 0 ? -1 : 1);
  return MODES[at]?.key ?? (at < 0 ? null : 'author');
}

/** Sideways enough to be no scrolling. */
export const isSideways = (dx: number, dy: number): boolean =>
  Math.abs(dx) > 28 && Math.abs(dx) > 2 * Math.abs(dy);

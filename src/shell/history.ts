import { type Move, markFresh } from '#/core/navigation';
import type { Place, ScreenKey, Target } from '#/core/places';
import { isTab, ORDER, TABS } from '#/shell/screens';

const MOST = 16;

/** A place that was left, with what its screen told of it. */
type Left = Place & { left?: unknown };
export type Navigation = Place & { move: Move; lastTab: ScreenKey; history: Left[] };

const show = (now: Navigation | null, place: Place, move: Move, history: Left[]): Navigation => ({
  ...place,
  move,
  lastTab: isTab(place.key) ? place.key : (now?.lastTab ?? 'home'),
  history,
});

export const startAt = (key: ScreenKey | null): Navigation =>
  show(null, { key: key ?? 'home', target: null } as Place, { sent: false }, []);

/** To a screen: sent there with a target, or, with null, to find it as it was left. */
export function go(
  now: Navigation,
  key: ScreenKey,
  target: Target | null = {},
  sent = target !== null,
): Navigation {
  // A fresh copy each time: a screen takes the same values sent twice as two requests.
  const place = { key, target: target && { ...target } } as Place;
  if (sent) markFresh(place.target!);
  const left = { key: now.key, target: now.target, left: now.move.here?.() } as Left;
  const history = key === now.key ? now.history : [...now.history.slice(1 - MOST), left];
  return show(now, place, { sent }, history);
}

/** The same for a notice or a link, which comes while the member is at something else. */
export function call(now: Navigation, key: ScreenKey, target?: Target | null): Navigation {
  now.move.broken = true;
  const next = go(now, key, target);
  next.move.called = true;
  return next;
}

/** One place back, or null when the history is empty. */
export function back(now: Navigation): Navigation | null {
  const place = now.history.at(-1);
  if (!place) return null;
  const { left, ...before } = place;
  // The same target: what no screen has acted on yet is still to be done.
  return show(now, before as Place, { sent: false, left }, now.history.slice(0, -1));
}

/** The side from which a screen enters: 1 from the right, -1 from the left. */
export const sideOf = (from: ScreenKey, to: ScreenKey): 1 | -1 =>
  ORDER.indexOf(to) >= ORDER.indexOf(from) ? 1 : -1;

export interface Drag {
  dx: number;
  dy: number;
  /** Points a millisecond. */
  vx: number;
  startX: number;
}

/** Whether a drag that nothing inside the screen has taken may switch tabs. */
export const claimsSwipe = (key: ScreenKey, { dx, dy, startX }: Drag, width: number): boolean =>
  isTab(key) &&
  key !== 'chat' &&
  startX >= 24 &&
  startX <= width - 24 &&
  Math.abs(dx) > 12 &&
  Math.abs(dx) > 1.6 * Math.abs(dy);

/** Where a finished swipe leads, or null. */
export function swipeTo(key: ScreenKey, { dx, dy, vx }: Drag): { key: ScreenKey; target?: Target } | null {
  if ((Math.abs(dx) < 60 && Math.abs(vx) < 0.35) || Math.abs(dy) > 1.2 * Math.abs(dx)) return null;
  const step = dx < 0 ? 1 : -1;
  const next = TABS[TABS.findIndex((tab) => tab.key === key) + step];
  if (!next) return null;
  return next.key === 'chat'
    ? { key: 'chat', target: { view: step > 0 ? 'church' : 'inbox' } }
    : { key: next.key };
}

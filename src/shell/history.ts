import { markFresh } from '#/core/navigation';
import type { Place, ScreenKey, Target } from '#/core/places';
import { isTab, ORDER, TABS } from '#/shell/screens';

const MOST = 16;

export type Navigation = Place & { lastTab: ScreenKey; history: Place[] };

export const startAt = (key: ScreenKey | null): Navigation =>
  ({
    key: key ?? 'home',
    target: null,
    lastTab: key && isTab(key) ? key : 'home',
    history: [],
  }) as Navigation;

const show = (now: Navigation, key: ScreenKey, target: Target | null | undefined, history: Place[]) =>
  ({
    key,
    // A fresh copy each time: a screen takes the same values sent twice as two requests.
    target: target ? { ...target } : null,
    lastTab: isTab(key) ? key : now.lastTab,
    history,
  }) as Navigation;

export function go(now: Navigation, key: ScreenKey, target?: Target | null, skipHistory = false): Navigation {
  const keep = skipHistory || key === now.key;
  const place = { key: now.key, target: now.target } as Place;
  const next = show(now, key, target, keep ? now.history : [...now.history.slice(1 - MOST), place]);
  if (next.target) markFresh(next.target);
  return next;
}

/** One place back, or null when the history is empty. */
export function back(now: Navigation): Navigation | null {
  const place = now.history.at(-1);
  return place ? show(now, place.key, place.target, now.history.slice(0, -1)) : null;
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

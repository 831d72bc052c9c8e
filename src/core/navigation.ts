import { createContext, useContext, useEffect, useRef } from 'react';

export type ScreenKey =
  | 'home'
  | 'sermons'
  | 'bible'
  | 'devotion'
  | 'chat'
  | 'meet'
  | 'give'
  | 'more'
  | 'notes'
  | 'updates'
  | 'ask'
  | 'kids'
  | 'profile'
  | 'community'
  | 'settings';

/** What a screen is opened with; its fields belong to that screen. */
export type Target = object;
export type GoTo = (key: ScreenKey, target?: Target | null, skipHistory?: boolean) => void;

/** What the shell hands every screen. */
export interface ScreenProps<T extends object = Record<string, unknown>> {
  goTo: GoTo;
  target?: T | null;
  goBack(): boolean;
}

export const NavContext = createContext<GoTo>(() => {});
export const ActiveContext = createContext(true);

/** The shell's `goTo`, for code outside its tree. */
export const navRef: { current: GoTo | null } = { current: null };

export const useGoTo = (): GoTo => useContext(NavContext);
export const goToAnywhere: GoTo = (...args) => navRef.current?.(...args);

/** False while a screen that stays mounted is hidden. */
export const useIsActive = (): boolean => useContext(ActiveContext);

/** What the back button closes first, newest last. */
export const backLayers: { close(): void }[] = [];

/** Closes the newest open layer; false when there is none. */
export function closeTopLayer(): boolean {
  const top = backLayers.at(-1);
  top?.close();
  return top !== undefined;
}

/** Puts a sheet or page on the back stack while it is open and its screen is in front. */
export function useBackLayer(open: boolean, close: () => void): void {
  const active = useIsActive();
  const newest = useRef(close);
  newest.current = close;
  useEffect(() => {
    if (!open || !active) return;
    const layer = { close: () => newest.current() };
    backLayers.push(layer);
    return () => {
      const at = backLayers.indexOf(layer);
      if (at >= 0) backLayers.splice(at, 1);
    };
  }, [open, active]);
}

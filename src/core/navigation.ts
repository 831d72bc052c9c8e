import { createContext, useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Places, ScreenKey } from '#/core/places';

/** Without a target the member is sent to the screen itself, and sees its top; null leaves it as they left it. */
export type GoTo = <Key extends ScreenKey>(key: Key, target?: Places[Key] | null) => void;

/** What the shell hands every screen. */
export interface ScreenProps<Key extends ScreenKey = ScreenKey> {
  goTo: GoTo;
  target?: Places[Key] | null;
  goBack(): boolean;
}

export const NavContext = createContext<GoTo>(() => {});
/** Whether a screen shows. Its sheets come and go with it: they would lie over the next one. */
export const ShownContext = createContext(true);
/**
 * Whether a screen is at work: what moves, plays or listens in it goes by this. It follows `ShownContext` once the move
 * from screen to screen has been drawn, which all that starts and stops would hold up.
 */
export const ActiveContext = createContext(true);

/** The shell's `goTo`, for code outside its tree. */
export const navRef: { current: GoTo | null } = { current: null };

export const useGoTo = (): GoTo => useContext(NavContext);
export const goToAnywhere: GoTo = (key, target) => navRef.current?.(key, target);

/** How the member came to a screen. */
export interface Move {
  /** Something sent them: not a tab, a swipe or "back", which find the screen as it was left. */
  sent: boolean;
  /** What the screen told of this place when they left it, if "back" led here. */
  left?: unknown;
  /** Asked when they leave. */
  here?(): unknown;
  /** A notice or a link called them here, away from whatever they were at. */
  called?: true;
  /** A notice or a link called them away from here. */
  broken?: true;
}

/** The move that led to the screen in front; null for those behind it. */
export const MoveContext = createContext<Move | null>(null);

const fresh = new WeakSet<object>();

/** The shell says so of a target that somebody was sent with. */
export const markFresh = (target: object): void => void fresh.add(target);

/**
 * For a screen that acts on its target (adds a verse, asks a question, starts a call): runs once for every sending, and
 * not for a tab or the way back. `ready` holds it until the screen can act, also when the member leaves meanwhile and
 * comes back.
 */
export function useArrival<Target extends object>(
  target: Target | null | undefined,
  act: (target: Target) => void,
  ready = true,
): void {
  // Before the screen is drawn: it would show for a moment what the member was not sent for.
  useLayoutEffect(() => {
    if (ready && target && fresh.delete(target)) act(target);
  }, [target, ready]);
}

/** For a page that stays: runs whenever somebody is sent there, who is to see its top, and all of it. */
export function useSent(begin: () => void): void {
  const move = useContext(MoveContext);
  useLayoutEffect(() => {
    if (move?.sent) begin();
  }, [move]);
}

/**
 * For the way back: `here` tells where in the screen the member stands when they leave, and the answer is what it told
 * then, once "back" has led to that place again.
 */
export function useWayBack<Here>(here: () => Here): Here | undefined {
  const move = useContext(MoveContext);
  const newest = useRef(here);
  newest.current = here;
  useLayoutEffect(() => {
    if (move) move.here = () => newest.current();
  }, [move]);
  return move?.left as Here | undefined;
}

/**
 * For the step that closes or leaves something when its work is done. The member may be elsewhere by then: the step is
 * dropped once the component is gone, and waits while its screen is hidden.
 */
export function useClosing<Arguments extends unknown[]>(
  close: (...args: Arguments) => void,
): (...args: Arguments) => void {
  const shown = useContext(ShownContext);
  const [due, setDue] = useState<Arguments | null>(null);
  useLayoutEffect(() => {
    if (!due || !shown) return;
    setDue(null);
    close(...due);
  }, [due, shown]);
  return (...args) => setDue(args);
}

/** False soon after a screen that stays mounted was hidden. */
export const useIsActive = (): boolean => useContext(ActiveContext);

/** How high a layer lies, for what is drawn in it; the screens lie at 0. */
export const LevelContext = createContext(0);

/** What the back button closes first stands last: the highest, and among equals the newest. */
export const backLayers: { level: number; close(): void }[] = [];

/** Closes the uppermost open layer; false when there is none. */
export function closeTopLayer(): boolean {
  const top = backLayers.at(-1);
  top?.close();
  return top !== undefined;
}

/**
 * Puts a sheet or page on the back stack while it is open and its screen is in front. It lies as high as what it is
 * called in, if no level is given.
 */
export function useBackLayer(open: boolean, close: () => void, level?: number): void {
  const active = useIsActive();
  const around = useContext(LevelContext);
  const newest = useRef(close);
  newest.current = close;
  useEffect(() => {
    if (!open || !active) return;
    const layer = { level: level ?? around, close: () => newest.current() };
    backLayers.push(layer);
    backLayers.sort((a, b) => a.level - b.level);
    return () => {
      const at = backLayers.indexOf(layer);
      if (at >= 0) backLayers.splice(at, 1);
    };
  }, [open, active]);
}

import { useCallback, useContext, useEffect, useRef } from 'react';
import { Keyboard, useWindowDimensions, type View, type ViewStyle } from 'react-native';
import { type EdgeInsets, SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { createStore } from '#/core/store';
import { onKeyboard } from '#/platform/keyboard';

const RAIL = 96;

/**
 * The style of what is dragged sideways: a browser would take such drags for itself, and tell of them late. Two fingers
 * still enlarge it, and one then looks around.
 */
export const dragsSideways = { touchAction: 'var(--sideways, pan-y pinch-zoom)' } as unknown as ViewStyle;

export interface Layout {
  /** The side rail stands in place of the bottom tab bar. */
  rail: boolean;
  /** Width left for the screen. */
  content: number;
  wide: boolean;
  width: number;
  height: number;
  short: boolean;
}

export function layoutOf(width: number, height: number): Layout {
  const rail = (width > height && width >= 640) || width >= 1100;
  const content = rail ? width - RAIL : width;
  return { rail, content, wide: rail && content >= 800, width, height, short: height < 520 };
}

export function useWide(): Layout {
  const { width, height } = useWindowDimensions();
  return layoutOf(width, height);
}

const NONE: EdgeInsets = { top: 0, right: 0, bottom: 0, left: 0 };

/** What the system's bars and cut-outs take of each side of the window. */
export const useInsets = (): EdgeInsets => useContext(SafeAreaInsetsContext) ?? NONE;

/** The on-screen keyboard, and how much of the app's foot it covers. */
export const keyboard = createStore({ up: false, height: 0 });
// A browser makes the window lower, so there it covers nothing.
onKeyboard((up) => keyboard.set({ up, height: 0 }));

/** Whether stickers or other choices stand in the keyboard's place. */
export const choices = createStore(false);
export const useKeyboardHeight = (): number => keyboard.use((now) => now.height);

/**
 * Measures the keyboard for everybody, against the app's root view. The phone's own figure won't do: it leaves out the
 * navigation bar, behind which the app draws, and some phones make the window smaller instead of covering it.
 */
export function useKeyboardMeasure() {
  const root = useRef<View>(null);
  const top = useRef<number | null>(null);
  const measure = useCallback(() => {
    root.current?.measureInWindow((_x, y, _width, tall) => {
      if (top.current !== null && tall)
        keyboard.set({ up: true, height: Math.max(0, y + tall - top.current) });
    });
  }, []);
  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => {
      top.current = endCoordinates.screenY;
      measure();
    });
    const hidden = Keyboard.addListener('keyboardDidHide', () => {
      top.current = null;
      keyboard.set({ up: false, height: 0 });
    });
    return () => {
      shown.remove();
      hidden.remove();
    };
  }, []);
  return { ref: root, onLayout: measure };
}

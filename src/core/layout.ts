import { useContext, useEffect, useState } from 'react';
import { Keyboard, useWindowDimensions } from 'react-native';
import { type EdgeInsets, SafeAreaInsetsContext } from 'react-native-safe-area-context';

const RAIL = 96;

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

/** Height of the on-screen keyboard, 0 while it is away. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const shown = Keyboard.addListener('keyboardDidShow', (event) =>
      setHeight(event.endCoordinates?.height ?? 0),
    );
    const hidden = Keyboard.addListener('keyboardDidHide', () => setHeight(0));
    return () => {
      shown.remove();
      hidden.remove();
    };
  }, []);
  return height;
}

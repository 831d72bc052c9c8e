import { useRef, useState } from 'react';
import type { GestureResponderEvent } from 'react-native';

interface FocusRing {
  /** The control has the focus of a remote or keyboard and must show it. */
  shown: boolean;
  events: { onFocus?(): void; onBlur?(): void };
}

export function useFocusRing(): FocusRing {
  const [shown, setShown] = useState(false);
  return { shown, events: { onFocus: () => setShown(true), onBlur: () => setShown(false) } };
}

/** What a keyboard has for holding a control. The phone's screen reader holds by itself. */
export const menuKey = (_onHold?: ((event: GestureResponderEvent) => void) | null): object | undefined =>
  undefined;

/** The props of a word inside a text that acts as a link. */
export const textLink = (onPress: () => void) => ({ role: 'link' as const, onPress });

/** Names words and buttons that belong together. Android would read the name alone, and none of the words. */
export const groupOf = (_name: string): object | undefined => undefined;

/** Marks the button of the screen that shows. */
export const shownHere = (here: boolean) => ({ 'aria-selected': here });

/** The ref of a dialog, which keeps the keyboard inside while it is open. The phone sees to that itself. */
export const useFocusInside = <Host>() => useRef<Host>(null);

import { useEffect, useRef, useState } from 'react';
import {
  AccessibilityInfo,
  type AccessibilityProps,
  type GestureResponderEvent,
  type HostInstance,
  Keyboard,
  TextInput,
} from 'react-native';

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

export interface Marked {
  'aria-pressed'?: boolean;
  'aria-current'?: string;
}

/**
 * What Android needs in place of a button's marks. One that stays pressed in, and the one of the place that shows, it knows
 * as "selected" only. "Busy" it puts behind the label; where there is none, it says that in place of the words, for good.
 */
export const phoneMarks = (button: Marked & AccessibilityProps): object => ({
  'aria-selected': button['aria-selected'] ?? button['aria-pressed'] ?? (button['aria-current'] && true),
  'aria-busy': button['aria-label'] ? button['aria-busy'] : undefined,
});

/** The props of a word inside a text that acts as a link. */
export const textLink = (onPress: () => void) => ({ role: 'link' as const, onPress });

/** Names words and buttons that belong together. Android would read the name alone, and none of the words. */
export const groupOf = (_name: string): object | undefined => undefined;

/** Puts away the keyboard of what a dialog covers: it would stand over the dialog, and write behind it. */
export const leaveField = () => Keyboard.dismiss();

/** Whether somebody is writing in a field. */
export const isInField = (): boolean => TextInput.State.currentlyFocusedInput() != null;

let pressed: HostInstance | undefined;

/** A screen reader's double tap arrives as one press, which has no place. */
export const isReaders = ({ nativeEvent }: GestureResponderEvent): boolean => nativeEvent.pageX === undefined;

/** For what holds the screens and the layers: keeps the button that a screen reader has pressed. A finger makes no click. */
export const keepsPressed: object = {
  onClickCapture: ({ target }: { target: HostInstance }) => {
    pressed = target;
  },
};

/** Until the screens can be read again behind a dialog that has gone. */
const AFTER = 300;

/**
 * The ref of a dialog. The phone's screen reader doesn't notice one in the same window: it is told the name, and led back
 * to the button that opened it.
 */
export function useFocusInside<Host>(name: string | undefined) {
  useEffect(() => {
    const opener = pressed;
    if (name) AccessibilityInfo.announceForAccessibility(name);
    return () => {
      // What is opened by a button in here leads back there, too.
      pressed = opener;
      if (opener) setTimeout(() => AccessibilityInfo.sendAccessibilityEvent(opener, 'viewHoverEnter'), AFTER);
    };
  }, []);
  return useRef<Host>(null);
}

import { type KeyboardEvent as KeyEvent, type RefCallback, useEffect, useState } from 'react';
import type { GestureResponderEvent } from 'react-native';

const CHOICES = ['switch', 'checkbox', 'radio', 'tab', 'menuitem'].map((role) => `div[role=${role}]`).join();

// The browser knows best when a focus came from the keyboard: one rule serves every control of the app.
if (typeof document !== 'undefined') {
  const rule = document.createElement('style');
  rule.textContent =
    ':where(:focus-visible){outline:2px solid #F9B233;outline-offset:2px}[tabindex="-1"]:focus{outline:none}';
  document.head.append(rule);

  // Held down, Enter would go on to press whatever takes the button's place, as "Send" does that of "Next".
  const hold = (event: KeyboardEvent) => {
    const isButton = (event.target as HTMLElement).matches?.('button');
    if (event.key === 'Enter' && event.repeat && isButton) event.preventDefault();
  };
  document.addEventListener('keydown', hold, true);

  // The space bar reaches only buttons by itself.
  document.addEventListener('keydown', (event) => {
    const control = event.target as HTMLElement;
    if (event.key !== ' ' || event.repeat || !control.matches?.(CHOICES)) return;
    event.preventDefault();
    control.click();
  });

  // A button that opens another screen goes with its own, and "Answer" with what rang. Without this the focus would fall
  // to the top of the page. Where only the button has gone, the keys go on from there by themselves.
  const isShown = (each: Element) => each.getClientRects().length > 0;
  const placeInFront = () =>
    [...document.querySelectorAll<HTMLElement>('main,[aria-modal]')].filter(isShown).at(-1);
  const follow = ({ target }: Event) => {
    if (!(target instanceof Element)) return;
    const around = target.closest('button,a')?.parentElement ?? target;
    setTimeout(() => {
      if (isShown(around) || document.activeElement !== document.body) return;
      const place = placeInFront();
      if (!place) return;
      place.tabIndex = -1;
      place.focus({ preventScroll: true });
    }, 60);
  };
  document.addEventListener('click', follow, true);
  document.addEventListener('keydown', (event) => /^(Escape|Enter)$/.test(event.key) && follow(event), true);

  // Page Down and its like turn what lies around the focus. Around a tab, a whole screen or a dialog nothing turns, nor
  // before anything has the focus.
  const turns = (box: Element) =>
    box.scrollHeight > box.clientHeight && /auto|scroll/.test(getComputedStyle(box).overflowY);
  document.addEventListener('keydown', ({ key, target }) => {
    const from = target as HTMLElement;
    const isOutside = from === document.body || (/^Page/.test(key) && from.closest('nav'));
    const place = isOutside ? placeInFront() : from;
    if (!/^(Page|Arrow[UD]|Home|End| )/.test(key) || !place?.matches('main,[aria-modal]')) return;
    const box = [...place.querySelectorAll('div')].find(turns);
    if (!box) return;
    // A conversation has keys of its own, and takes this one, too.
    const own = box.parentElement!.closest<HTMLElement>('[tabindex]') ?? place;
    if (own !== place) {
      own.focus({ preventScroll: true });
      own.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
      return;
    }
    box.tabIndex = -1;
    box.focus({ preventScroll: true });
  });
}

const quiet = { shown: false, events: {} as { onFocus?(): void; onBlur?(): void } };

export const useFocusRing = () => quiet;

/** The menu key and the right mouse button do what holding does; a finger that holds is already answered. */
export const menuKey = (onHold?: ((event: GestureResponderEvent) => void) | null) =>
  onHold && {
    onContextMenu: (event: MouseEvent) => {
      if (event.defaultPrevented) return;
      event.preventDefault();
      event.stopPropagation();
      onHold(event as unknown as GestureResponderEvent);
    },
  };

export interface Marked {
  'aria-pressed'?: boolean;
  'aria-current'?: string;
}

/** Browsers know them as they are. */
export const phoneMarks = (_button: Marked): object | undefined => undefined;

/** The props of a word inside a text that acts as a link. */
export const textLink = (onPress: () => void) => ({
  role: 'link' as const,
  onPress,
  tabIndex: 0 as const,
  onKeyDown: (event: KeyEvent) => {
    if (event.key !== 'Enter') return;
    event.stopPropagation();
    onPress();
  },
});

/** Names words and buttons that belong together. */
export const groupOf = (name: string) => ({ role: 'group' as const, 'aria-label': name });

const STOPS =
  'a[href],button:not(:disabled),input:not(:disabled),textarea:not(:disabled),iframe,[tabindex="0"]';

/** What a screen reader presses can't be told from a click. */
export const isReaders = (_event: GestureResponderEvent): boolean => false;

/** The dialog takes the focus, and gives it back. */
export const leaveField = (): void => {};

/** Whether somebody is writing in a field. */
export const isInField = (): boolean => /^(INPUT|TEXTAREA)$/.test(document.activeElement?.nodeName ?? '');

/** Here the focus itself is what has been pressed. */
export const keepsPressed: object | undefined = undefined;

/** The ref of a dialog, which keeps the keyboard inside while it is open and then gives the focus back. */
export function useFocusInside<Host>(_name: string | undefined) {
  // A layer draws its content elsewhere, when the effects of whoever opened it have run.
  const [host, setHost] = useState<Host | null>(null);
  // Read while drawing: a field inside that takes the focus by itself has it before any effect runs.
  const [before] = useState(() => document.activeElement as HTMLElement | null);
  useEffect(() => {
    const box = host as HTMLElement | null;
    if (!box) return;
    if (!box.ariaLabel) box.ariaLabel = box.querySelector('h1')?.textContent ?? null;
    const now = document.activeElement;
    if (!box.contains(now)) {
      box.tabIndex = -1;
      // A dialog that lies above this one keeps the focus.
      const other = now?.closest('[aria-modal]');
      const isAbove = other && box.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING;
      if (!isAbove) box.focus({ preventScroll: true });
    }
    const turn = (event: KeyboardEvent) => {
      if (event.key !== 'Tab') return;
      const stops = [...box.querySelectorAll<HTMLElement>(STOPS)].filter(
        (stop) => stop.tabIndex >= 0 && stop.getClientRects().length > 0,
      );
      const [from, to] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]];
      if (to && document.activeElement !== from && (document.activeElement !== box || !event.shiftKey))
        return;
      event.preventDefault();
      to?.focus();
    };
    box.addEventListener('keydown', turn);
    return () => {
      box.removeEventListener('keydown', turn);
      const held = document.activeElement;
      if (held && held !== document.body && !box.contains(held)) return;
      const below = [...document.querySelectorAll<HTMLElement>('[aria-modal]')].at(-1);
      (before === document.body ? below : before)?.focus({ preventScroll: true });
    };
  }, [host]);
  return setHost as RefCallback<unknown>;
}

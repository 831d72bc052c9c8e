/**
 * A browser gives the click that ends a long touch to whatever lies under the finger by then: to a button of the bar or
 * menu that holding has just brought up. Such a click counts only where the finger went down.
 */
const CONTROLS = 'a,button,input,textarea,select,[role],[tabindex]';
/** Shorter than any hold that brings something up. */
const HELD = 250;

/** The newest touch, and whether a field has got the focus by it. */
let down = { at: 0, on: [] as EventTarget[], focused: false };

if (typeof document !== 'undefined') {
  const begin = (event: Event) => {
    down = { at: event.timeStamp, on: event.composedPath(), focused: false };
  };
  document.addEventListener('pointerdown', begin, true);
  // Chromium's pointers fall silent for good when a frame, as that of a payment, changes its page under a finger.
  document.addEventListener('touchstart', begin, true);
  // The click brings a press of the mouse with it, which is a tap to whatever follows fingers by itself.
  document.addEventListener(
    'mousedown',
    (event) => {
      // It would give the focus to what was held.
      if (down.focused) event.preventDefault();
      if (event.timeStamp - down.at >= HELD && !down.on.includes(event.target!)) event.stopPropagation();
    },
    true,
  );
  document.addEventListener(
    'click',
    (event) => {
      // A click without a pointer comes from the keyboard or a screen reader, and always counts.
      if (event.detail === 0 || event.timeStamp - down.at < HELD) return;
      const control = (event.target as Element).closest(CONTROLS);
      if (!control || down.on.includes(control)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    true,
  );
}

/** Gives a field the focus, which it keeps when the finger goes up that asked for it by holding something. */
export function focusHeld(focus: () => void): void {
  focus();
  down.focused = true;
}

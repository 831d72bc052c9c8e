// A phone gives a finger's release to whatever the finger went down on.

/** Gives a field the focus, which it keeps when the finger goes up that asked for it by holding something. */
export const focusHeld = (focus: () => void): void => focus();

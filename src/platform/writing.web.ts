import type { KeyboardEvent, MouseEvent } from 'react';

export const keepsKeyboard = { onMouseDown: (event: MouseEvent) => event.preventDefault() };

/** With a real keyboard Enter sends, and with Shift it begins a new line. */
export const enterSends = (send: () => void) => ({
  onKeyPress(typed: unknown) {
    const event = typed as KeyboardEvent;
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    if (!matchMedia('(pointer: fine)').matches) return;
    event.preventDefault();
    send();
  },
});

let timer: ReturnType<typeof setInterval> | undefined;

function shake() {
  // Browsers refuse, with a warning, before the first touch.
  if (globalThis.navigator?.userActivation?.hasBeenActive) navigator.vibrate?.(700);
}

/** Shakes the phone until it is answered. */
export function startRinging(): void {
  stopRinging();
  shake();
  timer = setInterval(shake, 1600);
}

export function stopRinging(): void {
  if (timer === undefined) return;
  clearInterval(timer);
  timer = undefined;
  navigator.vibrate?.(0);
}

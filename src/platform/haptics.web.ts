function buzz(pattern: number | number[]): void {
  // Browsers refuse, with a warning, before the first touch.
  if (globalThis.navigator?.userActivation?.hasBeenActive) navigator.vibrate?.(pattern);
}

export const tick = (): void => buzz(8);
export const pulse = (): void => buzz(20);
export const success = (): void => buzz([15, 60, 25]);
export const warning = (): void => buzz([30, 60, 30]);

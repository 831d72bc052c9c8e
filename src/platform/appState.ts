import { useSyncExternalStore } from 'react';
import { AppState } from 'react-native';

type Off = () => void;

/** Before the phone has said where the app stands, it counts as in front. */
export const isForeground = (): boolean => !/background|inactive/.test(AppState.currentState ?? '');

/** Tells every change between front and background. */
export function onStateChange(fn: (foreground: boolean) => void): Off {
  let before = isForeground();
  const listening = AppState.addEventListener('change', (state) => {
    const now = state === 'active';
    if (now === before) return;
    before = now;
    fn(now);
  });
  // Without a screen (tests, a task in the background) the browser's side gives no subscription.
  return () => listening?.remove();
}

/** For what must not run unseen. */
export const useForeground = (): boolean => useSyncExternalStore(onStateChange, isForeground, isForeground);

/** On return to the front; with `minAway` only after more than that many milliseconds away. */
export function onForeground(fn: () => void, { minAway = 0 }: { minAway?: number } = {}): Off {
  let left = Date.now();
  return onStateChange((foreground) => {
    if (!foreground) left = Date.now();
    else if (minAway === 0 || Date.now() - left > minAway) fn();
  });
}

/** Also when a browser's page is about to close: what is stored later than that gets lost. */
export function onBackground(fn: () => void): Off {
  const off = onStateChange((foreground) => {
    if (!foreground) fn();
  });
  // A phone has no such event.
  globalThis.addEventListener?.('beforeunload', fn);
  return () => {
    off();
    globalThis.removeEventListener?.('beforeunload', fn);
  };
}

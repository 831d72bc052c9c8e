import { useSyncExternalStore } from 'react';

let calls = 0;
const listeners = new Set<() => void>();

export const isHushed = (): boolean => calls > 0;
const count = (by: number) => {
  calls += by;
  for (const listener of [...listeners]) listener();
};

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Silences whatever plays, until the returned function is called: a call is heard alone. */
export function hush(): () => void {
  count(1);
  return () => count(-1);
}

/** For films, which go on afterwards. */
export const useHushed = (): boolean => useSyncExternalStore(subscribe, isHushed, isHushed);

/** For voices and music, which wait to be started again. */
export const onHush = (pause: () => void): (() => void) => subscribe(() => isHushed() && pause());

/** Tells the end of the last call. */
export const onCallsOver = (run: () => void): (() => void) => subscribe(() => isHushed() || run());

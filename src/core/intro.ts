import { createStore } from '#/core/store';

const over = createStore(false);

/** Runs work once the intro has ended; at once when it already has. */
export function afterIntro(run: () => void): void {
  if (over.get()) run();
  else over.subscribe(() => run());
}

export const introFinished = (): void => over.set(true);

export const useIntroOver = (): boolean => over.use();

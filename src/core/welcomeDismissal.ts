import { createStore } from '#/core/store';

/** Whether the welcome overlay was put away for the rest of this run. */
export const welcomeDismissed = createStore(false);

/** Hides every welcome overlay, also those that would still come. */
export const dismissWelcome = (): void => welcomeDismissed.set(true);

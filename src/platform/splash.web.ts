// A browser shows the page as soon as it is drawn.
export const keepSplash = (): void => {};
export const hideSplash = (): void => {};

/** Phones tell of their keyboard by themselves. */
export const onKeyboard = (_tell: (up: boolean) => void): void => {};

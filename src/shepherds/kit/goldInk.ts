import { GOLD } from '#/core/theme';

/** Gold that can be read as small text. */
export const goldInk = (dark: boolean): string => (dark ? GOLD : '#8A5A00');

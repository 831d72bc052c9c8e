import { GOLD } from '#/core/theme';

/**
 * The phone's serif face: "Classic" lettering, headings and verses in lists. Browsers have none made for reading on a
 * screen, so there the app's own stands in.
 */
export const SERIF = process.env.EXPO_OS === 'web' ? 'Lit, Georgia, serif' : 'serif';
export const PLUM = '#3A0A3E';
/** Text and icons on gold. */
export const ON_GOLD = '#1B0320';
const AMBER = '#C27C0E';

/** Kickers, references and spinners of the reader: gold is too pale on a light ground. */
export const accentOf = (dark: boolean): string => (dark ? GOLD : AMBER);

/** Reading text size in points. */
export const SIZE = { min: 14, max: 30, usual: 18 };

/** The colours of the children's corner, the same by day and by night. */
export const K = {
  ink: '#4A2545',
  soft: '#8A6A86',
  pink: '#FF7EB3',
  /** The same pink, to be read on pale ground. */
  rose: '#C42F72',
  gold: '#FFC928',
  orange: '#FF9D2E',
  blue: '#4A9BE8',
  green: '#4CC36E',
  purple: '#9A6BFF',
  red: '#FF5D6C',
} as const;

/** Cards, answers and letters take these in turn. */
export const TILE_COLOURS = [K.pink, K.blue, K.green, K.purple, K.orange, '#2ED3C6'] as const;

export const tileColour = (place: number): string => TILE_COLOURS[place % TILE_COLOURS.length]!;

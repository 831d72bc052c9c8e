/** Heights from 0 to 1 that look like speech; another length of the title gives another picture. */
export const wave = (count: number, title = ''): number[] =>
  Array.from({ length: count }, (_, at) => Math.abs(Math.sin(1.7 * at + title.length)));

export const BARS = 28;

/** At which second of a narration each page or line begins; the last value is where the last one ends. */
export const STORY_CUES: Record<string, readonly number[]> = {
  creation: [0, 15.5, 27.99, 39.17, 51.14, 66.28],
  noah: [0, 15.97, 33.94, 46.22, 61.21, 78.36],
  david: [0, 11.32, 24.69, 37.41, 51.99, 63.6],
  daniel: [0, 12.7, 25.34, 40.38, 52.63, 69.2],
  jonah: [0, 17.69, 33.65, 45.55, 61.34, 77.24],
  lunch: [0, 15, 29.36, 43.85, 56.06, 68.21],
  bedtime: [0, 11.08, 21.02, 30],
  babymoses: [0, 14.36, 25.37, 34.77, 45.75, 61.16],
  redsea: [0, 13.99, 26.57, 41.11, 53.91, 64.44],
  joseph: [0, 14.9, 28.7, 40.81, 51.49, 63.8],
  jericho: [0, 11.75, 25.56, 39.03, 52.95, 64.88],
  ruth: [0, 12.93, 26.94, 37.89, 52.59, 67.92],
  samuel: [0, 13.3, 25.94, 39.34, 52.96, 65.56],
  elijah: [0, 11.83, 22.15, 35.34, 46.93, 58.16],
  esther: [0, 11.06, 24.11, 37.58, 50.23, 62.56],
  christmas: [0, 14, 27.61, 41.98, 54.95, 70.28],
  storm: [0, 12.23, 26.01, 35.31, 49.53, 60.88],
  zacchaeus: [0, 11.27, 22.39, 33.28, 46.25, 61.52],
  lostsheep: [0, 11.03, 19.4, 31.55, 41.54, 55.48],
  children: [0, 9.44, 19.37, 28.96, 41.23, 51],
  samaritan: [0, 12.8, 23.73, 31.64, 44.75, 56.24],
  easter: [0, 15.99, 27.16, 39.94, 52.51, 64.24],
};

/** The last of `count` pages that has begun at `position`; one without a cue never begins. */
export function cueIndex(cues: readonly number[], position: number, count: number): number {
  let at = 0;
  while (at < count - 1 && position >= (cues[at + 1] ?? Number.POSITIVE_INFINITY)) at += 1;
  return at;
}

import { setting } from '#/core/settings';

/** The playlist that the children watch; without one there are no cartoons. */
export const KIDS_PLAYLIST = setting('KIDS_PLAYLIST', process.env.EXPO_PUBLIC_KIDS_PLAYLIST);

/** Ids of its videos that come first, in order. */
export const PREFERRED = setting('KIDS_CARTOONS', process.env.EXPO_PUBLIC_KIDS_CARTOONS)
  .split(/[\s,]+/)
  .filter(Boolean);

/** Titles of our own, by the place in that order. */
export const NAMED: Partial<Record<string, string>> = Object.fromEntries(
  [
    [PREFERRED[0], 'The Story Begins'],
    [PREFERRED[9], 'The Teachings of Jesus'],
  ].filter(([id]) => id),
);

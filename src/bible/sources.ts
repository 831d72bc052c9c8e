import { setting } from '#/core/settings';

/** Whom the reader thanks for its study data, as their licences ask. */
export const WORD_DATA = setting('WORD_DATA', process.env.EXPO_PUBLIC_WORD_DATA, 'STEP Bible');
export const CROSS_REFERENCE_DATA = setting(
  'CROSS_REFERENCE_DATA',
  process.env.EXPO_PUBLIC_CROSS_REFERENCE_DATA,
  'OpenBible.info',
);

/** The printed Bible that the reader recommends for deeper study. */
export const PRINTED_INTERLINEAR = setting(
  'PRINTED_INTERLINEAR',
  process.env.EXPO_PUBLIC_PRINTED_INTERLINEAR,
  'The Interlinear Bible: Hebrew, Greek and English in one volume',
);

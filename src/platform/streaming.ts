import { hasNative } from '#/platform/device';

/** A fetch whose answer can be read while it arrives, or null in a build without one. */
export const streamFetch = (
  hasNative('ExpoFetchModule') ? (require('expo/fetch') as typeof import('expo/fetch')).fetch : null
) as typeof fetch | null;

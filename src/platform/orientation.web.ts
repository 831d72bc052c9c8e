import { Dimensions } from 'react-native';

export function isLargeScreen(): boolean {
  const { width, height } = Dimensions.get('screen');
  return Math.min(width, height) >= 600;
}

// The browser and its user decide how a page is turned.
export const lockPortrait = async (): Promise<void> => {};
export const lockLandscape = async (): Promise<void> => {};
export const unlock = async (): Promise<void> => {};
export const restoreOrientation = async (): Promise<void> => {};

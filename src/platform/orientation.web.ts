import { Dimensions } from 'react-native';

export function isLargeScreen(): boolean {
  const { width, height } = Dimensions.get('screen');
  return Math.min(width, height) >= 600;
}

// The browser and its user decide how a page is turned.
export const restoreOrientation = async (): Promise<void> => {};
export const turnScreen = (_way: string) => async (): Promise<void> => {};
export const useTurned = (_way: string): void => {};

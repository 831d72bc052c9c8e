import { Dimensions } from 'react-native';
import { isTV, lazy } from '#/platform/device';

const screen = lazy(
  'ExpoScreenOrientation',
  () => require('expo-screen-orientation') as typeof import('expo-screen-orientation'),
);

/** A television, or a screen whose shorter side is at least 600 points. */
export function isLargeScreen(): boolean {
  const { width, height } = Dimensions.get('screen');
  return isTV || Math.min(width, height) >= 600;
}

export async function lockPortrait(): Promise<void> {
  const loaded = screen();
  await loaded?.lockAsync(loaded.OrientationLock.PORTRAIT_UP).catch(() => {});
}

export async function lockLandscape(): Promise<void> {
  const loaded = screen();
  await loaded?.lockAsync(loaded.OrientationLock.LANDSCAPE).catch(() => {});
}

export async function unlock(): Promise<void> {
  await screen()
    ?.unlockAsync()
    .catch(() => {});
}

/** Phones stand upright; large screens turn freely. */
export const restoreOrientation = (): Promise<void> => (isLargeScreen() ? unlock() : lockPortrait());

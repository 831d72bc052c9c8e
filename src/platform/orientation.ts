import { useEffect } from 'react';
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

export type Way = 'portrait' | 'landscape' | 'free';

/** What is open and turns the screen, the newest last. */
const wishes: { way: Way }[] = [];

/** Phones stand upright; large screens turn freely. */
const usual = (): Way => (isLargeScreen() ? 'free' : 'portrait');

/** As the newest of them wants it, or as usual. */
export async function restoreOrientation(): Promise<void> {
  const loaded = screen();
  if (!loaded) return;
  const { OrientationLock, lockAsync, unlockAsync } = loaded;
  const way = wishes.at(-1)?.way ?? usual();
  const turning =
    way === 'free'
      ? unlockAsync()
      : lockAsync(way === 'portrait' ? OrientationLock.PORTRAIT_UP : OrientationLock.LANDSCAPE);
  await turning.catch(() => {});
}

/** Turns the screen until the returned function is called; then it lies as before, as a film does after a call. */
export function turnScreen(way: Way): () => Promise<void> {
  const wish = { way };
  wishes.push(wish);
  void restoreOrientation();
  return async () => {
    if (!wishes.includes(wish)) return;
    wishes.splice(wishes.indexOf(wish), 1);
    await restoreOrientation();
  };
}

/** Turns the screen for as long as the component shows. */
export function useTurned(way: Way): void {
  useEffect(() => {
    const back = turnScreen(way);
    return () => void back();
  }, []);
}

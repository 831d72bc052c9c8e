import { lazy } from '#/platform/device';

const haptics = lazy('ExpoHaptics', () => require('expo-haptics') as typeof import('expo-haptics'));
type Haptics = typeof import('expo-haptics');

function feel(run: (haptics: Haptics) => Promise<void>): void {
  const loaded = haptics();
  if (loaded) run(loaded).catch(() => {});
}

/** A light touch of the motor: a choice was made. */
export const tick = (): void => feel((on) => on.selectionAsync());
/** A stronger touch of the motor: something began. */
export const pulse = (): void => feel((on) => on.impactAsync(on.ImpactFeedbackStyle.Medium));
export const success = (): void => feel((on) => on.notificationAsync(on.NotificationFeedbackType.Success));
export const warning = (): void => feel((on) => on.notificationAsync(on.NotificationFeedbackType.Warning));

import * as SplashScreen from 'expo-splash-screen';

/** Keeps the picture up until `hideSplash`; called while the root loads. */
export const keepSplash = (): void => {
  SplashScreen.preventAutoHideAsync().catch(() => {});
};

export const hideSplash = (): void => {
  SplashScreen.hideAsync().catch(() => {});
};

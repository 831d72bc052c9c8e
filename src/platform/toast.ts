// biome-ignore lint/correctness/useReactNativePlatformComponents: browsers take the other file.
import { ToastAndroid } from 'react-native';

/** A line at the foot of the screen that also stands over other apps, such as the phone's settings. */
export const showToast = (text: string): void =>
  ToastAndroid.showWithGravity(text, ToastAndroid.LONG, ToastAndroid.BOTTOM);

import { Vibration } from 'react-native';

/** Shakes the phone until it is answered. */
export const startRinging = (): void => Vibration.vibrate([0, 700, 900], true);
export const stopRinging = (): void => Vibration.cancel();

import type { StyleProp, ViewStyle } from 'react-native';

export interface CameraProps {
  /** The text of a QR code in view; told again for as long as it is. */
  onCode?: (text: string) => void;
  style?: StyleProp<ViewStyle>;
}

export interface CameraPermission {
  /** Null until it is known. */
  granted: boolean | null;
  ask(): Promise<void>;
}

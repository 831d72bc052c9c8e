import type { ImageStyle, StyleProp } from 'react-native';

export interface PictureProps {
  /** An address, or an imported picture of the app. */
  source: { uri: string } | number;
  /** What it shows, for those who don't see it; without it, the picture is only decoration. */
  label?: string;
  /** Cut to fill its box, or shown whole inside it. */
  fit?: 'cover' | 'contain';
  blur?: number;
  style?: StyleProp<ImageStyle>;
  onLoad?(): void;
  onError?(): void;
}

import type { StyleProp, ViewStyle } from 'react-native';
import type { Picture } from '#/platform/room/types';

export interface VideoProps {
  picture: Picture;
  /** `cover` fills the view and cuts what stands over. */
  fit: 'cover' | 'contain';
  /** As in a mirror, which is how people know themselves. */
  mirror?: boolean;
  /** Lies over another video. */
  above?: boolean;
  style?: StyleProp<ViewStyle>;
}

export type Sound = 'voice' | 'video' | 'meeting';
export interface Allowed {
  mic: boolean;
  cam: boolean;
}

import type { TextStyle } from 'react-native';

/** The shadow that words throw straight down. */
export const textShadow = (down: number, blur: number, color: string): TextStyle => ({
  textShadowColor: color,
  textShadowOffset: { width: 0, height: down },
  textShadowRadius: blur,
});

import type { TextStyle } from 'react-native';

export const textShadow = (down: number, blur: number, color: string) =>
  ({ textShadow: `0 ${down}px ${blur}px ${color}` }) as TextStyle;

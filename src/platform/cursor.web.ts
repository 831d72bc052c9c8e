import type { TextInputChangeEvent } from 'react-native';

export const cursorOf = ({ target }: TextInputChangeEvent): number =>
  (target as unknown as HTMLInputElement).selectionStart!;

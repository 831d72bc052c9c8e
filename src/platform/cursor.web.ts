import type { TextInputChangeEvent } from 'react-native';

export const cursorOf = ({ target }: TextInputChangeEvent): number =>
  (target as unknown as HTMLInputElement).selectionStart!;

export const isComposing = ({ nativeEvent }: TextInputChangeEvent): boolean =>
  (nativeEvent as unknown as InputEvent).isComposing === true;

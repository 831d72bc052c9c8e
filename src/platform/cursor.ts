import type { TextInputChangeEvent } from 'react-native';

/** Where the cursor stands in a field after something was typed. */
export const cursorOf = ({ nativeEvent }: TextInputChangeEvent): number =>
  (nativeEvent as unknown as { selection: { start: number } }).selection.start;

/** Whether a keyboard is still composing the word: in a browser it writes one that changes meanwhile twice. */
export const isComposing = (_event: TextInputChangeEvent): boolean => false;

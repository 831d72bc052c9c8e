import type { PressableProps, TextInputProps } from 'react-native';

/** For a button beside a field that is being written in: pressing it leaves the keyboard up. The phone does so itself. */
export const keepsKeyboard: PressableProps = {};

/** For a field of several lines whose text is sent: what the Enter key does. A phone's keyboard writes a new line. */
export const enterSends = (_send: () => void): Pick<TextInputProps, 'onKeyPress'> => ({});

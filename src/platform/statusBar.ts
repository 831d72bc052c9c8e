import { createElement } from 'react';
import { Appearance, StatusBar } from 'react-native';

export const setBarStyle = (style: 'light' | 'dark'): void => StatusBar.setBarStyle(`${style}-content`, true);

interface SignsProps {
  /** Undefined leaves them as they are. */
  light: boolean | undefined;
}

/** The phone's clock and signs over what covers the screens, for as long as it is mounted. */
export const Signs = ({ light }: SignsProps) =>
  createElement(StatusBar, {
    barStyle: light === undefined ? undefined : light ? 'light-content' : 'dark-content',
    animated: true,
  });

/** For what is dark in every theme. */
export const LightBar = () => createElement(Signs, { light: true });

/** No bar for as long as it is mounted. */
export const HiddenBar = () => createElement(StatusBar, { hidden: true, animated: true });

/** What the phone draws itself goes with the app's theme: the bar with its buttons, menus over words, handles, the caret. */
export const setPhoneTheme = (theme: 'light' | 'dark'): void => Appearance.setColorScheme(theme);

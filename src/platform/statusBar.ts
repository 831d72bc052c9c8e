import { createElement } from 'react';
import { StatusBar } from 'react-native';

export const setBarStyle = (style: 'light' | 'dark'): void => StatusBar.setBarStyle(`${style}-content`, true);

/** Light signs for as long as it is mounted, whatever the screens below have set. */
export const LightBar = () => createElement(StatusBar, { barStyle: 'light-content', animated: true });

/** Dark signs in the same way, for what is bright in every theme. */
export const DarkBar = () => createElement(StatusBar, { barStyle: 'dark-content', animated: true });

/** No bar for as long as it is mounted. */
export const HiddenBar = () => createElement(StatusBar, { hidden: true, animated: true });

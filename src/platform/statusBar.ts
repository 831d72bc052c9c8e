import { StatusBar } from 'react-native';

export const setBarStyle = (style: 'light' | 'dark'): void => StatusBar.setBarStyle(`${style}-content`, true);

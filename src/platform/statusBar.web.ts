/** A browser draws its own bars. */
export const setBarStyle = (_style: 'light' | 'dark'): void => {};
export const LightBar = () => null;
export const DarkBar = () => null;
export const HiddenBar = () => null;

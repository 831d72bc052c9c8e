/** A browser draws its own bars. */
export const setBarStyle = (_style: 'light' | 'dark'): void => {};
export const Signs = (_props: { light: boolean | undefined }) => null;
export const LightBar = () => null;
export const HiddenBar = () => null;
export const setPhoneTheme = (theme: 'light' | 'dark'): void => {
  document.documentElement.style.scrollbarColor =
    theme === 'dark' ? 'rgba(255,255,255,0.35) transparent' : '';
};

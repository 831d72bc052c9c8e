import { createContext, useContext } from 'react';
import { StyleSheet } from 'react-native';

const light = {
  primary: '#3A0A3E',
  headerTop: '#22042A',
  headerMid: '#3A0A3E',
  headerGlow: '#5B1260',
  accent: '#F28C0F',
  gold: '#F9B233',
  link: '#8A2A91',
  bg: '#EEF2F9',
  card: '#FFFFFF',
  raised: '#F7F9FD',
  ink: '#2A0A2E',
  mute: '#74607A',
  line: '#E1E7F2',
  soft: '#F8FAFD',
  mark: '#FDEFC8',
  danger: '#B3261E',
  success: '#1E7B4A',
  live: '#E53935',
  onPrimary: '#FFFFFF',
  onPrimarySoft: '#DCC6E0',
  onAccent: '#2A0A2E',
  thumb: '#1B0320',
};

export type Palette = typeof light;
export type ThemeName = 'light' | 'dark';

export const PALETTES: Record<ThemeName, Palette> = {
  light,
  dark: {
    ...light,
    primary: '#A35BAE',
    headerTop: '#12021A',
    headerMid: '#2A0730',
    headerGlow: '#4A0F50',
    link: '#E6A3EE',
    bg: '#0F0712',
    card: '#1C1020',
    raised: '#24152A',
    ink: '#EEF2F9',
    mute: '#B29BB8',
    line: '#33223A',
    soft: '#2D2210',
    mark: '#4A3A10',
    danger: '#FF8A80',
    success: '#6FD39B',
  },
};

const TONES = {
  light: { hi: 'rgba(255,255,255,1)', lo: 'rgba(110,130,175,0.30)' },
  dark: { hi: 'rgba(120,50,135,0.28)', lo: 'rgba(0,0,0,0.6)' },
};

/** The red of destructive choices in menus and dialogs, alike in both themes. */
export const RED = '#D64545';

export const radius = { card: 18, pill: 999 };

let current: ThemeName = 'light';

export const themeName = (): ThemeName => current;

export function setThemeName(name: string): void {
  current = Object.hasOwn(PALETTES, name) ? (name as ThemeName) : 'light';
}

/** The current palette, read live: use it while drawing, never at module load. */
export const colors = new Proxy({} as Palette, { get: (_, key) => PALETTES[current][key as keyof Palette] });

const px = (value: number) => `${Math.round(value * 100) / 100}px`;

const pair = (depth: number, blur: number, inset: string) => {
  const { hi, lo } = TONES[current];
  const soft = px(depth * blur);
  return `${inset}${px(depth)} ${px(depth)} ${soft} ${lo}, ${inset}${px(-depth)} ${px(-depth)} ${soft} ${hi}`;
};

/** Two-tone shadows that make a surface look raised or pressed. */
export const soft = {
  up: (depth = 5) => ({ boxShadow: pair(depth, 2.2, '') }),
  down: (depth = 3) => ({ boxShadow: pair(depth, 2.3, 'inset ') }),
  upDark: { boxShadow: '4px 4px 9px rgba(16,1,18,0.75), -3px -3px 8px rgba(120,40,135,0.55)' },
  downDark: { boxShadow: 'inset 3px 3px 7px rgba(16,1,18,0.8), inset -3px -3px 7px rgba(110,35,125,0.55)' },
  bar: () => ({ boxShadow: `0px -4px 14px ${TONES[current].lo}` }),
};

/** A style sheet that follows the theme; each theme's sheet is built on its first use and kept. */
export function themed<Sheet extends StyleSheet.NamedStyles<Sheet>>(
  make: () => Sheet & StyleSheet.NamedStyles<Record<string, unknown>>,
): Sheet {
  const sheets: Partial<Record<ThemeName, Sheet>> = {};
  return new Proxy({} as Sheet, {
    get: (_, key) => {
      sheets[current] ??= StyleSheet.create(make() as Sheet);
      return sheets[current]![key as keyof Sheet];
    },
  });
}

export const ThemeContext = createContext<{ name: ThemeName; toggle(): void }>({
  name: 'light',
  toggle: () => {},
});
export const useTheme = () => useContext(ThemeContext);

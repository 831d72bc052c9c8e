import { type ComponentType, createContext, createElement, type ReactNode, useContext } from 'react';
import { StyleSheet } from 'react-native';
import { createStore } from '#/core/store';

const light = {
  primary: '#3A0A3E',
  headerTop: '#22042A',
  headerMid: '#3A0A3E',
  headerGlow: '#5B1260',
  accent: '#F28C0F',
  gold: '#F9B233',
  /** For words and signs on the theme's own ground: gold is too light to be read on white. */
  goldText: '#8F6410',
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
  onGold: '#1B0320',
  thumb: '#1B0320',
};

export type Palette = typeof light;

const dark: Palette = {
  ...light,
  primary: '#A35BAE',
  headerTop: '#12021A',
  headerMid: '#2A0730',
  headerGlow: '#4A0F50',
  link: '#E6A3EE',
  bg: '#0F0712',
  card: '#1C1020',
  raised: '#24152A',
  goldText: light.gold,
  ink: '#EEF2F9',
  mute: '#B29BB8',
  line: '#33223A',
  soft: '#2D2210',
  mark: '#4A3A10',
  danger: '#FF8A80',
  success: '#6FD39B',
};

/** The two looks that a member chooses from, and the purple night of pages that are dark in both. */
export const PALETTES = {
  light,
  dark,
  night: {
    ...dark,
    bg: '#1B0320',
    card: '#1F0726',
    raised: '#2A0A33',
    ink: '#FFFFFF',
    mute: '#BDB0C0',
    line: '#3B2540',
    soft: '#32123A',
  },
} satisfies Record<string, Palette>;

export type ThemeName = keyof typeof PALETTES;

const TONES: Record<ThemeName, { hi: string; lo: string }> = {
  light: { hi: 'rgba(255,255,255,1)', lo: 'rgba(110,130,175,0.30)' },
  dark: { hi: 'rgba(120,50,135,0.28)', lo: 'rgba(0,0,0,0.6)' },
  night: { hi: 'rgba(120,40,135,0.35)', lo: 'rgba(16,1,18,0.75)' },
};

/** The church's gold, alike in every theme: for logic and drawings that know no theme. */
export const GOLD = light.gold;
/** The red of destructive choices in menus and dialogs, alike in every theme. */
export const RED = '#D64545';

export const radius = { card: 18, pill: 999 };

/** The sizes of text, by what they are for. */
export const size = {
  tiny: 11,
  small: 12.5,
  note: 13.5,
  body: 15,
  strong: 16,
  title: 18,
  head: 20,
  big: 24,
  huge: 32,
};

const px = (value: number) => `${Math.round(value * 100) / 100}px`;

/** Two-tone shadows that make a surface look raised or pressed. */
function softOf(theme: ThemeName) {
  const { hi, lo } = TONES[theme];
  const pair = (depth: number, blur: number, inset: string) => {
    const far = px(depth * blur);
    return {
      boxShadow: `${inset}${px(depth)} ${px(depth)} ${far} ${lo}, ${inset}${px(-depth)} ${px(-depth)} ${far} ${hi}`,
    };
  };
  return {
    up: (depth = 5) => pair(depth, 2.2, ''),
    down: (depth = 3) => pair(depth, 2.3, 'inset '),
    upDark: { boxShadow: '4px 4px 9px rgba(16,1,18,0.75), -3px -3px 8px rgba(120,40,135,0.55)' },
    downDark: { boxShadow: 'inset 3px 3px 7px rgba(16,1,18,0.8), inset -3px -3px 7px rgba(110,35,125,0.55)' },
    bar: () => ({ boxShadow: `0px -4px 14px ${lo}` }),
  };
}

/** All that drawing reads of a theme. */
export interface Look {
  theme: ThemeName;
  dark: boolean;
  colors: Palette;
  soft: ReturnType<typeof softOf>;
}

const lookOf = (theme: ThemeName): Look => ({
  theme,
  dark: theme !== 'light',
  colors: PALETTES[theme],
  soft: softOf(theme),
});

export const LOOKS: Record<ThemeName, Look> = {
  light: lookOf('light'),
  dark: lookOf('dark'),
  night: lookOf('night'),
};

const LookContext = createContext<Look>(LOOKS.light);
export const useTheme = (): Look => useContext(LookContext);

/** Whatever stands inside is drawn in this theme. */
export const Theme = ({ name, children }: { name: ThemeName; children?: ReactNode }) =>
  createElement(LookContext.Provider, { value: LOOKS[name] }, children);

/** A component whose own styles are the night's, too: `<Theme>` reaches only what stands inside. */
export const atNight =
  <Props extends object>(Component: ComponentType<Props>) =>
  (props: Props) =>
    createElement(Theme, { name: 'night' }, createElement(Component, props));

/** A hook that gives a component its styles; each theme's sheet is built on its first use and kept. */
export function themed<Sheet extends StyleSheet.NamedStyles<Sheet>>(
  make: (look: Look) => Sheet & StyleSheet.NamedStyles<Record<string, unknown>>,
): () => Sheet {
  const sheets: Partial<Record<ThemeName, Sheet>> = {};
  return () => {
    const look = useTheme();
    sheets[look.theme] ??= StyleSheet.create(make(look) as Sheet);
    return sheets[look.theme]!;
  };
}

/** What the member has chosen; the app's root draws everything in it. */
export const chosenTheme = createStore<'light' | 'dark'>('light');
export const toggleTheme = (): void => chosenTheme.set((now) => (now === 'dark' ? 'light' : 'dark'));

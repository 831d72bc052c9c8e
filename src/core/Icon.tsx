import font from '@expo/vector-icons/build/vendor/react-native-vector-icons/Fonts/Ionicons.ttf';
import glyphs from '@expo/vector-icons/build/vendor/react-native-vector-icons/glyphmaps/Ionicons.json';
import { memo, useEffect } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import type { SIGNS } from '#/core/signs';
import { createStore } from '#/core/store';
import { useTheme } from '#/core/theme';
import { loadFaces } from '#/platform/fonts';

export type IconName = (typeof SIGNS)[number];

/** Signs that also exist as an outline, under the same name and "-outline". */
export type TwinIcon = {
  [Name in IconName]: `${Name}-outline` extends IconName ? Name : never;
}[IconName];

const state = createStore<'new' | 'loading' | 'ready'>('new');

let loading = Promise.resolve();

/** Fetches the signs; ends when they stand, or can't. */
export function loadIcons(): Promise<void> {
  if (state.get() !== 'new') return loading;
  state.set('loading');
  loading = loadFaces({ ionicons: font }, true).then(
    () => state.set('ready'),
    () => state.set('new'),
  );
  return loading;
}

interface Props {
  name: IconName;
  size?: number;
  color?: string;
  style?: StyleProp<TextStyle>;
}

/** A picture sign of the app's one icon font; it says nothing to a screen reader, so its button needs a label. */
export const Icon = memo(function Icon({ name, size = 22, color, style }: Props) {
  const { colors } = useTheme();
  useEffect(() => void loadIcons(), []);
  const ready = state.use() === 'ready';
  return (
    <Text
      aria-hidden
      accessible={false}
      importantForAccessibility="no"
      allowFontScaling={false}
      selectable={false}
      style={[
        {
          color: color ?? colors.ink,
          width: size,
          height: size,
          fontSize: size,
          lineHeight: size,
          fontFamily: 'ionicons',
        },
        style,
        { fontWeight: 'normal', fontStyle: 'normal' },
      ]}
    >
      {ready ? String.fromCodePoint(glyphs[name]) : ''}
    </Text>
  );
});

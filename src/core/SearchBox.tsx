import type { ReactNode } from 'react';
import {
  ActivityIndicator,
  type StyleProp,
  StyleSheet,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { Icon } from '#/core/Icon';
import { Input, Press } from '#/core/kit';
import { useTheme } from '#/core/theme';

interface Props extends Omit<TextInputProps, 'style' | 'value'> {
  label: string;
  value: string;
  onChangeText(text: string): void;
  /** What screen readers call the button that empties the field. */
  clear?: string;
  /** Takes the place of that button; false leaves the whole width to the words. */
  end?: ReactNode;
  /** Turns in the magnifier's place while something is being searched for. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A text field with a magnifier. */
export const SearchBox = ({
  label,
  value,
  onChangeText,
  clear = 'Clear search',
  end,
  busy,
  style,
  ...input
}: Props) => {
  const { colors } = useTheme();
  return (
    <View style={style}>
      <Input
        placeholder={label}
        {...input}
        aria-label={label}
        value={value}
        onChangeText={onChangeText}
        autoCorrect={false}
        returnKeyType="search"
        style={[styles.input, (end === false || (!end && value === '')) && styles.whole]}
      />
      <View style={styles.sign}>
        {busy ? (
          <ActivityIndicator size={20} color={colors.mute} aria-label="Searching" />
        ) : (
          <Icon name="search" size={20} color={colors.mute} />
        )}
      </View>
      <View style={styles.end}>
        {end ??
          (value !== '' && (
            <Press aria-label={clear} onPress={() => onChangeText('')} style={styles.clear}>
              <Icon name="close-circle" size={21} color={colors.mute} />
            </Press>
          ))}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  input: { paddingLeft: 46, paddingRight: 52, borderRadius: 25 },
  whole: { paddingRight: 16 },
  sign: {
    position: 'absolute',
    left: 16,
    top: 0,
    bottom: 0,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  end: {
    position: 'absolute',
    right: 3,
    top: 3,
    bottom: 3,
    minWidth: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  clear: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
});

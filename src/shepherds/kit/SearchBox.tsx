import type { ReactNode } from 'react';
import { TextInput, type TextStyle, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { size, themed, useTheme } from '#/core/theme';

interface Props {
  placeholder: string;
  value: string;
  onChange(text: string): void;
  /** Stands at its end. */
  children?: ReactNode;
}

export function SearchBox({ placeholder, value, onChange, children }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.box}>
      <Icon name="search" size={18} color={colors.mute} />
      <TextInput
        aria-label={placeholder}
        placeholder={placeholder}
        placeholderTextColor={colors.mute}
        value={value}
        onChangeText={onChange}
        style={styles.input}
      />
      {children}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingLeft: 14,
    paddingRight: 6,
    borderRadius: 16,
    backgroundColor: colors.card,
  },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    color: colors.ink,
    fontSize: size.body,
    outlineWidth: 0,
    // A browser would cut a long hint in the middle of a letter.
    textOverflow: 'ellipsis',
  } as TextStyle,
}));

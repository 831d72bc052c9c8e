import type { ReactNode } from 'react';
import { TextInput, type TextInputProps, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';

interface Props extends Omit<TextInputProps, 'style' | 'value'> {
  label: string;
  value: string;
  onChangeText(text: string): void;
  /** Takes the place of the button that empties the field. */
  end?: ReactNode;
}

/** A text field with a magnifier. */
export const SearchBox = ({ label, value, onChangeText, end, ...input }: Props) => {
  const ui = useUi();
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View>
      <TextInput
        {...input}
        aria-label={label}
        value={value}
        onChangeText={onChangeText}
        autoCorrect={false}
        placeholderTextColor={colors.mute}
        returnKeyType="search"
        style={[ui.input, styles.input]}
      />
      <Icon name="search" size={20} color={colors.mute} style={styles.sign} />
      <View style={styles.end}>
        {end ??
          (value !== '' && (
            <Press aria-label="Clear search" onPress={() => onChangeText('')} style={styles.clear}>
              <Icon name="close-circle" size={21} color={colors.mute} />
            </Press>
          ))}
      </View>
    </View>
  );
};

const useStyles = themed(() => ({
  input: { paddingLeft: 46, paddingRight: 52, borderRadius: 25 },
  sign: { position: 'absolute', left: 16, top: 15, pointerEvents: 'none' },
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
}));

import { useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { GOLD, themed, useTheme } from '#/core/theme';
import { digits, num } from '#/shepherds/format';
import { MOST } from '#/shepherds/forms';

interface Props {
  label: string;
  value: number | string | null | undefined;
  /** A whole number from 0 to a million, or the empty text. */
  onChange(value: number | ''): void;
  /** Must be filled in: larger, with a golden mark. */
  req?: boolean;
}

/** A count in a box, typed or changed by one. */
export function CountInput({ label, value, onChange, req }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const [focus, setFocus] = useState(false);
  const step = (by: number) => onChange(Math.min(MOST, Math.max(0, num(value) + by)));
  const type = (text: string) => {
    const typed = digits(text);
    onChange(typed && Math.min(MOST, Number(typed)));
  };
  return (
    <View style={[styles.box, req && styles.needed, focus && styles.focus]}>
      <Text style={styles.label}>
        {label}
        {req && <Text style={{ color: GOLD }}> *</Text>}
      </Text>
      <View style={styles.row}>
        <Press aria-label={`Less ${label}`} onPress={() => step(-1)} style={styles.step}>
          <Icon name="remove" size={18} />
        </Press>
        <TextInput
          aria-label={label}
          inputMode="numeric"
          selectTextOnFocus
          placeholder="0"
          placeholderTextColor={colors.mute}
          value={String(value ?? '')}
          onChangeText={type}
          onFocus={() => setFocus(true)}
          onBlur={() => setFocus(false)}
          style={[styles.input, req ? styles.large : String(value ?? '').length > 4 && styles.long]}
        />
        <Press aria-label={`More ${label}`} onPress={() => step(1)} style={styles.step}>
          <Icon name="add" size={18} />
        </Press>
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  box: {
    flex: 1,
    justifyContent: 'space-between',
    gap: 6,
    padding: 10,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.raised,
  },
  needed: { borderColor: GOLD },
  focus: { borderColor: colors.link },
  label: { color: colors.ink, fontSize: 13, lineHeight: 17, fontWeight: '600' },
  row: { flexDirection: 'row', alignItems: 'center' },
  step: {
    width: 36,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.card,
  },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    padding: 0,
    color: colors.ink,
    fontSize: 18,
    fontWeight: '800',
    textAlign: 'center',
    outlineWidth: 0,
  },
  large: { fontSize: 22 },
  long: { fontSize: 14 },
}));

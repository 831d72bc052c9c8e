import { useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { CURRENCIES, type Currency } from '#/church/give/options';
import { SectionTitle } from '#/church/give/SectionTitle';
import { useAmount } from '#/core/amount';
import { useHeld } from '#/core/Held';
import { Icon } from '#/core/Icon';
import { Card, Press } from '#/core/kit';
import { radius, size, themed, useTheme } from '#/core/theme';

interface Props {
  currency: Currency;
  /** Digits only. */
  amount: string;
  onCurrency(code: Currency): void;
  onAmount(digits: string): void;
}

/** How much, in which money. */
export function Amount({ currency, amount, onCurrency, onAmount }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const [picking, setPicking] = useState(false);
  const field = useAmount(amount, onAmount);
  const held = useHeld();
  const { flag, quick } = CURRENCIES.find(({ code }) => code === currency)!;
  return (
    <Card style={styles.panel}>
      <SectionTitle text="Amount">
        <Press
          aria-label={`Currency ${currency}`}
          aria-expanded={picking}
          onPress={() => setPicking(!picking)}
          hitSlop={4}
          style={styles.pill}
        >
          <Text style={styles.code}>
            {flag} {currency}
          </Text>
          <Icon name={picking ? 'chevron-up' : 'chevron-down'} size={15} color={colors.ink} />
        </Press>
      </SectionTitle>
      {picking && (
        <View role="radiogroup" aria-label="Currency" style={styles.grid}>
          {CURRENCIES.map(({ code, flag: sign, name }) => (
            <Press
              key={code}
              role="radio"
              aria-checked={code === currency}
              onPress={() => {
                onCurrency(code);
                setPicking(false);
              }}
              style={[styles.choice, code === currency && styles.chosen]}
            >
              <Text style={[styles.code, code === currency && styles.onGold]}>
                {sign} {code}
              </Text>
              <Text style={[styles.name, code === currency && styles.onGold]}>{name}</Text>
            </Press>
          ))}
        </View>
      )}
      <View style={styles.line}>
        <Text style={styles.before}>{currency}</Text>
        <TextInput
          {...field}
          editable={!held}
          aria-label="Amount"
          maxFontSizeMultiplier={1}
          placeholder="0"
          placeholderTextColor={colors.mute}
          style={styles.figure}
        />
      </View>
      <View style={styles.quick}>
        {quick.map((value) => {
          const on = Number(amount) === value;
          return (
            <Press
              key={value}
              aria-pressed={on}
              hitSlop={4}
              onPress={() => onAmount(String(value))}
              style={[styles.chip, on && styles.chosen]}
            >
              <Text style={[styles.chipText, on && styles.onGold]}>{value.toLocaleString('en-US')}</Text>
            </Press>
          );
        })}
      </View>
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  panel: { gap: 12 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    minHeight: 36,
    paddingHorizontal: 12,
    borderRadius: radius.pill,
    backgroundColor: colors.line,
  },
  code: { color: colors.ink, fontSize: size.note, fontWeight: '700' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  choice: {
    flexGrow: 1,
    flexBasis: '45%',
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 16,
    backgroundColor: colors.raised,
  },
  chosen: { backgroundColor: colors.gold },
  onGold: { color: colors.onGold },
  name: { color: colors.mute, fontSize: size.tiny },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  before: { color: colors.mute, fontSize: size.title, fontWeight: '700' },
  figure: { flex: 1, minWidth: 0, padding: 0, color: colors.ink, fontSize: 38, fontWeight: '800' },
  quick: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    flexGrow: 1,
    flexBasis: '30%',
    alignItems: 'center',
    paddingVertical: 10,
    borderRadius: radius.pill,
    backgroundColor: colors.raised,
  },
  chipText: { color: colors.ink, fontSize: size.note, fontWeight: '600' },
}));

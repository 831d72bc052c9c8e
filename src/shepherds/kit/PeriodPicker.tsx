import { StyleSheet, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { dayKey } from '#/core/format';
import { DateStepper } from '#/shepherds/kit/DateStepper';
import type { Days } from '#/shepherds/periods';

interface PickerProps {
  items: readonly { key: string; label: string }[];
  value: string;
  custom: Days;
  onChange(value: string, custom: Days): void;
}

/** A period: by name, or from one day to another. */
export function PeriodPicker({ items, value, custom, onChange }: PickerProps) {
  const [from, to] = custom;
  return (
    <>
      <Chips
        row
        label="Period"
        items={items}
        value={value}
        onPick={(key) => onChange(key ?? value, custom)}
      />
      {value === 'custom' && (
        <View style={styles.pair}>
          <View style={styles.half}>
            <DateStepper label="From" value={from} max={to} onChange={(day) => onChange(value, [day, to])} />
          </View>
          <View style={styles.half}>
            <DateStepper
              label="To"
              value={to}
              min={from}
              max={dayKey()}
              onChange={(day) => onChange(value, [from, day])}
            />
          </View>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  // Beside each other where both are readable.
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  half: { flexGrow: 1, flexBasis: 250 },
});

import { Text, View } from 'react-native';
import { useAmount } from '#/core/amount';
import { Icon } from '#/core/Icon';
import { Field, Input, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { GOLD, themed } from '#/core/theme';
import { ugx } from '#/shepherds/format';
import { collectionSum, FINANCE, FINANCE_LINES } from '#/shepherds/forms';
import type { Collection } from '#/shepherds/types';

interface Props {
  /** The amounts stored before; null for members who may not see them. */
  stored: Collection | null;
  /** The amounts that were typed since. */
  typed: Record<string, string>;
  onType(key: string, text: string): void;
  /** An earlier save may have left amounts that this member can't see. */
  hidden: boolean;
}

/** What was collected at a service. */
export function MoneyPage({ stored, typed, onType, hidden }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const of = (key: string) => typed[key] ?? String(stored?.[key as keyof Collection] ?? '');
  const text = (key: string) => ({ value: of(key), onChangeText: (value: string) => onType(key, value) });
  const banked = useAmount(of('banked'), (amount) => onType('banked', amount));
  return (
    <>
      <View style={styles.secret}>
        <Icon name="lock-closed" size={16} color={GOLD} />
        <Text style={[ui.mute, styles.grow]}>
          Only finance and senior leadership can see these amounts. Finance verifies them after counting.
          {hidden && ' What was recorded before stays, except the lines you fill in.'}
        </Text>
      </View>
      {FINANCE_LINES.map((key) => (
        <Line key={key} name={FINANCE[key]} amount={of(key)} onAmount={(amount) => onType(key, amount)} />
      ))}
      <View style={styles.line}>
        <Text style={[ui.strong, styles.grow]}>Total</Text>
        <Text style={styles.total}>
          {ugx(collectionSum(Object.fromEntries(FINANCE_LINES.map((key) => [key, of(key)]))))}
        </Text>
      </View>
      <Field
        label="Counted by"
        placeholder="Names of the counters"
        maxLength={LENGTHS.sc_collections.counted_by}
        {...text('counted_by')}
      />
      <Field
        label="Handed over to"
        maxLength={LENGTHS.sc_collections.handed_over_by}
        {...text('handed_over_by')}
      />
      <Field label="Amount banked / transferred (UGX)" {...banked} />
      <Field
        label="Variance explanation"
        multiline
        maxLength={LENGTHS.sc_collections.variance_note}
        {...text('variance_note')}
      />
    </>
  );
}

function Line({ name, amount, onAmount }: { name: string; amount: string; onAmount(digits: string): void }) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.line}>
      <Text style={[ui.body, styles.grow]}>{name}</Text>
      <Input {...useAmount(amount, onAmount)} aria-label={name} placeholder="0" style={styles.amount} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  secret: { flexDirection: 'row', gap: 10, padding: 12, borderRadius: 14, backgroundColor: colors.raised },
  grow: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  amount: { width: 150, textAlign: 'right', fontWeight: '700' },
  total: { color: colors.ink, fontSize: 18, fontWeight: '800' },
}));

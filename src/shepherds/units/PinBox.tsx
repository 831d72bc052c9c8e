import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Field, useUi } from '#/core/kit';
import { GOLD, themed } from '#/core/theme';
import { areaChanged } from '#/shepherds/data';
import { digits } from '#/shepherds/format';
import { Btn } from '#/shepherds/kit/Btn';
import type { Unit } from '#/shepherds/types';
import { setPin } from '#/shepherds/units/data';

/** Sets, changes or removes the PIN before a unit's reports. It is never shown again. */
export function PinBox({ unit }: { unit: Unit }) {
  const styles = useStyles();
  const ui = useUi();
  const [pin, type] = useState('');
  const [has, setHas] = useState(unit.locked);
  const [said, say] = useState(
    unit.locked ? 'This ministry has a PIN.' : 'No PIN yet: anyone assigned can open its form.',
  );
  const store = useAction(async (next: string) => {
    const locked = await setPin(unit.id, next);
    type('');
    setHas(locked);
    say(locked ? 'PIN saved. Give it only to this ministry’s shepherd and assistant.' : 'PIN removed.');
    areaChanged();
  });
  return (
    <View style={styles.box}>
      <View style={styles.row}>
        <Icon name="lock-closed" size={18} color={GOLD} />
        <Text style={ui.strong}>Secure PIN</Text>
      </View>
      <Heard style={store.error ? ui.error : ui.body}>{store.error ?? said}</Heard>
      <Text style={ui.mute}>
        Asked before this ministry’s report form opens, on top of the shepherd’s own account. Supervisors
        don’t need it.
      </Text>
      <Field
        label="New PIN (4–8 digits)"
        inputMode="numeric"
        autoComplete="off"
        value={pin}
        onChangeText={(text) => type(digits(text, 8))}
      />
      <View style={styles.row}>
        <Btn
          small
          title="Save PIN"
          busy={store.busy}
          disabled={pin.length < 4}
          onPress={() => void store.go(pin)}
        />
        {has && (
          <Btn
            small
            kind="ghost"
            title="Remove the PIN"
            busy={store.busy}
            onPress={() => void store.go('')}
          />
        )}
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  box: { gap: 10, padding: 14, borderRadius: 16, backgroundColor: colors.raised },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
}));
